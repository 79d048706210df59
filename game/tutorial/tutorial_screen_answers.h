/*
 * Answers what the dialogue asks of actual screens: choosing a bike or a character, playing a
 * film, signing in and revealing the first bike. It creates or finds the view in question and
 * hands it the callback with which the tutorial goes on.
 */
#pragma once

#include "game/backend/player_data_service.h"
#include "game/data/player/player_data.h"
#include "game/dialogue/tutorial_screen_calls.h"
#include "game/garage/lootboxes/bike_unlock_view.h"
#include "game/social/rider/character_select_view.h"
#include "game/social/settings/accounts/zar_view.h"
#include "game/tutorial/first_bike/first_bike_selection.h"
#include "game/tutorial/tutorial_phases.h"
#include "game/ui/video/video_manager.h"

namespace game {

struct TutorialScreenAnswers : TutorialScreenCalls {
  bool ShowFirstBikeSelection() override { return FirstBikeSelection::Open(); }
  bool ShowCharacterSelection(std::function<void()> onComplete) override {
    Object& view = Object::Instantiate(CharacterSelectView::kTemplate);
    view.Find<CharacterSelectView>()->Initialize(std::move(onComplete));
    return true;
  }
  void PlayVideo(const std::string& clip, std::function<void()> ended) override {
    if (VideoManager* film = VideoManager::Instance()) {
      film->videoPlayer->clip = clip;
      film->PlayVideo(std::move(ended));
    } else {
      // With no player for films the sequence goes on at once. The callback is called unchecked
      // here, so it must not be empty.
      ended();
    }
  }
  bool ActivateLoginView(Object& panel) override {
    auto* view = panel.FindInChildren<ZARView>(true);
    // The login is created inside the panel, where a later search can find it instead of making a
    // second one.
    if (!view) {
      Object& login = Object::Instantiate("tutorial/login", &panel);
      login.SetSiblingIndex(0);
      view = login.FindInChildren<ZARView>(true);
    }
    view->ActivateView();
    return true;
  }
  bool StepBackInLoginView(Object& panel) override {
    auto* view = panel.FindInChildren<ZARView>();
    // False when the panel has no such view, or when the view itself reports no step back.
    return view && view->StepBack();
  }
  void RevealFirstBike() override {
    const PlayerData* player = PlayerDataService::PlayerData();
    // Without player data the view gets a null bike. Its callback leads on to the phase for
    // Notifications.
    BikeUnlockView::Show(player ? player->RecentBike() : nullptr, nullptr,
                         [] { TutorialPhases::LaunchTutorial(FTUEProgress::Notifications); });
  }
};

}  // namespace game
