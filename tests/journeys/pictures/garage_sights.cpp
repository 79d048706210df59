/*
 * Lists the pictures of the garage, the wardrobe, the mentors, the shop and the boxes. An entry
 * pairs a name with a function that brings the player to the screen. Many of them first write into
 * Player::Record() or the shop's data and only then open the page, because it shows what it finds
 * there; the order matters throughout. Screens that no button reaches at once are filled and shown
 * directly through PagesStack or their controllers.
 */
#include "tests/journeys/pictures/sights.h"

#include "engine/ui/scroll_rect.h"
#include "game/data/bikes/bike_skins.h"
#include "game/data/player/fuel.h"
#include "game/data/rewards/lootbox_rewards_handler.h"
#include "game/garage/bikes/getting/get_bike_popup.h"
#include "game/garage/lootboxes/bike_unlock_view.h"
#include "game/garage/lootboxes/lootbox_controller.h"
#include "game/garage/lootboxes/unlock_page.h"
#include "game/garage/tracks/loyalty_track_controller.h"
#include "game/garage/wardrobe/gear_page.h"
#include "game/menus/mentors/mentor_info_page.h"
#include "game/services/purchases_service.h"
#include "game/tabs/main_tabs.h"
#include "game/ui/calls/garage_calls.h"
#include "game/ui/pages_stack.h"
#include "tests/journeys/pictures/ways.h"

