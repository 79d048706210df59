/*
 * Sends damaged packets to a chat client over a local connection, then checks that it still reads
 * an intact one. Host and client share the test's thread, so nothing moves on unless serve is
 * called: it takes the host's events, remembers who joined last, and lets the client work.
 */
#include <gtest/gtest.h>

#include <thread>

#include "engine/core/json.h"
#include "engine/math/numbers.h"
#include "engine/net/encoding.h"
#include "engine/net/packet_host.h"
#include "game/social/chat/chat_message.h"
#include "platform/chat/chat_client.h"

using namespace game;
using engine::PacketHost;
using engine::Random;
using platform::ChatEvent;

namespace {

class Reader : public platform::ChatClient::Listener {
 public:
  // A message that cannot be unpacked leaves the last text as it was.
  void OnMessages(const std::string&, const std::vector<std::string>& senders,
                  const std::vector<std::string>& messages) override {
    ASSERT_EQ(senders.size(), messages.size());
    for (const std::string& message : messages)
      if (auto read = ChatHelpers::ByteArrayToMessageWrapper(message)) last = read->TextContent;
  }
  std::string last;
};

// Changes one to three bytes, and cuts about one packet in five, perhaps down to nothing. The
// index counts on Range leaving out its upper bound.
std::string Damaged(std::string packet) {
  for (int changes = Random::Range(1, 4); changes > 0; --changes)
    packet[size_t(Random::Range(0, int(packet.size())))] = char(Random::Range(0, 256));
  if (Random::Range(0, 5) == 0) packet.resize(size_t(Random::Range(0, int(packet.size()))));
  return packet;
}

TEST(ChatClient, ReadsOnAfterTenThousandDamagedPackets) {
  PacketHost host("127.0.0.1", 0, 8);
  Reader reader;
  // Declared after its listener, so it is destroyed while the listener still exists.
  platform::ChatClient client;
  auto connect = [&] {
    client.Connect(reader, [&](const platform::LinkRequest::Opened& opened) {
      opened(std::make_unique<engine::PacketLink>("127.0.0.1", host.port(), "ticket"));
    });
  };
  PacketHost::Peer peer = 0;
  auto serve = [&] {
    // After a reconnection the peer is a new one, and packets must go to it.
    for (auto event = host.Next(); event.kind != PacketHost::Event::Kind::None; event = host.Next())
      if (event.kind == PacketHost::Event::Kind::Joined) peer = event.peer;
    client.Service();
  };

  const std::string hello = engine::ToBase64(ChatHelpers::SerializeMessageWrapper(
      {ChatMessageWrapper::MessageType::Message, "hello", "", "ada", 7}));
  const std::string packet = engine::ToJson(ChatEvent{ChatEvent::Kind::Messages, "12", {"ada"}, {hello}});
  Random::Seed(1);
  for (int i = 0; i < 10'000; ++i) {
    if (!client.InUse()) connect();  // one of them has told it to go
    if (peer != 0) host.Send(peer, Damaged(packet));
    if (i % 100 == 0) std::this_thread::sleep_for(std::chrono::milliseconds(1));
    serve();
  }
  // A lightly damaged packet may already have delivered "hello", which would end the next loop
  // before an intact one was read.
  reader.last.clear();
  // Sent repeatedly, for some five seconds at least before it gives up, as delivery takes time.
  for (int i = 0; reader.last != "hello" && i < 5000; ++i) {
    host.Send(peer, packet);
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
    serve();
  }
  EXPECT_EQ(reader.last, "hello");
}

}  // namespace
