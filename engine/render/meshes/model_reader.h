#pragma once

#include <memory>
#include <string>

#include "engine/render/meshes/model.h"

namespace engine {

// Inside this room only: all that a .glb file says, with its pictures decoded.
struct ModelFile;
// On any thread. Null when it can't be read. The meshes may lose so many metres of their shape.
std::shared_ptr<ModelFile> ReadModelFile(const std::string& path, float tolerance);
// On the main thread, because it makes materials and textures. Once for each file read.
std::shared_ptr<Model> MakeModel(const ModelFile& file, bool leavesPaint);

}  // namespace engine
