// What all shaders share. A value with an underscore comes from the material, or else from the global of that name.
uniform vec4 _CameraPosition;
uniform vec4 _SunDirection;  // towards the sun
uniform vec4 _SunColor;
uniform vec4 _FogColor;
uniform vec4 _SunDiscColor;
uniform vec4 _HorizonColorLeft, _HorizonColorRight, _HorizonColorBack;  // with the sun in front
uniform float _SunDiscSpread;
uniform float _FogStartDistance;
uniform float _FogExponent;  // how much a metre takes away

// The horizon's colour in a direction: warmer near the sun, other colours to its sides and behind. Fog and sky use the
// same, so that far things melt into it.
vec3 HorizonColor(vec3 direction) {
  vec2 d = normalize(direction.xz + vec2(1e-5)), sun = normalize(_SunDirection.xz + vec2(1e-5));
  float front = dot(d, sun), right = d.x * sun.y - d.y * sun.x;
  vec3 side = right > 0.0 ? _HorizonColorRight.rgb : _HorizonColorLeft.rgb;
  vec3 around = mix(front > 0.0 ? _FogColor.rgb : _HorizonColorBack.rgb, side, right * right);
  return mix(around, _SunDiscColor.rgb, pow(max(front, 0.0), _SunDiscSpread) * 0.7);
}

// The sky in a direction, without the sun's disc; below the horizon the ground's light.
uniform vec4 _SkyHigh, _SkyMiddle, _SkyLow, _GroundColor;
vec3 SkyColor(vec3 d) {
  float height = max(d.y, 0.0);
  vec3 sky = mix(_SkyLow.rgb, _SkyMiddle.rgb, smoothstep(0.04, 0.28, height));
  sky = mix(sky, _SkyHigh.rgb, smoothstep(0.2, 0.75, height));
  return mix(HorizonColor(d), sky, smoothstep(0.0, 0.14, height));
}

// 0 up to `start`, 1 from `over` metres further on.
float Faded(float distance, float start, float over) { return clamp((distance - start) / max(over, 0.001), 0.0, 1.0); }

// What lies around the scene, seen in each of six directions. The amount is 0 where nobody has looked.
uniform vec4 _EnvColor_posX, _EnvColor_negX, _EnvColor_posY, _EnvColor_negY, _EnvColor_posZ, _EnvColor_negZ;
uniform float _ReflectionAmount, _EnvironmentLightAmount;
vec3 Surroundings(vec3 d) {
  return d.x * d.x * (d.x > 0.0 ? _EnvColor_posX : _EnvColor_negX).rgb + d.y * d.y * (d.y > 0.0 ? _EnvColor_posY : _EnvColor_negY).rgb +
         d.z * d.z * (d.z > 0.0 ? _EnvColor_posZ : _EnvColor_negZ).rgb;
}

// Blue from above and the ground's warm bounce from below, with a share of the colours that stand around.
uniform vec4 _AmbientColor;
uniform float _AmbientLightAmount;
vec3 AmbientLight(vec3 up, float share) {
  vec3 light = mix(_GroundColor.rgb, _AmbientColor.rgb, up.y * 0.5 + 0.5) * _AmbientLightAmount;
#ifdef DETAIL_LOW
  return light;
#else
  return mix(light, Surroundings(up) * _EnvironmentLightAmount, 0.1 * share * _ReflectionAmount);
#endif
}

// What a colour must be multiplied by to keep some of its hue when it is brighter than the screen can show.
float Exposure(vec3 seen) {
  float most = max(max(seen.r, seen.g), max(seen.b, 0.01)), over = max(most - 0.75, 0.0);
  return (most - over + over / (1.0 + over * 3.0)) / most;
}

// The one wind of all plants: gusts that run over the land, and a quicker tremble on top. About -0.5..1.
uniform float _Time;
const vec3 kWind = vec3(0.6, 0.0, 0.8);
float Gust(vec3 place) {
  float along = dot(place, kWind);
  return 0.25 + 0.5 * sin(_Time * 1.7 - along * 0.22) + 0.25 * sin(_Time * 4.3 - along * 0.9 + place.x * 0.7);
}

// By night lamps stand along the track: their light is on the road, and on who rides there.
uniform float _NightLight;  // 1 by night
const vec3 kLampLight = vec3(0.5, 0.37, 0.2);

#ifdef SHADOWS
uniform vec4 _ShadowU, _ShadowV, _ShadowDepth, _ShadowClose;
uniform vec4 _ShadowSettings;  // strength, lift, biases
uniform float _ShadowFadeStart, _ShadowFadeDistance;

// Where a point lies in the sun's map, and how dark a shadow is there.
vec4 ShadowPlace(vec3 place, vec3 up, float distance) {
  vec4 lifted = vec4(place + up * _ShadowSettings.y, 1.0);
  return vec4(dot(_ShadowU, lifted), dot(_ShadowV, lifted), dot(_ShadowDepth, lifted),
              _ShadowSettings.x * (1.0 - Faded(distance, _ShadowFadeStart, _ShadowFadeDistance)));
}

// How much of the sun gets there.
float Sunlit(sampler2DShadow map, vec4 at) {
  vec2 edge = abs(at.xy * 2.0 - 1.0);
  vec2 close = at.xy * _ShadowClose.x + _ShadowClose.yz, closeEdge = abs(close - 0.5);
  bool fine = max(closeEdge.x, closeEdge.y) < 0.49;
  vec2 place = fine ? vec2(0.5 + close.x * 0.5, close.y) : vec2(min(at.x * 0.5, 0.499), at.y);
  float lit = textureLod(map, vec3(place, at.z - (fine ? _ShadowSettings.z : _ShadowSettings.w)), 0.0);
  return mix(1.0, lit, at.w * clamp((1.0 - max(edge.x, edge.y)) * 7.0, 0.0, 1.0));
}
#endif

// How much of it the air puts in front of something.
float FogAmount(float distance) {
  return _FogColor.a * (1.0 - exp(-max(distance - _FogStartDistance, 0.0) * _FogExponent));
}
