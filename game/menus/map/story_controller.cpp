/*
 * Puts the main story's badge and the storyline's badge on the map and opens the panel behind
 * whichever is chosen. The static methods work through instance_ and do nothing while it is null.
 * CreateBadges sets the badges up, and Open then passes a click either to the main story's race
 * panel or, for the storyline, through checks that end in the locked view or the missions list.
 * The `closed` callback is moved along the way and reaches exactly one panel.
 */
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
#include "game/widgets/markers/simple_ui_states_resolver.h"

namespace game {

COMPONENT(StoryController);

namespace {

// The storyline's first opponent speaks for it.
std::string GetPortraitForStoryline(const StorylineData* storyline) {
  // Each test guards the next: front() on an empty list of acts would be undefined, and an act may
  // come without a first opponent.
  const PvEOpponent* opponent =
      storyline && !storyline->acts.empty() ? storyline->acts.front().FirstOpponent() : nullptr;
  // The view borrows the opponent's own string, so it must not outlive the storyline's data.
  const std::string_view id = opponent && !opponent->characterId.empty()
                                  ? std::string_view(opponent->characterId)
                                  : NPCCharacter::KEY_CHARACTER_KELUNE_BRESKO;
  return NPCCharacter::FindCharacter(id).Sprite(PortraitType::Small);
}

}  // namespace

void StoryController::CreateBadges() {
  CreateStory();
  // There may be no badge even after CreateStory, for instance when the player has no current act.
  if (storyBadge_) MapView::SetViewTarget(*storyBadge_->object().Parent());
  // Whoever has won all of it comes for the daily challenge.
  const MapBadgeDeploymentPoint* challenge =
      SimpleUIStatesResolver::IsPveStoryComplete() ? MapView::GetMapPoint("CHALLENGE_DAILY") : nullptr;
  if (challenge) MapView::SetViewTarget(challenge->object());
  if (Flags::IsFlagEnabled(Flags::Storylines)) CreateStoryline();
}

void StoryController::CreateStory() {
  const std::optional<PvERaceProgress> progress = DataContext::Current().player->GetPveRaceProgress();
  // Leaving here keeps a badge that already stands, because the old one is removed only once there
  // is an act for the new one.
  if (!instance_ || !progress || !progress->Act) return;
  if (instance_->storyBadge_) MapView::RemoveBadge(*instance_->storyBadge_);
  // Points are looked up by the act's id in capitals: an id "act_2" needs a point "ACT_2". An act
  // without a point of its own gets the storyline's default point.
  const MapBadgeDeploymentPoint* place = MapView::GetMapPoint(ToUpperCase(progress->Act->id));
  if (!place) place = MapView::GetStorylineDefaultPoint();
  instance_->storyBadge_ = MapView::CreateBadge<MapBadgeStory>(BadgeType::PveStory, place);
  if (!instance_->storyBadge_) return;
  instance_->storyBadge_->SetContent();
  MapBadgeBase::FollowRedirect(MAP_STORY_RACE_INFO_REDIRECT_ID, instance_->storyBadge_.Get());
}

void StoryController::LeadToNextAct() {
  // This has to come first, since the map moves to the badge's parent; in the other order it would
  // go to the place of the old badge.
  CreateStory();
  if (!instance_ || !instance_->storyBadge_) return;
  const Object& place = *instance_->storyBadge_->object().Parent();
  MapView::MoveMap(MapView::GetFocusPoint(place, Screen::Size() / 2));
}

void StoryController::CreateStoryline() {
  if (!instance_ || !StoryService::StorylinesDataReady()) return;
  instance_->storylineBadge_ =
      MapView::CreateBadge<MapBadgeStoryline>(BadgeType::PveStoryline, MapView::GetStorylineDefaultPoint());
  if (!instance_->storylineBadge_) return;
  instance_->storylineBadge_->SetContent();
  MapBadgeBase::FollowRedirect(MAP_STORYLINE_RACE_INFO_REDIRECT_ID, instance_->storylineBadge_.Get());
}

void StoryController::UpdateStorylineMapBadgeView() {
  if (instance_ && instance_->storylineBadge_ && StoryService::StorylinesDataReady())
    instance_->storylineBadge_->SetContent();
}

bool StoryController::Owns(BadgeType type) const {
  // Undefined counts as the main story: Open and FocusPoint send everything but PveStoryline to
  // mapRaceInfoStory.
  return type == BadgeType::PveStory || type == BadgeType::PveStoryline || type == BadgeType::Undefined;
}

std::optional<float> StoryController::Open(MapBadgeBase& badge, std::function<void()> closed) {
  if (badge.Type() == BadgeType::PveStoryline) {
    StorylineMapBadgeClicked(std::move(closed));
  } else {
    mapRaceInfoStory->Initialize(std::move(closed));
  }
  return MapController::OPEN_DURATION_REGULATION_RACE;
}

void StoryController::StorylineMapBadgeClicked(std::function<void()> closed) {
  const StorylineData* storyline = StoryService::CurrentStorylineData();
  const PlayerData& player = *DataContext::Current().player;
  const std::optional<PvERaceProgress> progress = player.GetStorylineProgress();
  const int tier = progress && progress->Act ? progress->Act->minBikeTier : 0;
  // The bike is checked before completion, so a player who lacks one reads about the tier first.
  // With minBikeTier 3 the message is given "3"; without an act the tier asked for is 0.
  if (storyline && !player.HasEligibleBikeForMinimumTier(tier))
    return ShowLocked(storyline, LocalizationHelper::Format("TIER_X_BIKE_REQUIRED", {std::to_string(tier)}),
                      std::move(closed));
  if (SimpleUIStatesResolver::IsAvailableStorylineCompleted())
    return ShowLocked(storyline, LocalizationHelper::Find("TO_BE_CONTINUED"), std::move(closed));
  storyMissionsList->Show(std::move(closed));
}

void StoryController::ShowLocked(const StorylineData* storyline, const std::string& why,
                                 std::function<void()> closed) {
  // The storyline may be null here, as the check for a completed storyline does not ask for one.
  // Without a name the reason doubles as the title.
  const bool named = storyline && !storyline->name.empty(), coloured = storyline && !storyline->color.empty();
  mapStorylineLockedView->Show(
      named ? LocalizationHelper::Find(storyline->name) : why, GetPortraitForStoryline(storyline), why,
      UIBank::FindColor(coloured ? storyline->color : MapBadgeStoryline::FALLBACK_COLOR), std::move(closed));
}

void StoryController::ClosePanels() {
  mapRaceInfoStory->Hide();
  mapStorylineLockedView->Hide();
}

// The storyline has a screen of its own.
std::optional<Vec2> StoryController::FocusPoint(BadgeType type) const {
  return type == BadgeType::PveStoryline ? mapStorylineLockedView->FocusPoint()
                                         : mapRaceInfoStory->FocusPoint();
}

}  // namespace game
