#pragma once

#include <string>
#include <vector>

#include "engine/core/type.h"
#include "game/data/bikes/bike_data.h"
#include "game/data/bikes/bike_upgrades.h"

namespace game {

// A player's standing with one mentor.
struct MentorTrack {
  FIELDS(MentorTrack, level, tokens)
  int level = 0, tokens = 0;

  static int GetMentorLevel(std::string_view mentorId);  // of the current player; -1 without that mentor
  static bool HasMentors();
};

// A character who makes every bike of the player a little better, level by level.
struct MentorData {
  struct Effect {
    FIELDS(Effect, type, value)
    std::string type;   // "UNLOCK", "TRICK", "MODIFIER"
    std::string value;  // trick id or secondary boost id

    enum class EffectType { Undefined, Unlock, Trick, Modifier };
    EffectType Type() const;
  };
  struct MentorLevel {
    FIELDS(MentorLevel, statModifiers, effects, titleId, descriptionId, iconId, tokenLimit, levelUpCost)
    BikeStats statModifiers;
    std::vector<Effect> effects;
    std::string titleId, descriptionId, iconId;
    int tokenLimit = 0;  // tokens needed to reach the level
    PriceMap levelUpCost;
    std::vector<const Effect*> GetEffectsOfType(Effect::EffectType type) const;
  };
  struct SocialLinks {
    FIELDS(SocialLinks, twitter, facebook, instagram, youtube)
    std::string twitter, facebook, instagram, youtube;
  };
  // Factors that mentors put on the race's physics and on the start minigame; 1 changes nothing.
  struct SecondaryStats {
    float landing = 1, airResistance = 1, scrubs = 1, startMiniGameModifier = 1, cornering = 1;
  };

  FIELDS(MentorData, unlocked, id, levels, socialLinks, currencyReward)
  bool unlocked = false;
  std::string id;  // "MENTOR_KELUNE"
  std::vector<MentorLevel> levels;
  SocialLinks socialLinks;
  PriceMap currencyReward;

  static const MentorData* Find(std::string_view mentorId);
  static BikeStats GetMentorBoostsByLevel(std::string_view mentorId, int level);
  static BikeStats GetOverallMentorsBoostsByLevel(
      const engine::OrderedMap<std::string, MentorTrack>& mentorTracks, bool useCurrentLevel);
  static int GetTrickUnlockLevel(std::string_view trick, std::string_view mentorId);  // from 1; -1 for none
  static std::string GetTrickForMentor(std::string_view mentorId);
  static std::vector<const Effect*> GetAllActiveEffects(Effect::EffectType type);
  static float IncrementStat(float stat, const Effect& effect);
  static float TurnToPercentageByBikePerformance(float stat);
  static SecondaryStats GetSecondaryStats();
};

struct MentorDataResponse {
  FIELDS(MentorDataResponse, mentors)
  std::vector<MentorData> mentors;
};

// How much a mentor's modifier gives: the base once, the increment for each further one.
struct MentorSecondaryBoostData {
  FIELDS(MentorSecondaryBoostData, id, baseStat, increment)
  std::string id;  // "CORNERING"
  float baseStat = 0, increment = 0;

  enum class SecondaryStat { Undefined, Cornering, AirResistance, Start, Scrub, Landing };
  static SecondaryStat StatOf(std::string_view id);
  static const MentorSecondaryBoostData* GetSecondaryStatById(SecondaryStat stat);
};

}  // namespace game
