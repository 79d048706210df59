#pragma once

#include "engine/ui/slider.h"
#include "engine/ui/text.h"
#include "game/garage/bikes/upgrades/fixed_upgrades.h"

namespace game {

// How far one of the player's bikes has come, and the tokens of its next rank.
struct RankProgress {
  int rank = 0;
  int tokens = 0, nextLevelTokens = 0;
  bool maxed = false;

  static RankProgress Of(const BikeData* bike);
  bool Ready() const { return !maxed && tokens >= nextLevelTokens; }
  float Part() const;        // of the way, 0..1
  std::string Text() const;  // "3/5", or that it is time for the next rank
};

class IRankBar {
 public:
  virtual void SetActive(bool isActive) = 0;
  virtual void SetRank(const IBikeUpgrades& bikeUpgrades) = 0;

 protected:
  virtual ~IRankBar() = default;
};

// Stars for the ranks of a bike and a bar of tokens for the next one. The player's own bikes begin with one
// star, those of events with none.
class RankBar : public engine::Component, public IRankBar {
 public:
  FIELDS(RankBar, rankSlider, rankTokenText, rankMaxedText, rankStartPanel, levelUpArrow)
  static constexpr int MaxRank = 5;
  Ref<Slider> rankSlider;
  Ref<engine::Text> rankTokenText, rankMaxedText;
  Ref<Object> rankStartPanel;  // its children are the stars
  Ref<Object> levelUpArrow;    // may be none

  void SetActive(bool isActive) override { object().SetActive(isActive); }
  void SetRank(const IBikeUpgrades& bikeUpgrades) override;
  void SetRank(const RankProgress& progress);
  void SetRank(const BikeData* bike) { SetRank(RankProgress::Of(bike)); }
  void SetMaxedOutRank();

 private:
  void Show(int stars, float part, const std::string& text, bool maxed, bool arrow);
};

}  // namespace game
