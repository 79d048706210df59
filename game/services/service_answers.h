#pragma once

#include "game/backend/service_calls.h"

namespace game {

struct ServiceAnswers : ServiceCalls {
  void RaceAnswered(const SendGhostDataResponse& answer) override;
};

}  // namespace game
