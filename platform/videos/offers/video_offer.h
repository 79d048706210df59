#pragma once

#include <string>
#include <vector>

#include "engine/core/type.h"

namespace platform {

// What a video is worth at some places of the game, and how often a day. The video service offers no more
// than that, and the game server pays no more.
struct VideoOffer {
  FIELDS(VideoOffer, placements, rewardName, rewardAmount, perDay)
  std::vector<std::string> placements;  // they share the daily count
  std::string rewardName;
  int rewardAmount = 0;
  int perDay = 0;  // days begin at midnight UTC

  // One that gives nothing when content/videos/offers.json doesn't name the placement.
  static VideoOffer Of(std::string_view placement);
};

}  // namespace platform
