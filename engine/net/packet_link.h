#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <thread>
#include <vector>

namespace engine {

enum class Delivery {
  Certain,  // arrives, in the order in which it was sent
  Hasty,    // may be lost, and is dropped when a later one has overtaken it: for what is soon out of date
};

// A connection that stays open, for small messages in both directions. Its own thread keeps it alive while a
// scene loads, and no call here ever waits for the network.
class PacketLink {
 public:
  static constexpr size_t kLargestPacket = 64 << 10;  // bytes; a larger one ends the connection

  enum class State { Connecting, Open, Closed };

  // Begins to connect. `greeting` is the first packet that the other side gets.
  PacketLink(const std::string& host, int port, std::string greeting);
  ~PacketLink();  // says goodbye
  PacketLink(const PacketLink&) = delete;

  State state() const;
  // Once closed: the number with which the other side has closed it, or 0 when it has just vanished.
  uint32_t closedWith() const;
  int roundTrip() const;  // ms, on average; 0 before it is open

  void Send(std::string_view packet, Delivery delivery = Delivery::Certain);
  std::vector<std::string> Receive();  // what has come since the last call, also after the end

 private:
  struct Shared;
  static void Run(Shared& shared);

  std::shared_ptr<Shared> shared_;
  std::thread thread_;
};

}  // namespace engine
