/*
 * Watches the player's bike and shows figures about the ride. RideInstruments attaches a recorder
 * to each new bike, reacts to changes of its state, and passes crashes and times on to DebugHud
 * and the race summary. The totals live outside the components, so they outlast a reload of the
 * track. DebugTelemetryView reads the bike by itself in every frame; the mentor labels and the
 * tick number run independently of the rest.
 */
#include "game/devtools/race/ride_instruments.h"

#include <algorithm>
#include <cstdio>

#include "engine/core/object.h"
#include "engine/core/preferences.h"
#include "engine/core/scene.h"
#include "engine/core/time.h"
#include "game/data/riders/mentors.h"
#include "game/devtools/race/debug_race_summary_view.h"
#include "game/foundation/boot_state.h"
#include "game/foundation/text/time_utils.h"
#include "game/race/player_session.h"
#include "game/race/results/session_score.h"

namespace game {

COMPONENT(RideInstruments);
COMPONENT(DebugHud);
COMPONENT(DebugTelemetryView);
COMPONENT(UIDebugMentorSecondaryBoost);
COMPONENT(DebugTickNumber);

namespace {

constexpr const char* kShownKey = "DebugInstruments";

// On one track, since the game was started.
struct Runs {
  std::string track;
  int crashes = 0;
  float lastTime = 0, bestTime = 0;
};
// Kept through scene changes until OnCreated meets another track. A time of 0 means that no run
// has been finished yet.
Runs runs;

std::string Words(const char* format, auto... values) {
  char text[80];
  // Text beyond 79 characters is cut off. The values must fit the format, as with printf.
  std::snprintf(text, sizeof text, format, values...);
  return text;
}

}  // namespace

// ---------------------------------------------------------------- the ride

bool RideInstruments::Shown() { return Preferences::GetInt(kShownKey) == 1; }

void RideInstruments::SetShown(bool shown) {
  Preferences::SetInt(kShownKey, shown);
  // The choice is already stored by now, so it also holds when no instruments exist in this scene;
  // OnCreated reads it later.
  if (!instance_) return;
  instance_->instruments->SetActive(shown);
  // SetContent is lost while there is no DebugHud, so the totals are handed over again once the
  // instruments are switched.
  DebugHud::SetContent(runs.crashes, runs.lastTime, runs.bestTime);
}

void RideInstruments::OnCreated() {
  Only::OnCreated();
  instruments->SetActive(Shown());
  summaryButton->SetActive(false);
  // The same track after a reset keeps its totals; another name starts again with no crashes and
  // no times.
  if (std::string track = Scenes::Active().name(); track != runs.track) runs = {track};
}

void RideInstruments::OnFrame() {
  Bike* bike = PlayerSession::Bike();
  if (!bike) return;
  // A new bike needs a recorder of its own, and its first frame is also the moment to fill the
  // hud.
  if (bike_ != bike) {
    bike_ = bike;
    bike->raceSummary = DebugRaceSummary::CreateInstance();
    DebugHud::SetContent(runs.crashes, runs.lastTime, runs.bestTime);
  }
  // Only a change of state goes on from here. A bike that stays Killed for 60 frames therefore
  // counts as one crash, not 60.
  if (bike->BikeState() == state_) return;
  state_ = bike->BikeState();
  if (state_ == Bike::State::Killed || state_ == Bike::State::Finished)
    OnRideEnded(state_ == Bike::State::Killed);
}

void RideInstruments::OnRideEnded(bool crashed) {
  if (crashed) {
    ++runs.crashes;
  } else {
    runs.lastTime = SessionScore::GetPlayerFinishTime();
    // The first finish has to be taken as it is, since the minimum with 0 would stay 0. Runs of
    // 62.4, 60.1 and 61.0 seconds give a best of 62.4, 60.1 and 60.1.
    runs.bestTime = runs.bestTime > 0 ? std::min(runs.bestTime, runs.lastTime) : runs.lastTime;
    // The summary must know the time before its button appears, as its label is built from it.
    DebugRaceSummaryView::OnFinishLineCrossed(runs.lastTime);
    summaryButton->SetActive(true);
  }
  DebugHud::SetContent(runs.crashes, runs.lastTime, runs.bestTime);
}

void RideInstruments::ShowRideDebugData() {
  if (bike_) DebugRaceSummaryView::Show(*bike_);
}

// ---------------------------------------------------------------- the instruments

void DebugHud::SetContent(int crashes, float lastTime, float bestTime) {
  if (!instance_) return;
  auto time = [](float seconds) {
    return seconds > 0 ? TimeUtils::GetFormattedSmallTime(seconds) : std::string("N/A");
  };
  instance_->labelCrashes->text = "Crashes: " + std::to_string(crashes);
  instance_->labelLastTime->text = "Previous Run: " + time(lastTime);
  instance_->labelBestTime->text = "Best Run: " + time(bestTime);
}

std::string DebugTelemetryView::WheelStateString(const DebugTelemetryData::WheelState& wheelState) {
  return wheelState.air ? Words("AIR, ALT (%.2f m)", wheelState.altitude) : "GROUNDED";
}

void DebugTelemetryView::ShowBinaryState(float value, Text& label, Color color) {
  // Values up to 0.01 count as off and hide the label. Above that its colour changes with every
  // frame, the given one on even frames and a pale yellow on odd ones.
  const bool on = value > 0.01f;
  label.object().SetActive(on);
  if (on) label.color = Time::frame % 2 == 0 ? color : Color{1, 1, 0.9f, 1};
}

void DebugTelemetryView::OnFrame() {
  const Bike* bike = PlayerSession::Bike();
  if (!bike) return;
  // Taken once, so that the labels fed from it describe the same moment.
  const DebugTelemetryData now = bike->Telemetry();
  labelRevs->text = Words("REVS %.2f", now.revs);
  labelSpeed->text = Words("%.0f KM/H", now.speed);
  labelAltitude->text = Words("ALT %.2f m", bike->Altitude());
  labelFrontWheel->text = "FRONT " + WheelStateString(now.frontWheelState);
  labelRearWheel->text = "REAR " + WheelStateString(now.rearWheelState);
  labelCornerProgress->text = Words("CORNER %.2f", now.cornerProgress);
  labelCornerDriveline->text = Words("DRIVELINE %.2f", now.cornerDriveline);
  labelCornerDrift->text = Words("DRIFT %.2f", now.cornerDrift);
  ShowBinaryState(now.cornerBoostTimer, *labelCornerBoost, boostColor);
  ShowBinaryState(now.cornerPenaltyTimer, *labelCornerPenalty, penaltyColor);
  ShowBinaryState(now.landingBoostTimer, *labelLandingBoost, boostColor);
  ShowBinaryState(now.landingPenaltyTimer, *labelLandingPenalty, penaltyColor);
  ShowBinaryState(now.inScrub, *labelScrub, boostColor);
}

void UIDebugMentorSecondaryBoost::OnCreated() {
  // Hidden at once, because the modifiers are known only after loading, and task_Initialize shows
  // just those that matter.
  for (const Ref<Text>& label : {landingText, startText, scrubText, corneringText, bigAirText})
    label->object().SetActive(false);
  task_Initialize();
}

Routine UIDebugMentorSecondaryBoost::task_Initialize() {
  co_await Until(BootState::AllLoaded);
  const MentorData::SecondaryStats stats = MentorData::GetSecondaryStats();
  auto show = [](Text& label, const char* name, float factor) {
    // A factor of 1 changes nothing, so its label stays hidden; 1.25 for landing reads "LANDING
    // 1.25".
    if (std::abs(factor - 1) < 1e-6f) return;
    label.text = Words("%s %.3g", name, factor);
    label.object().SetActive(true);
  };
  show(*landingText, "LANDING", stats.landing);
  show(*startText, "START", stats.startMiniGameModifier);
  show(*bigAirText, "AIR RESISTANCE", stats.airResistance);
  show(*corneringText, "CORNERING", stats.cornering);
  show(*scrubText, "SCRUB", stats.scrubs);
}

void DebugTickNumber::OnEnabled() {
  text->text = std::to_string(startAmount);
  count_ = 0;
}

void DebugTickNumber::OnFrame() {
  // With 200, 200 and 10 it shows 200, 210 and so on up to 400; 410 reaches the limit and the
  // count stands still. The extra increment in the limit lets the end value itself be shown.
  const int value = startAmount + increment * count_;
  if (value >= startAmount + increment + addAmount) return;
  text->text = std::to_string(value);
  ++count_;
}

}  // namespace game
