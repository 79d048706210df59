/*
 * Fills one line of a race's rewards and animates its amount. SetContent finds the words, colour
 * and icon for a reward type, applies them and then switches the line on. AnimateBoosters measures
 * the line at its final amount, opens it to that width and counts up while the number pulses
 * around the colour that SetColors has stored. CountOn stops what is running and continues from
 * the last end amount.
 */
#include "game/widgets/rewards/race_reward_item.h"

#include "engine/core/time.h"
#include "engine/math/numbers.h"
#include "engine/ui/ui.h"
#include "game/data/bikes/bike_data.h"
#include "game/data/bikes/tech_tree.h"
#include "game/data/data_constants.h"
#include "game/data/data_context.h"
#include "game/data/goals/event_rules.h"
#include "game/data/player/player_data.h"
#include "game/data/races/boosters.h"
#include "game/data/races/race_event.h"
#include "game/data/shipped/npc_character.h"
#include "game/foundation/text/localization_helper.h"
#include "game/services/event_service.h"
#include "game/ui/ui_bank.h"

namespace game {

COMPONENT(RaceRewardItem);

namespace {

constexpr float kRoom = 20;                                                        // units beside the amount
constexpr float kRest = 0.3f, kGrowTime = 0.5f, kCountTime = 1, kEndPulse = 0.5f;  // seconds

// Colours and icons are ids of the bank.
struct Look {
  std::string type, details, color, icon, iconColor;
};

// The words, colour and icon come from the tech tree of the player's recent bike. If the player,
// the bike or its tree is missing, the currency's general name and colour stand in.
Look LookOfTechPoints() {
  const PlayerData* player = DataContext::Current().player;
  const BikeData* bike = player ? player->RecentBike() : nullptr;
  const TechTreeData* tree = bike ? bike->TechTree() : nullptr;
  if (!tree)
    return {"", LocalizationHelper::Find(KEY_CURRENCY_TECH_POINTS), KEY_CURRENCY_TECH_POINTS, "", ""};
  std::string words = LocalizationHelper::Format("TECH_TREE_TECH_POINTS", {tree->LocalizedName()});
  return {LocalizationHelper::Stylize(words, LocalizationHelper::StylizeOption::AllCaps),
          LocalizationHelper::Find(KEY_CURRENCY_TECH_POINTS), tree->color, tree->icon, ""};
}

// Without a race a null event is asked for, and without an event the default definition supplies
// the look. The flag total changes only the caption; the icon and colour are found the same way.
Look LookOfEventPoints(bool total) {
  const RaceEvent* race = RaceEvent::Current();
  auto context = EventService::GetEventContext(race ? race->EventData.get() : nullptr);
  const EventData* event = EventService::GetEvent(context);
  const EventUIDefinitionData ui = event ? LookOf(*event) : EventUIDefinitionData();
  bool stars = event && RulesOf(*event).starsAsRewardPoints;
  return {total ? LocalizationHelper::Find("EVENT_STAR_TOTAL_STARS") : ui.LocalizedPointsCaption(), "",
          ui.EventIconColorString(), stars ? ui.common.rewardPointIconId : KEY_CURRENCY_EVENT_REWARD,
          ui.EventIconColorString()};
}

// The id matters only for mentor tokens, where it names the character, and for bike rank tokens,
// where it names the bike. A type that matches none of the cases gets an empty look.
Look LookOf(const std::string& type, const std::string& id) {
  if (type == KEY_CURRENCY_SOFT || type == KEY_CURRENCY_HARD)
    return {LocalizationHelper::Find(type), LocalizationHelper::Find(type), type, type, ""};
  if (type == KEY_CURRENCY_TECH_POINTS) return LookOfTechPoints();
  if (type == KEY_CURRENCY_EVENT_REWARD) return LookOfEventPoints(false);
  if (type == KEY_CURRENCY_EVENT_REWARD_TOTAL_STARS) return LookOfEventPoints(true);
  if (type == KEY_EVENT_RAFFLE_POINTS)
    return {LocalizationHelper::Find(KEY_EVENT_RAFFLE_POINTS), "", "HIGHLIGHT_YELLOW", type,
            "HIGHLIGHT_YELLOW"};
  if (type == KEY_SCORE_BIKE_REPUTATION)
    return {LocalizationHelper::Find(KEY_SCORE_BIKE_REPUTATION), "", type, "", ""};
  if (type == KEY_SCORE_MENTOR_TOKEN)
    return {"", NPCCharacter::FindCharacter(id).LocalizedName(), "STAT_BAR_MENTOR", KEY_MENTOR_TOKEN_ICON,
            ""};
  if (type == KEY_CURRENCY_BIKE_RANK_TOKEN) {
    const BikeData* bike = BikeData::Find(id);
    return {"", bike ? bike->LocalizedNickname() : "", "HIGHLIGHT_YELLOW", KEY_CURRENCY_BIKE_RANK_TOKEN, ""};
  }
  return {};
}

LayoutElement& ElementOf(engine::Object& object) {
  auto* element = object.Find<LayoutElement>();
  return element ? *element : object.Add<LayoutElement>();
}

}  // namespace

void RaceRewardItem::OnCreated() {
  // A line can be filled before it is created; without this test it would hide its content again.
  if (!filled_) object().SetActive(false);
}

void RaceRewardItem::SetContent(const std::string& type, int amount, int boosterAmount, const std::string& id,
                                int startAmountOverride) {
  filled_ = true;
  startAmount_ = startAmountOverride;
  endAmount_ = amount;
  Look look = LookOf(type, id);
  SetTexts(look.type, std::to_string(amount), look.details);
  if (boosterAmount > 0 && BoosterData::AnimateBooster(type)) {
    SetBooster(type, boosterAmount);
  } else if (boosterCanvasGroup) {
    boosterCanvasGroup->SetVisible(false);
  }
  // Must follow SetBooster, because SetColors looks at the booster icon's sprite to decide whether
  // to tint it.
  SetColors(look.color);
  SetImage(look.icon, look.iconColor);
  // Switched on last, so the line appears with its content complete.
  object().SetActive(true);
}

void RaceRewardItem::SetTexts(const std::string& type, const std::string& amount,
                              const std::string& details) {
  if (amountText) amountText->text = amount;
  if (typeText) typeText->text = type;
  if (detailsText) detailsText->text = details;
  if (detailsObject) detailsObject->SetActive(!details.empty());
}

void RaceRewardItem::SetBooster(const std::string& boosterType, int boosterAmount) {
  // Only tech points and soft currency have a booster picture; other types show the extra amount
  // without an icon.
  std::string sprite = boosterType == KEY_CURRENCY_TECH_POINTS || boosterType == KEY_CURRENCY_SOFT
                           ? UIBank::FindSprite("BOOSTER_" + boosterType)
                           : "";
  if (boostIcon) {
    boostIcon->object().SetActive(!sprite.empty());
    boostIcon->sprite = sprite;
  }
  if (boosterCanvasGroup) boosterCanvasGroup->SetVisible(true);
  if (boosterAmountLabel) boosterAmountLabel->text = "+" + std::to_string(boosterAmount);
}

void RaceRewardItem::SetColors(const std::string& colorId) {
  color_ = UIBank::FindColor(colorId);
  for (const engine::Ref<engine::Text>& text : {amountText, boosterAmountLabel, typeText})
    if (text) text->color = color_;
  // Only the tech point booster's icon takes the line's colour; other pictures keep their own.
  if (boostIcon && boostIcon->sprite == UIBank::FindSprite(KEY_BOOSTER_CURRENCY_TECH_POINTS))
    boostIcon->color = color_;
}

void RaceRewardItem::SetImage(const std::string& imageId, const std::string& colorId) {
  if (!iconImage) return;
  std::string sprite = UIBank::FindSprite(imageId);
  iconImage->SetEnabled(!sprite.empty());
  iconImage->sprite = sprite;
  // Without a colour id the icon keeps the colour it has, so one from an earlier fill stays.
  if (!colorId.empty()) iconImage->color = UIBank::FindColor(colorId);
}

// The line opens to the width of its final amount, which then counts up faster and faster.
Routine RaceRewardItem::AnimateBoosters(int startAmount, int endAmount) {
  if (!amountText) co_return;
  LayoutElement &line = ElementOf(object()), &amount = ElementOf(amountText->object());
  // An earlier run leaves its end width here, which must not enter the new measurement.
  line.preferredWidth = -1;
  // The final amount is put in just to be measured. Its width plus kRoom is then reserved, so the
  // line doesn't shift as digits are added. The start amount replaces it before the first wait, so
  // the final one isn't seen early.
  ShowAmount(endAmount);
  amount.preferredWidth = amountText->Measure().x + kRoom;
  // The new widths have to be laid out before the line's size is read.
  Ui::Layout();
  float fullWidth = UiRect::Of(object()).Size().x;
  // A full width of 200 opens from 10 to 220.
  float startWidth = fullWidth * 0.05f, endWidth = fullWidth + kRoom;
  line.preferredWidth = startWidth;
  ShowAmount(startAmount);
  co_await Seconds(kRest);
  if (animator) animator->SetTrigger("Appear");
  for (float time = 0; time < kGrowTime; time += Time::delta) {
    line.preferredWidth = Lerp(startWidth, endWidth, Clamp01(growCurve.Evaluate(time / kGrowTime)));
    co_await NextFrame();
  }
  line.preferredWidth = endWidth;
  for (float time = 0; time < kCountTime; time += Time::delta) {
    float share = Clamp01(time / kCountTime);
    // The half rounds to the nearest whole number: from 10 to 20, a share of 0.26 gives 12.6 and
    // shows 13.
    ShowAmount(static_cast<int>(Lerp(float(startAmount), float(endAmount), share) + 0.5f));
    // The beats slow down while the count runs evenly: the rate falls from 10.5 a second to 3.5.
    // After the full second the phase is 7, a whole number, so the closing pulse starts where this
    // one ends.
    Pulse(time * (10.5f - 3.5f * share));
    co_await NextFrame();
  }
  // The loop stops before the share is exactly 1, so the true end amount is written here.
  ShowAmount(endAmount);
  for (float time = 0; time < kEndPulse; time += Time::delta) {
    // Two beats a second for half a second make one whole beat.
    Pulse(2 * time);
    co_await NextFrame();
  }
  // Brings the text back to the start of the curve, as the last frame may have stopped within a
  // beat.
  Pulse(0);
}

void RaceRewardItem::CountOn(int more) {
  // A routine still running would write the same widths and text as the new one.
  StopRoutines();
  // Counting resumes from the former end, even if the number on screen hadn't got there: after 10
  // to 15, five more run from 15 to 20.
  startAmount_ = endAmount_;
  endAmount_ += more;
  Animate();
}

void RaceRewardItem::Pulse(float phase) {
  float beat = pulseAnimationCurve.Evaluate(phase - std::floor(phase));
  amountText->color = Lerp(color_, Color{1, 1, 1, 1}, Clamp01(beat / 2));
  float size = 1 + 0.3f * beat;
  amountText->object().SetLocalScale({size, size, size});
}

}  // namespace game
