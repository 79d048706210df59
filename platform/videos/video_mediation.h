#pragma once

#include <string>

#include "engine/core/event.h"
#include "engine/core/routine.h"

namespace platform {

class VideoCard;

// The service that brings rewarded videos. Here each video is a few seconds of the game's own (VideoCard),
// and what it is worth stands in VideoOffer.
class VideoMediation : public engine::Component {
 public:
  FIELDS(VideoMediation, supply)
  static constexpr const char* kName = "videos";  // in the event log

  struct Placement {
    std::string placementName, rewardName;
    int rewardAmount = 0;
  };
  struct Error {
    int code = 0;
    std::string description;
    std::string ToString() const { return std::to_string(code) + " : " + description; }
  };

  // How well the stand-in serves videos, to try the game with each.
  enum class Supply {
    Plenty,
    None,
    Broken,      // a video is offered, and fails to show
    LateReward,  // the reward is told a moment after the video has closed
  };
  Supply supply = Supply::Plenty;

  // A video is opened, perhaps rewarded, and closed; or it fails, and nothing else happens.
  static inline engine::Event<> opened, closed;
  static inline engine::Event<const Placement&> rewarded;
  static inline engine::Event<const Error&> showFailed;
  // Whether there is a video at all; a placement may still be capped.
  static inline engine::Event<bool> availabilityChanged;

  void SetSegment(std::string name) { segment_ = std::move(name); }
  void SetConsent(bool personalised) { personalised_ = personalised; }
  void Init(const std::string& appKey);
  void SetPaused(bool paused);

  bool IsRewardedVideoAvailable() const { return initialized_ && supply != Supply::None && !card_; }
  bool IsRewardedVideoPlacementCapped(const std::string& placementName) const;
  void ShowRewardedVideo(const std::string& placementName);

  void OnFrame() override;

 private:
  engine::Routine Play(std::string placementName);

  engine::Ref<VideoCard> card_;
  std::string segment_;
  bool initialized_ = false, personalised_ = false, wasAvailable_ = false;
};

}  // namespace platform
