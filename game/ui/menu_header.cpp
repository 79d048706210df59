/*
 * Controls the menu bar through static calls that reach the one instance; without it they do
 * nothing, and Visible answers false. PageManager::RevealTop switches it on and off,
 * PagesStack::Arrange sets its height among the pages, and its click handlers open pages by id.
 */
#include "game/ui/menu_header.h"

#include "engine/ui/canvas.h"
#include "game/ui/pages_stack.h"

namespace game {

COMPONENT(MenuHeader);

bool MenuHeader::Visible() {
  const engine::CanvasGroup* group = instance_ ? instance_->object().Find<engine::CanvasGroup>() : nullptr;
  return group && group->alpha > 0.999f;
}

void MenuHeader::SetVisible(bool visible) {
  if (engine::CanvasGroup* group = instance_ ? instance_->object().Find<engine::CanvasGroup>() : nullptr)
    group->SetVisible(visible);
}

void MenuHeader::ShowWithoutTouch() {
  SetVisible(true);
  if (engine::CanvasGroup* group = instance_ ? instance_->object().Find<engine::CanvasGroup>() : nullptr)
    group->interactable = group->blocksTouches = false;
}

void MenuHeader::PlaceUnder(const Page* dialog) {
  engine::Canvas* canvas = instance_ ? engine::Canvas::Of(instance_->object()) : nullptr;
  if (!canvas) return;
  // A dialog at depth 2 has order BASE_SORT_ORDER + 2, so the header gets + 1, which it shares
  // with the page at depth 1.
  canvas->sortingOrder =
      dialog && dialog->Canvas() ? dialog->Canvas()->sortingOrder - 1 : CanvasOrder::Header;
  canvas->abovePeers = true;  // the page below the dialog has that order too
}

Routine MenuHeader::task_OfferProfile() {
  if (!profileButton) co_return;
  profileButton->SetActive(false);
  co_await EndOfFrame();  // the pages have started by then
  // Checked again, since the button may have been destroyed during the wait.
  if (profileButton) profileButton->SetActive(PagesStack::Find("PROFILE") != nullptr);
}

void MenuHeader::OnClick_OpenSettingsMenu() {
  if (Page* settings = PagesStack::Find("SETTINGS_OVERLAY")) settings->Show();
}

void MenuHeader::OnClick_OpenProfilePage() {
  Page* profile = PagesStack::Find("PROFILE");
  if (profile && !PagesStack::IsInStack(profile)) profile->Show();
}

}  // namespace game
