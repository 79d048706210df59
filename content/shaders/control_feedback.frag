uniform sampler2D _MainTex;
uniform vec4 _Color, _SecondaryColor;
in vec2 uv;
in vec4 fog;
out vec4 color;

void main() {
  vec4 picture = texture(_MainTex, uv);
  vec3 paint = mix(_Color.rgb * picture.rgb, _SecondaryColor.rgb, _SecondaryColor.a);
  color = vec4(mix(paint, fog.rgb, fog.a), picture.a * _Color.a);
}
