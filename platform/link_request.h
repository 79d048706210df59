#pragma once

#include <functional>
#include <memory>
#include <utility>

#include "engine/net/packet_link.h"

namespace platform {

// A client's connection that is still on its way. To get one is the caller's business, since it takes a
// ticket of the game server.
class LinkRequest {
 public:
  using Opened = std::function<void(std::unique_ptr<engine::PacketLink>)>;  // none: it failed
  using Connector = std::function<void(Opened)>;

  // One that comes after Drop, or once this object is gone, is dropped.
  void Begin(const Connector& connector, Opened opened) {
    wanted_ = std::make_shared<int>();
    connector([this, wanted = std::weak_ptr<int>(wanted_),
               opened = std::move(opened)](std::unique_ptr<engine::PacketLink> link) {
      if (wanted.expired()) return;
      Drop();
      opened(std::move(link));
    });
  }
  void Drop() { wanted_.reset(); }
  bool UnderWay() const { return wanted_ != nullptr; }

 private:
  std::shared_ptr<int> wanted_;
};

}  // namespace platform
