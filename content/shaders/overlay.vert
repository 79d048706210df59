// Window pixels to the screen.
uniform vec4 screen;
in vec4 vertex;
in vec2 uv0;
in float uv1;
in vec4 colour;
out vec2 uv;
out vec4 tint;
out float covers;

void main() {
  gl_Position = vec4(vertex.xy * screen.xy + screen.zw, 0.0, 1.0);
  uv = uv0;
  tint = colour;
  covers = 1.0 - uv1;
}
