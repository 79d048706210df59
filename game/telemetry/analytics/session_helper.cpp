/*
 * Opens, resumes and closes sessions as the app starts, pauses and quits, and tells how many there
 * were and how long the longest was. Starting is a routine, since it may have to wait for the
 * remote variables; another start or an end stops it first. The running session is in
 * currentSession_ and the ended ones are in AnalyticsHelper, so both figures combine the two.
 */
#include "game/telemetry/analytics/session_helper.h"

#include <algorithm>

#include "game/telemetry/analytics/analytics_cache.h"
#include "game/telemetry/analytics/analytics_service.h"
#include "game/telemetry/analytics/skad_network_helper.h"

namespace game {

COMPONENT(SessionHelper);

void SessionHelper::OnAppPaused(bool paused) {
  // Pauses count only after a first StartSession from elsewhere, whose routine sets the flag.
  if (!initialized_) return;
  paused ? EndSession() : StartSession();
}

void SessionHelper::StartSession() {
  if (!instance_) return;
  instance_->start_.Stop();
  // The time is taken before the routine can wait, so waiting doesn't shorten the session.
  instance_->start_ = instance_->task_StartSession(NowMillis());
}

Routine SessionHelper::task_StartSession(int64_t startTime) {
  initialized_ = true;
  if (currentSession_ && currentSession_->Ended()) currentSession_.reset();
  if (!currentSession_ && !AnalyticsHelper::GetSessionDatas().empty()) {
    SessionData last = AnalyticsHelper::GetSessionDatas().back();
    // Measured before the wait, which would otherwise lengthen the break.
    int64_t away = last.TimeSinceEnd();
    co_await Until(AnalyticsService::AreVariablesReady, VARIABLE_TIMEOUT);
    int64_t limit = AnalyticsService::GetVariable<int>("SKAD_MIN_TIME_BETWEEN_SESSIONS");
    // The limit is in seconds: with 300, a break of 299999 ms resumes the session and one of
    // 300000 ms doesn't.
    if (away < limit * 1000) currentSession_ = last;
  }
  if (!currentSession_) currentSession_.emplace();
  // A resumed session that is running through a reload stays the one entry that it is.
  if (currentSession_->Ended() || currentSession_->sessionEndTime == 0) currentSession_->Start(startTime);
}

void SessionHelper::EndSession() {
  if (!instance_) return;
  instance_->start_.Stop();
  // A pause followed by quitting ends the session once, as the second call finds none open.
  if (!OpenSession()) return;
  instance_->currentSession_->End();
  SKAdNetworkHelper::CheckSessions();
}

const SessionData* SessionHelper::OpenSession() {
  bool open = instance_ && instance_->currentSession_ && !instance_->currentSession_->Ended();
  return open ? &*instance_->currentSession_ : nullptr;
}

int SessionHelper::SessionCount() {
  const std::vector<SessionData>& stored = AnalyticsHelper::GetSessionDatas();
  const SessionData* open = OpenSession();
  // A resumed session is already stored under the same start: with 3 stored it keeps the count at
  // 3, while a new one makes it 4.
  bool anotherOne =
      open && std::ranges::count(stored, open->SessionStartTime, &SessionData::SessionStartTime) == 0;
  return static_cast<int>(stored.size()) + anotherOne;
}

int64_t SessionHelper::LongestSessionLength() {
  int64_t longest = OpenSession() ? OpenSession()->SessionLength() : 0;
  for (const SessionData& session : AnalyticsHelper::GetSessionDatas())
    longest = std::max(longest, session.SessionLength());
  return longest;
}

}  // namespace game
