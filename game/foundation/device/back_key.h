#pragma once

#include <string>
#include <utility>
#include <vector>

#include "engine/core/component.h"
#include "engine/core/only.h"

namespace game {

// A component that closes something when the player presses the back key.
class IAndroidBackButtonListener {
 public:
  virtual ~IAndroidBackButtonListener() = default;
  virtual std::string ListenerName() const = 0;
  virtual void OnBackKeyPressed() = 0;
};

// While one is held, the back key does nothing: for covers that keep fingers from the screen too.
class BackKeyLock {
 public:
  BackKeyLock() = default;
  BackKeyLock(const BackKeyLock&) = delete;
  ~BackKeyLock() { Hold(false); }
  void Hold(bool held) { count_ += int(held) - int(std::exchange(held_, held)); }
  static bool AnyHeld() { return count_ > 0; }

 private:
  static inline int count_ = 0;
  bool held_ = false;
};

// Hands each press of the back key to whoever registered last. Views register while they are shown, so the
// list follows what stands on the screen; it forgets by itself what is destroyed.
class AndroidBackListener : public Only<AndroidBackListener> {
 public:
  FIELDS(AndroidBackListener)
  static void AddListener(IAndroidBackButtonListener* listener);  // keeps its place when it is there already
  static void RemoveListener(IAndroidBackButtonListener* listener);
  static bool IsRegistered(const IAndroidBackButtonListener* listener);

  void OnFrame() override;

 private:
  std::vector<Ref<IAndroidBackButtonListener>> listeners_;
};

}  // namespace game
