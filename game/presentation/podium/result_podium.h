#pragma once

#include <vector>

#include "engine/render/camera.h"
#include "game/presentation/avatar/avatar_set.h"
#include "game/presentation/weather/studio_lights.h"
#include "game/race/results/result_stage.h"
#include "game/race/results/session_score.h"

namespace game {

// The riders of the race on their places, glad or sad by the result.
class ResultPodium : public Component, public ResultStage {
 public:
  FIELDS(ResultPodium, camera, floodlights, places, riderTemplate, sunAzimuth)
  Ref<Camera> camera;
  Ref<StudioLights> floodlights;    // at night
  std::vector<Ref<Object>> places;  // the winner's first
  std::string riderTemplate = "avatars/standing-rider";
  float sunAzimuth = 148;  // it turns until the level's sun shines from there, in degrees

  bool Ready() const override;
  void Show() override;

  void OnStarted() override;

 private:
  void PutRider(Object& place, const SessionScore::ScoreData& score);
  Routine task_Celebrate();
  std::vector<Ref<AvatarSet>> riders_;
  bool started_ = false;
};

}  // namespace game
