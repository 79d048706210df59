/*
 * Keeps a score and a number of collected levels for each achievement in the account's
 * AchievementBook. Scores move in Follow, which CatchUp calls without a deed and Count with one;
 * the bot's commands set them directly. Collecting has two stages: ClaimLevel turns a reached
 * target into points, and ClaimReward compares the points with the track of rewards. Points are a
 * threshold and aren't spent there. StateOf turns the book into what the game is shown.
 */
#include <algorithm>

#include "game/data/data_context.h"
#include "game/data/find.h"
#include "game/data/goals/achievements.h"
#include "game/data/player/player_data.h"
#include "game/data/rewards/claim_answers.h"
#include "game/data/tables.h"
#include "server/achievements/challenges.h"
#include "server/developer/bot.h"
#include "server/races/announced_race.h"
#include "server/rewards/reward_book.h"
#include "server/storage/account.h"
#include "server/subjects/subject.h"

// Achievements: what players have done since their first race, and the track of rewards that it opens.
namespace server {

namespace {

using game::AchievementItemData;
using game::AchievementTrack;
using Reward = game::CustomRewardTrackItemData;

// What the database keeps of a player's achievements.
struct AchievementBook {
  struct Entry {
    FIELDS(Entry, score, level)
    int score = 0;
    int level = 0;  // how many he has collected
  };
  FIELDS(AchievementBook, entries, levelsWon, points, claimed)
  engine::OrderedMap<std::string, Entry> entries;  // by the achievement's id
  // The scenes of won races, each once. Their number is the score of the LevelsWon challenge.
  std::vector<std::string> levelsWon;
  int points = 0;
  std::vector<int> claimed;  // scores on the track of rewards
};

AchievementBook& Own(const Request& request) { return request.account->State<AchievementBook>(); }

const game::AchievementsDataResponse& Table() { return *game::DataContext::Current().tables->achievements; }

const std::vector<Reward>& Rewards() {
  // Stands in when the table names a track that doesn't exist, and is static because callers get a
  // reference.
  static const std::vector<Reward> none;
  const game::Tables& tables = *game::DataContext::Current().tables;
  const auto* track = game::FindById(tables.customRewardTracks->customTracks, Table().rewardTrackId);
  return track ? track->rewardTrack : none;
}

int LevelsOf(const AchievementItemData& item) { return static_cast<int>(item.levels.size()); }

AchievementTrack StateOf(const Request& request) {
  const AchievementBook& own = Own(request);
  AchievementTrack state{own.claimed, {}, own.points};
  for (const AchievementItemData& item : Table().achievements) {
    const AchievementBook::Entry* entry = own.entries.Find(item.id);
    if (!entry) continue;
    // After the last level has been collected, entry->level equals the number of levels, so the
    // index is held at the last one. With targets 10, 50 and 100, level 3 and score 130, `next` is
    // 2, and the game is shown a target of 100 and a score of 100.
    const int last = item.levels.back().target, next = std::min(entry->level, LevelsOf(item) - 1);
    state.progress.push_back({item.id, entry->level, item.levels[size_t(next)].target,
                              std::min(entry->score, last), entry->score >= last, last});
  }
  return state;
}

// ---------------------------------------------------------------- claims

Answer List(Request& request) { return Json(StateOf(request)); }

// A level that can't be collected, or not any more, changes nothing.
Answer ClaimLevel(Request& request) {
  const AchievementItemData* item = AchievementItemData::FindItemById(request.Need("achievementId"));
  if (!item) throw Refusal(400, "unknown achievement");
  AchievementBook& own = Own(request);
  AchievementBook::Entry& entry = own.entries[item->id];
  // The game sends the number of levels collected so far, which is also the index of the one it
  // wants. That makes a repeated request harmless: once level 0 is collected the entry stands at
  // 1, and a second request for 0 no longer matches.
  if (request.Number("level") == entry.level && entry.level < LevelsOf(*item)) {
    const AchievementItemData::Level& level = item->levels[size_t(entry.level)];
    if (level.reward && entry.score >= level.target) {
      ++entry.level;
      game::AddTo(own.points, level.reward->achievementPoints);
    }
  }
  return Json(game::AchievementsResponse{StateOf(request)});
}

// The game has credited money already, so what can't be had makes it begin anew.
Answer ClaimReward(Request& request) {
  const int score = request.Number("score");
  AchievementBook& own = Own(request);
  const Reward* item = Reward::FindItem(Rewards(), score);
  // A reward is identified by the score at which it opens. With 300 points the one at 250 can be
  // had once, and the points stay at 300. The refusal comes before anything is given or noted.
  if (!item || own.points < score || game::Contains(own.claimed, score))
    throw Refusal(409, "that reward can't be collected");
  game::AchievementClaimResponse answer;
  answer.rewards = Give(request, RewardOf(request, *item));
  // Noted after Give, so an exception there leaves the reward uncollected, and before StateOf, so
  // the answer already shows it as claimed.
  own.claimed.push_back(score);
  answer.achievementState = StateOf(request);
  return Json(answer);
}

// ---------------------------------------------------------------- counting

History HistoryOf(const Request& request) { return {request.account->player, Own(request).levelsWon}; }

const Challenge& ChallengeOf(const AchievementItemData& item) { return *Challenge::Find(item.challenge); }

// Tells whether any has moved.
bool Follow(const Request& request, const Deed* deed) {
  AchievementBook& own = Own(request);
  const History history = HistoryOf(request);
  bool moved = false;
  for (const AchievementItemData& item : Table().achievements) {
    const Challenge& challenge = ChallengeOf(item);
    // Asked before the next line, whose [] creates the entry.
    const bool isNew = !own.entries.Contains(item.id);
    int& score = own.entries[item.id].score;
    const int before = score;
    // The order matters: a new entry begins with what the history shows, then the deed is added,
    // and Now comes last to raise challenges that only the history counts. `before` is 0 for a new
    // entry, so one that begins at 0 doesn't count as moved.
    if (isNew) score = challenge.Start(history);
    if (deed) score = challenge.After(*deed, score);
    score = challenge.Now(history, score);
    moved |= score != before;
  }
  return moved;
}

// ---------------------------------------------------------------- the developers' bot

std::string Points(const Request& request) {
  return "The player has " + std::to_string(Own(request).points) + " achievement points.";
}

std::string Reset(Request& request, const BotArguments&) {
  AchievementBook& own = Own(request);
  own = {};
  // The entries are made here so that Follow doesn't take them for new and fill them from the
  // history again. Challenges without an `add` function still rise to what the history shows at
  // the next Follow.
  for (const AchievementItemData& item : Table().achievements) own.entries[item.id] = {};
  return "The achievements begin anew.";
}

std::string SetPoints(Request& request, const BotArguments& arguments) {
  Own(request).points = std::max(arguments.amount, 0);
  return Points(request);
}

std::string AddPoints(Request& request, const BotArguments& arguments) {
  // A negative amount takes points away, and SetPoints stops at 0: 30 points and -50 leave 0.
  // Rewards claimed before stay claimed.
  return SetPoints(request, {"", game::Sum(Own(request).points, arguments.amount)});
}

std::string CompleteAll(Request& request, const BotArguments&) {
  for (const AchievementItemData& item : Table().achievements) {
    int& score = Own(request).entries[item.id].score;
    // Only raises scores. The levels still have to be collected one by one through ClaimLevel.
    score = std::max(score, item.levels.back().target);
  }
  return "All achievements can be collected.";
}

std::string Progress(Request& request, const std::string& id, int64_t score) {
  // Checked before [] below, which would otherwise create an entry for an id that the table
  // doesn't have.
  if (!AchievementItemData::FindItemById(id)) throw Refusal(400, "there is no such achievement");
  int& own = Own(request).entries[id].score;
  own = std::max(game::Sum(score, 0), 0);
  return id + " is at " + std::to_string(own) + ".";
}

std::string SetProgress(Request& request, const BotArguments& arguments) {
  return Progress(request, arguments.target, arguments.amount);
}

std::string AddProgress(Request& request, const BotArguments& arguments) {
  // Find creates nothing, so an unknown id gets as far as the check in Progress. The sum is made
  // in 64 bits, where two ints can't overflow.
  const AchievementBook::Entry* entry = Own(request).entries.Find(arguments.target);
  return Progress(request, arguments.target, int64_t(entry ? entry->score : 0) + arguments.amount);
}

class Achievements : public Subject, public TeachesTheBot {
 public:
  // Stops the start when the table has an achievement without levels or with a challenge that
  // kChallenges lacks. Other code here relies on that: it calls levels.back() and dereferences
  // Challenge::Find without a test.
  explicit Achievements(const std::filesystem::path& content) {
    for (const AchievementItemData& item : Table().achievements)
      if (item.levels.empty() || !Challenge::Find(item.challenge))
        throw std::runtime_error("achievement " + item.id + ": nobody counts '" + item.challenge + "'");
    std::ranges::for_each(Rewards(), PrizeCheck(content));
  }

  std::vector<Route> Routes() const override {
    return {{"GET", "/api/achievements", List},
            {"POST", "/api/achievements/claim", ClaimLevel},
            {"POST", "/api/achievements/reward/claim", ClaimReward}};
  }

  void CatchUp(Request& request) override { Follow(request, nullptr); }

  void Count(Request& request, const Deed& deed) override {
    // The track is noted before Follow, so that the LevelsWon challenge counts this race in the
    // same pass. The state goes into the answer only when a score has moved.
    if (deed.kind == Deed::Kind::RaceWon && deed.race)
      game::AddOnce(Own(request).levelsWon, deed.race->race.scene);
    if (Follow(request, &deed)) request.states->achievementState = StateOf(request);
  }

  std::vector<BotCommand> BotCommands() const override {
    return {{"achievement reset", Reset},
            {"add achievement points", AddPoints},
            {"set achievement points", SetPoints},
            {"complete achievement all", CompleteAll},
            {"add achievement progress", AddProgress},
            {"set achievement progress", SetProgress}};
  }
};

}  // namespace

SUBJECT(Achievements);

}  // namespace server
