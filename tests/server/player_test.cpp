/*
 * Changes what a player may choose about himself (name, icon, clothes, language, trick, effects,
 * tutorial step) and reads the profile back to see what the server kept. Some bad values are
 * refused with 400 or 409, others are answered with 200 and dropped, so the status alone doesn't
 * tell and the stored record is compared too. One test looks through a second player's eyes, at
 * the public card.
 */
#include "tests/server/running_server.h"

namespace {

class Profile : public RunningServer {};

}  // namespace

TEST_F(Profile, ANameHasFifteenLettersThatOthersCanRead) {
  PlayerClient client = NewPlayer();
  const std::pair<std::string, bool> cases[] = {{"Ada Mae", true},
                                                {"ÄÖÜäöüßéèê日本語한글", true},
                                                {"Sixteen letters!", false},
                                                {"", false},
                                                {R"( \u00a0\u3000)", false},
                                                {R"(\u3164)", false},  // a letter that shows nothing
                                                {R"(Ada\u0000)", false},
                                                {R"(A\nda)", false},
                                                {R"(\u202eAda)", false},
                                                {R"(A\u2028da)", false},
                                                {"<b>Ada", false}};
  for (const auto& [name, valid] : cases) {
    // Read anew for each case, because a valid name before it has changed what a refused one must
    // leave in place.
    std::string before = client.Player().playerName;
    EXPECT_EQ(client.Post("/api/game/player", "{\"name\":\"" + name + "\"}").status, valid ? 200 : 400)
        << name;
    EXPECT_EQ(client.Player().playerName, valid ? name : before);
  }
}

TEST_F(Profile, OthersAreShownNothingThatTheGameDoesNotOffer) {
  PlayerClient client = NewPlayer(), other = NewPlayer();
  const game::PlayerData player = client.Player();
  const std::string card = "/api/game/card?publicId=" + player.publicId, before = other.Get(card).body;
  auto setIcon = [&](const std::string& icon) {
    // `icon` goes in without quotes since it is a JSON object already. The name is sent along
    // unchanged.
    client.Post("/api/game/player", R"({"name":")" + player.playerName + R"(","icon":)" + icon + "}");
  };
  setIcon(R"({"id":"a sentence"})");
  // A known icon with an unknown colour: the parts are judged too, not just the id.
  setIcon(R"({"id":"STAR","backgroundColor":{"key":"a sentence"}})");
  game::CharacterCustomizationData rider = player.characterCustomization;
  rider.selectedGender = "a sentence";
  // 500 copies of one piece that he owns. The answer is 200 all the same, so only the unchanged
  // card shows that nothing of it got through.
  rider.male.clothing.resize(500, rider.male.clothing.front());
  EXPECT_EQ(client.Post("/api/game/characterCustomization", engine::ToJson(rider)).status, 200);
  EXPECT_EQ(other.Get(card).body, before);

  // The counterpart with values that the game knows. Without it, a server that ignores every
  // change would pass.
  setIcon(R"({"id":"STAR","foregroundColor":{"key":"SUN"},"backgroundColor":{"key":"PINE"}})");
  rider.selectedGender = "female";
  client.Post("/api/game/characterCustomization", engine::ToJson(rider));
  EXPECT_EQ(client.Player().icon.id, "STAR");
  EXPECT_EQ(client.Player().characterCustomization.selectedGender, "female");
}

TEST_F(Profile, ALanguageIsOneThatTheGameSpeaks) {
  PlayerClient player = NewPlayer();
  EXPECT_EQ(player.Post("/api/game/player/language?language=zh-hant").status, 200);
  // A part of a known code, a code in capitals and one with a blank behind it: the match has to be
  // exact.
  for (const char* unknown : {"xx", "zh", "DE", "en%20"})
    EXPECT_EQ(player.Post(std::string("/api/game/player/language?language=") + unknown).status, 400);
  EXPECT_EQ(player.Player().language, "zh-hant");
}

TEST_F(Profile, OnlyAnUnlockedTrickCanBeChosen) {
  PlayerClient client = NewPlayer();
  const std::string choose = "/api/game/tricks?selectedTrick=", everybodys = "TRICK_HANDS_FREE";
  EXPECT_EQ(client.Post(choose + everybodys).status, 200);
  // A locked trick is a conflict with what he owns, hence 409 and not 400, and the earlier choice
  // stays.
  EXPECT_EQ(client.Post(choose + "TRICK_FLYER").status, 409);
  EXPECT_EQ(client.Player().selectedTrick, everybodys);
  // An empty choice is valid and takes the trick off again.
  EXPECT_EQ(client.Post(choose).status, 200);
  EXPECT_EQ(client.Player().selectedTrick, "");
}

TEST_F(Profile, OnlyWhatIsOwnedCanBeWornAndShownOff) {
  PlayerClient client = NewPlayer();
  game::CharacterCustomizationData rider = client.Player().characterCustomization;
  rider.female.clothing.push_back("CLOTHING_ACCESSORY_WINGS");
  rider.male.clothing.push_back("CLOTHING_ACCESSORY_SCARF");
  rider.male.clothing.push_back("CLOTHING_HELMET_TALON");  // over the one that he wears
  rider.male.skinTone = 99;
  client.Post("/api/game/characterCustomization", engine::ToJson(rider));
  // The counts are those after the server has sorted out what was added above; a list stored as
  // sent would be longer.
  EXPECT_EQ(client.Player().characterCustomization.female.clothing.size(), 3u);
  EXPECT_EQ(client.Player().characterCustomization.male.clothing.size(), 4u);
  EXPECT_EQ(client.Player().characterCustomization.male.skinTone, 7);

  for (const auto& [choose, owned, locked] :
       {std::tuple("/api/game/trailEffect?selectedTrailEffect=", "FEATHERS", "BATS"),
        std::tuple("/api/game/victoryAnimation?selectedVictoryAnimation=", "SALUTE", "TAKE_A_BOW")}) {
    EXPECT_EQ(client.Post(std::string(choose) + owned).status, 200);
    EXPECT_EQ(client.Post(std::string(choose) + locked).status, 409);
  }
  EXPECT_EQ(client.Player().trailEffectTrack.selectedEffect, "FEATHERS");
  EXPECT_EQ(client.Player().victoryAnimationTrack.selectedAnimation, "SALUTE");
}

TEST_F(Profile, TheTutorialGoesBackOnlyWhileItLasts) {
  // The reset below is a developer's request, so the option is set before the server is needed.
  options.developer = true;
  PlayerClient client = NewPlayer();
  client.Post("/api/dev/reset/ftue");
  // The steps build on each other, so their order matters. Below 10000 a step may go back, as from
  // 50 to 40 and from 178 to 176. Once 10000 is reached only a higher one counts: 40 leaves 10000,
  // even with overrideStep, and after 11000 a late 10000 changes nothing.
  const std::pair<std::string, int> steps[] = {{"50", 50},
                                               {"40", 40},
                                               {"178", 178},
                                               {"176", 176},
                                               {"10000", 10000},
                                               {"40", 10000},
                                               {"0&overrideStep=true", 10000},
                                               {"11000", 11000},
                                               {"10000", 11000}};
  for (const auto& [sent, kept] : steps) {
    // A step that is ignored is answered with 200 as well.
    EXPECT_EQ(client.Post("/api/tutorial/ftue?stepCompleted=" + sent).status, 200);
    EXPECT_EQ(client.Player().FtueProgress(), kept) << sent;
  }
}
