// Captions bring their own light, from above, so that they read the same in every weather.
uniform mat4 viewProjection;
uniform mat4 world;
uniform vec4 _Color;
uniform float _Opacity;
in vec4 vertex;
in vec3 normal;
in vec2 uv0;
in vec4 colour;
out vec2 uv;
out vec4 tint;

void main() {
  gl_Position = viewProjection * world * vec4(vertex.xyz, 1.0);
  uv = uv0;
  // In the letters' own frame the face looks along y and the top points to -z.
  vec3 facing = normalize(normal);
  float light = 0.5 + 0.5 * max(facing.y, 0.0) - 0.35 * facing.z;
  tint = vec4(_Color.rgb * colour.rgb * light, _Color.a * _Opacity);
}
