/*
 * Keeps one list of layer names for the whole process and turns names into numbers and bit masks.
 * Find is the base of the others: Add uses it to avoid duplicates, and Mask to look up each part.
 * A layer's number is also its bit in a mask, so numbers must not change once they are in use.
 */
#include "engine/core/layers.h"

#include <string>
#include <vector>

#include "engine/core/log.h"

namespace engine {

namespace {
// Number = place in the list. Tracks are ridden in a flat, unrolled space and seen in the curved world;
// layers keep the two apart.
std::vector<std::string>& Names() {
  // New names belong at the end: one put in between shifts the numbers of those after it.
  static std::vector<std::string> names = {"Default",
                                           "UI",
                                           "Road",
                                           "Obstacles",
                                           "RoadWorldSpace",
                                           "Terrain",
                                           "Water",
                                           "SurfaceMaterialOverrides",
                                           "Sky",
                                           "SmallFoliage",
                                           "Triggers",
                                           "Sensor",
                                           "Bike",
                                           "Ragdoll",
                                           "HUD3D",
                                           "Highlight",
                                           "DebugVisuals",
                                           "OnCanvas"};
  return names;
}
}  // namespace

int Layers::Find(std::string_view name) {
  for (size_t i = 0; i < Names().size(); ++i)
    if (Names()[i] == name) return static_cast<int>(i);
  return -1;
}

std::string_view Layers::Name(int layer) {
  // The view points into the list's own string, so don't keep it across an Add, which may move the
  // strings.
  return layer >= 0 && layer < static_cast<int>(Names().size()) ? Names()[static_cast<size_t>(layer)]
                                                                : std::string_view{};
}

int Layers::Add(std::string_view name) {
  int known = Find(name);
  if (known >= 0) return known;
  // A mask has 32 bits. When they are used up, the caller gets 0, the number of "Default".
  if (Names().size() == 32) {
    Log::Error("Layers", "no room for layer '" + std::string(name) + "'");
    return 0;
  }
  Names().emplace_back(name);
  return static_cast<int>(Names().size()) - 1;
}

uint32_t Layers::Mask(std::string_view names) {
  uint32_t mask = 0;
  while (!names.empty()) {
    // "Road|Obstacles" gives layers 2 and 3, so 4 | 8 = 12. Spaces around the bar would count as
    // part of a name.
    size_t bar = std::min(names.find('|'), names.size());
    int layer = Find(names.substr(0, bar));
    // An unknown name adds no bit, and the rest are still read.
    if (layer < 0) {
      Log::Error("Layers", "there is no layer '" + std::string(names.substr(0, bar)) + "'");
    } else {
      mask |= 1u << layer;
    }
    names.remove_prefix(std::min(bar + 1, names.size()));
  }
  return mask;
}

}  // namespace engine
