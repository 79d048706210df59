// Plants that grow out of their ground's colour, are lit as it is, bend in the wind and sink into it far away.
uniform mat4 viewProjection;
uniform mat4 world;
uniform float _FoliageFadeStart, _FoliageFadeDistance, _FoliageScale;
#ifdef INSTANCED
in vec4 uv2;  // of this plant: its pose in three rows,
in vec4 uv3;
in vec4 uv4;
in vec4 uv5;  // the ground's colour with the plant's shade,
in vec4 uv6;  // and the ground's normal
#else
uniform vec4 _TerrainNormal;
uniform float _ShadowCoverage;
#endif
in vec4 vertex;
in vec4 colour;
out vec3 seen;

void main() {
#ifdef INSTANCED
  mat3x4 pose = mat3x4(uv2, uv3, uv4);
  vec3 root = vec4(0.0, 0.0, 0.0, 1.0) * pose, blade = vec4(vertex.xyz, 0.0) * pose, up = uv6.xyz;
  vec3 paint = mix(uv5.rgb * 0.72, colour.rgb, clamp(0.25 + vertex.y * 2.5, 0.0, 1.0));
  float shade = uv5.a;
#else
  vec3 root = world[3].xyz, blade = mat3(world) * vertex.xyz, up = _TerrainNormal.xyz, paint = colour.rgb;
  float shade = _ShadowCoverage;
#endif
  vec3 toEye = _CameraPosition.xyz - root;
  float distance = length(toEye), gust = Gust(root + blade * 3.0), height = max(blade.y, 0.0);
  blade += (kWind * gust - vec3(0.0, 0.25 * gust * gust, 0.0)) * (0.42 * height * min(height * 2.0, 1.0));
  blade *= 1.0 - Faded(distance, _FoliageFadeStart * _FoliageScale, _FoliageFadeDistance * _FoliageScale);
  gl_Position = viewProjection * vec4(root + blade, 1.0);

  // Blades that a gust bends over shine, so that the wind is seen to run along the verge.
  float sun = (max(dot(up, _SunDirection.xyz), 0.0) + min(height, 0.6) * (0.2 + 0.25 * gust)) * (1.0 - 0.75 * shade);
  seen = paint * (_AmbientColor.rgb * (_AmbientLightAmount + 0.08) + _SunColor.rgb * sun + kLampLight * (0.25 * _NightLight));
  seen = mix(seen * Exposure(seen), _FogColor.rgb, FogAmount(distance));
}
