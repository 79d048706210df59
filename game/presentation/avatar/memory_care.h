#pragma once

namespace game {

// Gives back the memory that a scene's riders and bikes have left behind, at moments when nobody notices.
class MemoryCare {
 public:
  bool newcomers = false;  // somebody has been dressed from top to toe since the last time

  // Each frame, before parts are loaded and after they are put on. `idle`: no parts are on their way.
  void BeforeStreaming(bool idle);
  void AfterStreaming(bool idle);

 private:
  bool tidyingDue_ = false;
};

}  // namespace game
