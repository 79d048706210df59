// A dome around the camera, however far its mesh is: always just before the far plane.
uniform mat4 viewProjection;
uniform mat4 world;
in vec4 vertex;
#ifdef PICTURE
in vec2 uv0;
out vec2 around;  // 0..1 with the sun at a half, and the sine of the height
out vec3 horizon;
#else
out vec3 direction;
#endif

void main() {
  vec3 outwards = mat3(world) * vertex.xyz;
#ifdef PICTURE
  around = vec2(uv0.x, normalize(outwards).y);
  horizon = HorizonColor(outwards);
#else
  direction = outwards;
#endif
  vec4 place = viewProjection * vec4(_CameraPosition.xyz + outwards, 1.0);
  gl_Position = place.xyww * vec4(1.0, 1.0, 0.99999, 1.0);
}
