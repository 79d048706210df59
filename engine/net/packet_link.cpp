/*
 * Keeps one connection in a thread of its own, which alone calls ENet. Callers and thread meet
 * only in a shared block: packets pass through two lists under a mutex, states and numbers through
 * atomics, and an event descriptor wakes the thread. Run looks up the host, connects, sends the
 * greeting and then goes round: send what waits, handle events, note the round trip, sleep. Both
 * sides own the block, so the thread can outlive its link.
 */
#include "engine/net/packet_link.h"

#include <poll.h>
#include <sys/eventfd.h>
#include <unistd.h>

#include <atomic>
#include <mutex>
#include <utility>

#include "engine/core/log.h"
#include "engine/net/packets.h"

namespace engine {

struct PacketLink::Shared {
  struct Outgoing {
    std::string packet;
    Delivery delivery;
  };

  std::string host, greeting;
  int port = 0;

  std::atomic<State> state = State::Connecting;
  std::atomic<uint32_t> closedWith = 0;
  std::atomic<int> roundTrip = 0;
  // lookingUp begins as true, so a link that ends before its thread has got anywhere also detaches
  // it instead of waiting.
  std::atomic<bool> leaving = false, lookingUp = true;

  std::mutex mutex;
  std::vector<Outgoing> outgoing;
  std::vector<std::string> incoming;
  int wake = eventfd(0, EFD_NONBLOCK | EFD_CLOEXEC);

  ~Shared() { close(wake); }
  void Wake() const { eventfd_write(wake, 1); }
  void SendWaiting(ENetPeer* peer) {
    // Takes the whole list and sends it after the lock is gone, so that a caller of Send never
    // waits for the library.
    std::vector<Outgoing> waiting;
    {
      std::scoped_lock lock(mutex);
      waiting.swap(outgoing);
    }
    for (const Outgoing& each : waiting) SendPacket(peer, each.packet, each.delivery);
  }
  void Sleep(ENetHost* enet) const {
    constexpr int kBeat = 20;  // ms, in which the library repeats what was lost
    pollfd ends[] = {{enet->socket, POLLIN, 0}, {wake, POLLIN, 0}};
    poll(ends, 2, kBeat);
    eventfd_t ignored;
    // Sets the counter back to 0, or the next poll would return at once. The descriptor doesn't
    // block, so this also returns when only the time ran out.
    eventfd_read(wake, &ignored);
  }
};

PacketLink::PacketLink(const std::string& host, int port, std::string greeting)
    : shared_(std::make_shared<Shared>()) {
  shared_->host = host;
  shared_->port = port;
  shared_->greeting = std::move(greeting);
  thread_ = std::thread([shared = shared_] {
    try {
      Run(*shared);
    } catch (const std::exception& error) {
      Log::Warning("PacketLink", error.what());
    }
    // Comes after Run on every way out, so closedWith has its final value by the time anybody sees
    // Closed.
    shared->state = State::Closed;
  });
}

PacketLink::~PacketLink() {
  // The flag goes first: a thread woken before it is set could find nothing to do and sleep for
  // another beat.
  shared_->leaving = true;
  shared_->Wake();
  // A name server may take its time. The thread needs nothing of this object and ends by itself.
  if (shared_->lookingUp)
    thread_.detach();
  else
    thread_.join();
}

PacketLink::State PacketLink::state() const { return shared_->state; }
uint32_t PacketLink::closedWith() const { return shared_->closedWith; }
int PacketLink::roundTrip() const { return shared_->roundTrip; }

void PacketLink::Send(std::string_view packet, Delivery delivery) {
  {
    std::scoped_lock lock(shared_->mutex);
    shared_->outgoing.push_back({std::string(packet), delivery});
  }
  shared_->Wake();
}

std::vector<std::string> PacketLink::Receive() {
  std::scoped_lock lock(shared_->mutex);
  return std::exchange(shared_->incoming, {});
}

void PacketLink::Run(Shared& shared) {
  PacketSocket socket(nullptr, 1);
  ENetAddress address{};
  address.port = static_cast<uint16_t>(shared.port);
  if (enet_address_set_host(&address, shared.host.c_str()) != 0)
    throw std::runtime_error("nobody knows the address of " + shared.host);
  shared.lookingUp = false;

  ENetPeer* peer = enet_host_connect(socket.host, &address, kPacketChannels, 0);
  if (!peer) throw std::runtime_error("no connection is free");
  WatchOver(peer);
  while (!shared.leaving) {
    if (shared.state == State::Open) shared.SendWaiting(peer);
    ENetEvent event;
    while (enet_host_service(socket.host, &event, 0) > 0) {
      if (event.type == ENET_EVENT_TYPE_CONNECT) {
        // Goes out before the state turns Open, and SendWaiting is held back until then, so no
        // packet from the list is sent ahead of it.
        SendPacket(peer, shared.greeting, Delivery::Certain);
        shared.state = State::Open;
      } else if (event.type == ENET_EVENT_TYPE_DISCONNECT) {
        shared.closedWith = event.data;
        return;
      } else if (event.type == ENET_EVENT_TYPE_RECEIVE) {
        std::scoped_lock lock(shared.mutex);
        shared.incoming.emplace_back(reinterpret_cast<const char*>(event.packet->data),
                                     event.packet->dataLength);
        enet_packet_destroy(event.packet);
      }
    }
    if (shared.state == State::Open) shared.roundTrip = static_cast<int>(peer->roundTripTime);
    shared.Sleep(socket.host);
  }
  // The last packets leave once, but nobody stays to repeat what gets lost. Before the connection
  // is open the library refuses them.
  shared.SendWaiting(peer);
  enet_host_flush(socket.host);
  enet_peer_disconnect_now(peer, 0);
}

}  // namespace engine
