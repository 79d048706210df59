in vec3 direction;
out vec4 color;

void main() {
  vec3 d = normalize(direction);
  vec3 sky = SkyColor(d);
  float toSun = max(dot(d, _SunDirection.xyz), 0.0);
  sky += _SunDiscColor.rgb * (pow(toSun, 12.0) * 0.22 + pow(toSun, 180.0) * 0.5 + smoothstep(0.9992, 0.9996, toSun));
  color = vec4(sky, 1.0);
}
