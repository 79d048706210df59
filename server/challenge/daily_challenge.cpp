/*
 * Serves the daily challenge from the first look to the last box. Today shows the plan's challenge
 * without storing it; Enter stores a copy with the chosen tier in the account, and the races,
 * retries and claims then work on that copy. Announce takes an attempt before a race, and Book
 * gives it back after a win and moves on to the next mission. When no attempt is left, SellRetry
 * or GiveRetry sets one. Claim hands out the reward of a finished mission once.
 */
#include "game/data/data_constants.h"
#include "game/data/data_context.h"
#include "game/data/player/player_data.h"
#include "game/data/rewards/claim_answers.h"
#include "platform/videos/offers/video_offer.h"
#include "server/challenge/challenge_plan.h"
#include "server/races/announced_race.h"
#include "server/rewards/lootboxes.h"
#include "server/rewards/reward_book.h"
#include "server/storage/account.h"
#include "server/subjects/subject.h"

// Five races a day against one host, each harder than the one before. The player chooses a tier and keeps to
// it. Losing takes an attempt; each race that he wins leaves a box.
namespace server {

namespace {

using game::ChallengeData;
using game::ChallengeMission;
using game::ChallengeProgress;

// The challenge that he entered last. It stays as it was when he entered, whatever he buys for his bike.
struct EnteredChallenge {
  FIELDS(EnteredChallenge, challenge, retriesBought, videosWatched, announced)
  ChallengeData challenge;  // without an id: he has never entered one
  // Both count within this challenge: Enter sets them back to 0, and the next price and the video
  // limit follow from them.
  int retriesBought = 0, videosWatched = 0;
  Bookmark announced;
};

bool TakesFuel() { return game::DataContext::Current().IsFlagEnabled("DailyChallengeFuel"); }

int VideosADay() { return platform::VideoOffer::Of("DailyChallenges").perDay; }

// That challenge, which must be the one that he is in.
EnteredChallenge& Entered(Request& request) {
  EnteredChallenge& entered = request.account->State<EnteredChallenge>();
  // The id in the request stops a call that was meant for an earlier challenge once he has entered
  // a newer one.
  if (entered.challenge.id.empty() || entered.challenge.id != request.Need("id"))
    throw Refusal(410, "he isn't in that challenge");
  return entered;
}

class DailyChallenge : public Subject, public RaceHost {
 public:
  explicit DailyChallenge(const std::filesystem::path& content)
      : plan_(ReadServerTable<ChallengePlan>(content, "challenge")) {}

  std::vector<Route> Routes() const override {
    return {{"POST", "/api/challenge/daily", Today},
            {"POST", "/api/challenge/enter", Enter},
            {"POST", "/api/challenge/attempt/purchase", SellRetry},
            {"POST", "/api/challenge/attempt/ad", GiveRetry},
            {"POST", "/api/challenge/reward/claim", Claim}};
  }

  bool Hosts(game::GameMode mode) const override { return mode == game::GameMode::Challenge; }
  Field Announce(Request& request, Race& race) override;
  void Book(Request& request, const RaceResult& result) override;

 private:
  // The routes are static functions, so they reach the plan through the subject that the request
  // knows.
  static const ChallengePlan& Plan(const Request& request) {
    return request.subjects->Get<DailyChallenge>().plan_;
  }
  static Answer Today(Request& request);
  static Answer Enter(Request& request);
  static Answer SellRetry(Request& request);
  static Answer GiveRetry(Request& request);
  static Answer Claim(Request& request);

