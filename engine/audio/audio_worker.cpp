/*
 * Calls each job round after round until it returns true. Add touches only added_, and Work moves
 * those jobs to running_ before calling them without the lock, so Add never waits for a job.
 */
#include "engine/audio/audio_worker.h"

#include <chrono>

namespace engine {

void AudioWorker::Add(Job job) {
  std::lock_guard lock(mutex_);
  added_.push_back(std::move(job));
  wake_.notify_one();
}

void AudioWorker::StartThread() {
  thread_ = std::jthread([this](std::stop_token stop) {
    auto hasNews = [this] { return !added_.empty(); };
    while (!stop.stop_requested()) {
      Work();
      std::unique_lock lock(mutex_);
      if (running_.empty()) {
        // With no jobs left it sleeps until Add or a stop request wakes it.
        wake_.wait(lock, stop, hasNews);
      } else {
        wake_.wait_for(lock, stop, std::chrono::milliseconds(40), hasNews);
      }
    }
  });
}

void AudioWorker::Work() {
  {
    std::lock_guard lock(mutex_);
    for (Job& job : added_) running_.push_back(std::move(job));
    added_.clear();
  }
  std::erase_if(running_, [](const Job& job) { return job(); });
}

}  // namespace engine
