/*
 * Fills the map badges of the main story and of the storyline from the player's progress. Both
 * SetContent methods settle the state first, then write the words, switch the pictures to match
 * and end in Initialize_Shared. CreateDots starts a routine that moves the badge over a dot once
 * the frame is done. The marker and the touch work on the same local flag: SetAttentionMarker
 * reads it, and ForgetNews clears it.
 */
#include "game/menus/map/map_badge_story.h"

#include "engine/ui/ui.h"
#include "game/backend/player_data_service.h"
#include "game/data/data_constants.h"
#include "game/data/data_context.h"
#include "game/data/player/player_data.h"
#include "game/data/shipped/visual_definitions.h"
#include "game/data/tables.h"
#include "game/foundation/flags.h"
#include "game/foundation/scenes/optional_parts.h"
#include "game/foundation/text/localization_helper.h"
#include "game/menus/map/story_actions.h"
#include "game/ui/ui_bank.h"
#include "game/ui/ui_extensions.h"
#include "game/widgets/markers/simple_ui_states_resolver.h"

namespace game {

COMPONENT(MapBadgeStory);
COMPONENT(MapBadgeStoryline);

using States = SimpleUIStatesResolver;

namespace {

// A touch of the badge takes its marker away for good.
void ForgetNews(std::string_view alert, Flags::Flag flag) {
  // News can stand in two places, as an alert in the player's data and as a local flag, and each
  // is cleared only if it is there. The alert is sent as a copy, since the pointer leads into the
  // player's own data.
  const PlayerData* player = DataContext::Current().player;
  if (const Alert* news = player ? player->GetAlert(alert) : nullptr)
    PlayerDataService::SendClearAlert(Alert(*news));
  if (Flags::IsFlagEnabled(flag)) Flags::SetLocalFlag(flag, false);
}

}  // namespace

// An empty string hides its text. The scene must supply at least two titles, as both are reached
// by index.
void MapBadgeOfActs::ShowWords(const std::string& title, const std::string& state, const std::string& text) {
  WriteOrHide(titles[0], title);
  WriteOrHide(titles[1], state);
  WriteOrHide(description, text);
}

Routine MapBadgeOfActs::task_UpdateBadgePosition(Ref<MapDot> dot) {
  // CreateDots starts this in the middle of its loop, so the wait lets the later dots join the row
  // before anything is measured. The dot may be gone by then, hence the check after it.
  co_await EndOfFrame();
  if (!dot) co_return;
  Ui::Layout(object());
  const Rect there = UiRect::Of(dot->object()).InParent();
  // Sets the dot's centre against half the holder's width: a dot at 150 that is 20 wide, in a
  // holder of 200, gives 150 + 10 - 100 = 60.
  layout->position.x = there.x + there.width / 2 - UiRect::Of(*storyDotHolder).Size().x / 2;
}

void MapBadgeStory::SetContent() {
  const StoryBadgeVisualDefinition* visual =
      StoryBadgeData{"REGULATION_RACE", "REGULATION_RACE"}.VisualDefinition();
  // The three states exclude one another, and complete wins: if both the episode and the whole
  // story are done, reward is false and the tick shows instead of a box.
  const bool complete = States::IsPveStoryComplete(), reward = !complete && States::IsPveEpisodeCompleted();
  const bool race = !complete && !reward;
  allowInput = !complete;
  ShowWords(race && visual ? visual->Title() : "",
            race ? "" : LocalizationHelper::Find(complete ? "EVERYTHING_COMPLETE" : "COLLECT_REWARDS"),
            race && visual ? visual->Description() : "");
  if (visual) icon->sprite = visual->iconSprite;
  Show(icon, race);
  completedCheckmark->color = IconColor();
  Show(completedCheckmark, complete);
  const PlayerData* player = DataContext::Current().player;
  // A missing player, mission or look leaves box null, which hides the picture below.
  const PvERaceMission* mission = reward && player ? player->GetCurrentMission() : nullptr;
  const LootboxVisualDefinition* box = mission ? StoryActions::LootboxLook(*mission) : nullptr;
  if (box) lootboxImage->sprite = box->sprite;
  Show(lootboxImage, box);
  Interactable(allowInput);
  Initialize_Shared();
}

void MapBadgeStory::CreateDots() {
  const PlayerData* player = DataContext::Current().player;
  const std::optional<PvERaceProgress> progress = player ? player->GetPveRaceProgress() : std::nullopt;
  if (!progress || !progress->Act) return;
  const int acts = int(DataContext::Current().tables->pveRaces->acts.size()),
            current = progress->Act->actIndex;
  // Acts count from 0. With five acts and a current index of 2, dots 0 to 2 are made with true, 3
  // and 4 with false, and the badge goes over dot 2.
  for (int i = 0; i < acts; ++i) {
    MapDot& dot = CreateDot(i <= current);
    if (i == current) task_UpdateBadgePosition(dot);
  }
}

void MapBadgeStory::SetAttentionMarker() {
  // A touch clears only the flag, so a waiting reward keeps the marker up until the story moves
  // on.
  const bool reward = States::IsPveEpisodeCompleted() && !States::IsPveStoryComplete();
  ShowMarker(reward || Flags::IsFlagEnabled(Flags::NewStoryContent));
}

void MapBadgeStory::OnClick_Impl() { ForgetNews(ALERT_TYPE_NEW_STORY_CONTENT, Flags::NewStoryContent); }

void MapBadgeStoryline::SetContent() {
  // Both colours start afresh, or a badge that was locked before would stay grey after it opens.
  generalColor_ = frameColor_ = UIBank::FindColor(FALLBACK_COLOR);
  const PlayerData* player = DataContext::Current().player;
  const std::optional<PvERaceProgress> progress = player ? player->GetStorylineProgress() : std::nullopt;
  const bool complete = States::IsAvailableStorylineCompleted();
  const int tier = progress && progress->Act ? progress->Act->minBikeTier : 0;
  // A finished storyline is never locked, whatever bikes the player has. Without progress the tier
  // asked for is 0.
  const bool locked = !complete && player && !player->HasEligibleBikeForMinimumTier(tier);
  ShowWords(LocalizationHelper::Find("GAME_MODE_PVE_STORY_MENU"), "",
            complete ? LocalizationHelper::Find("TO_BE_CONTINUED")
            : locked ? LocalizationHelper::Format("TIER_X_BIKE_REQUIRED", {std::to_string(tier)})
                     : "");
  if (locked) {
    generalColor_ = {0.5f, 0.5f, 0.5f, 1};
    frameColor_ = {0, 0, 0, 1};
  }
  icon->sprite = UIBank::FindSprite(FALLBACK_ICON);
  icon->color = generalColor_;
  frameUnselected->color = frameColor_;
  Show(icon, !locked);
  Show(lockImage, locked);
  Show(lootboxImage, false);
  Show(completedCheckmark, false);
  Interactable(allowInput);
  Initialize_Shared();
}

// This one dot only gives the badge a place to stand over.
void MapBadgeStoryline::CreateDots() { task_UpdateBadgePosition(CreateDot(false)); }

void MapBadgeStoryline::SetAttentionMarker() {
  const bool reward = States::IsStorylineActCompleted() && !States::IsAvailableStorylineCompleted();
  ShowMarker(reward || Flags::IsFlagEnabled(Flags::NewStorylineContent));
}

void MapBadgeStoryline::OnClick_Impl() {
  ForgetNews(ALERT_TYPE_NEW_STORYLINE_CONTENT, Flags::NewStorylineContent);
}

}  // namespace game
