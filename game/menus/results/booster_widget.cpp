/*
 * Shows how many boosters of one kind are left after a ladder race. Setup reads the count, and if
 * the race has used one up, it shows one more and leaves it to task_DecreaseValue to drop to the
 * real number after the delay.
 */
#include "game/menus/results/booster_widget.h"

#include "engine/core/object.h"
#include "game/audio/ui_sounds.h"
#include "game/data/data_constants.h"
#include "game/data/races/boosters.h"
#include "game/menus/results/race_reward_manager.h"
#include "game/race/game_session.h"

namespace game {

COMPONENT(BoosterWidget);

std::string_view BoosterWidget::BoosterTypeString(BoosterType type) {
  return type == BoosterType::Cash         ? KEY_CURRENCY_SOFT
         : type == BoosterType::TechPoints ? KEY_CURRENCY_TECH_POINTS
                                           : "";
}

void BoosterWidget::Setup() {
  if (GameSession::CurrentMode() != GameMode::PvpLadder) return;
  UISounds::Play("CASH_COUNT_LOOP", 0.15f);
  std::string_view type = BoosterTypeString(boosterKind);
  if (type.empty()) return;
  int count = BoosterData::GetOneShotBoosterCount(type);
  // The reward's own line has told of the booster already, and with that the change counts as shown.
  RaceRewardItem* line = RaceRewardManager::FindRewardItem(std::string(type));
  bool used = BoosterData::AnimateBooster(type) || (line && line->ShowsBooster());
  // used adds 0 or 1. With 2 left after using one, the label reads 3 and later 2; with none left
  // it reads 1 and then 0, and the widget still appears.
  countLabel->text = std::to_string(count + used);
  object().SetActive(used || count > 0);
  if (!used) return;
  task_DecreaseValue(count);
}

Routine BoosterWidget::task_DecreaseValue(int count) {
  co_await Seconds(delay);
  countLabel->object().SetLocalScale({1, 1, 1});
  countLabel->text = std::to_string(count);
}

}  // namespace game
