#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/core/type.h"
#include "game/data/bikes/bike_upgrades.h"
#include "game/data/shipped/npc_character.h"

namespace game {

struct LootboxVisualDefinition;

// A line of a character: its id and a text key.
struct Dialogue {
  FIELDS(Dialogue, narrator, message)
  std::string narrator, message;
};

struct StoryDialoguesData {
  FIELDS(StoryDialoguesData, dialogue)
  std::vector<Dialogue> dialogue;
};

// What is said around a race.
struct StoryDialogues {
  FIELDS(StoryDialogues, intro, win, lose, retry)
  std::optional<StoryDialoguesData> intro, win, lose, retry;
};

struct PveRaceConstraints {
  FIELDS(PveRaceConstraints, sceneName)
  std::string sceneName;  // a level id, in spite of its name
};

// A lootbox in a mission's rewards: what is in it, and how it looks.
struct LootboxData {
  FIELDS(LootboxData, id, visual)
  std::string id, visual;
  const LootboxVisualDefinition* VisualDefinition() const;
};

struct PvERewards {
  FIELDS(PvERewards, currencies, bikeReputation, techPoints, lootbox)
  engine::OrderedMap<std::string, int> currencies;
  int bikeReputation = 0;
  int techPoints = 0;
  std::optional<LootboxData> lootbox;
};

struct PvEBike {
  FIELDS(PvEBike, id, skinId, upgrades, bikePowerOverride)
  std::string id, skinId;
  BikeUpgradeProgress upgrades;
  int bikePowerOverride = 0;  // above 0: the power shown instead of the one that the upgrades give
};

struct PvEOpponent {
  FIELDS(PvEOpponent, ghostUrl, characterId, bike)
  std::string ghostUrl;
  std::string characterId;
  PvEBike bike;
  std::optional<NPCCharacter> Character;  // looked up when a race is made
};

struct PvERaceMission {
  FIELDS(PvERaceMission, id, story, constraints, rewards, opponent, rewardOnly, backgroundImage, raceIndex)
  std::string id;
  StoryDialogues story;
  PveRaceConstraints constraints;
  PvERewards rewards;
  PvEOpponent opponent;
  bool rewardOnly = false;  // hands out its reward without a race
  std::string backgroundImage;
  int raceIndex = -1;  // place in the act, once looked up

  std::string ToString() const { return "Mission id: " + id; }
};

struct PvERaceAct {
  FIELDS(PvERaceAct, id, title, missions, minBikeTier, actIndex)
  std::string id, title;
  std::vector<PvERaceMission> missions;
  int minBikeTier = 0;
  int actIndex = 0;

  PvERaceMission* GetMission(std::string_view missionId);
  const PvEOpponent* FirstOpponent() const { return missions.empty() ? nullptr : &missions.front().opponent; }
  std::string ToString() const { return "Act Id: " + id; }
};

struct PvERaceActCongratulations {
  FIELDS(PvERaceActCongratulations, narrator, message)
  std::string narrator, message;
};

void NumberActs(std::vector<PvERaceAct>& acts);  // actIndex = place in the list

struct PvERaceActsData {
  FIELDS(PvERaceActsData, acts)
  std::vector<PvERaceAct> acts;
};

// Where a player stands in a line of acts.
struct PvERaceProgress {
  int RaceIndex = 0;  // -1 when the line is finished
  PvERaceAct* Act = nullptr;
  PvERaceMission* Mission = nullptr;
  std::string storylineId;  // empty for the main story

  bool IsWholeStoryComplete() const { return RaceIndex == -1; }
  bool IsActComplete() const;
  std::string ToString() const;
};

// A side story.
struct StorylineData {
  FIELDS(StorylineData, id, name, color, icon, releaseTime, acts)
  std::string id, name, color, icon;
  int64_t releaseTime = 0;
  std::vector<PvERaceAct> acts;
};

}  // namespace game
