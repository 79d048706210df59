/*
 * Adds up how long the card has run and shows it as a ring, a countdown and a changing line.
 * VideoMediation polls the card to learn whether it was watched or dismissed.
 */
#include "platform/videos/video_card.h"

#include <algorithm>
#include <cmath>

#include "engine/core/time.h"
#include "engine/input/input.h"

namespace platform {

COMPONENT(VideoCard);

namespace {
constexpr float kLongestFrame = 0.25f;  // seconds; nobody has watched while the game stood still
}

void VideoCard::OnFrame() {
  played_ += std::min(engine::Time::unscaledDelta, kLongestFrame);
  if (engine::Input::BackWentDown()) OnClick_Close();
  Show();
}

void VideoCard::Show() {
  float part = std::min(played_ / seconds, 1.0f);
  ring->fillAmount = 1 - part;
  countdown->text = std::to_string(std::max(1, static_cast<int>(std::ceil(seconds - played_))));
  const std::vector<engine::Object*>& lines = slogans->Children();
  size_t turn = std::min(static_cast<size_t>(part * static_cast<float>(lines.size())), lines.size() - 1);
  for (size_t i = 0; i < lines.size(); ++i) lines[i]->SetActive(i == turn);
}

}  // namespace platform
