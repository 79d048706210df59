#include "engine/net/packet_host.h"

#include <netinet/in.h>
#include <sys/socket.h>

#include <map>

#include "engine/net/packets.h"

namespace engine {

namespace {

ENetAddress AddressOf(const std::string& name, int port) {
  ENetAddress address{ENET_HOST_ANY, static_cast<uint16_t>(port)};
  if (name != "0.0.0.0" && enet_address_set_host_ip(&address, name.c_str()) != 0)
    throw std::runtime_error(name + " is no IPv4 address");
  return address;
}

}  // namespace

struct PacketHost::Implementation {
  explicit Implementation(const ENetAddress& address, int mostPeers)
      : socket(&address, static_cast<size_t>(mostPeers)) {}

  PacketSocket socket;
  std::map<Peer, ENetPeer*> peers;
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
int PacketHost::peers() const { return static_cast<int>(implementation_->peers.size()); }

PacketHost::Event PacketHost::Next() {
  ENetEvent event;
  while (enet_host_service(implementation_->socket.host, &event, 0) > 0) {
    if (event.type == ENET_EVENT_TYPE_CONNECT) {
      WatchOver(event.peer);
      Peer number = ++implementation_->last;
      event.peer->data = reinterpret_cast<void*>(number);
      implementation_->peers[number] = event.peer;
      return {Event::Kind::Joined, number, ""};
    }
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
  if (ENetPeer* known = implementation_->Find(peer)) SendPacket(known, packet, delivery);
}

void PacketHost::Close(Peer peer, uint32_t reason) {
  ENetPeer* known = implementation_->Find(peer);
  if (!known) return;
  implementation_->Forget(known);
  enet_peer_disconnect_later(known, reason);
}

void PacketHost::Flush() { enet_host_flush(implementation_->socket.host); }

}  // namespace engine
