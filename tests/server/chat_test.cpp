/*
 * Tests the team chat over its packet link: who may hear and speak, how a long history arrives,
 * and whether damaged packets disturb anyone. A Talker pairs the web API, which changes team
 * membership and hands out a ticket, with the link opened by that ticket. Ask sends without
 * waiting, while Hear polls for the answer, so a test has to call Hear wherever the order of
 * events matters.
 */
#include <deque>
#include <thread>

#include "engine/math/numbers.h"
#include "engine/net/encoding.h"
#include "engine/net/packet_link.h"
#include "game/data/player/line_ticket.h"
#include "game/data/teams/teams.h"
#include "platform/chat/wire/chat_messages.h"
#include "tests/server/running_server.h"

using platform::ChatEvent;
using platform::ChatRequest;

namespace {

class ServerChat : public RunningServer {
 protected:
  struct Talker {
    explicit Talker(PlayerClient rider) : client(std::move(rider)) {}
    PlayerClient client;
    std::unique_ptr<engine::PacketLink> link;

    void Enter() {
      auto ticket = PlayerClient::Read<game::LineTicket>(client.Get("/api/lines/ticket?for=chat"));
      link = std::make_unique<engine::PacketLink>("127.0.0.1", ticket.port, ticket.ticket);
    }
    void Ask(ChatRequest::Kind kind, int channel, const std::string& text = "") {
      link->Send(engine::ToJson(ChatRequest{kind, std::to_string(channel), 100, engine::ToBase64(text)}));
    }
    // What he hears until that kind of event, and then its messages.
    std::string Hear(ChatEvent::Kind kind) {
      // 5000 rounds with a pause of 1 ms: it waits at least five seconds before it says "nothing".
      for (int i = 0; i < 5000; ++i) {
        std::ranges::move(link->Receive(), std::back_inserter(waiting));
        while (!waiting.empty()) {
          ChatEvent event;
          const bool readable = engine::FromJson(waiting.front(), event);
          waiting.pop_front();
          // Events of other kinds that come before the wanted one are dropped for good, so they
          // must be asked for in the order in which they arrive.
          if (!readable || event.kind != kind) continue;
          std::string heard;
          // Each message ends with a semicolon: "a" and "b" become "a;b;". An event without
          // messages gives an empty string, unlike "closed" and "nothing".
          for (const std::string& message : event.messages)
            heard += engine::FromBase64(message).value() + ";";
          return heard;
        }
        // Looked at after the queue is empty, so packets received before the link closed are still
        // heard.
        if (link->state() == engine::PacketLink::State::Closed) return "closed";
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
      }
      return "nothing";
    }
    // Outlives a call of Hear: what is left behind the found event waits for the next call.
    std::deque<std::string> waiting;  // packets
  };
  // The team's id is also the number of its chat channel.
  int Found(Talker& founder) {
    return founder.client
        .Read<game::TeamsTrack>(founder.client.Post(
            "/api/team/create", R"({"teamName":"Dust","description":"","teamIcon":{"id":"FLAG"}})"))
        .team.value()
        .id;
  }
};

TEST_F(ServerChat, OnlyMembersHearAndSpeakAndALateOneReadsWhatWasSaid) {
  using Kind = ChatRequest::Kind;
  Talker anna(NewPlayer()), bert(NewPlayer());
  const int team = Found(anna);
  anna.Enter();
  bert.Enter();
  bert.Ask(Kind::Subscribe, team);
  EXPECT_EQ(bert.Hear(ChatEvent::Kind::Refused), "");
  anna.Ask(Kind::Subscribe, team);
  // Waits until she is subscribed, so that the message after it can't overtake the subscription.
  anna.Hear(ChatEvent::Kind::Subscribed);
  anna.Ask(Kind::Publish, team, "hello");
  EXPECT_EQ(anna.Hear(ChatEvent::Kind::Messages), "hello;") << "so she sees that it has arrived";

  bert.client.Post("/api/team/join", "{\"teamId\":" + std::to_string(team) + "}");
  bert.Ask(Kind::Subscribe, team);
  EXPECT_EQ(bert.Hear(ChatEvent::Kind::Messages), "hello;");
  bert.Ask(Kind::Publish, team, "hi");
  EXPECT_EQ(anna.Hear(ChatEvent::Kind::Messages), "hi;");

  // Bert gets his own message too. It has to be taken out here, or the Hear after he leaves would
  // find it instead of "closed".
  EXPECT_EQ(bert.Hear(ChatEvent::Kind::Messages), "hi;");
  bert.client.Post("/api/team/leave");
  EXPECT_EQ(bert.Hear(ChatEvent::Kind::Messages), "closed");
  bert.Enter();
  bert.Ask(Kind::Publish, team, "still here");
  EXPECT_EQ(bert.Hear(ChatEvent::Kind::Refused), "");

  EXPECT_EQ(anna.client.Post("/api/gdpr/deleteData", R"({"force":true})").status, 200);
  EXPECT_EQ(anna.Hear(ChatEvent::Kind::Messages), "closed") << "with her data ends her place in the team";
}

// Long messages fill several packets.
TEST_F(ServerChat, AllOfALongHistoryArrives) {
  using Kind = ChatRequest::Kind;
  Talker anna(NewPlayer());
  const int team = Found(anna);
  anna.Enter();
  anna.Ask(Kind::Subscribe, team);
  anna.Hear(ChatEvent::Kind::Subscribed);
  // Five more than are kept, so messages 0 to 4 drop out and the history begins with 5.
  constexpr int kSaid = platform::kLongestChatHistory + 5;
  // Ten characters are left free for the number in front.
  const std::string filling(platform::kLargestChatMessage - 10, '.');
  for (int i = 0; i < kSaid; ++i) {
    anna.Ask(Kind::Publish, team, std::to_string(i) + filling);
    anna.Hear(ChatEvent::Kind::Messages);
  }
  anna.Enter();
  anna.Ask(Kind::Subscribe, team);
  std::string heard;
  // The history comes in several events, so they are joined until the last message has been heard.
  while (!heard.ends_with(std::to_string(kSaid - 1) + filling + ";")) {
    const std::string more = anna.Hear(ChatEvent::Kind::Messages);
    ASSERT_TRUE(more.ends_with(";")) << more;
    heard += more;
  }
  EXPECT_TRUE(heard.starts_with("5.")) << "the first of the last hundred";
  // Counting semicolons counts messages, since the texts hold just digits and dots.
  EXPECT_EQ(std::ranges::count(heard, ';'), platform::kLongestChatHistory);
}

TEST_F(ServerChat, TenThousandDamagedPacketsChangeNothing) {
  using Kind = ChatRequest::Kind;
  Talker anna(NewPlayer()), vandal(NewPlayer());
  const int team = Found(anna);
  vandal.client.Post("/api/team/join", "{\"teamId\":" + std::to_string(team) + "}");
  anna.Enter();
  vandal.Enter();
  // A fixed seed makes the damage the same in each run.
  engine::Random::Seed(1);
  auto damaged = [team](int i) {
    const auto kind = i % 20 ? Kind::Publish : Kind::Subscribe;
    std::string packet = engine::ToJson(
        ChatRequest{kind, std::to_string(team), i, engine::ToBase64(std::string(size_t(i % 90), 'x'))});
    // Range leaves out its upper end, so one to four characters are overwritten, and the index
    // stays inside the packet.
    for (int changes = engine::Random::Range(1, 5); changes > 0; --changes)
      packet[size_t(engine::Random::Range(0, int(packet.size())))] = char(engine::Random::Range(0, 256));
    if (i % 7 == 0) packet.resize(size_t(engine::Random::Range(0, int(packet.size()))));
    return packet;
  };
  for (int i = 0; i < 10'000; ++i) {
    vandal.link->Send(damaged(i));
    if (i % 500 == 0) std::this_thread::sleep_for(std::chrono::milliseconds(20));
  }
  // Sent on the same link after the damage, so hearing it shows that this link and the channel
  // still work.
  vandal.Ask(Kind::Publish, team, "the last");
  anna.Ask(Kind::Subscribe, team);
  std::string heard;
  // Some of the damaged packets may still be readable messages, so others can be heard before the
  // last one.
  while (!heard.ends_with("the last;")) {
    heard = anna.Hear(ChatEvent::Kind::Messages);
    ASSERT_TRUE(heard.ends_with(";")) << heard;
  }
  anna.Ask(Kind::Publish, team, "hello");
  EXPECT_EQ(anna.Hear(ChatEvent::Kind::Messages), "hello;");
}

}  // namespace
