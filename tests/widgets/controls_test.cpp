/*
 * Checks controls that the game's menus are built from, such as switches, markers, tabs and the
 * back bar. A test sets up a control, often from a "ui/" resource, touches it or calls it as the
 * game would, lets frames pass, and then reads positions, colours, texts or flags. The switches
 * have a fixture of their own, which puts one inside a scrolling page so that both compete for the
 * same finger.
 */
#include "engine/ui/scroll_rect.h"
#include "engine/ui/ui.h"
#include "game/ui/back_button_bar.h"
#include "game/ui/calls/menu_calls.h"
#include "game/ui/page_manager.h"
#include "game/ui/pages_stack.h"
#include "game/widgets/controls/tab_page.h"
#include "game/widgets/controls/toggle_widget.h"
#include "game/widgets/helpers/label_helpers.h"
#include "game/widgets/helpers/wrappers.h"
#include "game/widgets/markers/attention_marker.h"
#include "tests/widgets/widgets.h"

namespace game {
namespace {

class Switches : public Widgets {
 protected:
  Switches() {
    // Collects the reports in order, so that a missing, doubled or unwanted one shows up in the
    // text.
    toggle.OnValueChanged = [this](bool isOn) { told += isOn ? "on " : "off "; };
    Wait(0.1f);
  }
  // The notch rests at -14 when off and at 14 when on. Rounding lets places reached by sliding be
  // compared exactly.
  float Notch() const { return std::round(toggle.notch->position.x); }
  Vec2 Track() const { return toggle.background->OnScreen().Center(); }

