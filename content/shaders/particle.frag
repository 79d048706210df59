uniform sampler2D _Diffuse;
uniform float _Opacity;
in vec2 uv;
in vec4 tint;
in vec4 fog;
out vec4 color;

void main() {
  vec4 paint = tint;
#ifdef PUFF
  // With three soft lobes, since round ones look like pearls on a string.
  vec2 from = uv * 2.0 - 1.0;
  float edge = length(from) + 0.18 * from.x * (from.x * from.x - 3.0 * from.y * from.y);
  paint.a = clamp(paint.a, 0.0, 1.0) * smoothstep(0.82, 0.3, edge);
#elif defined(ROUND)
  float edge = length(uv - 0.5) * 2.0;
  paint.a = clamp(paint.a, 0.0, 1.0) * smoothstep(1.0, 0.0, edge);
#elif defined(LUMP)
  vec2 from = abs(uv - 0.5) * 2.0;
  paint.a *= smoothstep(1.0, 0.8, max(from.x + 0.45 * from.y, from.y * 1.25));
  paint.rgb *= 1.2 - 0.5 * uv.y;
#elif defined(STREAK)
  float across = abs(uv.y - 0.5) * 2.0;
  paint.a *= 1.0 - across * across;
  paint.rgb = mix(paint.rgb, vec3(1.0), smoothstep(0.4, 0.0, across) * 0.7);
#elif defined(HOT)
  // The picture's red says where it burns white, whatever colour is around it.
  vec4 picture = texture(_Diffuse, uv);
  paint = vec4(mix(paint.rgb, vec3(1.0), picture.r), paint.a * picture.a);
#else
  paint *= texture(_Diffuse, uv);
#endif
#ifdef GLOWING
  color = vec4(paint.rgb, paint.a * _Opacity * (1.0 - fog.a));
#else
  color = vec4(mix(paint.rgb, fog.rgb, fog.a), paint.a * _Opacity);
#endif
}
