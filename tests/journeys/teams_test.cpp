/*
 * Takes players into teams and out of them: searching, joining, founding, editing, leading,
 * leaving and being put out. The screens are worked as a player would, and the result is compared
 * with what the server says of the team. Where two players are needed, their runs either follow
 * one another or go on side by side and wait for shared values. Some tests change the game's own
 * lists by hand, to show it data that the server does not have.
 */
#include "engine/ui/input_field.h"
#include "engine/ui/scroll_rect.h"
#include "game/foundation/text/localization_helper.h"
#include "game/services/teams_service.h"
#include "game/social/teams/join_sub_view.h"
#include "game/social/teams/teams_page.h"
#include "game/ui/pages_stack.h"
#include "tests/journeys/journey.h"

namespace journeys {

namespace {

TeamsTrack OnServer(Player& player) { return player.Fetch<TeamsTrack>("/api/team"); }

// No team gives an empty name, so a test can compare either case without looking into the
// optional.
std::string TeamOnServer(Player& player) {
  const std::optional<TeamContent> team = OnServer(player).team;
  return team ? team->name : "";
}

void Write(Player& player, const std::string& field, const std::string& text) {
  // The field may already hold something, such as the present name of a team or one that was
  // refused, and the new text has to stand alone.
  player.Get<InputField>(field).Set("");
  player.Type(field, text);
}

void OpenTeams(Player& player) {
  // Does not go home first, so the caller must be where TEAMS can be pressed.
  player.Press("TEAMS");
  player.Settle();
}

void Found(Player& player, const std::string& name) {
  // Starts from the teams page of a player without a team. Whether the name was accepted is left
  // to the caller, since some tests expect a refusal.
  player.Press("Sheet/Create");
  Write(player, "Content/TeamName", name);
  player.Press("Safe/Save");
  player.Settle();
}

}  // namespace

TEST_F(Journey, IntoATeamAndOutAgain) {
  Phone phone(server, Phone::Owner::Seasoned);
  phone.Play([](Player& player) {
    OpenTeams(player);
    // Kept as a copy, because the search replaces the list it comes from.
    const std::string wanted = TeamsService::AvailableTeams.at(2).teamName;
    player.Type("Find/Field", wanted);
    player.Press("Find/Search");
    player.Settle();
    EXPECT_EQ(TeamsService::AvailableTeams.size(), 1u);
    player.Press("TeamList/TeamRow");
    player.Press("Panel/Join");
    player.Settle();
    EXPECT_EQ(player.TextOf("Head/Name"), wanted);
    EXPECT_EQ(TeamOnServer(player), wanted);

    player.Press("Tabs/Team");
    player.Press("MemberList/MemberRow");  // its leader
    player.Settle();
    EXPECT_EQ(Player::Place(), "OVERLAY_PLAYER_CARD");
    EXPECT_EQ(player.TextOf("Head/Words/Name"), wanted);
    player.Back();
    EXPECT_FALSE(player.Exists("Words/Edit")) << "a new member changes nothing";
  });
  // The next day.
  phone.Play([](Player& player) {
    OpenTeams(player);
    EXPECT_TRUE(TeamsService::IsPlayerInTeam());
    player.Press("Tabs/Team");
    // Leave lies inside a scrolled view, which is moved to its end before the press.
    player.Get<ScrollRect>("Views/Team").SetVerticalPosition(0);
    player.Press("Content/Leave");
    player.Press("MessageBox/Ok");
    player.Settle();
    EXPECT_TRUE(player.Exists("TeamList/TeamRow"));
    EXPECT_EQ(TeamOnServer(player), "");
  });
}

TEST_F(Journey, ATeamOfHisOwn) {
  Phone phone(server, Phone::Owner::Seasoned);
  phone.Play([](Player& player) {
    OpenTeams(player);
    Found(player, "Wu");
    EXPECT_EQ(Player::Place(), "TEAM_SETTINGS") << "two letters are no name";
    player.Back();  // the bubble that says so
    // Names and descriptions beyond the Latin alphabet have to come back unchanged, both on the
    // screen and from the server.
    Write(player, "Content/TeamName", "Пыль и песок");
    player.Press("Choices/SKULL");
    player.Press("Safe/Save");
    player.Settle();
    EXPECT_EQ(player.TextOf("Head/Name"), "Пыль и песок");
    EXPECT_EQ(OnServer(player).team.value().teamIcon.id, "SKULL");

    player.Press("Tabs/Team");
    player.Press("Words/Edit");
    Write(player, "Content/TeamDescription", "砂の上では誰にも負けない");
    player.Press("Safe/Save");
    player.Settle();
    EXPECT_EQ(player.TextOf("Words/Description"), "砂の上では誰にも負けない");
    EXPECT_EQ(OnServer(player).team.value().description, "砂の上では誰にも負けない");

    player.Press("Words/Edit");
    Write(player, "Content/TeamName", "Dune Drifters");
    player.Press("Safe/Save");
    player.Settle();
    player.Press("MessageBox/Ok");  // others have that name
    // The refused name must not stay on the page; the old one is still valid.
    EXPECT_EQ(player.TextOf("Head/Name"), "Пыль и песок");

    EXPECT_FALSE(player.Exists("Right/Manage"));
    player.Get<ScrollRect>("Views/Team").SetVerticalPosition(0);
    player.Press("Content/Leave");
    // Compared by its key, so the test does not depend on the wording.
    EXPECT_EQ(player.TextOf("MessageBox/Text"), LocalizationHelper::Find("TEAM_COOP_LEAVE_TEAM_ALONE"))
        << "his work would be lost";
    player.Press("MessageBox/Cancel");
    // The member is added to the game's copy alone, and the page shows him once it has been
    // renewed.
    TeamsService::CurrentTeam()->members.push_back(
        {.id = 4711, .name = "Ben", .role = "MEMBER", .active = true});
    PagesStack::Find<TeamsPage>("TEAMS")->Renew();  // as with fresh data
    EXPECT_TRUE(player.Exists("Right/Manage")) << "the leader sees who has joined";
  });
}

TEST_F(Journey, TheLeaderFindsWhoHasJoinedMeanwhile) {
  Phone ada(server, Phone::Owner::Seasoned), ben(server, Phone::Owner::Seasoned);
  // Zero means that the team has not been founded yet. Both values are atomic, since the two games
  // run at the same time.
  Shared<std::atomic<int>> team;
  Shared<std::atomic<bool>> joined;
  Phone::Running bens = ben.PlayBeside([&](Player& player) {
    player.WaitUntil([&] { return *team != 0; }, "the team", 3000);
    player.Post("/api/team/join", ToJson(JoinTeamRequest{*team}));
    *joined = true;
  });
  ada.Play([&](Player& player) {
    OpenTeams(player);
    Found(player, "We two");
    player.Press("Tabs/Team");
    *team = TeamsService::CurrentTeam()->id;
    player.WaitUntil([&] { return joined->load(); }, "Ben", 3000);
    // The open page does not learn of him by itself. Going home and opening the teams again is
    // what brings the new member in.
    EXPECT_FALSE(player.Exists("Right/Manage"));
    player.GoHome();
    OpenTeams(player);
    EXPECT_TRUE(player.Exists("Right/Manage"));
  });
  bens.Wait();
}

TEST_F(Journey, TeamsThatWillNotHaveHim) {
  Phone phone(server, Phone::Owner::Seasoned);
  phone.Play([](Player& player) {
    OpenTeams(player);
    // Copied first: the loop below changes the ids but not the names, and this name is used later
    // for a team that already exists.
    const std::string taken = TeamsService::AvailableTeams.at(0).teamName;
    for (TeamInfo& team : TeamsService::AvailableTeams) team.teamId = 4711;  // dissolved since the search
    // Builds the rows again from the changed list, so that joining sends an id that no longer
    // leads to a team.
    Scenes::FindComponent<AvailableTeamsView>()->SetContent();
    player.Press("TeamList/TeamRow");
    player.Press("Panel/Join");
    player.Settle();
    EXPECT_EQ(Player::Place(), "POPUP_GENERIC");
    player.Press("MessageBox/Ok");
    // Founding with a name that is taken ends in the same popup, but the page behind it stays open
    // with the text in its field.
    Found(player, taken);
    EXPECT_EQ(Player::Place(), "POPUP_GENERIC");
    player.Press("MessageBox/Ok");
    EXPECT_FALSE(TeamsService::IsPlayerInTeam());
    EXPECT_EQ(player.Get<InputField>("Content/TeamName").text, taken) << "what he wrote is still there";
    Write(player, "Content/TeamName", "Second Try");
    player.Press("Safe/Save");
    player.Settle();
    EXPECT_EQ(TeamOnServer(player), "Second Try");
  });
}

TEST_F(Journey, WhoWasPutOutOfHisTeamIsToldOnce) {
  Phone ada(server, Phone::Owner::Seasoned), ben(server, Phone::Owner::Seasoned);
  Shared<int> team;
  // Ada's run is over before ben's begins, so the id needs no atomic.
  ada.Play([&](Player& player) {
    OpenTeams(player);
    Found(player, "We two");
    *team = TeamsService::CurrentTeam()->id;
  });
  ben.Play([&](Player& player) {
    player.Post("/api/team/join", ToJson(JoinTeamRequest{*team}));
    OpenTeams(player);
    EXPECT_EQ(player.TextOf("Head/Name"), "We two");
  });
  ada.Play([&](Player& player) {
    const int membership = OnServer(player).team->members.at(1).id;
    player.Post("/api/team/kick?membershipId=" + std::to_string(membership));
  });
  // The first start after the kick brings the message, and the one after that must open without
  // it.
  ben.Play([](Player& player) {
    OpenTeams(player);
    EXPECT_EQ(player.TextOf("MessageBox/Text"), LocalizationHelper::Find("TEAM_ERROR_NO_TEAM"));
    player.Press("MessageBox/Ok");
    EXPECT_TRUE(player.Exists("Find/Search"));
  });
  ben.Play([](Player& player) {
    OpenTeams(player);
    EXPECT_FALSE(player.Exists("MessageBox/Content"));
  });
}

TEST_F(Journey, ALeaderAndHisTeam) {
  Phone ada(server, Phone::Owner::Seasoned), ben(server, Phone::Owner::Seasoned);
  ada.Play([](Player& player) {
    OpenTeams(player);
    Found(player, "Dune Sisters");
  });
  ben.Play([](Player& player) {
    OpenTeams(player);
    // Part of the name, in small letters, has to be enough to find "Dune Sisters".
    Write(player, "Find/Field", "dune sis");
    player.Press("Find/Search");
    player.Settle();
    player.Press("TeamList/TeamRow");
    player.Press("Panel/Join");
    player.Settle();
    EXPECT_EQ(OnServer(player).team.value().members.size(), 2u);
  });
  ada.Play([](Player& player) {
    OpenTeams(player);
    player.Press("Tabs/Team");
    player.Press("Right/Manage");
    // The first action of the menu raises the member to co-leader, as the server's answer shows.
    player.Press("Menu/Action");
    player.Press("MessageBox/Ok");
    player.Settle();
    EXPECT_EQ(OnServer(player).team.value().members.at(1).role, TeamMember::TEAM_ROLE_CO_LEADER);
    player.Press("Right/Manage");
    // Taken by its position, the last entry of the menu. It puts the member out of the team.
    player.Get("Management/Menu").Children().back()->Find<Button>()->Click();
    player.Press("MessageBox/Ok");
    player.Settle();
    EXPECT_FALSE(player.Exists("Right/Manage"));
    // The part after the slash is left open, so the size a team may have can change.
    EXPECT_TRUE(player.TextOf("Counts/Members/Amount").starts_with("1/"));
    EXPECT_EQ(OnServer(player).team.value().members.size(), 1u);
  });
  ben.Play([](Player& player) {
    OpenTeams(player);
    EXPECT_TRUE(player.Exists("TeamList/TeamRow")) << "he may look for another team";
  });
}

TEST_F(Journey, TheEndOfARound) {
  Phone phone(server, Phone::Owner::Seasoned);
  phone.Play([](Player& player) {
    OpenTeams(player);
    Found(player, "Late Brakers II");
    // Eight days are longer than a round of seven, so a round ends on the way whatever day the
    // test starts.
    player.LetPass(8 * 24 * 3600);
  });
  phone.Play([](Player& player) {
    player.WaitFor("TeamAlert/Content");
    player.Press("Panel/Continue");
    player.Settle();
    const std::vector<Alert> alerts = player.RecordOnServer().alerts;
    // Counts the alerts by their category on the server. If one were left after Continue, the next
    // start could show it again.
    EXPECT_EQ(std::ranges::count(alerts, "teamAlert", &Alert::category), 0);
  });
  phone.Play([](Player& player) {
    player.Wait(2);
    EXPECT_FALSE(player.Exists("TeamAlert/Content"));
  });
}

TEST_F(Journey, TheOnlyTeamThatIsSuggested) {
  Phone phone(server, Phone::Owner::Seasoned);
  phone.Play([](Player& player) {
    OpenTeams(player);
    // Shortens the game's own list, so that the page shown next has a single team to suggest.
    TeamsService::AvailableTeams.resize(1);
    PagesStack::Find("FTUE_TEAMS")->Show();
    player.Press("FtueTeams/TeamRow");
    player.Press("TeamInfo/Join");
    player.Settle();
    EXPECT_EQ(Player::Place(), "TEAMS");
    player.Press("Tabs/Team");
    player.Press("MemberList/MemberRow");
  });
}

}  // namespace journeys
