/*
 * Checks that clearing the session empties the search model.
 */
import { TestBed } from '@angular/core/testing';
import { OxSessionScope } from '@platform/session/session-scope';
import { SearchModelService } from './search-model-service';

describe('SearchModelService', () => {
  it('keeps nothing that a user has searched for beyond the session', () => {
    const model = TestBed.inject(SearchModelService).getModel('{"TextCriteria":"salaries"}');
    expect(model.data).toContain('salaries');
    TestBed.inject(OxSessionScope).clear();
    // The same object is read again, so whoever still holds the model loses the text too.
    expect(model.data).toBeUndefined();
  });
});
