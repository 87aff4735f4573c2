in vec2 vTextureCoord;
out vec4 finalColor;

uniform sampler2D uTexture;
uniform vec4 uInputSize;
uniform vec4 uInputClamp;
uniform float brightness;
uniform float blurAmount;

// By the golden angle: samples on this spiral never line up.
const mat2 TURN = mat2(-0.7373688, 0.6754903, -0.6754903, -0.7373688);

void main() {
  // REACH is the radius in design units at a blur of 1.
  vec2 radius = blurAmount * float(REACH) * uInputSize.zw;
  vec2 direction = vec2(1.0, 0.0);
  vec4 sum = vec4(0.0);
  float total = 0.0;
  for (int i = 0; i < SAMPLES; i++) {
    float area = (float(i) + 0.5) / float(SAMPLES);
    float weight = exp(-3.0 * area);
    vec2 place = vTextureCoord + direction * sqrt(area) * radius;
    sum += texture(uTexture, clamp(place, uInputClamp.xy, uInputClamp.zw)) * weight;
    total += weight;
    direction = TURN * direction;
  }
  finalColor = sum / total * vec4(vec3(brightness), 1.0);
}
