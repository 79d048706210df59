#pragma once

#include <string>
#include <vector>

#include "engine/core/type.h"
#include "game/data/data_constants.h"
#include "game/data/find.h"
#include "game/data/shipped/database.h"

// How things look that the server's tables only name. The files stand in content/Data; DataManager names
// them.
namespace game {

template <class Definition>
struct VisualDatabase {
  std::vector<Definition> definitions;
  const Definition* Find(std::string_view id) const { return FindById(definitions, id); }
};

struct VictoryAnimationDefinition {
  FIELDS(VictoryAnimationDefinition, id, selectorIcon, shopItemIcon)
  std::string id, selectorIcon, shopItemIcon;
};
using VictoryAnimationVisualDatabase = VisualDatabase<VictoryAnimationDefinition>;

struct TrailEffectDefinition {
  FIELDS(TrailEffectDefinition, id, selectorIcon, shopItemIcon, iconColor, effect, useColor)
  std::string id, selectorIcon, shopItemIcon;
  engine::Color iconColor{1, 1, 1, 1};
  std::string effect;    // template of the particles
  bool useColor = true;  // tint the icon
  bool HasParticleTrailEffect() const { return !effect.empty(); }
};

struct TrailEffectVisualDatabase : VisualDatabase<TrailEffectDefinition> {
  // For whoever adds effects: logs the server's table that goes with these definitions, their ids, and a line
  // of code for each.
  void ParseData() const;
};

// A figure that riders can do in the air.
struct TrickDefinition {
  FIELDS(TrickDefinition, id, name, icon, mentorLevelIcon, animationIndex, tier, duration)
  std::string id;    // "TRICK_HEEL_TAP"
  std::string name;  // text key
  std::string icon, mentorLevelIcon;
  int animationIndex = 0;
  int tier = 1;        // 1..3: how much boost it gives
  float duration = 1;  // seconds

  std::string LocalizedName() const;
};

struct TrickDatabase {
  FIELDS(TrickDatabase, defaultTrick, definitions)
  std::string defaultTrick;  // the one that every rider can do
  std::vector<TrickDefinition> definitions;

  const TrickDefinition* Find(std::string_view id) const { return FindById(definitions, id); }
};

struct StoryBadgeVisualDefinition {
  FIELDS(StoryBadgeVisualDefinition, id, title, description, iconSprite)
  std::string id;
  std::string title, description;  // text keys
  std::string iconSprite;
  std::string Title() const;
  std::string Description() const;
};
using StoryBadgeVisualDatabase = VisualDatabase<StoryBadgeVisualDefinition>;

// The map's story badge.
struct StoryBadgeData {
  std::string storyBadgeId, storyBadgeVisual;
  const StoryBadgeVisualDefinition* VisualDefinition() const;
};

// Texts and icon of an upgrade step.
struct UpgradePartDefinition : DataEntry {
  static constexpr int COLUMN_IMAGE_ID = 1, COLUMN_TEXT_HEADER = 2, COLUMN_TEXT_DESCRIPTION = 3;

  std::string imageId, headerTextId, descriptionTextId;

  std::string HeaderText() const;
  std::string DescriptionText() const;
  std::string OutlineSprite() const;
  std::string FillSprite() const;
  static UpgradePartDefinition Parse(const engine::CsvRow& row, const engine::CsvTable& defaults);
};
using UpgradePartDefinitionDatabase = DatabaseOf<UpgradePartDefinition>;

struct UpgradeIconDatabase {
  struct UpgradeIconSet {
    FIELDS(UpgradeIconSet, id, outline, fill)
    std::string id, outline, fill;
  };
  std::vector<UpgradeIconSet> upgadeIcons;

  const UpgradeIconSet* Find(std::string_view id) const { return FindById(upgadeIcons, id); }
};

// How a lootbox looks, in lists and when it is opened.
struct LootboxVisualDefinition {
  FIELDS(LootboxVisualDefinition, id, skipOpenAnimation, title, badgeTitle, sprite, diffuseTexture,
         controlTexture, normalMap, color)
  std::string id;  // "LOOTBOX_SMALL"
  bool skipOpenAnimation = false;
  std::string title;  // text key
  std::string badgeTitle;
  std::string sprite;
  std::string diffuseTexture, controlTexture, normalMap;
  engine::Color color{1, 1, 1, 1};

  std::string LocalizedTitle() const;
  std::string BadgeTitle() const { return badgeTitle.empty() ? KEY_UNDEFINED : badgeTitle; }
};
using LootboxVisualDefinitionDatabase = VisualDatabase<LootboxVisualDefinition>;

// The pictures of the shop's offers.
struct PurchasesImageDatabase {
  struct SpriteData {
    FIELDS(SpriteData, id, sprite, color)
    std::string id, sprite;
    engine::Color color{1, 1, 1, 1};
  };
  FIELDS(PurchasesImageDatabase, sprites)
  std::vector<SpriteData> sprites;

  int SpriteCount() const { return static_cast<int>(sprites.size()); }  // nothing calls it
  std::string FindSprite(std::string_view id) const;
  engine::Color FindColor(std::string_view id) const;  // white when unknown
};

}  // namespace game
