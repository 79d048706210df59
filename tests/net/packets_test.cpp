#include <gtest/gtest.h>

#include <chrono>
#include <functional>
#include <thread>

#include "engine/net/packet_host.h"
#include "engine/net/packets.h"

using namespace engine;
using namespace std::chrono_literals;

namespace {

// A host with its peers' packets sent back to them.
class Packets : public testing::Test {
 protected:
  using Kind = PacketHost::Event::Kind;

  bool Until(const std::function<bool()>& reached) {
    for (auto end = std::chrono::steady_clock::now() + 10s; std::chrono::steady_clock::now() < end;
         std::this_thread::sleep_for(1ms)) {
      for (auto event = host.Next(); event.kind != Kind::None; event = host.Next()) {
        if (event.kind == Kind::Joined) guest = event.peer;
        if (event.kind == Kind::Left) left = event.peer;
        if (event.kind == Kind::Packet) host.Send(event.peer, "you said " + event.packet);
      }
      if (reached()) return true;
    }
    return false;
  }

  PacketHost host{"127.0.0.1", 0, 10};
  PacketHost::Peer guest = 0, left = 0;
};

TEST_F(Packets, TheGreetingComesFirstAndAllArrivesInOrder) {
  PacketLink link("127.0.0.1", host.port(), "hello");
  std::string heard, expected = "you said hello;";
  for (int i = 0; i < 50; ++i) {
    std::string text = std::string(i * 100, 'x') + std::to_string(i);  // some larger than a datagram
    link.Send(text);
    expected += "you said " + text + ";";
  }
  EXPECT_TRUE(Until([&] {
    for (const std::string& packet : link.Receive()) heard += packet + ";";
    return heard.size() >= expected.size();
  }));
  EXPECT_EQ(heard, expected);
  EXPECT_EQ(link.state(), PacketLink::State::Open);
}

TEST_F(Packets, BothEndsHearThatTheOtherHasLeft) {
  {
    PacketLink link("127.0.0.1", host.port(), "hello");
    ASSERT_TRUE(Until([&] { return guest != 0; }));
  }
  EXPECT_TRUE(Until([&] { return left == guest; }));

  PacketLink link("127.0.0.1", host.port(), "hello again");
  ASSERT_TRUE(Until([&] { return guest != left; }));
  host.Close(guest, 7);
  EXPECT_TRUE(Until([&] { return link.state() == PacketLink::State::Closed; }));
  EXPECT_EQ(link.closedWith(), 7u);
  link.Send("nobody hears this");
}

TEST_F(Packets, CallsThatAreNeverCompletedKeepOnlyTheirOwnAddressOut) {
  ENetAddress own{}, called{.port = static_cast<uint16_t>(host.port())};
  enet_address_set_host_ip(&own, "127.0.0.9");
  enet_address_set_host_ip(&called, "127.0.0.1");
  PacketSocket flood(&own, 50);
  for (int i = 0; i < 50; ++i) enet_host_connect(flood.host, &called, kPacketChannels, 0);
  enet_host_flush(flood.host);
  PacketLink link("127.0.0.1", host.port(), "hello");
  EXPECT_TRUE(Until([&] { return !link.Receive().empty(); }));
}

TEST(PacketsThatWait, AreLimitedForOneAndForAll) {
  using Kind = PacketHost::Event::Kind;
  constexpr int kSilent = 30;
  const std::string packet(32 << 10, 'x');
  PacketHost host("127.0.0.1", 0, 200);
  ENetAddress called{.port = static_cast<uint16_t>(host.port())};
  enet_address_set_host_ip(&called, "127.0.0.1");
  PacketSocket caller(nullptr, kSilent);  // looked after until all are connected, then never again
  for (int i = 0; i < kSilent; ++i) enet_host_connect(caller.host, &called, kPacketChannels, 0);
  std::vector<PacketHost::Peer> silent;
  for (ENetEvent ignored; silent.size() < kSilent;) {
    enet_host_service(caller.host, &ignored, 1);
    if (auto event = host.Next(); event.kind == Kind::Joined) silent.push_back(event.peer);
  }
  auto send = [&](PacketHost::Peer peer, int bytes) {
    for (; bytes > 0; bytes -= int(packet.size())) host.Send(peer, packet);
  };
  for (PacketHost::Peer peer : silent) send(peer, 600 << 10);
  EXPECT_EQ(host.Next().kind, Kind::None) << "a slow phone may fetch a long history";

  send(silent[0], 2 << 20);
  const auto first = host.Next();
  EXPECT_EQ(first.kind, Kind::Left);
  EXPECT_EQ(first.peer, silent[0]);
  EXPECT_EQ(host.Next().kind, Kind::None);

  host.Close(silent[1], 0);  // what waits for him counts until he has gone
  for (int i = 2; i < kSilent; ++i) send(silent[size_t(i)], 1300 << 10);
  const auto second = host.Next();
  EXPECT_EQ(second.kind, Kind::Left) << "together they have 53 MB";
  EXPECT_GE(host.peers(), kSilent - 4);
}

TEST_F(Packets, ALinkToNobodyEndsAndHoldsUpNothing) {
  int port = PacketHost("127.0.0.1", 0, 1).port();
  auto begin = std::chrono::steady_clock::now();
  { PacketLink unanswered("127.0.0.1", port, "hello"); }
  { PacketLink unknown("no-such-host.invalid", port, "hello"); }
  EXPECT_LT(std::chrono::steady_clock::now() - begin, 2s);
  PacketLink unknown("no-such-host.invalid", port, "hello");
  EXPECT_TRUE(Until([&] { return unknown.state() == PacketLink::State::Closed; }));
}

}  // namespace
