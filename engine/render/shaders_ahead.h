#pragma once

#include <cstdint>
#include <string>

#include "engine/core/component.h"

namespace engine {

// Makes shaders ready behind the loading screen that would stop a picture when they are first needed:
//   <ShadersAhead list="shaders/races.txt"/>
// Each line of the list names a pair: "particle.vert PUFF UNCUT, particle.frag PUFF". The word for the detail
// that the player has chosen comes by itself. No other pairs are expected while the component lives, so that
// the compiler's memory is given back. One that is missing still works, but costs a few pictures.
class ShadersAhead : public Component {
 public:
  FIELDS(ShadersAhead, list)
  std::string list;

  void OnCreated() override;
  void OnFrame() override;
  void OnDestroyed() override;

 private:
  int64_t createdIn_ = 0;  // number of the frame
  bool isAway_ = false;    // the compiler
};

}  // namespace engine
