// Small waves that mirror the sky, and what stands around where somebody has pictured it.
uniform vec4 _SurfaceColor;
uniform float _Opacity;
uniform float _Time;
uniform float _DetailsFadeStartDistance, _DetailsFadeExponent;
in vec3 place;
out vec4 color;
#ifdef MIRRORS
uniform samplerCube _LocalWaterReflection;
#endif

vec2 Slope(vec2 at) {
#ifdef RIVER_VARIANT
  at.x -= _Time * 1.2;
#endif
  vec2 a = at * 1.7 + _Time * vec2(0.6, 0.4), b = at * 3.9 - _Time * vec2(0.5, 0.9), c = at.yx * 7.3 + _Time * 0.8;
  return vec2(cos(a.x + sin(a.y)), cos(a.y + sin(b.x))) * 0.5 + vec2(sin(b.x + b.y), cos(b.x - b.y)) * 0.3 +
         vec2(sin(c.x), cos(c.y)) * 0.2;
}

void main() {
  vec3 toEye = _CameraPosition.xyz - place;
  float distance = length(toEye);
  toEye /= distance;
  float detail = 0.07 * exp(-max(distance - _DetailsFadeStartDistance * 0.1, 0.0) * _DetailsFadeExponent);
  vec2 slope = Slope(place.xz) * detail;
  vec3 up = normalize(vec3(slope.x, 1.0, slope.y));
  vec3 mirrored = reflect(-toEye, up);
  mirrored.y = abs(mirrored.y);
  vec3 around = SkyColor(mirrored);
#ifdef MIRRORS
  vec4 pictured = texture(_LocalWaterReflection, mirrored);
  around = mix(around, pictured.rgb, pictured.a);
#endif
  float turned = 1.0 - max(dot(up, toEye), 0.0);
  vec3 seen = mix(_SurfaceColor.rgb, around, 0.12 + 0.8 * turned * turned * turned);
#ifdef USE_SPECULAR
  seen += _SunColor.rgb * pow(max(dot(mirrored, _SunDirection.xyz), 0.0), 260.0);
#endif
  color = vec4(mix(seen, HorizonColor(-toEye), FogAmount(distance)), _Opacity);
}
