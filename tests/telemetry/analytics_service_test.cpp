/*
 * Follows analytics events from the buffer to the platform clients and checks what each of them is
 * given. The tests set the consents with Allow(), start the service with Boot() and let time pass
 * with Run(); events buffered earlier wait for the start. Results are read back from the event
 * log, where the clients' calls are recorded by client and kind, or from the requests that reached
 * the scripted server. The remote variables come from that same server, so a test has to script
 * its answer before the fetch.
 */
#include <fstream>
#include <set>

#include "engine/core/log.h"
#include "game/foundation/device/background_helper.h"
#include "game/foundation/flags.h"
#include "game/telemetry/analytics/store_product.h"
#include "platform/analytics/engagement_client.h"
#include "tests/telemetry/telemetry_fixture.h"

namespace game {
namespace {

using platform::EventLog;
using testing::Contains;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::Not;

TEST_F(Telemetry, EventsWaitForTheStartAndLeaveInOrderAtTheirPace) {
  for (int i = 0; i < 25; ++i) AnalyticsService::BufferAnalyticsEvent(std::to_string(i));
  Run(2);
  EXPECT_THAT(EventLog::Read(), IsEmpty());
  // Game time is slowed to a tenth, yet the gaps below stay at about 0.21 seconds, so the pace
  // doesn't hang on the game's own clock.
  Time::scale = 0.1f;
  Boot();
  Boot();  // a reload
  Run(10);
  std::vector<Entry> events = Logged("engagement");
  // The 25 numbered events and three from each Boot(). At 0.21 seconds apiece the 30 gaps take 6.3
  // seconds, which fits into the ten that were run.
  ASSERT_EQ(events.size(), 31u);
  for (int i = 0; i < 25; ++i) EXPECT_EQ(events[i].name, std::to_string(i));
  for (int i = 2; i < 31; ++i) EXPECT_NEAR(events[i].time - events[i - 1].time, 0.21, 0.011) << i;
  EXPECT_THAT(NamesOf({events.begin() + 25, events.begin() + 29}),
              ElementsAre("AppStart", "GPUName", "CurrentPlatform", "AppStart"));
  // The second Boot() reports its events again but doesn't start the client a second time.
  EXPECT_EQ(Logged("engagement", "start").size(), 1u);
}

// The consents a player gives, and the full set of clients that may then hear something.
struct Answer {
  bool functionality, performance, marketing;
  std::set<std::string> clients;
};
class ByConsent : public Telemetry, public testing::WithParamInterface<Answer> {};

// A screen, an exception and a purchase are reported, so that clients with different interests
// each have something to pass on. The sets are compared whole: a client too many fails as well as
// one too few.
TEST_P(ByConsent, OnlyTheAllowedClientsHearAnything) {
  Allow(GetParam().functionality, GetParam().performance, GetParam().marketing);
  Boot();
  AnalyticsHit::EnterMenu("SHOP");
  AnalyticsHit::Exception("oops", 5, "http://x/a");
  AnalyticsService::PurchaseSuccessAnalytics("gold", {"gold", "Consumable", 1, "EUR"}, false);
  Run(3);
  std::set<std::string> clients;
  for (const Entry& entry : EventLog::Read()) clients.insert(entry.client);
  // The hits to /collect go out as requests and are told by the server, not by the log, so they
  // join the set under a name of their own.
  for (const auto& seen : server.TakeSeen())
    if (seen.target.starts_with("/collect")) clients.insert("collect");
  EXPECT_EQ(clients, GetParam().clients);
}
// No case grants more than one consent, so a client tied to the wrong group shows up. The
// engagement client is in all four sets, even without consent.
INSTANTIATE_TEST_SUITE_P(
    Groups, ByConsent,
    testing::Values(Answer{false, false, false, {"engagement"}},
                    Answer{true, false, false, {"engagement", "social"}},
                    Answer{false, true, false, {"engagement", "suite", "collect"}},
                    Answer{false, false, true, {"engagement", "attribution-1", "attribution-2"}}),
    [](const auto& each) { return std::to_string(each.index); });

TEST_F(Telemetry, ANoHoldsAtOnce) {
  Allow(true, true, true);
  Boot();
  Run(2);
  // Forgets the requests of the start, so that the count at the end covers just what follows the
  // reports.
  server.TakeSeen();
  size_t before = EventLog::Read().size();
  AnalyticsHit::EnterMenu("SHOP");
  AnalyticsHit::PurchaseIAPCompleted("gold", 1, "EUR");
  // Both events are already buffered but not yet sent when the consent goes. They still reach the
  // engagement client, which makes the two new entries, and nobody else: consent is looked at when
  // an event leaves, not when it is buffered.
  Allow(false, false, false);
  Run(2);
  std::vector<Entry> entries = EventLog::Read();
  ASSERT_EQ(entries.size(), before + 2);
  EXPECT_EQ(entries.back().client, "engagement");
  EXPECT_EQ(server.CountSeen(), 0u);
}

TEST_F(Telemetry, EachClientGetsEventsInItsOwnForm) {
  Tables& tables = *DataContext::Current().tables;
  tables.appsflyerWhitelisting.Replace({{"RaceFinishCommon", "Listed"}});
  // Listed has two tokens, of which the first is used, and RaceFinishCommon has an empty one,
  // which keeps it from the second attribution client.
  tables.adjustWhitelisting.Replace({{{"Listed", "tok1"}, {"Listed", "tok2"}, {"RaceFinishCommon", ""}}});
  Allow(true, true, true);
  Boot();
  Run(1);
  SharedParameters data = platform::Share({{"on", true}, {"none", {}}, {"count", 3}, {"part", 0.5}});
  AnalyticsService::BufferAnalyticsEvent("Listed", 2.5, "words", data);
  // Reported twice, but the first attribution client gets it once, as the list of its names below
  // shows.
  for (int i = 0; i < 2; ++i) AnalyticsService::BufferAnalyticsEvent("RaceFinishCommon");
  int errors = Log::ErrorCount();
  // Text and parameters without a value are a combination that is refused: it costs one logged
  // error and doesn't reach the engagement client.
  AnalyticsService::BufferAnalyticsEvent("InfoWithoutValue", {}, "words", data);
  Run(2);

  EXPECT_THAT(NamesOf(Logged("engagement")), Not(Contains("InfoWithoutValue")));
  EXPECT_EQ(Log::ErrorCount(), errors + 1);
  AnalyticsParameters typed = {{"value", 2.5},   {"info", "words"},     {"on", "True"},
                               {"none", "null"}, {"count", int64_t{3}}, {"part", 0.5}};
  // Entry 3 is the first event after the three of Boot(). This client keeps numbers as numbers,
  // while a flag becomes "True" and an empty value "null".
  EXPECT_EQ(*Logged("suite").at(3).parameters, typed);
  ASSERT_THAT(NamesOf(Logged("attribution-1")), ElementsAre("Listed", "RaceFinishCommon"));
  // The same data for an attribution client, where numbers too are turned into text.
  AnalyticsParameters texts = {{"value", "2.5"}, {"info", "words"}, {"on", "True"},
                               {"none", "null"}, {"count", "3"},    {"part", "0.5"}};
  EXPECT_EQ(*Logged("attribution-1")[0].parameters, texts);
  EXPECT_THAT(NamesOf(Logged("attribution-2")), ElementsAre("tok1"));
}

// The start waits for its clients about a minute: at 59 seconds it still runs, at 61 it has given
// up. After that nothing is sent, not even to the suite client, which has its consent, and the
// callback of the SKAd hit isn't called.
TEST_F(Telemetry, AClientThatNeverStartsEndsAllReporting) {
  platform::EngagementClient::outOfOrder = true;
  Allow(true, true, true);
  AnalyticsService::InitSDKs();
  Routine start = AnalyticsService::Async_StartAnalyticsTracking(service);
  Run(59);
  EXPECT_TRUE(start.Running());
  Run(2);
  EXPECT_TRUE(start.Done());
  AnalyticsService::Async_StartSendingBufferedEvents(service);
  bool handedOver = false;
  AnalyticsHit::SKAdHit("SKAD_LTV", [&] { handedOver = true; });
  Run(2);
  EXPECT_FALSE(handedOver);
  EXPECT_THAT(Logged("suite"), IsEmpty());
}

TEST_F(Telemetry, AQueueThatNobodyDrainsKeepsTheNewest) {
  for (int i = 0; i < 1500; ++i) AnalyticsService::BufferAnalyticsEvent(std::to_string(i));
  Boot();
  // Boot() adds three events, which makes 1503. With room for 1000, the oldest 503, from 0 to 502,
  // are dropped, and 503 is the first to leave.
  EXPECT_THAT(NamesOf(Logged("engagement")), ElementsAre("503"));
}

TEST_F(Telemetry, AttributesAreMergedUntilTheStart) {
  AnalyticsService::UpdateAttributes({{"a", 1}, {"b", "old"}});
  AnalyticsService::UpdateAttributes({{"b", "new"}});
  Boot();
  std::vector<Entry> updates = Logged("engagement", "attributes");
  // The two early updates arrive as one, in which the later value of b has won. The other two are
  // the service's own, sent at the start.
  ASSERT_EQ(updates.size(), 3u);
  EXPECT_EQ(*updates[0].parameters, (AnalyticsParameters{{"a", int64_t{1}}, {"b", "new"}}));
  EXPECT_EQ(updates[1].parameters->Get("league"), AnalyticsValue("BRONZE_2"));
  EXPECT_EQ(updates[2].parameters->Get("logged_in_last_session"), AnalyticsValue("None"));
  EXPECT_EQ(updates[2].parameters->Get("BalanceCurrencyFUEL"), AnalyticsValue(10.0));
}

TEST_F(Telemetry, RemoteVariablesAreAppliedAndThoseOfTheWrongKindAreNot) {
  server.On("/variables", 200,
            R"({"NETWORK_TIMEOUT": 7, "NETWORK_RETRY_COUNT": "many", "BACKGROUND_REFRESH_TIME": 30, "NEW": 1,
                "SKAD_LTV": 99999999999, "MATCHMAKING_GROUP": "fast", "GAME_FLAGS": {"Shop": 1, "Tricks": 0}})");
  // Tricks is switched off by the answer above and Scrubs isn't mentioned there, which tells apart
  // a flag set to 0 and one left alone.
  Flags::SetFlags({"Tricks", "Scrubs"});
  int told = 0;
  AnalyticsService::OnVariablesChanged.Add(service, [&] { ++told; });
  EXPECT_EQ(AnalyticsService::GetVariable<std::string>("MATCHMAKING_GROUP"), "default");
  // Too early, as nothing has been fetched. It tells no listener and applies nothing: below there
  // is one call and one pair of network settings.
  AnalyticsService::VariablesChanged();
  Boot();
  Run(0.1f);
  EXPECT_EQ(told, 1);
  // The timeout of 7 is taken over. The retry count came as text instead of a number, so its
  // default of 4 stays.
  EXPECT_THAT(networkVariables, ElementsAre(std::pair(7, 4)));
  EXPECT_EQ(BackgroundHelper::restartThresholdTime, 30);
  EXPECT_EQ(AnalyticsService::GetVariable<std::string>("MATCHMAKING_GROUP"), "fast");
  // 99999999999 doesn't fit into an int and is held at the largest one.
  EXPECT_EQ(AnalyticsService::GetVariable<int>("SKAD_LTV"), 2147483647);
  EXPECT_TRUE(Flags::IsFlagEnabled(Flags::Shop) && Flags::IsFlagEnabled(Flags::Scrubs));
  EXPECT_FALSE(Flags::IsFlagEnabled(Flags::Tricks));
  // A variable that the server sends but the game hasn't declared can't be read.
  EXPECT_ANY_THROW(AnalyticsService::GetVariable<int>("NEW"));

