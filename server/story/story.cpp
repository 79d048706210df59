#include <algorithm>
#include <cstdlib>

#include "game/data/data_constants.h"
#include "game/data/data_context.h"
#include "game/data/find.h"
#include "game/data/races/level_data.h"
#include "game/data/races/race_event.h"
#include "game/data/rewards/claim_answers.h"
#include "game/data/tables.h"
#include "server/developer/bot.h"
#include "server/races/announced_race.h"
#include "server/races/race_results.h"
#include "server/rewards/lootboxes.h"
#include "server/rewards/reward_book.h"
#include "server/riders/course.h"
#include "server/riders/ghosts.h"
#include "server/riders/riders.h"
#include "server/storage/account.h"
#include "server/subjects/subject.h"

namespace server {

namespace {

using game::GameMode;

// A line that was finished goes on when new missions have come behind it.
bool GoesOn(game::StoryProgress& progress, std::vector<game::PvERaceAct>& acts,
            const game::PlayerData& player) {
  game::PvERaceProgress place = game::PlayerData::GetPveProgress(progress, acts);
  if (!place.IsWholeStoryComplete() || !place.Mission) return false;
  place.RaceIndex = place.Mission->raceIndex;
  const game::PvERaceMission* next = player.GetNextMission(place);
  if (next) progress.currentMission = next->id;
  return next != nullptr;
}

// The recording that a mission names: by its id, or as "/ghosts/skill.1.3". Then it is what a rider of that
// skill (see Course) rides on the opponent's bike, so that a duel stays as hard when bikes or levels change.
// Only a rival who would be lost out of sight behind the player rides better than that.
std::string RideOf(Request& request, const game::PvERaceMission& mission, const Race& race) {
  constexpr float kInSight = 1.02f;  // of the time that the player's opponents take elsewhere
  constexpr std::string_view kBySkill = "skill.";
  const std::string& address = mission.opponent.ghostUrl;
  std::string id = address.substr(address.rfind('/') + 1);
  const Course* course = request.ghosts->FindCourse(race.scene);
  if (!id.starts_with(kBySkill) || !course) return id;

  const game::PvEBike& own = mission.opponent.bike;
  const float power = PowerOf(game::PlayerData().GetBikeStats(game::BikeData::Find(own.id), own.upgrades));
  const float skill = std::strtof(id.c_str() + kBySkill.size(), nullptr);
  const float time = request.account->State<Form>().FieldTime(*course, MountOf(request, race));
  return Riders::RideOfSkill(request, race.scene, std::max(skill, course->Skill(time * kInSight, power)),
                             power);
}

// The races of the main story and of the storylines beside it: one mission after another, each against its
// own recording.
class Story : public Subject, public RaceHost, public TeachesTheBot {
 public:
  explicit Story(const std::filesystem::path& content)
      : storylines_(ReadServerTable<std::vector<game::StorylineData>>(content, "storylines")) {
    for (game::StorylineData& storyline : storylines_) game::NumberActs(storyline.acts);
  }

  std::vector<Route> Routes() const override {
    return {{"GET", "/api/storyline", List},
            {"POST", "/api/story/claim", ClaimStory},
            {"POST", "/api/storyline/claim", ClaimStoryline}};
  }
  std::vector<BotCommand> BotCommands() const override { return {{"advance storyline", AdvanceStoryline}}; }

  void CatchUp(Request& request) override {
    game::PlayerData& player = request.account->player;
    if (GoesOn(player.story, game::DataContext::Current().tables->pveRaces->acts, player))
      request.account->AddAlert(game::ALERT_TYPE_NEW_STORY_CONTENT, game::ALERT_TYPE_NEW_STORY_CONTENT);
    game::StoryProgress& progress = player.storyline;
    if (progress.currentStoryline.empty() && !storylines_.empty()) Begin(progress, storylines_.front());
    if (game::StorylineData* own = game::FindById(storylines_, progress.currentStoryline))
      game::DataContext::Current().storyline = &own->acts;
    LeadOn(request);
  }

  bool Hosts(GameMode mode) const override {
    return mode == GameMode::PveStory || mode == GameMode::PveStoryline;
  }

  Field Announce(Request& request, Race& race) override {
    const game::PvERaceMission* mission = MissionOf(request, race);
    if (!mission) throw Refusal(409, "the player is at another mission");
    request.account->player.SetRecentBike(game::BikeData::Find(race.bikeId));
    return {1, {RideOf(request, *mission, race)}};
  }

