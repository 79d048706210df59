/*
 * Sends a fixed set of streaks outwards again and again, the stronger the faster the bike goes.
 * One shared strength_ follows the speed smoothly and drops to zero outside the race. Each line
 * keeps its own way, from which its direction, distance and opacity are worked out anew in each
 * visible frame.
 */
#include "game/race/hud/speed_lines.h"

#include "engine/core/time.h"
#include "engine/math/numbers.h"
#include "game/race/game_session.h"
#include "game/race/player_session.h"

namespace game {

COMPONENT(SpeedLines);

namespace {

constexpr float kFlightTime = 0.28f, kFadeTime = 0.3f;  // seconds
constexpr float kOpacity = 0.5f;
constexpr float kInner = 0.36f, kOuter = 0.7f;  // shares of the screen from its middle

}  // namespace

void SpeedLines::OnStarted() {
  for (int i = 0; i < count; ++i) {
    Object& line = Object::Instantiate(prototype, &object());
    line.SetActive(false);
    lines_.push_back({line.Find<Image>(), static_cast<float>(i) * (7 + 1 / static_cast<float>(count))});
  }
}

void SpeedLines::OnFrame() {
  const Bike* bike = PlayerSession::Bike();
  bool racing = bike && !bike->IsDead() && GameSession::SessionState() == GameSession::State::Race;
  // With the default speeds, 100 km/h gives half strength.
  float wanted = racing ? InverseLerp(fromSpeed, fullSpeed, bike->Speed()) : 0;
  strength_ = MoveTowards(strength_, wanted, Time::delta / kFadeTime);
  for (Line& line : lines_) {
    line.image->object().SetActive(strength_ > 0);
    if (strength_ > 0) Move(line);
  }
}

void SpeedLines::Move(Line& line) {
  constexpr float kGoldenAngle = 137.5f;  // degrees: never the same direction twice in a row
  line.way += Time::delta / kFlightTime;
  float flight = std::floor(line.way), part = line.way - flight;
  float angle = flight * kGoldenAngle * kRadians;
  // Scaling by the width and height turns the circle into an ellipse that fits the screen. The
  // line is therefore rotated by the scaled vector, not by the angle itself.
  Vec2 outwards = Vec2{std::cos(angle), std::sin(angle)} * UiRect::Of(object()).Size();
  line.image->rect().shift = outwards * Lerp(kInner, kOuter, part);
  line.image->object().SetLocalRotation(Quat::Euler(0, 0, std::atan2(outwards.y, outwards.x) / kRadians));
  // Fades in over the first quarter of the flight.
  line.image->color.a = kOpacity * strength_ * Clamp01(part * 4);
}

}  // namespace game
