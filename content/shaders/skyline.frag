#ifdef CLOUDS
uniform sampler2D _Diffuse;  // red: how much of the sun reaches a spot, green: how dense it is
in vec2 uv;
in vec3 shaded;
#endif
in vec4 lit;
out vec4 color;

void main() {
#ifdef CLOUDS
  vec2 cloud = texture(_Diffuse, uv).rg;
  color = vec4(mix(shaded, lit.rgb, cloud.r), lit.a * cloud.g);
#else
  color = lit;
#endif
}
