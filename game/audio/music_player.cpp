/*
 * Plays songs one after another from a shuffled list of indexes into audioClips. Play builds the
 * list, and OnLateFrame starts the next song when the last has ended and the delay is over.
 * Everything waits for task_Initialize to make the source.
 */
#include "game/audio/music_player.h"

#include "engine/core/object.h"
#include "engine/core/time.h"
#include "game/audio/audio_system.h"
#include "game/data/find.h"
#include "game/foundation/boot_state.h"

namespace game {

COMPONENT(MusicPlayer);

Routine MusicPlayer::task_Initialize() {
  co_await Until([] { return AudioSystem::Initialized() && BootState::allLoaded; });
  source_ = &AudioSystem::CreateSource(object(), mixerGroup, true, "BGM");
  source_->ignoreEffects = true;
}

void MusicPlayer::Play() {
  if (!Initialized() || instance_->audioClips.empty()) return;
  std::vector<size_t>& order = instance_->shuffledList_;
  if (order.empty()) {
    for (size_t song = 1; song < instance_->audioClips.size(); ++song) order.push_back(song);
    Algorithms::Shuffle(order);
    // The first clip is left out of the shuffle and put in front: four clips may give 0, 2, 3, 1.
    order.insert(order.begin(), 0);
  }
  instance_->songIndex_ = 0;
  instance_->PlayNextSong();
}

void MusicPlayer::PlayNextSong() {
  size_t song = shuffledList_[songIndex_];
  source_->clip = audioClips[song];
  source_->volume = 1;
  source_->Play();
  isPlaying_ = true;
  if (++songIndex_ < shuffledList_.size()) return;
  Algorithms::Shuffle(shuffledList_);
  // Keeps the song just started from coming next: after song 2, a new order 2, 0, 3, 1 becomes 1,
  // 0, 3, 2. A single song simply repeats.
  if (shuffledList_.front() == song) std::swap(shuffledList_.front(), shuffledList_.back());
  songIndex_ = 0;
}

void MusicPlayer::OnLateFrame() {
  if (!isPlaying_ || pauses_ > 0 || source_->IsPlaying()) return;
  waitTimer_ += Time::delta;
  if (waitTimer_ < delayBetweenSongs) return;
  PlayNextSong();
  waitTimer_ = 0;
}

void MusicPlayer::Stop() {
  if (!Initialized()) return;
  instance_->source_->Stop();
  instance_->isPlaying_ = false;
  // Empty, so that the next Play opens with the first clip again. isPlaying_ must be false by now,
  // or OnLateFrame would read from the empty list.
  instance_->shuffledList_.clear();
}

void MusicPlayer::Pause() {
  if (instance_) instance_->SetPaused(true);
}

void MusicPlayer::Resume() {
  if (instance_) instance_->SetPaused(false);
}

void MusicPlayer::SetPaused(bool paused) {
  // An ad during a jingle counts 1, 2, 1, 0, and the music returns at 0. A resume too many is
  // ignored.
  pauses_ = std::max(pauses_ + (paused ? 1 : -1), 0);
  if (!source_) return;
  if (pauses_ > 0) {
    source_->Pause();
  } else {
    source_->Resume();
  }
}

}  // namespace game
