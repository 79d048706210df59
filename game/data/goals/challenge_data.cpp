/*
 * Answers questions about the daily challenge from its tiers and the player's progress. Most
 * answers start at the selected tier and then compare mission numbers with currentMission, the
 * count of races won, and with the list of claimed rewards. The host's lines are turned into race
 * dialogues separately, by picking entries at random.
 */
#include "game/data/goals/challenge_data.h"

#include "game/data/data_context.h"
#include "game/data/find.h"

namespace game {

const ChallengeMission* ChallengeTier::GetMission(int index) const { return ElementAt(missions, index); }

const ChallengeTier* ChallengeData::GetChallengeTier(int tier) const {
  return FindBy(challengeTiers, &ChallengeTier::tier, tier);
}

const ChallengeTier* ChallengeData::SelectedTier() const {
  // Tiers count from 1, so 0 is free to mean that none is chosen.
  return progress.selectedTier == 0 ? nullptr : GetChallengeTier(progress.selectedTier);
}

const ChallengeMission* ChallengeData::CurrentMission() const {
  // Null once every mission is won, because the index then lies one past the end.
  return SelectedTier() ? SelectedTier()->GetMission(progress.currentMission) : nullptr;
}

bool ChallengeData::HasUnclaimedRewards() const {
  for (int number = 0; number < progress.currentMission; ++number)
    if (!progress.IsMissionClaimed(number)) return true;
  return false;
}

const ChallengeMission* ChallengeData::LatestUnclaimedMission() const {
  const ChallengeTier* tier = SelectedTier();
  // The count of wins is capped at the tier's length, which keeps the index below within the list.
  int won = tier ? std::min(progress.currentMission, static_cast<int>(tier->missions.size())) : 0;
  // Goes backwards to find the latest: with 3 won and 0 and 2 claimed, it returns mission 1.
  for (int number = won - 1; number >= 0; --number)
    if (!progress.IsMissionClaimed(tier->missions[number])) return &tier->missions[number];
  return nullptr;
}

bool ChallengeData::SelectedTierComplete() const {
  if (!SelectedTier()) return false;
  int count = static_cast<int>(SelectedTier()->missions.size());
  // Only the last reward is checked, so earlier ones may still be open: of three missions, 3 must
  // be won and number 2 claimed.
  return progress.currentMission == count && progress.IsMissionClaimed(count - 1);
}

bool ChallengeData::Available() const { return endsAt > DataContext::Current().Now(); }

bool ChallengeProgress::IsMissionClaimed(int number) const { return Contains(claimed, number); }

std::string ChallengeProgress::ToString() const {
  std::string text = "\nCurrentMission: " + std::to_string(currentMission) +
                     "\nSelectedTier: " + std::to_string(selectedTier) +
                     "\nCanWatchAd: " + (canWatchAd ? "True" : "False") +
                     "\nAttemptsLeft: " + std::to_string(attemptsLeft) + "\nClaimed: ";
  for (int number : claimed) text += std::to_string(number) + ",";
  text += "\nAttemptPurchasePrice: ";
  for (const auto& [currency, price] : attemptPurchasePrice)
    text += "\n" + currency + ": " + std::to_string(price);
  return attemptPurchasePrice.empty() ? text + "null" : text;
}

bool ChallengeBabbleData::Empty() const {
  // Looks just at the four lists that GenerateRaceDialogue uses; lines for the other occasions do
  // not count.
  return beforeFirstRace.empty() && onLossRace.empty() && onFinalRaceComplete.empty() && retry.empty();
}

StoryDialogues ChallengeBabbleData::GenerateRaceDialogue(const std::string& host, int currentMission,
                                                         int totalMissions) const {
  // Without lines the dialogue stays unset, which also keeps RandomEntry from getting an empty
  // list.
  auto pick = [&host](const std::vector<std::string>& lines) -> std::optional<StoryDialoguesData> {
    if (lines.empty()) return {};
    return StoryDialoguesData{{{host, Algorithms::RandomEntry(lines)}}};
  };
  StoryDialogues dialogues;
  if (currentMission == 0) dialogues.intro = pick(beforeFirstRace);
  dialogues.lose = pick(onLossRace);
  // Missions count from 0, so of five the last is 4. In a tier of one mission, both intro and win
  // can be set.
  if (currentMission + 1 == totalMissions) dialogues.win = pick(onFinalRaceComplete);
  dialogues.retry = pick(retry);
  return dialogues;
}

}  // namespace game
