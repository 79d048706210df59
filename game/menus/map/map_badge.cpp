/*
 * Holds what the map's badges share: click, redirect, selection look and dots. A click runs the
 * badge's own OnClick_Impl, clears its marker and reports it to MapController. Touch and
 * FollowRedirect end in that same click.
 */
#include "game/menus/map/map_badge.h"

#include "game/backend/player_data_service.h"
#include "game/foundation/scenes/add_row.h"
#include "game/foundation/text/localization_helper.h"
#include "game/menus/map/map_controller.h"
#include "game/ui/menu_redirect.h"

namespace game {

COMPONENT(MapDot);

void MapDot::Initialize(bool isCompleted) {
  orangeDot->SetActive(isCompleted);
  // The grey dot is switched off here but not on again, so a dot should be initialized once, fresh
  // from its prototype.
  if (isCompleted) grayDot->SetActive(false);
}

std::string MapBadgeBase::UnlockHint(int reputation, bool onPanel) {
  const PlayerData* player = PlayerDataService::PlayerData();
  // With 50 needed and a maximum of 60 reached, the text speaks of the reward; with 40, or without
  // player data, it names the 50.
  if (player && player->reputationTrack.maxReputation >= reputation)
    return LocalizationHelper::Find(onPanel ? "UNLOCKS_WITH_REWARD_WAY" : "UNLOCKS_WITH_REWARD");
  return LocalizationHelper::Format("UNLOCKS_AT_REPUTATION", {std::to_string(reputation)});
}

void MapBadgeBase::OnClick() {
  OnClick_Impl();
  ShowMarker(false);
  MapController::OnMapBadgeSelected(*this);
}

Routine MapBadgeBase::Touch() {
  co_await NextFrame();
  OnClick();
}

void MapBadgeBase::FollowRedirect(std::string_view redirect, MapBadgeBase* badge) {
  if (!MenuRedirect::HasRedirectWithId(redirect)) return;
  // Cleared even when the badge is gone, so the redirect can't fire later for another one.
  MenuRedirect::ClearRedirection();
  if (badge) badge->Touch();
}

void MapBadgeBase::Interactable(bool interactable) {
  button->interactable = interactable;
  // A button that isn't interactable would still catch the pointer through its graphic.
  if (auto* graphic = button->object().Find<Graphic>()) graphic->raycastTarget = interactable;
}

void MapBadgeBase::SetScale(float scale) {
  // The children are scaled, not the badge's own object.
  for (Object* part : object().Children()) part->SetLocalScale(Vec3{1, 1, 1} * scale);
}

void MapBadgeBase::ToggleSelectedVisuals(bool selected) {
  // A selected badge can't be clicked again until it is deselected, and allowInput keeps it locked
  // even then.
  Interactable(allowInput && !selected);
  SetScale(1);
  for (const Ref<Object>& selector : selectors) selector->SetActive(selected);
  const Color color = selected ? IconColor() : Color{1, 1, 1, 1};
  for (const Ref<Text>& title : TitleTexts()) title->color = color;
  if (selected || isSetDisabledColorForFrameAvailable) selectedFrameImage->color = color;
}

void MapBadgeBase::Initialize_Shared() {
  // Old dots go first, so filling a badge repeatedly doesn't pile them up.
  storyDotHolder->DestroyChildren();
  CreateDots();
  SetAttentionMarker();
}

MapDot& MapBadgeBase::CreateDot(bool isCompleted) {
  MapDot& dot = AddRow(dotPrototype, *storyDotHolder);
  dot.Initialize(isCompleted);
  return dot;
}

}  // namespace game
