/*
 * Builds the content of one shop tab and scrolls it to a requested block. The first focus starts
 * the building, which waits for the shop data and goes on even if focus is lost; later ones only
 * check for a redirect. `initialized_` and `focused_` together decide what is visible, and
 * scrolling waits for the first of them.
 */
#include "game/garage/shop/shop_tab_view.h"

#include <algorithm>

#include "engine/core/time.h"
#include "game/data/data_constants.h"
#include "game/foundation/flags.h"
#include "game/services/purchases_service.h"
#include "game/ui/ui_extensions.h"

namespace game {

COMPONENT(ShopBusyIndicator);
COMPONENT(ShopTabViewNormal);
COMPONENT(ShopTabViewTokenStore);

// Unscaled time keeps the gear turning while game time stands still.
void ShopBusyIndicator::OnFrame() {
  if (canvasGroup->alpha > 0) gearImage->object().Rotate({0, 0, -ANGULAR_SPEED * Time::unscaledDelta});
}

void ShopTabViewBase::OnFocusGained() {
  focused_ = true;
  if (TabId() == std::string_view(SHOP_TAB_TOKEN_STORE)) PurchasesService::LookAtNewOffers();
  canvasGroup->SetVisible(initialized_);
  if (initialized_) return CheckRedirect();
  if (populating_.Done()) populating_ = task_PopulateShopTab();
}

void ShopTabViewBase::OnFocusLost() {
  focused_ = false;
  canvasGroup->SetVisible(false);
  shopBusyContent->SetVisible(false);
}

// Returns copies, hidden blocks included; the populating routine sorts those out itself.
std::vector<PurchasesBlock> ShopTabViewBase::FindBlocksByTab(std::string_view tabId) {
  std::vector<PurchasesBlock> blocks;
  if (const PurchasesData* shop = PurchasesService::PurchasesData())
    std::ranges::copy_if(shop->blocks, std::back_inserter(blocks),
                         [tabId](const PurchasesBlock& block) { return block.tab == tabId; });
  return blocks;
}

// An empty id finds nothing, and blocks already destroyed are skipped.
UIShopBlock* ShopTabViewBase::FindBlock(std::string_view blockId) const {
  for (const Ref<UIShopBlock>& block : shopBlocks_)
    if (block && !blockId.empty() && block->BlockId() == blockId) return block.Get();
  return nullptr;
}

void ShopTabViewBase::CreateBlock(const PurchasesBlock& block) {
  Object& object = Object::Instantiate("shop/block", blockContainer.Get());
  object.name = block.id;
  shopBlocks_.emplace_back(*object.Find<UIShopBlock>())->Initialize(block);
}

void ShopTabViewBase::ClearExistingBlocks() {
  blockContainer->DestroyChildren();
  shopBlocks_.clear();
}

// Both need focus, so a tab that finishes in the background doesn't appear over another.
void ShopTabViewBase::SetBusyIndicator(bool busy) {
  shopBusyContent->SetVisible(busy && focused_);
  canvasGroup->SetVisible(initialized_ && focused_);
}

Routine ShopTabViewBase::task_PopulateShopTab() {
  ClearExistingBlocks();
  SetBusyIndicator(true);
  auto known = [] { return PurchasesService::ShopQueried() && PurchasesService::PurchasesData(); };
  co_await Until(known);

  std::vector<PurchasesBlock> blocks = FindBlocksByTab(TabId());
  std::erase_if(blocks, [](const PurchasesBlock& block) { return block.hidden; });
  // The lesson on the shop begins with the day's presents.
  if (Flags::IsFlagEnabled(Flags::FTUEShopTutorialActive))
    std::ranges::stable_partition(
        blocks, [](const PurchasesBlock& block) { return block.id == FTUE_DAILY_DEALS_BLOCK_ID; });
  for (const PurchasesBlock& block : blocks) {
    CreateBlock(block);
    // One block per frame spreads the cost of building them.
    co_await NextFrame();
  }
  if (empty) empty->SetActive(blocks.empty());
  scrollRect->SetVerticalPosition(1);
  Flags::SetLocalFlag(Flags::NewSpecialOfferAvailable, false);
  // Set before SetBusyIndicator, which reads it to show the content.
  initialized_ = true;
  SetBusyIndicator(false);
  CheckRedirect();
}

// Redirects without "CHAIN_STORE" are left alone.
void ShopTabViewBase::CheckRedirect() {
  const auto& redirect = MenuRedirect::ActiveRedirect();
  if (redirect && redirect->shopFocus != MenuRedirect::ShopFocusType::Undefined &&
      redirect->extraParam == "CHAIN_STORE")
    SetFocus(redirect->shopFocus);
}

void ShopTabViewBase::SetFocus(MenuRedirect::ShopFocusType focus) {
  scrolling_.Stop();
  scrolling_ = task_ScrollToRedirectPosition(focus);
}

Routine ShopTabViewBase::task_ScrollToRedirectPosition(MenuRedirect::ShopFocusType focus) {
  auto built = [this] { return initialized_; };
  co_await Until(built);
  // Gives the new blocks the rest of the frame to be laid out before their position is used.
  co_await EndOfFrame();
  if (const UIShopBlock* block = FindBlock(MenuRedirect::GetShopBlockIdByFocusType(focus)))
    ScrollRectExtension::Ext_FocusToChild(*scrollRect, UiRect::Of(block->object()));
  else
    scrollRect->SetVerticalPosition(1);
  // Cleared last, also when the block wasn't found, or the next focus would scroll again.
  MenuRedirect::ClearRedirection();
}

}  // namespace game
