/*
 * Checks that a change of user runs the `onUserChange` holders before the `afterUserChange` ones,
 * and that serving the same owner again runs neither.
 */
import { OxSessionScope } from './session-scope';

it('gives up the work of a former user before its calls end', () => {
  const scope = new OxSessionScope();
  const outcomes: string[] = [];
  let fail = () => outcomes.push('failed');
  scope.afterUserChange(() => fail());
  scope.onUserChange(() => (fail = () => outcomes.push('given up')));
  scope.serve('anna');
  scope.serve('anna');
  scope.serve('priya');
  expect(outcomes).toEqual(['given up']);
});
