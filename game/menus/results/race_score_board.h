#pragma once

#include <string>

#include "engine/core/routine.h"
#include "engine/ui/canvas.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"

namespace game {

// A rider's line on the score board.
class RaceScoreListItem : public Component {
 public:
  FIELDS(RaceScoreListItem, darkBackground, highlightBackground, nameText, repText, timeText, trophies,
         trophiesIcon, number)
  Ref<Image> darkBackground, highlightBackground;  // of others, and of the player
  Ref<Text> nameText, repText, timeText, number;
  Ref<Object> trophies;
  Ref<Image> trophiesIcon;

  void Initialize(int placement, const std::string& name, const std::string& time,
                  const std::string& reputation, bool highlight);
};

// Who came where, and how far behind the winner.
class RaceScoreBoard : public Component {
 public:
  FIELDS(RaceScoreBoard, listItemPrototype, listPanel)
  Ref<Object> listItemPrototype, listPanel;

  void SetScores();
  void OnCreated() override { listItemPrototype->SetActive(false); }
};

}  // namespace game
