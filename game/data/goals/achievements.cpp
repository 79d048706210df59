/*
 * Joins the achievement definitions in the shared tables with the current player's progress, both
 * reached through DataContext. Definitions and progress meet by achievement id, while rewards on
 * the points track are found by index but remembered as claimed by their score. Without a player
 * state, nothing counts as claimed or collectable.
 */
#include "game/data/goals/achievements.h"

#include "game/data/find.h"
#include "game/data/look_up.h"
#include "game/data/tables.h"
#include "game/data/text.h"

namespace game {

namespace {

// Takes the variables by value, since it replaces them with their translations before they go into
// the text.
std::string Worded(const std::string& key, std::vector<std::string> variables) {
  // A variable is a text key or stands for itself.
  for (std::string& variable : variables) variable = DataContext::Current().calls->FindTextOrKey(variable);
  return variables.empty() ? Localize(key) : Localize(key, variables);
}

// Whoever has claimed every level still sees the last one.
const AchievementItemData::Level* LevelOf(const AchievementItemData& item, int level) {
  // Clamping needs at least one level, as the upper limit would otherwise be -1.
  if (item.levels.empty()) return nullptr;
  return &item.levels[std::clamp(level, 0, static_cast<int>(item.levels.size()) - 1)];
}

// Null if the tables hold no track with the configured id, or if the index lies beyond either end
// of it.
const RewardTrackItemBase* RewardAt(int index) {
  const Tables& tables = *DataContext::Current().tables;
  const auto* track = FindById(tables.customRewardTracks->customTracks, tables.achievements->rewardTrackId);
  return track ? ElementAt(track->rewardTrack, index) : nullptr;
}

}  // namespace

const AchievementTrack::AchievementData* AchievementTrack::GetAchievementProgressById(std::string_view id) {
  const AchievementTrack* state = DataContext::Current().achievements;
  return state ? FindById(state->progress, id) : nullptr;
}

void AchievementTrack::LocalClaimReward(int score) {
  // Claiming the same score twice leaves one entry.
  if (AchievementTrack* state = DataContext::Current().achievements) AddOnce(state->claimed, score);
}

const AchievementItemData* AchievementItemData::FindItemById(std::string_view id) {
  return FindById(DataContext::Current().tables->achievements->achievements, id);
}

bool AchievementItemData::Claimed() const {
  const auto* progress = AchievementTrack::GetAchievementProgressById(id);
  // The progress level counts from 0 and names the next one to claim, so with three levels it is 3
  // when all are claimed.
  return progress && progress->level >= static_cast<int>(levels.size());
}

bool AchievementItemData::IsCollectable() const {
  const auto* progress = AchievementTrack::GetAchievementProgressById(id);
  // Claimed() has to be ruled out first: after the last level the score may still satisfy
  // IsClaimable().
  return progress && !Claimed() && progress->IsClaimable();
}

std::string AchievementItemData::GetLocalizedName(int level) const {
  const Level* shown = LevelOf(*this, level);
  if (!shown) return "";
  std::string name = Worded(shown->title, shown->localizationVariables);
  int count = static_cast<int>(levels.size());
  if (count < 2) return name;
  // Levels count from 0 but are shown from 1: of three, level 1 reads "II", and level 3 stays at
  // "III".
  return name + " " + RomanNumber(std::clamp(Sum(level, 1), 0, count));
}

std::string AchievementItemData::GetLocalizedDescription(int level) const {
  const Level* shown = LevelOf(*this, level);
  return shown ? Worded(shown->description, shown->localizationVariables) : "";
}

bool AchievementRewardItemRule::AlreadyClaimed(int index) const {
  const AchievementTrack* state = DataContext::Current().achievements;
  const RewardTrackItemBase* item = RewardAt(index);
  return state && item && Contains(state->claimed, item->score);
}

bool AchievementRewardItemRule::CanCollect(int index) const {
  const AchievementTrack* state = DataContext::Current().achievements;
  const RewardTrackItemBase* item = RewardAt(index);
  // Reaching the score is enough; earlier rewards on the track need not be claimed before.
  return state && item && !AlreadyClaimed(index) && state->score >= item->score;
}

}  // namespace game

// The one instantiation that the header's extern template declaration relies on.
template const engine::Type& engine::TypeOf<game::AchievementTrack>();
