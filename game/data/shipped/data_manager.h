#pragma once

#include "engine/core/component.h"
#include "game/data/shipped/image_database.h"
#include "game/data/shipped/profile_database.h"
#include "game/data/shipped/visual_definitions.h"

namespace game {

class LocalizationDatabase;
class NPCCharacterDatabase;
class NPCImageDatabase;
class StarsDatabase;
struct NotificationDatabase;
struct NPCVisualsDatabase;

// The tables that ship with the game itself: pictures, icons and texts of what the server's tables name. The
// component reads them once at the start and does their deferred work in the frame after. A program without
// it, a tool or a test, gets them complete when it first asks.
class DataManager : public engine::Component {
 public:
  FIELDS(DataManager)

  static bool Initialized() { return instance_ != nullptr; }

  static const game::BikeImageDatabase& BikeImageDatabase();
  static const game::BikeSkinImageDatabase& BikeSkinImageDatabase();
  static const ImageDatabase& LocaleIconDatabase();
  static const ImageDatabase& PerkIconDatabase();
  static const ImageDatabase& TrackImageDatabase();
  static const game::UpgradePartDefinitionDatabase& UpgradePartDefinitionDatabase();
  static const game::UpgradeIconDatabase& UpgradeIconDatabase();
  static const StoryBadgeVisualDatabase& StoryBadgeVisualDefinitionDatabase();
  static const game::TrickDatabase& TrickDatabase();
  static const ProfileDatabase& PlayerProfileDatabase();
  static const ProfileDatabase& TeamProfileDatabase();
  static const VictoryAnimationVisualDatabase& VictoryAnimationDatabase();
  static const TrailEffectVisualDatabase& TrailEffectDatabase();
  static const game::LootboxVisualDefinitionDatabase& LootboxVisualDefinitionDatabase();
  static const game::PurchasesImageDatabase& PurchasesImageDatabase();
  static const game::NPCCharacterDatabase& NPCCharacterDatabase();
  static const game::NPCImageDatabase& NPCImageDatabase();
  static const NPCVisualsDatabase& NpcVisualsDatabase();
  static const game::NotificationDatabase& NotificationDatabase();
  static const game::StarsDatabase& StarsDatabase();          // read when a night first asks
  static game::LocalizationDatabase& LocalizationDatabase();  // empty until it is told its language

  void OnCreated() override;
  void OnFrame() override;

 private:
  struct Databases;
  static Databases& Loaded();

  static inline Ref<DataManager> instance_;
};

}  // namespace game
