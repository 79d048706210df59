#pragma once

#include "game/garage/tracks/reputation_track_scroller.h"
#include "game/ui/page.h"

namespace game {

// The leagues, and all that the player's reputation brings on the way through them.
class RepTrackPage : public Page {
 public:
  FIELDS_OF(RepTrackPage, Page, scroller, popupContent, closeButton)
  Ref<ReputationTrackScroller> scroller;
  Ref<Object> popupContent, closeButton;

  ReputationTrackScroller* Scroller() const { return scroller.Get(); }
  void PreparePage() override;
  void OnClick_Close() override;
};

}  // namespace game
