// Captions bring their own light, from above, so that they read the same in every weather.
uniform mat4 viewProjection;
uniform mat4 world;
uniform vec4 _Color;
uniform float _Opacity;
#ifdef EDGES
uniform vec4 viewportSize;
#endif
in vec4 vertex;
in vec3 normal;
in vec2 uv0;
in vec4 colour;
out vec2 uv;
out vec4 tint;

void main() {
  gl_Position = viewProjection * world * vec4(vertex.xyz, 1.0);
#ifdef EDGES
  if (colour.a < 0.5) {  // the outer rim: a pixel further along the normal, wherever the letter stands
    vec4 further = viewProjection * world * vec4(vertex.xyz + normal * 0.05, 1.0);
    vec2 way = (further.xy / further.w - gl_Position.xy / gl_Position.w) * viewportSize.xy;
    gl_Position.xy += way / max(length(way), 0.0001) * 2.0 / viewportSize.xy * gl_Position.w;
  }
#endif
  uv = uv0;
  // In the letters' own frame the face looks along y and the top points to -z.
  vec3 facing = normalize(normal);
  float light = 0.5 + 0.5 * max(facing.y, 0.0) - 0.35 * facing.z;
  tint = vec4(_Color.rgb * colour.rgb * light, _Color.a * _Opacity * colour.a);
}
