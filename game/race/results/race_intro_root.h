#pragma once

#include <string>

#include "engine/core/object.h"
#include "engine/core/only.h"
#include "engine/core/routine.h"
#include "game/race/results/result_screen.h"

namespace game {

// Marks the place in each level, high above the track, where bikes are chosen before a race and its results
// are shown. Everything there is made from templates; an empty name leaves it out.
class RaceIntroRoot : public Only<RaceIntroRoot> {
 public:
  static constexpr float RESULT_SCREEN_FADEIN_DURATION = 0.5f;  // seconds
  FIELDS(RaceIntroRoot, dioramaTemplate, bikeSelectionTemplate, resultScreenTemplate,
         eventResultScreenTemplate)
  std::string dioramaTemplate, bikeSelectionTemplate, resultScreenTemplate, eventResultScreenTemplate;

  static RaceIntroRoot* Instance() { return instance_.Get(); }
  void CreateObjects();  // the diorama, still hidden, and the choice of bikes
  void ShowDiorama();
  void HideDiorama();
  void DestroyBikeSelection();
  void ShowResultScreen() { task_ShowResultScreen(); }

 private:
  Routine task_ShowResultScreen();
  Object* SetAsChildAndTurn(const std::string& templateName);

  Ref<Object> visualObject_, bikeSelectionObject_;
  Ref<ResultScreen> resultScreen_;
};

}  // namespace game
