/*
 * Checks that calls made while the styles load share one link, and that a failure lets the next
 * call start afresh.
 */
import { linkChartStyles } from './chart-styles';

it('asks for the styles of charts again when they could not be had', () => {
  const findLink = () => document.querySelector('link[href="gantt.css"]');
  const told: string[] = [];
  linkChartStyles(() => told.push('first'));
  linkChartStyles(() => told.push('beside it'));
  findLink()!.dispatchEvent(new Event('error'));
  expect(told).toEqual(['first', 'beside it']);
  linkChartStyles(() => told.push('next'));
  findLink()!.dispatchEvent(new Event('load'));
  // The first two listeners went with the failed link.
  expect(told).toHaveLength(3);
});
