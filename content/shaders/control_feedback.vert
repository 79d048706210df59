// Marks on the road: a picture and its outline in one colour, and a second colour while it flashes.
uniform mat4 viewProjection;
uniform mat4 world;
uniform vec4 _MainTex_ST, _OutlineTex_ST;  // scale and offset
in vec4 vertex;
in vec2 uv0;
out vec2 uv, outlineUv, roadUv;
out vec3 light;
out vec4 fog;

void main() {
  vec3 place = (world * vec4(vertex.xyz, 1.0)).xyz;
  gl_Position = viewProjection * vec4(place, 1.0);
  uv = uv0 * _MainTex_ST.xy + _MainTex_ST.zw;
  outlineUv = uv0 * _OutlineTex_ST.xy + _OutlineTex_ST.zw;
  roadUv = vec2(0.05 + 0.4 * uv0.x, 0.3 * uv0.y);  // between two of the picture's dark edges
  light = mix(vec3(1.0), vec3(1.0, 0.9, 0.76), _NightLight);
  vec3 toEye = _CameraPosition.xyz - place;
  fog = vec4(HorizonColor(-normalize(toEye)), FogAmount(length(toEye)));
}
