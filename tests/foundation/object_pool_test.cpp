/*
 * Tests a pool that hands out inactive objects by id and grows when it runs dry, and a native
 * message whose answer is given once, to the newest request. The pool's static functions work on
 * the one live Wheels component, so its specs have to be in place before createPools.
 */
#include "game/foundation/scenes/object_pool.h"

#include <gtest/gtest.h>

#include "engine/core/engine.h"
#include "game/foundation/calls/ui_calls.h"
#include "game/foundation/device/native_helper.h"

namespace game {

class Wheels : public ListConfig<std::string> {
 public:
  FIELDS_OF(Wheels, ListConfig<std::string>)
};

namespace {

using engine::Object;

TEST(ObjectPool, HandsOutWhatNobodyUsesAndGrowsWhenDry) {
  engine::Engine engine({.headless = true, .content = CONTENT_DIR});
  Wheels& pool = Object::Make("Pool").Add<Wheels>();
  pool.specs = {{"Front", "front", "ui/badge", 1}, {"Rear", "rear", "ui/badge", 2}};
  pool.defaultId = "none";
  EXPECT_EQ(Wheels::getIdByName("Rear") + Wheels::getIdByName("Side"), "rearnone");
  std::vector<std::string> only{"front"};
  Wheels::createPools(&only);
  EXPECT_EQ(Wheels::getFromPool("rear"), nullptr);
  Object* first = Wheels::getFromPool("front");
  ASSERT_NE(first, nullptr);
  EXPECT_TRUE(first->IsActive());
  Object* second = Wheels::getFromPool("front");
  EXPECT_NE(second, first);
  // rear has index 1 and the unknown side has -1, hence 1 * 10 - 1 = 9.
  EXPECT_EQ(Wheels::getIndex("rear") * 10 + Wheels::getIndex("side"), 9);
  // The pool for front began with one object and grew by five for the second request. Two of the
  // six are out, so four more requests succeed and the next gets nothing.
  pool.preventPoolIncrease = true;
  for (int i = 0; i < 4; ++i) EXPECT_NE(Wheels::getFromPool("front"), nullptr) << "it has grown by five";
  EXPECT_EQ(Wheels::getFromPool("front"), nullptr);
  first->SetActive(false);
  EXPECT_EQ(Wheels::getFromPool("front"), first);
  engine::Ref<Object> handle = first;
  Wheels::clearPools();
  engine.Frame(0.01f);
  EXPECT_FALSE(handle);

  // A second component of the kind takes its whole object down at once, without waiting for a
  // frame.
  Object& duplicate = Object::Make("Duplicate");
  duplicate.Add<Wheels>();
  EXPECT_TRUE(duplicate.IsDestroyed());
}

TEST(NativeMessages, AnswerOnceAndTheNewestOnly) {
  engine::Engine engine({.headless = true, .content = CONTENT_DIR});
  struct Box : UiCalls {
    std::function<void()> press;
    bool ShowOkMessage(const std::string&, const std::string&, const std::string&,
                       std::function<void()> onOk) override {
      // The second message overwrites the first here, so both presses below go to B's callback.
      press = std::move(onOk);
      return true;
    }
  };
  Connected<UiCalls, Box> box;
  std::string answers;
  AndroidNativeHelper::ShowOkMessage("A", "", "OK", [&] { answers += "a"; });
  AndroidNativeHelper::ShowOkMessage("B", "", "OK", [&] { answers += "b"; });
  box.press();
  box.press();
  EXPECT_EQ(answers, "b");
}

}  // namespace
}  // namespace game
