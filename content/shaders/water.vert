uniform mat4 viewProjection;
uniform mat4 world;
in vec4 vertex;
out vec3 place;

void main() {
  place = (world * vec4(vertex.xyz, 1.0)).xyz;
  gl_Position = viewProjection * vec4(place, 1.0);
}
