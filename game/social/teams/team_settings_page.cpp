/*
 * Runs one form for both founding a team and changing the current one. Initialize, reached through
 * PreparePage, looks at whether TeamsService holds a team and picks from that the texts, the
 * prefilled inputs and the action stored for the button. A press passes the length check into that
 * action: Create hands the input to TeamsPage and leaves the form open, while Save sends it to the
 * service and closes. Both take the icon from ChosenIcon, which reads the selectors that
 * FillSelectors has filled.
 */
#include "game/social/teams/team_settings_page.h"

#include "engine/text/unicode.h"
#include "game/audio/ui_sounds.h"
#include "game/data/data_constants.h"
#include "game/data/shipped/data_manager.h"
#include "game/foundation/scenes/ui_observables.h"
#include "game/foundation/text/localization_helper.h"
#include "game/services/teams_service.h"
#include "game/social/teams/teams_page.h"
#include "game/ui/pages_stack.h"
#include "game/ui/popups/tooltip.h"

namespace game {

COMPONENT(TeamSettingsPage);

void TeamSettingsPage::OnStart() {
  nameInput->characterLimit = TEAM_NAME_MAX_CHARACTERS;
  descriptionInput->characterLimit = TEAM_DESCRIPTION_MAX_CHARACTERS;
}

void TeamSettingsPage::Initialize() {
  const TeamContent* team = TeamsService::CurrentTeam();
  titleText->text = LocalizationHelper::Find(team ? "TEAM_COOP_SETTINGS_TITLE" : "TEAM_COOP_CREATE_TITLE");
  buttonText->text = LocalizationHelper::Find(team ? "TEAM_COOP_SAVE" : "TEAM_COOP_CREATE");
  nameInput->Set(team ? team->name : "", false);
  descriptionInput->Set(team ? team->description : "", false);
  // The second lambda is wrapped in std::function because two lambdas have different types and the
  // conditional needs a common one.
  onButtonClickCallback_ = team ? [this] { Save(); } : std::function([this] { Create(); });
  FillSelectors();
}

// What was chosen and not saved is still there the next time, unless the team has another icon by then.
void TeamSettingsPage::FillSelectors() {
  const TeamIcon icon = TeamsService::CurrentTeamIcon() ? *TeamsService::CurrentTeamIcon() : TeamIcon{};
  // On the first opening filledFor_ is empty, so the selectors are always filled once. Without a
  // team the default icon is compared with itself later on, which keeps the choices.
  if (filledFor_ && filledFor_->id == icon.id && filledFor_->backgroundColor.key == icon.backgroundColor.key)
    return;
  filledFor_ = icon;
  iconSelector->SetContent_TeamIcons();
  auto preview = [this] {
    if (const ProfileItemBase* color = backgroundColorSelector->SelectedItem())
      iconSelector->SetBackgroundColors(color->ColorData().Color());
  };
  backgroundColorSelector->SetContent_Colors(DataManager::TeamProfileDatabase().backgroundColors,
                                             icon.backgroundColor.key, preview);
}

TeamIcon TeamSettingsPage::ChosenIcon() const {
  // A selector with nothing selected leaves its half of the icon as it was when the choices were
  // made.
  TeamIcon icon = filledFor_.value_or(TeamIcon{});
  if (const ProfileItemBase* symbol = iconSelector->SelectedItem()) icon.id = symbol->Id();
  if (const ProfileItemBase* color = backgroundColorSelector->SelectedItem())
    icon.backgroundColor = color->ColorData();
  return icon;
}

void TeamSettingsPage::OnClick_CreateSaveButton() {
  // Counts text elements, not bytes: "éa" takes three bytes in UTF-8 but has two elements, so it
  // is refused.
  if (engine::TextElements(nameInput->text).size() >= MIN_CHARACTER_LENGTH) return onButtonClickCallback_();
  UISounds::Play(AudioEnum::Exclamation);
  TooltipManager::Show("", LocalizationHelper::Find("TEAM_COOP_MIN_CHARACTERS"));
}

// The form stays open until the team is there: its name may be taken.
void TeamSettingsPage::Create() {
  PagesStack::Find<TeamsPage>("TEAMS")->CreateTeam(nameInput->text, descriptionInput->text, ChosenIcon());
}

void TeamSettingsPage::Save() {
  const TeamContent* team = TeamsService::CurrentTeam();
  // The player may have lost the team while the form was open. Then there is nothing to save to,
  // and the lines below would read a null team.
  if (!team) return OnClick_Close();
  auto textOr = [](const std::string& text, const std::string& current) {
    // An empty input stands for the current text, so clearing the description keeps the old one.
    return text.empty() ? current : text;
  };
  TeamsService::SendSetTeamProfile(textOr(nameInput->text, team->name),
                                   textOr(descriptionInput->text, team->description), ChosenIcon());
  UIObservables::Refresh();
  OnClick_Close();
}

}  // namespace game
