#include "game/data/data_context.h"
#include "game/data/player/player_data.h"
#include "game/data/races/race_event.h"
#include "game/events/timed/event_controller.h"
#include "game/events/timed/event_message_box.h"
#include "tests/english_texts.h"
#include "tests/pages/pages.h"

namespace game {
namespace {

// Each time in a box that hasn't been open yet.
TEST_F(Pages, ANoticeSaysWhatIsOver) {
  EnglishTexts texts;
  struct Case {
    GameMode race;
    const char *event, *timeUp, *noTicket;
  } cases[] = {
      {GameMode::Event, "{}", "This stage is over", "Every league race"},
      {GameMode::Event, R"({"parameters":{"rewardsPerPosition":true}})", "This event has ended",
       "Every league"},
      {GameMode::Challenge, "{}", "This challenge is over", "Every league race"},
      {GameMode::CustomEvent, "{}", "This event is over. The times are being counted", "You have used all"},
  };
  for (const Case& each : cases) {
    auto event = std::make_shared<EventData>();
    ASSERT_TRUE(FromJson(each.event, *event));
    RaceEvent::CreateNewRaceEvent("", each.race, event, 3, false, "");
    Object& box = Object::Instantiate("events/message-box");
    EventMessageBox::ShowTimeUp({});
    player.Step();
    EXPECT_THAT(TestDriver::TextOf("TimeUp/Panel/Text"), testing::StartsWith(each.timeUp));
    EventMessageBox::ShowOutOfTickets({});
    player.Step();
    EXPECT_THAT(TestDriver::TextOf("OutOfTickets/Panel/Text"), testing::StartsWith(each.noTicket));
    box.DestroyNow();
  }
  RaceEvent::Clear();
  Object::Instantiate("events/message-box");
  using Type = EventMessageBox::Type;
  for (auto [type, says] :
       {std::pair(Type::Event, "This stage is over"), {Type::CustomEvent, "This event is over"}}) {
    EventMessageBox::ShowTimeUp({}, type);
    player.Step();
    EXPECT_THAT(TestDriver::TextOf("TimeUp/Panel/Text"), testing::StartsWith(says)) << "in a menu";
  }
}

// The plan of an event may change while it is on.
TEST_F(Pages, WhoseStageIsGoneFromTheEventIsInvitedAnew) {
  PlayerData record;
  DataContext::Current().player = &record;
  DataContext::Current().now = [] { return 1000; };
  ASSERT_TRUE(FromJson(R"([{"id":"E","phases":[{"id":"OLD"}]}])", record.eventStates));
  ASSERT_TRUE(FromJson(R"([{"id":"E","type":"primary","endTime":2000,"uiDefinition":{},
                            "phases":[{"id":"NEW","startTime":1,"endTime":2000}]}])",
                       EventService::CurrentEvents));
  Object::Instantiate("pages/event-info");
  player.Step();
  EventController::OnEventButton(&EventService::CurrentEvents[0]);
  EXPECT_TRUE(PageManager::IsTopmostPageOfId("EVENT_INFO"));
  DataContext::Current() = {};
}

}  // namespace
}  // namespace game
