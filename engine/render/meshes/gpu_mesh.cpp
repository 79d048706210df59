/*
 * Packs a mesh's arrays into OGRE buffers and renews them when the mesh's version changes. Of
 * uploads the vertices and, from the second source, either bone influences or instances;
 * UploadTriangles follows separately and relies on the version and the part count that Of has set.
 * The first upload gets buffers of exact size, later ones get room to grow. Drop returns
 * everything to the state before the first upload.
 */
#include "engine/render/meshes/gpu_mesh.h"

#include <OgreHardwareBufferManager.h>

#include <cstring>
#include <utility>

#include "engine/render/device.h"

namespace engine {
namespace {

// Laid out just as the buffer holds it. uv2 must stay last, since VertexSize cuts it off for
// meshes without a second set.
struct Vertex {
  float position[3];
  int8_t normal[4];
  float uv[2];
  ByteColor color;
  float uv2[2];  // left out of meshes without
};

size_t VertexSize(const Mesh& mesh) { return mesh.uv2.empty() ? offsetof(Vertex, uv2) : sizeof(Vertex); }

// Without the clamp 1.01 would give 128, which doesn't fit; 0.5 becomes 63.
int8_t ToSignedByte(float value) { return static_cast<int8_t>(std::clamp(value, -1.0f, 1.0f) * 127); }

}  // namespace

MeshGpu& MeshGpu::Of(Mesh& mesh) {
  if (!mesh.gpu) mesh.gpu = std::make_shared<MeshGpu>();
  // The version alone isn't enough: it starts at 0 and survives Drop, so the count of uploads
  // tells whether there is anything on the card.
  if (mesh.gpu->updates_ > 0 && mesh.gpu->version == mesh.Version()) return *mesh.gpu;
  mesh.gpu->Upload(mesh);
  // A final mesh keeps its positions and triangles, while the rest now lives in the buffer only.
  if (mesh.isFinal) {
    mesh.normals = {};
    mesh.uv = mesh.uv2 = {};
    mesh.colors = {};
  }
  return *mesh.gpu;
}

void MeshGpu::Upload(const Mesh& mesh) {
  // Gaining or losing uv2 changes the vertex size, and then neither the buffer nor its declaration
  // fits any longer.
  if (buffer_ && buffer_->getVertexSize() != VertexSize(mesh)) Drop();
  version = mesh.Version();
  UploadVertices(mesh);
  if (!mesh.bones.empty()) UploadInfluences(mesh);
  copies = std::max<size_t>(mesh.instances.size(), 1);
  // Influences and instances both use source 1, so a mesh with bones doesn't get instances.
  if (mesh.bones.empty() && !mesh.instances.empty()) UploadInstances(mesh);
  parts.resize(mesh.parts.size());
  ++updates_;
}

void MeshGpu::UploadTriangles(const Mesh& mesh) {
  if (trianglesVersion_ == version) return;
  // The exchange returns the previous version, which is empty on the first call and after Drop.
  bool isFirst = !std::exchange(trianglesVersion_, version);
  auto& buffers = Ogre::HardwareBufferManager::getSingleton();
  for (size_t i = 0; i < parts.size(); ++i) {
    const std::vector<uint32_t>& indices = mesh.parts[i].indices;
    Ogre::IndexData& part = parts[i];
    part.indexCount = indices.size();
    if (indices.empty()) continue;
    // With 65535 positions the highest index is 65534, which still fits 16 bits.
    bool small = mesh.positions.size() < 65536;
    auto type = small ? Ogre::HardwareIndexBuffer::IT_16BIT : Ogre::HardwareIndexBuffer::IT_32BIT;
    if (!part.indexBuffer || part.indexBuffer->getNumIndexes() < indices.size() ||
        part.indexBuffer->getType() != type) {
      // A list that changes gets half as much again: 1000 indices make room for 1500, so modest
      // growth needs no new buffer.
      size_t room = isFirst ? indices.size() : indices.size() * 3 / 2;
      part.indexBuffer =
          buffers.createIndexBuffer(type, room, isFirst ? Ogre::HBU_GPU_ONLY : Ogre::HBU_CPU_TO_GPU);
    }
    if (small) {
      std::vector<uint16_t> narrow(indices.begin(), indices.end());
      Device::Get()->Write(*part.indexBuffer, narrow.data(), narrow.size() * sizeof(uint16_t));
    } else {
      Device::Get()->Write(*part.indexBuffer, indices.data(), indices.size() * sizeof(uint32_t));
    }
  }
}

void MeshGpu::Drop() {
  vertices.reset();
  parts.clear();
  buffer_.reset();
  influences_.reset();
  instances_.reset();
  updates_ = 0;
  trianglesVersion_.reset();
}

void MeshGpu::UploadVertices(const Mesh& mesh) {
  const size_t count = mesh.positions.size(), size = VertexSize(mesh);
  // Kept between calls to reuse its memory, so two uploads must not run at the same time.
  static std::vector<std::byte> packed;
  packed.resize(count * size);
  for (size_t i = 0; i < count; ++i) {
    Vertex to;
    std::memcpy(to.position, &mesh.positions[i], sizeof(to.position));
    // The other arrays may be shorter than the positions; what is missing gets a default.
    Vec3 normal = i < mesh.normals.size() ? mesh.normals[i] : Vec3::Up();
    to.normal[0] = ToSignedByte(normal.x);
    to.normal[1] = ToSignedByte(normal.y);
    to.normal[2] = ToSignedByte(normal.z);
    to.normal[3] = 0;
    Vec2 uv = i < mesh.uv.size() ? mesh.uv[i] : Vec2{}, uv2 = i < mesh.uv2.size() ? mesh.uv2[i] : Vec2{};
    std::memcpy(to.uv, &uv, sizeof(uv));
    std::memcpy(to.uv2, &uv2, sizeof(uv2));
    if (i < mesh.colors.size()) to.color = mesh.colors[i];
    std::memcpy(&packed[i * size], &to, size);
  }

  if (!vertices) vertices.emplace();
  vertices->vertexCount = count;
  if (count == 0) return;
  // The declaration lives as long as the vertices do, so its elements are added only along with
  // the first buffer.
  if (!buffer_) {
    auto* layout = vertices->vertexDeclaration;
    layout->addElement(0, offsetof(Vertex, position), Ogre::VET_FLOAT3, Ogre::VES_POSITION);
    layout->addElement(0, offsetof(Vertex, normal), Ogre::VET_BYTE4_NORM, Ogre::VES_NORMAL);
    layout->addElement(0, offsetof(Vertex, uv), Ogre::VET_FLOAT2, Ogre::VES_TEXTURE_COORDINATES, 0);
    layout->addElement(0, offsetof(Vertex, color), Ogre::VET_UBYTE4_NORM, Ogre::VES_DIFFUSE);
    if (size == sizeof(Vertex))
      layout->addElement(0, offsetof(Vertex, uv2), Ogre::VET_FLOAT2, Ogre::VES_TEXTURE_COORDINATES, 1);
  }
  // The second upload replaces the buffer even if it is large enough: 1000 vertices first get 1000
  // places, then 1500, and from there on are rewritten in place.
  if (!buffer_ || buffer_->getNumVertices() < count || updates_ == 1) {
    // The first version is taken to stay; meshes that change get a buffer with room that is cheap to rewrite.
    bool changes = updates_ > 0;
    buffer_ = Ogre::HardwareBufferManager::getSingleton().createVertexBuffer(
        size, changes ? count * 3 / 2 : count, changes ? Ogre::HBU_CPU_TO_GPU : Ogre::HBU_GPU_ONLY);
    vertices->vertexBufferBinding->setBinding(0, buffer_);
  }
  Device::Get()->Write(*buffer_, packed.data(), packed.size());
}

void MeshGpu::UploadInfluences(const Mesh& mesh) {
  // Influences count as unchanged while their number stays the same.
  if (influences_ && influences_->getNumVertices() == mesh.influences.size()) return;
  if (!influences_) {
    auto* layout = vertices->vertexDeclaration;
    layout->addElement(1, 0, Ogre::VET_UBYTE4, Ogre::VES_BLEND_INDICES);
    layout->addElement(1, 4, Ogre::VET_UBYTE4_NORM, Ogre::VES_BLEND_WEIGHTS);
  }
  influences_ = Ogre::HardwareBufferManager::getSingleton().createVertexBuffer(
      sizeof(Mesh::Influence), mesh.influences.size(), Ogre::HBU_GPU_ONLY);
  influences_->writeData(0, mesh.influences.size() * sizeof(Mesh::Influence), mesh.influences.data(), true);
  vertices->vertexBufferBinding->setBinding(1, influences_);
}

// Five sets of texture places carry a copy: three rows of its pose, its colour, and its normal.
void MeshGpu::UploadInstances(const Mesh& mesh) {
  // Sets 0 and 1 belong to the mesh's own uv and uv2, so the copies use 2 to 6.
  constexpr unsigned short kSets = 5, kFirstSet = 2;
  std::vector<Vec4> packed;
  packed.reserve(mesh.instances.size() * kSets);
  for (const auto& [pose, color, normal] : mesh.instances) {
    for (const float* row : {pose.m[0], pose.m[1], pose.m[2]})
      packed.push_back({row[0], row[1], row[2], row[3]});
    packed.push_back({color.r, color.g, color.b, color.a});
    // The fourth number tells whether the copy has a normal of its own: 1 if so, 0 for a zero
    // normal.
    packed.push_back({normal.x, normal.y, normal.z, normal == Vec3{} ? 0.0f : 1.0f});
  }
  if (!instances_)
    for (unsigned short set = 0; set < kSets; ++set)
      vertices->vertexDeclaration->addElement(1, set * sizeof(Vec4), Ogre::VET_FLOAT4,
                                              Ogre::VES_TEXTURE_COORDINATES, kFirstSet + set);
  instances_ = Ogre::HardwareBufferManager::getSingleton().createVertexBuffer(
      kSets * sizeof(Vec4), mesh.instances.size(), Ogre::HBU_GPU_ONLY);
  // Makes the buffer advance once for each copy instead of once for each vertex.
  instances_->setIsInstanceData(true);
  instances_->writeData(0, packed.size() * sizeof(Vec4), packed.data(), true);
  vertices->vertexBufferBinding->setBinding(1, instances_);
}

}  // namespace engine
