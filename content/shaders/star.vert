// Stars go with the camera, like the sky behind them.
uniform mat4 viewProjection;
uniform mat4 world;
in vec4 vertex;
in vec2 uv0;
in vec4 colour;
out vec2 uv;
out vec4 tint;

void main() {
  vec3 direction = mat3(world) * vertex.xyz;
  gl_Position = (viewProjection * vec4(_CameraPosition.xyz + direction, 1.0)).xyww * vec4(1.0, 1.0, 0.99998, 1.0);
  uv = uv0;
  tint = colour;
  tint.a *= smoothstep(0.02, 0.2, normalize(direction).y);  // they drown in the haze
}
