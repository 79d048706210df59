#pragma once

#include <string>

#include "engine/core/routine.h"
#include "engine/ui/canvas.h"
#include "engine/ui/image.h"
#include "engine/ui/selectable.h"
#include "engine/ui/text.h"

namespace game {

struct OpponentData;

// A rider's line on the score board.
class RaceScoreListItem : public Component, public engine::ActionTarget {
 public:
  FIELDS(RaceScoreListItem, darkBackground, highlightBackground, nameText, repText, timeText, trophies,
         trophiesIcon, number, button, playerCardIcon)
  ACTIONS(OnClick)
  Ref<Image> darkBackground, highlightBackground;  // of others, and of the player
  Ref<Text> nameText, repText, timeText, number;
  Ref<Object> trophies;
  Ref<Image> trophiesIcon;
  Ref<engine::Button> button;  // opens the rider's card
  Ref<Object> playerCardIcon;

  void Initialize(int placement, const std::string& name, const std::string& time,
                  const std::string& reputation, bool highlight);
  void SetRider(const OpponentData* opponent);  // null: the player
  void OnClick();

 private:
  std::string ghostId_, publicId_;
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
