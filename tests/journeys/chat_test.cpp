/*
 * Plays journeys through the team chat, from founding a team to losing the connection, with one or
 * two phones on the same server. Where two phones play at once, one script runs beside the other
 * and both hold a Meeting: a side raises the stage when its part is done, and the other waits for
 * that number before it goes on. A team has to be founded before anybody can join it, and the chat
 * opened before anything is said or read. What has been said is checked in the rows on the screen,
 * so a message counts only once it has come back and is shown.
 */
#include <atomic>
#include <chrono>
#include <thread>

#include "engine/core/engine.h"
#include "game/foundation/scenes/scene_loader.h"
#include "game/services/custom_events_service.h"
#include "game/services/teams_service.h"
#include "game/social/chat/chat_instance.h"
#include "game/social/chat/chat_tab_view.h"
#include "game/ui/pages_stack.h"
#include "game/ui/popups/message_box.h"
#include "tests/journeys/journey.h"

namespace journeys {
namespace {

using engine::Scenes;

struct Meeting {
  std::atomic<int> stage = 0;  // how far the two players have got
  // An atomic that isn't lock-free may keep its lock outside the object, where a second process
  // that maps the same memory wouldn't see it.
  static_assert(std::atomic<int>::is_always_lock_free);
};

// For what others do, in their own time: here a minute may pass in a second.
void Await(Player& player, const std::function<bool()>& condition, const std::string& what) {
  // Each try sleeps for a real millisecond, which gives the server and the other phone time on the
  // actual clock, however fast this player's own time runs.
  auto patiently = [&] {
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
    return condition();
  };
  player.WaitUntil(patiently, what, 3000);
}

// A stage that has already been passed counts too: who waits for 1 goes on at once if the meeting
// is at 2. That holds because the tests only ever raise the stage.
void AwaitStage(Player& player, const Meeting& meeting, int stage) {
  Await(
      player, [&] { return meeting.stage >= stage; }, "the other player at stage " + std::to_string(stage));
}

// Needs a player who is in a team. It returns when the loading sign has gone, so callers may write
// or read right away.
void OpenTheChat(Player& player) {
  player.Press("TEAMS");
  player.Settle();
  player.Press("Tabs/Chat");
  Await(
      player, [] { return !Player::Exists("Chat/Loading"); }, "the channel");
}

void FoundTeam(Player& player, const std::string& name) {
  player.AllowVideos();  // and the chat
  player.Press("TEAMS");
  player.Settle();
  player.Press("Sheet/Create");
  player.Type("Content/TeamName", name);
  player.Press("Safe/Save");
  player.Settle();
}

// The row is pressed by the name of its object and not by that of the team, so the search before
// it has to narrow the list down. Each test therefore uses a team name of its own.
void JoinTeam(Player& player, const std::string& name) {
  player.AllowVideos();
  player.Press("TEAMS");
  player.Settle();
  player.Type("Find/Field", name);
  player.Press("Find/Search");
  player.Settle();
  player.Press("TeamList/TeamRow");
  player.Press("Panel/Join");
  player.Settle();
}

// Only sends. Whoever needs the message to have arrived has to follow this with WaitToRead.
void Say(Player& player, const std::string& text) {
  player.Type("Foot/Field", text);
  player.Press("Foot/Send");
}

// Compares the whole text, so a stray space makes a difference. A row whose message part is
// inactive is passed over, whatever text that part still holds. The chat tab has to exist when
// this is called.
bool Reads(const std::string& sender, const std::string& text) {
  for (const ChatMessageItem* row :
       Scenes::FindComponent<ChatTabView>()->object().FindAllInChildren<ChatMessageItem>())
    if (row->message->object().IsActive() && row->message->senderText->text == sender &&
        row->messageText->PlainText() == text)
      return true;
  return false;
}

// A player's own messages stand under "You", on his own screen only. If a matching row is there
// already, the wait ends at once, so it proves nothing new until older rows have gone.
void WaitToRead(Player& player, const std::string& sender, const std::string& text) {
  Await(
      player, [&] { return Reads(sender, text); }, sender + " saying " + text);
}

// Works from any place that GoToTheMap can leave, and ends on the page of the created event, where
// the callers find the button that posts it to the chat.
void HostAnEvent(Player& player) {
  player.GoToTheMap();
  player.Press("Hosted/Plate");
  player.Press("Tabs/Host");
  player.Press("Bikes/Options/Option");
  player.Press("LentBikes/Options/Option");
  player.Press("Foot/Create");
  player.WaitFor("CustomEventCreated/Content");
}

// The stages: at 1 Ben is in the chat, at 2 Ada has greeted, at 3 Ben has answered, at 4 he has
// landed in her event. Ada founds the team before Ben's script starts, because his first act is to
// search for it.
TEST_F(Journey, TwoPlayersTalkAndRaceEachOther) {
  Phone ada(server, Phone::Owner::Seasoned), ben(server, Phone::Owner::Seasoned);
  Shared<Meeting> meeting;
  ada.Play([](Player& player) { FoundTeam(player, "Talkers"); });
  auto beside = ben.PlayBeside([&](Player& player) {
    JoinTeam(player, "Talkers");
    OpenTheChat(player);
    meeting->stage = 1;
    AwaitStage(player, *meeting, 2);
    // The founder is the first member and Ben, who joined later, the second. Ada's script looks up
    // Ben's name at index 1 in the same way.
    const std::string adasName = TeamsService::CurrentTeam()->members.at(0).name;
    // The tag has to appear as it was typed and must not be taken for markup.
    WaitToRead(player, adasName, "<b>hi");
    // Sent with two spaces in front and one behind, and expected without them on both phones. The
    // characters take several bytes each, so trimming must not cut into them.
    Say(player, "  次のレースで会おう ");
    WaitToRead(player, "You", "次のレースで会おう");
    meeting->stage = 3;

    Await(
        player, [] { return Player::Exists("Invitation/Bubble/Join"); }, "an invitation");
    player.Press("Invitation/Bubble/Join");
    player.WaitFor("CustomEventLanding/Content", 40);
    player.Settle();
    EXPECT_EQ(CustomEventsService::CustomEvents.at(0).hostName, adasName);
    EXPECT_EQ(player.Disagreement(), "");
    meeting->stage = 4;
  });
  ada.Play([&](Player& player) {
    AwaitStage(player, *meeting, 1);
    OpenTheChat(player);
    Say(player, "<b>hi");
    WaitToRead(player, "You", "<b>hi");
    meeting->stage = 2;
    AwaitStage(player, *meeting, 3);
    WaitToRead(player, TeamsService::CurrentTeam()->members.at(1).name, "次のレースで会おう");

    player.GoHome();
    HostAnEvent(player);
    player.Press("Code/Chat");
    Await(
        player, [] { return Player::TextOf("Code/Chat/Label") == "Posted"; }, "the team's chat");
    // Keeps Ada in play until Ben has landed; her script would otherwise end while he is still
    // joining her event.
    AwaitStage(player, *meeting, 4);
  });
  // Ben's script holds the meeting by reference, so it has to be over before this scope ends.
  beside.Wait();
}

// Ada has the chat open before Ben joins, so the head has to change from "1/15" to "2/15" under
// her eyes, without the page being opened again.
TEST_F(Journey, WhoJoinsAndSpeaksIsCountedInTheWholeTeamPage) {
  Phone ada(server, Phone::Owner::Seasoned), ben(server, Phone::Owner::Seasoned);
  Shared<Meeting> meeting;
  ada.Play([](Player& player) { FoundTeam(player, "Counted"); });
  auto beside = ben.PlayBeside([&](Player& player) {
    AwaitStage(player, *meeting, 1);
    JoinTeam(player, "Counted");
    OpenTheChat(player);
    Say(player, "hi");
    // Ben stays until Ada has read both counts.
    AwaitStage(player, *meeting, 2);
  });
  ada.Play([&](Player& player) {
    OpenTheChat(player);
    EXPECT_EQ(player.TextOf("Head/Members"), "1/15");
    // Raised only after "1/15" has been read; if Ben could join earlier, that check would depend
    // on who is faster.
    meeting->stage = 1;
    Await(
        player, [] { return TeamsService::CurrentTeam()->members.size() == 2; }, "the new one");
    player.Settle();
    EXPECT_EQ(player.TextOf("Head/Members"), "2/15");
    EXPECT_TRUE(Player::Exists("Chat/Foot/Field")) << "the chat stays open";
    player.Press("Tabs/Team");
    EXPECT_EQ(player.TextOf("Facts/Members/Amount"), "2/15");
    meeting->stage = 2;
  });
  beside.Wait();
}

// First hosts an event without a team, where a tooltip explains why it can't be posted, then
// founds a team and hosts a second one. Both events are in the list by then, which is why two
// posts are awaited.
TEST_F(Journey, AnInvitationNeedsATeamAndArrivesAlthoughItsPageHasBeenClosed) {
  Phone phone(server, Phone::Owner::Seasoned);
  phone.Play([](Player& player) {
    player.AllowVideos();  // and the chat
    HostAnEvent(player);
    player.Press("Code/Chat/WhyNot");
    player.WaitFor("Tooltip/Body");
    player.GoHome();
    FoundTeam(player, "Hasty");
    player.GoHome();
    HostAnEvent(player);
    // The callbacks write into this local by reference, so the wait below has to see both of them
    // before the script goes on.
    int posted = 0;
    for (const CustomEventData& event : CustomEventsService::CustomEvents)
      ChatInstance::SendCustomEventInvite(ToJson(event), [&posted] { ++posted; });
    Await(
        player, [&posted] { return posted == 2; }, "both of his events in the chat");
    player.Press("Code/Chat");
    // Goes back at once, without waiting for the label to say "Posted" as the first test does.
    player.Back();
    player.GoHome();
    OpenTheChat(player);
    Await(
        player, [] { return Player::Exists("Invitation/Bubble/Join"); }, "the invitation");
  });
}

TEST_F(Journey, AChatThatBreaksOffCanBeTakenUpAgain) {
  Phone phone(server, Phone::Owner::Seasoned);
  phone.Play([](Player& player) {
    FoundTeam(player, "Survivors");
    OpenTheChat(player);
    Say(player, "before");
    WaitToRead(player, "You", "before");

    player.server().Restart();  // the first loss makes itself good
    // The loading sign has to be seen first. Without this wait the old row might still be on the
    // screen, and the next line would pass before the connection was lost.
    Await(
        player, [] { return Player::Exists("Chat/Loading"); }, "the loss");
    WaitToRead(player, "You", "before");

    player.LetPass(60);  // in another app
    WaitToRead(player, "You", "before");

    // Puts a question on the screen before the connection goes. The news of the loss must neither
    // replace it nor get lost, but come up once the question has been answered.
    MessageBoxPopup::Ask("Sure?", "", "BUTTON_YES", "BUTTON_NO", {});
    player.server().Stop();
    Await(
        player, [] { return Player::Exists("Lost/Again"); }, "the third loss in a row");
    player.Press("MessageBox/Cancel");  // still the question that he was asked
    player.WaitFor("MessageBox/Ok");
    EXPECT_EQ(player.TextOf("MessageBox/Panel/Title"), "No connection to the chat");

    // Coming back from a pause starts a new attempt, so the button for it disappears at once. The
    // server is still stopped, so the attempt fails and the button returns.
    engine::Engine::Get().SetPaused(true);  // he looks at another app, and it tries again
    engine::Engine::Get().SetPaused(false);
    EXPECT_FALSE(Player::Exists("Lost/Again"));
    Await(
        player, [] { return Player::Exists("Lost/Again"); }, "the next loss");
    // The server has to run again before "Lost/Again" is pressed, or that attempt would fail like
    // the last one.
    player.server().Start();
    player.Press("MessageBox/Ok");
    player.Wait(1);
    // The box from the loss was still open while the next attempt failed. One press has to clear
    // it, with no second box waiting behind.
    EXPECT_FALSE(Player::Exists("MessageBox/Ok")) << "he knows";
    player.Press("Lost/Again");
    WaitToRead(player, "You", "before");
    Say(player, "after");
    WaitToRead(player, "You", "after");
  });
}

TEST_F(Journey, NewMessagesWaitBelowALineForWhoReadsOlderOnes) {
  Phone phone(server, Phone::Owner::Seasoned);
  phone.Play([](Player& player) {
    FoundTeam(player, "Readers");
    OpenTheChat(player);
    auto hear = [&](const std::string& text) {
      ChatController::SendTextMessage(text);  // comes back like anybody's
      player.Settle();
    };
    // Asks whether the marker exists before asking for its text, because it may not be there yet.
    auto marked = [&](const std::string& text) {
      Await(
          player, [&] { return Player::Exists("Talk/Marker") && Player::TextOf("Talk/Marker") == text; },
          text);
    };
    // Twelve rows give the list something to scroll, which the drag below relies on.
    for (int i = 1; i <= 12; ++i) hear(std::to_string(i));
    WaitToRead(player, "You", "12");
    EXPECT_FALSE(player.Exists("Talk/Marker"));

    // Moves the list towards older messages. From here on new ones are counted in the marker
    // instead of being scrolled to, and the divider is placed only when the marker is pressed.
    player.Drag("Talk/Messages", {0, -300});
    player.Wait(1);
    hear("13");
    marked("New messages (1)");
    hear("14");
    marked("New messages (2)");
    EXPECT_FALSE(player.Exists("ChatRow/Divider"));
    player.Press("Talk/Marker");
    player.Settle();
    EXPECT_TRUE(player.Exists("ChatRow/Divider"));
    EXPECT_TRUE(Reads("You", "13"));
    EXPECT_FALSE(player.Exists("Talk/Marker"));
    Say(player, "15");
    WaitToRead(player, "You", "15");
    EXPECT_FALSE(player.Exists("ChatRow/Divider")) << "he has read all";
  });
}

TEST_F(Journey, BothDevicesOfAPlayerHearTheTeam) {
  Phone phone(server, Phone::Owner::Seasoned), tablet(server, Phone::Owner::Beginner);
  Shared<Meeting> meeting;
  phone.Play([](Player& player) { FoundTeam(player, "Doubles"); });
  // The folder goes first because a recursive copy without an overwrite option reports an error
  // for files that exist already. With the phone's files the tablet plays as the same player, so
  // each device shows the other's messages under "You".
  std::filesystem::remove_all(tablet.Folder());
  std::filesystem::copy(phone.Folder(), tablet.Folder(), std::filesystem::copy_options::recursive);
  auto beside = tablet.PlayBeside([&](Player& player) {
    AwaitStage(player, *meeting, 1);
    OpenTheChat(player);
    Say(player, "from the tablet");
    WaitToRead(player, "You", "from the phone");
  });
  phone.Play([&](Player& player) {
    OpenTheChat(player);
    // The phone is listening before the tablet speaks, and answers only after it has read the
    // tablet's message, so both directions are tested live.
    meeting->stage = 1;
    WaitToRead(player, "You", "from the tablet");
    Say(player, "from the phone");
    WaitToRead(player, "You", "from the phone");
  });
  beside.Wait();
}

// Messages that can be read but hold anything, from a broken game or somebody who writes his own.
class Vandal : public platform::ChatClient::Listener {
 public:
  explicit Vandal(engine::Component& host) { client_.Connect(*this, ChatController::Connector(host)); }
  void OnChatConnected() override { client_.Subscribe(ChatController::ChannelOfTeam(), 0); }
  // Has to be called repeatedly: each call drives the client one step further, through the
  // connection and the subscription that follows it, until the channel can be used.
  bool Ready() {
    client_.Service();
    return client_.CanChatInChannel(ChatController::ChannelOfTeam());
  }
  // Publishes on its own client, past the input field and ChatController, so any content and any
  // time can be put into a well-formed wrapper.
  void Say(ChatMessageWrapper::MessageType type, const std::string& content, int64_t time) {
    client_.PublishMessage(ChatController::ChannelOfTeam(),
                           ChatHelpers::SerializeMessageWrapper({type, content, "", "nobody", time}));
    client_.Service();
  }

