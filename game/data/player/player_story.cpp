/*
 * Finds a player's place in the story or storyline, moves it on after a win, and keeps reputation
 * and mentor levels up to date. GetPveProgress turns stored mission ids into a place in the acts,
 * MissionAt turns that into a mission, and Advance writes the next ids back. Acts, rewards and
 * listeners are reached through DataContext::Current(), which must have its tables and calls set.
 * Hook_SentGhostDataResponse brings in the results of a race from outside.
 */
#include "game/data/data_context.h"
#include "game/data/find.h"
#include "game/data/player/player_data.h"
#include "game/data/races/ghosts.h"
#include "game/data/shipped/data_manager.h"
#include "game/data/tables.h"

// The part of the player's record that concerns story, reputation and mentors.
namespace game {

namespace {

// A finished line has RaceIndex -1 and so yields null. The index is used as a subscript, so a
// mission's raceIndex must equal its position in its act.
PvERaceMission* MissionAt(const std::optional<PvERaceProgress>& place) {
  if (!place || !place->Act || place->Act->actIndex == -1 || place->RaceIndex == -1) return nullptr;
  std::vector<PvERaceMission>& missions = place->Act->missions;
  return place->RaceIndex < static_cast<int>(missions.size()) ? &missions[place->RaceIndex] : nullptr;
}

std::vector<PvERaceAct>& StoryActs() { return DataContext::Current().tables->pveRaces->acts; }

// The acts of the line that this one belongs to.
const std::vector<PvERaceAct>& LineOf(const PvERaceAct& act) {
  // Acts are compared by address, so a copy of a storyline act would be taken for one of the main
  // story.
  if (const std::vector<PvERaceAct>* storyline = DataContext::Current().storyline)
    for (const PvERaceAct& own : *storyline)
      if (&own == &act) return *storyline;
  return StoryActs();
}

void Advance(const PlayerData& player, StoryProgress& progress, const std::optional<PvERaceProgress>& place) {
  const PvERaceMission* won = MissionAt(place);
  // This stops a finished line: its RaceIndex of -1 would make GetNextMission start again at index
  // 0. With missions m1 and m2, winning m1 stores last m1 and current m2; winning m2 stores m2 in
  // both, and a further call changes nothing.
  if (!won) return;
  const PvERaceMission* next = player.GetNextMission(*place);
  progress.lastCompletedMission = won->id;
  progress.currentMission = next ? next->id : won->id;  // equal ids: the line is finished
  ++progress.missionsCompleted;
}

}  // namespace

void ReputationTrack::LocalClaimReward(int itemScore) {
  AddOnce(claimed, itemScore);
  std::erase(unclaimed, itemScore);
}

void ReputationTrack::UpdateReputationTrack(const ReputationTrack& update) {
  league = update.league;
  playerReputation = update.playerReputation;
  maxReputation = update.maxReputation;
  // Claims are merged, not replaced, so a score claimed locally stays claimed even when the update
  // does not list it.
  for (int score : update.claimed) LocalClaimReward(score);
}

PvERaceProgress PlayerData::GetPveProgress(const StoryProgress& progress, std::vector<PvERaceAct>& acts) {
  for (PvERaceAct& act : acts)
    if (PvERaceMission* mission = act.GetMission(progress.currentMission)) {
      bool finished = progress.currentMission == progress.lastCompletedMission;
      return {finished ? -1 : mission->raceIndex, &act, mission, ""};
    }
  // An empty or unknown mission id means the start of the first act. The mission pointer is null
  // here, but MissionAt still finds the first mission by index 0.
  return {0, acts.empty() ? nullptr : &acts.front(), nullptr, ""};
}

std::optional<PvERaceProgress> PlayerData::GetPveRaceProgress() const {
  return GetPveProgress(story, StoryActs());
}

std::optional<PvERaceProgress> PlayerData::GetStorylineProgress() const {
  std::vector<PvERaceAct>* acts = DataContext::Current().storyline;
  if (!acts) return {};
  PvERaceProgress place = GetPveProgress(storyline, *acts);
  place.storylineId = storyline.currentStoryline;
  return place;
}

PvERaceMission* PlayerData::GetCurrentMission() const { return MissionAt(GetPveRaceProgress()); }
PvERaceMission* PlayerData::GetCurrentStorylineMission() const { return MissionAt(GetStorylineProgress()); }

// The dereference relies on GetPveRaceProgress returning a value even for an empty story;
// GetStorylineProgress can return none, which counts as complete below.
bool PlayerData::IsCurrentPvEActComplete() const { return GetPveRaceProgress()->IsActComplete(); }

bool PlayerData::IsCurrentPvEStorylineActComplete() const {
  std::optional<PvERaceProgress> place = GetStorylineProgress();
  return !place || place->IsActComplete();
}

const PvERaceMission* PlayerData::GetNextMission(const PvERaceProgress& progress) const {
  if (!progress.Act) return nullptr;
  auto next = static_cast<size_t>(progress.RaceIndex + 1);
  if (next < progress.Act->missions.size()) return &progress.Act->missions[next];
  bool later = false;
  // After the act's last mission, say RaceIndex 4 of 5, the search goes on to the next act that
  // has missions. `later` is set after the test so that the current act cannot match itself.
  for (const PvERaceAct& act : LineOf(*progress.Act)) {
    if (later && !act.missions.empty()) return &act.missions.front();
    later = later || &act == progress.Act;
  }
  return nullptr;
}

void PlayerData::AdvanceStory_Local() { Advance(*this, story, GetPveRaceProgress()); }
void PlayerData::AdvanceStoryline_Local() { Advance(*this, storyline, GetStorylineProgress()); }

void PlayerData::SetReputationTrack(const ReputationTrack& track) {
  // Must come before the assignment, which overwrites the old value. Listeners to
  // ReputationChanged therefore still find the old track in the record, those to
  // ReputationTrackSet the new one.
  HandleReputationChange(reputationTrack.playerReputation, track.playerReputation);
  reputationTrack = track;
  DataContext::Current().calls->ReputationTrackSet(reputationTrack);
}

void PlayerData::HandleReputationChange(int oldValue, int newValue) {
  if (oldValue != newValue) DataContext::Current().calls->ReputationChanged(oldValue, newValue);
}

// The table's order decides. With a reputation of 120 and collectable rewards at 100, 150 and 200,
// the one at 150 is next unless it is already waiting or claimed.
const RewardTrackItemBase* PlayerData::GetNextReward() const {
  for (const RewardTrackItemBase& item : *DataContext::Current().tables->reputationTrack) {
    bool waiting = Contains(reputationTrack.unclaimed, item.score);
    if (item.Collectable() && !waiting && !Contains(reputationTrack.claimed, item.score) &&
        item.score > reputationTrack.playerReputation)
      return &item;
  }
  return nullptr;
}

int PlayerData::GetMentorLevel(std::string_view mentorId) const {
  const MentorTrack* mentor = mentors.Find(mentorId);
  return mentor ? mentor->level : 0;
}

int PlayerData::GetMentorTokenCount(std::string_view mentorId) const {
  const MentorTrack* mentor = mentorId.empty() ? nullptr : mentors.Find(mentorId);
  return mentor ? mentor->tokens : -1;
}

// `level` is the present level and the index of the step up from it, so a mentor whose level
// equals the number of steps is at the top. A mentor the player lacks has -1 tokens and fails any
// limit of 0 or more.
bool PlayerData::CanLevelUpMentor(std::string_view mentorId, int level) const {
  const MentorData* mentor = MentorData::Find(mentorId);
  return mentor && level >= 0 && level < static_cast<int>(mentor->levels.size()) &&
         GetMentorTokenCount(mentorId) >= mentor->levels[level].tokenLimit;
}

bool PlayerData::LevelUpMentor(std::string_view mentorId) {
  const int level = GetMentorLevel(mentorId);
  if (!CanLevelUpMentor(mentorId, level)) return false;
  const MentorData::MentorLevel& next = MentorData::Find(mentorId)->levels[level];
  // Tokens and money are both checked before anything is paid, so a refusal leaves the record
  // untouched. At level 1 with 25 tokens and a limit of 20 in levels[1], 5 tokens remain and the
  // level becomes 2.
  if (!CanAfford(next.levelUpCost)) return false;
  Pay(next.levelUpCost, ItemSource::UpgradeMentor, mentorId);
  AdjustMentorTokenCount(mentorId, -next.tokenLimit, ItemSource::UpgradeMentor);
  ++mentors.Find(mentorId)->level;
  return true;
}

std::vector<std::string> PlayerData::GetUnlockedTricks() const {
  const std::string& defaultTrick = DataManager::TrickDatabase().defaultTrick;
  std::vector<std::string> tricks;
  if (!defaultTrick.empty()) tricks.push_back(defaultTrick);
  for (const auto& [mentorId, track] : mentors) {
    std::string trick = MentorData::GetTrickForMentor(mentorId);
    if (!trick.empty() && track.level >= MentorData::GetTrickUnlockLevel(trick, mentorId))
      tricks.push_back(trick);
  }
  return tricks;
}

void PlayerData::Hook_SentGhostDataResponse(const SendGhostDataResponse& response) {
  if (response.reputationTrack) SetReputationTrack(*response.reputationTrack);
  // An empty story in the answer keeps the present progress instead of resetting it.
  if (response.story && !response.story->IsEmpty()) story = *response.story;
  // Listeners run here with the new reputation and story in place, but before this answer's event
  // states and alerts are taken over.
  DataContext::Current().calls->RaceAnswered(response);
  for (const PlayerEventData& state : response.eventStates)
    HandleGhostResponseEventState(DataContext::Current().FindEvent(state.id), state);
  for (const PlayerEventData& state : response.customEventsStates) state.SyncInto(customEvents);
  AddAlerts(response.newAlerts);
}

}  // namespace game
