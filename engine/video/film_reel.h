#pragma once

#include <condition_variable>
#include <deque>
#include <mutex>
#include <thread>

#include "engine/video/film_file.h"

namespace engine {

// Keeps the next few pictures of a film ready, decoded on a thread of its own. Without a window pictures are
// only counted, by whoever asks for them. Inside the room only.
class FilmReel {
 public:
  FilmReel(std::filesystem::path path, bool headless);

  // Puts the newest picture that is due into `shown`; false while the last one still is.
  bool Take(double seconds, Picture& shown);
  bool Ended(double seconds);  // also of a film that can't be read any further

 private:
  struct Due {
    double from;  // seconds
    Picture picture;
  };
  static constexpr size_t kAhead = 4;

  bool ReadNext();  // false at the end
  void Run(const std::stop_token& stop);

  const std::filesystem::path path_;
  const bool headless_;
  std::unique_ptr<FilmFile> file_;  // the thread's
  int number_ = 0;

  std::mutex mutex_;  // for all that follows
  std::condition_variable_any wake_;
  std::deque<Due> ready_;
  std::vector<Picture> spare_;
  double now_ = 0, length_ = -1;  // seconds; the length is known at the end
  std::jthread thread_;           // last, so that it ends first
};

}  // namespace engine
