#pragma once

#include "engine/core/component.h"

namespace engine {

// A component of which there is one: the first stays that one as long as it lives.
// Who has an OnCreated of his own calls this one first.
//
//   class Sky : public Only<Sky> { ... };
template <class T>
class Only : public Component {
 public:
  void OnCreated() override {
    if (!instance_) instance_ = static_cast<T*>(this);
  }

 protected:
  static inline Ref<T> instance_;
};

}  // namespace engine
