#pragma once

namespace game {

// The way for a lower room to call an upper one. The lower room owns a small interface whose operations do
// nothing, or answer as if there were nobody upstairs:
//
//   struct MenuCalls {
//     virtual ~MenuCalls() = default;
//     virtual void ShowMainPages() {}
//   };
//   Upstairs<MenuCalls>().ShowMainPages();
//
// The upper room implements it, and boot/wiring.cpp connects the two. Tests connect their own.
template <class Calls>
class Connection {
 public:
  // For as long as the connection lives.
  explicit Connection(Calls& calls) : before_(connected_) { connected_ = &calls; }
  ~Connection() { connected_ = before_; }
  Connection(const Connection&) = delete;
  Connection& operator=(const Connection&) = delete;

  static Calls& Current() {
    static Calls nobody;
    return connected_ ? *connected_ : nobody;
  }

 private:
  static inline Calls* connected_ = nullptr;
  Calls* before_;
};

// An implementation that is connected for as long as it lives: `Connected<MenuCalls, MenuAnswers> menu;`
template <class Calls, class Answers>
struct Connected : Answers {
  Connection<Calls> connection{*this};
};

template <class Calls>
Calls& Upstairs() {
  return Connection<Calls>::Current();
}

}  // namespace game
