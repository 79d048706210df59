/*
 * Fills the head of the missions tab: the names of tier and board, the next reward box, and a row
 * of dots for the tier's boards. MissionTierBlock sets the texts and the box, then has
 * TierProgress rebuild the dots, whose states come from comparing board numbers with the current
 * one. Requests to open boxes go back to the tab view, so SetContent must have stored it first.
 */
#include "game/social/teams/mission_tier_block.h"

#include "engine/ui/ui.h"
#include "game/foundation/scenes/add_row.h"
#include "game/services/teams_service.h"
#include "game/social/teams/missions_tab_view.h"

namespace game {

COMPONENT(TierProgressUnit);
COMPONENT(TierProgress);
COMPONENT(MissionTierBlock);

namespace {

using State = TierProgressUnit::State;

State StateOf(const Board& board, int current) {
  if (board.board < current) return State::Completed;
  if (board.board > current) return State::Incomplete;
  // Without the check for an empty list, a current board with no missions would count as done,
  // since 0 equals 0. With five missions, 4 completed give Ongoing and 5 give Completed.
  const bool done =
      !board.missions.empty() && board.MissionsCompleted() == static_cast<int>(board.missions.size());
  return done ? State::Completed : State::Ongoing;
}

}  // namespace

void TierProgressUnit::SetContent(State state, bool showNextLine) {
  const bool completed = state == State::Completed;
  outline->color = completed || state == State::Ongoing ? colorCompleted : colorIncomplete;
  fill->color = outline->color;
  fill->SetEnabled(completed);
  nextLine->color = completed ? colorCompleted : colorIncomplete;
  nextLine->object().SetActive(showNextLine);
  if (!showNextLine) return;
  nextLine->object().SetParent(object().Parent(), false);  // the next dot comes behind it
  nextLine->object().SetAsLastSibling();
}

void TierProgress::SetContent() {
  // This clears the old lines too, since a shown line has been moved out of its unit and into the
  // container.
  container->DestroyChildren();
  const Tier* tier = TeamsService::Teams() ? TeamsService::Teams()->CurrentTier() : nullptr;
  if (!tier) return;
  const int current = TeamsService::Teams()->progress->board->board;
  for (const Board& board : tier->boards)
    AddRow(unitPrototype, *container).SetContent(StateOf(board, current), &board != &tier->boards.back());
  Ui::Layout(*container);
}

void MissionTierBlock::SetContent(MissionsTabView& tabView) {
  tabView_ = tabView;
  tierTitle->text = TeamsService::Teams()->CurrentTier()->LocalizedName();
  boardTitle->text = TeamsService::Teams()->CurrentBoard()->LocalizedName();
  EvaluateNextBoardLootbox();
}

void MissionTierBlock::EvaluateNextBoardLootbox() {
  const Board* board = TeamsService::Teams() ? TeamsService::Teams()->CurrentBoard() : nullptr;
  const RewardLootbox* next = board ? board->NextRewardLootbox() : nullptr;
  // With no box left, or no board, the widget is hidden and keeps its old content.
  boardLootbox->object().SetActive(next != nullptr);
  if (next) boardLootbox->SetContent(*next, *board, *this);
  tierProgress->SetContent();
}

void MissionTierBlock::OpenBoardLootboxes(std::vector<RewardLootbox> lootboxData) {
  tabView_->OpenBoardLootboxes(std::move(lootboxData));
}

}  // namespace game
