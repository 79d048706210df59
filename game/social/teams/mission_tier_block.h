#pragma once

#include <vector>

#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "game/social/teams/board_lootbox_widget.h"

namespace game {

class MissionsTabView;

// One board of the tier, as a dot on a line.
class TierProgressUnit : public engine::Component {
 public:
  enum class State { Undefined, Incomplete, Ongoing, Completed };
  FIELDS(TierProgressUnit, outline, fill, nextLine, colorCompleted, colorIncomplete)
  Ref<Image> outline, fill, nextLine;
  engine::Color colorCompleted{1, 1, 1, 1}, colorIncomplete{1, 1, 1, 1};

  void SetContent(State state, bool showNextLine);
};

// How far the team has come in its tier.
class TierProgress : public engine::Component {
 public:
  FIELDS(TierProgress, unitPrototype, container)
  Ref<TierProgressUnit> unitPrototype;
  Ref<Object> container;

  void SetContent();
};

// The head of the board: its tier and number, and the box that comes next.
class MissionTierBlock : public engine::Component {
 public:
  FIELDS(MissionTierBlock, tierTitle, boardTitle, tierProgress, boardLootbox)
  Ref<Text> tierTitle, boardTitle;
  Ref<TierProgress> tierProgress;
  Ref<BoardLootboxWidget> boardLootbox;

  void SetContent(MissionsTabView& tabView);
  void EvaluateNextBoardLootbox();  // after one has been opened
  void OpenBoardLootboxes(std::vector<RewardLootbox> lootboxData);

 private:
  Ref<MissionsTabView> tabView_;
};

}  // namespace game