  Flags::SetFlags({"Tricks"});  // a reload has fetched the record anew
  Boot();
  EXPECT_TRUE(Flags::IsFlagEnabled(Flags::Shop));

  server.On("/variables", 200, R"({"NETWORK_RETRY_COUNT": 2})");
  AnalyticsService::ForceContentUpdate();
  Run(10);
  // The new answer has no timeout, which therefore returns to its default of 10 instead of staying
  // at the 7 fetched before.
  EXPECT_EQ(networkVariables.back(), std::pair(10, 2));
}

TEST_F(Telemetry, WithoutVariablesTheGameGoesOnWithItsDefaults) {
  server.On("/variables", 500, "");
  Boot();
  // A failed fetch also counts as ready, or whoever waits for the variables would wait forever.
  EXPECT_TRUE(AnalyticsService::AreVariablesReady());
  server.On("/variables", 200, "[nonsense");
  AnalyticsService::ForceContentUpdate();
  Run(10);
  // One pair for the server error and one for the unreadable answer: after each failure the
  // defaults are applied anew.
  EXPECT_THAT(networkVariables, ElementsAre(std::pair(10, 4), std::pair(10, 4)));
}

TEST_F(Telemetry, PurchasesReachEachClientAndTheCache) {
  PurchasesData shop{{{.items = {{.id = "item", .priceData = {.IAPAppStorePriceTier = 5}}}}}};
  DataContext::Current().shop = [&shop] { return &shop; };
  Allow(false, false, true);
  Boot();
  // JSON in text in JSON: the payload is a string that holds an object, whose json field is again
  // a string with an object. The purchase time sits in the innermost one, the transaction id in
  // the outermost.
  std::string receipt =
      R"({"TransactionID":"T1","Payload":"{\"signature\":\"SECRET\",\"json\":\"{\\\"purchaseTime\\\":1800000000123,)"
      R"(\\\"purchaseToken\\\":\\\"SECRET\\\"}\"}"})";
  player.statistics.purchases.purchaseCount = 1;
  AnalyticsService::PurchaseSuccessAnalytics("item", {"pass", "Subscription", 4.99, "EUR", receipt}, true);
  player.statistics.purchases.purchaseCount = 2;
  AnalyticsService::PurchaseSuccessAnalytics("gone", {"gold", "Consumable", 8.2, "EUR", "no receipt"}, false);
  Run(3);

