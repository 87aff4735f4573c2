// The names of shaders; each is an asset of its own.
export const SH_FLUXAY = 'Fluxay';
export const SH_FLUXAY_SUPER = 'FluxaySuper';
/**
 * GaussMask uses this one in mini games, with brightness 0.3 and blur 0.5.
 */
export const SH_GAUSS_BLUR = 'GaussBlur';
/**
 * GaussMask uses this one everywhere else, with brightness 0.5 and blur 0.1.
 */
export const SH_NORMAL_BLUR = 'NormalBlur';
export const SH_PHONG = 'Phong';
export const SH_RADIAL = 'Radial';
export const SH_GRADUAL_SHOW = 'GradualShow';
export const SH_ANTI_ALIAS = 'AntiAlias';
export const SH_DISTURBANCE = 'Disturbance';
export const SH_HIGHLIGHT = 'HighLight';
export const SH_FILTER_COLOR = 'FilterColor';
export const SH_FLOW_MAP = 'FlowMap';
export const SH_CIRCLE_GLOWING = 'CircleGlowing';
export const SH_OUTLINE_GLOW = 'OutlineGlow';
export const SH_PAGE_EFF = 'PageEff';
/**
 * Shaders are asked for by the value, which here is shorter than the constant's name.
 */
export const SH_CLIP_RECTANGLE = 'Clip';
