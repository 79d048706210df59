/*
 * Turns a film file into pictures, each stamped with the second from which it is shown. With a
 * window, Run decodes ahead on its own thread and Take collects what is due; headless, Take calls
 * ReadNext itself. The mutex guards what both sides touch, while file_ and number_ belong to
 * whichever side reads.
 */
#include "engine/video/film_reel.h"

namespace engine {

FilmReel::FilmReel(std::filesystem::path path, bool headless) : path_(std::move(path)), headless_(headless) {
  if (!headless) thread_ = std::jthread([this](const std::stop_token& stop) { Run(stop); });
}

void FilmReel::Run(const std::stop_token& stop) {
  auto hasRoom = [this] { return ready_.size() < kAhead; };
  while (ReadNext()) {
    std::unique_lock lock(mutex_);
    if (!wake_.wait(lock, stop, hasRoom)) return;
  }
}

bool FilmReel::ReadNext() {
  if (!file_) file_ = std::make_unique<FilmFile>(path_);
  bool found = file_->Next(!headless_);
  double from = number_ * file_->PictureSeconds();
  std::unique_lock lock(mutex_);
  if (!found) {
    length_ = from;
    return false;
  }
  ++number_;
  // Dropped once its whole span has passed: at 0.04 seconds a picture, number 10 ends at 0.44 and
  // is skipped if now_ is 0.5.
  if (from + file_->PictureSeconds() < now_ && !headless_) return true;  // too late to be seen
  Picture picture;
  if (!spare_.empty()) {
    picture = std::move(spare_.back());
    spare_.pop_back();
  }
  // Painted without the lock, so that Take needn't wait for the decoding.
  lock.unlock();
  if (headless_) {
    picture.width = file_->Width();
    picture.height = file_->Height();
  } else {
    file_->Paint(picture);
  }
  lock.lock();
  ready_.push_back({from, std::move(picture)});
  return true;
}

bool FilmReel::Take(double seconds, Picture& shown) {
  auto isDue = [&] { return !ready_.empty() && ready_.front().from <= seconds; };
  std::unique_lock lock(mutex_);
  now_ = seconds;
  bool taken = false;
  for (;;) {
    while (isDue()) {
      // The picture shown until now goes to spare_, where ReadNext picks it up to paint over.
      std::swap(shown, ready_.front().picture);
      spare_.push_back(std::move(ready_.front().picture));
      ready_.pop_front();
      taken = true;
    }
    if (!headless_ || !ready_.empty() || length_ >= 0) break;
    lock.unlock();
    ReadNext();
    lock.lock();
  }
  wake_.notify_one();
  return taken;
}

bool FilmReel::Ended(double seconds) {
  std::lock_guard lock(mutex_);
  return length_ >= 0 && ready_.empty() && seconds >= length_;
}

}  // namespace engine
