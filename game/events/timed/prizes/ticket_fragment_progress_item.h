#pragma once

#include <vector>

#include "engine/core/routine.h"
#include "game/data/goals/event_data.h"
#include "game/widgets/pictures/web_image.h"
#include "game/widgets/progress/mission_progress_bar.h"

namespace game {

// A line after a ladder race: the pieces of event tickets that it has brought. Each time the bar is full it
// becomes a ticket, and the rest goes on from empty.
class TicketFragmentProgressItem : public engine::Component, public engine::AnimationListener {
 public:
  static constexpr float FILL_DURATION = 1, ROLL_OVER_WAIT_TIME = 1;  // seconds
  FIELDS(TicketFragmentProgressItem, descriptionText, placementText, fragmentsGainText, progressBar, bgImage,
         logoImages, extraTicketAnimator, extraTicketAmountText)
  Ref<Text> descriptionText, placementText, fragmentsGainText;
  MissionProgressBar progressBar;
  Ref<Image> bgImage;
  std::vector<Ref<WebImage>> logoImages;
  Ref<Animator> extraTicketAnimator;
  Ref<Text> extraTicketAmountText;

  // `placement` is 0 for the winner.
  void SetContent(const EventData& eventData, int placement, int initialValue, int fragmentsGainedNormal,
                  int fragmentsGainedPerk);
  void OnAnimationEvent(std::string_view name, std::string_view value) override;

 private:
  void CalculateFillValues(int initialValue, int fragmentsGained);
  engine::Routine task_AnimateProgress();

  float initialFillValue_ = 0, targetFillValue_ = 0;  // 0 to 1
  int fragmentsPerTicket_ = 0, extraFragments_ = 0, extraTickets_ = 0;
};

}  // namespace game
