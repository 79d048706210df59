#pragma once

#include <map>
#include <string_view>
#include <vector>

#include "engine/core/component.h"
#include "engine/core/routine.h"
#include "game/data/riders/clothing_data.h"
#include "game/presentation/avatar/combine_info.h"
#include "game/presentation/avatar/combiner.h"

namespace game {

enum class AvatarSubsetType { Undefined, RiderMale, RiderFemale, Bike };
ENUM_NAMES(AvatarSubsetType, Undefined, RiderMale, RiderFemale, Bike)

// A rider and a bike put together from parts. Assign an assembly to every skeleton of the set (null empties
// it), call StreamAll() and co_await Streamed(set). Whoever looks as he did before is left alone, so that
// another bike costs no new rider.
class AvatarSet : public Component {
 public:
  using SubsetType = AvatarSubsetType;
  using Gender = ClothingData::Gender;
  struct Subset {
    FIELDS(Subset, type, avatarInfo)
    AvatarSubsetType type = AvatarSubsetType::Undefined;
    Ref<CombineInfo> avatarInfo;

    void CopyPose(const Subset& from) const;
  };

  FIELDS(AvatarSet, subsets)
  std::vector<Subset> subsets;
  Gender gender = Gender::Undefined;

  void AssignAvatarAssembly(SubsetType subsetType, const AvatarAssembly* assembly, int skinTone);
  // The other rider gets nothing.
  void AssignRiderAvatarAssembly(SubsetType subsetType, const AvatarAssembly* assembly, int skinTone);
  void DressRider(Gender riderGender, const AvatarAssembly& clothes, int skinTone);
  void DressRider(const CharacterCustomizationData& player);
  void StreamAll();
  bool IsStreaming() const { return !streamRequests_.empty(); }
  void ChangeSkinTone(int skinTone);
  void ApplySkinTone();
  void ApplySkinTone(const Subset& subset);
  // Changes single parts of the player's rider; the old ones stay in sight until the new ones are there.
  void ReplaceItem(SubsetType subsetType, std::vector<AssemblyPoint> newAssemblyPoints);

  void SetVisible(bool visible);
  std::vector<Renderer*> Renderers() const { return GatherRenderers(SubsetType::Undefined); }
  std::vector<Renderer*> RiderRenderers() const { return GatherRenderers(GetRiderSubsetType()); }
  std::vector<Renderer*> GatherRenderers(SubsetType subsetType) const;  // Undefined: of all

  static SubsetType GetGenderSubsetType(Gender gender);
  SubsetType GetRiderSubsetType() const { return GetGenderSubsetType(gender); }
  const Subset* GetActiveRiderSubset() const { return FindSubset(GetRiderSubsetType()); }
  const Subset* FindSubset(SubsetType subsetType) const;
  // The other set's skeletons as they stand now: a crash begins in the rider's pose.
  void CopyPose(const AvatarSet& copyFrom);

  static std::string_view GetAssetPath(SubsetType subsetType);
  static std::vector<Combiner::StreamEntry> ExtractCombinerData(
      const Subset& subset, const std::vector<AssemblyPoint>& assemblyPoints);
  static bool Test_AssemblyPoint(SubsetType subsetType, const AssemblyPoint& point);

  void OnCreated() override;
  void OnLateFrame() override;

 private:
  struct StreamRequest {
    int streamId;
    const Subset* subset;
  };
  struct Look {
    AvatarAssembly assembly;
    int skinTone = -1;
  };
  struct ReplaceData {
    const Subset* subset = nullptr;
    std::vector<AssemblyPoint> assemblyPoints;
  };
  void Stream(const Subset& subset);
  void CancelStreaming(const Subset& subset);
  Routine task_ReplaceItem();
  static void RemoveReplacedParts(CombineInfo& skeleton, const std::vector<AssemblyPoint>& newPoints);

  std::map<SubsetType, std::optional<AvatarAssembly>> assemblies_;
  std::map<SubsetType, int> skinTones_;
  std::map<SubsetType, Look> looks_;  // as StreamAll has put them together, or is about to
  std::vector<StreamRequest> streamRequests_;
  bool streamingComplete_ = false;  // the first build has finished
  ReplaceData currentReplaceData_;
  bool isWaitingForStreamingBeforeReplace_ = false;
};

// Until it is put together, or gone.
Wait Streamed(Ref<AvatarSet> set);

}  // namespace game
