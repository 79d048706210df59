/*
 * Plays the season as one player over HTTP: missions, reward levels, the change of the day and the
 * change of the season. The fixture adds the season's requests to ServerDeeds, and Do picks the
 * deed that should advance a given mission. Time passes only when a test sets the clock `now`, and
 * the next request then meets the new day or season. Two tests do without that play: one calls
 * RenewMissions directly, the other compares the season table with texts and pictures.
 */
#include <gmock/gmock.h>

#include "game/data/find.h"
#include "game/data/shipped/localization_database.h"
#include "server/requests/request.h"
#include "server/season/missions.h"
#include "server/season/season_table.h"
#include "tests/server/deeds.h"

using game::MissionData;
using game::SeasonData;
using game::SeasonRewardTrackState;
using game::SeasonTrack;

namespace {

// The Collect helpers ask for the season first and claim with its id, so they reach only the
// season that runs at `now`. A claim for one that is over must be posted by hand with an id kept
// from before.
class ServerSeason : public ServerDeeds {
 protected:
  SeasonTrack Track() { return rider.Read<game::SeasonResponse>(rider.Post("/api/season")).seasonState; }
  SeasonData Season() { return rider.Read<SeasonData>(rider.Get("/api/season/data")); }
  PlayerClient::Answer CollectMission(const std::string& id) {
    return rider.Post("/api/season/mission/claim?missionId=" + id + "&seasonId=" + Season().id);
  }
  // A level is named by the points it needs, and its half by "free" or "paid".
  PlayerClient::Answer CollectLevel(int score, const char* track) {
    return rider.Post("/api/season/claim?score=" + std::to_string(score) + "&seasonId=" + Season().id +
                      "&trackId=" + track);
  }

  // A new transaction id makes each box a purchase of its own. The state is fetched afterwards,
  // while the other deeds take it from their own answer.
  SeasonTrack Unpack() {
    rider.Post("/api/purchases?purchaseItemId=reward.daily.box&uniqueTransactionId=" + engine::NewGuid());
    return Track();
  }

  // What the texts of a mission ask for.
  SeasonTrack Do(const server::SeasonTable::Mission& mission) {
    using enum server::Deed::Kind;
    // An answer without a season state becomes an empty track. The caller then doesn't find its
    // mission there and fails with a message.
    const auto told = [](const States& states) { return states.seasonState.value_or(SeasonTrack{}); };
    // This comes before the switch, because a story mission needs a duel whatever its deed is.
    if (mission.story) return told(Duel());
    switch (mission.deed) {
      case PartUpgraded:
        return told(ImproveAnyPart());
      case RankRaised:
        return told(Improve(game::UpgradeType::Rank));
      case MentorUpgraded:
        return told(Teach());
      case BoxOpened:
        return Unpack();
      default:
        return told(Race());
    }
  }

