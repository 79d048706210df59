/*
 * Switches between the main pages and slides them past each other. A press goes through
 * OnTabPressed, ActivateTab and SwitchTo to task_Switch, which makes the new tab current, waits
 * for the end of the frame and then places and prepares its page. From there OnFrame calls Slide
 * until the timer runs out, and Arrive puts the pages back in line and follows a tab pressed
 * meanwhile. inTransitionPredelay_ covers the wait and transitioning_ the slide; SwitchTo refuses
 * while either is set. FinishLoading chooses the first current tab and sets loaded_ once the pages
 * report that they have loaded.
 */
#include "game/tabs/main_tabs.h"

#include "engine/core/engine.h"
#include "engine/core/time.h"
#include "engine/math/numbers.h"
#include "game/audio/ui_sounds.h"
#include "game/foundation/calls/tutorial_calls.h"
#include "game/foundation/text/localization_helper.h"
#include "game/ui/calls/garage_calls.h"
#include "game/ui/pages_stack.h"
#include "game/ui/popups/message_box.h"

namespace game {

COMPONENT(MainTabs);

namespace {

// These three helpers accept a null page, because a switch may have no page to close.
void Place(MainViewPage* page, float x) {
  if (page) UiRect::Of(page->object()).position = {x, 0};
}

void Fade(MainViewPage* page, float alpha) {
  if (CanvasGroup* group = page ? page->CanvasGroup() : nullptr) group->alpha = alpha;
}

void SetVisible(MainViewPage* page, bool visible) {
  if (CanvasGroup* group = page ? page->CanvasGroup() : nullptr) group->SetVisible(visible);
}

}  // namespace

MainViewPage* MainTabs::CurrentUIPage() {
  return instance_ && instance_->currentTab_ ? instance_->currentTab_->uiPage.Get() : nullptr;
}

const MainTabs::Tab* MainTabs::FindTab(std::string_view id) const {
  for (const Tab& tab : tabs)
    if (tab.Id() == id) return &tab;
  return nullptr;
}

int MainTabs::GetIndexOfPage(const MainViewPage* page) const {
  for (size_t i = 0; i < tabs.size(); ++i)
    if (tabs[i].uiPage == page) return int(i);
  return -1;
}

float MainTabs::Width() const { return UiRect::Of(object()).Size().x; }
float MainTabs::Height() { return instance_ ? UiRect::Of(instance_->object()).Size().y : 0; }

void MainTabs::Visible(bool visible) {
  if (CanvasGroup* group = instance_ ? instance_->object().Find<CanvasGroup>() : nullptr)
    group->SetVisible(visible);
}

void MainTabs::HideMainPages() {
  if (instance_) instance_->mainPagesContent->SetActive(false);
}

void MainTabs::ShowMainPages() {
  if (!instance_) return;
  instance_->mainPagesContent->SetActive(true);
  if (MainViewPage* page = CurrentUIPage()) page->OnFocusGained(nullptr);
}

// The current page in the middle, the others in their order beside it.
void MainTabs::LineUp() {
  int middle = currentTab_ ? GetIndexOfPage(currentTab_->uiPage.Get()) : 0;
  // With a width of 1000 and the page at index 1 current, the pages at 0, 1 and 2 lie at -1000, 0
  // and 1000. The index is made an int before the subtraction, which would wrap around in size_t.
  for (size_t i = 0; i < tabs.size(); ++i) Place(tabs[i].uiPage.Get(), Width() * float(int(i) - middle));
}

void MainTabs::FinishLoading() {
  if (instance_) instance_->task_FinishLoading();
}

Routine MainTabs::task_FinishLoading() {
  // Both pointers point into tabs, so the vector must not be resized or reordered once they are
  // set.
  currentTab_ = previousTab_ = FindTab(DEFAULT_PAGE);
  LineUp();
  for (const Tab& tab : tabs) {
    tab.button->Selected(&tab == currentTab_);
    tab.uiPage->InitializeCombiners();
  }
  co_await NextFrame();
  auto allLoaded = [this] {
    return std::ranges::all_of(tabs, [](const Tab& tab) { return tab.uiPage->AllLoaded(); });
  };
  co_await Until(allLoaded);
  for (const Tab& tab : tabs) {
    if (&tab == currentTab_) {
      tab.uiPage->PreparePage();
      tab.uiPage->OnFocusGained(nullptr);
      SetVisible(tab.uiPage.Get(), true);
      ShowWorldspacePage(&tab);
    } else {
      tab.uiPage->OnFocusLost();
      SetVisible(tab.uiPage.Get(), false);
    }
  }
  // The back key is only listened for once the pages have loaded and one of them has the focus.
  AndroidBackListener::AddListener(this);
  loaded_ = true;
}

bool MainTabs::ActivateTab(std::string id) { return instance_ && instance_->SwitchTo(std::move(id)); }

void MainTabs::OnTabPressed(const std::string& id) {
  if (instance_ && (instance_->inTransitionPredelay_ || instance_->transitioning_)) {
    instance_->PressMeanwhile(id);
  } else {
    ActivateTab(id);
  }
}

// The last press counts, also one that stays with the tab under way.
void MainTabs::PressMeanwhile(const std::string& id) {
  const bool stays = id == currentTab_->Id();
  // A press on the tab under way takes back an earlier press on another one.
  pressedMeanwhile_ = stays ? "" : id;
  // The button of the tab under way takes no press by itself. It must take one while another tab
  // is waiting, or the player could not change their mind and stay.
  currentTab_->button->SetPressable(!stays);
}

bool MainTabs::SwitchTo(std::string id) {
  if (inTransitionPredelay_ || transitioning_ || Upstairs<TutorialCalls>().CheckTeamsFTUE(id)) return false;
  const Tab* tab = FindTab(id);
  if (!tab) return true;
  // Asking for the tab that is already open resets its content instead of sliding.
  if (tab == currentTab_) {
    tab->uiPage->ResetContent();
    return false;
  }
  UISounds::Play(AudioEnum::PageChange);
  if (currentTab_) currentTab_->button->Selected(false);
  tab->button->Selected(true);
  task_Switch(tab);
  return true;
}

Routine MainTabs::task_Switch(const Tab* tab) {
  MainViewPage* pageToOpen = tab->uiPage.Get();
  MainViewPage* pageToClose = currentTab_ ? currentTab_->uiPage.Get() : nullptr;
  previousTab_ = currentTab_;
  currentTab_ = tab;
  inTransitionPredelay_ = true;
  co_await EndOfFrame();

  transitioning_ = true;
  transitionTimer_ = transitionDuration;
  ShowWorldspacePage(tab);
  // The slide covers just one width, so the pages lying between the two must leave the way. Two
  // widths to the left is outside the view at any point of the slide; LineUp brings them back in
  // Arrive.
  for (const Tab& other : tabs)
    if (other.uiPage != pageToClose) Place(other.uiPage.Get(), -2 * Width());
  // Going from index 1 to 3 gives 1 < 3, so the new page enters from the right and both move left.
  // Without a page to close the index is normally -1, which also means from the right.
  transitionToLeft_ = GetIndexOfPage(pageToClose) < GetIndexOfPage(pageToOpen);
  Place(pageToOpen, transitionToLeft_ ? Width() : -Width());
  inTransitionPredelay_ = false;
  if (pageToClose) {
    // It is still seen, but a late tap on it must not open anything over the new page.
    if (CanvasGroup* group = pageToClose->CanvasGroup()) group->interactable = group->blocksTouches = false;
    pageToClose->ResetContent();
    HideWorldspacePage(previousTab_);
  }
  pageToOpen->RedirectData = std::exchange(redirectData_, std::nullopt);  // for this one visit
  SetVisible(pageToOpen, true);
  Fade(pageToOpen, 0);
  pageToOpen->PreparePage();
  pageToOpen->OnFocusGained(pageToClose);
}

void MainTabs::OnFrame() {
  if (transitioning_) Slide();
}

void MainTabs::Slide() {
  MainViewPage* page = currentTab_->uiPage.Get();
  MainViewPage* previous = previousTab_ ? previousTab_->uiPage.Get() : nullptr;
  // The timer holds the full duration only until the first step is taken off below, so this marks
  // the start of the slide.
  if (Approximately(transitionTimer_, transitionDuration)) {
    if (previous) previous->OnFocusLostImmediate();
    if (page) page->OnFocusGainedImmediate();
  }
  // Unscaled time keeps the slide going at its own speed when game time is slowed or stopped. The
  // floor of 0 lets the last step evaluate the curve at exactly 1.
  transitionTimer_ = std::max(transitionTimer_ - Time::unscaledDelta, 0.0f);

  // With a duration of 1, a timer at 0.25 and the linear curve, toGo is 0.25. Moving left at a
  // width of 1000, the new page is then at 250 with alpha 0.75, and the old one at -750 with alpha
  // 0.25.
  const float toGo = 1 - transitionCurve.Evaluate(1 - transitionTimer_ / transitionDuration);
  float side = transitionToLeft_ ? 1.0f : -1.0f;
  Place(page, side * toGo * Width());
  Place(previous, side * (toGo - 1) * Width());
  Fade(page, 1 - toGo);
  Fade(previous, toGo);
  if (transitionTimer_ <= 0) Arrive();
}

void MainTabs::Arrive() {
  // This must be cleared before the end of the method, where SwitchTo would otherwise refuse the
  // waiting tab.
  transitioning_ = false;
  LineUp();
  SetVisible(currentTab_->uiPage.Get(), true);
  if (previousTab_ && previousTab_ != currentTab_) {
    SetVisible(previousTab_->uiPage.Get(), false);
    previousTab_->uiPage->OnFocusLost();
  }
  currentTab_->uiPage->OnTransitionFinished();
  // PressMeanwhile may have made this button pressable during the slide.
  currentTab_->button->SetPressable(false);
  // The waiting id is emptied as it is read, so it is followed at most once. It is dropped if a
  // page has been opened on the stack meanwhile.
  const std::string next = std::exchange(pressedMeanwhile_, {});
  if (!next.empty() && PagesStack::Depth() == 0) SwitchTo(next);
}

void MainTabs::ShowWorldspacePage(const Tab* tab) {
  if (tab && tab->worldspacePage) tab->worldspacePage->Activate();
}

void MainTabs::HideWorldspacePage(const Tab* tab) {
  if (tab && tab->worldspacePage) tab->worldspacePage->Deactivate();
}

void MainTabs::RedirectTab(const MenuRedirect::RedirectData& redirectData) {
  if (!instance_) return;
  if (MainViewPage* page = CurrentUIPage(); page && page->PageId() == redirectData.id) {
    page->RedirectData = redirectData;  // it is open, and has somewhere else to look now
    page->OnFocusGained(nullptr);
  } else {
    // This has to be stored before the switch, since task_Switch hands it to the new page just
    // ahead of PreparePage and OnFocusGained.
    instance_->redirectData_ = redirectData;
    ActivateTab(redirectData.id);
  }
  if (redirectData.shopFocus != MenuRedirect::ShopFocusType::Undefined)
    Upstairs<GarageCalls>().SetShopFocus(redirectData.shopFocus);
}

void MainTabs::OnBackKeyPressed() {
  // A page that was opened before the tabs had loaded stands behind them in the line for the key.
  if (Page* page = PagesStack::TopmostPage()) return page->OnBackKeyPressed();
  // The key does nothing during a switch. From another tab it leads to the default one, and only
  // there does it ask whether to quit.
  if (transitioning_ || inTransitionPredelay_) return;
  if (currentTab_ && currentTab_->Id() != DEFAULT_PAGE) {
    ActivateTab(std::string(DEFAULT_PAGE));
    return;
  }
  MessageBoxPopup::Ask(LocalizationHelper::Find("APPLICATION_QUIT_TITLE"),
                       LocalizationHelper::Find("APPLICATION_QUIT_DESCRIPTION"), "BUTTON_YES", "BUTTON_NO",
                       [] { Engine::Get().Quit(); });
}

}  // namespace game
