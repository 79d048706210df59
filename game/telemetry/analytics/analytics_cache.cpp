/*
 * Keeps lists of what was shown, sent, bought and watched in memory, each backed by its own file.
 * LoadDatafiles fills them from disk; after that the questions in AnalyticsHelper are answered
 * from memory alone, and a change rewrites the file of the list concerned. Loading must come
 * before the first change, because a save writes the list as it stands in memory and would replace
 * what an unread file held.
 */
#include "game/telemetry/analytics/analytics_cache.h"

#include <algorithm>

#include "engine/core/json.h"
#include "engine/core/log.h"
#include "engine/core/resources.h"
#include "engine/net/record_stream.h"
#include "game/foundation/device/data_path_locator.h"

namespace game {

namespace {

constexpr std::string_view kTag = "AnalyticsCache";
// Load and Save share these names, so that the reader expects the types under the names the writer
// gave them.
constexpr engine::RecordNames kNames{"Scripts, Version=0.0.0.0, Culture=neutral, PublicKeyToken=null",
                                     "Tolvanex.Zelto.Analytics."};

std::filesystem::path PathOf(const char* fileName) {
  return DataPathLocator::GetPath() / AnalyticsCache::CACHE_FOLDER / fileName;
}

bool Holds(const std::vector<std::string>& list, std::string_view entry) {
  return std::ranges::find(list, entry) != list.end();
}

}  // namespace

template <class Element>
void AnalyticsCache::AnalyticsCacheData<Element>::Load() {
  data.clear();
  const std::optional<std::string> bytes = ReadFile(PathOf(fileName));
  // A file that can't be read ends here without a warning and with an empty list, as on a first
  // start.
  if (!bytes || engine::ListFromRecords(*bytes, engine::TypeOf<decltype(data)>(), &data, kNames)) return;
  // A failed attempt may leave some elements behind, and they must not mix with those of the next
  // one.
  data.clear();
  if (bytes->starts_with('[') && FromJson(std::string_view(*bytes), data)) return Save();  // as it once was
  Log::Warning(kTag, std::string("the file \"") + fileName + "\" is damaged and begins anew");
  data.clear();
}

// A failed write is only logged: the list in memory keeps the change, and the next save tries to
// write it again with the rest.
template <class Element>
void AnalyticsCache::AnalyticsCacheData<Element>::Save() const {
  if (!WriteFileSafely(PathOf(fileName),
                       engine::ListToRecords(engine::TypeOf<decltype(data)>(), &data, kNames)))
    Log::Warning(kTag, std::string("the file \"") + fileName + "\" can't be written");
}

// The whole list is written for each new element, so the cost grows with its length.
template <class Element>
void AnalyticsCache::AnalyticsCacheData<Element>::Append(Element element) {
  data.push_back(std::move(element));
  Save();
}

// The one place that names the lists for loading and clearing; a list left out here would be
// neither read at the start nor emptied for another player.
template <class Action>
void AnalyticsCache::ForEachList(Action action) {
  action(ShownSpecialOffers);
  action(SessionDatas);
  action(SkadHitsSent);
  action(Purchases);
  action(AdsViewed);
  action(SentUniqueEvents);
}

void AnalyticsCache::LoadDatafiles() {
  ForEachList([](auto& list) { list.Load(); });
}

void AnalyticsCache::ClearDatas() {
  ForEachList([](auto& list) {
    list.data.clear();
    list.Save();
  });
}

bool AnalyticsHelper::IsSpecialOfferShown(std::string_view id) {
  return Holds(AnalyticsCache::ShownSpecialOffers.data, id);
}

void AnalyticsHelper::SpecialOfferShown(std::string_view id) {
  if (!IsSpecialOfferShown(id)) AnalyticsCache::ShownSpecialOffers.Append(std::string(id));
}

// The start time is the key of a session. Saving one that began at 5000 twice leaves a single
// entry, with the values of the second call.
void AnalyticsHelper::SaveSession(const SessionData& currentSession) {
  auto& sessions = AnalyticsCache::SessionDatas;
  auto stored =
      std::ranges::find(sessions.data, currentSession.SessionStartTime, &SessionData::SessionStartTime);
  if (stored == sessions.data.end()) return sessions.Append(currentSession);
  *stored = currentSession;
  sessions.Save();
}

bool AnalyticsHelper::IsSKAdHitSent(std::string_view skadId) {
  return Holds(AnalyticsCache::SkadHitsSent.data, skadId);
}

// Unlike SpecialOfferShown, this doesn't look for the id first, so a repeated call stores it
// again; IsSKAdHitSent answers the same either way.
void AnalyticsHelper::SKAdHitSent(std::string_view skadId) {
  AnalyticsCache::SkadHitsSent.Append(std::string(skadId));
}

bool AnalyticsHelper::IsUniqueEventSent(std::string_view eventId) {
  return Holds(AnalyticsCache::SentUniqueEvents.data, eventId);
}

void AnalyticsHelper::UniqueEventSent(std::string_view eventId) {
  AnalyticsCache::SentUniqueEvents.Append(std::string(eventId));
}

void AnalyticsHelper::SavePurchase(PurchaseAnalyticsData purchase) {
  AnalyticsCache::Purchases.Append(std::move(purchase));
}

void AnalyticsHelper::AdViewed(std::string_view internalAdPlacement) {
  AnalyticsCache::AdsViewed.Append({std::string(internalAdPlacement), NowMillis()});
}

}  // namespace game
