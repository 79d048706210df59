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

// How much of it the air puts in front of something.
float FogAmount(float distance) {
  return _FogColor.a * (1.0 - exp(-max(distance - _FogStartDistance, 0.0) * _FogExponent));
}