  // The first purchase is a subscription and the player's first, so it gives three events. The
  // second, with a count of 2, gives just IAPSuccess, and its unreadable receipt doesn't hold it
  // up.
  EXPECT_THAT(NamesOf(Logged("attribution-1")),
              ElementsAre("af_subscription", "IAPSuccessFirst", "IAPSuccess", "IAPSuccess"));
  std::vector<Entry> purchases = Logged("engagement", "purchase");
  ASSERT_EQ(purchases.size(), 2u);
  EXPECT_EQ(purchases[0].value, 4990000);
  // Prices are in millionths. In a double, 8.2 times a million lands just below 8200000, so it has
  // to be rounded: cutting it off would give 8199999.
  EXPECT_EQ(purchases[1].value, 8200000);
  const AnalyticsParameters subscription = *Logged("attribution-2", "subscription").at(0).parameters;
  EXPECT_EQ(subscription.Get("purchaseTime"), AnalyticsValue("1800000000123"));
  EXPECT_EQ(subscription.Get("orderId"), AnalyticsValue("T1"));
  EXPECT_EQ(Logged("attribution-2").at(0).parameters->Get("revenue"), AnalyticsValue(8.2));
  EXPECT_THAT(*ReadFile(engine.options().data / "events.log"), Not(testing::HasSubstr("SECRET")));
  // Read back from disk, so this checks what was saved. An item that the shop no longer has gets
  // the tier -1.
  AnalyticsCache::LoadDatafiles();
  ASSERT_EQ(AnalyticsHelper::GetPurchases().size(), 2u);
  EXPECT_EQ(AnalyticsHelper::GetPurchases()[0].priceTier, 5);
  EXPECT_EQ(AnalyticsHelper::GetPurchases()[1].priceTier, -1);
}

