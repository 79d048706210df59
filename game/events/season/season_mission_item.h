#pragma once

#include <vector>

#include "engine/core/routine.h"
#include "engine/ui/image.h"
#include "engine/ui/selectable.h"
#include "engine/ui/slider.h"
#include "engine/ui/text.h"
#include "game/widgets/counters/timer_view.h"

namespace game {

struct MissionData;
class SeasonTabViewMissions;

// How the two kinds of missions are told apart. Stands once in the game: cards of missions come in every
// scene.
class SeasonMissionColors : public engine::Component {
 public:
  struct ColorScheme {
    FIELDS(ColorScheme, bgColor, descriptionBgColor, rewardsBgColor, progressBgColor, progressFillColor,
           titleTextColor)
    engine::Color bgColor, descriptionBgColor, rewardsBgColor, progressBgColor, progressFillColor,
        titleTextColor;
  };
  FIELDS(SeasonMissionColors, colorSchemeDaily, colorSchemeRepeatable)
  ColorScheme colorSchemeDaily, colorSchemeRepeatable;

  static ColorScheme GetColorScheme(const MissionData& mission);  // white without an instance
  void OnCreated() override;

 private:
  static inline Ref<SeasonMissionColors> instance;
};

// A reward of a mission, and how much of it.
class SeasonMissionRewardItem : public engine::Component {
 public:
  FIELDS(SeasonMissionRewardItem, icon, amountLabel)
  Ref<Image> icon;
  Ref<Text> amountLabel;
  void SetContent(const std::string& sprite, int amount);
};

// A mission in the list, with the button that collects it.
class SeasonMissionItem : public engine::Component, public engine::ActionTarget {
 public:
  struct ProgressBar {
    static constexpr float MIN_FILL = 0.12f;
    FIELDS(ProgressBar, background, fill, slider, progressLabel)
    Ref<Image> background, fill;
    Ref<Slider> slider;
    Ref<Text> progressLabel;
    void SetContent(int score, int target, bool claimed, float leastFill);
  };
  FIELDS(SeasonMissionItem, backgroundImage, descriptionBg, rewardsBg, missionIcon, collectLayout,
         claimedLayout, missionHeader, missionDescription, progressBar, rewardsArea, missionPointsIcon,
         newMissionTimerView, rewardItemPrototype)
  ACTIONS(OnClick_Collect)
  Ref<Image> backgroundImage, descriptionBg, rewardsBg, missionIcon;
  Ref<Object> collectLayout, claimedLayout;
  Ref<Text> missionHeader, missionDescription;
  ProgressBar progressBar;
  Ref<Object> rewardsArea;
  std::string missionPointsIcon;  // the sprite of a point of the season
  Ref<TimerView> newMissionTimerView;
  Ref<SeasonMissionRewardItem> rewardItemPrototype;

  void SetContent(const MissionData& mission, SeasonTabViewMissions& view);
  void OnClick_Collect();

 private:
  MissionData* Mission() const;  // as the season has it now; null when it is gone
  void SetRewards(const MissionData& mission);
  void AddReward(const std::string& sprite, int amount);
  void FinishCollecting();

  std::string missionId_;
  Ref<SeasonTabViewMissions> missionsView;
};

}  // namespace game
