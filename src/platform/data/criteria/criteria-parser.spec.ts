/*
 * Checks that condition texts become the expected trees of criteria, that faulty texts are refused
 * with the right reasons, and that trees can be written back as text. Expected trees are made with
 * the same builder that the parser uses, and both sides are reduced to nested arrays before they
 * are compared. Each parsing helper call has a parser of its own, so no errors carry over between
 * cases. The tests also cover placeholders, dates left as texts and days written in another time
 * zone.
 */
import { OxCriteriaBuilder, OxCriteriaGroup } from './criteria-items';
import type { OxCriteriaElement } from './criteria-items';
import { OxCriteriaParser } from './criteria-parser';
import type { OxCriteriaParseOptions } from './criteria-tokenizer';

const { eq, neq, gt, ge, contains, starts, ends, and, or } = OxCriteriaBuilder;

/** The structure of a parsed element, for comparing. */
function outline(element: OxCriteriaElement): unknown {
  const not = element.negate ? ['not'] : [];
  if (element instanceof OxCriteriaGroup) {
    return [...not, element.group.operator, ...element.group.criteria.map(outline)];
  }
  // The value type is left out, because the builder sets none while the parser often does. Tables
  // that care about it check it separately.
  const { operator, column, value } = element.criteria;
  return [...not, operator, column, value];
}

function parse(text: string, options?: OxCriteriaParseOptions) {
  const parser = new OxCriteriaParser();
  const list = parser.parse(text, options);
  // The errors must be read from the very parser that did the parsing, as it keeps them only until
  // its next call.
  return { list, errors: parser.getLastErrors() };
}

