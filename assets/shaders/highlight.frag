in vec2 vTextureCoord;
out vec4 finalColor;

uniform sampler2D uTexture;
uniform float rate;

void main() {
  vec4 color = texture(uTexture, vTextureCoord);
  vec3 bright = min(color.rgb * rate, color.a);
  // Black cannot get brighter, so everything also fades to white.
  finalColor = vec4(mix(bright, vec3(color.a), clamp((rate - 1.0) / 5.0, 0.0, 1.0)), color.a);
}
