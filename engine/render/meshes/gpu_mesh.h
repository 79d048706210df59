#pragma once

#include <OgreHardwareIndexBuffer.h>
#include <OgreHardwareVertexBuffer.h>
#include <OgreRenderOperation.h>
#include <OgreVertexIndexData.h>

#include <deque>
#include <optional>

#include "engine/render/gpu_resource.h"
#include "engine/render/meshes/mesh.h"

namespace engine {

// Inside this room only: a mesh's arrays as the graphics card wants them, renewed when the mesh has changed.
struct MeshGpu : GpuResource {
  uint32_t version = 0;
  std::optional<Ogre::VertexData> vertices;
  std::deque<Ogre::IndexData> parts;
  size_t copies = 1;

  static MeshGpu& Of(Mesh& mesh);
  // Fills `parts`, which only those need who draw the mesh whole.
  void UploadTriangles(const Mesh& mesh);

 private:
  void Drop() override;
  void Upload(const Mesh& mesh);
  void UploadVertices(const Mesh& mesh);
  void UploadInfluences(const Mesh& mesh);
  void UploadInstances(const Mesh& mesh);
  Ogre::HardwareVertexBufferSharedPtr buffer_, influences_, instances_;
  size_t updates_ = 0;
  std::optional<uint32_t> trianglesVersion_;
};

}  // namespace engine