namespace journeys {

using namespace game;

namespace {

// Somebody who has won his second and third bike.
Phone::Doing HalfwayUp(const char* tree, const char* card) {
  // Only bikes of tier 1 from the tree KTM_1 are kept. Assigning a whole new value to a tree sets
  // its points to 310 and puts its other fields back to their defaults, so nodes unlocked before
  // are gone too. All this happens before GARAGE is pressed. `tree` and `card` are kept as bare
  // pointers, so they must be literals or live as long.
  return [tree, card](Player& player) {
    PlayerData& record = Player::Record();
    for (const BikeData* bike : record.AvailableBikes())
      if (bike->tier > 1 || bike->TechTree()->id != "KTM_1") record.bikes.Erase(bike->id);
    for (auto& [id, track] : record.techTrees) track = {.techPoints = 310};
    record.bikeUpgrades["BIKE_TIER_1_KTM_85SX"] = {3, 2, 1, 2, 2};
    player.Press("GARAGE");
    player.Press(tree);
    player.Press(std::string("Tree/") + card);
  };
}

// Tokens enough for the next rank of every bike.
Phone::Doing ReadyToRankUp(std::vector<std::string> buttons) {
  // The way is put together at once but walked later, after the tokens are in the record. Only the
  // bikes he has get their 20.
  return [open = Pressing(std::move(buttons))](Player& player) {
    PlayerData& record = Player::Record();
    for (const BikeData* bike : record.AvailableBikes()) record.bikeRankTokens[bike->id] = 20;
    open(player);
  };
}

// Somebody who has met most mentors, and opens the page of one.
Phone::Doing Learning(const std::string& mentor, int level) {
  // Level 0 leaves the four mentors as listed, so MENTOR_GRELDA, who isn't among them, remains a
  // stranger. A higher level replaces or adds the entry: MENTOR_MIRSOL with 4 goes from {2, 3} to
  // {4, 40}. Level 1 gets 2 instead of 40, and no trick is selected then.
  return [mentor, level](Player& player) {
    player.GoHome();
    PlayerData& record = Player::Record();
    record.mentors = {{"MENTOR_KELUNE", {5, 22}},
                      {"MENTOR_DORVEN", {3, 24}},
                      {"MENTOR_MIRSOL", {2, 3}},
                      {"MENTOR_ZAVIRO", {1, 0}}};
    if (level > 0) record.mentors[mentor] = {level, level == 1 ? 2 : 40};
    record.selectedTrick = level == 1 ? "" : "TRICK_SIDE_STEP";
    record.currencies["SOFT_CURRENCY"] = 2400;
    // The flag and the record have to be ready before the profile is opened.
    Flags::SetLocalFlag(Flags::Mentors, true);
    player.Press("Bar/Profile");
    // Without a name he stays on the profile, which is the picture of all mentors and the starting
    // point of their summary.
    if (mentor.empty()) return;
    auto* page = PagesStack::Find<MentorInfoPage>("OVERLAY_MENTOR_INFO");
    page->Show();
    page->Init(mentor);
  };
}

// The upper end of a tree, where the best bikes are.
Phone::Doing Summit(const char* tree) {
  // All scroll views in the scene are moved, so the one with the tree needn't be singled out. 1 is
  // their upper end.
  return [tree](Player& player) {
    player.Press("GARAGE");
    player.Press(tree);
    for (ScrollRect* view : Scenes::FindComponents<ScrollRect>()) view->SetVerticalPosition(1);
    player.Settle();
  };
}

// The bike has to be missing from the record to be offered, and the nodes of the tree are locked
// again for the same reason. Both page ids lead to a GetBikePopup, so one function serves the two
// pictures. The popup opens over whatever page he is on.
Phone::Doing Offering(const char* pageId) {
  return [pageId](Player&) {
    Player::Record().bikes.Erase("BIKE_TIER_2_HALBREK_150");
    Player::Record().techTrees["KTM_1"].unlockedNodes.clear();
    auto* popup = PagesStack::Find<GetBikePopup>(pageId);
    popup->SetContent(BikeData::Find("BIKE_TIER_2_HALBREK_150"), {});
    popup->Show();
  };
}

// Only "Female" makes him visit the choice of gender; with anything else it stays as it is. The
// clothes come after it, on the gear page he has returned to with Back.
Phone::Doing Wearing(std::vector<std::string> clothes, std::string gender, std::string kind) {
  return [clothes, gender, kind](Player& player) {
    player.Press("GEAR");
    player.Wait(1);
    if (gender == "Female") {
      player.Press("Gender/Face");
      player.Press("Choices/Female");
      player.Settle();
      player.Back();
    }
    // A cast to a reference throws if another page is open, so a way that went wrong ends here and
    // not with a picture of the wrong page.
    auto& page = dynamic_cast<GearPage&>(*MainTabs::CurrentUIPage());
    // The names are given without their beginning: "HELMET_RAM" is looked up as
    // "CLOTHING_HELMET_RAM". Each must exist, since the result is used at once.
    for (const std::string& item : clothes) page.ChangeClothing(*ClothingData::Find("CLOTHING_" + item));
    const ClothingData* last = ClothingData::Find("CLOTHING_" + clothes.back());
    // Only the last item is waited for, in the group it belongs to, so the list mustn't be empty.
    // The kind is opened afterwards, when the clothes are on.
    player.WaitUntil([last] { return ClothingData::FindEquippedItem(last->Group()) == last; }, "the clothes");
    player.Press("Kinds/" + kind);
    player.Wait(2);
  };
}

void ChooseATrail(Player& player) {
  player.Press("GEAR");
  player.Press("Trail/Face");
  player.Wait(1);
  player.Press("Items/FEATHERS");
  player.Wait(0.8f);
}

// ConsumeFuel is called until it returns false, so by the time Race is pressed there is nothing
// left to take.
void RaceOnAnEmptyTank(Player& player) {
  while (Fuel::ConsumeFuel()) continue;
  player.Press("Race");
}

// It stops at 2 or less, and a tank that is already that low isn't touched.
void TouchTheGaugeOfALowTank(Player& player) {
  while (Fuel::GetCurrentFuelValue().fuelLeft > 2) Fuel::ConsumeFuel();
  player.Press("Fuel");
}

// The purchase goes straight to the handler, with the price written out as text, so no card has to
// be found in the shop. The offer must be in the purchases data.
Phone::Doing Buying(std::string offer) {
  return [offer](Player& player) {
    player.GoHome();
    const PurchasesItem* item = PurchasesService::PurchasesData()->FindItemById(offer);
    PurchasesService::PurchaseHandler().BuyItem(*item, std::to_string(item->priceData.priceUnitValue));
    player.Wait(2);
  };
}

// The first offer of that block, from its card, which brings the picture along.
Phone::Doing BuyingFrom(std::string block) {
  // The trails he has are taken away first, so that the first one on offer is new to him. The card
  // is named after the offer's id and may lie further down, hence the scrolling. If no block has
  // that id, nothing is pressed.
  return [block](Player& player) {
    Player::Record().trailEffectTrack.unlockedEffects.clear();
    Pressing({"SHOP", "Tabs/TokenStore"})(player);
    player.Wait(1);
    for (const PurchasesBlock& entry : PurchasesService::PurchasesData()->blocks)
      if (entry.id == block) player.ScrollAndPress(entry.items.at(0).id);
  };
}

// One of the day's deals: tokens, on days that have some.
void BuyADeal(Player& player) {
  // The first deal sold for currency is taken to begin with, and each later one with tokens
  // replaces it. Of a plain deal A, B with a mentor's tokens and a plain C, B is bought; if a D
  // with bike tokens follows, it is D. Without tokens anywhere it stays A. At least one such deal
  // is needed.
  std::string deal;
  for (const PurchasesBlock& block : PurchasesService::PurchasesData()->blocks)
    for (const PurchasesItem& item : block.items)
      if (item.type == "DAILYDEAL" && item.priceData.type == "CURRENCY" &&
          (deal.empty() || item.contents.mentors || item.contents.bikeRankTokens))
        deal = item.id;
  Buying(deal)(player);
}

// The shop must be open before it can be told where to look. The second pause gives it time to get
// there.
Phone::Doing ShoppingFor(MenuRedirect::ShopFocusType block) {
  return [block](Player& player) {
    player.Press("SHOP");
    player.Wait(1);
    Upstairs<GarageCalls>().SetShopFocus(block);
    player.Wait(1);
  };
}

// As on a day that has tokens of three mentors and a bike among its deals.
void ShopForTokens(Player& player) {
  // The names are taken from the back, so the first deal gets MENTOR_ODRIM, the second
  // MENTOR_MIRSOL and the third MENTOR_DORVEN; the fourth finds the list empty and gets the bike's
  // tokens. `break` leaves only the block at hand.
  std::vector<std::string> mentors = {"MENTOR_DORVEN", "MENTOR_MIRSOL", "MENTOR_ODRIM"};
  for (PurchasesBlock& block : PurchasesService::PurchasesData()->blocks)
    for (PurchasesItem& item : block.items) {
      if (item.type != "DAILYDEAL") continue;
      // Whatever the deal held before is cleared, so that it has tokens and nothing else. The
      // amount in the draw and the one in the preroll agree, 8 and 8 here, 6 and 6 for the bike.
      item.contents = {};
      if (mentors.empty()) {
        item.icon = "PURCHASE_RANK_BUNDLE";
        item.contents.bikeRankTokens = {.draw = LootboxPurchase::Draw{6, 1},
                                        .preroll = {{"BIKE_TIER_2_HALBREK_150", 6}}};
        break;
      }
      item.icon = "PURCHASE_MENTOR_BUNDLE";
      item.contents.mentors = {.draw = LootboxPurchase::Draw{8, 1}, .preroll = {{mentors.back(), 8}}};
      mentors.pop_back();
    }
  // The shop is opened last, so that its cards are made from the changed deals.
  ShoppingFor(MenuRedirect::ShopFocusType::DailyDeals)(player);
}

// `return` ends both loops at the first deal that qualifies, so just one card is pressed.
void BuyAMentorsTokens(Player& player) {
  ShopForTokens(player);
  for (const PurchasesBlock& block : PurchasesService::PurchasesData()->blocks)
    for (const PurchasesItem& item : block.items)
      if (item.HasMentorTokensPreroll() && item.ShowPurchasePopup()) return player.Press(item.id);
}

// An offer's card goes by the offer's id, so the first item of SPECIAL_OFFERS can be pressed
// without knowing which offer it is.
void ReadASpecialOffer(Player& player) {
  player.Press("SHOP");
  player.Wait(1);
  for (const PurchasesBlock& block : PurchasesService::PurchasesData()->blocks)
    if (block.id == "SPECIAL_OFFERS") player.Press(block.items.at(0).id);
  player.Wait(2);
}

// A box of that look, so many taps after it has fallen in.
Phone::Doing OpeningABox(std::string look, int taps) {
  // The contents are the same for any `look`; the number of taps decides which of them is in the
  // picture. With 0 the box stays closed, and 12 taps lead to the summary.
  return [look, taps](Player& player) {
    player.GoHome();
    LootboxReward reward;
    reward.currencies["SOFT_CURRENCY"] = 340;
    reward.currencies["HARD_CURRENCY"] = 12;
    reward.techPoints["KTM_1"] = 45;
    // Two entries for one mentor show both cases: the first is kept as tokens, the second carries
    // a reward in their place, 75 SOFT_CURRENCY for 3 tokens.
    reward.convertableRewards.mentorTokens = {{{"MENTOR_KELUNE", 5}, {}},
                                              {{"MENTOR_KELUNE", 3}, Reward{"SOFT_CURRENCY", 75}}};
    reward.convertableRewards.bikeRankTokens = {{{"BIKE_TIER_1_KTM_125XC", 4}, {}}};
    reward.boosters.oneShot["SOFT_CURRENCY"] = 2;
    reward.boosters.fuelTokens = 5;
    reward.bikes = {"BIKE_TIER_1_KTM_85SX"};
    reward.unlocks = {ClothingData::Find("CLOTHING_HELMET_REX")->unlockGroup};
    // The reward is given to him first and then shown, both from the same object, so the box
    // matches what he has received.
    LootboxRewardsHandler::GiveLootboxRewards(reward, ItemSource::Debug);
    LootboxController::SetupLootbox(reward, look, ItemSource::Debug);
    player.Wait(1);
    // The pause after a tap lets one item play out before the next tap.
    for (int tap = 0; tap < taps; ++tap) {
      player.Press("Page/Content/Tap");
      player.Wait(1.8f);
    }
  };
}

Phone::Doing Unlocking(UnlockPage::Layout layout) {
  // One reward serves both layouts, and the layout picks what is shown of it. Only the mentor's
  // layout gets a type for the item; the parameter names the mentor either way.
  return [layout](Player& player) {
    player.GoHome();
    ReputationTrackItemData item;
    item.type = layout == UnlockPage::Layout::UnlockMentors ? "UNLOCK_MENTOR" : "";
    item.parameter = "MENTOR_KELUNE";
    LootboxReward reward;
    reward.unlocks = {ClothingData::Find("CLOTHING_HELMET_REX")->unlockGroup};
    reward.victoryAnimations = {"SALUTE", "DANCE"};
    reward.trailEffects = {"BUBBLE"};
    auto* page = PagesStack::Find<UnlockPage>("REPTRACK_UNLOCK");
    page->Show();
    page->SetContent(layout, &item, &reward);
    player.Wait(1);
  };
}

// Announce brings up the page with 25 TOKEN_STORE_CURRENCY, and the tap moves it on to the state
// that is pictured.
void CollectWhatHeHas(Player& player) {
  player.GoHome();
  LootboxReward reward;
  reward.currencies["TOKEN_STORE_CURRENCY"] = 25;
  UnlockPage::Announce({}, reward, ItemSource::RepTrack);
  player.Wait(1);
  player.Press("Tap");
  player.Wait(2);
}

}  // namespace

// The ways to the paints name skins of BIKE_TIER_1_KTM_125XC, so they work only while the workshop
// opens with that bike. The names decide the files and can be picked by their beginning:
// "workshop" takes that whole group.
std::vector<Sight> GarageSights() {
  return {
      {"box", OpeningABox("LOOTBOX_SMALL", 0)},
      {"box-waiting",  // for the server
       [](Player& player) {
         player.GoHome();
         // No contents are set up here, unlike in OpeningABox, so the popup goes on waiting.
         LootboxController::OpenLootboxPopup({}, ItemSource::Debug);
         player.Wait(2);
       }},
      {"box-cash", OpeningABox("LOOTBOX_EPIC", 1)},
      {"box-mentor", OpeningABox("LOOTBOX_MENTOR_FIXED", 4)},
      {"box-summary", OpeningABox("LOOTBOX_SPECIAL", 12)},
      {"calendar",
       [](Player& player) {
         player.GoHome();
         LoyaltyTrackState& days = Player::Record().loyaltyTrackState;
         // The old state is cleared before the new one is filled in. Days count from 0: two are
         // claimed, the third, index 2, can be claimed now, and with the rest that makes the seven
         // of the week.
         days = {};
         days.trackIndex = 2;
         days.trackId = "LOYALTY_PADDOCK_WEEK";
         days.canClaim = true;
         days.claimed = {0, 1};
         days.unclaimed = {2, 3, 4, 5, 6};
         LoyaltyTrackController::ShowLoyaltyTrackPopup();
       }},
      {"box-exchanged", CollectWhatHeHas},
      {"unlock-mentor", Unlocking(UnlockPage::Layout::UnlockMentors)},
      {"unlock-clothing", Unlocking(UnlockPage::Layout::UnlockClothing)},
      {"garage", Pressing({"GARAGE"})},
      {"garage-rank", ReadyToRankUp({"GARAGE"})},
      {"garage-tree", HalfwayUp("Ridgeline", "BIKE_TIER_2_HALBREK_150")},
      {"garage-outland", HalfwayUp("Outland", "BIKE_TIER_1_UNBRANDED_125")},
      {"garage-summit", Summit("Outland")},
      {"workshop", Pressing({"GARAGE", "Foot/Upgrade"})},
      {"workshop-statistic", Pressing({"GARAGE", "Foot/Upgrade", "Sheet/Performance/TopSpeed"})},
      {"workshop-rank", Pressing({"GARAGE", "Foot/Upgrade", "Sheet/Tabs/RankTab"})},
      {"workshop-rank-ready", ReadyToRankUp({"GARAGE", "Foot/Upgrade", "Sheet/Tabs/RankTab"})},
      {"workshop-paint", Pressing({"GARAGE", "Foot/Upgrade", "BIKE_TIER_1_KTM_125XC_NIGHTFALL"})},
      {"workshop-perks", Pressing({"GARAGE", "Foot/Upgrade", "BIKE_TIER_1_KTM_125XC_GLACIER", "Perks/More"})},
      {"get-bike", Offering("GET_BIKE")},
      {"get-bike-tier", Offering("GET_BIKE_TIER")},
      {"new-bike", Revealing("BIKE_TIER_3_HALBREK_250", "")},
      {"new-paint", Revealing("BIKE_TIER_3_HALBREK_250", "BIKE_TIER_3_HALBREK_250_GLACIER")},
      {"gear", Pressing({"GEAR"})},
      {"gear-tiger",
       Wearing({"OUTFIT_BENGAL", "HELMET_VIXEN", "GOGGLES_VIPER", "ACCESSORY_FOX_TAIL"}, "Female", "Outfit")},
      {"gear-bones",
       Wearing({"OUTFIT_MARROW", "HELMET_RAM", "GOGGLES_VIOLET", "ACCESSORY_WINGS"}, "Male", "Accessory")},
      {"gear-orbit", Wearing({"OUTFIT_ORBIT", "GOGGLES_GLACIER", "ACCESSORY_ROCKET"}, "Female", "Accessory")},
      {"gear-jacket",
       Wearing({"TOP_CAFE", "HELMET_HERITAGE", "GOGGLES_AVIATOR", "ACCESSORY_SCARF"}, "Male", "Top")},
      {"gear-outfits", Pressing({"GEAR", "Kinds/Outfit"})},
      {"gear-accessories", Pressing({"GEAR", "Kinds/Accessory"})},
      {"gear-skin-tone", Pressing({"GEAR", "SkinTone/Face"})},
      {"victory-animations", Pressing({"GEAR", "Victory/Face"})},
      {"trail-effects", ChooseATrail},
      {"mentors", Learning("", 0)},
      {"mentor-stranger", Learning("MENTOR_GRELDA", 0)},
      {"mentor-first", Learning("MENTOR_KELUNE", 1)},
      {"mentor-half", Learning("MENTOR_MIRSOL", 4)},
      {"mentor-last", Learning("MENTOR_ODRIM", 8)},
      {"mentor-summary",
       [](Player& player) {
         // With no name Learning stops at the profile, where the summary can be pressed.
         Learning("", 0)(player);
         player.Press("Mentors/Scroll/Content/Power");
       }},
      {"shop-top", Pressing({"SHOP"})},
      {"shop-tokens", Pressing({"SHOP", "Tabs/TokenStore"})},
      {"shop-deals", ShoppingFor(MenuRedirect::ShopFocusType::DailyDeals)},
      {"shop-deals-tokens", ShopForTokens},
      {"purchase-mentor", BuyAMentorsTokens},
      {"shop-fuel", ShoppingFor(MenuRedirect::ShopFocusType::Fuel)},
      {"shop-gold", ShoppingFor(MenuRedirect::ShopFocusType::Gold)},
      {"shop-paint", ShoppingFor(MenuRedirect::ShopFocusType::BikeSkin)},
      {"special-offer", ReadASpecialOffer},
      {"fuel", RaceOnAnEmptyTank},
      {"fuel-low", TouchTheGaugeOfALowTank},
      {"purchase", Buying("bundle.shop.box.epic")},
      {"purchase-tokens", BuyADeal},
      {"purchase-trail", BuyingFrom("TRAILS")},
      {"purchase-victory", BuyingFrom("VICTORIES")},
      {"purchase-money", Buying("bundle.gold.bag")},
  };
}

}  // namespace journeys