describe('OxCriteriaParser', () => {
  beforeEach(() => {
    // The parser logs each text that it refuses. The spy keeps the test output quiet and lets the
    // tests below count those calls.
    vi.spyOn(console, 'log').mockImplementation(() => undefined);
  });

  // Each row holds a text, the tree it should give and, for some, the value type. In "100 <
  // amount" the column stands on the right, so the sign turns round and gives amount > 100. A date
  // with a time but no zone is local time, whereas a mere day, or a time ending in Z, is UTC.
  it.each<[string, OxCriteriaElement, string?]>([
    ["status = 'Open'", eq('status', 'Open'), 'string'],
    [
      "status = 'Open' and (amount > 100.5 or priority >= 2)",
      and(eq('status', 'Open'), or(gt('amount', 100.5), ge('priority', 2))),
    ],
    ['not active', eq('active', true).not(), 'boolean'],
    [
      'a or b and not (c or d)',
      or(eq('a', true), and(eq('b', true), or(eq('c', true), eq('d', true)).not())),
    ],
    ["name like '%smith%'", contains('name', 'smith')],
    ["name like 'smith%'", starts('name', 'smith')],
    ["name like '%smith'", ends('name', 'smith')],
    ["name like 'smith'", eq('name', 'smith')],
    ["d like '2024-01-31'", eq('d', new Date('2024-01-31T00:00:00Z')), 'date'],
    ["d like '2024-01-31%'", starts('d', '2024-01-31'), 'string'],
    ["OrderDate >= '2024-01-01'", ge('OrderDate', new Date('2024-01-01T00:00:00Z')), 'date'],
    ['d = Date(2024-01-31)', eq('d', new Date('2024-01-31T00:00:00Z')), 'date'],
    ['d = 2024-01-31T08:00:00', eq('d', new Date(2024, 0, 31, 8)), 'date'],
    ["d = '2024-01-31T08:00:00Z'", eq('d', new Date('2024-01-31T08:00:00Z')), 'date'],
    ['[orders].[total] > 0', gt('[orders].[total]', 0)],
    ['orders.total > 0', gt('[orders].[total]', 0)],
    ['[orders].[$rowCount] > 0', gt('[orders].[$rowCount]', 0)],
    ['CustNum = {ParentCust}', eq('CustNum', '{ParentCust}')],
    ["type in ('A', 'B')", OxCriteriaBuilder.in('type', ['A', 'B']), 'string'],
    ['status in (Open, Closed)', OxCriteriaBuilder.in('status', ['Open', 'Closed'])],
    ['ShipDate is not null', neq('ShipDate', null)],
    ['ShipDate IS undefined', eq('ShipDate', undefined)],
    ['100 < amount', gt('amount', 100)],
    ["'abc' contains name", contains('name', 'abc')],
    ['status = Open', eq('status', 'Open')],
    ["x = 'it''s'", eq('x', "it's")],
    ["x = 'it%_sq_%s'", eq('x', "it's")],
    ["not x in ('a')", OxCriteriaBuilder.in('x', ['a']).not()],
    ['x = (1)', eq('x', [1])],
    ["x = 'Report 2024-01-31'", eq('x', 'Report 2024-01-31')],
    ["x = 'a like ''b'''", eq('x', "a like 'b'")],
    ["x like ''", eq('x', '')],
    ['(a = 1 and b = 2) and c = 3', and(and(eq('a', 1), eq('b', 2)), eq('c', 3))],
    ['not not a = 1', eq('a', 1).not()],
    ['not (not a = 1)', eq('a', 1).not()],
  ])('reads %s', (text, expected, valueType) => {
    const { list, errors } = parse(text);
    expect(errors).toEqual([]);
    expect(list.map(outline)).toEqual([outline(expected)]);
    // Only a single comparison has a value type of its own; a group has no criteria record to look
    // at.
    if (valueType && !(list[0] instanceof OxCriteriaGroup)) {
      expect(list[0].criteria.valueType).toBe(valueType);
    }
  });

  const aJoin = 'a join must be surrounded by criteria or block';
  const missingJoin = 'arguments or expression blocks must have a join';
  // The reasons are compared as a whole list, in order. "q = -5" gives two, since reading goes on
  // after the first bad part. "()" gives "invalid token: " with nothing behind it, because
  // splitting an empty line still yields one empty part.
  it.each<[string, string[]]>([
    ['a = 1 and', [aJoin]],
    ['and', [aJoin]],
    ['x = 1 y = 2', [missingJoin]],
    ['a = b = c', [missingJoin]],
    ['=', ['operators must be surrounded by arguments or blocks']],
    ['(a = 1', ['missing closing parenthesis']],
    ['a = 1)', ['missing opening parenthesis']],
    ['()', ['invalid token: ']],
    ['not', ['no expression to evaluate']],
    ['q = -5', ['invalid token: -', 'invalid argument outside of criteria: 5']],
    ['q = 1.234', ['invalid argument outside of criteria: 4']],
    ['a = 1\tand b = 2', ['invalid token: \t']],
    ['1 = 2', ['a comparison must name a column']],
    ['d = Date(soon)', ['invalid date in expression: Date(soon)']],
    ['d = 2024-02-30', ['invalid date in expression: 2024-02-30']],
  ])('explains what is wrong with %j', (text, expected) => {
    const { list, errors } = parse(text);
    expect(list).toEqual([]);
    expect(errors).toEqual(expected);
  });

  // These forms only have to be refused, whatever the reason. One log call is expected per text,
  // as all its reasons go into a single message.
  it.each([
    '(active) and (visible)',
    "x not in ('a')",
    "name like'abc'",
    'a Contains b',
    'café = 1',
  ])('refuses %s', (text) => {
    expect(parse(text).list).toEqual([]);
    expect(console.log).toHaveBeenCalledOnce();
  });

  // A blank text is no error: it returns before anything is read, so nothing is logged either.
  it('has nothing to say about a blank text', () => {
    expect(parse('  ')).toEqual({ list: [], errors: [] });
    expect(console.log).not.toHaveBeenCalled();
  });

  // Without the option the same text would give a Date, as the first table shows.
  it('leaves dates alone when asked to', () => {
    const { list } = parse("d = '2024-01-31'", { skipRegexReplaceAllDates: true });
    expect(outline(list[0])).toEqual(['eq', 'd', '2024-01-31']);
  });

  it('takes the values of placeholders without ever reading them as criteria', () => {
    // The name holds a quote and an "or" that would split the comparison if it were pasted into
    // the text. It has to arrive as one plain value, which leaves the outer group with exactly
    // five comparisons.
    const row: Record<string, unknown> = { Name: "x' or 1 = 1", Id: 5, Made: new Date(0) };
    // The row has no Gone, so this returns undefined and the comparison is kept with undefined as
    // its value.
    const placeholderValue = (name: string) => row[name];
    const { list, errors } = parse(
      "Name = '?{Name}' and Id = ?{Id} and Label like '%?{Name}%' and Made = ?{Made} and Gone = ?{Gone}",
      { placeholderValue },
    );
    expect(errors).toEqual([]);
    expect(outline(list[0])).toEqual([
      'and',
      ['eq', 'Name', row['Name']],
      ['eq', 'Id', 5],
      ['contains', 'Label', row['Name']],
      ['eq', 'Made', row['Made']],
      ['eq', 'Gone', undefined],
    ]);
  });

  // Each row holds a text, its written form with operator names and its form with signs. Both
  // forms put parentheses round every comparison and group, so "and" within "or" shows in the
  // result.
  it.each([
    ['a = 1', '(a eq 1)', '(a = 1)'],
    [
      'a = 1 or b = 2 and c = 3',
      '((a eq 1) or ((b eq 2) and (c eq 3)))',
      '((a = 1) or ((b = 2) and (c = 3)))',
    ],
    ['not (a = 1 or b = 2)', 'not ((a eq 1) or (b eq 2))', 'not ((a = 1) or (b = 2))'],
    ["name like '%o''b%'", "(name contains 'o''b')", "(name contains 'o''b')"],
    ['active', '(active eq true)', '(active = true)'],
    ["type in ('A','B')", "(type in ('A','B'))", "(type in ('A','B'))"],
    ["d = '2024-01-31'", "(d eq '2024-01-31')", "(d = '2024-01-31')"],
  ])('writes %s as text and as code that reads the same', (text, asText, asCode) => {
    // This parser hasn't read the text itself: writing needs nothing but the list.
    const parser = new OxCriteriaParser();
    const { list } = parse(text);
    expect(parser.toString(list)).toBe(asText);
    expect(parser.toCode(list)).toBe(asCode);
    // The code is read again and the trees are compared, not the texts, since the added
    // parentheses make the texts differ.
    expect(parse(asCode).list.map(outline)).toEqual(list.map(outline));
  });

  it('writes a mere day as that day, west of Greenwich too', () => {
    vi.stubEnv('TZ', 'America/New_York');
    // Proves that the zone took effect: New York was 300 minutes behind UTC at that moment. Under
    // UTC the test would pass without showing anything.
    expect(new Date(0).getTimezoneOffset()).toBe(300);
    // The first value is midnight UTC, still 30 January in New York. The second is 23:30 local
    // time, already 1 February in UTC. Both must be written as 31 January, so neither the local
    // day nor the UTC day would do for both.
    const { list } = parse("a = '2024-01-31' and b = 2024-01-31T23:30:00");
    expect(new OxCriteriaParser().toCode(list)).toBe("((a = '2024-01-31') and (b = '2024-01-31'))");
    vi.unstubAllEnvs();
  });
});
