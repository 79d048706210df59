/*
 * Fills a line with the fragments of one race and animates its bar, round after round while
 * fragments are left over. SetContent works out the fill values and shows the bar at its start;
 * the animation event AnimEvent_AppearFinished then starts task_AnimateProgress. That routine and
 * CalculateFillValues share the fill fields, and a bar that overflows passes its surplus into the
 * next round.
 */
#include "game/events/timed/prizes/ticket_fragment_progress_item.h"

#include "engine/core/time.h"
#include "engine/math/numbers.h"
#include "game/data/goals/event_rules.h"
#include "game/foundation/text/localization_helper.h"
#include "game/ui/ui_bank.h"

namespace game {

COMPONENT(TicketFragmentProgressItem);

using Bar = MissionProgressBar::FillBarType;

void TicketFragmentProgressItem::SetContent(const EventData& eventData, int placement, int initialValue,
                                            int fragmentsGainedNormal, int fragmentsGainedPerk) {
  constexpr const char* kPlaces[] = {"RESULTS_1ST_SHORT", "RESULTS_2ND_SHORT", "RESULTS_3RD_SHORT",
                                     "RESULTS_4TH_SHORT"};
  const EventUIDefinitionData& look = LookOf(eventData);
  const Parameters& rules = RulesOf(eventData);
  bgImage->color = look.EventIconColor();
  for (const Ref<WebImage>& logo : logoImages) ShowWebImage(logo, look.common.logoImageUrl);
  // A place outside 0 to 3 stops here, and in a fresh item fragmentsPerTicket_ stays 0, so the
  // animation doesn't start.
  if (placement < 0 || placement >= static_cast<int>(std::size(kPlaces))) return;
  placementText->text = LocalizationHelper::Find(kPlaces[placement]);
  const auto place = static_cast<size_t>(placement);
  // This text comes from the rules by place, while the bar uses the amounts passed in.
  fragmentsGainText->text =
      "+" + std::to_string(place < rules.pvpFragments.size() ? rules.pvpFragments[place] : 0);
  descriptionText->text = LocalizationHelper::Find("EVENT_TICKET_INFO");
  fragmentsPerTicket_ = rules.fragmentsPerTicket;
  CalculateFillValues(initialValue, fragmentsGainedNormal + fragmentsGainedPerk);
  progressBar.SetFill(Bar::Normal, initialFillValue_, fragmentsPerTicket_);
}

// With 5 to a ticket, 4 at first and 8 gained, the sum is 12: the bar goes from 0.8 to 1, 7 are
// left over and extraTickets_ becomes 1. The next rounds take (0, 7), leaving 2, and (0, 2), which
// ends at 0.4.
void TicketFragmentProgressItem::CalculateFillValues(int initialValue, int fragmentsGained) {
  if (fragmentsPerTicket_ <= 0) return;
  const int sum = initialValue + fragmentsGained;
  const float full = static_cast<float>(fragmentsPerTicket_);
  initialFillValue_ = Clamp01(static_cast<float>(initialValue) / full);
  targetFillValue_ = Clamp01(static_cast<float>(sum) / full);
  extraFragments_ = std::max(sum - fragmentsPerTicket_, 0);
  if (extraFragments_ > 0) ++extraTickets_;
}

void TicketFragmentProgressItem::OnAnimationEvent(std::string_view name, std::string_view) {
  if (name == "AnimEvent_AppearFinished" && fragmentsPerTicket_ > 0) task_AnimateProgress();
}

Routine TicketFragmentProgressItem::task_AnimateProgress() {
  while (true) {
    progressBar.SetCheck(false);
    progressBar.SetFill(Bar::Perk, 0, fragmentsPerTicket_);
    for (float time = 0; time < FILL_DURATION; time += Time::unscaledDelta) {
      progressBar.SetFill(Bar::Normal,
                          Lerp(initialFillValue_, targetFillValue_, Clamp01(time / FILL_DURATION)),
                          fragmentsPerTicket_);
      co_await EndOfFrame();
    }
    // The loop ends before it has drawn the full duration, so the exact target is set here.
    progressBar.SetFill(Bar::Normal, targetFillValue_, fragmentsPerTicket_);
    if (targetFillValue_ < 1) co_return;
    bgImage->color = UIBank::FindColor("HIGHLIGHT_YELLOW");
    if (extraFragments_ < 1) {
      progressBar.SetCheck(true);
      co_return;
    }
    extraTicketAmountText->text = "+" + std::to_string(extraTickets_);
    extraTicketAnimator->SetTrigger("show");
    co_await Seconds(ROLL_OVER_WAIT_TIME);
    CalculateFillValues(0, extraFragments_);
  }
}

}  // namespace game
