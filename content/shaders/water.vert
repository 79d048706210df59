uniform mat4 viewProjection;
uniform mat4 world;
in vec4 vertex;
in vec4 colour;
out vec3 place;
out vec4 paint;

void main() {
  place = (world * vec4(vertex.xyz, 1.0)).xyz;
  gl_Position = viewProjection * vec4(place, 1.0);
  vec3 light = _AmbientColor.rgb * _AmbientLightAmount + _SunColor.rgb * _SunDirection.y;
#ifdef FLOODLIT
  light += kLampLight * _NightLight;
#endif
  paint = vec4(colour.rgb * light, colour.a);
}
