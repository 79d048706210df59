#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/core/type.h"

namespace game {

// One place of a rider or bike and the models that hang there.
struct AssemblyPoint {
  FIELDS(AssemblyPoint, attachPoint, prefabsList)
  std::string attachPoint;  // "RIDER_HELMET", "BIKE_FRAME"
  // model names below the folder of riders or bike parts, without suffix
  std::vector<std::string> prefabsList;
};

// A look put together from parts.
struct AvatarAssembly {
  FIELDS(AvatarAssembly, id, assemblyPoints)
  std::string id;
  std::vector<AssemblyPoint> assemblyPoints;

  bool Empty() const { return id.empty() && assemblyPoints.empty(); }
  static AvatarAssembly CombineFrom(const std::vector<AvatarAssembly>& assemblies);
  std::string ToString() const;
};

struct GenderAssembly {
  FIELDS(GenderAssembly, icon, assembly)
  std::string icon;
  AvatarAssembly assembly;
};

// A piece of clothing of the clothing table.
struct ClothingData {
  FIELDS(ClothingData, id, group, unlockGroup, minimumVersion, name, male, female)
  std::string id;
  std::string group;           // the slot: "Helmet", "Goggles", "Outfit", "Top", "Accessory", "deprecated"
  std::string unlockGroup;     // items that are unlocked together share it
  std::string minimumVersion;  // lowest app version that shows the item
  std::string name;            // text key
  std::optional<GenderAssembly> male, female;

  enum class ClothingGroup { Undefined, Deprecated, Outfit, Top, Accessory, Helmet, Goggles };
  enum class Gender { Undefined, Male, Female };

  ClothingGroup Group() const;
  const std::optional<GenderAssembly>& ForGender(Gender gender) const {
    return gender == Gender::Male ? male : female;
  }
  bool HasSetForGender(Gender gender) const;
  std::string LocalizedName() const;
  std::string LocalizedGroupName() const;
  std::string ToString() const;

  // For those who add clothes: logs the first thing that the item lacks. The two checks ask the art for an
  // icon and for the parts of a point.
  bool Test_Assemblies(const std::function<bool(const std::string& icon)>& iconExists,
                       const std::function<bool(Gender, const AssemblyPoint&)>& pointExists) const;

  static Gender DeserializeGender(std::string_view text);
  static std::string SerializeGender(Gender gender);
  static const ClothingData* Find(std::string_view id);
  // All items of a slot; `unlocks` limits them to these unlock groups.
  static std::vector<const ClothingData*> FindSet(ClothingGroup group, Gender gender,
                                                  const std::vector<std::string>* unlocks = nullptr);
  static const struct ClothingSet* FindFTUESet(std::string_view id);
  static const ClothingData* FindEquippedItem(ClothingGroup group);  // of the current player
};

ENUM_NAMES(ClothingData::Gender, Undefined, Male, Female)

struct ClothingDataResponse {
  FIELDS(ClothingDataResponse, defaultOutfit, clothing)
  std::string defaultOutfit;  // a ClothingSet that the character selection starts with
  std::vector<ClothingData> clothing;

  void RemoveUnsupportedItems(std::string_view appVersion);
  const ClothingData* Find(std::string_view id) const;
  std::vector<const ClothingData*> FindWithUnlockGroup(std::string_view unlockGroupId) const;
};

// A complete outfit that new riders choose from.
struct ClothingSet {
  FIELDS(ClothingSet, id, name, icon, clothing)
  std::string id, name, icon;
  std::vector<std::string> clothing;
  std::string ToString() const;
};

struct ClothingSetDataResponse {
  FIELDS(ClothingSetDataResponse, outfits)
  std::vector<ClothingSet> outfits;
};

// What a rider of one gender wears.
struct AvatarConstructInfo {
  FIELDS(AvatarConstructInfo, clothing, skinTone)
  std::vector<std::string> clothing;  // one item id a slot
  int skinTone = -1;                  // 0..7

  void ChangeClothingItem(const ClothingData* item);
  void StripDeprecates();
  std::string ToString() const;
};

// The player's rider.
struct CharacterCustomizationData {
  FIELDS(CharacterCustomizationData, female, male, selectedGender)
  AvatarConstructInfo female, male;
  std::string selectedGender;

  AvatarConstructInfo* ForGender(ClothingData::Gender gender);
  const AvatarConstructInfo* ForGender(ClothingData::Gender gender) const;
  AvatarAssembly CreateAssembly(ClothingData::Gender gender) const;  // empty for Undefined
  AvatarAssembly CreateAssembly() const;
  const AvatarAssembly& PlayerAvatarAssembly() const;  // kept until something worn changes
  const ClothingData* FindWornClothingItem(ClothingData::ClothingGroup group,
                                           ClothingData::Gender gender) const;
  std::string WornOutfitId() const;
  std::string ToString() const;

  static std::vector<AvatarAssembly> CreateClothingAssemblies(const std::vector<std::string>& clothing,
                                                              ClothingData::Gender gender);
  static AvatarAssembly CreateAvatarAssemblyFromClothing(const std::vector<std::string>& clothing,
                                                         ClothingData::Gender gender);
  // Nothing calls it.
  static AvatarAssembly CreateAssemblyFromSet(const ClothingSet* set, ClothingData::Gender gender);
  static void ClearCachedAssembly() { cachedAssembly.reset(); }
  static thread_local std::unique_ptr<AvatarAssembly> cachedAssembly;
};

}  // namespace game
