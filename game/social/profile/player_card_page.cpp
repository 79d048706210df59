/*
 * Fills the card of a player: profile, team, bikes and a streamed rider. One of the SetContent
 * methods first records whom to ask for; Show then starts task_PopulatePage, which loads the card,
 * fills the views and the bike list, and waits for the rider. The loaded card isn't returned by
 * task_LoadCard but left in PlayerCardService, where task_PopulatePage picks it up.
 */
#include "game/social/profile/player_card_page.h"

#include <algorithm>

#include "engine/ui/ui.h"
#include "game/backend/player_card_service.h"
#include "game/foundation/busy_scope.h"
#include "game/foundation/flags.h"
#include "game/foundation/scenes/add_row.h"
#include "game/foundation/text/localization_helper.h"
#include "game/presentation/podium/podium_animation_driver.h"
#include "game/ui/page_manager.h"
#include "game/ui/popups/message_box.h"
#include "game/widgets/markers/attention_markers_helper.h"
#include "game/widgets/players/player_league_widget.h"

namespace game {

COMPONENT(PlayerCardPage);

void PlayerCardPage::PlayerView::SetViewContent(const PlayerCardData& card, bool isLocalPlayer) const {
  name->SetText(LocalizationHelper::TextOr(card.playerName, "TEAM_COOP_TEAM_NO_NAME"));
  icon->SetContent(&card.icon, card.earnedBadges);
  trophyCountLabel->text = std::to_string(card.reputation);
  const engine::Color color = PlayerLeagueWidget::FindLeagueColor(card.league);
  backgroundImage->color = dirtLeagueHeader->color = leagueLabel->color = color;
  leagueImage->sprite = PlayerLeagueWidget::FindLeagueSprite(card.league);
  // With an empty league the image is switched off, while colour and name still come from the
  // lookups.
  leagueImage->SetEnabled(!card.league.empty());
  leagueLabel->text = PlayerLeagueWidget::FindLeagueName(card.league, false, true);
  careerStartedLabel->text = LocalizationHelper::Format("PROFILE_CAREER_START", {card.LocalizedJoinDate()});
  badgesWidget->SetContent(card.earnedBadges, isLocalPlayer);
}

// Expects teamStatus and its team to be set, which task_PopulatePage checks before the call. The
// tier and the progress may be missing: the board label is then hidden and the points read 0.
void PlayerCardPage::TeamView::SetViewContent(const PlayerCardData& card) const {
  const TeamContent& team = *card.teamStatus->team;
  name->SetText(LocalizationHelper::TextOr(team.name, "TEAM_COOP_TEAM_NO_NAME"));
  description->SetText(LocalizationHelper::TextOr(team.description, "TEAM_COOP_TEAM_NO_DESCRIPTION"));
  icon->SetContent(team.teamIcon, team.region, team.teamSeasonBadges);
  // Without a colour key the background falls back to white.
  const bool hasColor = !team.teamIcon.backgroundColor.key.empty();
  backgroundImage->color = hasColor ? team.teamIcon.BackgroundColor() : engine::Color{1, 1, 1, 1};
  membersLabel->text = std::to_string(team.ActiveMembers().size()) + "/" + std::to_string(team.maxSize);
  trophiesLabel->text = std::to_string(team.trophies);
  const Tier* tier = card.teamStatus->CurrentTier();
  currentBoardLabel->object().SetActive(tier != nullptr);
  if (tier) currentBoardLabel->text = tier->LocalizedName();
  seasonPointsLabel->text = std::to_string(card.teamStatus->progress ? card.teamStatus->progress->score : 0);
}

void PlayerCardPage::SetContent_Ghost(const std::string& ghostId) {
  ghostId_ = ghostId;
  queryMethod_ = QueryMethod::Ghost;
}

void PlayerCardPage::SetContent_PublicId(const std::string& publicId) {
  publicId_ = publicId;
  queryMethod_ = QueryMethod::PublicId;
}

void PlayerCardPage::SetContent_Team(const TeamContent& teamData, const TeamMember& memberData) {
  if (memberData.isPlayer) return SetContent_Player();
  teamId_ = teamData.id;
  memberId_ = memberData.id;
  // Kept as well, for the second attempt in task_LoadCard.
  publicId_ = memberData.publicId;
  queryMethod_ = QueryMethod::Teams;
}

void PlayerCardPage::Show() {
  Page::Show();
  Ui::Layout(object());  // the rider's picture is made in the size that it has now
  // A run left from an earlier Show is stopped, so that two don't fill the same page.
  populating_.Stop();
  populating_ = task_PopulatePage();
}

void PlayerCardPage::Hide() {
  studioLights->SwitchOff();
  Page::Hide();
}

void PlayerCardPage::OnClick_Close() {
  // Stopped first: a load that fails after the close would otherwise close an overlay once more
  // and might bring up a message.
  populating_.Stop();
  PageManager::CloseOverlay();
  AttentionMarkersHelper::Refresh();
}

void PlayerCardPage::SetAttentionMarkerOff() { Flags::SetLocalFlag(Flags::UnclaimedTeamBadges, false); }

Routine PlayerCardPage::task_LoadCard() {
  // Lives in the routine's frame, so it lasts across the waits until the loading has ended.
  BusyScope busy;
  switch (queryMethod_) {
    case QueryMethod::Teams:
      co_await PlayerCardService::Async_GetPlayerCard_TeamMember(*this, teamId_, memberId_);
      // Who has left the team since its list was loaded still has a card.
      if (PlayerCardService::CardNotFound())
        co_await PlayerCardService::Async_GetPlayerCard_PublicId(*this, publicId_);
      break;
    case QueryMethod::Ghost:
      co_await PlayerCardService::Async_GetPlayerCard_Ghost(*this, ghostId_);
      break;
    case QueryMethod::PublicId:
      co_await PlayerCardService::Async_GetPlayerCard_PublicId(*this, publicId_);
      break;
    case QueryMethod::Player:
      // Nothing is awaited for the player's own card, and opening it clears the marker for
      // unclaimed badges.
      PlayerCardService::GetPlayerCard_PlayerData();
      SetAttentionMarkerOff();
      break;
    case QueryMethod::Undefined:
      break;
  }
}

Routine PlayerCardPage::task_PopulatePage() {
  if (queryMethod_ == QueryMethod::Undefined) co_return;
  // Picture and card stay hidden until their content is ready: the card until the layout has had a
  // frame to settle, the picture until the rider is streamed.
  renderTarget->SetEnabled(false);
  card->alpha = 0;
  co_await task_LoadCard();

  const PlayerCardData* loaded = PlayerCardService::LastCardData();
  if (!loaded) {
    // The reason is read before the overlay closes. A card that wasn't found gets a message;
    // another failure just closes the page.
    const bool deleted = PlayerCardService::CardNotFound();
    PageManager::CloseOverlay();
    if (deleted)
      MessageBoxPopup::Tell(LocalizationHelper::Find("PLAYER_DELETED_HEADER"),
                            LocalizationHelper::Find("PLAYER_DELETED_CONTENT"));
    co_return;
  }
  playerView.SetViewContent(*loaded, queryMethod_ == QueryMethod::Player);
  const bool hasTeam = loaded->teamStatus && loaded->teamStatus->team;
  teamBlockNormal->SetActive(hasTeam);
  teamBlockEmpty->SetActive(!hasTeam);
  if (hasTeam) teamView.SetViewContent(*loaded);
  CreateBikesInfo(*loaded);
  // Copied because the routine waits before using it, and the service may have replaced the card
  // behind the pointer by then.
  const CharacterCustomizationData look = loaded->characterCustomization;
  Ui::Layout(object());
  co_await NextFrame();
  scrollRect->SetVerticalPosition(1);
  card->alpha = 1;
  studioLights->SwitchOn();
  StreamPlayerVisual(look);
  co_await Streamed(avatarSet);
  rotateController->Enter();
  renderTarget->SetEnabled(true);
}

// Sorted by what they have won, the best bike last.
void PlayerCardPage::CreateBikesInfo(const PlayerCardData& cardData) {
  bikesContainer->DestroyChildren();
  std::vector<std::pair<int, const BikeData*>> bikes;
  // Bikes whose id BikeData doesn't know are left out.
  for (const auto& [id, track] : cardData.bikes)
    if (const BikeData* bike = BikeData::Find(id)) bikes.emplace_back(track.bikeReputation, bike);
  // Reputations 300, 50 and 120 end up as 50, 120, 300; equal ones keep the order of
  // cardData.bikes.
  std::ranges::stable_sort(bikes, {}, [](const auto& entry) { return entry.first; });
  for (const auto& [reputation, bike] : bikes) {
    BikeSelectionItem& item = AddRow(bikeItemPrototype, *bikesContainer);
    item.object().name = bike->id;
    item.Initialize(bike, nullptr, false, false, true);
    item.button->SetEnabled(false);
    item.HideRankBar();
  }
}

void PlayerCardPage::StreamPlayerVisual(const CharacterCustomizationData& customizationData) {
  // The gender is read after the dressing. When it is Undefined there is no rider to show, so the
  // set is hidden and StreamAll isn't called.
  avatarSet->DressRider(customizationData);
  const bool hasRider = avatarSet->gender != ClothingData::Gender::Undefined;
  avatarSet->SetVisible(hasRider);
  if (!hasRider) return;
  avatarSet->StreamAll();
  rotateController->SetRotation(Quat::Euler(defaultAvatarRotation));
  // The driver is optional: without one the rider is still streamed, but no pose is set here.
  if (auto* driver = avatarSet->object().Find<PodiumAnimationDriver>())
    driver->Initialize(PodiumAnimationDriver::POSE_INDEX_STANDARD,
                       avatarSet->gender == ClothingData::Gender::Female);
}

}  // namespace game
