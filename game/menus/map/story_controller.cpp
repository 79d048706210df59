#include "game/menus/map/story_controller.h"

#include "engine/input/screen.h"
#include "engine/text/unicode.h"
#include "game/data/data_constants.h"
#include "game/data/data_context.h"
#include "game/data/player/player_data.h"
#include "game/foundation/flags.h"
#include "game/foundation/text/localization_helper.h"
#include "game/menus/map/map_view.h"
#include "game/services/story_service.h"
#include "game/ui/menu_redirect.h"
#include "game/widgets/markers/simple_ui_states_resolver.h"

namespace game {

COMPONENT(StoryController);

namespace {

// The storyline's first opponent speaks for it.
std::string GetPortraitForStoryline(const StorylineData* storyline) {
  const PvEOpponent* opponent =
      storyline && !storyline->acts.empty() ? storyline->acts.front().FirstOpponent() : nullptr;
  const std::string_view id = opponent && !opponent->characterId.empty()
                                  ? std::string_view(opponent->characterId)
                                  : NPCCharacter::KEY_CHARACTER_KELUNE_BRESKO;
  return NPCCharacter::FindCharacter(id).Sprite(PortraitType::Small);
}

}  // namespace

void StoryController::OnCreated() {
  if (!instance_) instance_ = this;
}

void StoryController::CreateBadges() {
  CreateStory();
  if (storyBadge_) MapView::SetViewTarget(*storyBadge_->object().Parent());
  if (Flags::IsFlagEnabled(Flags::Storylines)) CreateStoryline();
}

void StoryController::CreateStory() {
  const PlayerData* player = DataContext::Current().player;
  const std::optional<PvERaceProgress> progress = player ? player->GetPveRaceProgress() : std::nullopt;
  if (!instance_ || !progress || !progress->Act) return;
  if (instance_->storyBadge_) MapView::RemoveBadge(*instance_->storyBadge_);
  const MapBadgeDeploymentPoint* place = MapView::GetMapPoint(ToUpperCase(progress->Act->id));
  if (!place) place = MapView::GetStorylineDefaultPoint();
  instance_->storyBadge_ = dynamic_cast<MapBadgeStory*>(MapView::CreateBadge(BadgeType::PveStory, place));
  if (!instance_->storyBadge_) return;
  instance_->storyBadge_->SetContent();
  instance_->task_OpenRaceInfoIfNeeded(instance_->storyBadge_.Get(), false);
}

void StoryController::LeadToNextAct() {
  CreateStory();
  if (!instance_ || !instance_->storyBadge_) return;
  const Object& place = *instance_->storyBadge_->object().Parent();
  MapView::MoveMap(MapView::GetFocusPoint(place, Screen::Size() / 2));
}

void StoryController::CreateStoryline() {
  if (!instance_ || !StoryService::StorylinesDataReady()) return;
  MapBadgeBase* badge = MapView::CreateBadge(BadgeType::PveStoryline, MapView::GetStorylineDefaultPoint());
  instance_->storylineBadge_ = dynamic_cast<MapBadgeStoryline*>(badge);
  if (!instance_->storylineBadge_) return;
  instance_->storylineBadge_->SetContent();
  instance_->task_OpenRaceInfoIfNeeded(badge, true);
}

void StoryController::UpdateStorylineMapBadgeView() {
  if (instance_ && instance_->storylineBadge_ && StoryService::StorylinesDataReady())
    instance_->storylineBadge_->SetContent();
}

// Who comes from a race of the story sees its panel again.
Routine StoryController::task_OpenRaceInfoIfNeeded(Ref<MapBadgeBase> badge, bool isStoryline) {
  if (!MenuRedirect::HasRedirectWithId(isStoryline ? MAP_STORYLINE_RACE_INFO_REDIRECT_ID
                                                   : MAP_STORY_RACE_INFO_REDIRECT_ID))
    co_return;
  MenuRedirect::ClearRedirection();
  co_await NextFrame();
  if (badge) badge->OnClick();
}

bool StoryController::Owns(BadgeType type) const {
  return type == BadgeType::PveStory || type == BadgeType::PveStoryline || type == BadgeType::Undefined;
}

std::optional<float> StoryController::Open(MapBadgeBase& badge, std::function<void()> closed) {
  if (badge.Type() == BadgeType::PveStoryline) {
    StorylineMapBadgeClicked(std::move(closed));
  } else if (mapRaceInfoStory) {
    mapRaceInfoStory->Initialize("", false, std::move(closed));
  }
  return MapController::OPEN_DURATION_REGULATION_RACE;
}

void StoryController::StorylineMapBadgeClicked(std::function<void()> closed) {
  const StorylineData* storyline = StoryService::CurrentStorylineData();
  const PlayerData* player = DataContext::Current().player;
  const std::optional<PvERaceProgress> progress = player ? player->GetStorylineProgress() : std::nullopt;
  if (storyline && progress && progress->Act &&
      !player->HasEligibleBikeForMinimumTier(progress->Act->minBikeTier))
    return ShowTierRequiredView(*storyline, progress->Act->minBikeTier, std::move(closed));
  if (SimpleUIStatesResolver::IsAvailableStorylineCompleted())
    return ShowToBeContinued(storyline, std::move(closed));
  if (storyMissionsList) storyMissionsList->Show(std::move(closed));
}

void StoryController::ShowTierRequiredView(const StorylineData& storyline, int minBikeTier,
                                           std::function<void()> closed) {
  if (mapStorylineLockedView)
    mapStorylineLockedView->Show(
        LocalizationHelper::Find(storyline.name), GetPortraitForStoryline(&storyline),
        LocalizationHelper::Format("TIER_X_BIKE_REQUIRED", {std::to_string(minBikeTier)}),
        UIBank::FindColor(storyline.color), std::move(closed));
}

void StoryController::ShowToBeContinued(const StorylineData* storyline, std::function<void()> closed) {
  const std::string comment = LocalizationHelper::Find("TO_BE_CONTINUED");
  const bool named = storyline && !storyline->name.empty(), coloured = storyline && !storyline->color.empty();
  if (mapStorylineLockedView)
    mapStorylineLockedView->Show(
        named ? LocalizationHelper::Find(storyline->name) : comment, GetPortraitForStoryline(storyline),
        comment, UIBank::FindColor(coloured ? storyline->color : MapBadgeStoryline::FALLBACK_COLOR),
        std::move(closed));
}

void StoryController::ClosePanels() {
  if (mapRaceInfoStory) mapRaceInfoStory->Hide();
  if (mapStorylineLockedView) mapStorylineLockedView->Hide();
}

// The storyline has a screen of its own.
std::optional<Vec2> StoryController::FocusPoint(BadgeType type) const {
  if (type == BadgeType::PveStoryline)
    return mapStorylineLockedView ? mapStorylineLockedView->FocusPoint() : Vec2();
  return mapRaceInfoStory ? mapRaceInfoStory->FocusPoint() : Vec2();
}

}  // namespace game
