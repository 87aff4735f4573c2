/** Where and how the page's own input lies over a text field; lengths in page pixels. */
export interface InputFrame {
  readonly left: number;
  readonly top: number;
  readonly width: number;
  readonly height: number;
  readonly font: string;
  readonly color: string;
  readonly align: string;
}

export interface InputOptions {
  readonly value: string;
  readonly password: boolean;
  /** 0: no limit. */
  readonly maxLength: number;
  frame(): InputFrame;
  onInput(value: string): void;
  onEnd(): void;
}

const style =
  'position:fixed;box-sizing:border-box;margin:0;padding:0;border:0;outline:0;background:transparent;z-index:1';

/** Lets the player edit a text with the keyboard of the page, until Enter or a press elsewhere. Gives its end. */
export function editOnPage(options: InputOptions): () => void {
  const input = document.createElement('input');
  input.type = options.password ? 'password' : 'text';
  input.autocomplete = 'off';
  input.style.cssText = style;
  input.value = options.value;
  if (options.maxLength > 0) input.maxLength = options.maxLength;

  const place = () => {
    const { left, top, width, height, font, color, align } = options.frame();
    const px = (value: number) => `${value}px`;
    Object.assign(input.style, { left: px(left), top: px(top), width: px(width), height: px(height) });
    Object.assign(input.style, { font, color, textAlign: align });
  };
  // The canvas takes its new size in the same event; its frame is right afterwards.
  const placeLater = () => requestAnimationFrame(place);
  const pressed = (event: Event) => {
    if (event.target !== input) end();
  };
  const end = () => {
    if (!input.isConnected) return;
    window.removeEventListener('resize', placeLater);
    document.removeEventListener('pointerdown', pressed, true);
    input.onblur = null;
    input.remove();
    options.onEnd();
  };

  input.oninput = () => options.onInput(input.value);
  input.onblur = end;
  input.onkeydown = event => {
    event.stopPropagation();
    // Enter that only accepts a word of the input method is no end.
    if (event.key === 'Enter' && !event.isComposing) end();
  };
  window.addEventListener('resize', placeLater);
  document.addEventListener('pointerdown', pressed, true);
  place();
  document.body.append(input);
  input.focus();
  return end;
}
