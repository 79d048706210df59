/*
 * Shows a player's card on an overlay page, for a player who can be named in several ways. A
 * caller goes through Open, which finds the page, lets one of the SetContent methods record whose
 * card is wanted, and only then calls Show. The query is kept in the page's private fields, so it
 * outlives the call that set it. The two view structs hold references to widgets and fill them
 * from one PlayerCardData, while the page itself holds the references for the bikes and the
 * avatar.
 */
#pragma once

#include "engine/core/routine.h"
#include "engine/ui/canvas.h"
#include "engine/ui/image.h"
#include "engine/ui/scroll_rect.h"
#include "engine/ui/text.h"
#include "game/data/player/player_card.h"
#include "game/garage/bikes/bike_selection_item.h"
#include "game/presentation/avatar/avatar_set.h"
#include "game/presentation/weather/studio_lights.h"
#include "game/ui/localize.h"
#include "game/ui/pages_stack.h"
#include "game/widgets/models/podium_input_controller.h"
#include "game/widgets/players/player_badges_widget.h"
#include "game/widgets/players/player_icon_widget.h"
#include "game/widgets/players/team_icon_widget.h"

namespace game {

// "OVERLAY_PLAYER_CARD": who a player is, with his rider, team and bikes. Say whose card it is, then show it.
class PlayerCardPage : public Page {
 public:
  // Undefined holds until a SetContent method has run.
  enum class QueryMethod { Undefined, Teams, Ghost, PublicId, Player };
  // SetViewContent can be const because it writes to the widgets behind the references and leaves
  // the references as they are.
  struct PlayerView {
    FIELDS(PlayerView, name, icon, careerStartedLabel, trophyCountLabel, backgroundImage, leagueImage,
           dirtLeagueHeader, leagueLabel, badgesWidget)
    Ref<LocalizeName> name;
    Ref<PlayerIconWidget> icon;
    Ref<Text> careerStartedLabel, trophyCountLabel;
    Ref<Image> backgroundImage, leagueImage;
    Ref<Text> dirtLeagueHeader, leagueLabel;
    Ref<PlayerBadgesWidget> badgesWidget;
    void SetViewContent(const PlayerCardData& card, bool isLocalPlayer) const;
  };
  struct TeamView {
    FIELDS(TeamView, name, description, icon, membersLabel, trophiesLabel, seasonPointsLabel,
           currentBoardLabel, backgroundImage)
    Ref<LocalizeName> name, description;
    Ref<TeamIconWidget> icon;
    Ref<Text> membersLabel, trophiesLabel, seasonPointsLabel, currentBoardLabel;
    Ref<Image> backgroundImage;
    void SetViewContent(const PlayerCardData& card) const;
  };

  FIELDS_OF(PlayerCardPage, Page, scrollRect, playerView, teamView, teamBlockNormal, teamBlockEmpty,
            bikesContainer, bikeItemPrototype, avatarSet, defaultAvatarRotation, renderTarget,
            rotateController, studioLights, card)
  Ref<ScrollRect> scrollRect;
  PlayerView playerView;
  TeamView teamView;
  Ref<Object> teamBlockNormal, teamBlockEmpty, bikesContainer;
  Ref<BikeSelectionItem> bikeItemPrototype;
  Ref<AvatarSet> avatarSet;
  engine::Vec3 defaultAvatarRotation;  // degrees
  Ref<RawImage> renderTarget;
  Ref<PodiumInputController> rotateController;
  Ref<StudioLights> studioLights;
  Ref<engine::CanvasGroup> card;  // everything that is filled; unseen until then

  // Needs no id, and leaves those of an earlier query in place.
  void SetContent_Player() { queryMethod_ = QueryMethod::Player; }
  void SetContent_Ghost(const std::string& ghostId);
  void SetContent_PublicId(const std::string& publicId);
  void SetContent_Team(const TeamContent& teamData, const TeamMember& memberData);

  // "Open(&PlayerCardPage::SetContent_Ghost, id)"; nothing where the scene has no card.
  template <class... Owner>
  static void Open(void (PlayerCardPage::*setContent)(Owner...),
                   const std::type_identity_t<Owner>&... owner) {
    // Owner is deduced from the member pointer alone, because type_identity_t keeps the arguments
    // out of deduction. A string literal can therefore be passed where SetContent_Ghost takes a
    // std::string.
    auto* page = PagesStack::Find<PlayerCardPage>("OVERLAY_PLAYER_CARD");
    if (!page) return;
    (page->*setContent)(owner...);
    // Comes after the content is set, so that Show finds the new query and not the previous one.
    page->Show();
  }

  void Show() override;
  void Hide() override;
  void OnClick_Close() override;
  static void SetAttentionMarkerOff();

 private:
  engine::Routine task_PopulatePage();
  engine::Routine task_LoadCard();
  void CreateBikesInfo(const PlayerCardData& cardData);
  void StreamPlayerVisual(const CharacterCustomizationData& customizationData);

  QueryMethod queryMethod_ = QueryMethod::Undefined;
  // A filled id does not prove that it is the current one, as SetContent_Player does not clear it.
  // Read queryMethod_ first.
  std::string publicId_, ghostId_;
  int teamId_ = 0, memberId_ = 0;
  engine::Routine populating_;
};

}  // namespace game
