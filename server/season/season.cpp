/*
 * Answers the season's requests, keeps its state in the player's account and hands out its
 * rewards. CatchUp brings that state to the present: when the season has turned it leaves the
 * uncollected rewards in the menu and starts an empty track, and it renews missions whose deadline
 * has passed. The request handlers do neither, so they rely on CatchUp having run before them.
 * Deeds move missions through Count, collected missions add points, and points open the levels
 * that can be claimed.
 */
#include <algorithm>

#include "game/data/data_constants.h"
#include "game/data/data_context.h"
#include "game/data/find.h"
#include "game/data/player/player_data.h"
#include "game/data/rewards/claim_answers.h"
#include "game/data/rewards/growth.h"
#include "server/developer/bot.h"
#include "server/published/published.h"
#include "server/rewards/goods.h"
#include "server/rewards/lootboxes.h"
#include "server/rewards/reward_book.h"
#include "server/season/missions.h"
#include "server/storage/account.h"

// The season: four weeks of missions, and the track of rewards that their points open.
namespace server {

namespace {

using game::LootboxReward;
using game::MissionData;
using game::SeasonTrack;

// What it keeps of a player. The lists of unclaimed levels follow from the table, which may change.
struct PersonalSeason {
  FIELDS(PersonalSeason, season, tier, track)
  Bookmark season;
  int tier = 0;  // of his best bike when it began: its prizes are of that size
  SeasonTrack track;
};

// Declared ahead because its body needs the Season class, which in turn names the handlers below.
const SeasonTable& Table(const Request& request);

// The reference leads into the account's state: writing through it changes what is kept, although
// the request is const.
PersonalSeason& Own(const Request& request) { return request.account->State<PersonalSeason>(); }

Period Now(const Request& request) { return kSeasons.At(request.now); }

// Uses the tier and track held now, so for a season that has ended it must be called before Begin
// replaces them.
game::SeasonData SeasonOf(const Request& request, const Period& period) {
  return Table(request).SeasonFor(period, Own(request).tier, Own(request).track);
}

// Fills the unclaimed lists on a copy. They hold levels that aren't reached yet, too: with 0
// points and levels at 100 and 200, both halves list both.
SeasonTrack StateOf(const Request& request) {
  SeasonTrack state = Own(request).track;
  state.paidTrackState.requireSeasonPass = true;
  for (const SeasonTable::Level& level : Table(request).levels)
    for (game::SeasonRewardTrackState* half : {&state.freeTrackState, &state.paidTrackState})
      if (!half->IsClaimed(level.score)) half->unclaimed.push_back(level.score);
  return state;
}

Answer State(Request& request) {
  game::SeasonResponse answer{request.address + "/api/season/data", StateOf(request)};
  for (const game::Alert& alert : request.account->player.alerts)
    if (alert.id == game::ALERT_TYPE_NEW_SEASON_MISSIONS) answer.seasonState.newAlerts.push_back(alert);
  return Json(answer);
}

Answer Data(Request& request) {
  return {200, request.published->files.Complete(engine::ToJson(SeasonOf(request, Now(request))),
                                                 request.address)};
}

// ---------------------------------------------------------------- claims

// The game has credited money and points already, so what can't be had makes it begin anew.
void CheckSeason(const Request& request) {
  if (request.Need("seasonId") != SeasonOf(request, Now(request)).id)
    throw Refusal(409, "that season is over");
}

// The goods are given first and the state is read afterwards. Callers must have marked the claim
// by then, or the answer would still show it as open.
Answer Reply(Request& request, LootboxReward bag) {
  game::SeasonClaimResponse answer{Give(request, std::move(bag)), {}};
  answer.seasonState = StateOf(request);
  return Json(answer);
}

Answer ClaimLevel(Request& request) {
  CheckSeason(request);
  const int score = request.Number("score");
  const bool premium = request.Need("trackId") == "paid";
  SeasonTrack& track = Own(request).track;
  game::SeasonRewardTrackState& half = premium ? track.paidTrackState : track.freeTrackState;
  // Built while the level is still unclaimed, so clothing or a trail that the player owns by now
  // is already exchanged for the substitute. After the mark it would appear as the original prize.
  const game::SeasonData season = SeasonOf(request, Now(request));
  auto item =
      std::ranges::find(season.seasonRewardTrack.rewardTrack, score, &game::RewardTrackItemBase::score);
  if (item == season.seasonRewardTrack.rewardTrack.end() || track.rewardPoints < score ||
      half.IsClaimed(score))
    throw Refusal(409, "that level can't be collected");
  // Each score has two neighbours on the track, the free item and then the paid one, and the
  // search stops at the free one. With levels at 100 and 200, a search for 200 finds index 2, and
  // its paid half is index 3.
  if (premium) ++item;
  LootboxReward bag = RewardOf(request, *item);
  half.LocalClaimReward(score);
  return Reply(request, std::move(bag));
}

// The currencies go in as they are, since they grew with the tier when the mission was made. Only
// the lootbox is rolled by tier here, with 1 as the least.
LootboxReward GainOf(Request& request, const MissionData& mission) {
  LootboxReward bag;
  if (mission.rewards.lootbox)
    bag = Lootboxes::Roll(request, mission.rewards.lootbox->id, std::max(Own(request).tier, 1));
  for (const auto& [currency, amount] : mission.rewards.currencies)
    Put(bag, Goods::Currency, currency, amount);
  return bag;
}

Answer ClaimMission(Request& request) {
  CheckSeason(request);
  SeasonTrack& track = Own(request).track;
  MissionData* mission = game::FindById(track.missions, request.Need("missionId"));
  if (!mission || mission->claimed || !mission->IsCompleted())
    throw Refusal(409, "that mission can't be collected");
  // The copy keeps the points and rewards as they were when the mission was finished, whatever
  // collecting does to the mission in the list.
  const MissionData finished = *mission;
  mission->OnCollected_Local();
  game::AddTo(track.rewardPoints, finished.rewards.rewardPoints);
  return Reply(request, GainOf(request, finished));
}

// ---------------------------------------------------------------- calendar

void Begin(Request& request) {
  PersonalSeason& own = Own(request);
  own.tier = game::BestTier(request.account->player);
  // Leaves the track without missions. Reset calls Renew itself, and CatchUp gets there through
  // its check of the deadline. The bookmark of the season stays, so a reset doesn't count as a
  // turn of the calendar.
  own.track = {};
}

// What the player has earned and not collected.
LootboxReward LeftIn(Request& request, const Period& season) {
  // Adds points to the stored track but marks nothing as collected, so a second call would count
  // the same missions again. The track has to be emptied afterwards, as Begin does.
  SeasonTrack& track = Own(request).track;
  LootboxReward bag;
  for (const MissionData& mission : track.missions) {
    if (!mission.IsCompleted() || mission.claimed) continue;
    // All missions are counted before the levels are looked at, because their points may open
    // some: 90 points and a finished mission worth 20 also bring the level at 100.
    game::AddTo(track.rewardPoints, mission.rewards.rewardPoints);
    AddOwed(bag, [&] { return GainOf(request, mission); });
  }
  // Flips with each item, relying on SeasonFor's order of free and then paid for every level.
  bool premium = false;
  for (const auto& item : SeasonOf(request, season).seasonRewardTrack.rewardTrack) {
    const game::SeasonRewardTrackState& half = premium ? track.paidTrackState : track.freeTrackState;
    premium = !premium;
    if (item.score <= track.rewardPoints && !half.IsClaimed(item.score))
      AddOwed(bag, [&] { return RewardOf(request, item); });
  }
  return bag;
}

void Renew(Request& request) {
  PersonalSeason& own = Own(request);
  RenewMissions(request, Table(request), own.tier, own.track);
  const std::string news(game::ALERT_TYPE_NEW_SEASON_MISSIONS);
  // One alert is enough: while an earlier one is still there, a renewal adds no second.
  if (!game::FindById(request.account->player.alerts, news)) request.account->AddAlert(news, news);
}

// ---------------------------------------------------------------- the developers' bot

std::string Report(const Request& request) {
  return "The season has " + std::to_string(Own(request).track.rewardPoints) + " points.";
}

std::string Reset(Request& request, const BotArguments&) {
  Begin(request);
  Renew(request);
  return "The season begins anew.";
}

std::string SetPoints(Request& request, const BotArguments& arguments) {
  Own(request).track.rewardPoints = std::max(arguments.amount, 0);
  return Report(request);
}

std::string AddPoints(Request& request, const BotArguments& arguments) {
  int& points = Own(request).track.rewardPoints;
  // Taking away more than there is ends at zero: 30 points and an amount of -50 give 0. Levels
  // that were collected stay collected.
  points = std::max(game::Sum(points, arguments.amount), 0);
  return Report(request);
}

std::string Subscribe(Request&, const BotArguments&) { return "Both tracks are open to everybody."; }

// The one that is named, or the first that isn't finished.
std::string CompleteMission(Request& request, const BotArguments& arguments) {
  for (MissionData& mission : Own(request).track.missions) {
    // A named mission that is finished already is passed over too, so asking for it again ends in
    // the refusal.
    if (mission.IsCompleted() || (!arguments.target.empty() && arguments.target != mission.id)) continue;
    mission.score = mission.target;
    return mission.id + " is finished.";
  }
  throw Refusal(400, "there is no such mission to finish");
}

std::string ExpireMissions(Request& request, const BotArguments&) {
  // Only makes the deadline due. The list itself changes when CatchUp next runs, whose comparison
  // also accepts the very moment of the deadline.
  Own(request).track.missionsDeadline = request.now;
  return "There are new missions.";
}

// Owns the table, which is read once and stays const, so the references that Table hands out hold
// as long as this object lives.
class Season : public Subject, public TeachesTheBot {
 public:
  explicit Season(const std::filesystem::path& content) : table(SeasonTable::Read(content)) {}
  const SeasonTable table;

