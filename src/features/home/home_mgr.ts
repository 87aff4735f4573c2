import { alert } from '../../core/misc/values';
import { ScreenManager } from '../../framework/screens';
import { HomeView } from './home_view';
import { load } from './package';

/**
 * Shows or hides the main window; the first showing builds it. Full-screen views call it when they open and when they
 * close.
 */
export async function toggleHomeView(show: boolean): Promise<void> {
  const view = ScreenManager.inst.getView<HomeView>(HomeView.URL);
  if (view) view.setVisible(show);
  else if (show) await openHomeView();
}

/** The player cannot go on without it. */
async function openHomeView(): Promise<void> {
  while (!(await load())) await alert('加载资源失败，请检查网络后重试', '确定');
  await ScreenManager.inst.open(HomeView.URL);
}
