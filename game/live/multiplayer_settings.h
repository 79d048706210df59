#pragma once

namespace game {

// What both games of a live race must agree on.
struct MultiplayerSettings {
  static constexpr int MAX_PLAYERS = 2;
  static constexpr float RECEIVE_SCENE_WAIT_TIME = 10;   // seconds for the choice of a level
  static constexpr float MATCH_STARTED_WAIT_TIME = 20;   // until both have loaded it
  static constexpr float MATCH_FINISHED_WAIT_TIME = 10;  // for the other one's finish
  static constexpr float START_DELAY = 2;         // seconds from the second one's readiness to the countdown
  static constexpr float STREAM_INTERVAL = 0.1f;  // seconds
};

}  // namespace game
