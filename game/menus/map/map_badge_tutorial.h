#pragma once

#include <string>

#include "game/foundation/flags.h"
#include "game/menus/map/map_badge.h"

namespace game {

// A lesson that can be ridden again and again once it is unlocked.
class MapBadgeTutorial : public MapBadgeBase {
 public:
  // Ids of the lessons, and of their places on the map.
  static constexpr const char* TUTORIAL_SCRUB_ID = "TUTORIAL_SCRUB";
  static constexpr const char* TUTORIAL_TRICK_ID = "TUTORIAL_TRICK";
  static constexpr int BACKUP_UNLOCK_POINTS = 100;

  FIELDS_OF(MapBadgeTutorial, MapBadgeBase, title, description, lockImage, completedCheckmark, layout, words)
  Ref<Text> title, description;
  Ref<Image> lockImage, completedCheckmark;
  Ref<UiRect> layout;
  Ref<Object> words;

  BadgeType Type() const override { return BadgeType::Tutorial; }
  std::vector<Ref<Text>> TitleTexts() const override { return {title}; }

  void SetContent(const std::string& raceId);
  bool Locked() const { return locked_; }
  const std::string& RaceId() const { return raceId_; }

  // What a lesson is called, what it teaches, and what opens it. Empty for an unknown id.
  static std::string TitleOf(const std::string& raceId);
  static std::string DescriptionOf(const std::string& raceId);
  static std::string UnlockHintOf(const std::string& raceId, bool onPanel = false);
  static int UnlockScore();  // the reputation that opens the scrub lesson

 protected:
  void OnClick_Impl() override;
  void SetAttentionMarker() override;

 private:
  std::string raceId_;
  bool locked_ = false;
};

}  // namespace game
