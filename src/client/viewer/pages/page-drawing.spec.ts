/*
 * Pins the numbers that turning, fitting and placing a page give. The picture is wider than high
 * and the area higher than wide, so a mix-up of the two sides or a missed quarter turn changes the
 * results.
 */
import { drawPage, scaleToFit, toRotation } from './page-drawing';

const picture = { width: 1000, height: 800 };
const area = { width: 500, height: 600 };

describe('drawing a page', () => {
  // At 90 degrees the box is 800 * 0.625 = 500 wide, and the shift is (500 - 1000) / 2 = -250.
  it.each([
    [0, { x: 0.5, y: 0.5 }, 'matrix(0.5000,0.0000,0.0000,0.5000,-250.0000,-200.0000)', 500, 400],
    [
      90,
      { x: 0.625, y: 0.6 },
      'matrix(0.0000,0.6000,-0.6250,0.0000,-250.0000,-100.0000)',
      500,
      600,
    ],
    [180, { x: 1, y: 1 }, 'matrix(-1.0000,0.0000,0.0000,-1.0000,0.0000,0.0000)', 1000, 800],
    [270, { x: 1, y: 1 }, 'matrix(0.0000,-1.0000,1.0000,0.0000,-100.0000,100.0000)', 800, 1000],
  ])(
    'keeps a picture turned by %i degrees in its corner',
    (rotation, scale, transform, width, height) => {
      expect(drawPage(picture, rotation, scale)).toEqual({ transform, width, height });
    },
  );

  it('fits a picture as it is turned', () => {
    expect(scaleToFit(picture, 0, area, 'width')).toEqual({ x: 0.5, y: 0.5 });
    expect(scaleToFit(picture, 90, area, 'width')).toEqual({ x: 0.625, y: 0.625 });
    expect(scaleToFit(picture, 90, area, 'height')).toEqual({ x: 0.6, y: 0.6 });
    expect(scaleToFit(picture, 90, area, 'window')).toEqual({ x: 0.625, y: 0.6 });
    expect(scaleToFit({ width: 40, height: 30 }, 0, area, 'width')).toEqual({ x: 1, y: 1 });
    // A width of 0 rules out a scale even though this fit goes by the height.
    expect(scaleToFit(picture, 0, { width: 0, height: 600 }, 'height')).toBeUndefined();
  });

  it('adds turns', () => {
    // -450 leaves -90 after whole turns; adding 360 gives 270.
    expect([toRotation(-90), toRotation(270, 90), toRotation(undefined), toRotation(-450)]).toEqual(
      [270, 0, 0, 270],
    );
  });
});
