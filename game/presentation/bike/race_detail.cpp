#include "game/presentation/bike/race_detail.h"

#include <algorithm>

#include "engine/core/engine.h"
#include "engine/render/meshes/mesh_thinning.h"
#include "engine/render/render_quality.h"
#include "game/foundation/device/graphics_detail.h"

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

// They have most of a bike's triangles, which only a close-up shows.
constexpr Slot kIntricate[] = {Slot::BikeFrontWheel,     Slot::BikeRearWheel, Slot::BikeEngine,
                               Slot::BikeRearCoilSpring, Slot::BikeFrame,     Slot::BikeSwingArm};
constexpr float kStageCloseUp = 13;  // metres

// Metres that a part may lose of its shape: less than a pixel where it is seen. Less on cloth, or the letters
// on it would bend.
constexpr float kFineTolerance = 0.006f, kClothTolerance = 0.003f, kGhostTolerance = 0.012f;
constexpr float kStageTolerance = 0.008f, kStageClothTolerance = 0.005f;

void Thin(Renderer& renderer, float tolerance, float clothTolerance) {
  if (Engine::Get().headless()) return;
  if (auto* rigid = dynamic_cast<MeshRenderer*>(&renderer); rigid && rigid->mesh && !rigid->mesh->isFinal) {
    rigid->mesh = Thinned(rigid->mesh.Share(), tolerance);
    rigid->mesh->isFinal = true;
  }
  if (auto* skinned = dynamic_cast<SkinnedMeshRenderer*>(&renderer))
    skinned->mesh = Thinned(skinned->mesh.Share(), clothTolerance);
}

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
      for (Renderer* renderer : bound.part->FindAll<Renderer>()) {
        bool fine = renderer->maxDistance > 0;
        if (fullVisualization && fine && inSight) Thin(*renderer, kFineTolerance, kClothTolerance);
        if (fullVisualization) continue;
        if (std::ranges::count(kSpared, bound.target))
          renderer->minDistance = renderer->maxDistance = kNever;
        else if (!fine)
          Thin(*renderer, kGhostTolerance, kGhostTolerance);
      }
    }
}

void ChooseStageDetail(const AvatarSet& avatar, bool seenFromClose) {
  if (RenderQuality::closeDetailScale >= 1) return;
  for (const AvatarSet::Subset& subset : avatar.subsets)
    for (const CombineInfo::BoundTarget& bound : subset.avatarInfo->boundTargets()) {
      bool intricate = std::ranges::count(kIntricate, bound.target) > 0;
      if (intricate) PartTemplate::SetDetailDistance(*bound.part, seenFromClose ? kStageCloseUp : kNever);
      if (intricate && !seenFromClose) continue;
      for (Renderer* renderer : bound.part->FindAll<Renderer>())
        if (renderer->maxDistance > 0) Thin(*renderer, kStageTolerance, kStageClothTolerance);
    }
}

}  // namespace game
