#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>

#include "engine/net/packet_link.h"

namespace engine {

// What the links of many programs lead to. It has no thread: whoever owns it calls Next until nothing is
// left, whenever its socket has something to read, and every few milliseconds while anybody is connected.
class PacketHost {
 public:
  // An IPv4 address of this machine, or 0.0.0.0 for all; port 0 takes any free one. Throws when it can't.
  PacketHost(const std::string& address, int port, int mostPeers);
  ~PacketHost();

  int port() const;
  int socket() const;  // to wait for
  int peers() const;   // connected now

  using Peer = uint64_t;  // never used again for another
  struct Event {
    enum class Kind { None, Joined, Packet, Left };
    Kind kind = Kind::None;
    Peer peer = 0;
    std::string packet;
  };
  Event Next();  // never waits

  // Does nothing for a peer that has left. Whoever lets too much wait unread is hung up on, and Next tells
  // that he has left.
  void Send(Peer peer, std::string_view packet, Delivery delivery = Delivery::Certain);
  // After what was sent before. He gets the reason; no Left comes for him.
  void Close(Peer peer, uint32_t reason);
  void Flush();  // sends now what would otherwise leave with the next call of Next

 private:
  struct Implementation;
  std::unique_ptr<Implementation> implementation_;
};

}  // namespace engine
