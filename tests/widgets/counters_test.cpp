/*
 * Checks the widgets that show amounts, prices, fuel and time by letting frames run and reading
 * what stands on the screen. A gain told to a counter goes out as icons and the number follows
 * when they land, while a loss changes the number without them. Wait runs frames but leaves now
 * where it is, so the fuel and timer tests move now by hand and then wait for the widget to
 * notice.
 */
#include "game/data/races/boosters.h"
#include "game/data/races/race_event.h"
#include "game/foundation/flags.h"
#include "game/ui/calls/garage_calls.h"
#include "game/ui/menu_header.h"
#include "game/ui/popups/tooltip.h"
#include "game/ui/ui_bank.h"
#include "game/widgets/counters/fuel_view.h"
#include "game/widgets/counters/price_view.h"
#include "game/widgets/counters/resource_hoover.h"
#include "game/widgets/counters/timer_view.h"
#include "tests/widgets/widgets.h"

namespace game {
namespace {

class Counters : public Widgets {
 protected:
  // The tests count on from 250. This first value sends no icons, or the gain of 5 below would
  // find more than 5 in the air.
  Counters() { cash.UpdateValue(250); }
  static size_t Flying() {
    return TestDriver::Get("FlyingIcons").FindAllInChildren<ResourceHooverItem>().size();
  }

