/*
 * Dresses riders and bikes from parts that are streamed in. The Assign and Dress methods only note
 * an assembly and a skin tone for each subset; StreamAll has to follow, compares the notes with
 * the looks already asked for, and orders what differs from Combiner. OnLateFrame polls the open
 * requests and applies the skin tone as each one ends. ReplaceItem swaps parts later on, and only
 * after a first stream has finished.
 */
#include "game/presentation/avatar/avatar_set.h"

#include <algorithm>
#include <stdexcept>

#include "engine/core/log.h"
#include "engine/render/renderer.h"
#include "game/data/data_context.h"
#include "game/data/player/player_data.h"
#include "game/presentation/avatar/part_components.h"

namespace game {

COMPONENT(AvatarSet);

namespace {

constexpr std::string_view kTag = "AvatarSet";

std::string NameOf(AvatarSubsetType type) {
  for (const EnumName& each : EnumNamesOf(type))
    if (each.value == static_cast<int64_t>(type)) return std::string(each.name);
  return "";
}

// Order counts: the same parts listed in another order pass for different ones and are streamed
// anew.
bool SameParts(const AvatarAssembly& one, const AvatarAssembly& other) {
  return std::ranges::equal(one.assemblyPoints, other.assemblyPoints,
                            [](const AssemblyPoint& a, const AssemblyPoint& b) {
                              return a.attachPoint == b.attachPoint && a.prefabsList == b.prefabsList;
                            });
}

// Bones are matched by name from the root down; a child without a counterpart is left out with
// everything below it.
void CopyTree(const Object& from, Object& to) {
  to.SetPose(from.Position(), from.Rotation());
  to.SetLocalScale(from.LocalScale());
  for (const Object* child : from.Children())
    if (Object* same = to.Child(child->name)) CopyTree(*child, *same);
}

}  // namespace

void AvatarSet::OnCreated() { Combiner::Ensure(); }

void AvatarSet::AssignAvatarAssembly(SubsetType subsetType, const AvatarAssembly* assembly, int skinTone) {
  // A null assembly still makes an entry. Stream reads both maps with at(), which throws for a
  // missing key, so once anything is assigned, each subset but Undefined needs an entry, if only
  // an empty one.
  assemblies_[subsetType] = assembly ? std::optional(*assembly) : std::nullopt;
  skinTones_[subsetType] = skinTone;
}

void AvatarSet::AssignRiderAvatarAssembly(SubsetType subsetType, const AvatarAssembly* assembly,
                                          int skinTone) {
  AssignAvatarAssembly(subsetType, assembly, skinTone);
  // The other gender gets an empty entry, so dressing a RiderMale makes Stream switch RiderFemale
  // off and the two never stand in each other.
  AssignAvatarAssembly(subsetType == SubsetType::RiderMale ? SubsetType::RiderFemale : SubsetType::RiderMale,
                       nullptr, skinTone);
}

void AvatarSet::DressRider(Gender riderGender, const AvatarAssembly& clothes, int skinTone) {
  gender = riderGender;
  AssignRiderAvatarAssembly(GetRiderSubsetType(), &clothes, skinTone);
}

void AvatarSet::DressRider(const CharacterCustomizationData& player) {
  const Gender selected = ClothingData::DeserializeGender(player.selectedGender);
  const AvatarConstructInfo* rider = player.ForGender(selected);
  DressRider(selected, player.CreateAssembly(selected), rider ? rider->skinTone : -1);
}

// Also ends when the set itself has gone, so that nobody waits for ever on a rider who no longer
// exists.
Wait Streamed(Ref<AvatarSet> set) {
  return Until([set] { return !set || !set->IsStreaming(); });
}

void AvatarSet::StreamAll() {
  // All subsets are checked before the first is touched, so a throw leaves the set as it was.
  for (const Subset& subset : subsets) {
    if (!subset.avatarInfo)
      throw std::invalid_argument("Subset " + NameOf(subset.type) + " contains null avatarInfo");
  }
  for (const Subset& subset : subsets) {
    // With nothing assigned at all, the set is undressed: open requests are cancelled and the
    // parts cleared.
    if (assemblies_.empty()) {
      CancelStreaming(subset);
      subset.avatarInfo->Clear();
    } else if (subset.type != SubsetType::Undefined) {
      Stream(subset);
    }
  }
}

void AvatarSet::Stream(const Subset& subset) {
  const std::optional<AvatarAssembly>& assembly = assemblies_.at(subset.type);
  subset.avatarInfo->object().SetActive(assembly.has_value());
  const Look look{assembly.value_or(AvatarAssembly{}), skinTones_.at(subset.type)};
  // A look counts as present from the moment its request is accepted, so a second StreamAll with
  // the same clothes doesn't restart a running one. A changed tone alone does stream again.
  auto present = looks_.find(subset.type);
  if (present != looks_.end() && present->second.skinTone == look.skinTone &&
      SameParts(present->second.assembly, look.assembly))
    return;

  CancelStreaming(subset);
  std::vector<Combiner::StreamEntry> entries = ExtractCombinerData(subset, look.assembly.assemblyPoints);
  if (entries.empty()) return subset.avatarInfo->Clear();
  subset.avatarInfo->ClearPostStream();
  int id = Combiner::Stream(subset.avatarInfo.Get(), std::move(entries));
  // CancelStreaming has dropped the old look and no new one is noted here, so the next StreamAll
  // tries again.
  if (id == Combiner::STREAM_FAILED) return;
  // The request points into subsets, so that container mustn't be rebuilt while requests are open.
  streamRequests_.push_back({id, &subset});
  looks_[subset.type] = look;
}

void AvatarSet::CancelStreaming(const Subset& subset) {
  looks_.erase(subset.type);
  // The predicate cancels as well as selects, relying on erase_if to call it once for each
  // request.
  std::erase_if(streamRequests_, [&subset](const StreamRequest& request) {
    if (request.subset != &subset) return false;
    Combiner::CancelStreaming(request.streamId);
    return true;
  });
}

std::vector<Combiner::StreamEntry> AvatarSet::ExtractCombinerData(
    const Subset& subset, const std::vector<AssemblyPoint>& assemblyPoints) {
  std::vector<Combiner::StreamEntry> entries;
  std::map<CombineTargetType, CombineInfo::Bone> skeleton = subset.avatarInfo->Skeleton();
  for (const AssemblyPoint& point : assemblyPoints) {
    auto slot = skeleton.find(CombineInfo::DeserializeTargetType(point.attachPoint));
    // Parts for an attach point that this skeleton lacks are skipped, and the rest still stream.
    if (slot == skeleton.end()) continue;
    for (const std::string& id : point.prefabsList) {
      std::string path = std::string(GetAssetPath(subset.type)) + "/" + id;
      // Takes off the 7 characters of ".prefab": "Streamable/Rider/gloves.prefab" becomes
      // "Streamable/Rider/gloves".
      if (path.ends_with(".prefab")) path.resize(path.size() - 7);
      entries.push_back(Combiner::StreamEntry::Create(std::move(path), slot->second, slot->first));
    }
  }
  return entries;
}

void AvatarSet::OnLateFrame() {
  if (streamRequests_.empty()) return;
  // Runs backwards, because erasing shifts only the later entries, which have been visited by
  // then. The request is copied first, since its subset is needed after the erase.
  for (size_t i = streamRequests_.size(); i-- > 0;) {
    StreamRequest request = streamRequests_[i];
    if (Combiner::StreamRequestActive(request.streamId)) continue;
    streamRequests_.erase(streamRequests_.begin() + static_cast<std::ptrdiff_t>(i));
    ApplySkinTone(*request.subset);
  }
  // Reached only when requests were open at the start of the call, so an idle set that has
  // streamed nothing isn't marked as complete.
  if (streamRequests_.empty()) streamingComplete_ = true;
}

void AvatarSet::ApplySkinTone(const Subset& subset) {
  auto tone = skinTones_.find(subset.type);
  if (subset.avatarInfo) subset.avatarInfo->ApplySkinTone(tone == skinTones_.end() ? -1 : tone->second);
}

void AvatarSet::ApplySkinTone() {
  for (const Subset& subset : subsets) ApplySkinTone(subset);
}

void AvatarSet::ChangeSkinTone(int skinTone) {
  if (skinTones_.empty()) return;
  // The noted tones change along with the visible ones, so a stream that is still running ends in
  // the new tone.
  for (auto& [type, tone] : skinTones_) tone = skinTone;
  ApplySkinTone();
}

void AvatarSet::ReplaceItem(SubsetType subsetType, std::vector<AssemblyPoint> newAssemblyPoints) {
  const Subset* subset = FindSubset(subsetType);
  // A call is dropped, not queued, before the first stream has finished, for an unknown subset, or
  // while another replacement is waiting.
  if (!streamingComplete_ || !subset || isWaitingForStreamingBeforeReplace_) return;
  currentReplaceData_ = {subset, std::move(newAssemblyPoints)};
  task_ReplaceItem();
}

Routine AvatarSet::task_ReplaceItem() {
  ReplaceData data = currentReplaceData_;
  isWaitingForStreamingBeforeReplace_ = true;
  if (IsStreaming()) {
    while (IsStreaming()) co_await NextFrame();
    co_await NextFrame();
  }
  isWaitingForStreamingBeforeReplace_ = false;
  // After a swap the noted look no longer tells what is worn; if it stayed, StreamAll could take
  // the old clothes for present and do nothing.
  looks_.erase(data.subset->type);
  CombineInfo& skeleton = *data.subset->avatarInfo;
  RemoveReplacedParts(skeleton, data.assemblyPoints);
  int id = Combiner::Stream(&skeleton, ExtractCombinerData(*data.subset, data.assemblyPoints));
  if (id == Combiner::STREAM_FAILED) skeleton.PostStreamAction();  // nothing comes, but something may go
  streamRequests_.push_back({id, data.subset});
}

// Sleeves come with the jersey, so they go with it.
void AvatarSet::RemoveReplacedParts(CombineInfo& skeleton, const std::vector<AssemblyPoint>& newPoints) {
  const PlayerData* player = DataContext::Current().player;
  if (!player) return;
  const AvatarAssembly& worn = player->characterCustomization.PlayerAvatarAssembly();
  for (const AssemblyPoint& point : newPoints) {
    CombineTargetType slot = CombineInfo::DeserializeTargetType(point.attachPoint);
    for (const AssemblyPoint& old : worn.assemblyPoints) {
      if (CombineInfo::DeserializeTargetType(old.attachPoint) == slot) {
        skeleton.RemoveRendererPostStream(slot);
        break;
      }
      if (slot == CombineTargetType::RiderJersey)
        skeleton.RemoveRendererPostStream(CombineTargetType::RiderArms);
    }
  }
}

void AvatarSet::SetVisible(bool visible) {
  std::vector<Renderer*> renderers = Renderers();
  if (renderers.empty()) return;
  for (Renderer* renderer : renderers) renderer->SetEnabled(visible);
  for (const Subset& subset : subsets)
    for (CombineFinalizer* finalizer : subset.avatarInfo->CombineFinalizers())
      visible ? finalizer->OnBecameVisible() : finalizer->OnBecameInvisible();
}

std::vector<Renderer*> AvatarSet::GatherRenderers(SubsetType subsetType) const {
  std::vector<Renderer*> all;
  for (const Subset& subset : subsets) {
    // Undefined means no filter here, so the renderers of all subsets are gathered.
    if (!subset.avatarInfo || (subsetType != SubsetType::Undefined && subset.type != subsetType)) continue;
    std::vector<Renderer*> own = subset.avatarInfo->Renderers();
    all.insert(all.end(), own.begin(), own.end());
  }
  return all;
}

AvatarSet::SubsetType AvatarSet::GetGenderSubsetType(Gender gender) {
  if (gender == Gender::Undefined) return SubsetType::Undefined;
  return gender == Gender::Male ? SubsetType::RiderMale : SubsetType::RiderFemale;
}

const AvatarSet::Subset* AvatarSet::FindSubset(SubsetType subsetType) const {
  auto found = std::find_if(subsets.begin(), subsets.end(),
                            [subsetType](const Subset& each) { return each.type == subsetType; });
  return found == subsets.end() ? nullptr : &*found;
}

void AvatarSet::CopyPose(const AvatarSet& copyFrom) {
  // Subsets are paired by type, so the two sets may list them in different orders; one without a
  // partner keeps its pose.
  for (const Subset& from : copyFrom.subsets)
    for (const Subset& own : subsets)
      if (own.type == from.type && own.avatarInfo && from.avatarInfo) own.CopyPose(from);
}

void AvatarSet::Subset::CopyPose(const Subset& from) const {
  Object* source = from.avatarInfo->RootBone();
  Object* target = avatarInfo->RootBone();
  // With a root bone on both sides the whole tree is copied. Otherwise only the slots that both
  // skeletons know are, each with position, rotation and scale.
  if (source && target) {
    CopyTree(*source, *target);
    return;
  }
  std::map<CombineTargetType, CombineInfo::Bone> bones = avatarInfo->Skeleton();
  for (const auto& [slot, bone] : from.avatarInfo->Skeleton()) {
    auto same = bones.find(slot);
    if (same == bones.end() || !same->second.transform || !bone.transform) continue;
    same->second.transform->SetPose(bone.transform->Position(), bone.transform->Rotation());
    same->second.transform->SetLocalScale(bone.transform->LocalScale());
  }
}

std::string_view AvatarSet::GetAssetPath(SubsetType subsetType) {
  switch (subsetType) {
    case SubsetType::RiderMale:
    case SubsetType::RiderFemale:
      return "Streamable/Rider";
    case SubsetType::Bike:
      return "Streamable/Bikeparts";
    case SubsetType::Undefined:
      break;
  }
  return "";
}

// Logs the first fault and stops there, so later ids in the same point go unchecked. A ".prefab"
// suffix fails here, although ExtractCombinerData would cut it off.
bool AvatarSet::Test_AssemblyPoint(SubsetType subsetType, const AssemblyPoint& point) {
  for (const std::string& id : point.prefabsList) {
    std::string path = std::string(GetAssetPath(subsetType)) + "/" + id;
    std::string fault;
    if (id.empty()) {
      fault = "Null prefab";
    } else if (id.starts_with("Resources/")) {
      fault = "Unnecessary Resources/ prefix in path (" + path + ")";
    } else if (path.ends_with(".prefab")) {
      fault = ".prefab suffix in avatar asset path (" + path + ")";
    } else if (!Combiner::Test_AssetExists(path)) {
      fault = "Asset load error from path (" + path + ")";
    }
    if (fault.empty()) continue;
    Log::Warning(kTag, fault);
    return false;
  }
  return true;
}

}  // namespace game
