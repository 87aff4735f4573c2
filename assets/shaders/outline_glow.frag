in vec2 vTextureCoord;
out vec4 finalColor;

uniform sampler2D uTexture;
uniform vec4 uInputSize;
uniform vec4 uInputClamp;
uniform vec4 u_color;
uniform float u_strength;
// A 256th is one design unit.
uniform vec2 u_px;
// Width of the bright rim, in steps of u_px; the glow reaches five times as far.
uniform float u_radius;
// The glow is uneven along the shape: waves in one design unit, their sharpness, depth and phase.
uniform vec4 u_flow;

const int RINGS = 5;
const int DIRECTIONS = 12;

float coverage(vec2 place) {
  return texture(uTexture, clamp(place, uInputClamp.xy, uInputClamp.zw)).a;
}

void main() {
  vec4 shape = texture(uTexture, vTextureCoord);
  vec2 rim = u_radius * u_px * 256.0 * uInputSize.zw;
  float sum = 0.0;
  float total = 0.0;
  for (int ring = 1; ring <= RINGS; ring++) {
    float weight = 1.0 / float(ring);
    for (int i = 0; i < DIRECTIONS; i++) {
      // Each ring is turned a little, so that no spokes show.
      float angle = (float(i) + 0.4 * float(ring)) * 6.2831853 / float(DIRECTIONS);
      sum += coverage(vTextureCoord + vec2(cos(angle), sin(angle)) * float(ring) * rim) * weight;
      total += weight;
    }
  }
  vec2 units = vTextureCoord * uInputSize.xy;
  float wave = pow(0.5 + 0.5 * sin((units.x + units.y) * u_flow.x + u_flow.w), u_flow.y);
  float glow = min(2.5 * sum / total, 1.0) * u_strength * u_color.a * (1.0 - u_flow.z * wave);
  vec4 light = vec4(u_color.rgb, 1.0) * glow * (1.0 - shape.a);
#if USE_TEXTURE
  finalColor = shape + light;
#else
  finalColor = light;
#endif
}
