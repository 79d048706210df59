/*
 * Fills the score board with one row per rider, in the order in which SessionScore holds them.
 * SetScores clears the panel, copies the prototype for each score and gives the copy first its
 * rider, then its texts. The first score serves as the winner against whom the others are timed. A
 * row keeps the ids of its rider, from which a click later tells whose card to open.
 */
#include "game/menus/results/race_score_board.h"

#include "engine/core/object.h"
#include "engine/ui/motion.h"
#include "game/data/races/ghosts.h"
#include "game/foundation/text/localization_helper.h"
#include "game/menus/results/result_trophies.h"
#include "game/race/game_mode_accessor.h"
#include "game/race/results/session_score.h"
#include "game/social/profile/player_card_page.h"
#include "game/ui/ui_bank.h"

namespace game {

COMPONENT(RaceScoreListItem);
COMPONENT(RaceScoreBoard);

namespace {

constexpr float kFirstRow = 0.5f, kNextRow = 0.09f;  // seconds until they slide in

std::string TimeOf(const SessionScore::ScoreData& row, const SessionScore::ScoreData& winner) {
  // Riders still racing and those who did not finish get a word, so their score never enters the
  // subtraction below.
  if (row.isInRace) return LocalizationHelper::Find("INGAME_RESULTS_IN_RACE");
  if (row.didNotFinish) return LocalizationHelper::Find("INGAME_RESULTS_DNF");
  // Compares addresses, not values, so both references must come from the same list; a copy of the
  // winner would not be recognised.
  bool first = &row == &winner;
  float seconds = first ? row.score : row.score - winner.score;
  // A winner at 61.5 shows that time, a rider at 63.25 shows a plus and 1.75. One with exactly the
  // winner's time shows zero without a sign.
  return (!first && seconds > 0 ? "+" : "") + Decimal(seconds, 3);
}

}  // namespace

void RaceScoreListItem::Initialize(int placement, const std::string& name, const std::string& time,
                                   const std::string& reputation, bool highlight) {
  number->text = std::to_string(placement);
  // Switched off so that markup in a name appears as plain characters and does not format the row.
  nameText->richText = false;
  nameText->text = name;
  timeText->text = time;
  ResultTrophies look = highlight ? ResultTrophies::ForPlayer() : ResultTrophies::ForOpponents();
  trophies->SetActive(look.shown);
  repText->text = reputation;
  repText->color = look.textColor;
  trophiesIcon->sprite = look.sprite;
  trophiesIcon->color = look.iconColor;
  highlightBackground->SetEnabled(highlight);
  darkBackground->SetEnabled(!highlight);
  // The player's row keeps the text colours of the prototype; only the others are turned white.
  if (highlight) return;
  engine::Color white = UIBank::FindColor("TEXT_WHITE");
  for (const Ref<Text>& text : {nameText, timeText, number}) text->color = white;
}

// Characters of the story and of challenges have no card.
void RaceScoreListItem::SetRider(const OpponentData* opponent) {
  // With null both ids stay empty, and OnClick takes that for the player's own row.
  if (opponent) {
    ghostId_ = opponent->ghostId;
    if (GameModeAccessor::IsPvpRace()) publicId_ = opponent->publicId;
  }
  const bool hasCard = !ResultTrophies::IsStoryOrChallenge();
  button->SetEnabled(hasCard);
  playerCardIcon->SetActive(hasCard);
}

void RaceScoreListItem::OnClick() {
  // The public id is asked first because an opponent in a PvP race can have both ids, and the
  // ghost's card is meant for those without a public one.
  if (!publicId_.empty()) return PlayerCardPage::Open(&PlayerCardPage::SetContent_PublicId, publicId_);
  if (ghostId_.empty()) return PlayerCardPage::Open(&PlayerCardPage::SetContent_Player);
  PlayerCardPage::Open(&PlayerCardPage::SetContent_Ghost, ghostId_);
}

void RaceScoreBoard::SetScores() {
  // Makes a repeated call replace the rows and not add to them.
  listPanel->DestroyChildren();
  const std::vector<SessionScore::ScoreData>& scores = SessionScore::Scores();
  for (size_t i = 0; i < scores.size(); ++i) {
    const SessionScore::ScoreData& score = scores[i];
    Object& row = Object::Copy(*listItemPrototype, listPanel.Get());
    row.name = "Row" + std::to_string(i + 1);
    // The third row has i = 2 and waits 0.5 + 2 * 0.09 = 0.68 seconds. The delay is set before the
    // row is switched on, so that its entrance starts with it.
    if (auto* entrance = row.Find<Appear>()) entrance->delay = kFirstRow + kNextRow * static_cast<float>(i);
    row.SetActive(true);
    auto* item = row.Find<RaceScoreListItem>();
    item->SetRider(score.opponentData.get());
    // The shown place counts from 1, while ResultTrophies::Gain takes the index from 0.
    item->Initialize(static_cast<int>(i) + 1, score.Name(), TimeOf(score, scores.front()),
                     ResultTrophies::Gain(static_cast<int>(i), score.IsPlayer()), score.IsPlayer());
  }
}

}  // namespace game
