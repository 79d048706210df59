#pragma once

#include <memory>
#include <string>

#include "engine/render/meshes/model.h"

namespace engine {

// Inside this room only: a .glb file as Assimp has read it, with its pictures decoded.
struct ModelFile;
// On any thread. Null when it can't be read.
std::shared_ptr<ModelFile> ReadModelFile(const std::string& path);
// On the main thread, because it makes materials and textures.
std::shared_ptr<Model> MakeModel(const ModelFile& file, Model::Paint paint);

}  // namespace engine
