// Far hills, towns and clouds. They go with the camera, behind everything else and just before the sky.
uniform mat4 viewProjection;
in vec4 vertex;
in vec3 normal;
in vec2 uv0;
in vec4 colour;
#ifdef CLOUDS
out vec2 uv;
out vec3 shaded;
#endif
out vec4 lit;

void main() {
  vec4 place = viewProjection * vec4(_CameraPosition.xyz + vertex.xyz, 1.0);
  gl_Position = place.xyww * vec4(1.0, 1.0, 0.9999 + 4e-8 * length(vertex.xz), 1.0);
  vec3 direction = normalize(vertex.xyz);
  vec3 sky = SkyColor(direction);
#ifdef CLOUDS
  uv = uv0;
  vec3 sunlit = mix(_SunDiscColor.rgb, vec3(1.0), 0.25 + 0.7 * _SunDirection.y);
  lit = vec4(mix(sunlit, sky * 1.5 + 0.02, _NightLight), colour.a * (1.0 - 0.45 * _NightLight));
  shaded = mix(mix(sky, _SkyLow.rgb, 0.5) * 0.93, lit.rgb, 0.15);
#else
  vec3 light = _AmbientColor.rgb * _AmbientLightAmount + _SunColor.rgb * max(0.25 + 0.6 * dot(normalize(normal), _SunDirection.xyz), 0.0);
  vec3 seen = mix(colour.rgb * light * (1.0 - 0.6 * _NightLight), vec3(1.4, 1.1, 0.6), uv0.x * _NightLight);
  // The alpha of a colour says how clearly it shows through the haze.
  lit = vec4(mix(mix(HorizonColor(direction), sky, 0.5 * smoothstep(0.0, 0.1, direction.y)), seen, colour.a), 1.0);
#endif
}
