#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "game/backend/requests/request_entry.h"
#include "game/frame_order.h"

namespace game {

// What the player has changed and the server hasn't heard of yet: levels, clothes, a trick, the rewards of a
// board. A page that tells of several changes in one request keeps that request here, and sends it when it
// closes. It goes out by itself before any other POST, so that nothing is paid with money which the server
// doesn't know of, before a reload, and when the game is put away or ends.
//
//   Unsent::Keep("trail", &PlayerDataService::SendSelectedTrailEffect);
class Unsent : public engine::Component {
 public:
  FIELDS(Unsent)
  static constexpr int kOrder = FrameOrder::Unsent;

  // `send` tells what holds when it runs. It replaces what was kept under the same name. Anything else goes
  // out first, so that the server hears of everything in the order in which the player did it.
  static void Keep(std::string_view name, std::function<void()> send);
  static void Send();
  // Sends, and waits until the server has all that was ever sent: for whoever reads the player's state anew.
  // Not for long, and not on a lost line.
  static Wait Delivered();
  static Request LastPost() { return lastPost_; }
  // Whether an answer that was asked for after `post` knows of all that the player has done.
  static bool NothingSince(const Request& post) { return !send_ && lastPost_ == post; }
  static void Forget() { send_ = nullptr; }  // the record that it tells of is gone

  void OnAppPaused(bool paused) override;
  void OnAppQuit() override { Send(); }

 private:
  friend class NetworkManager;
  static inline std::string name_;
  static inline std::function<void()> send_;
  static inline Request lastPost_;       // POSTs arrive one after the other
  static inline bool lineLost_ = false;  // the last request was given up without any answer
};

}  // namespace game
