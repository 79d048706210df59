/*
 * Checks that the league, icon, name and badge widgets show what the player's record says. The
 * tests write to the fixture's record directly and then prompt the widget, by switching it off and
 * on, by refreshing the observables or by setting its content again. What it shows is read back
 * from its texts, sprites and colours. The badge test also follows the claims through the flag,
 * the page stack and a page that notes the badges it receives.
 */
#include "game/ui/page_manager.h"
#include "game/ui/pages_stack.h"
#include "game/ui/ui_bank.h"
#include "game/widgets/players/player_badges_widget.h"
#include "game/widgets/players/player_icon_widget.h"
#include "game/widgets/players/player_league_widget.h"
#include "game/widgets/players/player_observers.h"
#include "tests/widgets/widgets.h"

namespace game {
namespace {

TEST_F(Widgets, ALeagueHasItsNameColourAndEmblem) {
  // There is no sprite for REP_MASTER, so the MASTER case below is expected to fall back to the
  // flag of REP_UNRANKED.
  TestDriver::Get<UIBank>("UIBank").sprites = {
      {"REP_GOLD_3", "gold"}, {"REP_GRANDMASTER_2", "star"}, {"REP_UNRANKED", "flag"}};
  PlayerLeagueWidget& widget = Make<PlayerLeagueWidget>("ui/league");
  struct Case {
    const char *id, *name, *sprite, *color;
  };
  for (Case one : {Case{"GOLD_3", "Gold III", "gold", "REP_GOLD"},
                   {"GRANDMASTER_2", "Grandmaster II", "star", "REP_GRANDMASTER"},
                   {"MASTER", "Master", "flag", "REP_MASTER"},
                   {"", "Unranked", "flag", nullptr}}) {
    record.reputationTrack.league = one.id;
    // A change of the record alone doesn't reach the widget here; being switched on again makes it
    // read the league anew.
    widget.object().SetActive(false);
    widget.object().SetActive(true);
    EXPECT_EQ(widget.leagueText->text, one.name);
    EXPECT_EQ(widget.leagueImage->sprite, one.sprite);
    // A case without a colour name expects a default Color.
    EXPECT_EQ(widget.baseImage->color, one.color ? UIBank::FindColor(one.color) : Color{});
  }
  widget.tierOnly = true;
  widget.ShowLeague("GOLD");
  EXPECT_EQ(widget.leagueText->text, "Unranked") << "its default, for want of a tier";
  EXPECT_EQ(PlayerLeagueWidget::FindLeagueKey("GOLD_3"), "GOLD");
  player.Press("League");
  EXPECT_THAT(TestDriver::Get<Text>("Tooltip/Text").text, testing::HasSubstr(">reputation</color>"));
}

TEST_F(Widgets, ThePlayersOwnIconAndNameFollowHisRecord) {
  PlayerIconWidget& icon = Make<PlayerIconWidget>("ui/player-icon");
  Text& name = Object::Make("Name", &screen).Add<Text>();
  name.object().Add<PlayerNameObserver>().nameText = name;
  PlayerIcon other{"STAR", {255, 0, 0}, {0, 0, 255}};
  // Without the third argument the icon keeps showing the other player through a refresh. With
  // true, further down, the same call makes it follow the record: the bolt replaces the star and
  // the badge appears.
  icon.SetContent(&other, {});
  record.icon = {"BOLT", {0, 255, 0}, {}};
  // The border is later expected in the colour of REP_GOLD, whose position number is the lower
  // one, 2 against 9.
  record.earnedBadges = {{.badgeId = "REP_SILVER", .leaderboardPosition = 9},
                         {.badgeId = "REP_GOLD", .leaderboardPosition = 2}};
  UIObservables::Refresh();
  EXPECT_EQ(icon.foregroundImage->overrideSprite, "star") << "it shows somebody else";
  EXPECT_EQ(icon.backgroundImage->color, (Color{0, 0, 1, 1}));
  EXPECT_EQ(icon.badgeCanvasGroup->alpha, 0);
  EXPECT_EQ(name.text, "New rider");

  icon.SetContent(&other, {}, true);
  // The name looks like markup on purpose: it has to come out as typed, tag included, and must not
  // turn the text bold.
  record.playerName = "<b>Zoe";
  UIObservables::Refresh();
  EXPECT_EQ(icon.foregroundImage->overrideSprite, "bolt");
  EXPECT_EQ(icon.badgeCanvasGroup->alpha, 1);
  EXPECT_EQ(icon.badgeBorder->color, UIBank::FindColor("REP_GOLD"));
  EXPECT_EQ(name.PlainText(), "<b>Zoe");
  // With no icon to show, the whole widget disappears.
  icon.SetContent(nullptr, {});
  EXPECT_FALSE(TestDriver::Exists("PlayerIcon"));
}

// Strings together the ids of the badges it is given, so that both their number and their order
// can be checked at once, as in "BC".
struct SeasonEndPage : Page, ISeasonBadgePage {
  FIELDS(SeasonEndPage)
  std::string presented;
  void SetContent(const SeasonBadgeData& badge) override { presented += badge.badgeId; }
};

TEST_F(Widgets, BadgesAreCountedAndClaimedOneByOne) {
  Object::Make("Manager").Add<PageManager>();
  auto& page = Object::Make("End").Add<SeasonEndPage>();
  // The first press on Claim is expected to bring the page with this id onto the stack.
  page.pageid = "TEAM_SEASON_END";
  PlayerBadgesWidget& widget = Make<PlayerBadgesWidget>("ui/player-badges");
  // Joins the name and the text of each tile, so a tile called Large that reads 2x gives "Large2x
  // ".
  auto tiles = [&widget] {
    std::string seen;
    for (Object* tile : widget.container->Children())
      seen += tile->name + tile->FindInChildren<Text>()->text + " ";
    return seen;
  };
  // The size is read before the badge is added, so the season numbers run from 0 to 3 and the
  // first two, B and A, are claimed while the second B and C are not. Equal ids share a tile: B
  // counts 2x, A and C 1x each.
  for (const char* id : {"B", "A", "B", "C"})
    record.earnedBadges.push_back({.badgeId = id,
                                   .seasonNumber = int(record.earnedBadges.size()),
                                   .claimed = record.earnedBadges.size() < 2});
  widget.SetContent(record.earnedBadges, false);
  EXPECT_EQ(tiles(), "Large2x Large1x Large1x ");
  EXPECT_FALSE(TestDriver::Exists("Claim"));

  // A fourth kind of badge makes the tiles small. It is claimed already, so B and C remain the two
  // to collect.
  record.earnedBadges.push_back({.badgeId = "D", .claimed = true});
  Flags::SetLocalFlag(Flags::UnclaimedTeamBadges, true);
  widget.SetContent(record.earnedBadges, true);
  EXPECT_EQ(tiles(), "Small2x Small1x Small1x Small1x ");
  // The first press presents B and leaves one to collect, so the button and the flag stay. The
  // second presents C, and both go.
  player.Press("Claim");
  EXPECT_EQ(TestDriver::TextOf("Claim"), "Collect (1)");
  EXPECT_TRUE(Flags::IsFlagEnabled(Flags::UnclaimedTeamBadges) && PagesStack::IsInStack(&page));
  player.Press("Claim");
  EXPECT_EQ(page.presented, "BC");
  EXPECT_FALSE(TestDriver::Exists("Claim") || Flags::IsFlagEnabled(Flags::UnclaimedTeamBadges));
  EXPECT_TRUE(SeasonBadgeData::GetUnclaimedBadges(record.earnedBadges).empty());
  widget.SetContent({}, true);
  EXPECT_FALSE(TestDriver::Exists("PlayerBadges"));
}

}  // namespace
}  // namespace game
