uniform sampler2D _Diffuse;
uniform float _Opacity;
in vec2 uv;
in vec4 tint;
in vec3 skyLight;
in vec3 sunLight;
in vec4 fog;
out vec4 color;
#ifdef GLOSSY
uniform sampler2D _ControlTexture;  // green: roughness, blue: metal
uniform samplerCube _ReflectionProbe;
in vec3 outwards;
in vec3 eyewards;

// Paint under a clear coat, and metal that mirrors sky and ground in its own colour.
vec3 Shine(vec3 paint, vec3 light, float lit) {
  vec3 control = texture(_ControlTexture, uv).rgb;
  vec3 up = normalize(outwards), eye = normalize(eyewards);
  vec3 mirrored = reflect(-eye, up);
  float rough = control.g;
  vec3 around = mix(_GroundColor.rgb * 0.55, SkyColor(mirrored), smoothstep(-0.15 - 0.6 * rough, 0.1 + 0.6 * rough, mirrored.y));
#ifdef DETAIL_FULL
  around = mix(around, texture(_ReflectionProbe, mirrored).rgb, _ReflectionAmount * (1.0 - rough));
#endif
  around *= mix(1.0, _EnvironmentLightAmount, _ReflectionAmount);
  float sharpness = exp2(9.0 * (1.0 - rough) + 1.5);
  vec3 sun = _SunColor.rgb * pow(max(dot(mirrored, _SunDirection.xyz), 0.0), sharpness) * (0.15 + sharpness * 0.012) * lit;
  float turned = 1.0 - max(dot(up, eye), 0.0);
  float coat = (0.04 + 0.5 * turned * turned * turned * turned) * (1.0 - rough * 0.8);
  vec3 metal = paint * (around * 1.1 + light * 0.25 + sun * 2.0);
  return mix(paint * light + (around + sun * 6.0) * coat, metal, control.b);
}
#endif
#ifdef UNIFORM_SHADOW
uniform float _UniformShadow;  // 1: all of it stands in the shade
#endif
#ifdef SHADOWS
uniform sampler2DShadow _ShadowMap;
in vec4 shadowPlace;
#endif

void main() {
  vec4 paint = texture(_Diffuse, uv) * tint;
#ifdef ROUND
  paint.a *= smoothstep(1.0, 0.1, length(uv - 0.5) * 2.0);
#endif
#ifdef TREAD
  // Knobs in a shallow V, softer towards the tyre's shoulders.
  float across = abs(uv.x - 0.5) * 2.0;
  paint.a *= (0.45 + 0.55 * smoothstep(0.35, 0.5, fract(uv.y - across * 0.35))) * smoothstep(1.0, 0.7, across);
#endif
#ifdef TUBE
  float middle = 1.0 - abs(uv.y * 2.0 - 1.0);
  paint.a *= middle * (0.6 + 0.4 * sin(uv.y * 40.0));
#endif
#ifdef CUTOUT
  if (paint.a < 0.5) discard;
#endif
#ifdef STAIN
  // Multiplies the ground, so that it is as bright as that in sun, shade and lamplight.
  color = vec4(mix(vec3(1.0), paint.rgb, clamp(paint.a * _Opacity, 0.0, 1.0)), 1.0);
  return;
#endif
  float lit = 1.0;
#ifdef SHADOWS
  lit = Sunlit(_ShadowMap, shadowPlace);
#endif
#ifdef UNIFORM_SHADOW
  lit *= 1.0 - 0.8 * _UniformShadow;
#endif
  vec3 light = skyLight + sunLight * lit;
#ifdef GLOSSY
  vec3 seen = Shine(paint.rgb, light, lit);
#else
  vec3 seen = paint.rgb * light;
#endif
  seen *= Exposure(seen);
  color = vec4(mix(seen, fog.rgb, fog.a), paint.a * _Opacity);
}
