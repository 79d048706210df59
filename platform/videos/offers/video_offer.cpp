#include "platform/videos/offers/video_offer.h"

#include <algorithm>

#include "engine/core/json.h"
#include "engine/core/log.h"
#include "engine/core/resources.h"

namespace platform {

namespace {

std::vector<VideoOffer> ReadOffers() {
  std::vector<VideoOffer> offers;
  std::string text = engine::Resources::ReadText("videos/offers.json").value_or(""), error;
  if (engine::FromJson(std::string_view(text), offers, &error)) return offers;
  engine::Log::Error("VideoOffer",
                     "content/videos/offers.json can't be read, so videos earn nothing: " + error);
  return {};
}

}  // namespace

VideoOffer VideoOffer::Of(std::string_view placement) {
  static const std::vector<VideoOffer> offers = ReadOffers();
  for (const VideoOffer& offer : offers)
    if (std::ranges::count(offer.placements, placement) > 0) return offer;
  return {};
}

}  // namespace platform
