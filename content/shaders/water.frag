// Small waves that mirror the sky, and what stands around where somebody has pictured it.
uniform sampler2D _Ripples;  // red and green: the slope
uniform float _Opacity;
uniform float _DetailsFadeStartDistance, _DetailsFadeExponent;
in vec3 place;
in vec4 paint;
out vec4 color;
#ifdef MIRRORS
uniform samplerCube _LocalWaterReflection;
#endif

vec2 Slope(vec2 at) {
#ifdef RIVER_VARIANT
  at.x -= _Time * 1.2;
#endif
  vec2 slope = texture(_Ripples, at * 0.17 + _Time * vec2(0.031, 0.042)).rg;
  return slope + texture(_Ripples, at.yx * 0.41 - _Time * vec2(0.067, 0.026)).gr - 1.0;
}

void main() {
  vec3 toEye = _CameraPosition.xyz - place;
  float distance = length(toEye);
  toEye /= distance;
  float detail = 0.22 / (1.0 + max(distance - _DetailsFadeStartDistance, 0.0) * _DetailsFadeExponent);
  vec2 slope = Slope(place.xz) * detail;
  vec3 up = normalize(vec3(slope.x, 1.0, slope.y));
  vec3 mirrored = reflect(-toEye, up);
  mirrored.y = abs(mirrored.y);
#ifdef MIRRORS
  vec3 around = texture(_LocalWaterReflection, mirrored).rgb;
#else
  vec3 around = SkyColor(mirrored);
#endif
  // Trees on the other shore hide the lowest part of the sky.
  float crowns = 0.13 + 0.05 * sin(mirrored.x * 31.0) * sin(mirrored.z * 23.0 + mirrored.x * 7.0);
  around *= mix(vec3(0.3, 0.36, 0.24), vec3(1.0), smoothstep(crowns - 0.07, crowns + 0.07, mirrored.y));
  // Where no wind is, the water is a dark mirror.
  float ruffled = texture(_Ripples, place.xz * 0.011 + _Time * 0.002).r;
  float turned = 1.0 - max(dot(up, toEye), 0.0);
  vec3 seen = mix(paint.rgb, around, 0.2 + 0.75 * turned * turned) * (0.8 + 0.4 * smoothstep(0.3, 0.7, ruffled) + 1.6 * slope.x);
#ifdef USE_SPECULAR
  seen += _SunColor.rgb * smoothstep(0.985, 0.999, dot(mirrored, _SunDirection.xyz));
#endif
#ifdef USE_SPHERICAL_HARMONIC_FOG
  vec3 haze = mix(_FogColor.rgb, Surroundings(-toEye), 0.5 * _ReflectionAmount);
#else
  vec3 haze = HorizonColor(-toEye);
#endif
  color = vec4(mix(seen, haze, FogAmount(distance)), paint.a * _Opacity);
}
