#pragma once

#include <memory>
#include <string_view>

#include "engine/math/vector.h"
#include "engine/render/pictures/texture.h"

namespace engine {

// Inside this room only: where a global's value stands. The place never moves.
struct GlobalSlot {
  Vec4 value;
  std::shared_ptr<Texture> texture;
};
GlobalSlot& GlobalSlotOf(std::string_view name);

}  // namespace engine