  std::vector<Route> Routes() const override {
    return {{"POST", "/api/season", State},
            {"GET", "/api/season/data", Data},
            {"POST", "/api/season/claim", ClaimLevel},
            {"POST", "/api/season/mission/claim", ClaimMission}};
  }

  void CatchUp(Request& request) override {
    PersonalSeason& own = Own(request);
    if (std::optional<Bookmark::Turn> turn = own.season.TurnTo(kSeasons, request.now)) {
      // LeftIn needs the old tier and track, so it has to run before Begin. When no season has
      // ended there is nothing to leave, but the track is begun all the same.
      if (turn->ended)
        LeaveInMenu(request, "season.leftovers", "season-" + std::to_string(turn->ended->number),
                    LeftIn(request, *turn->ended));
      Begin(request);
      request.states->seasonState.reset();  // opening them may have counted for the season that is over
    }
    if (request.now >= own.track.missionsDeadline) Renew(request);
  }

  void Count(Request& request, const Deed& deed) override {
    // The state is attached only when a score has really changed, so a deed that moves nothing
    // adds nothing here.
    if (Advance(table, deed, Own(request).track.missions)) request.states->seasonState = StateOf(request);
  }

  std::vector<BotCommand> BotCommands() const override {
    return {{"reset season", Reset},
            {"set season points", SetPoints},
            {"add season points", AddPoints},
            {"season subscribe 5 m", Subscribe},
            {"season complete season-mission", CompleteMission},
            {"expire season-missions", ExpireMissions}};
  }
};

const SeasonTable& Table(const Request& request) { return request.subjects->Get<Season>().table; }

}  // namespace

SUBJECT(Season);

}  // namespace server
