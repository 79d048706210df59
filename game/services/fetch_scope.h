#pragma once

namespace game {

// In a routine that fetches what others wait for: `ready` is false for as long as it lives. However it ends,
// also with the page that has begun it, nobody waits any longer.
class FetchScope {
 public:
  explicit FetchScope(bool& ready) : ready_(ready) { ready_ = false; }
  ~FetchScope() { ready_ = true; }
  FetchScope(const FetchScope&) = delete;

 private:
  bool& ready_;
};

}  // namespace game
