/*
 * Fills a grid with character portraits as a check that the image database holds them. OnStarted
 * hides the prototype and starts a routine, which waits for the game's data and then copies the
 * prototype once per character and framing. With 8 characters in 4 framings, a full run gives 32
 * pictures.
 */
#include "game/devtools/scenes/debug_test_npc_images.h"

#include <array>

#include "engine/core/log.h"
#include "engine/core/object.h"
#include "game/data/shipped/data_manager.h"
#include "game/data/shipped/npc_databases.h"
#include "game/foundation/boot_state.h"

namespace game {

COMPONENT(DebugTestNPCImages);

namespace {

constexpr std::array NPC_IMAGES = {"CHARACTER_PORTRAIT_NPC_ROVIK",     "CHARACTER_PORTRAIT_NPC_DOG",
                                   "CHARACTER_PORTRAIT_NPC_DALEN",     "CHARACTER_PORTRAIT_MENTOR_DORVEN",
                                   "CHARACTER_PORTRAIT_MENTOR_MIRSOL", "CHARACTER_PORTRAIT_MENTOR_ZAVIRO",
                                   "CHARACTER_PORTRAIT_MENTOR_KELUNE", "CHARACTER_PORTRAIT_MENTOR_ODRIM"};
constexpr std::array kFramings = {PortraitType::LargeLeft, PortraitType::LargeRight, PortraitType::Small,
                                  PortraitType::Token};

}  // namespace

void DebugTestNPCImages::OnStarted() {
  imagePrototype->object().SetActive(false);
  task_Initialize();
}

Routine DebugTestNPCImages::task_Initialize() {
  co_await Until(BootState::AllLoaded);
  for (const char* id : NPC_IMAGES) {
    for (size_t framing = 0; framing < kFramings.size(); ++framing) {
      std::string picture = DataManager::NPCImageDatabase().FindSprite(id, kFramings[framing]);
      if (picture.empty()) {
        // The entry is the index into kFramings, so 2 stands for Small. Copies made so far stay in
        // the grid, and the routine ends here.
        Log::Error("DebugTestNPCImages", "Sprite for NPC (" + std::string(id) + "), entry (" +
                                             std::to_string(framing) + ") is not loaded properly");
        co_return;
      }
      Object& copy = Object::Copy(imagePrototype->object(), gridLayout.Get());
      copy.Find<RawImage>()->picture = picture;
      // The copy comes from a hidden prototype, so it has to be switched on itself.
      copy.SetActive(true);
    }
  }
}

}  // namespace game
