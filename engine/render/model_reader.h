#pragma once

#include <memory>
#include <string_view>

namespace engine {

class Model;

// Inside this room only: reads a .glb file through Assimp. Null when it can't be read.
std::shared_ptr<Model> ReadModel(std::string_view path);

}  // namespace engine
