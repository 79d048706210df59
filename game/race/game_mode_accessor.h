#pragma once

namespace game {

// A kind of race with rules of its own for start and finish.
class IGameMode {
 public:
  virtual ~IGameMode() = default;
  virtual bool IsMinigameStartedByGameMode() const = 0;  // not by the player's touch
  virtual void HandlePlayerInWaitingState() = 0;
  virtual void HandlePlayerFinishedRace() = 0;  // it leads on to the results
};

// A race against a live opponent.
class IPvpGameMode : public IGameMode {
 public:
  virtual bool IsGhostEnabled() const = 0;  // the opponent is gone, and recordings ride instead
  virtual void HandlePlayerCrashed() = 0;
  // Seconds that the player has kept his race waiting, while the other one rode on.
  virtual float TimeStoodStill() const { return 0; }
};

// Holds the rules of a live race while there is one. Whoever registers them takes them back before they die.
class GameModeAccessor {
 public:
  static IGameMode* GameMode() { return gameMode_; }
  static void SetGameMode(IGameMode* gameMode) { gameMode_ = gameMode; }
  static void ResetGameMode() { gameMode_ = nullptr; }
  static bool IsPvpRace();
  static bool IsStoryRace();           // of the main story or a storyline
  static bool IsEventRace();           // of a timed or a hosted event
  static IPvpGameMode* PvpGameMode();  // none outside live races
  static bool HasLiveOpponent();

 private:
  static inline IGameMode* gameMode_ = nullptr;
};

}  // namespace game
