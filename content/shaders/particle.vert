// Small pictures that turn to the camera, and ribbons (RIBBON) that show it their broad side.
uniform mat4 world;
uniform mat4 view;
uniform mat4 viewProjection;
uniform float _ShadowCoverage;  // 1: it is thrown up in the shade
uniform vec4 _SurfaceColor;
uniform float _OpacityMultiplier;
in vec4 vertex;
in vec3 normal;
in vec2 uv0;
in vec2 uv1;  // size, and the turn in radians
in vec4 colour;
out vec2 uv;
out vec4 tint;
out vec4 fog;

void main() {
  vec3 place = (world * vec4(vertex.xyz, 1.0)).xyz;
  vec3 toEye = _CameraPosition.xyz - place;
#ifdef RIBBON
  place += normalize(cross(normal, toEye) + vec3(0.0, 1e-5, 0.0)) * (uv0.y - 0.5) * uv1.x;
#else
  vec2 corner = vec2(uv0.x - 0.5, 0.5 - uv0.y) * uv1.x;
  float s = sin(uv1.y), c = cos(uv1.y);
  corner = vec2(c * corner.x - s * corner.y, s * corner.x + c * corner.y);
  place += vec3(view[0][0], view[1][0], view[2][0]) * corner.x + vec3(view[0][1], view[1][1], view[2][1]) * corner.y;
#endif
  gl_Position = viewProjection * vec4(place, 1.0);
  uv = uv0;
  tint = colour * _SurfaceColor;
#ifdef BY_NIGHT
  tint.a *= _OpacityMultiplier;
#endif
#ifdef PUFF
  // Lit from above, and thin below, where it would cut into the ground.
  float height = corner.y / max(uv1.x, 0.001);
  tint *= vec4(vec3(1.0 + 0.3 * height), 1.0 + 1.6 * height);
#endif
#ifdef UNCUT
  // Its depth is that of its near side, so that the ground doesn't cut it in two.
  vec4 near = viewProjection * vec4(place + toEye * min(uv1.x / length(toEye), 0.5), 1.0);
  gl_Position.z = near.z / near.w * gl_Position.w;
#endif
#ifndef UNLIT
  // Dust is lit from all sides, by the ground as much as by the sky.
  tint.rgb *= (_AmbientColor.rgb + _GroundColor.rgb) * _AmbientLightAmount * (0.42 + 0.2 * _ShadowCoverage) + _SunColor.rgb * (0.62 - 0.38 * _ShadowCoverage) + kLampLight * (1.1 * _NightLight);
  tint.rgb *= Exposure(tint.rgb);
#endif
  float distance = length(toEye);
  fog = vec4(HorizonColor(-toEye), FogAmount(distance));
  tint.a *= clamp((distance - 0.4) / (0.6 + uv1.x), 0.0, 1.0);  // thins out right before the eye
}
