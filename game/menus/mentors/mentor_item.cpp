/*
 * Fills a mentor's entry in the list from the mentor data and the player's record, and opens the
 * mentor's page when touched. Init keeps the id that the touch later passes on, so it has to run
 * first.
 */
#include "game/menus/mentors/mentor_item.h"

#include "game/backend/player_data_service.h"
#include "game/data/player/player_data.h"
#include "game/data/shipped/npc_character.h"
#include "game/menus/mentors/mentor_info_page.h"
#include "game/telemetry/analytics_hit.h"
#include "game/ui/pages_stack.h"
#include "game/ui/ui_extensions.h"

namespace game {

COMPONENT(MentorItem);

void MentorItem::Init(const std::string& id, bool isLocked) {
  mentorId_ = id;
  NPCCharacter character = NPCCharacter::FindCharacter(id);
  mentorImage->sprite = character.Sprite(PortraitType::Token);
  const MentorData* mentor = MentorData::Find(id);
  const PlayerData* player = PlayerDataService::PlayerData();
  // By now the portrait is set and the id kept, so a locked entry still opens the right page. Its
  // template's other fields stay untouched.
  if (isLocked || !mentor || !player) return;

  const int level = player->GetMentorLevel(id);
  // levels[level] describes the next level. With 5 levels the row shows for 1 to 4; at 5 the index
  // would run past the end.
  const bool learning = level > 0 && level < static_cast<int>(mentor->levels.size());
  tokenCountText->SetEnabled(learning);
  slider->object().Parent()->SetActive(learning);
  if (learning) {
    int tokens = player->GetMentorTokenCount(id), limit = mentor->levels[level].tokenLimit;
    tokenCountText->text = std::to_string(tokens) + "/" + std::to_string(limit);
    // 6 tokens of 20 give 0.3. A limit of 0 fills the bar instead of dividing by zero.
    slider->Set(limit > 0 ? static_cast<float>(tokens) / static_cast<float>(limit) : 1);
    SliderExtensions::Ext_ClampNormalizedValue(*slider, 0.15f);
  }
  nameText->text = character.LocalizedName();
  levelUp->SetActive(player->CanLevelUpMentor(id, level));
  levelText->text = std::to_string(level);
}

void MentorItem::OnClick_OpenMentorInfo() {
  auto* page = PagesStack::Find<MentorInfoPage>("OVERLAY_MENTOR_INFO");
  if (!page) return;
  page->Show();
  page->Init(mentorId_);
  PlayerDataService::SendGameFlagEvent(Flags::GameEvents::EVENT_NEW_MENTOR_VIEWED);
  AnalyticsHit::BrandImpression(1);
}

}  // namespace game
