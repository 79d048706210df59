uniform sampler2D picture;
in vec2 uv;
in vec4 tint;
in float covers;
out vec4 color;

void main() {
  vec4 paint = texture(picture, uv) * tint;
  color = vec4(paint.rgb * paint.a, paint.a * covers);
}