  ChallengePlan plan_;
};

// Yesterday's comes once more while a box of it waits.
Answer DailyChallenge::Today(Request& request) {
  EnteredChallenge& entered = request.account->State<EnteredChallenge>();
  const Period day = kDays.At(request.now);
  const ChallengePlan& plan = Plan(request);
  const bool isToday = entered.challenge.id == ChallengePlan::IdOf(day);
  // An entered challenge is shown as stored, with his progress. An older one with a box left takes
  // the place of today's in this answer.
  ChallengeData challenge =
      isToday || entered.challenge.HasUnclaimedRewards() ? entered.challenge : plan.Of(request, day);
  // Enter has emptied the stored babble, so it is filled in here, on the copy that is sent.
  challenge.babble = plan.LinesOf(challenge.host);
  const bool unlocked = game::DataContext::Current().IsFlagEnabled("EnterDailyChallenges");
  // TurnTo comes last in the condition, so the bookmark is left alone while challenges are locked
  // or this one isn't available.
  if (unlocked && challenge.Available() && entered.announced.TurnTo(kDays, request.now)) {
    std::erase_if(request.account->player.alerts, [](const game::Alert& alert) {
      return alert.category == game::ALERT_TYPE_NEW_DAILY_CHALLENGE;
    });
    challenge.newAlerts = {request.account->AddAlert(game::ALERT_TYPE_NEW_DAILY_CHALLENGE, challenge.id)};
  }
  return Json(challenge);
}

Answer DailyChallenge::Enter(Request& request) {
  EnteredChallenge& entered = request.account->State<EnteredChallenge>();
  const Period day = kDays.At(request.now);
  if (request.Need("id") != ChallengePlan::IdOf(day)) throw Refusal(410, "that challenge is over");
  if (!game::DataContext::Current().IsFlagEnabled("EnterDailyChallenges"))
    throw Refusal(409, "he hasn't unlocked challenges");
  // Once the day's id is stored the tier is fixed. Entering again would reset the attempts and the
  // count of retries.
  if (entered.challenge.id == request.Get("id")) throw Refusal(409, "he has chosen a tier already");
  // Built anew, not taken from what Today sent. The dice roll the same again, but a bike gained in
  // between can change the one that a tier uses.
  ChallengeData challenge = Plan(request).Of(request, day);
  const game::ChallengeTier* tier = challenge.GetChallengeTier(request.Number("tier"));
  if (!tier) throw Refusal(400, "unknown tier");
  if (!request.account->player.IsBikeAvailable(game::BikeData::Find(tier->bikeId)))
    throw Refusal(409, "he lacks its bike");

  // tier points into challenge, so it is read before the move below.
  challenge.progress.selectedTier = tier->tier;
  challenge.progress.canWatchAd = VideosADay() > 0;
  challenge.babble = {};  // belongs to the plan
  // Replaces the challenge entered before, together with its progress and claims.
  entered.challenge = std::move(challenge);
  entered.retriesBought = entered.videosWatched = 0;
  return Json(entered.challenge.progress);
}

// ---------------------------------------------------------------- races

// A race that is begun takes an attempt, so that nobody keeps it by leaving when he falls behind.
Field DailyChallenge::Announce(Request& request, Race& race) {
  ChallengeData& challenge = request.account->State<EnteredChallenge>().challenge;
  const ChallengeMission* mission = challenge.CurrentMission();
  if (challenge.id != race.gameModeParam || !challenge.Available())
    throw Refusal(410, "that challenge is over, or he isn't in it");
  const game::ChallengeTier& tier = *challenge.SelectedTier();
  if (!mission || !race.Level() || race.Level()->id != tier.trackId || race.bikeId != tier.bikeId)
    throw Refusal(409, "that isn't his next race");
  if (!challenge.progress.AttemptsLeft()) throw Refusal(409, "he has no attempt left");
  // Comes after the other checks because it takes the fuel: a race that is refused for another
  // reason must not cost any.
  if (TakesFuel() && !request.account->player.fuel.Consume(request.now))
    throw Refusal(409, "the tank is empty");
  --challenge.progress.attemptsLeft;
  // Book recognises the mission by this ghost.
  return {1, {mission->ghostId}};
}

// A win brings the attempt back. The same race may have been announced twice; it is won once.
void DailyChallenge::Book(Request& request, const RaceResult& result) {
  ChallengeData& challenge = request.account->State<EnteredChallenge>().challenge;
  // A race of a challenge that he has since replaced changes nothing here.
  if (challenge.id != result.race.gameModeParam) return;
  const ChallengeMission* mission = challenge.CurrentMission();
  // After a first win currentMission has moved on, so a second result of the same race no longer
  // carries the current ghost. It still returns its attempt: from 2 attempts, two announcements
  // make 0 and two wins make 2 again, but one mission is won.
  const bool isNext = mission && !result.race.opponents.empty() &&
                      result.race.opponents.front().rider.ghostId == mission->ghostId;
  if (result.Won()) ++challenge.progress.attemptsLeft;
  if (result.Won() && isNext) ++challenge.progress.currentMission;
  // Set after a loss as well, since Announce has taken an attempt by then.
  request.states->challengeProgress = challenge.progress;
}

// ---------------------------------------------------------------- retries and boxes

Answer DailyChallenge::SellRetry(Request& request) {
  EnteredChallenge& entered = Entered(request);
  ChallengeProgress& progress = entered.challenge.progress;
  if (!entered.challenge.Available()) throw Refusal(410, "that challenge is over");
  // Retries are sold one at a time: the count is set to 1 below, not raised, which would swallow
  // attempts that he still had.
  if (progress.AttemptsLeft()) throw Refusal(409, "he has an attempt left");
  for (const auto& [currency, price] : progress.attemptPurchasePrice) Pay(request, currency, price);
  progress.attemptsLeft = 1;
  ++entered.retriesBought;
  // Reckoned from the plan's price, not from the last one paid, so that it rises evenly: with a
  // price of 10 the retries cost 10, 20, 30.
  for (const auto& [currency, price] : Plan(request).retryPrice)
    progress.attemptPurchasePrice[currency] = price * (entered.retriesBought + 1);
  return Json(game::ChallengePurchaseResponse{progress, request.account->player.currencies});
}

Answer DailyChallenge::GiveRetry(Request& request) {
  EnteredChallenge& entered = Entered(request);
  ChallengeProgress& progress = entered.challenge.progress;
  if (!entered.challenge.Available()) throw Refusal(410, "that challenge is over");
  if (progress.AttemptsLeft() || !progress.canWatchAd) throw Refusal(409, "no video earns him an attempt");
  progress.attemptsLeft = 1;
  // With 2 videos a day the first gives 1 < 2, so another may follow, and the second gives 2 < 2,
  // which ends it.
  progress.canWatchAd = ++entered.videosWatched < VideosADay();
  // Announce takes fuel as well, so without this the new attempt could be stuck at an empty tank.
  if (TakesFuel()) request.account->player.fuel.Credit(1, request.now);
  return Json(progress);
}

Answer DailyChallenge::Claim(Request& request) {
  // Available isn't asked here, unlike for retries, so a box can still be claimed after the
  // challenge has closed.
  ChallengeData& challenge = Entered(request).challenge;
  // Missions count from 0, so a missing number must not fall back to 0, which is the first race.
  const int number = request.Number("mission", -1);
  const game::ChallengeTier& tier = *challenge.SelectedTier();
  const ChallengeMission* mission = tier.GetMission(number);
  game::ChallengeRewardData answer;
  // A claim that is too early, repeated or for an unknown mission isn't refused: he gets his
  // progress and no reward.
  if (mission && challenge.IsMissionComplete(number) && !challenge.IsMissionClaimed(number)) {
    challenge.progress.claimed.push_back(number);
    answer.lootboxVisual = mission->lootboxVisual;
    // The mission's own reward is the plan's gold. Where there is none, the box is rolled, and the
    // tier goes into the roll.
    answer.reward =
        Give(request, mission->reward ? *mission->reward
                                      : Lootboxes::Roll(request, mission->lootboxVisual, tier.tier));
  }
  answer.progress = challenge.progress;
  return WithStates(request, std::move(answer));
}

SUBJECT(DailyChallenge);

}  // namespace

}  // namespace server
