#include "game/presentation/bike/race_detail.h"

#include <algorithm>

#include "engine/render/render_quality.h"
#include "game/foundation/graphics_detail.h"

namespace game {
namespace {

using Slot = CombineTargetType;

// Metres up to which a part is fine, before the detail level shortens them. Shortened, the usual distance is
// just where the camera is, and shapes would flicker as it swings.
constexpr float kInSight = 29, kHidden = 10, kNever = 0.001f;

constexpr Slot kSeenFromBehind[] = {
    Slot::RiderHelmet,    Slot::RiderGoggles,  Slot::RiderJersey, Slot::RiderTop, Slot::RiderArmorChest,
    Slot::RiderArmorBack, Slot::RiderTrousers, Slot::RiderBoots,  Slot::BikeBody, Slot::BikeRearWheel};

// Nobody misses these on a ghost, and each costs a call.
constexpr Slot kSpared[] = {Slot::RiderEyes,           Slot::RiderFacialHair,    Slot::RiderGoggles,
                            Slot::RiderArmorNeckbrace, Slot::BikeRearCoilSpring, Slot::BikeFork};

}  // namespace

void ChooseDetail(const AvatarSet& avatar, bool fullVisualization) {
  if (RenderQuality::closeDetailScale >= 1) return;
  bool lowest = GraphicsDetailManager::CurrentDetailLevel() == DetailLevel::Low;
  for (const AvatarSet::Subset& subset : avatar.subsets)
    for (const CombineInfo::BoundTarget& bound : subset.avatarInfo->boundTargets()) {
      bool inSight = !lowest && std::ranges::count(kSeenFromBehind, bound.target);
      PartTemplate::SetDetailDistance(*bound.part, !fullVisualization ? kNever
                                                   : inSight          ? kInSight
                                                                      : kHidden);
      if (fullVisualization || !std::ranges::count(kSpared, bound.target)) continue;
      for (Renderer* renderer : bound.part->FindAll<Renderer>())
        renderer->minDistance = renderer->maxDistance = kNever;
    }
}

}  // namespace game
