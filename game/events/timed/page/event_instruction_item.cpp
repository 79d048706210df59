/*
 * Fills one instruction row from its data. The picture, header and content are switched on or off
 * on every call, the texts by whether anything is left after localizing, so a row can be filled
 * again.
 */
#include "game/events/timed/page/event_instruction_item.h"

#include "game/foundation/text/text_util.h"
#include "game/ui/ui_bank.h"

namespace game {

COMPONENT(EventInstructionItem);

void EventInstructionItem::SetContent(const EventUIDefinitionData::InfoPageItemUIData& itemData) {
  iconParent->SetActive(!itemData.imageUrl.empty());
  if (!itemData.imageUrl.empty()) icon->DownloadImage(itemData.imageUrl);
  headerText->text = itemData.LocalizedHeader();
  headerText->object().SetActive(!headerText->text.empty());
  contentText->text =
      TextUtil::ColorAccentTags(itemData.LocalizedContent(), UIBank::FindColor("HIGHLIGHT_YELLOW"));
  contentText->object().SetActive(!contentText->text.empty());
}

}  // namespace game
