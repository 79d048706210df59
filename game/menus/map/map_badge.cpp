#include "game/menus/map/map_badge.h"

#include "game/backend/player_data_service.h"
#include "game/foundation/scenes/transform_extension.h"
#include "game/foundation/text/localization_helper.h"

namespace game {

COMPONENT(MapDot);

void MapDot::Initialize(bool isCompleted) {
  if (orangeDot) orangeDot->SetActive(isCompleted);
  if (grayDot && isCompleted) grayDot->SetActive(false);
}

std::string MapBadgeBase::UnlockHint(int reputation, bool onPanel) {
  const PlayerData* player = PlayerDataService::PlayerData();
  if (player && player->reputationTrack.maxReputation >= reputation)
    return LocalizationHelper::Find(onPanel ? "UNLOCKS_WITH_REWARD_WAY" : "UNLOCKS_WITH_REWARD");
  return LocalizationHelper::Format("UNLOCKS_AT_REPUTATION", {std::to_string(reputation)});
}

void MapBadgeBase::OnCreated() {
  if (dotPrototype) dotPrototype->object().SetActive(false);
}

void MapBadgeBase::Interactable(bool interactable) {
  if (!button) return;
  button->interactable = interactable;
  if (auto* graphic = button->object().Find<Graphic>()) graphic->raycastTarget = interactable;
}

void MapBadgeBase::SetScale(float scale) {
  for (Object* part : object().Children()) part->SetLocalScale(Vec3{1, 1, 1} * scale);
}

void MapBadgeBase::ToggleSelectedVisuals(bool selected) {
  Interactable(allowInput && !selected);
  SetScale(1);
  for (const Ref<Object>& selector : selectors)
    if (selector) selector->SetActive(selected);
  const std::vector<Ref<Text>> titles = TitleTexts();
  if (titles.empty()) return;
  const Color color = selected ? IconColor() : Color{1, 1, 1, 1};
  for (const Ref<Text>& title : titles)
    if (title) title->color = color;
  if (selectedFrameImage && (selected || isSetDisabledColorForFrameAvailable))
    selectedFrameImage->color = color;
}

void MapBadgeBase::Initialize_Shared() {
  if (storyDotHolder) storyDotHolder->DestroyChildren();
  CreateDots();
  SetAttentionMarker();
}

MapDot* MapBadgeBase::CreateDot(bool isCompleted) {
  if (!dotPrototype || !storyDotHolder) return nullptr;
  Object& made = TransformExtension::Ext_InstantiateAndParent(*storyDotHolder, dotPrototype->object());
  made.SetActive(true);
  auto* dot = made.Find<MapDot>();
  dot->Initialize(isCompleted);
  return dot;
}

void MapBadgeBase::ShowMarker(bool shown) {
  if (attentionMarker) attentionMarker->SetActive(shown);
}

}  // namespace game
