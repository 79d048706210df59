out vec4 color;

#ifdef PICTURE
uniform sampler2D _SkyTexture;
in vec2 around;
in vec3 horizon;

void main() {
  vec3 sky = texture(_SkyTexture, vec2(around.x, 1.0 - around.y)).rgb;
  color = vec4(mix(horizon, sky, smoothstep(0.0, 0.14, around.y)), 1.0);
}
#else
in vec3 direction;

void main() {
  vec3 d = normalize(direction);
  vec3 sky = SkyColor(d);
  float toSun = max(dot(d, _SunDirection.xyz), 0.0);
  sky += _SunDiscColor.rgb * (pow(toSun, 12.0) * 0.22 + pow(toSun, 180.0) * 0.5 + smoothstep(0.9992, 0.9996, toSun));
  color = vec4(sky, 1.0);
}
#endif
