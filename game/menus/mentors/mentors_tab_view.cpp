/*
 * Builds the list of mentors from the shipped data and the player's record, and shows the overall
 * mentor power above or a substitute when there is none to show. Activation registers the tab as
 * an observer and fills it; Refresh throws the rows away and creates them again. Learned mentors
 * come first, then the locked ones, and once the rows stand the trick toggles, scroll position and
 * power bar are brought up to date.
 */
#include "game/menus/mentors/mentors_tab_view.h"

#include "engine/ui/scroll_rect.h"
#include "game/backend/data_asset_service.h"
#include "game/backend/player_data_service.h"
#include "game/data/player/player_data.h"
#include "game/foundation/flags.h"
#include "game/menus/mentors/mentor_summary_page.h"
#include "game/menus/mentors/trick_badge.h"
#include "game/menus/mentors/trick_selector.h"
#include "game/menus/mentors/trick_toggle.h"
#include "game/telemetry/analytics/analytics_service.h"
#include "game/telemetry/analytics_hit.h"
#include "game/ui/pages_stack.h"

namespace game {

COMPONENT(MentorsTabView);

void MentorsTabView::OnViewActivated() {
  UIObservables::RegisterObserver(this);
  Refresh();
  AnalyticsHit::BrandImpression(static_cast<int>(DataAssetService::MentorData().mentors.size()));
  Flags::SetLocalFlag(Flags::MentorLevelUpAvailable, false);
}

void MentorsTabView::OnViewDeactivated() {
  UIObservables::UnRegisterObserver(this);
  AnalyticsService::SendCachedBrandImpressions();
}

void MentorsTabView::Refresh() {
  // CreateMentors and SetupMentorPowerSlider dereference the player's record unchecked, so this
  // test has to come before them.
  if (!PlayerDataService::PlayerData()) return;
  mentorItemGrid->DestroyChildren();
  CreateMentors();
}

void MentorsTabView::OnClick_OpenSummary() {
  if (Page* summary = PagesStack::Find("OVERLAY_MENTOR_SUMMARY")) summary->Show();
}

MentorItem& MentorsTabView::CreateRow(const MentorItem& prototype, const std::string& mentorId) {
  Object& row = Object::Copy(prototype.object(), mentorItemGrid.Get());
  row.name = mentorId;
  row.SetActive(true);
  return *row.Find<MentorItem>();
}

void MentorsTabView::CreateMentors() {
  if (TrickBadge::IsReady()) TrickBadge::SetVisibility();
  const PlayerData& player = *PlayerDataService::PlayerData();
  // Locked mentors are gathered here and get their rows after the loop, which puts them below the
  // others while both groups keep the order of the data.
  std::vector<std::string> locked;
  for (const MentorData& mentor : DataAssetService::MentorData().mentors) {
    int level = player.GetMentorLevel(mentor.id);
    // With the Mentors flag off each mentor counts as locked, whatever the level.
    if (!Flags::IsFlagEnabled(Flags::Mentors) || level == 0) {
      locked.push_back(mentor.id);
      continue;
    }
    MentorItem& row = CreateRow(*mentorTemplate, mentor.id);
    row.Init(mentor.id, false);
    if (auto* trick = row.object().FindInChildren<TrickToggle>(true)) trick->Setup(mentor.id, level);
  }
  for (const std::string& mentorId : locked) CreateRow(*lockedMentorTemplate, mentorId).Init(mentorId, true);
  // True when no mentor got a full row, also when the list is empty.
  const bool alone = locked.size() == DataAssetService::MentorData().mentors.size();
  power->SetActive(!alone);
  nobodyYet->SetActive(alone);
  // Setup left the new toggles off, so the chosen trick is marked now that the rows have
  // registered theirs.
  TrickSelector::SetToggles();
  task_UpdateScrollRectPosition();
  SetupMentorPowerSlider();
}

Routine MentorsTabView::task_UpdateScrollRectPosition() {
  // Rows made in this frame change the height of the list, so the position is set once the frame
  // is over.
  co_await EndOfFrame();
  if (auto* list = mentorItemGrid->FindInParents<ScrollRect>()) list->SetVerticalPosition(1);
}

void MentorsTabView::SetupMentorPowerSlider() {
  const PlayerData& player = *PlayerDataService::PlayerData();
  MentorSummaryPage::ShowShare(player.GetOverallMentorPower(), player.GetOverallMentorMaxPower(),
                               *powerSlider, *powerAmountText, *totalPowerText);
}

}  // namespace game
