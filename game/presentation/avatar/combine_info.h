#pragma once

#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/component.h"
#include "engine/core/object.h"
#include "engine/render/renderer.h"

namespace game {

class CombineFinalizer;

// Where a part belongs. The data calls them "BIKE_BODY", "RIDER_HELMET" and so on.
enum class CombineTargetType {
  Undefined,
  BikeBody,
  BikeCockpit,
  BikeEngine,
  BikeFork,
  BikeFrame,
  BikeFrontWheel,
  BikeRearCoilSpring,
  BikeRearWheel,
  BikeSwingArm,
  RiderArmorBack,
  RiderArmorChest,
  RiderArmorElbowGuards,
  RiderArmorKneePads,
  RiderArmorNeckbrace,
  RiderArmorShoulderPads,
  RiderArms,
  RiderBoots,
  RiderEyes,
  RiderFacialHair,
  RiderGloves,
  RiderGoggles,
  RiderHair,
  RiderHead,
  RiderHelmet,
  RiderJersey,
  RiderLegs,
  RiderTrousers,
  RiderTop,
  RiderAccessory,
  RiderJerseyArms,
  RiderHeadLessChest,
  RiderFace
};
ENUM_NAMES(CombineTargetType, Undefined, BikeBody, BikeCockpit, BikeEngine, BikeFork, BikeFrame,
           BikeFrontWheel, BikeRearCoilSpring, BikeRearWheel, BikeSwingArm, RiderArmorBack, RiderArmorChest,
           RiderArmorElbowGuards, RiderArmorKneePads, RiderArmorNeckbrace, RiderArmorShoulderPads, RiderArms,
           RiderBoots, RiderEyes, RiderFacialHair, RiderGloves, RiderGoggles, RiderHair, RiderHead,
           RiderHelmet, RiderJersey, RiderLegs, RiderTrousers, RiderTop, RiderAccessory, RiderJerseyArms,
           RiderHeadLessChest, RiderFace)

// A skeleton that parts are put on: its places for them, the parts it carries, and the last touches after new
// parts have arrived.
class CombineInfo : public Component {
 public:
  using TargetType = CombineTargetType;
  static TargetType DeserializeTargetType(std::string_view targetTypeId);

  struct Target {
    FIELDS(Target, type, rootBone, referenceRenderer)
    TargetType type = TargetType::Undefined;
    Ref<Object> rootBone;  // rigid parts hang below it
    // Skinned parts take over its bones; without one they look for their own by name.
    Ref<SkinnedMeshRenderer> referenceRenderer;
  };
  struct Bone {
    Ref<Object> transform;
    std::vector<Ref<Object>> hierarchy;
  };
  struct BoundTarget {
    TargetType target = TargetType::Undefined;
    Ref<Object> part;
    bool visible = false;

    std::vector<Renderer*> Renderers() const;
    std::vector<CombineFinalizer*> CombineFinalizers() const;
    // The flag is only kept for parts that have something to show.
    void SetVisible(bool value);
  };

  FIELDS(CombineInfo, id, combinerTargets)
  std::string id;
  std::vector<Target> combinerTargets;

  std::map<TargetType, Bone> Skeleton() const;
  Object* RootBone() const;  // the child that all bones are below, or none
  const std::vector<BoundTarget>& boundTargets() const { return boundTargets_; }
  // Of all visible parts, in the order they came.
  std::vector<Renderer*> Renderers() const;
  std::vector<CombineFinalizer*> CombineFinalizers() const;

  void BindTarget(TargetType target, Object& part);
  void Clear();
  // The parts stay in sight until the next ones have arrived.
  void ClearPostStream() { clearedBoundTargets_ = boundTargets_; }
  void RemoveRendererPostStream(TargetType target);
  // After new parts: takes replaced ones away, hides what others cover, and tells the finalizers.
  void PostStreamAction();
  void ApplySkinTone(int skinTone);

  void OnCreated() override;

 private:
  std::vector<TargetType> ResetParts();
  void HideExcluded(const std::vector<TargetType>& excluded);

  std::vector<BoundTarget> boundTargets_, clearedBoundTargets_;
  std::vector<Ref<Object>> disabledParts_;
};

}  // namespace game
