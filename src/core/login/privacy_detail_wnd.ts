import { lifecycle } from '../../engine/lifecycle';
import { build } from '../../framework/build';
import { DeviceInfo } from '../../framework/device';
import { type UI_privacyFaqText, UI_privacyFaqWnd } from '../../screen_bindings/login';
import { Answer } from '../../screens/answer';
import { TEXT } from '../config/text';
import { ask } from '../misc/dialogs';

function range(first: number, last: number): number[] {
  return Array.from({ length: last - first + 1 }, (_, index) => first + index);
}

const terms = range(3000001, 3000039);
const privacyPolicy = range(3000041, 3000057);

/** Shows a long text, a paragraph for each text id. */
export class PrivacyDetailWnd extends UI_privacyFaqWnd {
  private readonly answer = new Answer<[]>(this);

  /** Over a window that is not modal the text must not be so either: `onTop`. */
  static openTermsWnd(onTop = false): Promise<void> {
    return PrivacyDetailWnd.show(build.links.terms, '用户协议', terms, onTop);
  }

  static openPrivacyWnd(onTop = false): Promise<void> {
    return PrivacyDetailWnd.show(build.links.privacy, '隐私政策', privacyPolicy, onTop);
  }

  /** Ends when the text has been closed. The native app shows the page instead, if the build names one. */
  private static async show(page: string, title: string, ids: number[], onTop: boolean): Promise<void> {
    if (DeviceInfo.isNative && page) {
      lifecycle.openUrl(page);
      return;
    }
    await ask(PrivacyDetailWnd, [], title, ids, onTop);
  }

  override async open(title: string, ids: number[], onTop: boolean, onClosed: () => void): Promise<void> {
    this.answer.promise(onClosed);
    this.modal = !onTop;
    this.m_title.text = title;
    this.m_list.virtual = true;
    this.m_list.renderItem = (index, cell: UI_privacyFaqText) => {
      cell.m_text.text = TEXT(ids[index]);
    };
    this.m_list.itemCount = ids.length;
    await super.open(title, ids, onTop, onClosed);
  }
}
