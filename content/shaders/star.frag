in vec2 uv;
in vec4 tint;
out vec4 color;

void main() {
  float edge = length(uv - 0.5) * 2.0;
  color = vec4(tint.rgb, tint.a * smoothstep(1.0, 0.0, edge));
}