  ResourceHoover& hoover = Make<ResourceHoover>("ui/flying-icons");
  CurrencyView& cash = Make<CurrencyView>("ui/counter");
};

TEST_F(Counters, SendIconsByTheSizeOfTheGain) {
  cash.normalizationCurve = Curve::Linear({{0, 0}, {1, 1}});
  int amount = 250;
  // Up to 12 there is an icon for each unit gained, then their number grows far more slowly. The
  // gains add up to 255, 267, 280, 10280 and 910280, and the loss leaves 910180, so the text also
  // crosses the 100000 where it changes to the small font.
  for (auto [gain, icons] :
       {std::pair{5, 5u}, {12, 12u}, {13, 12u}, {10000, 27u}, {900000, 60u}, {-100, 0u}}) {
    cash.UpdateValue(amount += gain);
    EXPECT_EQ(Flying(), icons) << gain;
    EXPECT_EQ(cash.Hoovering(), gain > 0);
    // The old value must still stand 1.4 seconds after a gain, and the new one at 2.7. A loss has
    // no icons to wait for and is through after 0.2.
    Wait(gain > 0 ? 1.4f : 0);
    EXPECT_EQ(cash.CurrentValue(), amount - gain) << "until the icons arrive";
    Wait(gain > 0 ? 1.3f : 0.2f);
    EXPECT_EQ(cash.text->text, std::to_string(amount));
    EXPECT_EQ(cash.text->fontSize, amount < 100000 ? cash.fontSizeLarge : cash.fontSizeSmall);
    EXPECT_FALSE(cash.Hoovering());
  }
}

TEST_F(Counters, EndOnTheRightNumberWhateverInterruptsThem) {
  cash.UpdateValue(400);
  Wait(1);
  cash.UpdateValue(250);
  Wait(3);
  EXPECT_EQ(cash.text->text, "250") << "what was gained was spent before it was shown";

  cash.UpdateValue(900);
  Wait(1);
  cash.UpdateValue(900);
  EXPECT_TRUE(cash.Hoovering()) << "told the same again, it goes on";
  // Switching the counter off ends the flight, so it comes back with the last value told, before
  // another frame has run.
  cash.object().SetActive(false);
  cash.object().SetActive(true);
  EXPECT_EQ(cash.text->text, "900");
  EXPECT_FALSE(cash.Hoovering());

  // It already stands at 900, and cash is told of the 1000 first. That uses up the celebration, so
  // here the number changes at once.
  CurrencyView& second = Make<CurrencyView>("ui/counter");
  second.UpdateValue(900);
  cash.UpdateValue(1000);
  second.UpdateValue(1000);
  EXPECT_EQ(second.text->text, "1000") << "a gain is celebrated once";
}

TEST_F(Counters, AGainThatIsStillInTheAirIsNotAnnouncedAgain) {
  // From 250 these are +500, +200 and -50. A gain is measured from the last amount told, not from
  // the text that lags behind, or 950 would be announced as +700. The loss gets no label.
  for (int amount : {750, 950, 900}) {
    cash.UpdateValue(amount);
    Wait(0.3f);
  }
  std::vector<std::string> announced;
  for (auto* label : TestDriver::Get("Amounts").FindAllInChildren<ResourceHooverAmountItem>())
    announced.push_back(label->labels[0]->text);
  EXPECT_THAT(announced, testing::ElementsAre("+500", "+200"));
  Wait(3);
  EXPECT_EQ(cash.text->text, "900");
}

TEST_F(Counters, IconsSpinGlowAndLandOnTheirCounter) {
  UiRect::Of(cash.object()).position = {150, 380};
  ResourceHoover::Activate(ResourceType::SoftCurrency, 1, 60, Color{1, 0, 0, 1});
  EXPECT_EQ(TestDriver::TextOf("Amounts/Label"), "+60");
  EXPECT_EQ(TestDriver::Get<Text>("Amounts/Label").color, UIBank::FindColor("SOFT_CURRENCY"));
  auto& icon = TestDriver::Get<ResourceHooverItem>("Middle");
  std::set<std::string> frames;
  // Landing switches the icon off, which ends the loop while its sprite, glow and place can still
  // be read.
  ASSERT_TRUE(player.StepUntil(
      [&] {
        frames.insert(icon.imageAdditive->sprite);
        return !icon.object().IsActive();
      },
      2.2f));
  EXPECT_GE(frames.size(), 10u);
  EXPECT_GT(icon.imageAdditive->color.a, 0.7f);
  EXPECT_LT(Distance(icon.image->rect().OnScreen().Center(), PlaceOf("Counter/Icon").Center()), 20);

  // Four bursts of 60 ask for 240 icons, but 180 is the most that fly at once. The icon of the
  // first flight must not carry its red tint over.
  for (int burst = 0; burst < 4; ++burst) ResourceHoover::Activate(ResourceType::SoftCurrency, 60, 1);
  EXPECT_EQ(Flying(), 180u);
  EXPECT_EQ(icon.image->color, Color{}) << "the tint was for one flight";
  Wait(3.2f);
  EXPECT_EQ(Flying(), 0u);
  EXPECT_FALSE(TestDriver::Exists("Amounts/Label"));
}

// Stands in for the tech points strip. It keeps the callback, so that the test decides when the
// strip has finished sliding in.
struct Strip : Component, ITechPointsWidget {
  FIELDS(Strip)
  std::function<void()> shown;
  int refreshed = 0;
  void RefreshTechPoints() override { ++refreshed; }
  void Show(std::function<void()> callbackShown) override { shown = std::move(callbackShown); }
};

TEST_F(Counters, NothingHangsInTheAirWhenTheirScreenComesBack) {
  cash.UpdateValue(262);
  Wait(1);
  screen.SetActive(false);
  screen.SetActive(true);
  Wait(0.1f);
  EXPECT_EQ(Flying(), 0u);
  EXPECT_TRUE(TestDriver::Get("Amounts").Children().size() == 1 && !TestDriver::Exists("Amounts/Amount"));
  // Counted from 262 this is a gain of 10. Had the interrupted gain been forgotten, it would be 22
  // and send more icons.
  cash.UpdateValue(272);
  EXPECT_EQ(Flying(), 10u);
}

TEST_F(Counters, IconsFlyToTheOneThatIsSeen) {
  const Object& other = Make<CurrencyView>("ui/counter").object();
  EXPECT_TRUE(ResourceHooverTarget::FindTarget(cash.type)->object().IsBelow(cash.object()));
  cash.object().SetActive(false);
  EXPECT_TRUE(ResourceHooverTarget::FindTarget(cash.type)->object().IsBelow(other));
}

TEST_F(Counters, IconsWaitForAHiddenCounterToSlideIn) {
  Object& object = Object::Make("Strip", &screen);
  Strip& strip = object.Add<Strip>();
  auto& target = object.Add<ResourceHooverTargetHideable>();
  target.type = ResourceType::TechPointsVVL;
  target.techpointsWidget = object;
  target.visibilityCanvasGroup = object.Add<CanvasGroup>();
  target.visibilityCanvasGroup->alpha = 0;
  // With alpha at 0 the target is hidden, so its 7 icons wait for the strip's callback. The 3
  // season points are not kept for later: 7 fly in the end, not 10.
  ResourceHoover::Activate(ResourceType::TechPointsVVL, 7, 7);
  ResourceHoover::Activate(ResourceType::SeasonPoints, 3, 3);  // has no target
  EXPECT_EQ(Flying(), 0u);
  strip.shown();
  EXPECT_EQ(Flying(), 7u);
}

TEST_F(Counters, FollowTheRecordWhereThereIsNoHeader) {
  auto& container = screen.Add<CurrencyViewsContainer>();
  container.cashView = cash;
  container.techPointsWidget = screen;
  Strip& strip = screen.Add<Strip>();
  record.SetCurrency("SOFT_CURRENCY", 200);
  UIObservables::Refresh();
  Wait(1);
  EXPECT_EQ(cash.text->text, "200");
  EXPECT_EQ(strip.refreshed, 1);
}

TEST_F(Widgets, TheHeaderCountsOnlyWhileItIsSeenAndShowsTokensByTheirFlag) {
  record.SetCurrency("TOKEN_STORE_CURRENCY", 45);
  // The flag is set before the header is built. The first header is destroyed so that the second
  // is the one read, and that one stays for the tooltip below.
  for (bool store : {false, true}) {
    Flags::SetFlag(Flags::TokenStore, store);
    record.SetCurrency("HARD_CURRENCY", 30);
    Object& header = Object::Instantiate("ui/header");
    Wait(3);
    EXPECT_EQ(TestDriver::Exists("Tokens"), store);
    // A hidden header keeps showing 30 through the refresh, and takes over the 20 once it is
    // visible again.
    MenuHeader::SetVisible(false);
    record.SetCurrency("HARD_CURRENCY", 20);
    UIObservables::Refresh();
    Wait(1);
    EXPECT_EQ(TestDriver::TextOf("Gold/Amount"), "30");
    MenuHeader::SetVisible(true);
    Wait(1);
    EXPECT_EQ(TestDriver::TextOf("Gold/Amount"), "20");
    if (!store) header.DestroyNow();
  }
  player.Press("Tokens");
  EXPECT_EQ(TestDriver::TextOf("Tooltip/Text"), LocalizationHelper::Find("TOOLTIP_TOKEN_STORE_CURRENCY"));
}

TEST_F(Counters, ShowBoostersOnlyWhereTheyCount) {
  cash.showBoosters = true;
  // Telling the same 250 again leaves the number alone but makes the counter look anew at the
  // boosters and the race.
  auto badge = [this] {
    cash.UpdateValue(250);
    return TestDriver::Exists("Boosters") ? TestDriver::TextOf("Boosters") : "";
  };
  EXPECT_EQ(badge(), "");
  record.boosters.oneShot["SOFT_CURRENCY"] = 3;
  EXPECT_EQ(badge(), "3");
  RaceEvent::CreateNewRaceEvent("", GameMode::PveStory, 3, false, "");
  EXPECT_EQ(badge(), "");
  RaceEvent::CreateNewRaceEvent("", GameMode::PvpLadder, 3, false, "");
  EXPECT_EQ(badge(), "3");
}

struct FuelPrompts : GarageCalls {
  int asked = 0;
  void ShowFuelViewPrompt() override { ++asked; }
};

TEST_F(Widgets, TheFuelGaugeTellsWhenTheNextCanComes) {
  Connected<GarageCalls, FuelPrompts> prompts;
  // The time for eight cans and half of a ninth has passed, so 450 seconds remain, which is 7:30,
  // and the bar stands midway between its limits.
  record.fuel = {.capacity = 10, .epoch = now - 8 * 900 - 450, .timeOne = 900};
  FuelView& fuel = Make<FuelView>("ui/fuel");
  fuel.UpdateValue(8);
  player.Press("Fuel");
  EXPECT_EQ(prompts.asked, 1);
  EXPECT_EQ(fuel.fillRect->size.y, (fuel.minFill + fuel.maxFill) / 2);
  EXPECT_THAT(TestDriver::TextOf("Tooltip/Text"), testing::EndsWith(" 7:30"));
  now += 1;
  Wait(0.5f);
  EXPECT_THAT(TestDriver::TextOf("Tooltip/Text"), testing::EndsWith(" 7:29"));

  // That makes 9451 seconds since the epoch, past the 9000 that fill all ten cans. Until the
  // number has finished counting up, a press brings neither tooltip nor prompt.
  now += 2 * 900;
  Wait(0.5f);
  player.Press("Fuel");
  EXPECT_EQ(TooltipManager::CurrentState(), TooltipManager::State::Hidden) << "while it counts";
  EXPECT_EQ(prompts.asked, 1);
  Wait(3);
  player.Press("Fuel");
  EXPECT_EQ(fuel.text->text + fuel.capacityText->text, "10/10");
  EXPECT_FALSE(fuel.fillBar->IsActive());
  EXPECT_EQ(TestDriver::TextOf("Tooltip/Text"), LocalizationHelper::Find("FUEL_FULL"));
}

TEST_F(Widgets, APriceIsANumberOrWords) {
  PriceView& price = Make<PriceView>("ui/price-button");
  price.SetContent("", "Free", {1, 0, 0, 1}, false);
  EXPECT_EQ(TestDriver::TextOf("Price"), "Free");
  EXPECT_FALSE(TestDriver::Exists("Currency") || TestDriver::Exists("Price/Amount"));
  price.SetContent("cash", 1200, {0, 1, 0, 1});
  EXPECT_EQ(TestDriver::TextOf("Price"), "1200");
  EXPECT_EQ(price.priceText->color, (Color{0, 1, 0, 1}));
  EXPECT_EQ(TestDriver::Get<Image>("Currency").sprite, "cash");
  EXPECT_FALSE(TestDriver::Exists("Words"));
}

TEST_F(Widgets, ATimerShowsItsTwoLargestUnits) {
  TimerView& timer = Make<TimerView>("ui/timer");
  auto shown = [&](int64_t seconds) {
    // A running timer ignores a new end, so it has to be reset before each case.
    timer.ResetTimer();
    timer.SetTime(now + seconds);
    return timer.timerText->text;
  };
  // 97260 seconds are 1 day, 3 hours and 1 minute, and the minute is dropped. A second unit of
  // zero is kept, as in 1d 0h.
  for (auto [seconds, text] :
       {std::pair{97260, "1d 3h"}, {86400, "1d 0h"}, {86399, "23h 59m"}, {3599, "59m 59s"}, {59, "59s"}})
    EXPECT_EQ(shown(seconds), text);
  timer.withCaption = true;
  EXPECT_EQ(shown(5), "Time left: 5s");
  timer.shortFormat = true;
  EXPECT_EQ(shown(5), "5s left");
  timer.OverrideCaption = "to go";
  EXPECT_EQ(shown(5), "5s to go");
  timer.localizationKeyTimeEnd = "";
  EXPECT_EQ(shown(-5), "<ENDED>");
}

TEST_F(Widgets, ATimerEndsOnceAndMayBeStartedAgainThen) {
  TimerView& timer = Make<TimerView>("ui/timer");
  timer.hideAfterEnd = true;
  std::string told;
  // Both callbacks stay set and run at each end. At the first end told grows to AB!, 3 characters,
  // and the timer is started again from inside the callback. At the second it has 6, so the timer
  // stays ended and hides.
  timer.SetTimeEndCallback([&](const std::string& title, const std::string& text) { told += title + text; },
                           "A", "B");
  timer.SetTimeEndCallback([&] {
    if ((told += "!").size() == 3) timer.SetTime(now + 30);
  });
  timer.SetTime(now + 10);
  timer.SetTime(now + 50);
  Time::scale = 0;
  now += 4;
  Wait(1.1f);
  EXPECT_EQ(timer.timerText->text, "6s") << "the first end holds, also during a pause";
  now += 6;
  Wait(1.1f);
  EXPECT_EQ(told, "AB!");
  EXPECT_EQ(TestDriver::TextOf("Timer"), "30s");
  now += 31;
  Wait(4);
  EXPECT_EQ(told, "AB!AB!");
  EXPECT_TRUE(timer.HasEnded() && !TestDriver::Exists("Timer"));
}

}  // namespace
}  // namespace game
