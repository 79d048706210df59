uniform sampler2D _Diffuse;
in vec2 uv;
in vec4 tint;
out vec4 color;

void main() { color = texture(_Diffuse, uv) * tint; }
