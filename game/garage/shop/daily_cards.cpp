/*
 * Runs three shop cards: a deal of the day that sells once, a box that is free and afterwards
 * costs a video, and a menu card for the same video offer. Each card draws itself from its item in
 * Initialize, and OnPurchaseEnded changes that item or the catalogue of PurchasesService and has
 * the card drawn again. On the two video cards a rewarded video leads to BuyItem, and after it the
 * catalogue is fetched anew to see whether another video is left. Both also listen for videos
 * becoming available, and have to drop that listener when they are disabled.
 */
#include "game/garage/shop/daily_cards.h"

#include "engine/ui/canvas.h"
#include "game/data/data_constants.h"
#include "game/data/player/player_data.h"
#include "game/foundation/boot_state.h"
#include "game/foundation/calls/tutorial_calls.h"
#include "game/foundation/flags.h"
#include "game/foundation/text/localization_helper.h"
#include "game/garage/shop/ui_shop_block.h"
#include "game/services/ad_service.h"
#include "game/services/purchases_service.h"
#include "game/ui/popups/message_box.h"
#include "game/ui/ui_bank.h"
#include "platform/videos/video_mediation.h"

namespace game {

COMPONENT(UIShopDailyDealItem);
COMPONENT(UIShopSponsorBoxItem);
COMPONENT(UIShopMenuAdItem);

using platform::VideoMediation;
using Price = PurchasesItem::PriceTypeEnum;

namespace {

bool InShopLesson() { return Flags::IsFlagEnabled(Flags::FTUEShopTutorialActive); }

}  // namespace

// ---------------------------------------------------------------- deals of the day

void UIShopDailyDealItem::OnCreated() { ftueInProgress_ = InShopLesson(); }

// In the lesson on the shop the free deal is a present of its own.
const PurchasesItem* UIShopDailyDealItem::SetTutorial(const PurchasesItem& item) {
  // The present takes the place of a free deal only; a deal with a price keeps its own goods even
  // during the lesson.
  if (!Flags::IsFlagEnabled(Flags::DailyDealFreeOffer) || !ftueInProgress_ || item.PriceType() != Price::Free)
    return &item;
  const PurchasesItem* present = PurchasesService::FindItem(FTUE_DAILY_DEAL_PURCHASE_ID);
  if (!present) return &item;
  // Kept so that OnPurchaseEnded can put the real deal back once the present is taken.
  originalId_ = item.id;
  return present;
}

void UIShopDailyDealItem::Initialize(const PurchasesItem& item) {
  // SetTutorial may answer with a pointer into the catalogue, so the card works on a copy from
  // here on.
  const PurchasesItem shown = *SetTutorial(item);
  const bool present = shown.PriceType() == Price::Free && Flags::IsFlagEnabled(Flags::DailyDealFreeOffer);
  if (tutorialButton) tutorialButton->SetEnabled(present);
  UIShopItem::Initialize(shown);
  const LootboxPurchase::DailyDealConfiguration deal = shown.contents.DailyDealConfig();
  if (!deal.imageSprite.empty()) face().itemImage->sprite = deal.imageSprite;
  const bool tokens = shown.contents.mentors || shown.contents.bikeRankTokens;
  titleIconImage->object().SetActive(tokens && !deal.iconId.empty());
  titleIconImage->sprite = UIBank::FindSprite(deal.iconId);
  // This and SetVisualState follow the base's Initialize, so that the card's own look has the last
  // word.
  face().timer->Activate(false);
  SetVisualState();
}

void UIShopDailyDealItem::SetupTitle() {
  const bool box = !shopItem.contents.lootboxId.empty();  // which no amount describes
  face().titleLabel->text = box ? "" : shopItem.contents.DailyDealConfig().title;
  face().titleLabel->color = face().descriptionLabel->color;
  face().descriptionLabel->text = shopItem.contents.GetDescription(true);
}

// Sold goes before maxed out: a sold card shows its label at half opacity and can't be pressed,
// and the MaxedOut state is set only on a card that isn't sold. Either one hides the price.
void UIShopDailyDealItem::SetVisualState() {
  const bool sold = shopItem.purchased;
  collectedLabel->SetActive(sold);
  face().priceRoot->SetActive(!sold && !shopItem.maxedOut);
  face().itemImage->color.a = sold ? 0.5f : 1;
  face().buyButton->interactable = !sold;
  if (!sold && shopItem.maxedOut) SetState(State::MaxedOut);
}

void UIShopDailyDealItem::OnClick_BuyItem() {
  if (InShopLesson()) price.clear();
  UIShopItem::OnClick_BuyItem();
}

// A failed purchase leaves the card as it was. After a good one the bought item is marked first,
// here and in the catalogue, because the lesson's branch may then exchange shopItem for another
// item.
void UIShopDailyDealItem::OnPurchaseEnded() {
  if (PurchasesService::LastPurchaseFailed()) return;
  shopItem.purchased = true;
  // The menu after the next race makes its cards from the same catalogue.
  if (PurchasesItem* listed = PurchasesService::FindItem(shopItem.id)) listed->purchased = true;
  if (InShopLesson()) {
    Upstairs<TutorialCalls>().FinishShopLesson();
    if (const PurchasesItem* original = PurchasesService::FindItem(originalId_)) shopItem = *original;
    // Must be cleared before Initialize below, or SetTutorial would exchange the free original for
    // the present again.
    ftueInProgress_ = false;
  }
  const PurchasesItem item = shopItem;
  Initialize(item);
  auto* block = object().FindInParents<UIShopBlock>();
  // After the lesson the item is the original deal, if it was found, and its own mark decides;
  // taking the present alone then doesn't raise the count.
  if (block && item.purchased) block->IncreasePurchasedItemsCount();
}

// ---------------------------------------------------------------- videos

Routine VideoPaidItem::task_WatchVideo() {
  // The callback merely notes the reward, and the purchase starts after Async_WatchVideo has
  // finished. Without a reward OnVideoSkipped runs instead, which does nothing for the sponsor's
  // box but starts the menu card over.
  bool earned = false;
  auto rewarded = [&earned](int) { earned = true; };
  co_await AdService::Async_WatchVideo(*this, AnalyticsHit::AdPlacement::DailySponsorBox,
                                       AdService::DAILY_BOX_VIDEO_PLACEMENT, rewarded);
  if (!earned) co_return OnVideoSkipped();
  PurchasesService::PurchaseHandler().BuyItem(shopItem, "");
}

// The result points at the service's own item, so callers either test it for null or copy it at
// once.
const PurchasesItem* VideoPaidItem::VideoOffer() {
  const PurchasesItem* offer = PurchasesService::FindItem(DAILY_DEAL_AD_ID);
  return offer && !offer->purchased && offer->PriceType() == Price::Ad ? offer : nullptr;
}

Routine VideoPaidItem::task_TakeNewCatalogue() {
  PurchasesService::RefreshShopData();
  co_await Until(PurchasesService::ShopQueried);
  PurchasesItem item = shopItem;
  // Only the sold mark comes from the new catalogue: with a video offer left the card opens again,
  // without one it counts as sold out. All else stays as the card had it.
  item.purchased = !VideoOffer();
  Initialize(item);
}

// ---------------------------------------------------------------- the sponsor's box

void UIShopSponsorBoxItem::OnCreated() {
  // With this flag on, the button of the lesson belongs to the free daily deal, so the box gives
  // up its own.
  if (tutorialButton && Flags::IsFlagEnabled(Flags::DailyDealFreeOffer)) tutorialButton->SetEnabled(false);
}

// The order of the tests decides. In the lesson, unless the free deal plays its part, the item
// isn't looked at and only ftueBoxClaimed_ counts. Otherwise a sold item is out before its price
// matters, and a video price needs both a running ad service and a video that is ready.
UIShopSponsorBoxItem::Type UIShopSponsorBoxItem::FindType() const {
  if (InShopLesson() && !Flags::IsFlagEnabled(Flags::DailyDealFreeOffer))
    return ftueBoxClaimed_ ? Type::NotAvailable : Type::Available;
  if (shopItem.purchased) return Type::NotAvailable;
  if (shopItem.PriceType() == Price::Free) return Type::Available;
  const bool video = shopItem.PriceType() == Price::Ad && AdService::Initialized() &&
                     AdService::IsVideoAvailable(AdService::DAILY_BOX_VIDEO_PLACEMENT);
  return video ? Type::VideoAd : Type::NotAvailable;
}

// TakeItem comes before FindType, which reads shopItem, and type_ is set before SetupTitle, which
// picks its text by it.
void UIShopSponsorBoxItem::Initialize(const PurchasesItem& item) {
  TakeItem(item);
  SetupIcon();
  SetState(State::Enabled);
  type_ = FindType();
  SetupTitle();
  freeButton->SetActive(type_ == Type::Available);
  adButton->SetActive(type_ == Type::VideoAd);
  naButton->SetActive(type_ == Type::NotAvailable);
  face().bgImage->color = type_ == Type::Available ? freeColor : type_ == Type::VideoAd ? adColor : naColor;
  face().itemImage->color.a = type_ == Type::NotAvailable ? 0.5f : 1;
  SetTimer();
  // A free box needs no video, so it doesn't listen.
  ListenToAdAvailability(type_ != Type::Available);
  // Initialize may run several times before the ad service is up; Done() keeps it to one waiting
  // routine. When that routine calls Initialize itself, the service is running and this branch is
  // passed over.
  if (type_ == Type::NotAvailable && !AdService::Initialized() && waiting_.Done())
    waiting_ = task_WaitForAdService();
}

Routine UIShopSponsorBoxItem::task_WaitForAdService() {
  co_await Until(AdService::Initialized);
  const PurchasesItem item = shopItem;
  Initialize(item);
}

void UIShopSponsorBoxItem::ListenToAdAvailability(bool listen) {
  // Removed first in either case, so that repeated calls leave one listener and not several.
  VideoMediation::availabilityChanged.Remove(*this);
  if (!listen) return;
  VideoMediation::availabilityChanged.Add(*this, [this](bool available) {
    // A copy, since Initialize replaces shopItem while it still reads its argument.
    const PurchasesItem item = shopItem;
    if (available) Initialize(item);
  });
}

void UIShopSponsorBoxItem::OnDisabled() { ListenToAdAvailability(false); }

// A video may have come or gone meanwhile.
void UIShopSponsorBoxItem::OnEnabled() {
  const PurchasesItem item = shopItem;
  // The card can be enabled before it was given an item, and then there is nothing to draw.
  // Otherwise Initialize also brings back the listener that OnDisabled removed.
  if (!item.id.empty()) Initialize(item);
}

void UIShopSponsorBoxItem::SetupTitle() {
  face().titleLabel->text = LocalizationHelper::Find(shopItem.label);
  face().descriptionLabel->text =
      LocalizationHelper::Find(type_ == Type::Available ? "SHOP_SPONSOR_DESCRIPTION_FREE"
                               : type_ == Type::VideoAd ? "SHOP_SPONSOR_DESCRIPTION_AD"
                                                        : "SHOP_SPONSOR_NOT_AVAILABLE");
}

void UIShopSponsorBoxItem::ShowGenericNotAvailablePopup() {
  MessageBoxPopup::Tell(LocalizationHelper::Find("SHOP_HEADER_NOT_AVAILABLE"),
                        LocalizationHelper::Find("SHOP_SPONSOR_DESCRIPTION_NA"));
}

void UIShopSponsorBoxItem::OnClick_BuyItem() {
  if (PurchasesService::PurchaseInProgress()) return;
  if (type_ == Type::NotAvailable) return ShowGenericNotAvailablePopup();
  if (type_ == Type::VideoAd && !AdService::VideoClosed()) return;
  // Noted before buying: a purchase that ends at once would change type_ through OnPurchaseEnded,
  // and the report below would name the wrong state.
  const Type opened = type_;
  if (opened == Type::VideoAd)
    task_WatchVideo();
  else
    PurchasesService::PurchaseHandler().BuyItem(shopItem, "");
  AnalyticsHit::SponsorBoxOpen(opened);
}

// A failed purchase draws the same item again. In the lesson the daily box takes over, and outside
// it a free box turns into the video offer.
void UIShopSponsorBoxItem::OnPurchaseEnded() {
  PurchasesItem item = shopItem;
  if (!PurchasesService::LastPurchaseFailed()) {
    if (InShopLesson()) {
      ftueBoxClaimed_ = true;
      if (const PurchasesItem* daily = PurchasesService::FindItem(FREE_BOX_ID))
        item = *daily;  // it is there when the lesson is over
      Upstairs<TutorialCalls>().FinishShopLesson();
    } else if (item.PriceType() == Price::Free) {
      // From free to one video. The catalogue's entry gets the new price too, and it has to be
      // looked up before the id changes on the card.
      item.priceData.priceUnitValue = 1;
      item.priceData.type = KEY_PURCHASETYPE_WATCH_AD;
      if (PurchasesItem* listed = PurchasesService::FindItem(item.id)) listed->priceData = item.priceData;
      item.id = DAILY_DEAL_AD_ID;
    }
  }
  // Asks shopItem, which is still what was paid for, and not item. After a free box item already
  // has the video's price while shopItem is free, so no new catalogue is fetched.
  const bool watched = !PurchasesService::LastPurchaseFailed() && shopItem.PriceType() == Price::Ad;
  Initialize(item);
  if (watched) task_TakeNewCatalogue();  // the day has only so many
}

// ---------------------------------------------------------------- the video card of the menu

// Each time that it comes into view: the other card may have used up the day's videos, or a new day begun.
void UIShopMenuAdItem::OnEnabled() {
  // Asleep until the routine has found an offer. An earlier run is stopped, so that quick changes
  // of view don't leave two of them waiting.
  Activate(false);
  initializing_.Stop();
  initializing_ = task_Initialize();
}

Routine UIShopMenuAdItem::task_Initialize() {
  auto known = [] {
    return BootState::allLoaded && PurchasesService::ShopQueried() && AdService::Initialized();
  };
  co_await Until(known);
  // Without the flag or an offer the card simply stays asleep, as OnEnabled has left it.
  if (!Flags::IsFlagEnabled(Flags::DailyDealFreeOffer) || !VideoOffer()) co_return;
  const PurchasesItem item = *VideoOffer();
  Initialize(item);
}

void UIShopMenuAdItem::Initialize(const PurchasesItem& item) {
  TakeItem(item);
  const bool available = !item.purchased && AdService::IsVideoAvailable(AdService::DAILY_BOX_VIDEO_PLACEMENT);
  Activate(available);
  // The listener is needed only while the card sleeps. If the item is sold out, a video that comes
  // runs Initialize again, which finds it still sold and lets it sleep on.
  VideoMediation::availabilityChanged.Remove(*this);
  if (available) return;
  VideoMediation::availabilityChanged.Add(*this, [this](bool come) {
    const PurchasesItem again = shopItem;
    if (come) Initialize(again);
  });
}

void UIShopMenuAdItem::OnDisabled() { VideoMediation::availabilityChanged.Remove(*this); }

// A sleeping card stays visible at a quarter of its opacity but takes no touch. The animator may
// be absent.
void UIShopMenuAdItem::Activate(bool enable) {
  constexpr float disabledAlpha = 0.25f;
  button->interactable = enable;
  canvasGroup->alpha = enable ? 1 : disabledAlpha;
  canvasGroup->interactable = enable;
  claimButton->SetActive(enable);
  if (animator) animator->SetBool("Enabled", enable);
}

void UIShopMenuAdItem::OnClick_WatchAd() {
  if (!AdService::VideoClosed()) return;
  // Put to sleep before the video starts, so that a second touch can't start another. A skipped
  // video wakes it through OnVideoSkipped, a purchase through OnPurchaseEnded.
  Activate(false);
  task_WatchVideo();
}

// Runs after a failed purchase too, so that the card put to sleep by the touch is judged anew.
void UIShopMenuAdItem::OnPurchaseEnded() { task_TakeNewCatalogue(); }

}  // namespace game