  ScrollRect& page = Make<ScrollRect>("ui/scroll");
  ToggleWidget& toggle = *Object::Instantiate("ui/option", &page.content->object()).Find<ToggleWidget>();
  std::string told;
};

TEST_F(Switches, ATapSlidesTheNotchAndCodeSetsItSilently) {
  // The notch has to slide even while the game's time stands still.
  Time::scale = 0;
  player.Press("Option");
  EXPECT_TRUE(Notch() > -14 && Notch() < 14) << Notch();
  Wait(0.3f);
  EXPECT_EQ(Notch(), 14);
  EXPECT_EQ(toggle.bgImage->color, toggle.bgOnColor);
  // Set by code, the notch is in its place at once, and nothing is reported: told still holds only
  // the tap.
  toggle.SetOn(false);
  EXPECT_EQ(Notch(), -14);
  EXPECT_EQ(toggle.notchImage->color, toggle.offColor);
  EXPECT_EQ(told, "on ");
}

TEST_F(Switches, ADraggedNotchFallsToTheSideThatItIsOn) {
  // The notch goes to where the finger is, not as far as it has moved: 20 left of the middle and
  // then 18 to the right is -2.
  Pull(Track() - Vec2{20, 0}, {18, 0}, 4);
  EXPECT_EQ(Notch(), -2);
  EXPECT_EQ(toggle.bgImage->color, toggle.bgInteractColor);
  // The finger still holds the notch, so this click must change nothing.
  toggle.OnClick_ToggleValue();
  // Let go at -2, left of the middle, the switch falls back to off. That is what it was, so there
  // is nothing to report.
  Finger(TouchPhase::Ended, Track() - Vec2{2, 0}, 20);
  EXPECT_EQ(told, "");
  EXPECT_EQ(Notch(), -14);
  // This time the finger ends at -20 + 22 = 2, just past the middle, which is enough for on.
  Swipe(Track() - Vec2{20, 0}, {22, 0}, 4);
  Wait(0.3f);
  EXPECT_EQ(told, "on ");
  EXPECT_EQ(Notch(), 14);

  Pull(Track(), {-200, 0}, 4);
  // However far the finger goes, the notch stops here.
  EXPECT_EQ(Notch(), -28);
  // Losing the focus ends the drag as if the finger had been lifted. The real lift below must not
  // report a second time.
  toggle.OnAppFocus(false);
  EXPECT_EQ(told, "on off ");
  Finger(TouchPhase::Ended, Track());
  Pull(Track() - Vec2{20, 0}, {30, 0}, 4);
  // Being switched off ends a drag too. The finger was at 10, so the switch is on, and the notch
  // is in place without further frames.
  toggle.object().SetActive(false);
  EXPECT_EQ(told, "on off on ");
  EXPECT_EQ(Notch(), 14);
}

TEST_F(Switches, LetTheirPageScroll) {
  // Three units across and 200 down: the drag belongs to the page, and the switch must neither
  // move nor keep the colour of a touch.
  Pull(Track(), {3, -200}, 10);
  EXPECT_LT(page.content->position.y, -50);
  Finger(TouchPhase::Ended, Track(), 60);
  EXPECT_FALSE(page.IsDragging());
  EXPECT_EQ(told, "");
  EXPECT_EQ(toggle.bgImage->color, toggle.bgOffColor);
}

TEST_F(Widgets, AMarkerFollowsItsFlags) {
  AttentionMarker& marker = Make<AttentionMarker>("ui/marker");
  EXPECT_FALSE(TestDriver::Exists("Marker")) << "it has none";
  marker.SetMarkerListenerFlags({Flags::NewMentor, Flags::NewMapItem});
  // Not one of the two flags that the marker listens to.
  Flags::SetLocalFlag(Flags::NewBikesAvailable, true);
  EXPECT_FALSE(TestDriver::Exists("Marker"));
  Flags::SetLocalFlag(Flags::NewMapItem, true);
  EXPECT_EQ(TestDriver::TextOf("Marker"), "!");
  Flags::SetLocalFlag(Flags::NewMapItem, false);
  EXPECT_FALSE(TestDriver::Exists("Marker"));
  marker.Show();
  EXPECT_TRUE(TestDriver::Exists("Marker"));
  marker.object().DestroyNow();
  // The marker is gone, and the change of the flag must not try to reach it.
  Flags::SetLocalFlag(Flags::NewMapItem, true);
}

// Takes the place of the main pages and notes when they are told to hide or show.
struct Tabs : MenuCalls {
  std::string told;
  void HideMainPages() override { told += "hide "; }
  void ShowMainPages() override { told += "show "; }
};

TEST_F(Widgets, TheBackBarClosesPagesOnlyWhileItIsThere) {
  Connected<MenuCalls, Tabs> tabs;
  Object::Make("Manager").Add<PageManager>();
  Make<BackButtonBar>("ui/back-bar");
  for (int i = 0; i < 3; ++i) Object::Make("Page").Add<Page>().Show();
  // The bar is not in use yet. This must neither report anything nor let the back key close a
  // page.
  BackButtonBar::Disable();
  BackButtonBar::SetHidden(false);
  player.Back();
  EXPECT_EQ(PagesStack::Depth(), 3);
  BackButtonBar::Enable();
  // Enabling twice counts once, so the single Disable further down is enough.
  BackButtonBar::Enable();
  player.Press("Bar/Back");
  // While it is hidden the bar ignores the back key, but it stays enabled, and showing it again
  // brings the key back.
  BackButtonBar::SetHidden(true);
  player.Back();
  EXPECT_EQ(PagesStack::Depth(), 2);
  BackButtonBar::SetHidden(false);
  player.Back();
  BackButtonBar::Disable();
  player.Back();
  EXPECT_EQ(PagesStack::Depth(), 1);
  // Hidden once and shown once, although Enable and Disable were each called twice.
  EXPECT_EQ(tabs.told, "hide show ");
  EXPECT_EQ(BackButtonBar::Height(), 92);
}

TEST_F(Widgets, TheFirstTabIsOpenUnlessAnotherOneIs) {
  // In the first round no tab is on, and the first page has to open by itself. In the second round
  // the middle tab is on and must keep the first one closed.
  for (bool other : {false, true}) {
    Object& row = Object::Instantiate("ui/tab-row", &screen);
    std::vector<Object*> pages;
    for (bool on : {false, other, false}) {
      Object& tab = Object::Instantiate("ui/tab-button", &row);
      // Set before the first frame, so that the tabs find it when they start.
      tab.Find<Toggle>()->on = on;
      tab.Find<TabPage>()->page = pages.emplace_back(&Object::Make("Page", &screen));
    }
    player.Step(2);
    EXPECT_EQ(pages[0]->activeSelf(), !other);
    EXPECT_EQ(pages[1]->activeSelf(), other);
    EXPECT_FALSE(pages[2]->activeSelf());
  }
}

TEST_F(Widgets, ADialogTallerThanTheWindowScrolls) {
  Object& dialog = Object::Instantiate("ui/popup", &screen);
  Object& panel = *dialog.Child("Panel");
  Text& text = UiRect::Of(Object::Make("Text", &panel)).object().Add<Text>();
  Object::Instantiate("ui/ok-cancel", &panel);
  Wait(1);
  // 427 is half the height of the window, so the dialog is centred.
  EXPECT_NEAR(PlaceOf("Panel").Center().y, 427, 1);
  Swipe({240, 427}, {0, 200}, 10);
  EXPECT_NEAR(PlaceOf("Panel").Center().y, 427, 1) << "it fits";
  // Now far taller than the window. The top stops 24 below the upper edge, since a centred dialog
  // would lose its title.
  for (int line = 0; line < 100; ++line) text.text += "All the rules of the season\n";
  Wait(0.1f);
  EXPECT_NEAR(PlaceOf("Panel").Top(), 854 - 24, 1) << "it begins with its title";
  // Five long swipes upwards reach the end, and the wait lets the list come to rest. The button
  // then stands clear of the lower edge.
  for (int swipe = 0; swipe < 5; ++swipe) Swipe({240, 100}, {0, 700}, 5);
  Wait(2);
  EXPECT_GT(PlaceOf("Ok").y, 24);
}

TEST_F(Widgets, ALabelGrowsToItsLimitAndThenShrinksItsLetters) {
  Object& label = *Make<UiRect>("ui/chip").object().Child("Amount");
  auto& helper = label.Add<MaxWidthHelper>();
  helper.text = label.Find<Text>();
  helper.rectTransform = UiRect::Of(label);
  helper.layoutElement = label.Add<LayoutElement>();
  helper.layoutElement->preferredWidth = helper.maxWidth = 100;
  // The second long name checks that the limit holds when the text changes, and the short one that
  // it is lifted again: the label gets narrower and its letters may no longer shrink.
  for (auto [words, limited] : {std::pair{"A very long name of a bike", true},
                                {"Another long name of a bike", true},
                                {"Ok", false}}) {
    helper.text->text = words;
    Wait(1.1f);
    EXPECT_EQ(helper.rectTransform->Size().x == 100, limited) << words;
    EXPECT_EQ(helper.text->minimumSize > 0, limited);
  }
}

TEST_F(Widgets, AWrappedListBringsARowIntoItsMiddle) {
  auto& wrapper = screen.Add<ScrollRectWrapper>();
  wrapper.scrollRect = Make<ScrollRect>("ui/scroll");
  for (int i = 0; i < 40; ++i)
    Object::Instantiate("ui/row", &wrapper.scrollRect->content->object()).name = std::to_string(i);
  // Row 20 of 40 has enough rows on both sides to be brought to the middle, at a height of 427.
  wrapper.FocusOnChild(UiRect::Of(TestDriver::Get("20")));
  player.Step(2);
  EXPECT_NEAR(PlaceOf("20").Center().y, 427, 0.1f);
}

TEST_F(Widgets, ACulledTextCostsNothingOutOfSight) {
  // Without this a headless engine draws nothing, and there would be nothing to count.
  Ui::drawWhenHeadless = true;
  Text& text = Make<Text>("ui/chip");
  screen.Add<EnableTMPCulling>().text = text;
  // The window ends 240 units from its middle, so 200 is still inside and 400 is out of sight.
  for (auto [x, drawn] : {std::pair{200.0f, 1}, {400.0f, 0}}) {
    text.rect().Parent()->position.x = x;
    player.Step(3);
    // The new colour would force the text to be drawn again. The three steps before it keep the
    // move itself out of the count.
    text.color = {x / 400, 0, 0, 1};
    player.Step();
    EXPECT_EQ(Ui::LastFrame().drawnAnew, drawn) << x;
  }
}

TEST_F(Widgets, AFactoryKnowsWhatItMade) {
  GameObjectFactory factory;
  Object &original = Object::Make("Original"), &parent = Object::Make("Parent");
  original.Add<BikeName>();
  original.SetPosition({5, 5, 5});
  parent.SetPosition({0, 0, 3});
  // The copy is placed at its parent, not at the original's 5, 5, 5, and turned towards the given
  // point: from 0, 0, 3 to 4, 0, 3 is straight to the right.
  EXPECT_LT(Distance(factory.Create(original, parent, {4, 0, 3}).Forward(), Vec3::Right()), 0.001f);
  Ref<BikeName> named = factory.Create<BikeName>(original, parent);
  Ref<Object> stranger = original;
  factory.Destroy(named->object());
  // The factory didn't make this one, but destroys it all the same.
  factory.Destroy(original);
  player.Step();
  EXPECT_FALSE(named || stranger);
  // Two were made and one of them destroyed; the stranger doesn't change the count.
  EXPECT_EQ(factory.CreatedGameObjects.size(), 1u);
}

}  // namespace
}  // namespace game
