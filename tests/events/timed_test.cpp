/*
 * Checks what players are told when a timed event, or a stage of it, is over. The tests prepare
 * the shared data context and the list of current events, instantiate a message box or page,
 * trigger a notice or button and step a frame before they read text, colour or the topmost page.
 * What a notice says depends on the kind of race, the phases of the event and the clock. The
 * context is reset at the end of each test.
 */
#include "game/data/data_context.h"
#include "game/data/player/player_data.h"
#include "game/data/races/race_event.h"
#include "game/events/timed/event_controller.h"
#include "game/events/timed/event_message_box.h"
#include "game/ui/ui_bank.h"
#include "tests/english_texts.h"
#include "tests/pages/pages.h"

namespace game {
namespace {

// Each time in a box that hasn't been open yet.
TEST_F(Pages, ANoticeSaysWhatIsOver) {
  EnglishTexts texts;
  DataContext::Current().now = [] { return 1000; };
  // Measured against the clock fixed at 1000. In kMiddle the first phase has just ended and a
  // second one runs until 2000, so only a stage is over. In kLast the last phase ends at 1000, so
  // the whole event is.
  constexpr const char *kMiddle = R"({"phases":[{"endTime":1000},{"startTime":1000,"endTime":2000}],
                                      "parameters":{"rewardsPerPosition":true}})",
                       *kLast = R"({"phases":[{"endTime":500},{"startTime":500,"endTime":1000}]})";
  struct Case {
    GameMode race;
    const char *event, *timeUp, *noTicket;
  } cases[] = {
      {GameMode::Event, kMiddle, "This stage is over", "Every league race"},
      {GameMode::Event, kLast, "This event has ended", "Every league race"},
      {GameMode::Challenge, "{}", "This challenge is over", "Every league race"},
      {GameMode::CustomEvent, "{}", "This event is over. The times are being counted", "You have used all"},
  };
  for (const Case& each : cases) {
    auto event = std::make_shared<EventData>();
    ASSERT_TRUE(FromJson(each.event, *event));
    // ShowTimeUp gets neither type nor event below, so the notice has to take both from this race.
    RaceEvent::CreateNewRaceEvent("", each.race, event, 3, false, "");
    Object& box = Object::Instantiate("events/message-box");
    EventMessageBox::ShowTimeUp({});
    player.Step();
    EXPECT_THAT(TestDriver::TextOf("TimeUp/Panel/Text"), testing::StartsWith(each.timeUp));
    EventMessageBox::ShowOutOfTickets({});
    player.Step();
    EXPECT_THAT(TestDriver::TextOf("OutOfTickets/Panel/Text"), testing::StartsWith(each.noTicket));
    // Destroyed at once, so the next round finds only its own box.
    box.DestroyNow();
  }
  // From here on no race is set, and the notice must rely on the type and event passed to it. The
  // same kLast reads "has ended" for an Event but "is over" for a CustomEvent.
  RaceEvent::Clear();
  Object::Instantiate("events/message-box");
  using Type = EventMessageBox::Type;
  for (auto [type, json, says] : {std::tuple(Type::Event, kMiddle, "This stage is over"),
                                  {Type::Event, kLast, "This event has ended"},
                                  {Type::CustomEvent, kLast, "This event is over"}}) {
    EventData event;
    ASSERT_TRUE(FromJson(json, event));
    EventMessageBox::ShowTimeUp({}, type, true, &event);
    player.Step();
    EXPECT_THAT(TestDriver::TextOf("TimeUp/Panel/Text"), testing::StartsWith(says)) << "in a menu";
  }
  DataContext::Current() = {};
}

// The next one is on by then.
TEST_F(Pages, ANoticeHasTheColourOfTheEventThatIsOver) {
  // Hands the colour lookup to the real bank, so that the notice and the expectations below use
  // the same source.
  struct : GameCalls {
    Color FindColor(std::string_view id) override { return UIBank::FindColor(id); }
  } bank;
  DataContext::Current().calls = &bank;
  // The first event ended at time 1 and is violet, the second has its end far ahead and is orange.
  const char* const json =
      R"([{"type":"primary","endTime":1,"uiDefinition":{"common":{"eventIconColor":"EVENT_VIOLET"}}},
      {"type":"primary","endTime":9999999999,"uiDefinition":{"common":{"eventIconColor":"EVENT_ORANGE"}}}])";
  ASSERT_TRUE(FromJson(json, EventService::CurrentEvents));
  Object::Instantiate("events/message-box");
  // The finished event is passed explicitly. Were the colour taken from the event that is running,
  // this notice would be orange.
  EventMessageBox::ShowTimeUp({}, EventMessageBox::Type::Event, true, &EventService::CurrentEvents[0]);
  player.Step();
  auto color = [](const char* notice) { return TestDriver::Find(notice)->Find<Graphic>()->color; };
  EXPECT_EQ(color("TimeUp/Picture/Ground"), UIBank::FindColor("EVENT_VIOLET"));
  // Now the second event is passed, and the colour has to follow the argument again.
  EventMessageBox::ShowEventEnded({}, EventMessageBox::Type::Event, &EventService::CurrentEvents[1]);
  player.Step();
  EXPECT_EQ(color("Ended/Picture/Ground"), UIBank::FindColor("EVENT_ORANGE"));
  EventService::CurrentEvents.clear();
  // The context points to bank, a local of this test, and must not keep that pointer after the
  // test body.
  DataContext::Current() = {};
}

// The plan of an event may change while it is on.
TEST_F(Pages, WhoseStageIsGoneFromTheEventIsInvitedAnew) {
  PlayerData record;
  DataContext::Current().player = &record;
  DataContext::Current().now = [] { return 1000; };
  // The player's record knows event E only with the stage OLD, while the event itself now has just
  // the stage NEW, which is running at 1000.
  ASSERT_TRUE(FromJson(R"([{"id":"E","phases":[{"id":"OLD"}]}])", record.eventStates));
  ASSERT_TRUE(FromJson(R"([{"id":"E","type":"primary","endTime":2000,"uiDefinition":{},
                            "phases":[{"id":"NEW","startTime":1,"endTime":2000}]}])",
                       EventService::CurrentEvents));
  Object::Instantiate("pages/event-info");
  player.Step();
  // The recorded stage can't be found in the event, so the button has to open the info page as it
  // does for a newcomer.
  EventController::OnEventButton(&EventService::CurrentEvents[0]);
  EXPECT_TRUE(PageManager::IsTopmostPageOfId("EVENT_INFO"));
  DataContext::Current() = {};
}

}  // namespace
}  // namespace game
