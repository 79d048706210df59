/*
 * Looks up missions and the looks of boxes by id, and writes places in a list into acts and
 * missions. NumberActs sets only the acts' places; a mission gets its own when GetMission finds
 * it.
 */
#include "game/data/goals/story.h"

#include "game/data/shipped/data_manager.h"

namespace game {

const LootboxVisualDefinition* LootboxData::VisualDefinition() const {
  return DataManager::LootboxVisualDefinitionDatabase().Find(visual);
}

PvERaceMission* PvERaceAct::GetMission(std::string_view missionId) {
  for (size_t i = 0; i < missions.size(); ++i) {
    if (missions[i].id != missionId) continue;
    missions[i].raceIndex = static_cast<int>(i);
    // Points into the act's own vector, so adding or removing missions can invalidate it.
    return &missions[i];
  }
  return nullptr;
}

void NumberActs(std::vector<PvERaceAct>& acts) {
  for (size_t i = 0; i < acts.size(); ++i) acts[i].actIndex = static_cast<int>(i);
}

bool PvERaceProgress::IsActComplete() const {
  // The null test must come before Act is read. With five missions, index 4 is the last: 4 + 1 ==
  // 5.
  return RaceIndex <= 0 || !Act || RaceIndex + 1 == static_cast<int>(Act->missions.size());
}

std::string PvERaceProgress::ToString() const {
  return "Race Index: " + std::to_string(RaceIndex) + "\nAct: " + (Act ? Act->ToString() : "null") +
         "\nMission: " + (Mission ? Mission->ToString() : "No mission available");
}

}  // namespace game