TEST_F(Telemetry, EachScreenViewReachesEachPropertyOnceAlsoThroughFailuresAndReloads) {
  std::mutex mutex;
  std::map<std::string, Names> confirmed;  // by property
  std::string firstTarget;
  int requests = 0;
  server.On("/collect", [&](const ScriptedServer::Seen& seen, httplib::Response& response) {
    // The handler runs on the server's thread, while the test reads the same variables at its end.
    std::lock_guard lock(mutex);
    if (firstTarget.empty()) firstTarget = seen.method + " " + seen.target;
    // Every third request fails. What it carried has to be sent again, and just the answers with
    // 204 count as confirmed.
    response.status = ++requests % 3 == 0 ? 404 : 204;
    size_t screen = seen.target.find("&cd=") + 4;
    if (response.status == 204)
      confirmed[seen.target.substr(seen.target.find("&tid=") + 5)].push_back(
          seen.target.substr(screen, seen.target.find('&', screen) - screen));
  });
  Allow(false, true, false);
  AnalyticsHit::EnterMenu("TOO_EARLY");
  Boot();
  AnalyticsHit::EnterMenu("SHOP");
  AnalyticsHit::EnterMenu("A&B");
  // A reload while views are still queued may neither lose nor repeat them, and MAP must stay
  // behind the two before it.
  Boot();
  AnalyticsHit::EnterMenu("MAP");
  Run(30);
  std::lock_guard lock(mutex);
  EXPECT_EQ(confirmed.size(), 2u);
  // TOO_EARLY is missing because it was reported before the start. The & in a screen's name must
  // be encoded, or it would end the parameter.
  for (const auto& [property, screens] : confirmed) EXPECT_THAT(screens, ElementsAre("SHOP", "A%26B", "MAP"));
  EXPECT_THAT(firstTarget,
              testing::MatchesRegex(
                  "POST /collect.v=1&cid=7&aip=1&an=vantora-vale&av=[0-9.]+&aid=com.kelvora.zelt&aiid=local"
                  "&ds=app&cd1=kelvora-games&cd2=en&cd3=int&cd4=vantora-vale&cd5=app&cd6=on-site"
                  "&cd124=Android&t=screenview&cd=SHOP&qt=[0-9]+&tid=UA-1000001-1"));
}

