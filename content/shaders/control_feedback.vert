// Marks on the road: a picture in one colour, and a second colour while it flashes.
uniform mat4 viewProjection;
uniform mat4 world;
uniform vec4 _MainTex_ST;  // the picture's scale and offset
in vec4 vertex;
in vec2 uv0;
out vec2 uv;
out vec4 fog;

void main() {
  vec3 place = (world * vec4(vertex.xyz, 1.0)).xyz;
  gl_Position = viewProjection * vec4(place, 1.0);
  uv = vec2((uv0.x - 0.5) * _MainTex_ST.x + 0.5 + _MainTex_ST.z, uv0.y * _MainTex_ST.y + _MainTex_ST.w);
  vec3 toEye = _CameraPosition.xyz - place;
  fog = vec4(HorizonColor(-normalize(toEye)), FogAmount(length(toEye)));
}
