/*
 * Works out what mentors give a player: bike stats, tricks and factors for the race. MentorTrack
 * supplies the level, and Reached turns it into the number of entries of `levels` that count.
 * Levels add up, so a higher one keeps what the lower ones gave. GetSecondaryStats collects the
 * active modifiers, sums them through IncrementStat and turns the sums into factors at the end.
 */
#include "game/data/riders/mentors.h"

#include <algorithm>

#include "game/data/data_context.h"
#include "game/data/find.h"
#include "game/data/player/player_data.h"
#include "game/data/races/race_event.h"
#include "game/data/tables.h"

namespace game {

using Effect = MentorData::Effect;
using SecondaryStat = MentorSecondaryBoostData::SecondaryStat;

namespace {
const std::vector<MentorData>& Mentors() { return DataContext::Current().tables->mentors->mentors; }
// Levels that count: tables may have grown shorter than a player's level.
size_t Reached(const MentorData& mentor, int level) {
  // A negative level must become 0 before it turns into size_t, or it would be a huge number and
  // count as the top level. With five levels, -1 gives 0 and 7 gives 5.
  return std::clamp<size_t>(level < 0 ? 0 : level, 0, mentor.levels.size());
}
}  // namespace

// No player and an empty id give -1 as well, which Reached later counts as no level.
int MentorTrack::GetMentorLevel(std::string_view mentorId) {
  const PlayerData* player = DataContext::Current().player;
  const MentorTrack* track = player && !mentorId.empty() ? player->mentors.Find(mentorId) : nullptr;
  return track ? track->level : -1;
}

bool MentorTrack::HasMentors() {
  const PlayerData* player = DataContext::Current().player;
  return player && !player->mentors.empty();
}

// The comparison is exact, so "trick" in lower case gives Undefined.
Effect::EffectType Effect::Type() const {
  if (type == "UNLOCK") return EffectType::Unlock;
  if (type == "TRICK") return EffectType::Trick;
  if (type == "MODIFIER") return EffectType::Modifier;
  return EffectType::Undefined;
}

// The pointers lead into this level's `effects` and hold as long as that list is not changed.
std::vector<const Effect*> MentorData::MentorLevel::GetEffectsOfType(Effect::EffectType type) const {
  std::vector<const Effect*> found;
  for (const Effect& effect : effects)
    if (effect.Type() == type) found.push_back(&effect);
  return found;
}

const MentorData* MentorData::Find(std::string_view mentorId) { return FindById(Mentors(), mentorId); }

// Adds up the levels instead of reading a single one: level 3 sums levels[0] to levels[2]. An
// unknown mentor or a level below 1 gives a default BikeStats.
BikeStats MentorData::GetMentorBoostsByLevel(std::string_view mentorId, int level) {
  BikeStats sum;
  const MentorData* mentor = Find(mentorId);
  if (!mentor) return sum;
  for (size_t i = 0; i < Reached(*mentor, level); ++i) sum = sum + mentor->levels[i].statModifiers;
  return sum;
}

// Mentors without an entry in `mentorTracks` add nothing in either mode. With `useCurrentLevel`
// false, a tracked mentor counts with all his levels, whatever the player has reached.
BikeStats MentorData::GetOverallMentorsBoostsByLevel(
    const engine::OrderedMap<std::string, MentorTrack>& mentorTracks, bool useCurrentLevel) {
  BikeStats sum;
  for (const MentorData& mentor : Mentors())
    if (const MentorTrack* track = mentorTracks.Find(mentor.id))
      sum = sum + GetMentorBoostsByLevel(
                      mentor.id, useCurrentLevel ? track->level : static_cast<int>(mentor.levels.size()));
  return sum;
}

int MentorData::GetTrickUnlockLevel(std::string_view trick, std::string_view mentorId) {
  const MentorData* mentor = Find(mentorId);
  if (!mentor) return -1;
  // The search goes upward, so the lowest level with the trick wins. Place 0 is level 1: a trick
  // in levels[2] gives 3.
  for (size_t i = 0; i < mentor->levels.size(); ++i)
    for (const Effect* effect : mentor->levels[i].GetEffectsOfType(Effect::EffectType::Trick))
      if (effect->value == trick) return static_cast<int>(i) + 1;
  return -1;
}

std::string MentorData::GetTrickForMentor(std::string_view mentorId) {
  const MentorData* mentor = Find(mentorId);
  if (!mentor) return "";
  // The inner loop returns at its first pass, which gives the first trick of the lowest level that
  // has one, whether the player has reached it or not.
  for (const MentorLevel& level : mentor->levels)
    for (const Effect* effect : level.GetEffectsOfType(Effect::EffectType::Trick)) return effect->value;
  return "";
}

// Equal effects stay in the list as often as they occur; GetSecondaryStats needs the repeats,
// since each one raises its stat.
std::vector<const Effect*> MentorData::GetAllActiveEffects(Effect::EffectType type) {
  std::vector<const Effect*> active;
  for (const MentorData& mentor : Mentors())
    for (size_t i = 0; i < Reached(mentor, MentorTrack::GetMentorLevel(mentor.id)); ++i)
      for (const Effect* effect : mentor.levels[i].GetEffectsOfType(type)) active.push_back(effect);
  return active;
}

// A stat of exactly 1 means that nothing was added yet, so the base replaces it. With a base of 10
// and an increment of 5, three effects lead to 10, 15 and 20. An effect without a boost in the
// table leaves the stat as it was.
float MentorData::IncrementStat(float stat, const Effect& effect) {
  const auto* boost =
      MentorSecondaryBoostData::GetSecondaryStatById(MentorSecondaryBoostData::StatOf(effect.value));
  if (!boost) return stat;
  return stat == 1 ? boost->baseStat : stat + boost->increment;
}

// An untouched 1 stays the neutral factor. Other values are points set against the highest bike
// performance: 20 points with a maximum of 400 give 420 / 400 = 1.05.
float MentorData::TurnToPercentageByBikePerformance(float stat) {
  if (stat == 1) return 1;
  auto full = static_cast<float>(DataContext::Current().tables->bikes->maxBikePerformance);
  return (full + stat) / full;
}

MentorData::SecondaryStats MentorData::GetSecondaryStats() {
  SecondaryStats stats;
  // With a fixed event bike mentors have no influence, and all factors stay 1.
  if (RaceEvent::HasFixedEventBike()) return stats;
  for (const Effect* effect : GetAllActiveEffects(Effect::EffectType::Modifier)) {
    float* changed = nullptr;
    switch (MentorSecondaryBoostData::StatOf(effect->value)) {
      case SecondaryStat::Cornering:
        changed = &stats.cornering;
        break;
      case SecondaryStat::AirResistance:
        changed = &stats.airResistance;
        break;
      case SecondaryStat::Start:
        changed = &stats.startMiniGameModifier;
        break;
      case SecondaryStat::Scrub:
        changed = &stats.scrubs;
        break;
      case SecondaryStat::Landing:
        changed = &stats.landing;
        break;
      case SecondaryStat::Undefined:
        // Moves on to the next effect, so `changed` is never null where it is written through
        // below.
        continue;
    }
    *changed = IncrementStat(*changed, *effect);
  }
  // Has to wait until all effects are added: up to here the changed fields hold points, and
  // IncrementStat would otherwise add its increment to a factor.
  for (float* value :
       {&stats.cornering, &stats.airResistance, &stats.startMiniGameModifier, &stats.scrubs, &stats.landing})
    *value = TurnToPercentageByBikePerformance(*value);
  return stats;
}

// Reads both the effect values and the ids of the boost table, so the two meet only if both use
// exactly these names.
SecondaryStat MentorSecondaryBoostData::StatOf(std::string_view id) {
  static constexpr std::pair<const char*, SecondaryStat> kStats[] = {
      {"CORNERING", SecondaryStat::Cornering},
      {"AIR_RESISTANCE", SecondaryStat::AirResistance},
      {"START", SecondaryStat::Start},
      {"SCRUB", SecondaryStat::Scrub},
      {"LANDING", SecondaryStat::Landing}};
  for (auto [name, stat] : kStats)
    if (id == name) return stat;
  return SecondaryStat::Undefined;
}

// The first matching row wins; null when the table has none, which IncrementStat takes as no
// change.
const MentorSecondaryBoostData* MentorSecondaryBoostData::GetSecondaryStatById(SecondaryStat stat) {
  for (const MentorSecondaryBoostData& boost : *DataContext::Current().tables->mentorSecondaryBoosts)
    if (StatOf(boost.id) == stat) return &boost;
  return nullptr;
}

}  // namespace game
