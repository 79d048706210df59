uniform sampler2D _Diffuse;
in vec3 uv;
in vec3 shaded;
in vec3 haze;
#ifdef SHADOWS
uniform sampler2DShadow _ShadowMap;
in vec3 sunlit;
in vec4 shadowPlace;
#endif
out vec4 color;

void main() {
#ifdef SHADOWS
  vec3 light = mix(shaded, sunlit, Sunlit(_ShadowMap, shadowPlace));
#else
  vec3 light = shaded;
#endif
#ifndef FAR
  light *= texture(_Diffuse, uv.xy).rgb;
#endif
#if defined(TERRAIN) && defined(DETAIL_FULL)
  light *= mix(1.0, texture(_Diffuse, uv.yx * 3.7).g * 1.12, uv.z * 0.7);
#endif
  color = vec4(light + haze, 1.0);
}
