#pragma once

#include "game/data/game_calls.h"

namespace game {

// Gives the records and rules on this thread what they need of the running game, for as long as it lives: the
// server's clock, the texts, the flags, the statistics.
class GameAnswers : public GameCalls {
 public:
  GameAnswers();
  ~GameAnswers() override;
  GameAnswers(const GameAnswers&) = delete;

  bool IsFlagEnabled(std::string_view name) override;
  void SetLocalFlag(std::string_view name, bool on) override;
  void SetLocalFlags(std::string_view gameEvent) override;
  std::string FindText(std::string_view key) override;
  std::string FindTextOrKey(std::string_view key) override;
  std::string FindSprite(std::string_view id) override;
  Color FindColor(std::string_view id) override;
  std::string LocalLanguage() override;
  void InventoryModified(const InventoryChange& change) override;
  void BikeUpgraded(const BikeData& bike, UpgradeType type, int level, int price) override;
  void ReputationChanged(int before, int after) override;
  void ReputationTrackSet(const ReputationTrack& track) override;
  void BikeGiven() override;
  void GameEvent(std::string_view name) override;
  void RaceAnswered(const SendGhostDataResponse& answer) override;
  void TicketsGained(const TicketsProgress& progress) override;
  void RewardsComing() override;
  void RefreshViews() override;
};

}  // namespace game
