// A finished picture on its way to the screen.
uniform sampler2D _Source;
uniform vec4 _SourceSize;  // pixels, and the size of one
in vec2 uv;
out vec4 color;

#ifdef BLOOM
uniform sampler2D _Bloom;
#endif

#ifdef SPEED_BLUR
uniform sampler2D _IrisTexture;
uniform vec4 _IrisProperties;  // the spot that stays sharp (y up), and the size around it
uniform float _EffectStrength;

// Everything streams away from the spot that the rider looks at, more towards the edges.
vec3 SpeedBlur() {
  vec2 spot = clamp(vec2(_IrisProperties.x, 1.0 - _IrisProperties.y), 0.2, 0.8);
  vec2 away = uv - spot;
  vec2 iris = away * _IrisProperties.zw;
  float blur = smoothstep(0.35, 1.3, length(iris)) * texture(_IrisTexture, iris * 0.5 + 0.5).r * _EffectStrength;
  vec3 sum = texture(_Source, uv).rgb;
  if (blur < 0.01) return sum;
  for (int i = 1; i < 6; ++i) sum += texture(_Source, uv - away * (blur * 0.022 * float(i))).rgb;
  return sum / 6.0;
}
#endif

#ifdef GRADE
uniform sampler2D _ColorLut;  // 16 squares of 16 x 16 side by side: red to the right, green down, blue by square
uniform float _ColorLutOpacity;

vec3 Grade(vec3 from) {
  if (_ColorLutOpacity <= 0.0) return from;
  vec3 place = clamp(from, 0.0, 1.0) * 15.0;
  float square = floor(place.b);
  vec2 inside = vec2(place.r + 0.5, place.g + 0.5) / vec2(256.0, 16.0);
  vec3 low = texture(_ColorLut, inside + vec2(square / 16.0, 0.0)).rgb;
  vec3 high = texture(_ColorLut, inside + vec2(min(square + 1.0, 15.0) / 16.0, 0.0)).rgb;
  return mix(from, mix(low, high, place.b - square), _ColorLutOpacity);
}
#endif

#ifdef BRIGHT_PARTS
vec3 BrightParts() {
#if defined(PASS_1) || defined(PASS_2)
#ifdef PASS_1
  vec2 pixel = vec2(_SourceSize.z, 0.0);
#else
  vec2 pixel = vec2(0.0, _SourceSize.w);
#endif
  // Nine pixels by five looks: between two of them the card mixes by itself.
  return texture(_Source, uv).rgb * 0.227 +
         (texture(_Source, uv + pixel * 1.385).rgb + texture(_Source, uv - pixel * 1.385).rgb) * 0.316 +
         (texture(_Source, uv + pixel * 3.231).rgb + texture(_Source, uv - pixel * 3.231).rgb) * 0.0703;
#else
  vec2 corner = _SourceSize.zw;
  vec3 sum = texture(_Source, uv + corner).rgb + texture(_Source, uv - corner).rgb +
             texture(_Source, uv + vec2(corner.x, -corner.y)).rgb + texture(_Source, uv + vec2(-corner.x, corner.y)).rgb;
  sum *= 0.25;
  float most = max(sum.r, max(sum.g, sum.b));
  return sum * smoothstep(0.72, 1.0, most);
#endif
}
#endif

void main() {
#if defined(BRIGHT_PARTS)
  vec3 seen = BrightParts();
#elif defined(SPEED_BLUR)
  vec3 seen = SpeedBlur();
#else
  vec3 seen = texture(_Source, uv).rgb;
#endif
#ifdef BLOOM
  vec3 glow = texture(_Bloom, uv).rgb * 0.35;
  seen = seen + glow - seen * glow;
#endif
#ifdef GRADE
  seen = Grade(seen);
#endif
#ifdef CHANNELS
#ifndef ENABLE_RED_CHANNEL
  seen.r = 0.0;
#endif
#ifndef ENABLE_GREEN_CHANNEL
  seen.g = 0.0;
#endif
#ifndef ENABLE_BLUE_CHANNEL
  seen.b = 0.0;
#endif
#endif
#ifdef OPAQUE
  color = vec4(seen, 1.0);
#else
  color = vec4(seen, texture(_Source, uv).a);
#endif
}
