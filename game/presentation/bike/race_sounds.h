#pragma once

#include <string_view>

namespace game {

// Short sounds of the race that come from everywhere.
struct RaceSounds {
  static void Play(std::string_view clip, float delay = 0,
                   float volume = 1);  // "ui/boost_land", below content/audio
};

}  // namespace game
