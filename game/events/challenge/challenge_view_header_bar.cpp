/*
 * Fills the header of the challenge panels. Initialize sets the timer, the host, the tier and a
 * line for the host to say, which depends on the state of the current mission. SetTier and
 * SetFailed change parts of it later, when a tier is chosen or a race is lost.
 */
#include "game/events/challenge/challenge_view_header_bar.h"

#include "engine/render/pictures/texture.h"
#include "game/data/data_constants.h"
#include "game/data/find.h"
#include "game/data/shipped/npc_character.h"
#include "game/events/challenge/challenge_widgets.h"
#include "game/foundation/flags.h"
#include "game/foundation/text/localization_helper.h"

namespace game {

COMPONENT(ChallengeViewHeaderBar);

namespace {

// Returns a reference into `lines`, so the result must not outlive it. DailyChallengeView passes
// Undefined to get the lines for choosing a tier.
const std::vector<std::string>& LinesFor(const ChallengeBabbleData& lines, RaceInfoRewardBadge::State state) {
  switch (state) {
    using enum RaceInfoRewardBadge::State;
    case Undefined:
      return lines.onChallengeTierSelection;
    case Completed:
      return lines.onChallengeComplete;
    case Failed:
      return lines.onChallengeLoss;
    case Current:
    case Collectable:
    case Locked:
      break;
  }
  return lines.inChallenge;
}

}  // namespace

void ChallengeViewHeaderBar::Initialize(const ChallengeData& challenge, State currentMissionState) {
  SetTime(challenge.endsAt);
  SetHost(challenge.host);
  SetTier(challenge.progress.selectedTier);
  SetBabble(challenge.babble, currentMissionState);
}

void ChallengeViewHeaderBar::SetTime(int64_t endTime) {
  // The callback below disables the timer at the end, so a header that is used again has to enable
  // it first.
  timerView->SetEnabled(true);
  // Holds its own reference to the timer and needs nothing from the header.
  timerView->SetTimeEndCallback([timer = timerView] {
    timer->SetEnabled(false);
    timer->timerText->text = LocalizationHelper::Find("CHALLENGE_ENDED");
  });
  timerView->SetTime(endTime);
}

void ChallengeViewHeaderBar::SetHost(const std::string& id) {
  const NPCCharacter host = NPCCharacter::FindCharacter(id);
  mentorName->text = host.LocalizedName();
  mentorImage->Show(Texture::Load(host.Sprite(PortraitType::Small)));
}

void ChallengeViewHeaderBar::SetTier(int tier) {
  // Leaves out 0, which means no choice, and numbers beyond the table: if TIERS had 6 entries, 1
  // to 5 would show the badge.
  const bool chosen = tier > 0 && tier < int(std::size(TIERS));
  tierBadge->object().SetActive(chosen);
  if (chosen) ShowTier(tier, tierText, tierHeader, tierBadge);
}

void ChallengeViewHeaderBar::SetBabble(const ChallengeBabbleData& lines, State state) {
  const std::vector<std::string>& choice = LinesFor(lines, state);
  // Keeps an empty list away from RandomEntry; the fallback text also stands in while the dialogue
  // flag is off.
  const bool speaks = !choice.empty() && Flags::IsFlagEnabled(Flags::DailyChallengeDialogue);
  mentorBabble->text = LocalizationHelper::Find(speaks ? Algorithms::RandomEntry(choice) : FALLBACK_TEXT);
}

void ChallengeViewHeaderBar::SetFailed(bool failed) {
  header->SetActive(!failed);
  for (const Ref<Object>& object : failedObjects) object->SetActive(failed);
  if (!failed) return;
  constexpr Color kRed{1, 0, 0, 1};
  // Replaces the colours set by ShowTier, so SetTier has to come before SetFailed(true), or the
  // red is lost.
  tierText->color = tierBadge->color = kRed;
  if (tierHeader) tierHeader->color = kRed;
}

}  // namespace game