 private:
  platform::ChatClient client_;
};

TEST_F(Journey, StrangeMessagesLeaveTheChatUsable) {
  Phone phone(server, Phone::Owner::Seasoned);
  phone.Play([](Player& player) {
    using Type = ChatMessageWrapper::MessageType;
    FoundTeam(player, "Targets");
    OpenTheChat(player);
    Vandal vandal(*Scenes::FindComponent<ChatTabView>());
    Await(
        player, [&] { return vandal.Ready(); }, "the vandal's channel");
    const std::string invitation = R"({"code":"ABC234","endTime":99,"parameters":{"levelId":"X"}})";
    // Empty, overlong and unprintable texts, then JSON of the wrong shape, then codes of the wrong
    // type, of great length or with characters that mean something in a URL.
    const std::string contents[] = {
        "",
        std::string(3000, 'W'),
        "\n\r\t\x01\x7f\u202e\u200b\u0301",
        "null",
        "[]",
        R"({"code":7})",
        R"({"code":")" + std::string(9000, '%') + "\"}",
        R"({"code":"\u0000&code=A B+/?#"})",
    };
    // A fixed seed gives the same messages in each run, so a failure can be repeated.
    Random::Seed(1);
    for (int i = 0; i < 400; ++i) {
      // Even rounds send the invitation with one character replaced, odd ones walk through the
      // eight fixed contents. Round 7, for example, sends contents[3], which is "null", as an
      // invitation (7 % 3 is 1) with the time INT64_MAX (7 % 5 is 2).
      std::string content = i % 2 ? contents[i / 2 % std::size(contents)] : invitation;
      if (i % 2 == 0) content[size_t(Random::Range(0, int(content.size())))] = char(Random::Range(32, 127));
      const int64_t times[] = {0, -1, INT64_MAX, INT64_MIN, int64_t{1} << Random::Range(30, 63)};
      vandal.Say(i % 3 ? Type::CustomEventInvite : Type::Message, content, times[i % std::size(times)]);
      if (i % 10 == 0) player.Wait(0.1f);
      // Asked in each round, so that a failure shows up close to the message behind it.
      player.RefuseErrorPopup();
    }
    Say(player, "still here");
    WaitToRead(player, "You", "still here");
    player.Drag("Talk/Messages", {0, 600});
    player.Wait(1);
    player.RefuseErrorPopup();
    player.GoHome();
  });
}

// Ben only waits with the chat open, so the news of the kick has to reach him without his asking
// for anything.
TEST_F(Journey, WhoIsKickedLosesTheChannel) {
  Phone ada(server, Phone::Owner::Seasoned), ben(server, Phone::Owner::Seasoned);
  Shared<Meeting> meeting;
  ada.Play([](Player& player) { FoundTeam(player, "Bouncers"); });
  auto beside = ben.PlayBeside([&](Player& player) {
    JoinTeam(player, "Bouncers");
    OpenTheChat(player);
    meeting->stage = 1;
    Await(
        player, [] { return Player::Exists("MessageBox/Ok"); }, "the news");
    EXPECT_EQ(player.TextOf("MessageBox/Panel/Text"), "You are no longer in this team.");
    player.Press("MessageBox/Ok");
    player.Settle();
    EXPECT_FALSE(TeamsService::IsPlayerInTeam());
    EXPECT_TRUE(player.Exists("Find/Search")) << "he can look for another team";
  });
  ada.Play([&](Player& player) {
    AwaitStage(player, *meeting, 1);
    const auto known = player.Fetch<TeamsTrack>("/api/team");
    // The kick goes straight to the server under Ada's account. It needs the membership's id,
    // which she takes from a fresh answer; index 1 is Ben, who joined after her.
    player.Post("/api/team/kick?membershipId=" + std::to_string(known.team.value().members.at(1).id));
  });
  beside.Wait();
}

}  // namespace
}  // namespace journeys
