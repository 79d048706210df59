#pragma once

#include <memory>

#include "engine/render/meshes/mesh.h"

namespace engine {

// Leaves only the triangles that a mesh needs to stay within so many metres of its shape. Call Changed()
// after.
void Thin(Mesh& mesh, float tolerance);
// The same mesh with only the triangles that it needs to stay within so many metres of its shape. Seams of
// its picture and hard edges stay. Made once, and shared by all who ask.
std::shared_ptr<Mesh> Thinned(const std::shared_ptr<Mesh>& mesh, float tolerance);

}  // namespace engine
