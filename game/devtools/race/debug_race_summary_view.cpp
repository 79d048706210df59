/*
 * Draws a recorded race as a picture, a column for each frame of the summary, and shows it on an
 * overlay with the race time and the average speed. The finish time has to be handed in through
 * OnFinishLineCrossed before Show reads it; the other figures come from DebugRaceSummary and the
 * bike. Show prepares picture and labels first and opens the overlay last. One colour table serves
 * both the graph and its legend.
 */
#include "game/devtools/race/debug_race_summary_view.h"

#include <cctype>
#include <cmath>
#include <cstdio>

#include "engine/core/time.h"
#include "engine/render/pictures/texture.h"
#include "engine/ui/canvas.h"
#include "engine/ui/ui.h"
#include "game/foundation/text/time_utils.h"

namespace game {

COMPONENT(DebugRaceSummaryView);

namespace {

constexpr Color kBackground{0, 0, 0, 0.25f}, kTopSpeedLine{1, 1, 1, 0.75f};

}  // namespace

void DebugRaceSummaryView::OnCreated() {
  IngameOverlay::OnCreated();
  // A view created while another is held does not take its place in the static methods.
  if (!instance_) instance_ = this;
  legendPrototype->SetActive(false);
}

void DebugRaceSummaryView::CreateLegend() {
  for (const ColorConfig& entry : colorConfiguration) {
    if (entry.state == State::Undefined) continue;
    Object& row = Object::Copy(*legendPrototype, legendContainer.Get());
    row.FindInChildren<Image>(true)->color = entry.color;
    row.FindInChildren<Text>(true)->text = UnpackCamelCase(TextOf(TypeOf<State>(), &entry.state));
    row.SetActive(true);
  }
}

std::string DebugRaceSummaryView::UnpackCamelCase(std::string text) {
  auto large = [&text](size_t at) { return std::isupper(static_cast<unsigned char>(text[at])) != 0; };
  // Runs from back to front, so an inserted space shifts only letters already looked at. The first
  // letter is left out, and capitals in a row stay together: "ABTest" comes back unchanged.
  for (size_t i = text.size(); i-- > 1;)
    if (large(i) && !large(i - 1)) text.insert(i, 1, ' ');
  return text;
}

Color DebugRaceSummaryView::StateToColor(State state) const {
  for (const ColorConfig& entry : colorConfiguration)
    if (entry.state == state) return entry.color;
  return {1, 0, 1, 1};
}

Picture DebugRaceSummaryView::DrawGraph(const DebugRaceSummary& summary, float maxSpeed, int width,
                                        int height) const {
  constexpr float kHeadroom = 1.33f;
  const float top = maxSpeed * kHeadroom;
  // With a maxSpeed of 100 the top is 133: in a picture 101 rows high, speed 100 lies in row 75,
  // and 133 or more in row 100.
  auto row = [&](float speed) { return RoundToInt(Clamp01(speed / top) * static_cast<float>(height - 1)); };
  // Starts out all zero, so a column without a frame stays transparent.
  Picture picture{width, height,
                  std::vector<uint8_t>(4 * static_cast<size_t>(width) * static_cast<size_t>(height))};
  const std::vector<DebugRaceSummary::Frame> frames = summary.GetFrameData(width);
  for (int x = 0; x < std::ssize(frames); ++x) {
    const DebugRaceSummary::Frame& frame = frames[static_cast<size_t>(x)];
    const int bar = row(frame.speed);
    const Color color = StateToColor(frame.state);
    for (int y = 0; y < height; ++y) {
      // The top speed line shows only above the bar. The bar fades in from the background at its
      // foot to the full colour at its tip; one of height 0 takes the full colour, which also
      // avoids dividing by 0.
      Color pixel = y == row(maxSpeed) ? kTopSpeedLine : kBackground;
      if (y <= bar)
        pixel = Lerp(kBackground, color, bar ? static_cast<float>(y) / static_cast<float>(bar) : 1);
      // y counts from the bottom but the rows are stored from the top, so y = 0 lands in the last
      // one.
      uint8_t* to = &picture.pixels[4 * static_cast<size_t>((height - 1 - y) * width + x)];
      for (float part : {pixel.r, pixel.g, pixel.b, pixel.a})
        *to++ = static_cast<uint8_t>(std::lround(255 * part));
    }
  }
  return picture;
}

void DebugRaceSummaryView::CreateTexture(const Bike& bike) {
  // The size can only be read once the layout has run; the canvas scale turns it into pixels. A
  // side that rounds to 0 becomes 1, so the picture is never empty.
  Ui::Layout(object());
  const float scale = object().FindInParents<Canvas>()->Scale();
  const Vec2 size = UiRect::Of(graphImage->object()).Size() * scale;
  graphImage->Show(
      Texture::Make(DrawGraph(*DebugRaceSummary::Instance(), bike.maxSpeed, std::max(RoundToInt(size.x), 1),
                              std::max(RoundToInt(size.y), 1))));
}

void DebugRaceSummaryView::Show(const Bike& bike) {
  const DebugRaceSummary* summary = DebugRaceSummary::Instance();
  if (!instance_ || !summary) return;
  instance_->CreateTexture(bike);
  instance_->raceTimeLabel->text = "RACE TIME: " + TimeUtils::GetFormattedSmallTime(instance_->finishTime_);
  char speed[40];
  std::snprintf(speed, sizeof speed, "AVERAGE SPEED: %.1f KM/H", summary->GetAverageSpeed());
  instance_->averageSpeedLabel->text = speed;
  ActivateOverlay("DEBUG_RACE_SUMMARY");
}

void DebugRaceSummaryView::OnFinishLineCrossed(float seconds) {
  if (instance_) instance_->finishTime_ = seconds;
}

void DebugRaceSummaryView::OnClick_Close() {
  // The overlay opens from the pause menu or after the finish; a time scale of 0 tells that it has
  // to lead back to the pause menu.
  const bool paused = Time::scale == 0;
  paused ? ActivateOverlay("PAUSE_MENU") : CloseAll();
}

}  // namespace game
