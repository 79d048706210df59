#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/component.h"

namespace engine {
class AudioSource;
}

namespace game {

// The sounds of the interface. Their numbers stand in no file; tables and scenes use the names.
enum class AudioEnum {
  MenuClick = 0,
  MenuClick2,
  TabChange,
  PageChange,
  StartRace,
  PopupClose,
  PopupOpen,
  AcceptClick,
  TooltipOpen,
  TooltipClose,
  CollectReward,
  ChangeClothing,
  NewLootbox,
  TechtreeUnlockBike,
  TechtreePurchaseBike,
  MentorUpgrade,
  MentorSelectTrick,
  MentorUnselectTrick,
  TutorialCameraPan,
  TutorialBulletTimeBegin,
  TutorialBulletTimeEnd,
  UnlockCollectPopup,
  UnlockCollectBike,
  LootboxTap,
  LootboxRewardCash,
  LootboxRewardCashBoost,
  LootboxRewardTech,
  LootboxRewardTechBoost,
  LootboxRewardGas,
  LootboxRewardMentor,
  LootboxRewardGold,
  LootboxRewardOther,
  StartLevelButton,
  ChallengesRaceButton,
  CollectRewardGold,
  MainMenuRaceButtonSwoosh,
  ReachGoal,
  HudFeedbackPositive = 38,
  HudFeedbackNegative,
  RaceCountdown,
  RaceCountdownGo,
  StartMinigamePerfect,
  EngageBoost = 46,
  ShowTrackTitle,
  BoostJump,
  BoostLand,
  BoostSlide,
  BoostTrick,
  Results1stPlace,
  TechCountLoop,
  CashCountLoop,
  ContinueButton,
  ResultsOtherPlace,
  BikeRankUp,
  PlayerRankUp,
  Exclamation,
  FuelHoover,
  RepHoover,
  UnlockedPopupAppear,
  StoreTokenHoover,
  VvlHoover,
  KtmHoover,
};
ENUM_NAMES(AudioEnum, MenuClick, MenuClick2, TabChange, PageChange, StartRace, PopupClose, PopupOpen,
           AcceptClick, TooltipOpen, TooltipClose, CollectReward, ChangeClothing, NewLootbox,
           TechtreeUnlockBike, TechtreePurchaseBike, MentorUpgrade, MentorSelectTrick, MentorUnselectTrick,
           TutorialCameraPan, TutorialBulletTimeBegin, TutorialBulletTimeEnd, UnlockCollectPopup,
           UnlockCollectBike, LootboxTap, LootboxRewardCash, LootboxRewardCashBoost, LootboxRewardTech,
           LootboxRewardTechBoost, LootboxRewardGas, LootboxRewardMentor, LootboxRewardGold,
           LootboxRewardOther, StartLevelButton, ChallengesRaceButton, CollectRewardGold,
           MainMenuRaceButtonSwoosh, ReachGoal, HudFeedbackPositive, HudFeedbackNegative, RaceCountdown,
           RaceCountdownGo, StartMinigamePerfect, EngageBoost, ShowTrackTitle, BoostJump, BoostLand,
           BoostSlide, BoostTrick, Results1stPlace, TechCountLoop, CashCountLoop, ContinueButton,
           ResultsOtherPlace, BikeRankUp, PlayerRankUp, Exclamation, FuelHoover, RepHoover,
           UnlockedPopupAppear, StoreTokenHoover, VvlHoover, KtmHoover)

// Plays short sounds on four channels; when all are busy, the least important one gives way to a more
// important sound.
class UISounds : public engine::Component {
 public:
  struct Sound {
    FIELDS(Sound, id, clip, attenuation, priority, enumIndex)
    std::string id;         // "REACH_GOAL"
    std::string clip;       // "audio/ui/reach_goal"
    float attenuation = 0;  // decibels
    int priority = 1;
    std::optional<AudioEnum> enumIndex;  // entries that share one play together
    int hash = 0;
    int channel = -1;  // where it started last
  };
  FIELDS(UISounds, sounds, mixerGroup)
  static constexpr int CHANNEL_COUNT = 4;
  std::vector<Sound> sounds;
  std::string mixerGroup = "Interface";

  static void Play(AudioEnum sound, bool loop = false);
  // After so many seconds of game time.
  static void Play(std::string_view id, float predelay = 0);
  static void Play(int hash, float predelay);
  static void Play(int hash);  // at once
  // For a page's own sound: at the end of the frame, unless whoever opened the page has played it.
  static void PlayUnlessPlayed(AudioEnum sound);
  static void Stop(AudioEnum sound);
  static void StopLooping(AudioEnum sound, bool stopPlaying);  // only tests call it

  void OnCreated() override;
  void OnStarted() override;
  void OnLateFrame() override;

 private:
  struct Channel {
    Ref<AudioSource> source;
    int priority = 0;
    bool isPlaying = false;
  };
  struct QueuedSound {
    int hash = 0;
    float predelay = 0, timer = 0;
  };
  void Start(Sound& sound, bool loop);
  int FindChannel(int priority) const;
  Channel* ChannelOf(const Sound& sound);
  void Silence(Sound& sound, Channel& channel);

  static inline Ref<UISounds> instance_;
  std::vector<Channel> channels_;
  std::vector<QueuedSound> queue_;
  std::vector<AudioEnum> played_, unlessPlayed_;  // in this frame
};

}  // namespace game
