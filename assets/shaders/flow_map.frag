in vec2 vTextureCoord;
out vec4 finalColor;

uniform sampler2D uTexture;
uniform vec4 uInputSize;
uniform vec4 uInputClamp;
uniform vec4 uOutputFrame;
// Red is the way to the right, green the way down; one half stands still.
uniform sampler2D flowMap;
uniform float flowPower;
uniform float flowSpeed;
uniform float time;

// The farthest way of one cycle, in design units.
const float REACH = 10.0;

vec4 moved(vec2 flow, float cycle) {
  vec2 place = vTextureCoord - flow * (cycle - 0.5);
  return texture(uTexture, clamp(place, uInputClamp.xy, uInputClamp.zw));
}

void main() {
  vec2 place = vTextureCoord * uInputSize.xy / uOutputFrame.zw;
  vec2 flow = (texture(flowMap, place).rg * 2.0 - 1.0) * flowPower * REACH * uInputSize.zw;
  // Two pictures move half a cycle apart; each is invisible at the moment when it jumps back.
  float first = fract(time * flowSpeed * 0.25 + 0.5);
  float second = fract(first + 0.5);
  finalColor = mix(moved(flow, first), moved(flow, second), abs(2.0 * first - 1.0));
}
