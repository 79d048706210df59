/*
 * Gives the renderers below each level the range of distances in which they show, each level
 * starting where the previous one ends.
 */
#include "engine/render/meshes/lod_group.h"

#include "engine/render/renderer.h"

namespace engine {

COMPONENT(LodGroup);

void LodGroup::Apply() {
  float from = 0;
  Renderer* first = nullptr;
  for (const Level& level : levels) {
    if (Object* shown = level.object.Get()) {
      for (Renderer* renderer : shown->FindAllInChildren<Renderer>(true)) {
        if (!first) first = renderer;
        // All levels measure from the same renderer, so they switch at the same distance.
        renderer->measuredBy = *first;
        renderer->minDistance = from;
        renderer->maxDistance = level.until;
      }
    }
    // Moves on even without an object, which leaves that range empty.
    from = level.until;
  }
}

}  // namespace engine
