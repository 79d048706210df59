uniform mat4 viewProjection;
#ifdef SKINNED
uniform mat3x4 bones[64];
in vec4 blendIndices;
in vec4 blendWeights;
#else
uniform mat4 world;
#endif
#ifdef INSTANCED
in vec4 uv2;  // the pose of this copy in three rows
in vec4 uv3;
in vec4 uv4;
#endif
in vec4 vertex;

void main() {
#ifdef SKINNED
  mat3x4 bone = bones[int(blendIndices.x)] * blendWeights.x + bones[int(blendIndices.y)] * blendWeights.y +
                bones[int(blendIndices.z)] * blendWeights.z + bones[int(blendIndices.w)] * blendWeights.w;
  gl_Position = viewProjection * vec4(vec4(vertex.xyz, 1.0) * bone, 1.0);
#elif defined(INSTANCED)
  gl_Position = viewProjection * (world * vec4(vec4(vertex.xyz, 1.0) * mat3x4(uv2, uv3, uv4), 1.0));
#else
  gl_Position = viewProjection * (world * vec4(vertex.xyz, 1.0));
#endif
}
