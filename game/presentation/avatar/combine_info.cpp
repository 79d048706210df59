/*
 * Keeps account of the parts a skeleton carries and settles what is seen of them. BindTarget()
 * adds new parts unseen, while parts to be replaced are only noted in clearedBoundTargets_ and
 * stay on. PostStreamAction() then makes the change in one go: it drops the noted parts, brings
 * the rest back to their original look, and hides or alters what the parts' exclusion lists name.
 * All of this works on boundTargets_, so a part has to be noted for removal before its successor
 * is bound.
 */
#include "game/presentation/avatar/combine_info.h"

#include <algorithm>

#include "engine/render/renderer.h"
#include "game/presentation/avatar/combiner.h"
#include "game/presentation/avatar/part_components.h"

namespace game {

COMPONENT(CombineInfo);

namespace {

// RiderJerseyArms, RiderHeadLessChest and RiderFace have no id here, so no text leads to them. Ids
// must match exactly; an unknown one ends as Undefined.
constexpr std::pair<std::string_view, CombineTargetType> kTargetIds[] = {
    {"BIKE_BODY", CombineTargetType::BikeBody},
    {"BIKE_COCKPIT", CombineTargetType::BikeCockpit},
    {"BIKE_ENGINE", CombineTargetType::BikeEngine},
    {"BIKE_FORK", CombineTargetType::BikeFork},
    {"BIKE_FRAME", CombineTargetType::BikeFrame},
    {"BIKE_FRONT_WHEEL", CombineTargetType::BikeFrontWheel},
    {"BIKE_REAR_COILSPRING", CombineTargetType::BikeRearCoilSpring},
    {"BIKE_REAR_WHEEL", CombineTargetType::BikeRearWheel},
    {"BIKE_SWINGARM", CombineTargetType::BikeSwingArm},
    {"RIDER_ARMOR_BACK", CombineTargetType::RiderArmorBack},
    {"RIDER_ARMOR_CHEST", CombineTargetType::RiderArmorChest},
    {"RIDER_ARMOR_ELBOW_GUARDS", CombineTargetType::RiderArmorElbowGuards},
    {"RIDER_ARMOR_KNEEPADS", CombineTargetType::RiderArmorKneePads},
    {"RIDER_ARMOR_NECKBRACE", CombineTargetType::RiderArmorNeckbrace},
    {"RIDER_ARMOR_SHOULDER_PADS", CombineTargetType::RiderArmorShoulderPads},
    {"RIDER_ARMS", CombineTargetType::RiderArms},
    {"RIDER_BOOTS", CombineTargetType::RiderBoots},
    {"RIDER_EYES", CombineTargetType::RiderEyes},
    {"RIDER_FACIAL_HAIR", CombineTargetType::RiderFacialHair},
    {"RIDER_GLOVES", CombineTargetType::RiderGloves},
    {"RIDER_GOGGLES", CombineTargetType::RiderGoggles},
    {"RIDER_HAIR", CombineTargetType::RiderHair},
    {"RIDER_HEAD", CombineTargetType::RiderHead},
    {"RIDER_HELMET", CombineTargetType::RiderHelmet},
    {"RIDER_JERSEY", CombineTargetType::RiderJersey},
    {"RIDER_LEGS", CombineTargetType::RiderLegs},
    {"RIDER_TROUSERS", CombineTargetType::RiderTrousers},
    {"RIDER_TOP", CombineTargetType::RiderTop},
    {"RIDER_ACCESSORY", CombineTargetType::RiderAccessory},
};

template <class T>
void Append(std::vector<T>& to, const std::vector<T>& more) {
  // `more` must not be `to` itself, as insert() may not read from the vector it is growing.
  to.insert(to.end(), more.begin(), more.end());
}

// Out of sight at once, gone at the end of the frame.
void Discard(const Ref<Object>& part) {
  if (!part) return;
  part->SetActive(false);
  part->Destroy();
}

}  // namespace

CombineInfo::TargetType CombineInfo::DeserializeTargetType(std::string_view targetTypeId) {
  for (const auto& [id, type] : kTargetIds)
    if (id == targetTypeId) return type;
  return TargetType::Undefined;
}

std::vector<Renderer*> CombineInfo::BoundTarget::Renderers() const {
  return part ? part->FindAllInChildren<Renderer>() : std::vector<Renderer*>{};
}

std::vector<CombineFinalizer*> CombineInfo::BoundTarget::CombineFinalizers() const {
  return part ? part->FindAllInChildren<CombineFinalizer>() : std::vector<CombineFinalizer*>{};
}

void CombineInfo::BoundTarget::SetVisible(bool value) {
  std::vector<Renderer*> renderers = Renderers();
  for (Renderer* renderer : renderers) renderer->SetEnabled(value);
  // A part without renderers keeps its old flag, which BindTarget() has set to false.
  // CombineFinalizers() therefore passes it over, whereas PostStreamAction() searches the object
  // tree and does not ask the flag.
  if (!renderers.empty()) visible = value;
}

void CombineInfo::OnCreated() {
  // What the skeleton brings along is not in boundTargets_, so SetVisible() will not switch it on
  // later.
  for (Renderer* renderer : object().FindAllInChildren<Renderer>()) renderer->SetEnabled(false);
}

std::map<CombineInfo::TargetType, CombineInfo::Bone> CombineInfo::Skeleton() const {
  std::map<TargetType, Bone> skeleton;
  for (const Target& target : combinerTargets) {
    // Two places of one type share an entry. The later root bone wins, but the earlier bones stay
    // if the later place has no reference renderer.
    Bone& bone = skeleton[target.type];
    bone.transform = target.rootBone;
    if (target.referenceRenderer) bone.hierarchy = target.referenceRenderer->bones;
  }
  return skeleton;
}

Object* CombineInfo::RootBone() const {
  for (Object* child : object().Children())
    if (child->tag == Combiner::ROOT_BONE_TAG) return child;
  return nullptr;
}

std::vector<Renderer*> CombineInfo::Renderers() const {
  std::vector<Renderer*> all;
  for (const BoundTarget& bound : boundTargets_)
    if (bound.visible) Append(all, bound.Renderers());
  return all;
}

std::vector<CombineFinalizer*> CombineInfo::CombineFinalizers() const {
  std::vector<CombineFinalizer*> all;
  for (const BoundTarget& bound : boundTargets_)
    if (bound.visible) Append(all, bound.CombineFinalizers());
  return all;
}

void CombineInfo::BindTarget(TargetType target, Object& part) {
  boundTargets_.push_back({target, &part, false});
}

void CombineInfo::Clear() {
  for (const BoundTarget& bound : boundTargets_) Discard(bound.part);
  boundTargets_.clear();
}

void CombineInfo::RemoveRendererPostStream(TargetType target) {
  for (const BoundTarget& bound : boundTargets_)
    if (bound.target == target) clearedBoundTargets_.push_back(bound);
}

void CombineInfo::PostStreamAction() {
  if (boundTargets_.empty()) return;
  for (const BoundTarget& cleared : clearedBoundTargets_) {
    // Compared by part and not by place, so that the successor survives: with helmet A noted and
    // helmet B bound since, both as RiderHelmet, only A goes.
    std::erase_if(boundTargets_, [&](const BoundTarget& bound) { return bound.part == cleared.part; });
    Discard(cleared.part);
  }
  clearedBoundTargets_.clear();
  if (boundTargets_.empty()) return;

  // Everything is brought back before anything is hidden anew, because the part just taken away
  // may have been the one that covered others. If a helmet excluding RiderHair gives way to one
  // that does not, the hair returns here.
  std::vector<TargetType> excluded = ResetParts();
  for (const Ref<Object>& part : disabledParts_)
    if (part) part->SetActive(true);
  disabledParts_.clear();
  HideExcluded(excluded);
  for (Renderer* renderer : Renderers()) renderer->receiveShadows = false;
  for (CombineFinalizer* finalizer : object().FindAllInChildren<CombineFinalizer>())
    finalizer->OnCombineFinished();
}

std::vector<CombineInfo::TargetType> CombineInfo::ResetParts() {
  std::vector<TargetType> excluded;
  for (BoundTarget& bound : boundTargets_) {
    if (!bound.part) continue;
    bound.SetVisible(true);
    // A place covered by several parts is listed once, since HideExcluded() makes a full pass over
    // the parts for each entry.
    if (auto* exclude = bound.part->FindInChildren<ExcludeRenderers>(true))
      for (TargetType target : exclude->exclusionList)
        if (std::find(excluded.begin(), excluded.end(), target) == excluded.end()) excluded.push_back(target);
    if (auto* swapper = bound.part->Find<SwapMesh>()) swapper->Reset();
    if (auto* swapper = bound.part->Find<IMaterialSwapper>()) swapper->Reset();
  }
  return excluded;
}

void CombineInfo::HideExcluded(const std::vector<TargetType>& excluded) {
  for (TargetType target : excluded)
    for (size_t i = boundTargets_.size(); i-- > 0;) {
      const BoundTarget& bound = boundTargets_[i];
      if (!bound.part) continue;
      bound.part->SetActive(true);
      // A covered part with a SwapMesh stays on and changes its shape instead. Parts that are not
      // switched off get the whole list, once per pass; SwapMesh starts from its original shape
      // each time, so the passes do not add up.
      if (bound.target == target && !bound.part->Find<SwapMesh>()) {
        disabledParts_.push_back(bound.part);
      } else {
        ChangeUnder(excluded, *bound.part);
      }
    }
  // This waits until all passes are over, because each pass switches the parts on again. With
  // RiderHair and RiderEyes excluded, the pass for the eyes would otherwise bring back the hair.
  for (const Ref<Object>& part : disabledParts_)
    if (part) part->SetActive(false);
}

// Only the first SkinTone found in each part is asked, so one has to serve the whole part.
void CombineInfo::ApplySkinTone(int skinTone) {
  for (const BoundTarget& bound : boundTargets_)
    if (bound.part)
      if (auto* skin = bound.part->FindInChildren<SkinTone>(true)) skin->ApplySkinTone(skinTone);
}

}  // namespace game
