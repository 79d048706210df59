in vec3 seen;
out vec4 color;

void main() { color = vec4(seen, 1.0); }
