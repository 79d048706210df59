#include "game/data/claim_answers.h"
#include "game/data/data_context.h"
#include "game/data/find.h"
#include "game/data/level_data.h"
#include "game/data/race_event.h"
#include "server/races/announced_race.h"
#include "server/storage/account.h"
#include "server/subjects/subject.h"

namespace server {

namespace {

using game::GameMode;

// The races of the main story and of the storylines beside it: one mission after another, each against its
// own recording.
class Story : public Subject, public RaceHost {
 public:
  explicit Story(const std::filesystem::path& content)
      : storylines_(ReadServerTable<std::vector<game::StorylineData>>(content, "storylines")) {
    for (game::StorylineData& storyline : storylines_)
      for (size_t i = 0; i < storyline.acts.size(); ++i) storyline.acts[i].actIndex = static_cast<int>(i);
  }

  std::vector<Route> Routes() const override { return {{"GET", "/api/storyline", List}}; }

  void CatchUp(Request& request) override {
    game::StoryProgress& progress = request.account->player.storyline;
    if (progress.currentStoryline.empty() && !storylines_.empty()) Begin(progress, storylines_.front());
    if (game::StorylineData* own = game::FindById(storylines_, progress.currentStoryline))
      game::DataContext::Current().storyline = &own->acts;
  }

  bool Hosts(GameMode mode) const override {
    return mode == GameMode::PveStory || mode == GameMode::PveStoryline;
  }

  Field Announce(Request& request, Race& race) override {
    const game::PvERaceMission* mission = MissionOf(request, race);
    if (!mission) throw Refusal(409, "the player is at another mission");
    request.account->player.SetRecentBike(game::BikeData::Find(race.bikeId));
    const std::string& address = mission->opponent.ghostUrl;  // it ends with the recording's id
    return {1, {address.substr(address.rfind('/') + 1)}};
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
    progress = {storyline.acts.front().missions.front().id, "", 0, storyline.id};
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
