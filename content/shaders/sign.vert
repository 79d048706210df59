// Lights and signs that face the camera and never get too small to be seen. All corners of one lie in the same place,
// or (ANCHORED) that place is the object's.
uniform mat4 viewProjection;
uniform mat4 view;
uniform mat4 world;
uniform vec4 _SurfaceColor;
uniform vec4 _Size;    // metres; and metres for each metre of distance that it has at least
uniform vec4 _Reach;   // it comes between the first two distances, and goes between the others
uniform float _Opacity, _OpacityMultiplier;
in vec4 vertex;
in vec2 uv0;
in vec4 colour;
out vec2 uv;
out vec4 tint;

void main() {
#ifdef ANCHORED
  vec3 place = world[3].xyz;
  vec2 corner = vec2(uv0.x - 0.5, 1.0 - uv0.y);
#else
  vec3 place = (world * vec4(vertex.xyz, 1.0)).xyz;
  vec2 corner = vec2(uv0.x - 0.5, 0.5 - uv0.y);
#endif
  float distance = length(_CameraPosition.xyz - place);
  uv = uv0;
  tint = colour * _SurfaceColor;
  tint.a *= _Opacity * _OpacityMultiplier * smoothstep(_Reach.x, _Reach.y, distance) * (1.0 - smoothstep(_Reach.z, _Reach.w, distance));
  corner *= tint.a > 0.0 ? max(_Size.x, _Size.y * distance) : 0.0;
  place += vec3(view[0][0], view[1][0], view[2][0]) * corner.x + vec3(view[0][1], view[1][1], view[2][1]) * corner.y;
  gl_Position = viewProjection * vec4(place, 1.0);
}
