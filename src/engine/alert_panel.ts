import { CanvasTextMetrics, Container, Graphics, Text } from 'pixi.js';
import { clingTogether } from '../framework/punctuation';
import { addComponent, NodeComponent } from './component';
import { onTap, view } from './stage';

/** The alert of the loading display, for the time when there are no screens yet. */
export class AlertPanelComponent extends NodeComponent {
  title!: Text;
  /** The words on the button. */
  hint!: Text;
  confirmBtn!: Container;
  /** Makes the box as high as its text needs. */
  fit: () => void = () => {};
  private callback: (() => void) | null = null;

  override onLoad(): void {
    onTap(this.confirmBtn, () => this.onConfirm());
  }

  setTitle(text: string): void {
    this.title.text = text;
    this.fit();
  }

  setHint(text: string): void {
    this.hint.text = text;
  }

  setCallback(callback: () => void): void {
    this.callback = callback;
  }

  /** Calls back once, and closes the panel. */
  onConfirm(): void {
    const { callback } = this;
    this.callback = null;
    this.node.removeFromParent();
    callback?.();
  }
}

/** Two characters of one number or time of day. */
const IN_NUMBER = /^[\d:]{2}$/;

// To the renderer a Chinese sentence is one long word, which it would cut anywhere.
CanvasTextMetrics.canBreakChars = (char, next) => !clingTogether(char, next) && !IN_NUMBER.test(char + next);

const boxWidth = 360;
const leastTextHeight = 104;
const margin = 24;
const buttonWidth = 160;
const buttonHeight = 48;

function centred(text: string, fontSize: number, fill: number): Text {
  const style = { fontSize, fill, fontFamily: ['early', 'font', 'sans-serif'], align: 'center' as const };
  return new Text({
    text,
    anchor: 0.5,
    style: { ...style, wordWrap: true, breakWords: true, wordWrapWidth: boxWidth - 48 },
  });
}

/** A panel as large as the visible screen, which covers what lies below, with its box in the middle. */
export function createAlertPanel(): Container {
  const node = new Container({ label: 'alertPanel' });
  const cover = new Graphics();
  const box = new Container();
  const frame = new Graphics();
  const title = centred('提示', 18, 0xe0e0dc);
  const confirmBtn = new Container();
  const plate = new Graphics().roundRect(-buttonWidth / 2, -buttonHeight / 2, buttonWidth, buttonHeight, 8);
  const hint = centred('确定', 18, 0x14131a);
  confirmBtn.addChild(plate.fill(0xd9b46a), hint);
  box.addChild(frame, title, confirmBtn);
  node.addChild(cover, box);

  const arrange = () => {
    cover.clear().rect(0, 0, view.visibleWidth, view.visibleHeight).fill({ color: 0, alpha: 0.6 });
    box.position.set(view.visibleWidth / 2, view.visibleHeight / 2);
    const around = buttonHeight + 3 * margin;
    title.scale = 1;
    title.scale = Math.min(1, (view.visibleHeight - around - 2 * margin) / title.height);
    const textHeight = Math.max(leastTextHeight, title.height);
    const top = -(textHeight + around) / 2;
    frame.clear().roundRect(-boxWidth / 2, top, boxWidth, textHeight + around, 10);
    frame.fill(0x23222e).stroke({ color: 0x5a5470, width: 2 });
    title.y = top + margin + textHeight / 2;
    confirmBtn.y = -top - margin - buttonHeight / 2;
  };
  arrange();
  view.onResize(arrange, node);
  addComponent(node, AlertPanelComponent, { title, hint, confirmBtn, fit: arrange });
  return node;
}
