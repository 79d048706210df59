#pragma once

#include <cstdint>
#include <string>

#include "engine/core/type.h"

namespace game {

// Where the player lives, as the server sees it.
struct RegionData {
  FIELDS(RegionData, isoCountryCode, minimumAge)
  std::string isoCountryCode;
  int minimumAge = 0;
};

struct ServerTimeStampResponse {
  FIELDS(ServerTimeStampResponse, timeStamp)
  int64_t timeStamp = 0;  // Unix seconds
};

}  // namespace game
