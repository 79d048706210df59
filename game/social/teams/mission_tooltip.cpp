/*
 * Fills, places and closes the bubble that shows a mission's progress. SetContent turns efforts
 * into labels and slider values with the help of Share and BestEffort, then switches the bubble on
 * and moves its tip to the given point. It also stores the tab view, which OnClick_Close informs
 * after hiding; Hide alone informs nobody.
 */
#include "game/social/teams/mission_tooltip.h"

#include "engine/math/numbers.h"
#include "engine/ui/ui.h"
#include "game/foundation/text/localization_helper.h"
#include "game/social/teams/missions_tab_view.h"

namespace game {

COMPONENT(MissionTooltip);

// A mission without a positive target counts as fully done, which also avoids a division by zero.
// An effort of 30 against a target of 20 is cut to 1.
float MissionTooltip::Share(int effort, const Mission& mission) {
  return mission.target > 0 ? Clamp01(static_cast<float>(effort) / static_cast<float>(mission.target)) : 1;
}

std::string MissionTooltip::BestEffort(const Mission& mission) {
  const int best = mission.BestEffortFromIndividualPlayer();
  if (best <= 0)
    return LocalizationHelper::Format("TEAM_COOP_BEST_EFFORT", {LocalizationHelper::Find("TEAM_COOP_NONE")});
  // The amounts are compared, not the members, so a player who ties with the best is the one
  // named.
  const std::string name = best == mission.PlayerEffort() ? LocalizationHelper::Find("TEAM_COOP_YOU")
                                                          : mission.BestEffortMemberName();
  return LocalizationHelper::Format("TEAM_COOP_BEST_EFFORT_LONG", {name, std::to_string(best)});
}

void MissionTooltip::SetContent(const Mission& mission, engine::Vec3 anchorPoint, Alignment alignment,
                                MissionsTabView& tabView) {
  tabView_ = tabView;
  const int total = mission.TotalEffort(), own = mission.PlayerEffort();
  auto number = [](const char* key, int value) {
    return LocalizationHelper::Format(key, {std::to_string(value)});
  };
  labelMissionDescription->text = mission.LocalizedDescription();
  missionIcon->sprite = mission.Icon();
  labelPointsCollectedPlayer->text = number("TEAM_COOP_YOUR_EFFORT_SHORT", own);
  // The player's part is taken out here: a total of 30 with 12 of his own shows 18.
  labelPointsCollectedTeam->text = number("TEAM_COOP_TEAM_EFFORT_SHORT", total - own);
  labelPointsCollectedTotal->text = LocalizationHelper::Format(
      "TEAM_COOP_TOTAL_EFFORT", {std::to_string(total), std::to_string(mission.target)});
  labelBestEffort->SetText(BestEffort(mission));
  const float done = Share(total, mission);
  progressBarFillPlayer->value = Share(own, mission);
  progressBarFillTotal->value = done;
  const int points = mission.CurrentPointValue();
  // With 20 of 40 done and 50 points to win, this reads 25/50.
  missionPointsValue->text =
      std::to_string(engine::RoundToInt(done * static_cast<float>(points))) + "/" + std::to_string(points);
  progressMissionPoints->value = done;

  inputBlocker->SetActive(true);
  bubble->SetActive(true);
  const TipPoint& tip = alignment == Alignment::Left ? tipPointLeft : tipPointRight;
  tipPointLeft.root->SetActive(alignment == Alignment::Left);
  tipPointRight.root->SetActive(alignment == Alignment::Right);
  // Layout comes before the placing because new texts can change the bubble's size and so the
  // tip's offset. With the bubble at x 100, its tip at 130 and the anchor at 400, the bubble goes
  // to 370 and the tip lands on 400.
  Ui::Layout(*bubble);
  bubble->SetPosition(anchorPoint - (tip.anchor->Position() - bubble->Position()));
}

void MissionTooltip::Hide() {
  bubble->SetActive(false);
  inputBlocker->SetActive(false);
}

void MissionTooltip::OnClick_Close() {
  Hide();
  tabView_->OnTooltipClosed();
}

}  // namespace game
