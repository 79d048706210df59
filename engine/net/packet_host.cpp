/*
 * Serves many ENet peers over one socket, without a thread or a lock of its own. Next turns what
 * the library reports into events and gives each peer that connects a fresh number, kept in a map
 * and in the peer's data pointer, so that either leads to the other. Send counts the bytes that
 * wait for each place and hangs up on a peer when one place or all together hold too much; Next
 * tells of that leaving before it asks the library for more.
 */
#include "engine/net/packet_host.h"

#include <netinet/in.h>
#include <sys/socket.h>

#include <algorithm>
#include <map>
#include <numeric>
#include <utility>
#include <vector>

#include "engine/net/packets.h"

namespace engine {

namespace {

// Bytes that wait until they are read. A slow phone lets half a megabyte of old messages wait for minutes.
constexpr size_t kMostWaitingForOne = 2 << 20, kMostWaiting = 50 << 20;

ENetAddress AddressOf(const std::string& name, int port) {
  ENetAddress address{ENET_HOST_ANY, static_cast<uint16_t>(port)};
  if (name != "0.0.0.0" && enet_address_set_host_ip(&address, name.c_str()) != 0)
    throw std::runtime_error(name + " is no IPv4 address");
  return address;
}

}  // namespace

struct PacketHost::Implementation {
  explicit Implementation(const ENetAddress& address, int mostPeers)
      : waiting(static_cast<size_t>(mostPeers)), socket(&address, waiting.size()) {}

  // Must stand before the socket: members end in reverse order, and packets freed with the socket
  // still subtract from these counters. It must keep its size, since each packet holds a pointer
  // to its counter.
  std::vector<size_t> waiting;  // bytes by the peer's place, also of those who are being closed
  PacketSocket socket;          // its end counts down what still waits
  std::map<Peer, ENetPeer*> peers;
  std::vector<Peer> hungUp;  // whose leaving is still to be told
  Peer last = 0;

  ENetPeer* Find(Peer peer) const {
    auto found = peers.find(peer);
    return found == peers.end() ? nullptr : found->second;
  }
  static Peer NumberOf(const ENetPeer* peer) { return reinterpret_cast<Peer>(peer->data); }
  void Forget(ENetPeer* peer) {
    peers.erase(NumberOf(peer));
    peer->data = nullptr;
  }

  size_t& WaitingFor(const ENetPeer* peer) { return waiting[static_cast<size_t>(peer - socket.host->peers)]; }
  // At once: a proper end would wait until he has read everything.
  void HangUp(ENetPeer* peer) {
    // ENet reports no event on this side after enet_peer_disconnect_now, so the leaving is noted
    // here. A peer that Close has already forgotten has the number 0 and gets no Left.
    if (Peer number = NumberOf(peer)) hungUp.push_back(number);
    Forget(peer);
    enet_peer_disconnect_now(peer, 0);
  }
};

PacketHost::PacketHost(const std::string& address, int port, int mostPeers)
    : implementation_(std::make_unique<Implementation>(AddressOf(address, port), mostPeers)) {}

// Everybody hears at once that the server has gone.
PacketHost::~PacketHost() {
  for (const auto& [number, peer] : implementation_->peers) enet_peer_disconnect_now(peer, 0);
}

int PacketHost::port() const {
  ENetAddress bound{};
  if (enet_socket_get_address(socket(), &bound) != 0)
    throw std::runtime_error("the packet socket has no address");
  return bound.port;
}

int PacketHost::socket() const { return implementation_->socket.host->socket; }
// Those hung up on count until Next has told of them, so an owner who goes on while this is above
// 0 misses no Left.
int PacketHost::peers() const {
  return static_cast<int>(implementation_->peers.size() + implementation_->hungUp.size());
}

PacketHost::Event PacketHost::Next() {
  if (std::vector<Peer>& hungUp = implementation_->hungUp; !hungUp.empty()) {
    const Peer number = hungUp.back();
    hungUp.pop_back();
    return {Event::Kind::Left, number, ""};
  }
  ENetEvent event;
  while (enet_host_service(implementation_->socket.host, &event, 0) > 0) {
    if (event.type == ENET_EVENT_TYPE_CONNECT) {
      WatchOver(event.peer);
      Peer number = ++implementation_->last;
      event.peer->data = reinterpret_cast<void*>(number);
      implementation_->peers[number] = event.peer;
      return {Event::Kind::Joined, number, ""};
    }
    // Has to be read before Forget clears it.
    Peer number = Implementation::NumberOf(event.peer);
    if (event.type == ENET_EVENT_TYPE_DISCONNECT) {
      implementation_->Forget(event.peer);
      if (number) return {Event::Kind::Left, number, ""};
      continue;
    }
    std::string packet(reinterpret_cast<const char*>(event.packet->data), event.packet->dataLength);
    enet_packet_destroy(event.packet);
    if (number) return {Event::Kind::Packet, number, std::move(packet)};  // else he was just closed
  }
  return {};
}

void PacketHost::Send(Peer peer, std::string_view packet, Delivery delivery) {
  ENetPeer* known = implementation_->Find(peer);
  if (!known) return;
  const std::vector<size_t>& waiting = implementation_->waiting;
  SendPacket(known, packet, delivery, &implementation_->WaitingFor(known));
  if (implementation_->WaitingFor(known) > kMostWaitingForOne) return implementation_->HangUp(known);
  if (std::accumulate(waiting.begin(), waiting.end(), size_t{0}) <= kMostWaiting) return;
  // The fullest place pays, which need not be the one just sent to: 30 peers with 1.7 MiB each
  // stay below their own limit of 2 MiB, but together they hold 51 MiB and pass the 50.
  const auto fullest = std::ranges::max_element(waiting) - waiting.begin();
  implementation_->HangUp(&implementation_->socket.host->peers[fullest]);
}

void PacketHost::Close(Peer peer, uint32_t reason) {
  ENetPeer* known = implementation_->Find(peer);
  if (!known) return;
  // Later events of this peer now carry the number 0, so Next passes over them. Its place and its
  // counter stay in use until the library has delivered what was sent before.
  implementation_->Forget(known);
  enet_peer_disconnect_later(known, reason);
}

void PacketHost::Flush() { enet_host_flush(implementation_->socket.host); }

}  // namespace engine
