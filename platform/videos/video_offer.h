#pragma once

#include <string>
#include <vector>

#include "engine/core/json.h"
#include "engine/core/resources.h"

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
  static VideoOffer Of(std::string_view placement) {
    static const std::vector<VideoOffer> offers = [] {
      std::vector<VideoOffer> read;
      std::string text = engine::Resources::ReadText("videos/offers.json").value_or("");
      engine::FromJson(std::string_view(text), read);
      return read;
    }();
    for (const VideoOffer& offer : offers)
      for (const std::string& name : offer.placements)
        if (name == placement) return offer;
    return {};
  }
};

}  // namespace platform
