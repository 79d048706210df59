/*
 * Shows what an offer holds, as one or two lines of text or as rows copied from a template.
 * SetContent chooses: an offer with prerolled tokens gets a ContentView for each entry, any other
 * its description. Both ways go through ShowLines, which removes the old rows first, so rows_
 * holds just those of the latest content. SetTextColor reaches only rows that exist already, so it
 * belongs after the content.
 */
#include "game/garage/shop/content_text_container.h"

#include "game/data/bikes/bike_data.h"
#include "game/data/shipped/npc_character.h"
#include "game/data/text.h"
#include "game/foundation/scenes/add_row.h"
#include "game/foundation/text/localization_helper.h"

namespace game {

COMPONENT(ContentView);
COMPONENT(ContentTextContainer);

void ContentView::SetData(const std::string& id, int64_t amount, bool isMentor) {
  // An id that belongs to no bike is looked up among the characters, just as a mentor's is.
  const BikeData* bike = isMentor ? nullptr : BikeData::Find(id);
  const std::string name = bike ? bike->LocalizedNickname() : NPCCharacter::FindCharacter(id).LocalizedName();
  const char* tokens = isMentor ? "SHOP_MENTOR_TOKENS" : "SHOP_BIKE_TOKENS";  // the mentor isn't for sale
  textField->text = LocalizationHelper::Format("LABEL_AND_DETAIL", {name, LocalizationHelper::Find(tokens)});
  valueTextField->text = "+" + std::to_string(amount);
  valueTextField->color = isMentor ? mentorHighlightColor : bikeRankHighlightColor;
  mentorGainBadge->object().SetActive(isMentor);
  bikeRankTokenGainBadge->object().SetActive(!isMentor);
  const auto gain = static_cast<float>(amount);
  if (isMentor)
    mentorGainBadge->SetToBeGainedValueDisplay(id, gain);
  else
    bikeRankTokenGainBadge->SetToBeGainedValueDisplay(id, gain);
  // The arrow is for mentors alone; for a bike the first test already hides it.
  levelUpArrow->SetActive(isMentor && LootboxMentorGainBadge::IsReadyToLevelUp(id, gain));
}

void ContentTextContainer::OnCreated() { rowTemplate->SetActive(false); }

void ContentTextContainer::ClearRows() {
  for (const Ref<ContentView>& row : rows_)
    if (row) row->object().DestroyNow();
  rows_.clear();
}

void ContentTextContainer::ShowLines(const std::string& text) {
  ClearRows();
  std::vector<std::string> lines = Split(text, '\n');
  // Counts on Split giving at least one piece, even for the empty text that SetContent passes. Of
  // "a\nb\nc" the first two lines are shown and "c" is left out.
  contentText->text = lines[0];
  contentText2ndRow->text = lines.size() > 1 ? lines[1] : "";
  contentText->object().SetActive(!lines[0].empty());
  contentText2ndRow->object().SetActive(lines.size() > 1);
}

void ContentTextContainer::SetContent(const PurchasesItem& purchasesItem) {
  bool mentors = purchasesItem.HasMentorTokensPreroll();
  if (!mentors && !purchasesItem.HasBikeRankTokensPreroll())
    return ShowLines(purchasesItem.LocalizedPopupDescription());
  ShowLines("");
  const LootboxPurchase& contents = purchasesItem.contents;
  // Where an offer has both kinds of tokens, only the mentors get rows.
  for (const auto& [id, amount] : mentors ? contents.mentors->preroll : contents.bikeRankTokens->preroll) {
    rows_.emplace_back(AddRow<ContentView>(*rowTemplate, object()));
    rows_.back()->SetData(id, amount, mentors);
  }
}

void ContentTextContainer::SetContentReroll(const std::string& description) {
  ShowLines(description);
  // Back to opaque white, since an earlier SetTextColor may have left another colour on the label.
  contentText->color = {1, 1, 1, 1};
}

void ContentTextContainer::SetTextColor(engine::Color color) {
  contentText->color = contentText2ndRow->color = color;
  for (const Ref<ContentView>& row : rows_) row->textField->color = color;
}

}  // namespace game
