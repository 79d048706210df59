#pragma once

#include "game/foundation/loading_source.h"

namespace game {

// What the foundation needs of the loading screen, which stands further up and registers itself here.
class LoadingCurtain {
 public:
  virtual ~LoadingCurtain() = default;
  virtual void Show(LoadingSource source, bool fadeIn) = 0;
  virtual void Hide() = 0;
  virtual bool BlocksInput() const = 0;

  static inline LoadingCurtain* instance = nullptr;
};

}  // namespace game
