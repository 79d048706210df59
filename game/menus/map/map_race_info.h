#pragma once

#include "engine/ui/scroll_rect.h"
#include "game/data/goals/story.h"
#include "game/menus/map/map_panel.h"
#include "game/widgets/missions/race_info_reward_badge.h"
#include "game/widgets/missions/race_opponent_info.h"

namespace game {

// A panel that lists missions. A touch selects one; only the present one can be raced.
class MapRaceInfoBase : public MapPanel, public IRewardBadgeParent {
 public:
  FIELDS_OF(MapRaceInfoBase, MapPanel, raceButton, scrollRect, missionBadge, rewardRoot, opponentInfo,
            lootboxImage, lootboxTitle)
  ACTIONS_OF(MapPanel, OnClick_StartRace)
  Ref<Button> raceButton;
  Ref<ScrollRect> scrollRect;
  Ref<RaceInfoRewardBadge> missionBadge;  // is copied for each mission
  Ref<Object> rewardRoot;                 // the row of them
  Ref<RaceOpponentInfo> opponentInfo;
  Ref<Image> lootboxImage;
  Ref<Text> lootboxTitle;

  virtual void OnClick_StartRace() = 0;
  virtual void OnClick_Mission(RaceInfoRewardBadge& badge) = 0;
  void HandleClickedMission(RaceInfoRewardBadge& badge) override;
};

// The missions of the main story's present act.
class MapRaceInfoStory : public MapRaceInfoBase {
 public:
  FIELDS_OF(MapRaceInfoStory, MapRaceInfoBase, actText, raceButtonCaption, lootboxObject)
  Ref<Text> actText, raceButtonCaption;
  Ref<Object> lootboxObject;

  void Initialize(std::function<void()> closed);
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
