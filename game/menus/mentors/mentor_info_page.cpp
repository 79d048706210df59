/*
 * Fills a mentor's page: portrait, token progress, a block for each level, links and the trick
 * toggle. Init loads it all for one mentor and scrolls to the next level once the layout is done.
 * When a block reports a purchase, LevelUp refreshes the blocks and the counts without rebuilding
 * them. The new level is handed to Unsent along the way, and Hide calls Send. The level is read
 * from the player data each time, so no copy has to be kept in step.
 */
#include "game/menus/mentors/mentor_info_page.h"

#include <algorithm>

#include "game/backend/data_asset_service.h"
#include "game/backend/player_data_service.h"
#include "game/backend/requests/unsent.h"
#include "game/backend/web/web_view_service.h"
#include "game/data/player/player_data.h"
#include "game/data/shipped/npc_character.h"
#include "game/foundation/scenes/ui_observables.h"
#include "game/foundation/text/localization_helper.h"
#include "game/telemetry/analytics_hit.h"
#include "game/ui/page_manager.h"
#include "game/ui/ui_bank.h"
#include "game/ui/ui_extensions.h"

namespace game {

COMPONENT(MentorInfoPage);

int MentorInfoPage::Level() const {
  const PlayerData* player = PlayerDataService::PlayerData();
  // Missing player data gives the same 0 as a mentor not yet met, which the page shows as locked.
  return player ? player->GetMentorLevel(mentorId_) : 0;
}

void MentorInfoPage::Init(const std::string& id) {
  const MentorData* mentor = MentorData::Find(id);
  // The methods below use the player data without a check, so this one has to come before them. An
  // unknown id leaves the page as it was.
  if (!mentor || !PlayerDataService::PlayerData()) return;
  scrollRect_ = object().FindInChildren<ScrollRect>(true);
  mentorData_ = *mentor;
  mentorId_ = id;
  // SetProfile has to run before SetSocialButtons, which takes the mentor's name from nameText.
  SetProfile();
  SetLevelUp();
  UpdateTokenCounts();
  CreateBoostLevelBlocks();
  SetSocialButtons();
  mentorInfoTrickToggle->Setup(mentorId_, Level());
  task_ScrollWhenLaidOut();
}

void MentorInfoPage::SetProfile() {
  NPCCharacter character = NPCCharacter::FindCharacter(mentorId_);
  mentorImage->picture = character.Sprite(PortraitType::LargeRight);
  nameText->text = character.LocalizedName();
  levelText->text = std::to_string(Level());
  lockImage->SetEnabled(Level() <= 0);
  lockedText->SetEnabled(Level() <= 0);
}

void MentorInfoPage::SetLevelUp() {
  const bool met = Level() != 0;
  levelUpAvailableText->SetEnabled(PlayerDataService::PlayerData()->CanLevelUpMentor(mentorId_, Level()));
  levelUpAvailableText->text = met ? LocalizationHelper::Find("MENTOR_LEVEL_UP_AVAILABLE") : "";
  levelUpAvailableText->color = UIBank::FindColor(met ? "HIGHLIGHT_YELLOW" : "MENTOR_LEVEL_LOCKED");
  mentorImage->color.a = met ? 1 : 0.1f;
  lockedText->text = LocalizationHelper::Find("MENTOR_LEVEL_LOCKED");
  levelHolder->SetActive(met);
}

void MentorInfoPage::UpdateTokenCounts() {
  const int level = Level();
  // With ten levels this holds from level 1 to 9: a mentor not yet met and one at the top have no
  // progress to show. It also keeps the index into levels below within range.
  const bool learning = level > 0 && level < static_cast<int>(mentorData_.levels.size());
  slider->object().Parent()->SetActive(learning);
  tokenCountText->SetEnabled(learning);
  tokenMaximum->SetEnabled(learning);
  if (!learning) return;
  int count = PlayerDataService::PlayerData()->GetMentorTokenCount(mentorId_);
  // The list counts from 0, so the entry at the player's level is the next one: at level 3,
  // levels[3] describes level 4.
  int limit = mentorData_.levels[level].tokenLimit;
  tokenCountText->text = std::to_string(count);
  tokenCountText->color = UIBank::FindColor(count < limit ? "TEXT_WHITE" : "HIGHLIGHT_YELLOW");
  tokenMaximum->text = "/" + std::to_string(limit);
  // Five of twenty tokens fill a quarter. A limit of 0 would divide by zero and counts as full
  // instead.
  slider->Set(limit > 0 ? static_cast<float>(count) / static_cast<float>(limit) : 1);
  SliderExtensions::Ext_ClampNormalizedValue(*slider, 0.15f);
}

void MentorInfoPage::CreateBoostLevelBlocks() {
  boostLevelBlockHolder->object().DestroyChildren();
  boostLevelBlocks_.clear();
  for (const MentorData::MentorLevel& level : mentorData_.levels) {
    Object& copy = Object::Copy(boostLevelBlockTemplate->object(), &boostLevelBlockHolder->object());
    copy.name = "Level" + std::to_string(boostLevelBlocks_.size() + 1);
    copy.SetActive(true);
    auto* block = copy.Find<BoostLevelBlock>();
    boostLevelBlocks_.emplace_back(block);
    // Taken after the block was added, so the first block gets 1, as BoostLevelBlock expects.
    int index = static_cast<int>(boostLevelBlocks_.size());
    block->Init(
        index, level, Level(), [this] { LevelUp(); }, mentorId_);
  }
  // Starts at the top; task_ScrollWhenLaidOut moves on to the next level afterwards.
  scrollRect_->SetVerticalPosition(1);
}

// ---------------------------------------------------------------- scrolling

Routine MentorInfoPage::task_ScrollWhenLaidOut() {
  // The new blocks have to be laid out first, because the scroll position is worked out from their
  // sizes.
  co_await EndOfFrame();
  ScrollToLevelUpPosition();
}

// The level after the player's is in view.
void MentorInfoPage::ScrollToLevelUpPosition() {
  // Without blocks the division below would be by zero.
  if (boostLevelBlocks_.empty()) return;
  scrollRect_->StopMovement();
  float whole = background->Size().y, holder = boostLevelBlockHolder->Size().y;
  if (whole <= 0) return;
  float block = holder / static_cast<float>(boostLevelBlocks_.size());
  // Position 1 is the top and 0 the bottom. With 2000 of content, 1500 of it ten blocks, a block
  // is 150; at level 3 this gives 1 - (0.25 + 0.075 * 4) = 0.45. At level 10 it would be -0.075,
  // which the clamp turns into 0.
  float position = 1 - ((whole - holder) / whole + block / whole * static_cast<float>(Level() + 1));
  if (Level() == 0) position = 1;  // the first one is next
  scrollRect_->SetVerticalPosition(std::clamp(position, 0.0f, 1.0f));
}

// ---------------------------------------------------------------- another level

// A block has charged the player.
void MentorInfoPage::LevelUp() {
  // The player data already holds the new level here, so everything below shows and reports that
  // one.
  UpdateLevelBlocks();
  UIObservables::Refresh();
  mentorInfoTrickToggle->Setup(mentorId_, Level());  // the trick may just have been taught
  animator->SetTrigger("LevelUp");
  AnalyticsHit::MentorLevelUp(mentorId_, Level());
}

void MentorInfoPage::UpdateLevelBlocks() {
  const PlayerData& player = *PlayerDataService::PlayerData();
  // Id and level are captured by value, so the request carries this level and needs nothing from
  // the page when it runs.
  Unsent::Keep("level of " + mentorId_, [id = mentorId_, level = Level()] {
    PlayerDataService::UpgradeMentor(*NetworkClient::Instance(), id, level);
  });
  for (const Ref<BoostLevelBlock>& block : boostLevelBlocks_) {
    // Every block is updated, since a purchase changes two: the bought one becomes unlocked and
    // the one after it can be bought.
    block->SetStateFromLevel(Level());
    if (block->IsCurrentLevel())
      ScrollRectExtension::Ext_AdjustVerticalNormalizedPosition(*scrollRect_, -0.093f);
  }
  levelText->text = std::to_string(Level());
  levelUpAvailableText->SetEnabled(player.CanLevelUpMentor(mentorId_, Level()));
  UpdateTokenCounts();
}

void MentorInfoPage::Hide() {
  Page::Hide();
  Unsent::Send();
}

void MentorInfoPage::OnClick_Close() {
  PageManager::CloseOverlay();
  AnalyticsHit::BrandImpression(static_cast<int>(DataAssetService::MentorData().mentors.size()));
}

// ---------------------------------------------------------------- links

void MentorInfoPage::SetSocialButtons() {
  followText->text = LocalizationHelper::Format("MENTOR_FOLLOW_SOCIAL", {nameText->text});
  const MentorData::SocialLinks& links = mentorData_.socialLinks;
  // Returns a reference into mentorData_, so no address is copied. Youtube leaves the switch and
  // shares the final return, which gives every path a result.
  auto link = [&links](SocialMedia type) -> const std::string& {
    switch (type) {
      case SocialMedia::Twitter:
        return links.twitter;
      case SocialMedia::Facebook:
        return links.facebook;
      case SocialMedia::Instagram:
        return links.instagram;
      case SocialMedia::Youtube:
        break;
    }
    return links.youtube;
  };
  bool any = false;
  for (const SocialButton& button : socialButtons) {
    // A link shows only if the mentor has been met and the address is not empty.
    bool shown = Level() != 0 && !link(button.type).empty();
    button.button->object().SetActive(shown);
    any |= shown;
  }
  // The invitation to follow makes no sense without a button, so it goes when none is shown.
  followText->SetEnabled(any);
}

void MentorInfoPage::OpenUrl(const std::string& url, const char* media) const {
  // For a page in several languages `url` is the key of a text, the address in each.
  WebViewService::OpenWebView(LocalizationHelper::Find(url, true));
  AnalyticsHit::MentorSocialMediaLink(mentorId_, media);
}

void MentorInfoPage::OnClick_OpenLink_Facebook() { OpenUrl(mentorData_.socialLinks.facebook, "facebook"); }
void MentorInfoPage::OnClick_Openlink_Instagram() { OpenUrl(mentorData_.socialLinks.instagram, "instagram"); }
void MentorInfoPage::OnClick_Openlink_Twitter() { OpenUrl(mentorData_.socialLinks.twitter, "twitter"); }
void MentorInfoPage::OnClick_Openlink_Youtube() { OpenUrl(mentorData_.socialLinks.youtube, "youtube"); }

}  // namespace game
