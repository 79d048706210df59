#pragma once

namespace game {

// A light on a race's diorama that is on while the race shows it.
struct IDioramaLight {
  virtual ~IDioramaLight() = default;
  virtual void Enable() = 0;
  virtual void Disable() = 0;
};

}  // namespace game
