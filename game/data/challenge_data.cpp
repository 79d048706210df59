/*
 * Looks up the missions and tiers of a challenge and picks the lines its host says around a race.
 * The lookups return null where nothing fits. GenerateRaceDialogue draws a random line per
 * occasion, and the mission's place in the challenge decides whether there is an intro or a win
 * line.
 */
#include "game/data/challenge_data.h"

#include "engine/math/numbers.h"

namespace game {

const ChallengeMission* ChallengeTier::GetMission(int index) const {
  return index >= 0 && index < static_cast<int>(missions.size()) ? &missions[index] : nullptr;
}

const ChallengeTier* ChallengeData::GetChallengeTier(int tier) const {
  // Matches the tier number, not the position in the list; the first match wins.
  for (const ChallengeTier& entry : challengeTiers)
    if (entry.tier == tier) return &entry;
  return nullptr;
}

const ChallengeTier* ChallengeData::SelectedTier() const {
  // 0 stands for no selection, so it isn't looked up as a tier number.
  return progress.selectedTier == 0 ? nullptr : GetChallengeTier(progress.selectedTier);
}

bool ChallengeBabbleData::Empty() const {
  return beforeFirstRace.empty() && onLossRace.empty() && onFinalRaceComplete.empty() && retry.empty();
}

StoryDialogues ChallengeBabbleData::GenerateRaceDialogue(const std::string& host, int currentMission,
                                                         int totalMissions) const {
  auto pick = [&host](const std::vector<std::string>& lines) -> std::optional<StoryDialoguesData> {
    if (lines.empty()) return {};
    return StoryDialoguesData{{{host, lines[engine::Random::Range(0, static_cast<int>(lines.size()))]}}};
  };
  StoryDialogues dialogues;
  // currentMission counts from 0: of 3 missions, 0 gets the intro and 2 the win line. A single
  // mission gets both.
  if (currentMission == 0) dialogues.intro = pick(beforeFirstRace);
  dialogues.lose = pick(onLossRace);
  if (currentMission + 1 == totalMissions) dialogues.win = pick(onFinalRaceComplete);
  dialogues.retry = pick(retry);
  return dialogues;
}

}  // namespace game
