/*
 * Plays journeys through the profile: changing name and icon, opening player cards, and tapping
 * faster than pages open. Results are checked on the screen, in the game's own record and on the
 * server, since a change has to arrive in all three. The public id that one play reads is handed
 * through shared memory to a later play, where another player opens the card. The helpers at the
 * top hide the long paths of the controls.
 */
#include <algorithm>

#include "engine/ui/input_field.h"
#include "engine/ui/reach.h"
#include "game/backend/player_card_service.h"
#include "game/data/player/player_card.h"
#include "game/social/profile/player_card_page.h"
#include "game/ui/pages_stack.h"
#include "game/ui/popups/message_box.h"
#include "game/widgets/players/player_icon_widget.h"
#include "tests/journeys/journey.h"
#include "tests/journeys/kit/shared.h"

namespace journeys {
namespace {

std::string Words(Player& player, const char* name) { return player.Get<Text>(name).text; }

// Read from the widget's sprite, whose names are in lower case: the choice STAR shows up here as
// "star".
std::string IconInTheHeader(Player& player) {
  return player.Get<PlayerIconWidget>("Bar/Profile").foregroundImage->overrideSprite;
}

// The field holds the present name when the editor opens, so it is emptied before typing;
// otherwise the new letters would be added to the old ones.
void WriteAName(Player& player, const char* name) {
  constexpr const char* kField = "PlayerSettings/Content/Safe/Scroll/Content/Field";
  player.Get<InputField>(kField).Set("");
  player.Type(kField, name);
}

void OpenTheCardOf(Player& player, const std::string& publicId) {
  PlayerCardPage::Open(&PlayerCardPage::SetContent_PublicId, publicId);
  player.Settle();
}

TEST_F(Journey, ANewNameAndIcon) {
  // A plain variable wouldn't do, because what a play writes to it would not reach the play of the
  // other phone. The array has a fixed size for the same reason: a string would keep its letters
  // elsewhere.
  Shared<std::array<char, 64>> publicId;
  Phone phone(server, Phone::Owner::Seasoned);
  phone.Play([&publicId](Player& player) {
    player.GoHome();
    player.Press("Bar/Profile");
    player.Press("Buttons/Edit");
    WriteAName(player, "<b>Mud");
    player.Press("Save");
    // The name looks like markup for text. It is refused with a message, and the editor stays open
    // for the next try.
    EXPECT_EQ(Player::Place(), "POPUP_GENERIC") << "nobody else could read such a name";
    player.Press("MessageBox/Ok");

    WriteAName(player, "Mud & Müller 2000");
    player.Press("Choices/STAR");
    player.Press("Foreground/Choices/NIGHT");
    player.Press("Background/Choices/LAKE");
    // The place is looked up once and tapped twice. Looking for the button again would fail or
    // wait if the first tap had already closed the page, and the second tap has to land on
    // whatever lies below.
    const Vec2 finger = *Reach::PlaceOf(Player::Get("Save"));
    player.Tap(finger);
    player.Tap(finger);
    player.Wait(1);
    player.Settle();
    EXPECT_EQ(Player::Place(), "PROFILE") << "a double tap touches nothing below";
    // "Mud & Müller 2000" has 17 letters, so the last two zeros are dropped. The ü counts as one
    // letter although it takes two bytes in UTF-8.
    EXPECT_EQ(Words(player, "Who/Name"), "Mud & Müller 20") << "fifteen letters fit";
    EXPECT_EQ(IconInTheHeader(player), "star");
    EXPECT_EQ(player.RecordOnServer().playerName, "Mud & Müller 20");
    // copy() adds no terminating zero, and the last byte of the array is never written. The reader
    // below takes the array as a C string, so it counts on zeros behind the id.
    Player::Record().publicId.copy(publicId->data(), publicId->size() - 1);
    player.Back();
    EXPECT_TRUE(Player::AtHome());
    EXPECT_EQ(Words(player, "Reputation/PlayerName"), "Mud & Müller 20") << "the main page knows it at once";
  });
  phone.Play([](Player& player) {
    player.GoHome();
    EXPECT_EQ(IconInTheHeader(player), "star");
    player.Press("Bar/Profile");
    // The editor is opened and left on purpose while the old name is in it. The name then changes
    // through the small query, and saving from the editor later must not bring the old one back.
    player.Press("Buttons/Edit");
    player.Back();
    player.Press("Who/Name");
    player.Type("NameQuery/Field", "Mud");
    player.Press("NameQuery/Save");
    player.Settle();
    EXPECT_EQ(player.RecordOnServer().playerName, "Mud");
    EXPECT_EQ(player.RecordOnServer().icon.id, "STAR") << "only the name is new";
    player.Press("Buttons/Edit");
    player.Press("PlayerSettings/Save");
    player.Settle();
    EXPECT_EQ(player.RecordOnServer().playerName, "Mud") << "the editor had been filled before";
    player.Press("Buttons/Card");
    player.Settle();
    EXPECT_EQ(Words(player, "Hero/Who/Name"), "Mud");
    player.Wait(1);  // the rider's entrance
    player.Back();
    player.Back();
    EXPECT_TRUE(Player::AtHome());
  });
  // Another owner, and so another account: what he sees of the card can only have come from the
  // server.
  Phone(server, Phone::Owner::Beginner).Play([&publicId](Player& player) {
    player.GoHome();
    OpenTheCardOf(player, publicId->data());
    const PlayerCardData& card = *PlayerCardService::LastCardData();
    EXPECT_EQ(Words(player, "Hero/Who/Name"), "Mud");
    EXPECT_EQ(card.icon.id, "STAR");
    EXPECT_EQ(card.icon.foregroundColor.key, "NIGHT");
    EXPECT_EQ(card.icon.backgroundColor.key, "LAKE");
  });
}

// The second tap of an eager finger meets what the first one has opened.
void TapTwice(Player& player, const std::string& button) {
  player.WaitFor(button);
  player.Wait(0.5f);
  // Takes the first target whose path ends with the button's and keeps its pixel. Both taps go
  // there without a new search, whatever the first has changed. When nothing matches, the check
  // ends this helper but not the test that called it.
  std::vector<Player::Target> targets = Player::Targets();
  auto target = std::ranges::find_if(targets, [&](const auto& at) { return at.path.ends_with(button); });
  ASSERT_NE(target, targets.end()) << button;
  const Vec2 place = target->pixel;
  for (int i = 0; i < 2; ++i) player.Tap(place);
  player.Settle();
  player.Wait(0.5f);
}

TEST_F(Journey, DoubleTapsOpenAPageOnce) {
  // The profile has to come first, as the other three buttons are on it. Going back stops when one
  // page is left, which is the profile, so it is still open for the next entry.
  constexpr std::pair<const char*, const char*> kWays[] = {{"Bar/Profile", "PROFILE"},
                                                           {"Buttons/Edit", "PLAYER_SETTINGS"},
                                                           {"Buttons/Card", "OVERLAY_PLAYER_CARD"},
                                                           {"Who/Name", "NAME_QUERY_POPUP"}};
  Phone(server, Phone::Owner::Seasoned).Play([&kWays](Player& player) {
    player.GoHome();
    for (auto [button, page] : kWays) {
      TapTwice(player, button);
      EXPECT_EQ(Player::Place(), page);
      while (PagesStack::Depth() > 1) player.Back();  // the first may only leave a field
    }
    player.GoHome();
    TapTwice(player, "Bar/Settings");
    TapTwice(player, "Content/Language");
    EXPECT_EQ(Player::Place(), "LANGUAGE_SELECTION");
    // The second tap falls on whatever the choice of language leaves there. The choice must still
    // arrive on the server.
    TapTwice(player, "Content/de");
    player.Wait(1);
    player.GoHome();
    EXPECT_EQ(player.RecordOnServer().language, "de");
  });
}

TEST_F(Journey, ANameThatNeverReachedTheServer) {
  Phone(server, Phone::Owner::Seasoned).Play([this](Player& player) {
    player.GoHome();
    // A copy, because the record itself may change while the save is tried.
    const std::string before = Player::Record().playerName;
    player.Press("Bar/Profile");
    player.Press("Buttons/Edit");
    WriteAName(player, "Lost");
    player.Press("Choices/STAR");
    // Name and icon are both edited, and the save goes out with no server to take it. Afterwards
    // neither may remain on the phone: the record, the profile and the header all show the old
    // state.
    player.PressWithoutServer("Save");
    player.Wait(1);
    player.GoHome();
    EXPECT_EQ(Player::Record().playerName, before);
    player.Press("Bar/Profile");
    EXPECT_EQ(Words(player, "Who/Name"), before);
    EXPECT_NE(IconInTheHeader(player), "star");
  });
}

TEST_F(Journey, TheCardOfSomebodyWhoHasLeft) {
  Phone(server, Phone::Owner::Seasoned).Play([](Player& player) {
    player.GoHome();
    // No player has this id, so a message appears instead of a card, and closing it leads back to
    // the menu.
    OpenTheCardOf(player, "nobody");
    EXPECT_EQ(Player::Place(), "POPUP_GENERIC");
    player.Press("MessageBox/Ok");
    EXPECT_TRUE(Player::AtHome());
    // His own card is there all the same.
    player.Press("Bar/Profile");
    player.Press("Buttons/Card");
    player.Settle();
    EXPECT_EQ(Player::Place(), "OVERLAY_PLAYER_CARD");
  });
}

TEST_F(Journey, TheScoreBoardOpensCards) {
  Phone(server, Phone::Owner::Seasoned).Play([](Player& player) {
    player.Race(SimulatedRider::kGood);
    player.Wait(3);
    for (const char* row : {"Rows/Row1", "Rows/Row2", "Rows/Row3", "Rows/Row4"}) {
      // The name is read from the row before the press, since the card then covers the board. Each
      // row must open the card of the player it names, not merely some card.
      const std::string name = Words(player, (std::string(row) + "/Name").c_str());
      player.Press(row);
      player.Settle();
      EXPECT_EQ(Player::Place(), "OVERLAY_PLAYER_CARD");
      EXPECT_EQ(Words(player, "Hero/Who/Name"), name);
      player.Wait(1);  // the rider's entrance
      player.Back();
    }
    // After four cards opened and closed, the board must still lead on to the rewards.
    player.Press("ToRewards");
  });
}

}  // namespace
}  // namespace journeys
