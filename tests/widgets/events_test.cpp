/*
 * Checks widgets that follow the current event: objects that are shown or hidden with it, and
 * images that take their colour from it. The tests change the services' static state directly,
 * then refresh or step and look at the result. Whether an event counts depends on its type, the
 * login, its campaign and, if asked for, the current race.
 */
#include "engine/net/encoding.h"
#include "engine/ui/image.h"
#include "game/backend/logins/zar_service.h"
#include "game/data/races/race_event.h"
#include "game/services/code_redemption_service.h"
#include "game/services/event_service.h"
#include "game/ui/ui_bank.h"
#include "game/widgets/helpers/color_helpers.h"
#include "game/widgets/helpers/event_object_helper.h"
#include "tests/widgets/widgets.h"

namespace game {
namespace {

TEST_F(Widgets, ObjectsComeAndGoWithAnEvent) {
  auto& helper = screen.Add<EventObjectHelper>();
  helper.eventObjects = {Object::Make("Event")};
  helper.noEventObjects = {Object::Make("Quiet")};
  auto seen = [this] {
    EventObjectHelper::Refresh();
    player.Step();
    // Both names are joined, so an empty string means that neither object is seen, and eventquiet
    // would mean both at once.
    return std::string(TestDriver::Exists("Event") ? "event" : "") +
           (TestDriver::Exists("Quiet") ? "quiet" : "");
  };
  EXPECT_EQ(seen(), "quiet");
  Flags::SetFlag(Flags::Event, 1);
  Flags::SetFlag(Flags::CodeRedemption, 1);
  EventService::EventDataReady = true;
  EventData& event = EventService::CurrentEvents.emplace_back();
  event.endTime = INT64_MAX;
  event.type = "map";
  event.campaignKey = "CANS";
  EXPECT_EQ(seen(), "quiet") << "it belongs to the map";
  event.type = "primary";
  CodeRedemptionService::campaign.asking = true;
  EXPECT_EQ(seen(), "event") << "guests don't wait for the campaign";

  std::string identity = engine::ToBase64Url(R"({"silo_user_id":"u"})");
  // From here on the player is logged in, so the pending campaign question matters: until it is
  // answered, neither object is shown.
  ZARService::HandleLoginArguments(
      {{"uid", "u"}, {"access_token", "a"}, {"refresh_token", "r"}, {"id_token", identity}}, true);
  EXPECT_EQ(seen(), "");
  CodeRedemptionService::campaign.asking = false;
  // A bare step instead of seen(), because the helper has to notice the answer by itself, without
  // a Refresh.
  player.Step();
  EXPECT_TRUE(TestDriver::Exists("Quiet")) << "the campaign is over";
  // The promotion key CANS-1 fits the event's campaignKey CANS although the two are not equal.
  CodeRedemptionService::campaign = {.ready = true, .promotionKey = "CANS-1"};
  EXPECT_EQ(seen(), "event");

  helper.currentRaceIsEvent = true;
  EXPECT_EQ(seen(), "quiet");
  RaceEvent::CreateNewRaceEvent("", GameMode::Event, 3, false, "");
  EXPECT_EQ(seen(), "event");
}

TEST_F(Widgets, ColoursComeFromTheBankOrTheEvent) {
  Image& image = screen.Add<Image>();
  screen.Add<ColorFinder>().colorID = "NOTIFY_RED";
  player.Step();
  EXPECT_EQ(image.color, UIBank::FindColor("NOTIFY_RED"));

  EventData& event = EventService::CurrentEvents.emplace_back();
  ASSERT_TRUE(FromJson(
      R"({"type":"primary","endTime":4102444800,"uiDefinition":{"common":{"eventIconColor":"BOOSTER_FUEL"}}})",
      event));
  EventColorHelper& helper = screen.Add<EventColorHelper>();
  EXPECT_EQ(image.color, UIBank::FindColor("BOOSTER_FUEL"));
  helper.InitCustomEvent();
  // Switching the helper off and on makes it apply its colour again, and the custom colour must
  // outlast that although the event is still there.
  helper.SetEnabled(false);
  helper.SetEnabled(true);
  EXPECT_EQ(image.color, UIBank::FindColor("EVENT_CUSTOM_COLOR"));
}

}  // namespace
}  // namespace game
