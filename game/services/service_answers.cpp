/*
 * Hands what the answers of other requests bring along to the services that keep it: teams,
 * events, challenges, achievements and the season.
 */
#include "game/services/service_answers.h"

#include "game/data/races/ghosts.h"
#include "game/data/races/race_event.h"
#include "game/services/achievements_service.h"
#include "game/services/challenge_service.h"
#include "game/services/event_service.h"
#include "game/services/season_service.h"
#include "game/services/teams_service.h"

namespace game {

void ServiceAnswers::RaceAnswered(const SendGhostDataResponse& answer) {
  // Called without progress as well, with null, so the teams service hears of each answered race.
  TeamsService::Hook_GhostDataResponse(answer.teamsChallengesProgress ? &*answer.teamsChallengesProgress
                                                                      : nullptr);
  EventService::ClearTicketsProgress();
  // The progress is filed under the mode of the current race event, so without one it is dropped.
  if (answer.challengeProgress && RaceEvent::Current())
    ChallengeService::UpdateChallengeProgress(RaceEvent::Current()->GameModeParam, *answer.challengeProgress);
}

void ServiceAnswers::TicketsGained(const TicketsProgress& progress) {
  EventService::AddTicketsProgress(progress);
}

void ServiceAnswers::UpdateAchievementTracking(const AchievementTrack& state) {
  AchievementsService::Track(state);
}

// The season service ignores the state while a claim is unanswered.
void ServiceAnswers::UpdateSeasonTracking(const SeasonTrack& state) { SeasonService::Track(state); }

}  // namespace game