TEST_F(Telemetry, TheLogKeepsItsSizeAndItsNewestLines) {
  for (int i = 0; i < 3000; ++i)
    EventLog::Write({.client = "test", .name = std::to_string(i), .info = std::string(1000, 'x')});
  std::vector<Entry> kept = EventLog::Read();
  EXPECT_EQ(kept.back().name, "2999");
  // The kept lines have no gap and end with the newest: if 950 are left, the first is 2050.
  EXPECT_EQ(std::stoi(kept.front().name), 3000 - std::ssize(kept));
  EXPECT_GT(kept.size(), 900u);
  for (const char* file : {"events.log", "events.log.old"})
    EXPECT_LE(std::filesystem::file_size(engine.options().data / file), EventLog::kLargestFile);
}

TEST_F(Telemetry, NoFrameWritesTheLog) {
  // Linux counts under wchar the bytes that a thread has passed to write calls. Without that file
  // the count stays at -1 and the test is skipped.
  auto bytesWrittenByThisThread = [] {
    std::ifstream counters("/proc/thread-self/io");
    std::string name;
    int64_t count = -1;
    while (counters >> name >> count && name != "wchar:") {
    }
    return count;
  };
  Allow(true, false, true);
  Boot();
  int64_t before = bytesWrittenByThisThread();
  if (before < 0) GTEST_SKIP() << "this kernel doesn't count";
  for (int i = 0; i < 10; ++i) AnalyticsHit::PlayerCrashed(false);
  Run(4);
  EXPECT_EQ(bytesWrittenByThisThread(), before);
  // The ten events did go out in the meantime, so the unchanged counter means that another thread
  // wrote them.
  EXPECT_EQ(std::ranges::count(NamesOf(Logged("engagement")), "PlayerCrashed"), 10);
}

}  // namespace
}  // namespace game
