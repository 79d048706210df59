/*
 * Stands between the consent popups and the stored answers. On the way in, the configuration is
 * read from a resource and overlaid with what is stored; on the way out, Accept and Decline store
 * the choices, mark the question as asked and run the matching callback. The two callbacks are
 * static, so there is one pending question at a time and a new one replaces them.
 */
#include "game/social/settings/consent/consent_management_helper.h"

#include "engine/core/json.h"
#include "engine/core/resources.h"
#include "game/backend/web/web_view_service.h"
#include "game/data/data_constants.h"
#include "game/foundation/calls/boot_calls.h"
#include "game/foundation/exceptions.h"
#include "game/foundation/text/localization_helper.h"
#include "game/telemetry/analytics_hit.h"
#include "game/telemetry/consents.h"

namespace game {

namespace {

// Leaves out fixed groups, so neither AcceptAll nor Decline writes a value for them. With one
// fixed and one changeable group, Decline stores a single false.
ConsentChoices ChangeableGroups(bool allowed) {
  ConsentChoices choices;
  for (const ContentDefinition& group : ConsentManagementHelper::ReadBaseConfiguration().contentDefinitions)
    if (!group.id.empty() && group.hasToggle && group.isToggleable) choices[group.id] = allowed;
  return choices;
}

// The localized text of a "LINK_" key is an address that still has to be completed; other keys
// give plain text.
std::string TextOrAddress(const std::string& key) {
  std::string text = LocalizationHelper::Find(key);
  return key.starts_with("LINK_") ? WebViewService::FullAddress(text) : text;
}

// Once: a callback belongs to the one question that it came with.
void RunAndForget(std::function<void()>& callback, std::function<void()>& other) {
  // Both callbacks are emptied before the call. The one that runs may ask a new question, and
  // clearing them afterwards would wipe its callbacks.
  other = nullptr;
  if (std::function<void()> run = std::exchange(callback, nullptr)) run();
}

}  // namespace

ConsentManagementParameters ConsentManagementHelper::ReadBaseConfiguration() {
  ConsentManagementParameters parameters;
  // A resource that can't be read counts as empty text, so it meets the same parse check as a
  // malformed one.
  std::string text = Resources::ReadText(CONSENT_MANAGEMENT_PARAMS).value_or(""), error;
  if (!FromJson(std::string_view(text), parameters, &error))
    throw FailedToLoadException(std::string(CONSENT_MANAGEMENT_PARAMS) + ": " + error);
  return parameters;
}

ConsentManagementParameters ConsentManagementHelper::GetConfiguration() {
  ConsentManagementParameters parameters = ReadBaseConfiguration();
  // A group that has no stored answer yet, such as one newly added to the configuration, keeps the
  // default from the resource.
  for (ContentDefinition& group : parameters.contentDefinitions)
    if (group.hasToggle && Consents::HasKey(group.id)) group.isSelected = Consents::GetBool(group.id);
  return parameters;
}

void ConsentManagementHelper::ShowConsentManagement(ConsentManagement::EntryPoint entry,
                                                    std::function<void()> callbackAccept,
                                                    std::function<void()> callbackDecline) {
  onAcceptAction_ = std::move(callbackAccept);
  onDeclineAction_ = std::move(callbackDecline);
  ConsentManagement::Instance().Initialize(entry, GetConfiguration(), Accept, Decline, TextOrAddress);
}

void ConsentManagementHelper::ReviewAndReload(std::function<void()> callbackDecline) {
  // Runs at the end of Accept, when the new answers are already stored for the reload to find.
  auto reload = [] { Upstairs<BootCalls>().ReloadGame(true); };
  ShowConsentManagement(ConsentManagement::EntryPoint::Preferences, reload, std::move(callbackDecline));
}

// Answers without any popup but takes the same path as a click, so it's stored and counted as
// asked.
void ConsentManagementHelper::AcceptAll() { Accept(ChangeableGroups(true)); }

void ConsentManagementHelper::Accept(const ConsentChoices& choices) {
  // Storing comes first, since the callback may reload the game.
  SaveConsentPreferences(choices);
  Consents::OnConsentAsked();
  RunAndForget(onAcceptAction_, onDeclineAction_);
}

void ConsentManagementHelper::Decline() {
  SaveConsentPreferences(ChangeableGroups(false));
  Consents::OnConsentAsked();
  RunAndForget(onDeclineAction_, onAcceptAction_);
}

// Groups missing from the choices keep their stored value and aren't reported to analytics either.
void ConsentManagementHelper::SaveConsentPreferences(const ConsentChoices& choices) {
  for (const auto& [group, allowed] : choices) Consents::SetBool(group, allowed);
  AnalyticsHit::ConsentSet(choices);
}

}  // namespace game
