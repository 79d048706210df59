/*
 * Builds the sights of teams: searching for one, the board of missions, the members, the
 * leaderboard and the popups at the end of a round or season. Made-up teams and progress are
 * written into TeamsService or handed straight to a popup, so the pictures don't depend on what
 * other players do. Where a page is already open, the way first lets it settle, then replaces the
 * data and has the page drawn again. The numbers follow from an index and the times from the
 * game's clock, which keeps the pictures alike from run to run.
 */
#include "tests/journeys/pictures/sights.h"

#include "game/data/shipped/data_manager.h"
#include "game/foundation/scenes/ui_observables.h"
#include "game/services/teams_service.h"
#include "game/social/teams/ftue_teams_popup.h"
#include "game/social/teams/team_alert_popup.h"
#include "game/social/teams/team_info_popup.h"
#include "game/social/teams/team_leaderboard.h"
#include "game/social/teams/team_overview_popup.h"
#include "game/social/teams/team_season_end_popup.h"
#include "game/social/teams/team_tab_view.h"
#include "game/social/teams/teams_page.h"
#include "game/ui/pages_stack.h"

namespace journeys {

using namespace game;

namespace {

// Several scripts and a row of wide letters, to try out fonts and widths. Names and regions have
// nine entries each and are used with the same index, so they stay paired; the last team has no
// region.
constexpr const char* kNames[] = {
    "Dune Drifters", "砂漠の疾風レーサーズ団", "Пыльные Барханы", "WWWWWWWWWWWWWWW", "Ravens",
    "泥んこ兄弟",    "Степные волки",          "Late Brakers",    "Мотобратство Юг"};
constexpr const char* kRegions[] = {"ma", "jp", "kz", "us", "gb", "jp", "ru", "it", ""};
// Must not exceed the number of badge names in Badges, which are indexed up to it.
constexpr int kPrizes = 3;

// The remainder lets any index pick a sprite and a colour, as long as neither list is empty. The
// database keeps channels from 0 to 1 and the icon wants whole numbers up to 255, with the
// fraction cut off: 0.5 becomes 127.
TeamIcon Crest(size_t i) {
  const ProfileDatabase& choices = DataManager::TeamProfileDatabase();
  const ProfileDatabase::ColorData& color = choices.backgroundColors[i % choices.backgroundColors.size()];
  auto channel = [](float value) { return static_cast<int>(value * 255); };
  return {choices.sprites[i % choices.sprites.size()].id,
          {channel(color.color.r), channel(color.color.g), channel(color.color.b), color.id}};
}

std::vector<SeasonBadgeData> Badges(size_t i) {
  constexpr const char* kBadges[] = {"SEASON_BADGE_GOLD", "SEASON_BADGE_SILVER", "SEASON_BADGE_BRONZE"};
  std::vector<SeasonBadgeData> badges;
  // Begins at the index itself, so better teams have more badges: 0 gets gold, silver and bronze,
  // 1 gets silver and bronze, 2 only bronze, and from 3 on there are none.
  for (size_t k = i; k < kPrizes; ++k)
    badges.push_back({.badgeId = kBadges[k], .leaderboardPosition = static_cast<int>(k) + 1});
  return badges;
}

std::vector<TeamInfo> Teams(size_t count) {
  std::vector<TeamInfo> teams;
  for (size_t i = 0; i < count; ++i) {
    // A signed copy for the arithmetic below. Scores and trophies fall with the place, so the list
    // is already in order: index 2 has 45580 points, 91600 trophies and 13 members. The sizes run
    // from 15 down to 11 and start again, and every second team has no description.
    const int place = static_cast<int>(i);
    teams.push_back({.maxSize = 15,
                     .teamId = place + 1,
                     .teamName = kNames[i % std::size(kNames)],
                     .teamDescription = i % 2 ? "" : "砂の上では誰にも負けない。Wir bremsen später.",
                     .teamSize = 15 - place % 5,
                     .teamScore = 48200 - 1310 * place,
                     .teamTrophies = 93000 - 700 * place,
                     .tier = 1,
                     .teamRegion = kRegions[i % std::size(kRegions)],
                     .teamIcon = Crest(i),
                     .seasonBadges = Badges(i)});
  }
  return teams;
}

// Agrees with the second entry of Teams in id, name, region, crest and trophies, so that the
// player's team is found again on the leaderboard. A change to one should be made to the other.
TeamContent OwnTeam() {
  TeamContent team{.id = 2,
                   .name = kNames[1],
                   .region = "jp",
                   .description = "砂の上では誰にも負けない。Wir bremsen später.",
                   .teamIcon = Crest(1),
                   .maxSize = 15,
                   .trophies = 92300,
                   .teamSeasonBadges = Badges(0)};
  const int64_t now = DataContext::Current().Now();
  // Seconds since a member was last seen: now, ten minutes, three hours, thirty hours, then 9, 16
  // and 70 days. This covers the different ways such a time can be worded, and its length sets the
  // number of members.
  constexpr int64_t kSeen[] = {0, 600, 3 * 3600, 30 * 3600, 9 * 86400, 16 * 86400, 70 * 86400};
  for (size_t i = 0; i < std::size(kSeen); ++i) {
    const ProfileDatabase& icons = DataManager::PlayerProfileDatabase();
    // Indexed without a remainder, so the player database needs at least as many sprites as there
    // are members, seven here.
    PlayerIcon icon{icons.sprites[i].id, {246, 243, 236, "CHALK"}, Crest(i + 1).backgroundColor};
    // The first member is the player and leads the team, the next two are co-leaders and the rest
    // plain members. Ids start at 1, which HalfwayUp relies on when it names the best
    // contributors.
    team.members.push_back({.id = static_cast<int>(i) + 1,
                            .publicId = "rider-" + std::to_string(i + 1),
                            .name = i == 1   ? "Константин Велик"
                                    : i == 2 ? "WWWWWWWWWWWW"
                                             : kNames[i],
                            .role = i == 0  ? "LEADER"
                                    : i < 3 ? "CO_LEADER"
                                            : "MEMBER",
                            .lastSeenAt = now - kSeen[i],
                            .isPlayer = i == 0,
                            .active = true,
                            .trophies = 12400 - 900 * static_cast<int>(i),
                            .icon = icon,
                            .earnedBadges = Badges(i)});
  }
  return team;
}

// The second board: a mission collected, `done` more that wait, the others under way.
TeamProgress HalfwayUp(size_t done) {
  const int64_t now = DataContext::Current().Now();
  constexpr int kHour = 3600;
  // The two times lie a fixed span after the present, so the countdowns read the same whenever the
  // picture is taken.
  TeamProgress progress{.board = BoardProgress{2, 3, 2, 2, 2, now + 31 * kHour, now + 340 * kHour, 4},
                        .season = 3,
                        .round = 2,
                        .score = 465};
  for (const Mission& mission : TeamsData::FindBoard(2, 2)->missions) {
    // The size before this mission is added, and so its index.
    const size_t i = progress.missions.size();
    const int target = mission.target * 8;
    // Up to and including `done` a mission is 3 past its target; later ones have less and less.
    // With a target of 80 and `done` at 0, the first stands at 83, the second at 80 * 7 / 9 = 62
    // and the third at 53.
    const int current = i <= done ? target + 3 : target * static_cast<int>(8 - i) / 9;
    // The player, member 1, leads in missions with an even index and comes second in the others.
    // At 62 and index 1, member 2 has 31 and the player 12; at 83 and index 0, the player has 41
    // and member 3 has 16.
    const int best = current / 2, own = i % 2 ? current / 5 : best;
    progress.missions.push_back({.contributed = own,
                                 .current = current,
                                 .target = target,
                                 .mission = mission.mission,
                                 .top = {{best, i % 2 ? 2 : 1}, {current / 5, i % 2 ? 1 : 3}}});
  }
  return progress;
}

// Uses the same board as HalfwayUp. The reward of its first mission counts as claimed, which is
// why `done` counts only the further ones that wait. The role of a leader brings the permissions
// that managing and editing need.
void EnterTeam(size_t missionsDone = 0) {
  TeamsTrack& state = *TeamsService::Teams();
  state.progress = HalfwayUp(missionsDone);
  state.claimed = {TeamsData::FindBoard(2, 2)->missions[0].reward};
  state.team = OwnTeam();
  state.permissions = MemberPermissions::ForRole(TeamMember::TEAM_ROLE_LEADER);
}

Phone::Doing OnTheBoard(size_t missionsDone, std::vector<std::string> buttons) {
  return [missionsDone, buttons](Player& player) {
    player.Press("TEAMS");
    player.Settle();
    // Only after the page has settled, or the game's own answer could overwrite the made-up team.
    // The targets are overridden once the progress is in place, and the page is renewed last,
    // before the buttons are pressed.
    EnterTeam(missionsDone);
    TeamsService::OverrideMissionTargets();
    UIObservables::Refresh();
    PagesStack::Find<TeamsPage>("TEAMS")->Renew();
    for (const std::string& button : buttons) player.Press(button);
    player.Wait(1);
  };
}

Phone::Doing InATeam(std::vector<std::string> buttons) {
  // The list was passed by value, so the press on the team tab can be put in front without
  // touching the caller's.
  buttons.insert(buttons.begin(), "Tabs/Team");
  return OnTheBoard(0, buttons);
}

Phone::Doing Searching(size_t found, std::vector<std::string> buttons) {
  return [found, buttons](Player& player) {
    player.Press("TEAMS");
    player.Settle();
    // Replaced after the page has settled, and the view is then told to fill itself again, since
    // writing the list alone doesn't redraw it. With 0 the search finds nothing.
    TeamsService::AvailableTeams = Teams(found);
    Scenes::FindComponent<AvailableTeamsView>(true)->SetContent();
    for (const std::string& button : buttons) player.Press(button);
    player.Wait(1);
  };
}

void CompareTeams(Player& player) {
  InATeam({})(player);
  TeamsService::Leaderboards.teams = Teams(24);
  auto* popup = PagesStack::Find<TeamLeaderboardPopup>("TEAM_LEADERBOARD");
  popup->Show();
  player.Settle();
  // Put in a second time because opening the popup may bring in another list while it settles.
  // Showing it again draws the 24 made-up teams.
  TeamsService::Leaderboards.teams = Teams(24);
  popup->Show();
  player.Wait(1);
}

// The popup gets its content directly, so the player needn't belong to the team that is shown.
void LookAtATeam(Player& player) {
  player.GoHome();
  auto* popup = PagesStack::Find<TeamOverviewPopup>("TEAM_OVERVIEW");
  popup->SetContent({.progress = HalfwayUp(0), .team = OwnTeam()});
  popup->Show();
  player.Wait(1);
}

// Joins the team first, so that the alert concerns a team the player has, then returns to the
// menu, where the alert is shown.
void EndARound(Player& player) {
  InATeam({})(player);
  player.GoHome();
  auto* popup = PagesStack::Find<TeamAlertPopup>("TEAM_ALERT");
  popup->SetContent({.ordinal = 7, .endedBoardProgress = TeamAlertBoardProgress{3, 2, 1, 2}});
  popup->Show();
  player.Wait(1);
}

// The place and the badge are given separately, so that a first place with a badge and a second
// without one can both be pictured.
Phone::Doing EndASeason(int position, bool hasBadge) {
  return [position, hasBadge](Player& player) {
    player.GoHome();
    auto* popup = PagesStack::Find<TeamSeasonEndPopup>("TEAM_SEASON_END");
    popup->SetContent({.ordinal = 7,
                       .seasonEnd = true,
                       .endedBoardProgress = TeamAlertBoardProgress{3, 4, 2, 2},
                       .leaderboardPosition = position},
                      hasBadge);
    popup->Show();
    player.Wait(1);
  };
}

// The search runs first to leave nine teams in the service for the popup to suggest.
void SuggestTeams(Player& player) {
  Searching(9, {})(player);
  PagesStack::Find("FTUE_TEAMS")->Show();
  player.Wait(1);
}

}  // namespace

// The number given to OnTheBoard is how many missions wait besides the collected one: 0 leaves the
// others under way, 2 shows some boxes and 5 completes the missions up to index 5.
std::vector<Sight> TeamSights() {
  return {
      {"teams-join", Searching(9, {})},
      {"teams-nothing", Searching(0, {})},
      {"teams-info", Searching(9, {"TeamList/TeamRow"})},
      {"teams-found", Searching(3, {"Sheet/Create"})},
      {"teams-board", OnTheBoard(0, {})},
      {"teams-board-box", OnTheBoard(2, {})},
      {"teams-board-done", OnTheBoard(5, {})},
      {"teams-board-left", OnTheBoard(0, {"T2B2M2"})},
      {"teams-board-right", OnTheBoard(0, {"T2B2M4"})},
      {"teams-round", OnTheBoard(0, {"Times/Round"})},
      {"teams-prizes", OnTheBoard(0, {"TierBlock/Prizes"})},
      {"teams-season-first", EndASeason(1, true)},
      {"teams-season-new", EndASeason(2, false)},
      {"teams-members", InATeam({})},
      {"teams-manage", InATeam({"Right/Manage"})},
      {"teams-edit", InATeam({"Words/Edit"})},
      {"teams-leave",
       [](Player& player) {
         InATeam({})(player);
         // Scrolled to the end first, so that the button for leaving is in view when it is
         // pressed.
         Scenes::FindComponent<TeamTabView>()->scrollRect->SetVerticalPosition(0);
         player.Press("Content/Leave");
       }},
      {"teams-new", Searching(9, {"Content/Create"})},
      {"teams-best", CompareTeams},
      {"teams-other", LookAtATeam},
      {"teams-alert", EndARound},
      {"teams-suggested", SuggestTeams},
  };
}

}  // namespace journeys
