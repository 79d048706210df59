#pragma once

#include <enet/enet.h>

#include <stdexcept>
#include <string_view>

#include "engine/net/packet_link.h"

// What both ends of a connection must do alike.
namespace engine {

inline constexpr size_t kPacketChannels =
    2;  // one for each way of delivery, so that neither waits for the other

// A host of the library, with its checksums and limits set. An address of none makes one that only calls.
struct PacketSocket {
  PacketSocket(const ENetAddress* address, size_t peers);
  ~PacketSocket();
  PacketSocket(const PacketSocket&) = delete;

  ENetHost* host;
};

// Adds what it takes to `waiting` until it has arrived or been given up.
void SendPacket(ENetPeer* peer, std::string_view packet, Delivery delivery, size_t* waiting = nullptr);
void WatchOver(ENetPeer* peer);  // how long one that says nothing counts as there

}  // namespace engine
