/*
 * Gives read-only access to one set of shared tables through static functions. Each accessor goes
 * through Get(), which builds the instance when needed, so callers have no setup step and may keep
 * the returned references while the program runs. The image tables are set up by the member
 * initialisers, the others are filled by the constructor.
 */
#pragma once

#include "game/data/image_database.h"
#include "game/data/visual_definitions.h"

namespace game {

// The tables that ship with the game itself: pictures, icons and texts of what the server's tables name. They
// are read together, when the first one is asked for.
class DataManager {
 public:
  // The type needs its game:: prefix, because inside the class the plain name means this function.
  static const game::BikeImageDatabase& BikeImageDatabase() { return Get().bikeImages_; }
  static const ImageDatabase& BikeSkinImageDatabase() { return Get().bikeSkinImages_; }
  static const ImageDatabase& TrackImageDatabase() { return Get().trackImages_; }
  static const ImageDatabase& PerkIconDatabase() { return Get().perkIcons_; }
  static const ImageDatabase& LocaleIconDatabase() { return Get().localeIcons_; }
  static const ProfileDatabase& PlayerProfileDatabase() { return Get().playerProfile_; }
  static const ProfileDatabase& TeamProfileDatabase() { return Get().teamProfile_; }
  static const VisualDatabase<VictoryAnimationDefinition>& VictoryAnimationDatabase() {
    return Get().victoryAnimations_;
  }
  static const VisualDatabase<TrailEffectDefinition>& TrailEffectDatabase() { return Get().trailEffects_; }
  static const VisualDatabase<StoryBadgeVisualDefinition>& StoryBadgeVisualDefinitionDatabase() {
    return Get().storyBadges_;
  }
  static const VisualDatabase<UpgradePartDefinition>& UpgradePartDefinitionDatabase() {
    return Get().upgradeParts_;
  }
  static const VisualDatabase<UpgradeIconSet>& UpgradeIconDatabase() { return Get().upgradeIcons_; }

 private:
  // Private, so that outside code cannot load a second set of tables.
  DataManager();
  static const DataManager& Get();

  game::BikeImageDatabase bikeImages_{"BikeImageDatabase", "pictures/bikes"};
  // Skins share the folder of the bikes; the two tables differ in name and type.
  ImageDatabase bikeSkinImages_{"BikeSkinImageDatabase", "pictures/bikes"};
  ImageDatabase trackImages_{"TrackImageDatabase", "pictures/levels"};
  ImageDatabase perkIcons_{"PerkIconDatabase", "pictures/perks"};
  ImageDatabase localeIcons_{"LocaleIconDatabase", "pictures/locales"};
  ProfileDatabase playerProfile_, teamProfile_;
  VisualDatabase<VictoryAnimationDefinition> victoryAnimations_;
  VisualDatabase<TrailEffectDefinition> trailEffects_;
  VisualDatabase<StoryBadgeVisualDefinition> storyBadges_;
  // Read from CSV, unlike the definitions around it, which come from JSON.
  VisualDatabase<UpgradePartDefinition> upgradeParts_;
  VisualDatabase<UpgradeIconSet> upgradeIcons_;
};

}  // namespace game
