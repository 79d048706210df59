#pragma once

#include <string>
#include <vector>

#include "engine/core/type.h"
#include "game/data/find.h"

// How things look that the server's tables only name. Each list is a file content/Data/Definitions/NAME.json;
// a list that has no file yet is empty.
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

struct TrailEffectDefinition {
  FIELDS(TrailEffectDefinition, id, selectorIcon, shopItemIcon, iconColor, effect, useColor)
  std::string id, selectorIcon, shopItemIcon;
  engine::Color iconColor;
  std::string effect;    // template of the particles
  bool useColor = true;  // tint the icon
  bool HasParticleTrailEffect() const { return !effect.empty(); }
};

struct StoryBadgeVisualDefinition {
  FIELDS(StoryBadgeVisualDefinition, id, title, description, iconSprite)
  std::string id;
  std::string title, description;  // text keys
  std::string iconSprite;
  std::string Title() const;
  std::string Description() const;
};

// The map's story badge.
struct StoryBadgeData {
  std::string storyBadgeId, storyBadgeVisual;
  const StoryBadgeVisualDefinition* VisualDefinition() const;
};

// Texts and icon of an upgrade step.
struct UpgradePartDefinition {
  std::string id, imageId, headerTextId, descriptionTextId;
  std::string HeaderText() const;
  std::string DescriptionText() const;
  std::string OutlineSprite() const;
  std::string FillSprite() const;
};

struct UpgradeIconSet {
  FIELDS(UpgradeIconSet, id, outline, fill)
  std::string id, outline, fill;
};

}  // namespace game
