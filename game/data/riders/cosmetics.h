#pragma once

#include <string>
#include <vector>

#include "engine/core/type.h"

namespace game {

// How a rider celebrates on the podium.
struct VictoryAnimationData {
  FIELDS(VictoryAnimationData, index, id, title)
  int index = 0;
  std::string id;     // "KELVORA_CAN"
  std::string title;  // text key

  bool IsKelvoraCan() const { return id == "KELVORA_CAN"; }  // shown with the drink can
  static int FindIndexById(std::string_view id);             // -1 when unknown
  static std::string FindIdByIndex(int index);               // empty when unknown
  static const VictoryAnimationData* GetRandomVictoryAnimation();
  static const VictoryAnimationData* FindAnimationById(std::string_view id);
};

// The coloured trail behind a bike.
struct TrailEffectData {
  FIELDS(TrailEffectData, index, id, title)
  int index = 0;
  std::string id;
  std::string title;  // text key

  static int FindIndexById(std::string_view id);
  static std::string FindIdByIndex(int index);
  static const TrailEffectData* GetRandomTrailEffect();  // nothing calls it
  static const TrailEffectData* FindEffectById(std::string_view id);
};

struct VictoryAnimationDataResponse {
  FIELDS(VictoryAnimationDataResponse, victoryAnimations)
  std::vector<VictoryAnimationData> victoryAnimations;
};

struct TrailEffectDataResponse {
  FIELDS(TrailEffectDataResponse, trailEffects)
  std::vector<TrailEffectData> trailEffects;
  static TrailEffectDataResponse GetMockData();  // all 66 effects, by rule; nothing calls it
};

}  // namespace game
