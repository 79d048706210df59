#pragma once

#include <string>

#include "engine/core/object.h"
#include "engine/core/routine.h"
#include "game/race/results/result_stage.h"

namespace game {

// In every level: brings up the results, with the podium behind them.
class RaceIntroRoot : public Component {
 public:
  static constexpr float RESULT_SCREEN_FADEIN_DURATION = 0.5f;  // seconds
  FIELDS(RaceIntroRoot, stageTemplate, resultScreenTemplate)
  std::string stageTemplate = "race/result-stage", resultScreenTemplate = "race/results";

  static RaceIntroRoot* Instance() { return instance_.Get(); }
  void PrepareResultScreen();  // dresses the riders, best while the screen is covered
  void ShowResultScreen() { task_ShowResultScreen(); }

  void OnCreated() override;

 private:
  Routine task_ShowResultScreen();

  static inline Ref<RaceIntroRoot> instance_;
  Ref<ResultStage> stage_;
};

}  // namespace game
