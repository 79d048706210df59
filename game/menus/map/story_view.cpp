#include "game/menus/map/story_view.h"

#include "engine/ui/ui.h"
#include "game/data/look_up.h"
#include "game/foundation/scenes/transform_extension.h"
#include "game/menus/map/story_actions.h"
#include "game/services/story_service.h"
#include "game/ui/ui_extensions.h"

namespace game {

COMPONENT(ProgressDot);
COMPONENT(StoryHeaderProgressionView);
COMPONENT(RewardListView);
COMPONENT(StoryView);

void ProgressDot::Paint(const std::string& color, bool circled) {
  const Color paint = color.empty() ? defaultEnabledColor : UIBank::FindColor(color);
  if (circle) circle->SetActive(circled);
  if (dotImage) dotImage->color = paint;
  if (circleImage) circleImage->color = paint;
}

void ProgressDot::SetDisabled() {
  if (circle) circle->SetActive(false);
  if (dotImage) dotImage->color = disabledColor;
}

void StoryHeaderProgressionView::ShowProgress(int currentIndex, const StorylineData& storyline) {
  if (!progressDot || !parent) return;
  progressDot->object().SetActive(false);
  parent->DestroyChildren();
  for (int i = 0; i < int(storyline.acts.size()); ++i) {
    Object& made = TransformExtension::Ext_InstantiateAndParent(*parent, progressDot->object());
    made.SetActive(true);
    auto* dot = made.Find<ProgressDot>();
    if (i < currentIndex) dot->SetEnabled(storyline.color);
    if (i == currentIndex) dot->SetSelected(storyline.color);
    if (i > currentIndex) dot->SetDisabled();
  }
}

void RewardListView::OnCreated() {
  if (missionBadge) missionBadge->object().SetActive(false);
}

void RewardListView::ShowRewards(const PvERaceProgress& progress, const std::string& highlightColor) {
  progress_ = progress;
  currentSelectedBadge_ = toSelect_ = nullptr;
  if (!missionBadge || !rewardContentParent || !progress.Act) return;
  const std::string color = highlightColor.empty() ? "HIGHLIGHT_YELLOW" : highlightColor;
  toSelect_ = StoryActions::ListMissions(progress, *missionBadge, *rewardContentParent, *this, color);
  if (toSelect_ && scrollRect) ScrollRectExtension::FocusToNewChild(*scrollRect, toSelect_->object());
}

void RewardListView::SetSelectionHandler(SelectionHandler handler) {
  handleSelectedBadge_ = std::move(handler);
  if (RaceInfoRewardBadge* badge = std::exchange(toSelect_, nullptr).Get()) HandleClickedMission(*badge);
}

void RewardListView::HandleClickedMission(RaceInfoRewardBadge& badge) {
  ClearPreviousSelection();
  currentSelectedBadge_ = &badge;
  badge.SetSelected(true);
  if (handleSelectedBadge_) handleSelectedBadge_(progress_, badge);
}

void RewardListView::ClearPreviousSelection() {
  if (currentSelectedBadge_) currentSelectedBadge_->SetSelected(false);
}

void StoryView::Initialize(const PvERaceProgress& progress) {
  const StorylineData* storyline = StoryService::GetStory(progress.storylineId);
  if (!storyline || !progress.Act) return;
  if (header) header->text = Localize(storyline->name.empty() ? "REGULATION_RACE_HEADER" : storyline->name);
  if (secondaryHeader)
    secondaryHeader->text = Localize("STORY_ACT_TITLE") + " " + std::to_string(progress.Act->actIndex + 1) +
                            "/" + std::to_string(storyline->acts.size()) + " - " +
                            Localize(progress.Act->title) + " - " + StoryActions::StepOf(progress);
  if (!storyline->color.empty()) {
    const Color color = UIBank::FindColor(storyline->color);
    for (const Ref<Graphic>& image : colorImages)
      if (image) image->color = color;
    for (const Ref<Text>& text : colorTexts)
      if (text) text->color = color;
  }
  if (rewardListView) rewardListView->ShowRewards(progress, storyline->color);
  if (storyHeaderProgressionView)
    storyHeaderProgressionView->ShowProgress(progress.Act->actIndex, *storyline);
}

}  // namespace game
