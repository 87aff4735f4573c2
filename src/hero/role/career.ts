/** Only the hunter and the mage can be played; 4 to 7 have a name and nothing more. */
export enum Career {
  NONE = 0,
  WARRIOR = 1,
  HUNTER = 2,
  MAGE = 3,
  PALADIN = 4,
  MONK = 5,
  WARLOCK = 6,
  NECRO = 7,
}

/** By career. */
const names = ['通用', '野蛮人', '游侠', '秘法师', '圣教军', '武僧', '术士', '死灵法师'];
const resourceNames = ['无', '怒气', '专注', '法力', '法力', '内力', '邪能', '法力'];
const mainAttrNames = ['未知', '力量', '敏捷', '智力'];

export function getCareerName(career: number): string {
  return names[career] ?? names[Career.NONE];
}

/** What its skills cost. */
export function getCareerCostName(career: number): string {
  return resourceNames[career] ?? resourceNames[Career.NONE];
}

export function getMainAttrName(career: number): string {
  return mainAttrNames[career] ?? mainAttrNames[Career.NONE];
}

type ByCareer<T> = Readonly<Record<number, T | undefined>>;

interface Introduction {
  readonly color: string;
  readonly craft: string;
  readonly story: string;
  readonly weapons: string;
}

/** Careers without one cannot be chosen. */
const introductions: ByCareer<Introduction> = {
  [Career.HUNTER]: {
    color: '#ffcc30',
    craft: '掌握射术、投掷和生存技巧',
    story: '常年在野外游历，积累了丰富的狩猎技巧。',
    weapons: '暗器、弓、弩',
  },
  [Career.MAGE]: {
    color: '#ffcc00',
    craft: '掌握元素、魔法和咒术的秘密',
    story: '钻研其中的联系，获取了无尽的知识。',
    weapons: '魔杖、法杖',
  },
};

/** One line on how the career fights. */
export function getCareerCraft(career: number): string {
  return introductions[career]?.craft ?? '';
}

/** What a new player reads about the career; "" for one that he cannot choose. */
export function getCareerDesc(career: number): string {
  const introduction = introductions[career];
  if (!introduction) return '';
  const { color, craft, story, weapons } = introduction;
  return `[color=${color}]${getCareerName(career)}[/color]
${craft}
${story}

[color=#ffcc00]职业专长[/color]
主属性：${getMainAttrName(career)}
专属武器：${weapons}。`;
}

/** The frame of the basic attack in which the blow lands. */
export const careerAtkKeyFrame: ByCareer<number> = { [Career.HUNTER]: 4, [Career.MAGE]: 3 };
/** How many frames the basic attack lasts. */
export const careerAtkTotalFrame: ByCareer<number> = { [Career.HUNTER]: 30, [Career.MAGE]: 30 };
