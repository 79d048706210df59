/*
 * Keeps a page's visibility in step with its Toggle.
 */
#include "game/widgets/controls/tab_page.h"

namespace game {

COMPONENT(TabPage);

void TabPage::OnStarted() {
  Toggle* tab = object().Find<Toggle>();
  // Only where the group forbids all off and none is chosen yet.
  if (page && tab && tab->group && !tab->group->allowSwitchOff && !tab->group->Chosen())
    tab->SetSilently(true);
}

void TabPage::OnFrame() {
  const Toggle* tab = object().Find<Toggle>();
  if (page && tab) page->SetActive(tab->on);
}

}  // namespace game
