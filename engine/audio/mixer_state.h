#pragma once

#include <map>
#include <string>

namespace engine {

// What the mixer keeps between frames. Inside the room only.
struct MixerState {
  struct Level {
    float volume = 0;   // decibels
    float clarity = 1;  // below 1 the high tones go
  };
  struct Group {
    std::string parameter;  // whose decibels are added
    float trim = 0;         // decibels, in every snapshot
    Level from, now;
  };
  using Snapshot = std::map<std::string, Level, std::less<>>;

  static MixerState& Get();
  static void Reset();  // it is read anew when next needed
  void Load();
  void Advance(float realSeconds);

  bool loaded = false;
  float master = 0;  // decibels
  std::map<std::string, Group, std::less<>> groups;
  std::map<std::string, Snapshot, std::less<>> snapshots;
  std::map<std::string, float, std::less<>> parameters;
  std::string current = "Normal";
  float blendTime = 0, blended = 1;
  bool reverbChanged = true;
};

}  // namespace engine
