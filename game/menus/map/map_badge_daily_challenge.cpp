/*
 * Fills the badge of the daily challenge in one of three states: locked, running or ended.
 * SetContent works out the state and lays out the icon, lock, hint and timer by it. OnFrame looks
 * the challenge up by its stored id and fills the badge once more when it stops being available.
 */
#include "game/menus/map/map_badge_daily_challenge.h"

#include "game/data/data_constants.h"
#include "game/data/data_context.h"
#include "game/data/tables.h"
#include "game/foundation/flags.h"
#include "game/foundation/text/localization_helper.h"
#include "game/services/challenge_service.h"
#include "game/ui/ui_bank.h"

namespace game {

COMPONENT(MapBadgeDailyChallenge);

int MapBadgeDailyChallenge::UnlockScore() {
  const ReputationTrackItemData* item =
      DataContext::Current().tables->reputationTrack->FindItemOfType(KEY_TYPE_UNLOCK_DAILY);
  // The fallback applies when the reputation track has no item of this type.
  return item ? item->score : BACKUP_UNLOCK_POINTS;
}

void MapBadgeDailyChallenge::SetContent(const ChallengeData& challengeData) {
  challengeId_ = challengeData.id;
  locked_ = !ChallengeService::DailyChallengesUnlocked();
  // A locked badge doesn't count as ended, even if its challenge is over.
  isEnded_ = !locked_ && !challengeData.Available();

  const Color color = UIBank::FindColor("DAILY_CHALLENGE");
  frame->color = color;
  icon->sprite = UIBank::FindSprite("MAP_ICON_DAILY_CHALLENGE");
  icon->color = locked_ ? Color{0.5f, 0.5f, 0.5f, 1} : color;
  icon->object().SetActive(!locked_);
  lockImage->object().SetActive(locked_);
  title->text = LocalizationHelper::Find("DAILY_CHALLENGE_TITLE");
  unlockHint->text = UnlockHint(UnlockScore());
  unlockHint->object().SetActive(locked_);
  timerView->SetTimeEndCallback(nullptr);
  timerView->SetTime(challengeData.endsAt);
  timerView->object().SetActive(!locked_);
  // Locked or not, the badge can be touched as long as allowInput is set.
  Interactable(allowInput);
  Initialize_Shared();
}

// It fills itself anew when its time is up.
void MapBadgeDailyChallenge::OnFrame() {
  // Once ended, SetContent has set isEnded_ and the refill isn't repeated in every frame. A locked
  // badge isn't watched either: after an unlock, SetContent has to be called from elsewhere.
  if (isEnded_ || locked_) return;
  const ChallengeData* challenge = ChallengeService::GetChallengeData(challengeId_);
  if (challenge && !challenge->Available()) SetContent(*challenge);
}

void MapBadgeDailyChallenge::SetAttentionMarker() {
  // Asks for the current daily challenge, not for the one stored in challengeId_.
  const ChallengeData* challenge = ChallengeService::DailyChallengeData();
  ShowMarker((challenge && challenge->HasUnclaimedRewards()) ||
             Flags::IsFlagEnabled(Flags::DailyChallengeMarker));
}

}  // namespace game