  // Read from the same content folder as the server's, so that the missions it lists can be found
  // here by their type.
  const server::SeasonTable table = server::SeasonTable::Read(CONTENT_DIR);
};

// Day after day he does what the missions ask for, until he has met every kind.
TEST_F(ServerSeason, EveryMissionAdvancesByItsDeedAndCanBeFinishedThatDay) {
  std::set<std::string> met;
  // Ends as soon as every kind has been met, or after 60 days, when the check at the end names
  // those that are missing.
  for (int day = 0; day < 60 && met.size() < table.daily.size() + table.repeated.size(); ++day) {
    if (day == 10)  // by then he has earned something to teach and to screw on
      for (const char* gift : {"mentors", "currencies"}) rider.Post("/api/dev/shop/" + std::string(gift));
    if (day >= 10)
      rider.Post("/api/purchases?purchaseItemId=bundle.shop.box.epic&uniqueTransactionId=" +
                 engine::NewGuid());
    const SeasonTrack today = Track();
    for (const MissionData& listed : today.missions) {
      SCOPED_TRACE(listed.id + " on day " + std::to_string(day));
      const server::SeasonTable::Mission& kind = *table.FindMission(listed.type);
      // Within this loop the name hides the fixture's clock; the `now` that is moved on after the
      // loop is the clock again.
      const SeasonTrack now = Track();  // the missions before have brought this one on, too
      int score = game::FindById(now.missions, listed.id)->score;
      for (int tries = 0; score < listed.target && tries < 25; ++tries) {
        const SeasonTrack told = Do(kind);
        const MissionData* mission = game::FindById(told.missions, listed.id);
        ASSERT_TRUE(mission) << "the answer tells nothing of it";
        // Usually each deed must add at least one: from 3 to 4 or more. A mission to be done in
        // one race may stay at 3, as the next race can be no better than the best so far.
        EXPECT_GE(mission->score, score + !kind.inOneRace);
        score = mission->score;
      }
      // Equality is meant: a deed that brings more than is needed must not lift the score above
      // the target.
      ASSERT_EQ(score, listed.target);
      // Read just before the claim, so that the difference is the reward of this mission alone.
      const int points = Track().rewardPoints;
      EXPECT_EQ(CollectMission(listed.id).status, 200);
      EXPECT_EQ(Track().rewardPoints, points + listed.rewards.rewardPoints);
      met.insert(listed.id);
    }
    now += server::kDay;
  }
  for (const auto* kinds : {&table.daily, &table.repeated})
    for (const auto& kind : *kinds) EXPECT_TRUE(met.contains(kind.id)) << kind.id << " never came up";
  EXPECT_GE(met.size(), 20u);
}

TEST_F(ServerSeason, AMissionToTeachAMentorIsForWhoeverCanPayForIt) {
  game::PlayerData player = rider.Player();
  player.mentors[game::DataContext::Current().tables->mentors->mentors.front().id] = {1, 9999};
  // RenewMissions is called here without a server and looks at this player through the global
  // context. He is a local variable, so the pointer has to be cleared before the test ends.
  game::DataContext::Current().player = &player;
  const auto toTeach = [&] {
    int offered = 0;
    // Each day starts with an empty track, so its missions are all drawn anew and none is carried
    // over.
    for (server::Request day; day.now < 30 * server::kDay; day.now += server::kDay) {
      SeasonTrack track;
      server::RenewMissions(day, table, 1, track);
      for (const MissionData& mission : track.missions)
        offered += table.FindMission(mission.type)->deed == server::Deed::Kind::MentorUpgraded;
    }
    return offered;
  };
  // Between the two counts only the money changes, so it alone decides whether such missions are
  // offered.
  player.currencies = {};
  EXPECT_EQ(toTeach(), 0);
  player.currencies["SOFT_CURRENCY"] = 1'000'000;
  EXPECT_GT(toTeach(), 0);
  game::DataContext::Current().player = nullptr;
}

TEST_F(ServerSeason, WhatItTellsOfHasTextsAndPictures) {
  game::LocalizationDatabase texts;
  texts.SetLanguange(game::SystemLanguage::English);
  const std::string looks = engine::ReadFile(CONTENT_DIR "/season/looks.xml").value_or("");
  for (const auto* kinds : {&table.daily, &table.repeated})
    for (const auto& kind : *kinds) {
      for (const char* part : {"", "_TEXT"})
        EXPECT_TRUE(texts.Contains("SEASON_MISSION_" + kind.id + part)) << kind.id;
      // The closing quote belongs to the search, or an icon whose name merely begins the same
      // would do.
      EXPECT_THAT(looks, testing::HasSubstr("<icons id=\"" + kind.icon + "\"")) << kind.id;
    }
  for (const auto& season : table.seasons) {
    EXPECT_TRUE(texts.Contains("SEASON_" + season.id) && texts.Contains("SEASON_" + season.id + "_STORY"));
    EXPECT_TRUE(std::filesystem::exists(CONTENT_DIR "/server/storage/" +
                                        season.picture.substr(std::string("storage://").size())));
  }
}

TEST_F(ServerSeason, EachLevelOfEachSeasonPaysBothHalvesOnce) {
  for (size_t turn = 0; turn < table.seasons.size(); ++turn) {
    // Five seconds into the next season; one turn for each season in the table.
    now = server::kSeasons.At(now).end + 5;
    const SeasonData season = Season();
    SCOPED_TRACE(season.seasonName);
    // Thirty levels with two entries each: even indices are the free halves, odd ones the paid
    // halves.
    ASSERT_EQ(season.seasonRewardTrack.rewardTrack.size(), 60u);
    const int last = season.seasonRewardTrack.TotalPoints();
    EXPECT_EQ(CollectLevel(season.seasonRewardTrack.rewardTrack[0].score, "free").status, 409) << "no points";
    // The total of the track reaches every level at once, so the claims below can't fail for want
    // of points.
    Tell("set season points " + std::to_string(last));
    for (size_t i = 0; i < season.seasonRewardTrack.rewardTrack.size(); ++i) {
      const auto& item = season.seasonRewardTrack.rewardTrack[i];
      const char* half = i % 2 ? "paid" : "free";
      SCOPED_TRACE(std::to_string(item.score) + " " + half + " " + item.type);
      const game::PlayerData before = rider.Player();
      const auto answer = rider.Read<game::SeasonClaimResponse>(CollectLevel(item.score, half));
      // For a currency the parameter is the amount as text, and for a trail effect it is the
      // effect's id.
      if (item.IsCurrency())
        EXPECT_EQ(rider.Player().GetCurrency(item.type),
                  before.GetCurrency(item.type) + std::stoi(item.parameter));
      else if (item.type == "TRAIL_EFFECT")
        EXPECT_THAT(answer.rewards.trailEffects, testing::ElementsAre(item.parameter));
      else
        EXPECT_FALSE(answer.rewards.Empty());
      EXPECT_EQ(CollectLevel(item.score, half).status, 409);
    }
    const SeasonTrack track = Track();
    for (const SeasonRewardTrackState* half : {&track.freeTrackState, &track.paidTrackState}) {
      EXPECT_EQ(half->claimed.size(), 30u);
      EXPECT_TRUE(half->unclaimed.empty());
    }
  }
}

TEST_F(ServerSeason, MissionsAreRenewedByTheDayAndPointsByTheSeason) {
  // Half a day into a new season, so that the missions' deadline comes well before the season's
  // end.
  now = server::kSeasons.At(now).end + server::kDay / 2;
  const SeasonTrack first = Track();
  EXPECT_EQ(first.missions.size(), table.repeated.size() + 5);
  EXPECT_EQ(first.freeTrackState.unclaimed.size(), 30u) << "also those that are still to be reached";
  EXPECT_FALSE(first.freeTrackState.requireSeasonPass);
  EXPECT_TRUE(first.paidTrackState.requireSeasonPass);
  ASSERT_EQ(first.newAlerts.size(), 1u);
  // Repeated missions stand first and those of the day after them, so this takes one of each sort.
  const std::string again = first.missions[0].id, finished = first.missions.back().id;
  Tell("season complete season-mission " + again);
  Tell("season complete season-mission " + finished);
  EXPECT_EQ(CollectMission(first.missions[table.repeated.size()].id).status, 409) << "not finished";
  EXPECT_EQ(CollectMission(again).status, 200);
  // A repeated mission starts from zero once it is collected, and keeps its place in the list.
  EXPECT_EQ(Track().missions[0].score, 0);
  const int points = Track().rewardPoints;
  EXPECT_GT(points, 0);

  now = first.missionsDeadline;
  const SeasonTrack second = Track();
  // Five new ones of the day, and the finished one that nobody has collected.
  EXPECT_EQ(second.missions.size(), table.repeated.size() + 6) << "what is finished waits to be collected";
  EXPECT_TRUE(game::FindById(second.missions, finished)->IsCompleted());
  EXPECT_EQ(second.rewardPoints, points);
  EXPECT_GT(second.missionGenerationTime, first.missionGenerationTime);
  EXPECT_EQ(second.newAlerts.size(), 1u) << "one reminder is enough";

  // Nothing that he has earned is lost, and nothing comes twice.
  Tell("set season points 30");
  EXPECT_EQ(CollectLevel(10, "free").status, 200);
  // Kept now, because after the end Season() answers with the next one.
  const std::string over = "&seasonId=" + Season().id;
  now = Season().endsAt;
  const SeasonTrack next = Track();
  EXPECT_EQ(next.rewardPoints, 0);
  EXPECT_TRUE(next.freeTrackState.claimed.empty());
  EXPECT_EQ(rider.Post("/api/season/claim?score=10&trackId=paid" + over).status, 409);
  const game::PlayerData player = rider.Player();
  // The old season takes no more claims; what was reached but not collected waits as a single
  // present.
  ASSERT_EQ(player.unfinishedPurchases.size(), 1u);
  const game::UnfinishedPurchase& present = player.unfinishedPurchases[0];
  EXPECT_EQ(present.reward.currencies.Get("HARD_CURRENCY"), 5) << "the premium half of the second level";
  EXPECT_EQ(rider.Post("/api/claim?uniqueTransactionId=" + present.uniqueTransactionId).status, 200);
  EXPECT_GE(rider.Player().GetCurrency("HARD_CURRENCY"), player.GetCurrency("HARD_CURRENCY") + 5);
  // Seasons pass in which he earns no points, and the collected present must not come back.
  now = now + 12 * server::kWeek;
  EXPECT_TRUE(rider.Player().unfinishedPurchases.empty());
}

}  // namespace
