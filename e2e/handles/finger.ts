import type { CDPSession, Locator, Page } from '@playwright/test';
import { expect } from '../fixtures.ts';

interface Point {
  x: number;
  y: number;
}

/** A finger that moves over the screen of a phone. */
export class Finger {
  private readonly session: CDPSession;

  private constructor(session: CDPSession) {
    this.session = session;
  }

  static async on(page: Page): Promise<Finger> {
    await waitForTouchable(page);
    return new Finger(await page.context().newCDPSession(page));
  }

  async touch(point: Point): Promise<void> {
    await this.send('touchStart', point);
  }

  async move(...points: Point[]): Promise<void> {
    for (const point of points) await this.send('touchMove', point);
  }

  async lift(): Promise<void> {
    await this.send('touchEnd');
  }

  private async send(type: 'touchStart' | 'touchMove' | 'touchEnd', ...touchPoints: Point[]) {
    await this.session.send('Input.dispatchTouchEvent', { type, touchPoints });
  }
}

/** What has just appeared takes no presses: they may be meant for what was there before. */
async function waitForTouchable(page: Page): Promise<void> {
  const isTouchable = () =>
    document
      .getAnimations()
      .every((animation) => (animation as CSSAnimation).animationName !== 'ox-untouchable');
  await page.waitForFunction(isTouchable);
}

export async function centreOf(element: Locator): Promise<Point> {
  const { x, y, width, height } = (await element.boundingBox())!;
  return { x: x + width / 2, y: y + height / 2 };
}

/** Keeps a finger on an element until what it asks for is there. */
export async function pressLong(element: Locator, wanted: Locator): Promise<void> {
  // A panel that is sliding away still covers it.
  await element.click({ trial: true });
  const point = await centreOf(element);
  const session = await element.page().context().newCDPSession(element.page());
  // The browser finds long presses only among the touches that it makes of a mouse.
  const imitateTouch = (enabled: boolean) =>
    session.send('Emulation.setEmitTouchEventsForMouse', { enabled, configuration: 'mobile' });
  // And it never answers to these.
  const press = (type: 'mousePressed' | 'mouseReleased') =>
    void session
      .send('Input.dispatchMouseEvent', { type, ...point, button: 'left', clickCount: 1 })
      .catch(() => undefined);
  await imitateTouch(true);
  press('mousePressed');
  await expect(wanted).toBeVisible();
  press('mouseReleased');
  await imitateTouch(false);
}

/** Moves two fingers apart, or together, about the middle of an element. */
export async function pinch(element: Locator, factor: number): Promise<void> {
  await waitForTouchable(element.page());
  const { x, y } = await centreOf(element);
  const session = await element.page().context().newCDPSession(element.page());
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', ...distances: number[]) => {
    const touchPoints = distances.flatMap((distance) => [
      { x: x - distance, y, id: 0 },
      { x: x + distance, y, id: 1 },
    ]);
    return session.send('Input.dispatchTouchEvent', { type, touchPoints });
  };
  await touch('touchStart', 40);
  for (let step = 1; step <= 5; step++) await touch('touchMove', 40 * factor ** (step / 5));
  await touch('touchEnd');
}
