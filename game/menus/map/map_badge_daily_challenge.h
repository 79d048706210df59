/*
 * Declares the daily challenge's badge, which keeps the challenge's id and two flags between
 * frames and looks the challenge itself up again when it needs it.
 */
#pragma once

#include "game/data/goals/challenge_data.h"
#include "game/menus/map/map_badge.h"
#include "game/widgets/counters/timer_view.h"

namespace game {

// The day's challenge, with the time that it lasts.
class MapBadgeDailyChallenge : public MapBadgeBase {
 public:
  static constexpr const char* DEPLOYMENT_POINT = "CHALLENGE_DAILY";
  // Stands in for the unlock score when the reputation track doesn't give one.
  static constexpr int BACKUP_UNLOCK_POINTS = 50;

  FIELDS_OF(MapBadgeDailyChallenge, MapBadgeBase, frame, title, unlockHint, timerView, lockImage)
  Ref<Graphic> frame;
  Ref<Text> title, unlockHint;
  Ref<TimerView> timerView;
  Ref<Image> lockImage;

  BadgeType Type() const override { return BadgeType::DailyChallenge; }
  std::vector<Ref<Text>> TitleTexts() const override { return {title}; }

  void SetContent(const ChallengeData& challengeData);
  bool Locked() const { return locked_; }
  static int UnlockScore();  // the reputation at which challenges open

  void OnFrame() override;

 protected:
  void SetAttentionMarker() override;

 private:
  std::string challengeId_;
  // Both are set by SetContent. Starting as ended keeps OnFrame idle until the badge has been
  // filled.
  bool locked_ = false, isEnded_ = true;
};

}  // namespace game
