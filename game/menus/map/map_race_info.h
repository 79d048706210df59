#pragma once

#include <functional>

#include "engine/core/routine.h"
#include "engine/ui/scroll_rect.h"
#include "game/data/goals/story.h"
#include "game/foundation/device/back_key.h"
#include "game/widgets/missions/race_info_reward_badge.h"
#include "game/widgets/missions/race_opponent_info.h"

namespace game {

// The panel that comes up when a badge of the map is touched: what can be raced there, and the way into the
// race.
class MapRaceInfoBase : public engine::Component,
                        public engine::ActionTarget,
                        public IAndroidBackButtonListener,
                        public IRewardBadgeParent {
 public:
  FIELDS(MapRaceInfoBase, content, titleText, raceButton, scrollRect, colorImages, colorTexts, actText,
         raceText, opponentInfo, rewardBar, missionBadge, raceButtonCaption, lootboxObject, lootboxImage,
         lootboxTitle, focusAnchor, highlightColorString)
  ACTIONS(OnClick_StartRace, OnClick_Hide)
  engine::Ref<engine::Object> content;
  engine::Ref<engine::Text> titleText, actText, raceText, raceButtonCaption, lootboxTitle;
  engine::Ref<engine::Button> raceButton;
  engine::Ref<engine::ScrollRect> scrollRect;
  std::vector<engine::Ref<engine::Graphic>> colorImages;
  std::vector<engine::Ref<engine::Text>> colorTexts;
  engine::Ref<RaceOpponentInfo> opponentInfo;
  engine::Ref<engine::Object> rewardBar, lootboxObject;
  engine::Ref<RaceInfoRewardBadge> missionBadge;  // is copied for each mission
  engine::Ref<engine::Image> lootboxImage;
  engine::Ref<engine::UiRect> focusAnchor;
  std::string highlightColorString = "HIGHLIGHT_YELLOW";  // of the bank

  virtual void Initialize(std::string raceId, bool locked, std::function<void()> closeCallback);
  virtual void Hide();
  virtual void OnClick_StartRace() {}
  virtual void OnClick_Mission(RaceInfoRewardBadge&) {}
  void OnClick_Hide() { Hide(); }
  bool Visible() const { return content && content->IsActive(); }
  // In window pixels; the badge that the panel belongs to moves above it.
  engine::Vec2 FocusPoint() const;

  std::string ListenerName() const override { return object().name; }
  void OnBackKeyPressed() override { Hide(); }
  void HandleClickedMission(RaceInfoRewardBadge& badge) override { OnClick_Mission(badge); }
  void ClearPreviousSelection() override {}

  void OnCreated() override;
  ~MapRaceInfoBase() override;

 protected:
  static void SetText(const engine::Ref<engine::Text>& element, const std::string& text);
  void SetRaceButtonActive(bool active);

  std::string raceId_;

 private:
  std::function<void()> closeCallback_;
};

// The missions of the main story's present act.
class MapRaceInfoStory : public MapRaceInfoBase {
 public:
  FIELDS_OF(MapRaceInfoStory, MapRaceInfoBase, rewardRoot)
  engine::Ref<engine::Object> rewardRoot;

  void Initialize(std::string raceId, bool locked, std::function<void()> closeCallback) override;
  void OnClick_StartRace() override;
  void OnClick_Mission(RaceInfoRewardBadge& badge) override;

 private:
  void ReadProgress();
  void Fill();
  void ShowInfo(const PvERaceMission* mission);
  void OnClaimed();

  PvERaceProgress progress_{-1};
  const PvERaceMission* currentMission_ = nullptr;  // of the tables, which outlive the map
};

}  // namespace game
