/*
 * Fills the purchase popup for one offer and runs what happens while it is open. Both ways of
 * filling it start with Begin, which clears what an earlier offer left, and then switch on what
 * the new one needs: a picture or a rider, up to three prices, a hint about a missing bike. Two
 * routines run beside that, one sliding the description open and shut, one loading the rider; each
 * is stopped before its end state is set by hand, or it would overwrite it. OK and Close both hide
 * the rider, because he stands on a stage found in the scene.
 */
#include "game/garage/shop/purchase_box_popup.h"

#include "engine/core/time.h"
#include "engine/text/unicode.h"
#include "game/data/bikes/bike_data.h"
#include "game/data/bikes/bike_skins.h"
#include "game/data/bikes/tech_tree.h"
#include "game/data/data_constants.h"
#include "game/data/data_context.h"
#include "game/data/player/player_data.h"
#include "game/data/riders/cosmetics.h"
#include "game/data/shipped/data_manager.h"
#include "game/foundation/text/localization_helper.h"
#include "game/presentation/avatar/avatar_set.h"
#include "game/presentation/podium/podium_animation_driver.h"
#include "game/ui/page_manager.h"
#include "game/ui/ui_bank.h"

namespace game {

COMPONENT(PurchaseBoxPopup);

namespace {

constexpr const char* kGold = KEY_CURRENCY_HARD;

// Where the rider stands, while he is needed.
Object* Stage() {
  Object* place = SearchableSceneObject::Find("PURCHASE_PREVIEW");
  return place ? place->Child("Stage") : nullptr;
}

engine::Color PriceColor(bool affordable) {
  return UIBank::FindColor(affordable ? "TEXT_WHITE" : "NOTIFY_RED");
}

}  // namespace

// Switches its own root on, so a row filled after SetPrices shows up without a new count. With no
// icon name the number stands alone.
void PurchaseBoxPopup::PriceLayout::SetContent(const std::string& currencyIcon, engine::Color color,
                                               const std::string& priceValue) {
  root->SetActive(true);
  icon->object().SetActive(!currencyIcon.empty());
  icon->sprite = currencyIcon;
  priceLabel->text = priceValue;
  priceLabel->color = color;
}

// Has to run before anything else is filled in, as the same popup serves one offer after another.
// An empty `info` also takes away the button that would open the description.
void PurchaseBoxPopup::Begin(bool closeOnOk, std::function<void()> okCallback, const std::string& info) {
  cb_Ok = std::move(okCallback);
  closeOnOk_ = closeOnOk;
  // Comes before the zeros below: a slide still running would go on in a later frame and open the
  // text again.
  scaling_.Stop();
  descriptionOpen_ = false;
  TurnArrow();
  SetWordsColor(UIBank::FindColor("TEXT_WHITE"));
  SetDescription(0, 0);
  descriptionLabel->text = info;
  infoButton->SetActive(!info.empty());
  victoryAnimation_.clear();
  HideRider();
  for (const Ref<Object>& object : garageTexts) object->SetActive(false);
  skinUnlockDescription->object().SetActive(false);
  SetPrices(0);
}

// Shows the first `count` rows and hides the others: 1 leaves priceLayouts[0], 0 leaves none. A
// negative count would become a huge size_t and show them all.
void PurchaseBoxPopup::SetPrices(int count) {
  for (size_t i = 0; i < priceLayouts.size(); ++i)
    priceLayouts[i].root->SetActive(i < static_cast<size_t>(count));
}

// Works on what Begin has reset: texts, picture, then the price rows by kind of offer. A victory
// animation goes on from there and puts the rider where the picture would be.
void PurchaseBoxPopup::SetContent(const PurchasesItem& shopItem, const std::string& priceString,
                                  bool closeOnOk, std::function<void()> okCallback) {
  // What the icon explains are the tokens that these cost.
  const bool costsTokens = shopItem.contents.victoryAnimation || shopItem.contents.trailEffect;
  Begin(closeOnOk, std::move(okCallback),
        costsTokens ? "" : LocalizationHelper::GetShopInfoText(shopItem.icon));
  contentTextContainer->SetContent(shopItem);
  ShowPicture(shopItem);
  if (shopItem.contents.bikeSkin)
    CreatePurchaseButton_BikeSkin(shopItem, priceString);
  else
    CreatePurchaseButton_Default(shopItem, priceString);
  if (!shopItem.contents.victoryAnimation) return;
  // Must be set before the routine starts, because OnClick_Replay reads it at the routine's end.
  // The background is switched on here as ShowPicture hides it for an offer without a sprite.
  victoryAnimation_ = shopItem.contents.victoryAnimation->id;
  background->object().SetActive(true);
  imageContainer->SetActive(false);
  preview_ = task_ShowRider();
}

// An offer without a sprite keeps the white words from Begin. Otherwise one colour from the image
// database goes to texts, arrow, background and glow.
void PurchaseBoxPopup::ShowPicture(const PurchasesItem& shopItem) {
  const std::string sprite = shopItem.PurchasePopupSprite();
  imageContainer->SetActive(!sprite.empty());
  background->object().SetActive(!sprite.empty());
  if (sprite.empty()) return;
  engine::Color color = DataManager::PurchasesImageDatabase().FindColor(shopItem.icon);
  contentTextContainer->SetTextColor(color);
  SetWordsColor(color);
  background->color = glow->color = color;
  // Both images get the sprite, but one is shown: the tinted one for a trail whose definition says
  // useColor, the plain one for everything else, also for a trail that the database doesn't know.
  image->sprite = tintedImage->sprite = sprite;
  const TrailEffectDefinition* trail =
      shopItem.contents.trailEffect
          ? DataManager::TrailEffectDatabase().Find(shopItem.contents.trailEffect->id)
          : nullptr;
  if (trail) tintedImage->color = trail->iconColor;
  const bool tinted = trail && trail->useColor;
  tintedImage->object().SetActive(tinted);
  image->object().SetActive(!tinted);
}

// Icon and button colour come from the currency key, the number from the caller as ready text.
// Only the colour of the number depends on whether the player can pay.
void PurchaseBoxPopup::CreatePurchaseButton_Default(const PurchasesItem& shopItem,
                                                    const std::string& priceString) {
  const std::string& currency = shopItem.priceData.currencyKey;
  SetPrices(1);
  priceLayouts[0].SetContent(UIBank::FindSprite(currency), PriceColor(shopItem.CanAfford()), priceString);
  priceButton->color = UIBank::FindColor(currency);
}

// A paint job for a bike that the player lacks: he gets the bike first, and sees all that it costs.
void PurchaseBoxPopup::CreatePurchaseButton_BikeSkin(const PurchasesItem& shopItem,
                                                     const std::string& priceString) {
  // Skin, bike, tree and node each depend on the one before. A gap anywhere leaves `node` null,
  // and the offer then shows just its own price.
  const PlayerData* player = DataContext::Current().player;
  const BikeSkinData* skin = BikeSkinData::Find(shopItem.contents.bikeSkin->id);
  const BikeData* bike = skin ? BikeData::Find(skin->bikeId) : nullptr;
  const TechTreeData* tree = bike ? bike->TechTree() : nullptr;
  const TechTreeNode* node = tree ? tree->FindNodeByUnlock(bike) : nullptr;
  // Goes first because it cuts the rows down to one; the rows for the bike are added after it.
  CreatePurchaseButton_Default(shopItem, priceString);
  if (!node || !player || player->bikes.Contains(bike->id)) return;

  skinUnlockDescription->object().SetActive(true);
  // Three cases for a missing bike. Node unlocked: skin price and bike price. Not unlocked but
  // within reach: tech points as a third row. Out of reach: no price at all, and the garage texts
  // instead.
  const bool unlocked = tree->IsNodeUnlocked(node);
  if (!unlocked && !tree->CanUnlock(*node)) {
    skinUnlockDescription->text = LocalizationHelper::Find("GO_TO_GARAGE");
    SetPrices(0);
    for (const Ref<Object>& object : garageTexts) object->SetActive(true);
    return;
  }
  auto [currency, amount] = node->PurchasePrice();
  // A bike for 5000 with 4000 in the purse gets a red number here, while the skin's own row may
  // still be white.
  priceLayouts[1].SetContent(UIBank::FindSprite(KEY_CURRENCY_SOFT),
                             PriceColor(player->GetCurrency(currency) >= amount), std::to_string(amount));
  if (!unlocked)
    priceLayouts[2].SetContent(tree->TechPointsSprite(), PriceColor(tree->TechPoints() >= node->unlockPrice),
                               std::to_string(node->unlockPrice));
  skinUnlockDescription->text = LocalizationHelper::Find(unlocked ? "PURCHASE_BIKE_BEFORE_SKIN_PURCHASE"
                                                                  : "UNLOCK_BIKE_BEFORE_SKIN_PURCHASE");
}

// There is no shop item behind a reroll, so the currency is fixed to kGold and neither picture nor
// info text is shown.
void PurchaseBoxPopup::SetContentForReroll(const std::string& priceString, bool closeOnOk,
                                           std::function<void()> okCallback, const std::string& description) {
  Begin(closeOnOk, std::move(okCallback), "");
  contentTextContainer->SetContentReroll(description);
  background->object().SetActive(false);
  imageContainer->SetActive(false);
  SetPrices(1);
  priceLayouts[0].SetContent(UIBank::FindSprite(kGold), PriceColor(true), priceString);
  priceButton->color = UIBank::FindColor(kGold);
}

// Calls a copy, since the callback may fill this popup again, and Begin would then replace cb_Ok
// while it runs. The popup is closed first, so that a page opened by the callback isn't closed in
// its place.
void PurchaseBoxPopup::OnClick_Ok() {
  std::function<void()> ok = cb_Ok;
  if (closeOnOk_) PageManager::CloseOverlay();
  HideRider();
  if (ok) ok();
}

void PurchaseBoxPopup::OnClick_Close() {
  PageManager::CloseOverlay();
  HideRider();
}

// The height is estimated from the length of the text: 120 characters give 30 + 120 = 150. A tap
// during a slide turns it round from where it stands.
void PurchaseBoxPopup::OnClick_MoreInfo() {
  descriptionOpen_ = !descriptionOpen_;
  TurnArrow();
  scaling_.Stop();
  float height = 30 + static_cast<float>(CountCharacters(descriptionLabel->text));
  scaling_ = descriptionOpen_ ? task_scaleSpacer(height, 1) : task_scaleSpacer(0, 0);
}

void PurchaseBoxPopup::TurnArrow() {
  infoArrow->SetLocalRotation(Quat::Euler({0, 0, descriptionOpen_ ? 0.0f : 90.0f}));
}

// Keeps the alpha of the description, so that colouring the words never reveals a closed text.
void PurchaseBoxPopup::SetWordsColor(engine::Color color) {
  descriptionLabel->color = color.WithAlpha(descriptionLabel->color.a);
  if (auto* arrow = infoArrow->Find<engine::Image>()) arrow->color = color;
}

// Starts from the present height and alpha. With the default straight curve, opening from 0 to 150
// stands at 75 and alpha 0.5 after 0.15 of the 0.3 seconds. The last call sets the exact end,
// which the loop stops short of.
Routine PurchaseBoxPopup::task_scaleSpacer(float height, float alpha) {
  const float startHeight = spacer->preferredHeight, startAlpha = descriptionLabel->color.a;
  for (float passed = 0; passed < INFO_SCALE_TIME; passed += Time::unscaledDelta) {
    float part = scaleCurve.Evaluate(passed / INFO_SCALE_TIME);
    SetDescription(startHeight + (height - startHeight) * part, startAlpha + (alpha - startAlpha) * part);
    co_await EndOfFrame();
  }
  SetDescription(height, alpha);
}

void PurchaseBoxPopup::SetDescription(float height, float alpha) {
  spacer->preferredHeight = height;
  spacer->object().SetActive(height > 0);
  descriptionLabel->color.a = alpha;
}

// Gives up quietly without a player, a stage or a chosen gender; container and replay button then
// stay hidden, as HideRider left them.
Routine PurchaseBoxPopup::task_ShowRider() {
  const PlayerData* player = DataContext::Current().player;
  Object* stage = Stage();
  if (!player || !stage || player->SelectedGender() == ClothingData::Gender::Undefined) co_return;
  stage->SetActive(true);
  Ref<AvatarSet> rider = stage->FindInChildren<AvatarSet>(true);
  rider->DressRider(player->characterCustomization);
  rider->StreamAll();
  co_await Streamed(rider);
  // The scene may have changed during the wait, so the reference is checked again.
  if (!rider) co_return;
  rider->SetVisible(true);
  auto* driver = rider->object().Find<PodiumAnimationDriver>();
  // The driver needs its pose before OnClick_Replay triggers the animation on it.
  driver->Initialize(PodiumAnimationDriver::POSE_INDEX_STANDARD,
                     rider->gender == ClothingData::Gender::Female);
  renderTargetContainer->SetActive(true);
  replayButton->SetActive(true);
  OnClick_Replay();
}

// Looks up stage and driver at each call and keeps no pointer to them. An unknown animation id
// does nothing.
void PurchaseBoxPopup::OnClick_Replay() {
  Object* stage = Stage();
  auto* driver = stage ? stage->FindInChildren<PodiumAnimationDriver>(true) : nullptr;
  const VictoryAnimationData* animation = VictoryAnimationData::FindAnimationById(victoryAnimation_);
  if (driver && animation) driver->TriggerVictoryAnimation(*animation);
}

// Stops the loading first; otherwise a rider who arrives late would switch container and button on
// again.
void PurchaseBoxPopup::HideRider() {
  preview_.Stop();
  renderTargetContainer->SetActive(false);
  replayButton->SetActive(false);
  if (Object* stage = Stage()) stage->SetActive(false);
}

}  // namespace game
