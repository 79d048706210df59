/*
 * Drives the server's lines with real packet links. A client fetches a ticket over HTTP, opens a
 * link with it and talks to the Parlour, a service made for these tests that passes each remark on
 * to the lines it knows. Hear then waits for an answer or for the code with which the link was
 * closed: 1 for a ticket that isn't accepted, 2 when the server ends the line, 3 when the service
 * throws.
 */
#include <gmock/gmock.h>

#include <thread>

#include "engine/net/packet_link.h"
#include "server/lines/lines.h"
#include "tests/server/running_server.h"

using engine::PacketLink;

namespace {

// Tells everybody on the line who has said what.
class Parlour : public server::Subject, public server::LineService {
 public:
  // Must be the name that Enter asks a ticket for.
  std::string_view LineName() const override { return "parlour"; }
  void Entered(server::Request&, server::Line line, const server::Guest&) override { lines_.insert(line); }
  void Left(const server::Request&, server::Line line, const server::Guest&) override { lines_.erase(line); }
  void Received(server::Request& request, server::Line line, const server::Guest& guest,
                std::string_view packet) override {
    // Thrown before anything is sent, so the others on the line hear nothing of it.
    if (packet == "nonsense") throw std::runtime_error("a word that nobody understands");
    // Answers the asker alone, which lets a test see whether Left has been called.
    if (packet == "how many?") return request.lines->Send(line, std::to_string(lines_.size()));
    if (packet == "throw me out") return request.lines->Close(request, guest.playerId, LineName());
    for (server::Line each : lines_)
      request.lines->Send(each, guest.publicId + (each == line ? " (you): " : ": ") + std::string(packet));
  }

 private:
  std::set<server::Line> lines_;
};
SUBJECT(Parlour);

class ServerLines : public RunningServer {
 protected:
  std::unique_ptr<PacketLink> Enter(PlayerClient& client) {
    auto ticket = client.Read<game::LineTicket>(client.Get("/api/lines/ticket?for=parlour"));
    // Kept so that a test can try the same ticket a second time.
    lastTicket = ticket;
    return std::make_unique<PacketLink>("127.0.0.1", ticket.port, ticket.ticket);
  }
  // Asks about every millisecond, for five seconds or a little more. Packets come before the
  // state, so a last word is heard even if the link has closed since. Only the first packet of a
  // batch is returned and the rest are dropped.
  static std::string Hear(PacketLink& link) {
    for (int i = 0; i < 5000; ++i) {
      std::vector<std::string> packets = link.Receive();
      if (!packets.empty()) return packets.front();
      if (link.state() == PacketLink::State::Closed)
        return "closed with " + std::to_string(link.closedWith());
      std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    return "nothing";
  }
  game::LineTicket lastTicket;
};

TEST_F(ServerLines, ATicketLetsItsPlayerInOnce) {
  PlayerClient anna = NewPlayer(), bert = NewPlayer();
  std::string annasId = anna.Player().publicId;
  auto annas = Enter(anna);
  annas->Send("hello");
  // Waiting for her own echo makes sure that Anna is in before Bert speaks.
  EXPECT_EQ(Hear(*annas), annasId + " (you): hello");

  auto berts = Enter(bert);
  berts->Send("hi");
  EXPECT_EQ(Hear(*annas), bert.Player().publicId + ": hi");

  // Bert entered last, so this is his ticket, already used.
  PacketLink again("127.0.0.1", lastTicket.port, lastTicket.ticket),
      forged("127.0.0.1", lastTicket.port, "let me in");
  EXPECT_EQ(Hear(again), "closed with 1");
  EXPECT_EQ(Hear(forged), "closed with 1");
}

TEST_F(ServerLines, NobodyHoldsMoreThanAHandful) {
  PlayerClient anna = NewPlayer(), bert = NewPlayer();
  auto berts = Enter(bert);
  std::vector<std::unique_ptr<PacketLink>> annas;
  for (int i = 0; i < 7; ++i) {
    annas.push_back(Enter(anna));
    annas.back()->Send("hello");
    // Each line is heard before the next one opens, so they enter in a known order.
    EXPECT_THAT(Hear(*annas.back()), testing::EndsWith("hello"));
  }
  // The first line also hears the greetings of the later ones, which have to be read away before
  // its end shows.
  std::string last;
  while (!last.starts_with("closed")) last = Hear(*annas[0]);
  EXPECT_EQ(last, "closed with 2");
  EXPECT_EQ(annas[1]->state(), PacketLink::State::Open);
  berts->Send("hi");
  // Bert's line has outlived the crowd: the first thing he hears is one of Anna's greetings.
  EXPECT_THAT(Hear(*berts), testing::HasSubstr("hello"));
}

TEST_F(ServerLines, WhoIsNotUnderstoodOrNotWelcomeLeavesAndTheOthersStay) {
  PlayerClient anna = NewPlayer(), bert = NewPlayer();
  auto annas = Enter(anna), berts = Enter(bert);
  berts->Send("nonsense");
  EXPECT_EQ(Hear(*berts), "closed with 3");
  annas->Send("how many?");
  EXPECT_EQ(Hear(*annas), "1") << "the parlour has heard that he left";
  // The closed link is replaced by a new one, with a fresh ticket.
  berts = Enter(bert);
  berts->Send("throw me out");
  EXPECT_EQ(Hear(*berts), "closed with 2");
  annas->Send("anybody here?");
  EXPECT_EQ(Hear(*annas), anna.Player().publicId + " (you): anybody here?");
}

}  // namespace
