/*
 * Turns lists of worn item ids into the model parts of a rider, and answers questions about the
 * clothing table. The path to a look runs from the ids in an AvatarConstructInfo through
 * CreateClothingAssemblies, which picks the items' forms for a gender, to
 * AvatarAssembly::CombineFrom, which joins them. PlayerAvatarAssembly caches that result, and
 * ChangeClothingItem drops it. Lookups go through DataContext::Current(), so they need a current
 * context with its tables; the pointers they return lead into those tables and last no longer than
 * the entries there.
 */
#include "game/data/riders/clothing_data.h"

#include "engine/core/log.h"
#include "game/data/data_context.h"
#include "game/data/find.h"
#include "game/data/look_up.h"
#include "game/data/player/player_data.h"
#include "game/data/tables.h"
#include "game/data/text.h"

namespace game {

using Gender = ClothingData::Gender;
using ClothingGroup = ClothingData::ClothingGroup;

// One slot for each thread, not for each object: ClearCachedAssembly resets the slot of the thread
// that calls it.
thread_local std::unique_ptr<AvatarAssembly> CharacterCustomizationData::cachedAssembly;

// An empty list gives an assembly that is Empty(), without the prefix. Ids A and B give
// "COMBINED_A_B". Points are appended in list order and not merged, so an attach point named by
// two assemblies appears twice.
AvatarAssembly AvatarAssembly::CombineFrom(const std::vector<AvatarAssembly>& assemblies) {
  if (assemblies.empty()) return {};
  AvatarAssembly combined{"COMBINED_", {}};
  for (const AvatarAssembly& assembly : assemblies) {
    // Compares addresses, not ids, so a later assembly with the same id as the first still gets
    // its separator.
    if (&assembly != &assemblies.front()) combined.id += "_";
    combined.id += assembly.id;
    combined.assemblyPoints.insert(combined.assemblyPoints.end(), assembly.assemblyPoints.begin(),
                                   assembly.assemblyPoints.end());
  }
  return combined;
}

std::string AvatarAssembly::ToString() const {
  if (id.empty()) return "<INVALID>";
  std::string text = "ID: " + id + "\n";
  for (const AssemblyPoint& point : assemblyPoints) {
    // One point without a name discards the text gathered so far and marks the whole assembly as
    // invalid.
    if (point.attachPoint.empty()) return "<INVALID>";
    text += point.attachPoint + ": " + Join(point.prefabsList, ", ") + "\n";
  }
  return text;
}

std::string ClothingSet::ToString() const {
  if (id.empty()) return "<INVALID>";
  std::string text = "ID: " + id + "\nName: " + name + "\nIcon: " + icon + "\nClothing: ";
  for (const std::string& item : clothing) text += item + " ";
  return text;
}

// Case does not matter here: "Helmet" and "helmet" give the same slot. An empty or unknown text
// gives Undefined.
ClothingGroup ClothingData::Group() const {
  static constexpr std::pair<const char*, ClothingGroup> kGroups[] = {
      {"deprecated", ClothingGroup::Deprecated},
      {"goggles", ClothingGroup::Goggles},
      {"helmet", ClothingGroup::Helmet},
      {"outfit", ClothingGroup::Outfit},
      {"top", ClothingGroup::Top},
      {"accessory", ClothingGroup::Accessory}};
  for (auto [text, value] : kGroups)
    if (EqualIgnoringCase(group, text)) return value;
  return ClothingGroup::Undefined;
}

// ForGender returns the female form for anything but Male, so Undefined has to be ruled out first
// or it would count as female.
bool ClothingData::HasSetForGender(Gender gender) const {
  return gender != Gender::Undefined && ForGender(gender).has_value();
}

std::string ClothingData::LocalizedName() const { return LocalizeOr(name, "NULL"); }

std::string ClothingData::LocalizedGroupName() const {
  if (group.empty()) return "NULL";
  const char* key = nullptr;
  switch (Group()) {
    case ClothingGroup::Outfit:
      key = "GEAR_MENU_TAB_OUTFIT";
      break;
    case ClothingGroup::Top:
      key = "GEAR_MENU_TAB_TOP";
      break;
    case ClothingGroup::Accessory:
      key = "GEAR_MENU_TAB_ACCESSORIES";
      break;
    case ClothingGroup::Helmet:
      key = "GEAR_MENU_TAB_HELMET";
      break;
    case ClothingGroup::Goggles:
      key = "GEAR_MENU_TAB_GOGGLES";
      break;
    // Deprecated and Undefined have no tab text, so the group "deprecated" comes out as
    // "NOTLOCALIZED: deprecated".
    default:
      return "NOTLOCALIZED: " + group;
  }
  return Localize(key);
}

std::string ClothingData::ToString() const {
  return "< Id (" + id + ") Name (" + name + ") Group (" + group + ") Unlock Group (" + unlockGroup + ") >";
}

// The male form is checked before the female one, and both are required, for deprecated items too.
// True means that no check failed.
bool ClothingData::Test_Assemblies(
    const std::function<bool(const std::string& icon)>& iconExists,
    const std::function<bool(Gender, const AssemblyPoint&)>& pointExists) const {
  auto fail = [this](const std::string& problem) {
    engine::Log::Warning("ClothingData", id + ": " + problem);
    return false;
  };
  // Asks for the exact spelling, unlike Group(): "helmet" has a slot there but fails this test.
  static constexpr std::string_view kGroups[] = {"deprecated", "Top",    "Outfit",
                                                 "Accessory",  "Helmet", "Goggles"};
  if (group.empty()) return fail("Null group");
  if (std::ranges::count(kGroups, group) == 0) return fail("Invalid item group (" + group + ")");

  for (Gender gender : {Gender::Male, Gender::Female}) {
    const std::optional<GenderAssembly>& form = ForGender(gender);
    if (!form) return fail("Test Fail -> No " + SerializeGender(gender) + " assembly defined");
    // Deprecated items may go without an icon, but their points and parts are still checked below.
    if (Group() != ClothingGroup::Deprecated) {
      if (form->icon.empty()) return fail("Test Fail -> Empty icon id");
      if (!iconExists(form->icon)) return fail("there is no icon " + form->icon);
    }
    if (form->assembly.assemblyPoints.empty()) return fail("No assembly points defined");
    for (const AssemblyPoint& point : form->assembly.assemblyPoints)
      if (!pointExists(gender, point)) return fail("a part of " + point.attachPoint + " is missing");
  }
  return true;
}

// Texts written by SerializeGender read back to the same value: "undefined" matches neither name
// and so gives Undefined.
Gender ClothingData::DeserializeGender(std::string_view text) {
  if (EqualIgnoringCase(text, "male")) return Gender::Male;
  if (EqualIgnoringCase(text, "female")) return Gender::Female;
  return Gender::Undefined;
}

std::string ClothingData::SerializeGender(Gender gender) {
  return gender == Gender::Male ? "male" : gender == Gender::Female ? "female" : "undefined";
}

const ClothingData* ClothingData::Find(std::string_view id) {
  return DataContext::Current().tables->clothing->Find(id);
}

// The result keeps the order of the table. A null `unlocks` sets no limit, while an empty list
// lets nothing through.
std::vector<const ClothingData*> ClothingData::FindSet(ClothingGroup group, Gender gender,
                                                       const std::vector<std::string>* unlocks) {
  std::vector<const ClothingData*> found;
  for (const ClothingData& item : DataContext::Current().tables->clothing->clothing)
    if (item.HasSetForGender(gender) && item.Group() == group &&
        (!unlocks || Contains(*unlocks, item.unlockGroup)))
      found.push_back(&item);
  return found;
}

const ClothingSet* ClothingData::FindFTUESet(std::string_view id) {
  return FindById(DataContext::Current().tables->ftueOutfits->outfits, id);
}

// Goes through the worn ids in their order and returns the first item of that slot, passing over
// ids that the table does not know. Null without a player or when nothing worn belongs to the
// slot.
const ClothingData* ClothingData::FindEquippedItem(ClothingGroup group) {
  const PlayerData* player = DataContext::Current().player;
  const AvatarConstructInfo* worn =
      player ? player->characterCustomization.ForGender(player->SelectedGender()) : nullptr;
  if (!worn) return nullptr;
  for (const std::string& id : worn->clothing)
    if (const ClothingData* item = Find(id); item && item->Group() == group) return item;
  return nullptr;
}

// Items without a minimum version stay. Erasing moves the entries that follow, so pointers taken
// from this table earlier must not be used afterwards.
void ClothingDataResponse::RemoveUnsupportedItems(std::string_view appVersion) {
  std::erase_if(clothing, [&](const ClothingData& item) {
    return !item.minimumVersion.empty() && CompareVersions(item.minimumVersion, appVersion) > 0;
  });
}

const ClothingData* ClothingDataResponse::Find(std::string_view id) const { return FindById(clothing, id); }

std::vector<const ClothingData*> ClothingDataResponse::FindWithUnlockGroup(
    std::string_view unlockGroupId) const {
  std::vector<const ClothingData*> found;
  // Items without an unlock group hold an empty text, so without this line an empty id would
  // return them as if they formed a group.
  if (unlockGroupId.empty()) return found;
  for (const ClothingData& item : clothing)
    if (item.unlockGroup == unlockGroupId) found.push_back(&item);
  return found;
}

// The first worn item with the same group text is replaced at its place in the list; if there is
// none, the new id goes to the end. Null changes nothing and keeps the cached assembly.
void AvatarConstructInfo::ChangeClothingItem(const ClothingData* item) {
  if (!item) return;
  // Has to come before the loop, which may return early. Items of other slots leave deprecated
  // clothes on.
  if (item->Group() == ClothingGroup::Outfit) StripDeprecates();
  // The cached assembly was built from the old clothes; without this call PlayerAvatarAssembly
  // would go on returning it.
  CharacterCustomizationData::ClearCachedAssembly();
  for (std::string& worn : clothing) {
    const ClothingData* wornItem = ClothingData::Find(worn);
    // Ids that the table does not know match no slot and stay in the list.
    if (!wornItem || wornItem->group != item->group) continue;
    worn = item->id;
    return;
  }
  clothing.push_back(item->id);
}

// Keeps ids that are missing from the table, since their group cannot be told. It leaves the
// cached assembly alone; ChangeClothingItem clears that itself.
void AvatarConstructInfo::StripDeprecates() {
  std::erase_if(clothing, [](const std::string& id) {
    const ClothingData* item = ClothingData::Find(id);
    return item && item->Group() == ClothingGroup::Deprecated;
  });
}

std::string AvatarConstructInfo::ToString() const {
  return "\n Skin tone: " + std::to_string(skinTone) +
         "\n Clothes: " + (clothing.empty() ? "N/A" : Join(clothing, ", "));
}

AvatarConstructInfo* CharacterCustomizationData::ForGender(Gender gender) {
  return gender == Gender::Male ? &male : gender == Gender::Female ? &female : nullptr;
}

// The cast lets both versions share one choice. The other version writes nothing, and the result
// is const again.
const AvatarConstructInfo* CharacterCustomizationData::ForGender(Gender gender) const {
  return const_cast<CharacterCustomizationData*>(this)->ForGender(gender);
}

AvatarAssembly CharacterCustomizationData::CreateAssembly(Gender gender) const {
  const AvatarConstructInfo* worn = ForGender(gender);
  return worn ? CreateAvatarAssemblyFromClothing(worn->clothing, gender) : AvatarAssembly{};
}

// A selectedGender text that is neither male nor female gives an empty assembly.
AvatarAssembly CharacterCustomizationData::CreateAssembly() const {
  return CreateAssembly(ClothingData::DeserializeGender(selectedGender));
}

// Builds at the first call after a clear and keeps an empty result too. Neither the gender nor the
// clothes are compared later, so code that changes them directly has to call ClearCachedAssembly.
// That call also ends the life of the returned reference.
const AvatarAssembly& CharacterCustomizationData::PlayerAvatarAssembly() const {
  if (!cachedAssembly) cachedAssembly = std::make_unique<AvatarAssembly>(CreateAssembly());
  return *cachedAssembly;
}

// Searches in the order of the table, not in the order worn as FindEquippedItem does, and takes
// only items that have a form for the gender.
const ClothingData* CharacterCustomizationData::FindWornClothingItem(ClothingGroup group,
                                                                     Gender gender) const {
  const AvatarConstructInfo* worn = ForGender(gender);
  if (!worn) return nullptr;
  for (const ClothingData* item : ClothingData::FindSet(group, gender))
    if (Contains(worn->clothing, item->id)) return item;
  return nullptr;
}

std::string CharacterCustomizationData::WornOutfitId() const {
  const ClothingData* item =
      FindWornClothingItem(ClothingGroup::Outfit, ClothingData::DeserializeGender(selectedGender));
  return item ? item->id : "";
}

std::string CharacterCustomizationData::ToString() const {
  return "Selected Gender: " + selectedGender + "\nFemale setting >" + female.ToString() +
         "\nMale setting >" + male.ToString();
}

// Skips unknown ids and items without a form for the gender, so the result can be shorter than
// `clothing`. The assemblies are copies and do not depend on the table afterwards.
std::vector<AvatarAssembly> CharacterCustomizationData::CreateClothingAssemblies(
    const std::vector<std::string>& clothing, Gender gender) {
  std::vector<AvatarAssembly> assemblies;
  for (const std::string& id : clothing) {
    const ClothingData* item = ClothingData::Find(id);
    if (item && item->ForGender(gender)) assemblies.push_back(item->ForGender(gender)->assembly);
  }
  return assemblies;
}

AvatarAssembly CharacterCustomizationData::CreateAvatarAssemblyFromClothing(
    const std::vector<std::string>& clothing, Gender gender) {
  return AvatarAssembly::CombineFrom(CreateClothingAssemblies(clothing, gender));
}

AvatarAssembly CharacterCustomizationData::CreateAssemblyFromSet(const ClothingSet* set, Gender gender) {
  return set ? CreateAvatarAssemblyFromClothing(set->clothing, gender) : AvatarAssembly{};
}

}  // namespace game
