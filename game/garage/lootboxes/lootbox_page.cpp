/*
 * Leads the player through a box, from the wait for its contents to the summary. Init clears the
 * former box and starts task_Init, which turns the reward into the queue cards and then sets
 * initialized. From there on a tap runs task_OpenBox: it hurries a movement, draws the next card
 * or, when the queue is empty, counts down to the closing. The animators time the rest: their
 * events arrive through LootboxAnimationEvents and act on currentCardData, starting the badge's
 * count, the light, the sound or the conversion.
 */
#include "game/garage/lootboxes/lootbox_page.h"

#include "engine/core/json.h"
#include "engine/core/time.h"
#include "engine/math/numbers.h"
#include "game/audio/ui_sounds.h"
#include "game/data/shipped/data_manager.h"
#include "game/garage/lootboxes/lootbox_controller.h"
#include "game/services/lootbox_service.h"
#include "game/telemetry/analytics/analytics_service.h"
#include "game/telemetry/analytics_hit.h"
#include "game/ui/pages_stack.h"

namespace game {

COMPONENT(LootboxPage);
COMPONENT(LootboxAnimationEvents);

using Type = LootboxCardData::Type;

namespace {
constexpr std::string_view kLastItem = "LastItem", kInSkippableTransition = "InSkippableTransition",
                           kClick = "Click", kIsTokenConversion = "IsTokenConversion";
}

std::array<ILootboxResourceBadge*, 6> LootboxPage::Badges() const {
  return {currencyBadge.Get(), mentorBadge.Get(),     boosterBadge.Get(),
          bikeRankBadge.Get(), bikeUnlockBadge.Get(), clothingUnlockBadge.Get()};
}

void LootboxPage::HideBadges() {
  for (ILootboxResourceBadge* badge : Badges())
    if (badge) badge->Hide();
}

ILootboxResourceBadge* LootboxPage::BadgeFor(Type type) const {
  switch (type) {
    case Type::MentorToken:
      return mentorBadge.Get();
    case Type::BikeRankToken:
      return bikeRankBadge.Get();
    case Type::Booster:
      return boosterBadge.Get();
    case Type::Bike:
      return bikeUnlockBadge.Get();
    case Type::Clothing:
      return clothingUnlockBadge.Get();
    default:
      return currencyBadge.Get();
  }
}

// ---------------------------------------------------------------- opening

void LootboxPage::Init(ItemSource source, std::optional<Routine> claim) {
  analyticsSource = source;
  bufferedClick = skipping = false;
  SetInitialized(false);
  rewards.reset();
  cards.clear();
  currentCardData.reset();
  for (const Ref<Animator>& animator : {lootboxAnimator, lootUIAnimator}) {
    if (!animator) continue;
    // A box closed in the middle of a skip would leave skipSpeed behind.
    animator->speed = 1;
    animator->Rebind();
  }
  HideBadges();
  init_.Stop();
  summary_.Stop();
  opening_.Stop();  // a tap that still waited for the box before
  init_ = task_Init(std::move(claim));
}

void LootboxPage::SetInitialized(bool known) {
  initialized = known;
  if (hint) hint->SetActive(known);
  if (waiting) waiting->SetActive(!known);
  if (leftText) leftText->object().Parent()->SetActive(known);
}

const LootboxVisualDefinition* LootboxPage::ShowLook() {
  const auto* look =
      DataManager::LootboxVisualDefinitionDatabase().Find(LootboxRewardsHandler::lastLootboxVisual);
  // Taken out, so that it serves one box only; the next falls back to its own title.
  std::string title = std::exchange(localizedOverrideTitle, "");
  if (title.empty() && look) title = look->LocalizedTitle();
  if (lootboxTitle) lootboxTitle->text = title;
  if (!look) return nullptr;
  std::shared_ptr<Texture> paint = Texture::LoadForModels(look->diffuseTexture);
  for (const Ref<Object>& part : lootboxRenderers)
    for (Renderer* renderer : part ? part->FindAllInChildren<Renderer>(true) : std::vector<Renderer*>())
      renderer->OwnMaterial().Set("_Diffuse", paint);
  // Both ends of the fade are equal, so OnFrame has nothing to do until a card shines.
  boxLight_ = lightToCome_ = look->color;
  Shine(boxLight_);
  return look;
}

void LootboxPage::Shine(Color color) {
  light_ = color;
  for (const Ref<Renderer>& renderer : tintedRenderers)
    if (renderer) renderer->OwnMaterial().Set("_SurfaceColor", color);
}

void LootboxPage::OnFrame() {
  constexpr float kSpeed = 6;  // share of the way, a second
  // At 60 frames a second each step takes a tenth of what is left: 0 to 1 goes 0.1, 0.19, 0.271.
  // The clamp keeps a frame longer than a sixth of a second from overshooting.
  if (initialized && light_ != lightToCome_) Shine(Lerp(light_, lightToCome_, Clamp01(Time::delta * kSpeed)));
}

Routine LootboxPage::task_Init(std::optional<Routine> claim) {
  const LootboxVisualDefinition* look = ShowLook();
  if (leftText) leftText->text.clear();
  auto decided = [&claim] { return LootboxService::LastRewards() || (claim && claim->Done()); };
  co_await Until(decided);
  // Kept by the page, because ParseRewards clears the service's; ShownRewards and the analytics
  // call below read this one.
  rewards = LootboxService::LastRewards();
  if (rewards) ParseRewards();
  if (cards.empty()) {  // the claim has failed, and the player knows; or his other device has been faster
    // With everything decided beforehand this may run inside Init, while OpenLootboxPopup has yet
    // to hide the menu; a close at once would be undone by it.
    co_await NextFrame();
    LootboxController::CloseLootboxPopup();
    co_return;
  }
  // Works on a copy, since NextCard takes cards off the queue.
  summary_ = task_FillSummary(cards);
  if (leftText) leftText->text = std::to_string(cards.size());
  // Only now, with the queue filled: this lets a waiting tap through.
  SetInitialized(true);
  constexpr size_t kFew = 3;  // a summary would only repeat them
  // Up to three cards, the first tap after the last one closes the page; from four on,
  // summaryClicks taps are needed.
  summaryClickCounter = cards.size() <= kFew ? 1 : summaryClicks;
  AnalyticsService::SendCachedBrandImpressions();
  if (look) AnalyticsHit::LootboxOpen(analyticsSource, *look, ToJson(*rewards));
}

// The pictures are read while the box falls in, one a frame: together they would hold up the first.
Routine LootboxPage::task_FillSummary(std::vector<LootboxCardData> all) {
  std::vector<std::shared_ptr<Texture>> pictures;
  for (const LootboxCardData& entry : all) {
    co_await NextFrame();
    pictures.push_back(entry.Texture());
  }
  if (summary) summary->Populate(all);
}

void LootboxPage::ParseRewards() {
  cards = LootboxCardData::CardsOf(*LootboxService::LastRewards());
  // Otherwise the next box would find this reward and not wait for its own claim.
  LootboxRewardsHandler::ClearLastRewards();
  for (LootboxCardData& entry : cards) {
    entry.resourceBadge = BadgeFor(entry.type);
    if (entry.type == Type::Bike || entry.type == Type::BikeRankToken)
      AnalyticsService::CheckBikeBrandImpression(entry.Id());
  }
}

void LootboxPage::EnableStudioLights() {
  if (studioLights) studioLights->SwitchOn();
}

void LootboxPage::DisableStudioLights() {
  if (studioLights) studioLights->SwitchOff();
}

// ---------------------------------------------------------------- taps

void LootboxPage::OnClick_Continue() {
  // While one tap waits for the box, further ones are dropped, so three early taps draw one card.
  if (!bufferedClick) opening_ = task_OpenBox();
}

void LootboxPage::OnClick_Close() { LootboxController::CloseLootboxPopup(); }

Routine LootboxPage::task_OpenBox() {
  if (!initialized) {
    bufferedClick = true;
    auto parsed = [this] { return initialized; };
    co_await Until(parsed);
    bufferedClick = false;
  }
  if (cards.empty()) {
    AfterLastCard();
  } else if (!SkipTransition()) {
    NextCard();
  }
  // Lowered in AfterLastCard alone, so the tap that brings it to 0 also closes the page.
  if (summaryClickCounter <= 0) LootboxController::CloseLootboxPopup();
}

bool LootboxPage::SkipTransition() {
  bool moving = lootUIAnimator && lootUIAnimator->GetBool(kInSkippableTransition);
  // Only the first tap in a movement speeds it up; later ones are used up without effect, and true
  // tells the caller to draw no card.
  if (moving && !skipping) {
    UISounds::Stop(AudioEnum::LootboxTap);
    task_Skip(lootboxAnimator);
    task_Skip(lootUIAnimator);
  }
  skipping = moving;
  return moving;
}

Routine LootboxPage::task_Skip(Ref<Animator> animator) {
  if (!animator) co_return;
  animator->speed = skipSpeed;
  auto through = [animator] { return !animator || !animator->GetBool(kInSkippableTransition); };
  co_await Until(through);
  if (animator) animator->speed = 1;
}

void LootboxPage::Fire(bool lastItem) {
  for (const Ref<Animator>& animator : {lootUIAnimator, lootboxAnimator}) {
    if (!animator) continue;
    // Set before the trigger, so that the step it starts knows whether the box is empty.
    animator->SetBool(kLastItem, lastItem);
    animator->SetTrigger(kClick);
  }
}

void LootboxPage::NextCard() {
  UISounds::Play(AudioEnum::LootboxTap);
  // Before ShowCard, which brings up the new card's badge; afterwards that one would vanish too.
  HideBadges();
  currentCardData = cards.front();
  cards.erase(cards.begin());
  ShowCard();
  if (lootUIAnimator) lootUIAnimator->SetBool(kIsTokenConversion, currentCardData->rewards.HasConversion());
  Fire(false);
  if (leftText) leftText->text = std::to_string(cards.size());
}

void LootboxPage::ShowCard() {
  if (rewardNameText) {
    rewardNameText->text = currentCardData->Caption();
    rewardNameText->color = currentCardData->TextColor();
  }
  if (card) card->Init(*currentCardData);
  if (currentCardData->resourceBadge) currentCardData->resourceBadge->Initialize(*currentCardData);
}

void LootboxPage::AfterLastCard() {
  // A tap is spent on one thing at a time: first the movement, then the badge's count, and only
  // then does it count towards the closing.
  if (SkipTransition()) return;
  ILootboxResourceBadge* badge = currentCardData ? currentCardData->resourceBadge : nullptr;
  if (badge && !badge->IsFinished()) return badge->Skip();
  HideBadges();
  lightToCome_ = boxLight_;
  Fire(true);
  if (summary) summary->ScrollToBeginning();
  --summaryClickCounter;
}

// ---------------------------------------------------------------- moments of the movement

void LootboxPage::OnAnimEvent_GainResource() {
  if (currentCardData && currentCardData->resourceBadge) currentCardData->resourceBadge->BeginAnimation();
}

void LootboxPage::OnAnimEvent_CardShines() {
  constexpr Color kDimmer{0.75f, 0.75f, 0.75f, 1};  // than the card itself
  // A white caption gives a light of 0.75 in each colour channel; OnFrame fades towards it.
  if (currentCardData) lightToCome_ = currentCardData->TextColor() * kDimmer;
}

void LootboxPage::OnAnimEvent_TriggerBadgeSound() {
  if (currentCardData && currentCardData->resourceBadge)
    currentCardData->resourceBadge->TriggerBadgeTurnSound();
}

// Changes only the page's own card, so the summary keeps the reward as drawn. From here Id and
// Amount give the conversion, and ShowCard writes caption, face and badge anew.
void LootboxPage::OnAnimEvent_ConvertResources() {
  if (!currentCardData || !currentCardData->rewards.HasConversion()) return;
  HideBadges();
  currentCardData->type = Type::Currency;
  currentCardData->useConversion = true;
  currentCardData->resourceBadge = currencyBadge.Get();
  ShowCard();
}

void LootboxAnimationEvents::OnAnimationEvent(std::string_view name, std::string_view value) {
  // Needs no page, so it comes before the lookup.
  if (name == "AnimEvent_Sound") UISounds::Play(value);
  auto* page = PagesStack::Find<LootboxPage>("OVERLAY_LOOT_BOX");
  if (!page) return;
  if (name == "AnimEvent_BeginResourceGainAnimation") page->OnAnimEvent_GainResource();
  if (name == "AnimEvent_CardShines") page->OnAnimEvent_CardShines();
  if (name == "AnimEvent_TriggerBadgeTurnSound") page->OnAnimEvent_TriggerBadgeSound();
  if (name == "AnimEvent_ActivateConversion") page->OnAnimEvent_ConvertResources();
}

}  // namespace game
