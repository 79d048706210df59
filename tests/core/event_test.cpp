#include "engine/core/event.h"

#include <gtest/gtest.h>

#include <memory>

#include "engine/core/engine.h"
#include "engine/core/object.h"

namespace engine {
namespace {

class Listener : public Component {
 public:
  FIELDS(Listener)
};
COMPONENT(Listener);

TEST(Event, ForgetsWhoLeavesAndWhatHeHeld) {
  Engine engine({.headless = true, .content = CONTENT_DIR});
  Event<> event;
  Listener& listener = Object::Make("Listener").Add<Listener>();
  auto held = std::make_shared<int>(0);

  event.Add(listener, [held] { ++*held; });
  event();
  EXPECT_EQ(*held, 1);
  event.Remove(listener);
  EXPECT_EQ(held.use_count(), 1) << "though nobody raised the event again";

  // Who leaves during a call may stand in the middle of his own function.
  event.Add(listener, [&event, &listener, held] {
    event.Clear();
    event.Add(listener, [held] { *held += 10; });
    ++*held;
  });
  event();
  EXPECT_EQ(*held, 2);
  event();
  EXPECT_EQ(*held, 12);

  // Rows are filled over and over, while their owners come and go.
  for (int i = 0; i < 100; ++i) {
    Listener& guest = Object::Make("Guest").Add<Listener>();
    event.Add(guest, [held] {});
    guest.object().DestroyNow();
  }
  EXPECT_LT(held.use_count(), 20);
}

}  // namespace
}  // namespace engine
