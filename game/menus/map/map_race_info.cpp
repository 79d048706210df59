#include "game/menus/map/map_race_info.h"

#include "engine/ui/ui.h"
#include "game/data/data_context.h"
#include "game/data/player/player_data.h"
#include "game/data/shipped/visual_definitions.h"
#include "game/foundation/text/localization_helper.h"
#include "game/menus/map/story_actions.h"
#include "game/menus/map/story_controller.h"
#include "game/ui/ui_extensions.h"

namespace game {

COMPONENT(MapRaceInfoStory);

MapRaceInfoBase::~MapRaceInfoBase() { AndroidBackListener::RemoveListener(this); }

void MapRaceInfoBase::OnCreated() {
  if (missionBadge) missionBadge->object().SetActive(false);
  if (content) content->SetActive(false);
}

Vec2 MapRaceInfoBase::FocusPoint() const { return focusAnchor ? focusAnchor->OnScreen().Center() : Vec2(); }

void MapRaceInfoBase::Initialize(std::string raceId, bool locked, std::function<void()> closeCallback) {
  closeCallback_ = std::move(closeCallback);
  AndroidBackListener::AddListener(this);
  raceId_ = std::move(raceId);
  const Color highlight = UIBank::FindColor(highlightColorString);
  for (const Ref<Graphic>& image : colorImages)
    if (image) image->color = highlight;
  for (const Ref<Text>& text : colorTexts)
    if (text) text->color = highlight;
  SetRaceButtonActive(!locked);
  if (content) content->SetActive(false);
}

void MapRaceInfoBase::Hide() {
  AndroidBackListener::RemoveListener(this);
  if (content) content->SetActive(false);
  if (auto closed = std::exchange(closeCallback_, {})) closed();
}

void MapRaceInfoBase::SetText(const Ref<Text>& element, const std::string& text) {
  if (!element) return;
  element->SetEnabled(!text.empty());
  if (!text.empty()) element->text = text;
}

void MapRaceInfoBase::SetRaceButtonActive(bool active) {
  if (raceButton) raceButton->interactable = active;
}

void MapRaceInfoStory::ReadProgress() {
  const PlayerData* player = DataContext::Current().player;
  progress_ = (player ? player->GetPveRaceProgress() : std::nullopt).value_or(PvERaceProgress{-1});
}

void MapRaceInfoStory::Initialize(std::string raceId, bool locked, std::function<void()> closeCallback) {
  MapRaceInfoBase::Initialize(std::move(raceId), locked, std::move(closeCallback));
  ReadProgress();
  if (progress_.IsWholeStoryComplete() || !progress_.Act) return Hide();
  Fill();
}

void MapRaceInfoStory::Fill() {
  SetText(actText, LocalizationHelper::Find(progress_.Act->title) + " - " + StoryActions::StepOf(progress_));
  SetText(raceText, LocalizationHelper::Find("REGULATION_RACE_HEADER"));
  if (rewardBar) rewardBar->SetActive(true);
  if (content) content->SetActive(true);
  currentMission_ = StoryActions::MissionAt(progress_, progress_.RaceIndex);
  if (rewardRoot && missionBadge)
    if (RaceInfoRewardBadge* current =
            StoryActions::ListMissions(progress_, *missionBadge, *rewardRoot, *this, highlightColorString)) {
      current->SetSelected(true);
      if (scrollRect) ScrollRectExtension::FocusToNewChild(*scrollRect, current->object());
    }
  ShowInfo(currentMission_);
}

void MapRaceInfoStory::ShowInfo(const PvERaceMission* mission) {
  const bool reward = mission && mission->rewardOnly;
  if (lootboxObject) lootboxObject->SetActive(reward);
  if (opponentInfo) opponentInfo->object().SetActive(mission && !reward);
  if (raceButton) raceButton->object().SetActive(mission != nullptr);
  if (!mission) return;
  const LootboxVisualDefinition* box =
      reward && mission->rewards.lootbox ? mission->rewards.lootbox->VisualDefinition() : nullptr;
  if (box && lootboxImage) lootboxImage->sprite = box->sprite;
  if (box) SetText(lootboxTitle, box->LocalizedTitle());
  if (opponentInfo && !reward) opponentInfo->SetPvEInfo(&mission->opponent);
  SetText(raceButtonCaption, LocalizationHelper::Find(reward ? "BUTTON_CLAIM" : "BUTTON_RACE"));
}

void MapRaceInfoStory::OnClick_Mission(RaceInfoRewardBadge& badge) {
  if (rewardRoot)
    for (auto* other : rewardRoot->FindAllInChildren<RaceInfoRewardBadge>())
      other->SetSelected(other == &badge);
  SetRaceButtonActive(badge.Current());
  ReadProgress();
  ShowInfo(StoryActions::MissionAt(progress_, badge.MissionOrder()));
}

void MapRaceInfoStory::OnClick_StartRace() {
  if (!currentMission_) return;
  if (currentMission_->rewardOnly) {
    auto closed = [panel = Ref<MapRaceInfoStory>(this)] {
      if (panel) panel->OnClaimed();
    };
    return StoryActions::Claim(*currentMission_, "", closed);
  }
  if (content) content->SetActive(false);
  StoryActions::StartRace(*currentMission_, false);
}

// The act may go on behind its box.
void MapRaceInfoStory::OnClaimed() {
  const int act = progress_.Act ? progress_.Act->actIndex : -1;
  ReadProgress();
  if (progress_.Act && progress_.Act->actIndex == act && !progress_.IsWholeStoryComplete()) {
    SetRaceButtonActive(true);
    Fill();
    StoryController::CreateStory();
  } else {
    Hide();
    StoryController::LeadToNextAct();
  }
}

}  // namespace game
