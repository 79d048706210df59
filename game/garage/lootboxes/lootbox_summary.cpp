/*
 * Turns the cards of an opened box into rows of prize tiles. Populate has CreateSummaryList reduce
 * the cards to entries, then copies the prototype tile for each entry and has SetContent fill the
 * copy. No list is kept between calls: the tiles in the two rows are the whole result, and a new
 * call replaces them.
 */
#include "game/garage/lootboxes/lootbox_summary.h"

#include "engine/ui/layout.h"
#include "engine/ui/motion.h"

namespace game {

COMPONENT(LootboxSummaryItem);
COMPONENT(LootboxSummary);

using Type = LootboxCardData::Type;

// The image that doesn't suit the card's shape is switched off, and so is the suitable one when
// the card has no picture.
void LootboxSummaryItem::SetContent(const LootboxCardData& card, bool locked, bool isConversion) {
  bool narrow = card.NarrowAspectSummaryIcon();
  for (const Ref<RawImage>& image : {rawImage_Default, rawImage_NarrowAspect})
    if (image) image->object().SetActive((image == rawImage_NarrowAspect) == narrow);
  if (const Ref<RawImage>& image = narrow ? rawImage_NarrowAspect : rawImage_Default) {
    std::shared_ptr<Texture> picture = card.Texture();
    image->object().SetActive(picture != nullptr);
    if (picture) image->Show(picture);
  }
  if (amountLabel) {
    // A bike brings its own text. Other cards show the default reward's amount, so 250 reads
    // "+250".
    amountLabel->text =
        card.type == Type::Bike ? card.AmountText() : "+" + std::to_string(card.rewards.defaultReward.amount);
    amountLabel->color = locked ? Color{0.5f, 0.5f, 0.5f, 1} : card.TextColor();
  }
  if (lockObject) lockObject->SetActive(locked);
  if (conversionLabel) conversionLabel->SetActive(isConversion);
}

std::vector<LootboxSummary::SummaryListEntry> LootboxSummary::CreateSummaryList(
    const std::vector<LootboxCardData>& cards) {
  const PlayerData* player = DataContext::Current().player;
  std::vector<SummaryListEntry> entries, converted;
  for (const LootboxCardData& card : cards) {
    if (!card.rewards.HasConversion()) {
      // Only rank tokens can be locked, and only if their bike is found and the player lacks it.
      // Without player data nothing is locked.
      const BikeData* bike = card.type == Type::BikeRankToken ? BikeData::Find(card.Id()) : nullptr;
      entries.push_back({card, bike && player && !player->IsBikeAvailable(bike)});
      continue;
    }
    const Reward& money = card.rewards.conversionReward;
    // Conversions to the same currency share one entry: 100 and then 200 of it give a single tile
    // of 300. Cards that weren't converted are not merged.
    auto sum = std::ranges::find(converted, money.id,
                                 [](const SummaryListEntry& entry) { return entry.cardData.Id(); });
    if (sum != converted.end()) {
      AddTo(sum->cardData.rewards.defaultReward.amount, money.amount);
    } else {
      converted.push_back(
          {{Type::Currency, LootboxCardData::CardRewards::Create(money.id, money.amount)}, false, true});
    }
  }
  // The money goes behind the real prizes, whatever the order of the cards was.
  entries.insert(entries.end(), converted.begin(), converted.end());
  return entries;
}

void LootboxSummary::Populate(const std::vector<LootboxCardData>& cards) {
  constexpr size_t kTwoRowsFrom = 3;
  constexpr float kOneByOne = 0.07f;  // seconds
  if (!rowTransform1 || !rowTransform2 || !itemPrototype) return;
  itemPrototype->SetActive(false);
  std::vector<SummaryListEntry> entries = CreateSummaryList(cards);
  // A few prizes stand in the middle; many are scrolled through.
  if (summaryScrollRect && summaryScrollRect->content)
    summaryScrollRect->content->object().Find<LayoutElement>()->minimumWidth =
        UiRect::Of(summaryScrollRect->object()).Size().x;
  bool twoRows = entries.size() >= kTwoRowsFrom;
  for (Object* row : {rowTransform1.Get(), rowTransform2.Get()}) row->DestroyChildren();
  rowTransform2->SetActive(twoRows);
  // With an odd number the second row gets one more: 5 entries give 2 and 3, while 2 entries stay
  // in one row.
  size_t inFirstRow = twoRows ? entries.size() / 2 : entries.size();
  for (size_t i = 0; i < entries.size(); ++i) {
    Object& item = Object::Copy(*itemPrototype, (i < inFirstRow ? rowTransform1 : rowTransform2).Get());
    const auto& [card, locked, isConversion] = entries[i];
    item.Find<LootboxSummaryItem>()->SetContent(card, locked, isConversion);
    // Added to the delay that the prototype has: the third tile (i = 2) comes 0.14 seconds later
    // than the first.
    if (auto* arrival = item.Find<Appear>()) arrival->delay += kOneByOne * float(i);
    // Switched on last, when content and delay are set.
    item.SetActive(true);
  }
}

void LootboxSummary::ScrollToBeginning() {
  if (summaryScrollRect) summaryScrollRect->SetHorizontalPosition(0);
}

}  // namespace game
