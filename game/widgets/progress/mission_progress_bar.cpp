/*
 * Fills the normal or the perk bar to a share of a target and writes the whole steps reached; both
 * bars share previous_, which decides when the bump plays.
 */
#include "game/widgets/progress/mission_progress_bar.h"

#include <cmath>

namespace game {

void MissionProgressBar::SetFill(FillBarType barType, float share, int target) {
  Image& bar = barType == FillBarType::Normal ? *progressFill : *progressFillPerk;
  if (bar.enabled() != (target != 0)) bar.SetEnabled(target != 0);
  if (target == 0) return;
  // A little more, because a third of three may be 0.99999.
  const int reached = static_cast<int>(std::floor(static_cast<float>(target) * share + 1e-4f));
  bar.fillAmount = share;
  // Only a new whole step bumps: of five, a share going from 0.5 to 0.6 moves from 2 to 3.
  if (previous_ < reached && bumpAnimator) bumpAnimator->SetTrigger("Bump");
  previous_ = reached;
  progressText->text = std::to_string(reached) + "/" + std::to_string(target);
}

void MissionProgressBar::SetCheck(bool shown) {
  if (checkMark->activeSelf() != shown) checkMark->SetActive(shown);
}

}  // namespace game
