/*
 * Shows the player's points for a tech tree, with the next bike to unlock, on a strip that can
 * slide in for a while. Every frame the strip asks ShouldBeVisible, which the main menu answers by
 * the page on top, and a running Show overrides a no until its routine ends. A new Show stops the
 * routine before it, and the two share the content's position, showing_ and overrideVisibility_.
 */
#include "game/garage/bikes/getting/tech_points_widget.h"

#include "engine/core/time.h"
#include "engine/math/numbers.h"
#include "game/audio/ui_sounds.h"
#include "game/data/bikes/bike_data.h"
#include "game/data/bikes/tech_tree.h"
#include "game/data/data_constants.h"
#include "game/data/data_context.h"
#include "game/data/player/player_data.h"
#include "game/data/rewards/growth.h"
#include "game/foundation/text/localization_helper.h"
#include "game/tabs/main_tabs.h"
#include "game/ui/page_manager.h"
#include "game/ui/pages_stack.h"
#include "game/ui/popups/tooltip.h"

namespace game {

COMPONENT(TechPointsView);
COMPONENT(TechPointsWidgetMainMenu);
COMPONENT(TechPointsWidgetMap);
COMPONENT(TechPointsWidgetRaceMain);

namespace {

// The next one to look forward to: the cheapest that isn't smaller than what the player rides. None when the
// tree has only smaller ones to unlock.
const TechTreeNode* NextToUnlock(const TechTreeData& tree) {
  const PlayerData* player = DataContext::Current().player;
  const int tier = player ? BestTier(*player) : 1;
  const TechTreeNode* next = nullptr;
  for (const TechTreeNode& node : tree.nodeData) {
    const BikeData* bike = BikeData::Find(node.unlockBikeId);
    if (!bike || bike->tier < tier || tree.StateOf(node) != TechTreeData::NodeState::Unlockable) continue;
    // Strictly less, so of two equal prices the first in the tree stays: of 300, 200 and 200 the
    // second is taken.
    if (!next || node.unlockPrice < next->unlockPrice) next = &node;
  }
  return next;
}

}  // namespace

// ---------------------------------------------------------------- one tree

const TechTreeData* TechPointsView::TechTree() const {
  // Without a currency view the type falls to soft currency, which has no tree, so the view then
  // shows no next bike.
  switch (currencyView ? currencyView->type : ResourceType::SoftCurrency) {
    case ResourceType::TechPointsVVL:
      return TechTreeData::Find(KEY_TECHPOINTS_UNBRANDED_2);
    case ResourceType::TechPointsKTM:
      return TechTreeData::Find(KEY_TECHPOINTS_KTM_1);
    default:
      return nullptr;
  }
}

void TechPointsView::Refresh() {
  const TechTreeData* tree = TechTree();
  if (currencyView) currencyView->UpdateValue(tree ? tree->TechPoints() : 0);
  const TechTreeNode* next = tree ? NextToUnlock(*tree) : nullptr;
  const BikeData* bike = next ? BikeData::Find(next->unlockBikeId) : nullptr;
  if (nextPrice) nextPrice->object().SetActive(bike != nullptr);
  if (nextBike) nextBike->object().SetActive(bike != nullptr);
  if (bike && nextPrice) nextPrice->text = "/" + std::to_string(next->unlockPrice);
  if (bike && nextBike) nextBike->sprite = bike->BikeImage();
}

void TechPointsView::OnClick() {
  const TechTreeData* tree = TechTree();
  if (!tree) return;
  UISounds::Play(AudioEnum::TooltipOpen);
  std::string name = tree->LocalizedName();
  TooltipManager::Show(tree->TechPointsSprite(),
                       LocalizationHelper::Format("TECH_TREE_TECH_POINTS_TOOLTIP", {name, name}));
}

// ---------------------------------------------------------------- the strip

void TechPointsWidgetBase::OnCreated() {
  canvasGroup_ = object().Find<CanvasGroup>();
  SetVisible(false);
}

void TechPointsWidgetBase::RefreshTechPoints() {
  for (TechPointsView* view : object().FindAllInChildren<TechPointsView>(true)) view->Refresh();
}

void TechPointsWidgetBase::SetVisible(bool visible) {
  // OnFrame comes through here each time, so the group is touched only at a change.
  if (visible != visible_ && canvasGroup_) canvasGroup_->SetVisible(visible);
  visible_ = visible;
}

void TechPointsWidgetBase::OnFrame() { SetVisible(overrideVisibility_ || ShouldBeVisible()); }

void TechPointsWidgetBase::Show(std::function<void()> callbackShown) {
  // Remembered once only, since a later Show may find the content halfway through a slide.
  if (!originalAnchor_) originalAnchor_ = content->position;
  // A routine stopped here doesn't reach its end, so showing_ stays true and the new one skips the
  // slide in.
  showRoutine_.Stop();
  content->position = *originalAnchor_;
  overrideVisibility_ = true;
  showRoutine_ = task_Show(std::move(callbackShown));
}

Routine TechPointsWidgetBase::task_Show(std::function<void()> callbackShown) {
  const float place = originalAnchor_->x;
  // Where it always stands, and when more arrives, nothing has to come in.
  if (!std::exchange(showing_, true) && !ShouldBeVisible()) {
    UISounds::Play(AudioEnum::TooltipOpen);
    co_await task_Slide(start_x, place);
  }
  if (callbackShown) callbackShown();
  co_await RealSeconds(STAY_DURATION);
  // Asked again, as the page may have changed during the stay; where the strip belongs by now, it
  // doesn't slide out.
  if (!ShouldBeVisible()) {
    UISounds::Play(AudioEnum::TooltipClose);
    co_await task_Slide(place, start_x);
  }
  content->position = *originalAnchor_;
  overrideVisibility_ = showing_ = false;
}

Routine TechPointsWidgetBase::task_Slide(float from, float to) {
  for (float t = 0; t < APPEAR_DURATION; t += Time::unscaledDelta) {
    content->position.x = Lerp(from, to, movementCurve.Evaluate(t / APPEAR_DURATION));
    co_await NextFrame();
  }
  // The loop ends before the curve is asked for 1, so the exact end is set here.
  content->position.x = to;
}

bool TechPointsWidgetMainMenu::ShouldBeVisible() const {
  auto among = [](std::string_view id, std::initializer_list<std::string_view> ids) {
    return std::ranges::find(ids, id) != ids.end();
  };
  if (!PageManager::Instance()) return false;
  const Page* top = PagesStack::TopmostPage();
  if (top && top->PageId() == "POPUP_GENERIC") top = PagesStack::Ground(top);  // it asks about what is below
  // With a page open, the tab beneath no longer counts: over GARAGE the strip shows for the
  // upgrade page and not for another one.
  if (top) return top->PageId() == "OVERLAY_BIKE_UPGRADE";
  const MainViewPage* tab = MainTabs::CurrentUIPage();
  return tab && among(tab->PageId(), {"GARAGE", "MAIN"});
}

}  // namespace game
