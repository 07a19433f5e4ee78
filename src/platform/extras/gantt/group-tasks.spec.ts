/*
 * Checks that tasks are put below their groups, either flat or with their own tree kept, by
 * comparing the rows as paths of parent and text.
 */
import { groupTasks } from './group-tasks';

describe('groupTasks', () => {
  const start_date = new Date(2027, 0, 4);
  const tasks = [
    { id: 1, text: 'House', team: 'red', start_date },
    { id: 2, text: 'Wall', team: 'red', parent: 1, start_date },
    { id: 3, text: 'Roof', team: 'blue', parent: 1, start_date },
    { id: 4, text: 'Party', start_date },
  ];
  // Rows follow the order of these groups, not that of the tasks; green has no members and gets no
  // row.
  const grouping = {
    relation_property: 'team',
    groups: [
      { key: 'blue', label: 'Blue team' },
      { key: 'red', label: 'Red team' },
      { key: 'green', label: 'Green team' },
    ],
  };

  // With the tree kept, Wall stays below House as both are red; Roof is blue and leaves it.
  it.each([
    [
      'side by side',
      false,
      [
        'Blue team',
        'Blue team/Roof',
        'Red team',
        'Red team/House',
        'Red team/Wall',
        'None',
        'None/Party',
      ],
    ],
    [
      'in their tree',
      true,
      [
        'Blue team',
        'Blue team/Roof',
        'Red team',
        'Red team/House',
        'House/Wall',
        'None',
        'None/Party',
      ],
    ],
  ])('puts tasks below their groups, %s', (_name, save_tree_structure, expected) => {
    const rows = groupTasks(tasks, { ...grouping, save_tree_structure });
    const names = new Map(rows.map(({ id, text }) => [id, text]));
    // A group's row has no parent, so its path is its text alone.
    const paths = rows.map(({ parent, text }) => [names.get(parent!), text].filter(Boolean));
    expect(paths.map((path) => path.join('/'))).toEqual(expected);
  });
});
