/*
 * Plays the lobby over real connections on the local machine. Most tests use the Rooms fixture,
 * where a player's HTTP client fetches a ticket and a Guest opens a line with it, then creates,
 * joins and leaves rooms. Answers reach a Guest through its listener methods while Hears keeps
 * updating its client, so a test sends first and then waits for a condition. The tests with
 * damaged or random packets end by showing that the receiving side still does its work, and they
 * seed Random to repeat the same run.
 */
#include <netinet/in.h>
#include <sys/socket.h>
#include <zlib.h>

#include <thread>

#include "engine/net/packet_host.h"
#include "game/data/player/line_ticket.h"
#include "game/live/bike_stream.h"
#include "game/live/movement_smoother.h"
#include "platform/rooms/room_client.h"
#include "tests/server/running_server.h"

using engine::PacketLink;
using engine::Random;
using platform::RoomClient;

namespace {

// Wounds a packet one to three times: a quarter of the wounds cut it off, a quarter repeat one
// byte up to 299 times, and half overwrite a byte. A cut at place 0 empties the packet, and the
// loop then ends because there is no place left to choose.
void Damage(std::string& bytes) {
  for (int wounds = Random::Range(1, 4); wounds > 0 && !bytes.empty(); --wounds) {
    const auto place = static_cast<size_t>(Random::Range(0, static_cast<int>(bytes.size())));
    switch (Random::Range(0, 4)) {
      case 0:
        bytes.resize(place);
        break;
      case 1:
        bytes.insert(place, static_cast<size_t>(Random::Range(1, 300)), bytes[place]);
        break;
      default:
        bytes[place] = static_cast<char>(Random::Range(0, 256));
    }
  }
}

// A game in the lobby, without the game.
class Guest : public RoomClient::Listener {
 public:
  void Enter(int port, const std::string& ticket) {
    // The link is handed over at once, and the client owns it from then on.
    rooms.Connect([&](const platform::LinkRequest::Opened& opened) {
      opened(std::make_unique<PacketLink>("127.0.0.1", port, ticket));
    });
  }
  // Gives up after 5000 rounds, at least five seconds. The condition is tested after Update, since
  // that is where news comes in. Only this guest is updated meanwhile, so a test that waits for
  // two guests calls this on both.
  bool Hears(const std::function<bool()>& what) {
    for (int i = 0; i < 5000; ++i) {
      rooms.Update();
      if (what()) return true;
      std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    return false;
  }
  // Counts from the guest's beginning, since the list of calls is never emptied.
  bool HearsCalls(size_t count) {
    return Hears([&] { return calls.size() >= count; });
  }
  // Wants the exact number, so it also serves to wait until somebody has left.
  bool Meets(size_t members) {
    return Hears([&] { return rooms.Members().size() == members; });
  }
  bool Fails() {
    // Takes the failure back as it reports it, so that a later attempt is judged by itself.
    return Hears([&] { return std::exchange(failed, false); });
  }

  void OnJoinRoomFailed() override { failed = true; }
  void OnCalled(const platform::RoomCall& call) override { calls.push_back(call.method); }
  // Copies the bytes, as the view is only lent, and keeps just the latest piece.
  void OnStreamed(int, std::string_view bytes) override { streamed = bytes; }

  RoomClient rooms{*this};
  std::vector<std::string> calls;
  std::string streamed;
  bool failed = false;
};

class Rooms : public RunningServer {
 protected:
  game::LineTicket TicketOf(PlayerClient& client) {
    return client.Read<game::LineTicket>(client.Get("/api/lines/ticket?for=rooms"));
  }
  void Enter(Guest& guest, PlayerClient& client) {
    const game::LineTicket ticket = TicketOf(client);
    guest.Enter(ticket.port, ticket.ticket);
    ASSERT_TRUE(guest.Hears([&] { return guest.rooms.Connected(); }));
  }
  // The sign of life after a flood of bad packets: two new players on new lines must still find
  // each other.
  void ExpectThatTwoMeet() {
    Guest first, second;
    PlayerClient anna = NewPlayer(), bert = NewPlayer();
    Enter(first, anna);
    Enter(second, bert);
    first.rooms.CreateRoom("here", 2);
    ASSERT_TRUE(first.Meets(1));
    second.rooms.JoinRandomRoom(2);
    EXPECT_TRUE(second.Meets(2));
  }
};

TEST_F(Rooms, TwoMeetAndHearEachOther) {
  PlayerClient anna = NewPlayer(), bert = NewPlayer(), carl = NewPlayer();
  Guest first, again, second, third;
  Enter(first, anna);
  first.rooms.JoinRandomRoom(2);
  EXPECT_TRUE(first.Fails()) << "there is no room yet";
  first.rooms.CreateRoom("here", 2);
  // Called while the first player is alone. The second hears it after joining, so the room has to
  // keep its calls for latecomers.
  first.rooms.Call("early", {});
  EXPECT_TRUE(first.HearsCalls(1));

  // The same player on a second line. The only room with a free place holds herself, and that one
  // must not be offered.
  Enter(again, anna);
  again.rooms.JoinRandomRoom(2);
  EXPECT_TRUE(again.Fails()) << "a player has met himself";

  Enter(second, bert);
  platform::RoomProperties look;
  look["BID"] = "BIKE";
  // Set before joining, so that the first player finds the bike among the properties of the new
  // member.
  second.rooms.SetProperties(look);
  second.rooms.JoinRandomRoom(2);
  ASSERT_TRUE(second.HearsCalls(1));
  ASSERT_TRUE(first.Meets(2));
  EXPECT_EQ(first.rooms.Members()[1].publicId, bert.Player().publicId);
  EXPECT_EQ(*first.rooms.Members()[1].properties.Find("BID"), "BIKE");
  EXPECT_TRUE(first.rooms.IsMasterClient());
  EXPECT_FALSE(second.rooms.IsMasterClient());
  second.rooms.Stream("vroom");
  EXPECT_TRUE(first.Hears([&] { return first.streamed == "vroom"; }));

  first.rooms.LeaveRoom();
  EXPECT_TRUE(second.Meets(1));
  EXPECT_TRUE(second.rooms.IsMasterClient());
  // One of the two places is free again by now, so only the closing can keep the third player out.
  second.rooms.CloseRoom();
  Enter(third, carl);
  third.rooms.JoinRandomRoom(2);
  EXPECT_TRUE(third.Fails()) << "the room was closed";
}

TEST_F(Rooms, TwoWhoEachWaitInARoomOfTheirOwnMeet) {
  PlayerClient anna = NewPlayer(), bert = NewPlayer(), carl = NewPlayer();
  Guest first, second, third;
  Enter(first, anna);
  Enter(second, bert);
  Enter(third, carl);
  first.rooms.CreateRoom("one", 2);
  second.rooms.CreateRoom("two", 2);
  ASSERT_TRUE(first.Meets(1) && second.Meets(1));
  for (Guest* guest : {&first, &second}) guest->rooms.JoinRandomRoom(2);
  EXPECT_TRUE(first.Meets(2) && second.Meets(2));
  // Both lists have to begin with the same player, which two separate rooms would not give.
  // Exactly one of the two is then the master.
  EXPECT_EQ(first.rooms.Members()[0].publicId, second.rooms.Members()[0].publicId);
  EXPECT_NE(first.rooms.IsMasterClient(), second.rooms.IsMasterClient());
  // The shared room is full with two, so a third player could only get into the one that was left
  // behind.
  third.rooms.JoinRandomRoom(2);
  EXPECT_TRUE(third.Fails()) << "an empty room has stayed";
}

TEST_F(Rooms, ARoomKeepsNoMoreCallsThanFitIntoOneMessage) {
  PlayerClient anna = NewPlayer();
  Guest guest;
  Enter(guest, anna);
  guest.rooms.CreateRoom("here", 2);
  // One call of 10,000 characters has to fit and a second one no longer. What doesn't fit is
  // dropped alone: the small call after it is still kept.
  for (const char* method : {"large", "too much"}) guest.rooms.Call(method, {std::string(10'000, 'x')});
  guest.rooms.Call("small", {});
  ASSERT_TRUE(guest.HearsCalls(2));
  EXPECT_EQ(guest.calls, (std::vector<std::string>{"large", "small"}));
}

TEST_F(Rooms, WhatIsOnItsWayWhenAPlayerLeavesNeverArrives) {
  PlayerClient anna = NewPlayer();
  Guest guest;
  Enter(guest, anna);
  guest.rooms.CreateRoom("old", 2);
  guest.rooms.Call("old", {});
  // Nothing is waited for between these requests, so the old call can still be travelling when the
  // player is already in the new room. Had it come through, it would be the first call heard and
  // the comparison would fail.
  guest.rooms.LeaveRoom();
  guest.rooms.CreateRoom("new", 2);
  guest.rooms.Call("new", {});
  ASSERT_TRUE(guest.HearsCalls(1));
  EXPECT_EQ(guest.calls, std::vector<std::string>{"new"});
}

TEST_F(Rooms, TheServiceSurvivesTenThousandDamagedPackets) {
  Random::Seed(1);
  PlayerClient villain = NewPlayer();
  using Kind = platform::RoomRequest::Kind;
  platform::RoomRequest whole{.kind = Kind::Call, .room = "here", .maxPlayers = 2};
  whole.properties.emplace()["BID"] = "BIKE";
  whole.call.emplace().method = "HandleSetScene";
  std::unique_ptr<PacketLink> link;
  for (int i = 0; i < 10'000; ++i) {
    // A closed line can't be used again, so the next round fetches a new ticket and opens another.
    if (!link || link->state() == PacketLink::State::Closed) {
      const game::LineTicket ticket = TicketOf(villain);
      link = std::make_unique<PacketLink>("127.0.0.1", ticket.port, ticket.ticket);
    }
    // Many still read, with odd values. After one that doesn't the line is closed.
    whole.kind = static_cast<Kind>(Random::Range(0, 8));
    whole.maxPlayers = Random::Range(-3, 5);
    whole.room.assign(static_cast<size_t>(Random::Range(0, 80)), 'r');
    // A third of the packets are stream pieces of 0 to 599 bytes, the others are requests.
    std::string packet = i % 3 == 0 ? platform::WriteStreamPiece(i, std::string(size_t(i % 600), 'x'))
                                    : platform::WriteRoomMessage(whole);
    // Damages 200 of the 10,000 packets. The pause further down then gives the service time to
    // answer or to close the line.
    if (i % 50 == 0) Damage(packet);
    link->Send(packet);
    if (i % 50 == 0) std::this_thread::sleep_for(std::chrono::milliseconds(2));
    link->Receive();
  }
  ExpectThatTwoMeet();
}

// With a right checksum, or the library would look no further.
TEST_F(Rooms, TheServerSurvivesTenThousandOddDatagrams) {
  Random::Seed(2);
  PlayerClient anna = NewPlayer();
  // The ticket is asked only for its port. These datagrams go through a plain socket, past
  // PacketLink, and so reach the server without any connection.
  sockaddr_in address{.sin_family = AF_INET, .sin_port = htons(static_cast<uint16_t>(TicketOf(anna).port))};
  address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
  const int socket = ::socket(AF_INET, SOCK_DGRAM, 0);
  for (int i = 0; i < 10'000; ++i) {
    std::string packet(static_cast<size_t>(Random::Range(8, 200)), '\0');
    for (char& byte : packet) byte = static_cast<char>(Random::Range(0, 256));
    constexpr size_t kChecksum = 4;  // behind the peer's number and the time
    // Half of the packets name peer 0, the others 0xfff. The two bytes are written with the higher
    // one first.
    const auto peer = static_cast<uint16_t>(0x8000 | (i % 2 ? 0xfff : 0));
    packet[0] = static_cast<char>(peer >> 8), packet[1] = static_cast<char>(peer);
    // A packet of just 8 bytes has no place 8. The remainder then leads to place 0, inside the
    // packet.
    packet[8 % packet.size()] = static_cast<char>(Random::Range(0, 13) | (i % 4 ? 0x80 : 0));  // a command
    // The sum covers the whole packet with its own field as zero, so the field is cleared first
    // and filled last. A byte changed after that would make the sum wrong.
    std::memset(&packet[kChecksum], 0, 4);
    const uint32_t sum = htonl(static_cast<uint32_t>(
        crc32(0, reinterpret_cast<const Bytef*>(packet.data()), static_cast<uInt>(packet.size()))));
    std::memcpy(&packet[kChecksum], &sum, 4);
    sendto(socket, packet.data(), packet.size(), 0, reinterpret_cast<sockaddr*>(&address), sizeof address);
    // UDP drops what a full buffer can't take, so the server gets a moment to read.
    if (i % 20 == 0) std::this_thread::sleep_for(std::chrono::milliseconds(1));
  }
  close(socket);
  ExpectThatTwoMeet();
}

// Shows another rider's bike by what it hears.
class Spectator : public Guest {
 public:
  // Pieces that can't be read are passed over. Those that can may still hold odd values after
  // damage, and even then the position must stay finite and the orientation close to unit length.
  // The bike's own time serves as the present, so a packet has no age here.
  void OnStreamed(int, std::string_view bytes) override {
    const auto bike = game::BikeStream::Deserialize(bytes);
    if (!bike) return;
    ++understood;
    smoother_.ReceivePacket(*bike);
    const auto shown = smoother_.Update(0.016f, bike->timestamp);
    ASSERT_TRUE(std::isfinite(shown->physicsPosition.LengthSquared()));
    ASSERT_NEAR(Dot(shown->physicsOrientation, shown->physicsOrientation), 1, 0.01f);
  }
  int understood = 0;

 private:
  game::MovementSmoother smoother_;
};

TEST(RoomClient, AGameSurvivesTenThousandDamagedPackets) {
  Random::Seed(3);
  // Here the test plays the service and the game is the one under fire. Port 0 lets the system
  // choose a free one.
  engine::PacketHost service("127.0.0.1", 0, 4);
  engine::PacketHost::Peer peer = 0;
  Spectator game;
  game.Enter(service.port(), "ticket");
  // Empties the queue of events and remembers the peer of the last one; 0 means that nobody has
  // come yet. The loop below calls it again to keep the host going.
  auto entered = [&] {
    for (auto event = service.Next(); event.kind != engine::PacketHost::Event::Kind::None;
         event = service.Next())
      peer = event.peer;
    return peer != 0;
  };
  ASSERT_TRUE(game.Hears(entered));
  using platform::RoomEvent;
  RoomEvent joined{.kind = RoomEvent::Kind::JoinedRoom, .members = {{1, "Ada", "ada"}, {2, "Bo", "bo"}}};
  joined.call.emplace().arguments = {"1.5"};
  for (int i = 0; i < 10'000; ++i) {
    joined.kind = static_cast<RoomEvent::Kind>(i % 7 ? 3 : Random::Range(0, 10));
    game::BikeSnapshot bike;
    bike.linearVelocity.x = 20;
    std::string packet = i % 2 ? platform::WriteRoomMessage(joined)
                               : platform::WriteStreamPiece(1, game::BikeStream::Serialize(bike, i));
    // Rounds 2 and 3 of every four are damaged, so stream pieces and events suffer alike. That
    // leaves 2500 whole stream pieces, of which the last check wants no more than 1001 understood.
    if (i % 4 > 1) Damage(packet);
    service.Send(peer, packet);
    entered();
    game.rooms.Update();
  }
  EXPECT_TRUE(game.Hears([&] { return entered() && game.understood > 1000; }));
}

}  // namespace
