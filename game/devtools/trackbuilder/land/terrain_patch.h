#pragma once

#include <string>

#include "engine/core/object.h"
#include "engine/render/meshes/mesh.h"

namespace game {

// Marks one piece of a block's land, so that its neighbours can find it.
class TerrainPatch : public Component {
 public:
  enum class PatchType { Undefined, Foreground, Background };

  FIELDS(TerrainPatch, patchType, sliceIndex, submeshIndex)
  PatchType patchType = PatchType::Undefined;
  int sliceIndex = 0;    // its block, counted from 1
  int submeshIndex = 0;  // counted outwards; 0 touches the road

  void Set(PatchType type, int slice, int submesh);
  engine::Mesh& Mesh() const;
  std::string ToString() const;
};
ENUM_NAMES(TerrainPatch::PatchType, Undefined, Foreground, Background)

}  // namespace game
