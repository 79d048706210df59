/*
 * Returns the first offer that names the placement, from a list read once; without one, perDay is
 * 0 and the placement counts as capped.
 */
#include "platform/videos/offers/video_offer.h"

#include <algorithm>

#include "engine/core/read_json.h"

namespace platform {

VideoOffer VideoOffer::Of(std::string_view placement) {
  static const auto offers = engine::ReadJson<std::vector<VideoOffer>>("videos/offers.json");
  for (const VideoOffer& offer : offers)
    if (std::ranges::count(offer.placements, placement) > 0) return offer;
  return {};
}

}  // namespace platform
