#pragma once

#include "engine/core/routine.h"
#include "engine/ui/slider.h"
#include "engine/ui/text.h"
#include "game/foundation/scenes/ui_observables.h"
#include "game/menus/mentors/mentor_item.h"
#include "game/social/profile/profile_page_tab.h"

namespace game {

// The profile's tab with the player's mentors and, below them, those whom he has yet to meet.
class MentorsTabView : public ProfilePageTabViewBase, public engine::ActionTarget, public IObserver {
 public:
  FIELDS_OF(MentorsTabView, ProfilePageTabViewBase, lockedMentorTemplate, mentorTemplate, mentorItemGrid,
            powerSlider, powerAmountText, totalPowerText, power, nobodyYet)
  ACTIONS(OnClick_OpenSummary)
  Ref<MentorItem> lockedMentorTemplate, mentorTemplate;
  Ref<Object> mentorItemGrid;
  Ref<Object> power, nobodyYet;  // what his mentors add, and in its place until he has one
  Ref<Slider> powerSlider;
  Ref<Text> powerAmountText, totalPowerText;

  void OnViewActivated() override;
  void OnViewDeactivated() override;
  void Refresh() override;
  void OnClick_OpenSummary();  // what the power consists of
  ~MentorsTabView() override { UIObservables::UnRegisterObserver(this); }

 private:
  void CreateMentors();
  MentorItem& CreateRow(const MentorItem& prototype, const std::string& mentorId);
  void SetupMentorPowerSlider();
  engine::Routine task_UpdateScrollRectPosition();
};

}  // namespace game
