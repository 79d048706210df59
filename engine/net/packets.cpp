#include "engine/net/packets.h"

namespace engine {

namespace {

// Bytes from one peer that nobody has fetched yet, or that come after a lost one. A host has hundreds of
// peers, who send it a few kilobytes at a time.
constexpr size_t kMostWaiting = 1 << 20, kMostWaitingAtHost = 100 << 10;
// One address may take one place in five, also with calls that it never completes: each of those holds its
// place for half a minute.
constexpr size_t kAddressesToFillIt = 5;

// The library keeps a packet in several pieces: a flood of tiny ones takes more than their bytes.
size_t MemoryOf(const ENetPacket* packet) {
  constexpr size_t kPieces = 256;
  return packet->dataLength + kPieces;
}

void StartLibrary() {
  static const int result = enet_initialize();  // on Linux there is nothing to give back
  if (result != 0) throw std::runtime_error("the packet library does not start");
}

}  // namespace

PacketSocket::PacketSocket(const ENetAddress* address, size_t peers) {
  StartLibrary();
  host = enet_host_create(address, peers, kPacketChannels, 0, 0);
  if (!host) throw std::runtime_error("there is no free socket for packets");
  host->checksum = enet_crc32;
  host->maximumPacketSize = PacketLink::kLargestPacket;
  host->maximumWaitingData = address ? kMostWaitingAtHost : kMostWaiting;
  if (address) host->duplicatePeers = std::max<size_t>(peers / kAddressesToFillIt, 1);
}

PacketSocket::~PacketSocket() { enet_host_destroy(host); }

void SendPacket(ENetPeer* peer, std::string_view packet, Delivery delivery, size_t* waiting) {
  const bool certain = delivery == Delivery::Certain;
  ENetPacket* copy =
      enet_packet_create(packet.data(), packet.size(),
                         certain ? ENET_PACKET_FLAG_RELIABLE : ENET_PACKET_FLAG_UNRELIABLE_FRAGMENT);
  if (!copy) return;
  if (waiting) {
    *waiting += MemoryOf(copy);
    copy->userData = waiting;
    copy->freeCallback = [](ENetPacket* freed) { *static_cast<size_t*>(freed->userData) -= MemoryOf(freed); };
  }
  if (enet_peer_send(peer, certain ? 0 : 1, copy) != 0) enet_packet_destroy(copy);
}

void WatchOver(ENetPeer* peer) {
  constexpr uint32_t kTries = 8, kAtLeast = 3000, kAtMost = 8000;  // ms
  enet_peer_timeout(peer, kTries, kAtLeast, kAtMost);
}

}  // namespace engine
