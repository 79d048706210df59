/*
 * Draws the storyline's screen from a PvERaceProgress: headings, colours, the act's missions and a
 * row of dots for the acts. StoryView::Initialize drives the other views, and RewardListView
 * reports each selection, including the first one it makes itself, to the handler it was given.
 */
#include "game/menus/map/story_view.h"

#include "game/foundation/scenes/add_row.h"
#include "game/foundation/text/localization_helper.h"
#include "game/menus/map/story_actions.h"
#include "game/services/story_service.h"
#include "game/ui/ui_extensions.h"

namespace game {

COMPONENT(ProgressDot);
COMPONENT(StoryHeaderProgressionView);
COMPONENT(RewardListView);
COMPONENT(StoryView);

// An empty colour id means the default colour, so the bank is not asked for it.
void ProgressDot::Paint(const std::string& color, bool circled) {
  circle->SetActive(circled);
  dotImage->color = circleImage->color = color.empty() ? defaultEnabledColor : UIBank::FindColor(color);
}

void ProgressDot::SetDisabled() {
  circle->SetActive(false);
  dotImage->color = disabledColor;
}

void StoryHeaderProgressionView::ShowProgress(int currentIndex, const StorylineData& storyline) {
  // The old dots go first, or every refresh would add another row.
  parent->DestroyChildren();
  for (int i = 0; i < int(storyline.acts.size()); ++i) {
    ProgressDot& dot = AddRow(progressDot, *parent);
    // Exactly one of the three conditions holds for each dot. With currentIndex 1 and four acts,
    // dot 0 is enabled, dot 1 is circled, and dots 2 and 3 are disabled.
    if (i < currentIndex) dot.SetEnabled(storyline.color);
    if (i == currentIndex) dot.SetSelected(storyline.color);
    if (i > currentIndex) dot.SetDisabled();
  }
}

void RewardListView::ShowRewards(const PvERaceProgress& progress, const std::string& color,
                                 SelectionHandler selected) {
  // Stored before anything is selected, since HandleClickedMission calls it at the end of this
  // method.
  handleSelectedBadge_ = std::move(selected);
  RaceInfoRewardBadge* current = StoryActions::ListMissions(
      progress, *missionBadge, *rewardContentParent, *this, color.empty() ? StoryActions::kColor : color);
  if (!current) return;
  ScrollRectExtension::FocusToNewChild(*scrollRect, current->object());
  // The first selection takes the same path as a click, so the marking and the details cannot
  // differ.
  HandleClickedMission(*current);
}

void RewardListView::HandleClickedMission(RaceInfoRewardBadge& badge) {
  StoryActions::Select(badge, *rewardContentParent);
  handleSelectedBadge_(badge);
}

void StoryView::Initialize(const PvERaceProgress& progress, RewardListView::SelectionHandler selected) {
  const StorylineData* storyline = StoryService::GetStory(progress.storylineId);
  // Without a storyline or an act the view keeps what it showed before, and the handler is not
  // called.
  if (!storyline || !progress.Act) return;
  header->text =
      LocalizationHelper::Find(storyline->name.empty() ? "REGULATION_RACE_HEADER" : storyline->name);
  const std::string act = LocalizationHelper::Format(
      "STORY_ACT_TITLE",
      {std::to_string(progress.Act->actIndex + 1), std::to_string(storyline->acts.size())});
  secondaryHeader->text =
      act + " - " + LocalizationHelper::Find(progress.Act->title) + " - " + StoryActions::StepOf(progress);
  // A storyline without a colour leaves these parts in the colour they have.
  if (!storyline->color.empty())
    for (const Ref<Graphic>& part : colored) part->color = UIBank::FindColor(storyline->color);
  rewardListView->ShowRewards(progress, storyline->color, std::move(selected));
  storyHeaderProgressionView->ShowProgress(progress.Act->actIndex, *storyline);
}

}  // namespace game
