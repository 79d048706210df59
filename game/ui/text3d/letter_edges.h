#pragma once

#include <memory>

#include "engine/render/meshes/mesh.h"

namespace game {

// A copy of a letter with two more parts, the edges of its face and of its outline: bands along the rims that
// the shader makes a pixel wide and lets fade outwards, so that letters are smooth at any size.
std::shared_ptr<engine::Mesh> WithSoftEdges(const engine::Mesh& letter);

}  // namespace game
