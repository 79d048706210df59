#pragma once

#include <condition_variable>
#include <functional>
#include <mutex>
#include <thread>
#include <vector>

namespace engine {

// Decodes beside the frames, so that no frame waits for a sound and no song for a long frame.
class AudioWorker {
 public:
  using Job = std::function<bool()>;  // is called about 25 times a second until it returns true

  void Add(Job job);
  void StartThread();
  void Work();  // one round, for an owner that starts no thread

 private:
  std::vector<Job> running_;
  std::mutex mutex_;
  std::vector<Job> added_;
  std::condition_variable_any wake_;
  std::jthread thread_;  // last, so that it ends first
};

}  // namespace engine
