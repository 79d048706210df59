uniform sampler2D _Diffuse;
uniform float _Opacity;
#ifdef NIGHT_LIGHTS
uniform float _NightLight;  // 1 by night
#endif
in vec2 uv;
in vec4 tint;
in vec3 skyLight;
in vec3 sunLight;
in vec4 fog;
out vec4 color;
#ifdef GLOSSY
uniform sampler2D _ControlTexture;  // green: roughness, blue: metal
in vec3 outwards;
in vec3 eyewards;

// Paint under a clear coat, and metal that mirrors sky and ground in its own colour.
vec3 Shine(vec3 paint, vec3 light, float lit) {
  vec3 control = texture(_ControlTexture, uv).rgb;
  vec3 up = normalize(outwards), eye = normalize(eyewards);
  vec3 mirrored = reflect(-eye, up);
  float rough = control.g;
  vec3 around = mix(_GroundColor.rgb * 0.55, SkyColor(mirrored), smoothstep(-0.15 - 0.6 * rough, 0.1 + 0.6 * rough, mirrored.y));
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
uniform vec4 _ShadowSettings, _ShadowClose;
in vec3 shadowPlace;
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
  float lit = 1.0;
#ifdef SHADOWS
  vec2 edge = abs(shadowPlace.xy * 2.0 - 1.0);
  float border = max(edge.x, edge.y);
  if (border < 1.0) {
    vec2 close = shadowPlace.xy * _ShadowClose.x + _ShadowClose.yz;
    vec2 closeEdge = abs(close * 2.0 - 1.0);
    bool fine = max(closeEdge.x, closeEdge.y) < 0.98;
    vec2 place = fine ? vec2(0.5 + close.x * 0.5, close.y) : vec2(min(shadowPlace.x * 0.5, 0.499), shadowPlace.y);
    lit = texture(_ShadowMap, vec3(place, shadowPlace.z - (fine ? _ShadowSettings.z : _ShadowSettings.w)));
    lit = mix(1.0, lit, _ShadowSettings.x * (1.0 - smoothstep(0.85, 1.0, border)));
  }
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
#ifdef NIGHT_LIGHTS
  // Windows and lamps: the less alpha a colour has, the more it shines by itself.
  seen = mix(seen, vec3(1.1, 0.85, 0.5), (1.0 - paint.a) * _NightLight);
  paint.a = 1.0;
#endif
  // What is brighter than the screen can show keeps some of its colour.
  float most = max(max(seen.r, seen.g), max(seen.b, 0.01)), over = max(most - 0.75, 0.0);
  seen *= (most - over + over / (1.0 + over * 3.0)) / most;
  color = vec4(mix(seen, fog.rgb, fog.a), paint.a * _Opacity);
}
