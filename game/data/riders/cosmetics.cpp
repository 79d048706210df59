/*
 * Finds victory animations and trail effects in the current tables by id, by index or at random.
 * Both types go through the same templates, so a change there affects both. The tables are fetched
 * anew at each call, and the returned pointers lead into them, so they hold only as long as those
 * entries do.
 */
#include "game/data/riders/cosmetics.h"

#include "game/data/data_context.h"
#include "game/data/find.h"
#include "game/data/tables.h"

namespace game {

namespace {
const std::vector<VictoryAnimationData>& Animations() {
  return DataContext::Current().tables->victoryAnimations->victoryAnimations;
}
const std::vector<TrailEffectData>& Effects() {
  return DataContext::Current().tables->trailEffects->trailEffects;
}

// Gives the entry's own index field, not its place in the list, so reordering the table does not
// change the answer.
template <class T>
int IndexById(const std::vector<T>& list, std::string_view id) {
  const T* entry = FindById(list, id);
  return entry ? entry->index : -1;
}

template <class T>
std::string IdByIndex(const std::vector<T>& list, int index) {
  // If two entries share an index, the earlier one wins.
  for (const T& entry : list)
    if (entry.index == index) return entry.id;
  return "";
}

template <class T>
const T* AnyOf(const std::vector<T>& list) {
  // An empty list has no entry to point to, so it is answered before one is drawn.
  return list.empty() ? nullptr : &Algorithms::RandomEntry(list);
}
}  // namespace

int VictoryAnimationData::FindIndexById(std::string_view id) { return IndexById(Animations(), id); }
std::string VictoryAnimationData::FindIdByIndex(int index) { return IdByIndex(Animations(), index); }
const VictoryAnimationData* VictoryAnimationData::GetRandomVictoryAnimation() { return AnyOf(Animations()); }
const VictoryAnimationData* VictoryAnimationData::FindAnimationById(std::string_view id) {
  return FindById(Animations(), id);
}

int TrailEffectData::FindIndexById(std::string_view id) { return IndexById(Effects(), id); }
std::string TrailEffectData::FindIdByIndex(int index) { return IdByIndex(Effects(), index); }
const TrailEffectData* TrailEffectData::GetRandomTrailEffect() { return AnyOf(Effects()); }
const TrailEffectData* TrailEffectData::FindEffectById(std::string_view id) {
  return FindById(Effects(), id);
}

TrailEffectDataResponse TrailEffectDataResponse::GetMockData() {
  TrailEffectDataResponse response;
  auto add = [&](const std::string& id) {
    // The size before the insertion becomes the index: DISABLED gets 0, BEAM_BLUE 1, COMET_BLUE 7,
    // and AUTUMN 55 after the 54 coloured ones.
    response.trailEffects.push_back(
        {static_cast<int>(response.trailEffects.size()), id, "TRAIL_EFFECT_" + id + "_TITLE"});
  };
  add("DISABLED");
  for (const char* family : {"BEAM", "COMET", "COSMOS", "RAY", "SPIN", "STORM", "SWIRLY", "TORNADO", "WISPS"})
    for (const char* color : {"BLUE", "CYAN", "MAGENTA", "ORANGE", "RED", "YELLOW"})
      add(std::string(family) + "_" + color);
  for (const char* id : {"AUTUMN", "FIREWORKS", "FROST", "CUPID", "BUBBLE", "LIGHTNING", "BATS", "CANDYCANE",
                         "CHERRY", "DUCKS", "FEATHERS"})
    add(id);
  return response;
}

}  // namespace game
