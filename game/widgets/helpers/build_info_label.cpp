/*
 * Writes the build's details under an ID into the Text on the same object, each time the label is
 * enabled. The device's ID stands there until the player's data has arrived, then the player's ID
 * replaces it.
 */
#include "game/widgets/helpers/build_info_label.h"

#include "engine/core/object.h"
#include "engine/render/render_quality.h"
#include "engine/ui/text.h"
#include "game/backend/player_data_service.h"
#include "game/backend/requests/network_client.h"
#include "game/data/player/player_data.h"
#include "game/foundation/boot_state.h"
#include "game/foundation/build_info.h"

namespace game {

COMPONENT(BuildInfoLabel);

namespace {

std::string Build() {
  return "\nVersion: " + BuildInfo::Version() + "\nBuild: " + BuildInfo::buildNumber + "\nGPU: \"" +
         engine::RenderQuality::GraphicsCard() + "\"";
}

}  // namespace

void BuildInfoLabel::OnEnabled() {
  // An earlier Show may still be waiting for the player; without this, two would write the text.
  StopRoutines();
  BuildInfo::SetInfo();
  Show();
}

engine::Routine BuildInfoLabel::Show() {
  engine::Text* text = object().Find<engine::Text>();
  if (!text) co_return;
  text->text = "DeviceID: " + NetworkClient::DeviceId() + Build();
  // Asks for the data itself too, since its pointer is dereferenced after the wait.
  std::function<bool()> known = [] { return BootState::playerDataLoaded && PlayerDataService::PlayerData(); };
  co_await engine::Until(known);
  text->text = "PlayerID: " + PlayerDataService::PlayerData()->id + Build();
}

}  // namespace game