  // The same mission may have been announced twice; it is won once.
  void Book(Request& request, const RaceResult& result) override {
    const game::PvERaceMission* mission = MissionOf(request, result.race);
    if (!mission || !result.Won()) return;
    game::RaceEvent::Current()->PvERewards = mission->rewards;
    game::RaceEndHook::Hook_GetRaceRewards(result.position);
    game::PlayerData& player = request.account->player;
    result.race.Mode() == GameMode::PveStory ? player.AdvanceStory_Local() : player.AdvanceStoryline_Local();
  }

 private:
  static Answer List(Request& request) {
    return WithStates(request, game::StorylinesData{request.subjects->Get<Story>().storylines_, {}});
  }

  static void Begin(game::StoryProgress& progress, const game::StorylineData& storyline) {
    if (storyline.acts.empty() || storyline.acts.front().missions.empty()) return;
    progress = {storyline.acts.front().missions.front().id, "", progress.missionsCompleted, storyline.id};
  }

  // After a finished storyline: its new missions, or the next storyline.
  void LeadOn(Request& request) {
    game::PlayerData& player = request.account->player;
    std::vector<game::PvERaceAct>* acts = game::DataContext::Current().storyline;
    if (acts && (GoesOn(player.storyline, *acts, player) || BeginsNext(player.storyline)))
      request.account->AddAlert(game::ALERT_TYPE_NEW_STORYLINE_CONTENT,
                                game::ALERT_TYPE_NEW_STORYLINE_CONTENT);
  }

  // After the last mission of a storyline comes the one behind it in the table.
  bool BeginsNext(game::StoryProgress& progress) {
    if (progress.currentMission != progress.lastCompletedMission) return false;
    for (size_t i = 0; i + 1 < storylines_.size(); ++i) {
      if (storylines_[i].id != progress.currentStoryline) continue;
      Begin(progress, storylines_[i + 1]);
      game::DataContext::Current().storyline = &storylines_[i + 1].acts;
      return true;
    }
    return false;
  }

  static Answer ClaimStory(Request& request) { return Claim(request, false); }
  static Answer ClaimStoryline(Request& request) { return Claim(request, true); }

  // The box of a mission without a race, when the player is there. Whoever has it already gets nothing more.
  static Answer Claim(Request& request, bool isStoryline) {
    game::PlayerData& player = request.account->player;
    const game::PvERaceMission* mission =
        isStoryline ? player.GetCurrentStorylineMission() : player.GetCurrentMission();
    if (!mission || !mission->rewardOnly || mission->id != request.Need("missionId") ||
        (isStoryline && player.storyline.currentStoryline != request.Need("storylineId")))
      throw Refusal(409, "the player is at another mission");
    game::MapLootboxRewardData answer;
    answer.rewards = Give(request, RewardOf(request, *mission, isStoryline));
    isStoryline ? player.AdvanceStoryline_Local() : player.AdvanceStory_Local();
    if (isStoryline) request.subjects->Get<Story>().LeadOn(request);
    answer.story = isStoryline ? player.storyline : player.story;
    return WithStates(request, std::move(answer));
  }

  static game::LootboxReward RewardOf(Request& request, const game::PvERaceMission& mission,
                                      bool isStoryline) {
    const game::PlayerData& player = request.account->player;
    const int act =
        (isStoryline ? player.GetStorylineProgress() : player.GetPveRaceProgress())->Act->actIndex;
    game::LootboxReward bag;
    if (mission.rewards.lootbox) bag = Lootboxes::Roll(request, mission.rewards.lootbox->id, act + 1);
    for (const auto& [currency, amount] : mission.rewards.currencies) bag.currencies[currency] += amount;
    return bag;
  }

  static std::string AdvanceStoryline(Request& request, const BotArguments&) {
    game::PlayerData& player = request.account->player;
    if (!player.GetCurrentStorylineMission()) return "there is nothing more in the storyline";
    player.AdvanceStoryline_Local();
    return "the storyline is at " + player.storyline.currentMission;
  }

  // The player's next mission, when that is what this race is.
  static const game::PvERaceMission* MissionOf(const Request& request, const Race& race) {
    const game::PlayerData& player = request.account->player;
    const game::PvERaceMission* mission =
        race.Mode() == GameMode::PveStory ? player.GetCurrentMission() : player.GetCurrentStorylineMission();
    if (!mission || mission->id != race.gameModeParam || mission->rewardOnly) return nullptr;
    return game::LevelData::FindLevel(mission->constraints.sceneName) == race.Level() ? mission : nullptr;
  }

  std::vector<game::StorylineData> storylines_;
};

}  // namespace

SUBJECT(Story);

}  // namespace server
