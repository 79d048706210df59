uniform sampler2D _MainTex;
uniform sampler2D _OutlineTex;
uniform sampler2D _ActivateTex;
uniform sampler2D _GrainTex;
uniform vec4 _Color, _SecondaryColor;
in vec2 uv, outlineUv, roadUv;
in vec3 light;
in vec4 fog;
out vec4 color;

void main() {
  float cover = max(texture(_MainTex, uv).a, texture(_OutlineTex, outlineUv).a);
#ifndef DETAIL_LOW
  cover *= mix(0.6, 1.0, smoothstep(0.78, 0.94, texture(_GrainTex, roadUv).g));  // worn off where the dirt is rough
#endif
  vec3 flash = mix(_SecondaryColor.rgb, vec3(1.0), 0.7 * texture(_ActivateTex, outlineUv).a);
  vec3 paint = mix(_Color.rgb, flash, _SecondaryColor.a) * light;
  color = vec4(mix(paint, fog.rgb, fog.a), cover * _Color.a);
}
