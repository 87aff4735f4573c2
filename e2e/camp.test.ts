import { expect, test } from 'vitest';
import { service, veteran } from './scene';

test('a gem is set and raised, and a forged piece keeps its re-roll through a lost connection', async () => {
  const player = await veteran({
    commands: [
      'pass 15',
      'addres 1 20000',
      'addres 105 20',
      'addgem 101 2001',
      'additem CL0001 5',
      'additem CL0002 3',
    ],
  });
  await player.taps('chk2', 'chk_gem', '敏捷', 'btn_seton');
  await player.sees('btn_setoff');
  await player.taps('btn_levelup', 'btn_confirm');
  await player.sees('升级成功');
  await player.taps('btn_cancel');
  await player.sees('2级/20级');
  await player.page.touchscreen.tap(8, 400);

  await player.taps('营地', '工匠', '需要工匠等级1', 'btn_forge', '点击空白处关闭', 'btn_close');
  await player.taps('附魔师');
  // The main window has tabs of the same names.
  await player.sees('选择装备');
  await player.taps('chk3', 'btn_select', '15级', 'btn_confirm');
  await player.sees('保存新属性');
  player.expectsLineTrouble();
  service.cutLine();
  // A tap before the client has noticed would be lost with the line.
  await player.sees('正在连接服务器');
  await service.restartServer();
  service.mendLine();
  await player.taps('保存新属性');
  await player.sees('btn_back');
  expect(await player.screen).toContain('可幻变：9/10');
});

test('after hours away the exploration pays what it shows', async () => {
  const player = await veteran({ commands: ['pass 3'] });
  await player.taps('btn_explore');
  await player.sees('已积累：00:0');
  player.expectsLineTrouble();
  service.world.pass(2.5 * 3600);
  await service.restartServer();
  await player.sees('已积累：02:3');
  expect(await player.screen).toContain('1,200 200 40');
  await player.taps('btn_get');
  await player.taps('点击空白处关闭');
  await player.sees('2,200');
});
