/*
 * Fills the result page once from SessionScore and the current RaceEvent, then offers two ways
 * out. The player's place, counted from 0, selects headline, sound and earnings, while the rows
 * follow the order of the scores. Both exits share leaving_, so the race is quit only once.
 */
#include "game/race/results/race_results.h"

#include <utility>

#include "engine/ui/image.h"
#include "engine/ui/motion.h"
#include "engine/ui/theme.h"
#include "game/audio/ui_sounds.h"
#include "game/data/race_event.h"
#include "game/foundation/time_utils.h"
#include "game/race/game_session.h"
#include "game/race/player_session.h"
#include "game/race/results/session_score.h"
#include "game/ui/garage_calls.h"

namespace game {

COMPONENT(RaceResults);

namespace {

constexpr float kClose = 2;  // seconds behind the winner

// "So close!" has to be true.
std::string Headline(int place) {
  // The place counts from 0, the key from 1. Second place 1.5 seconds behind gives 2, but 2.5
  // seconds behind gives 3. No result (-1) gives 4, as does any place from the fourth on. A place
  // of 1 means that two rows exist, so scores[1] can be read.
  const auto& scores = SessionScore::Scores();
  bool far = place == 1 && scores[1].score - scores[0].score > kClose;
  return "INGAME_RESULTS_PLACE_" + std::to_string(far ? 3 : place < 0 ? 4 : std::min(place + 1, 4));
}

// The score of other rows is no ridden time: a live opponent still riding has 0, one who gave up
// the player's time plus 1.
bool HasTime(const SessionScore::ScoreData& score) { return !score.didNotFinish && !score.isInRace; }

}  // namespace

void RaceResults::OnStarted() {
  AndroidBackListener::AddListener(this);
  int place = SessionScore::GetPlayerPositionIndex();
  title->SetKey(Headline(place));
  UISounds::Play(place == 0 ? "RESULTS_1ST_PLACE" : "RESULTS_OTHER_PLACE", 0.2f);
  ShowRows();
  ShowEarnings(place);
}

void RaceResults::ShowRows() {
  int place = 0;
  for (const SessionScore::ScoreData& score : SessionScore::Scores()) {
    // Taken inside the loop, where the list can't be empty.
    const SessionScore::ScoreData& winner = SessionScore::Scores().front();
    Object& row = Object::Instantiate(rowTemplate, rows.Get());
    auto cell = [&row](const char* name) -> Text& { return *row.Child(name)->Find<Text>(); };
    cell("Place").text = std::to_string(++place);
    cell("Name").richText = false;
    cell("Name").text = score.Name();
    cell("Time").text = HasTime(score) ? TimeUtils::GetFormattedSmallTime(score.score) : "-";
    // The difference is zero or negative: 60.0 for the winner and 61.5 here give -1.5.
    if (place > 1 && HasTime(score) && HasTime(winner))
      cell("Gap").text = TimeUtils::GetFormattedTimeDifference(winner.score - score.score);
    if (score.IsPlayer()) row.Find<Image>()->style = "row-active";
    if (place == 1) cell("Place").color = Theme::ColorOf("GOLD");
    // Rows appear one after another: the first after 0.34 seconds, the fourth after 0.61.
    row.Find<Appear>()->delay = 0.25f + 0.09f * static_cast<float>(place);
  }
}

void RaceResults::ShowEarnings(int place) {
  const RaceEvent* race = RaceEvent::Current();
  const RewardPlacement* reward =
      race && race->RaceRewardsPvp ? race->RaceRewardsPvp->ForPosition(place) : nullptr;
  const ResourceGain* money = reward ? reward->FindCurrency("SOFT_CURRENCY") : nullptr;
  auto show = [](const Ref<Object>& chip, int amount, const char* sign = "+") {
    if (!chip) return;
    // An amount of 0 hides the chip, which is also what a missing race, reward or currency leads
    // to.
    chip->SetActive(amount > 0);
    if (Text* text = chip->FindInChildren<Text>(true)) text->text = sign + std::to_string(amount);
  };
  show(stars, SessionScore::Stars(), "");
  show(cash, money ? money->baseValue.TotalGain() + money->boosterValue.TotalGain() : 0);
  show(reputation, SessionScore::GetReputationGain(place, true));
}

void RaceResults::OnClick_Next() {
  Upstairs<GarageCalls>().ShowRaceButtonPrompt(
      [results = Ref<RaceResults>(this)] {
        // The prompt may answer after this page is gone, so the reference is checked first.
        // leaving_ is set here and not at the press, which keeps Menu usable while the prompt is
        // open.
        if (!results || std::exchange(results->leaving_, true)) return;
        GameSession::HandleQuitGame();
        GameSession::LoadNextLevel();
      },
      {});
}

void RaceResults::OnClick_Menu() {
  if (std::exchange(leaving_, true)) return;
  GameSession::HandleQuitGame();
  PlayerSession::OnGoToMenuClicked();
}

}  // namespace game
