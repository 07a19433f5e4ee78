/*
 * Checks what is left of a drawing with scripts, handlers and links, and which texts give no
 * drawing at all.
 */
import { readSvg } from './read-svg';

describe('readSvg', () => {
  it('leaves only the drawing', () => {
    const drawing = readSvg(`<svg xmlns="http://www.w3.org/2000/svg" onload="run()">
      <script>run()</script><foreignObject><p>x</p></foreignObject>
      <a href="javascript:run()"><path id="p" d="M0 0" onclick="run()"/></a><use href="#p"/></svg>`);
    // Runs of white space shrink to one blank, since removed elements leave theirs behind.
    expect(drawing?.outerHTML.replace(/\s+/g, ' ')).toBe(
      '<svg xmlns="http://www.w3.org/2000/svg"> <a><path id="p" d="M0 0"></path></a><use href="#p"></use></svg>',
    );
  });

  it.each(['<p xmlns="http://www.w3.org/1999/xhtml">text</p>', 'no markup', '<svg>'])(
    'refuses what is no drawing: %s',
    (text) => expect(readSvg(text)).toBeUndefined(),
  );
});
