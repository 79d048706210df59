// A dome around the camera, however far its mesh is: always just before the far plane.
uniform mat4 viewProjection;
uniform mat4 world;
in vec4 vertex;
out vec3 direction;

void main() {
  direction = mat3(world) * vertex.xyz;
  vec4 place = viewProjection * vec4(_CameraPosition.xyz + direction, 1.0);
  gl_Position = place.xyww * vec4(1.0, 1.0, 0.99999, 1.0);
}
