/*
 * Handles the folding and the choosing that the small widgets beside the rider share. A tapped
 * item goes through Choose, which moves the highlight and leaves the effect to the derived
 * widget's OnItemSelected. The open state, the close-off area, the animator and the back key
 * listener have to change together.
 */
#include "game/garage/wardrobe/identity_widget.h"

#include "game/garage/wardrobe/gear_page.h"

namespace game {

COMPONENT(IdentityWidgetItem);
COMPONENT(IdentityWidgetHighlightListener);

void IdentityWidgetItem::SetHighlighted(bool highlighted) {
  if (selection) selection->SetEnabled(highlighted);
  if (button) button->interactable = !highlighted;
}

void IdentityWidgetItem::OnClick() {
  if (widget_) widget_->Choose(*this);
}

void IdentityWidgetBase::OnCreated() {
  if (interactHighlight) interactHighlight->SetEnabled(false);
  SetOpen(false);
}

void IdentityWidgetBase::SetOpen(bool open) {
  open_ = open;
  if (!closeOffArea) return;
  closeOffArea->interactable = open;
  if (auto* image = closeOffArea->object().Find<Image>()) image->SetEnabled(open);
}

void IdentityWidgetBase::SetHighlighted(bool highlighted) {
  if (interactHighlight) interactHighlight->SetEnabled(highlighted && !open_);
}

// With null as the chosen item, no item is highlighted.
void IdentityWidgetBase::UpdateItems(const IdentityWidgetItem* chosen) {
  for (const Ref<IdentityWidgetItem>& item : widgets_)
    if (item) item->SetHighlighted(item == chosen);
}

// The widget stays open, so the player can try several choices in a row.
void IdentityWidgetBase::Choose(IdentityWidgetItem& item) {
  UpdateItems(&item);
  OnItemSelected(item);
}

void IdentityWidgetBase::OnClick_Open() {
  // The same button folds an open widget.
  if (open_) return OnClick_Close();
  SetOpen(true);
  SetHighlighted(false);
  object().SetAsLastSibling();  // its neighbours lie behind the close-off area too
  if (animator) animator->SetTrigger("Toggle");
  AndroidBackListener::AddListener(this);
}

void IdentityWidgetBase::OnClick_Close() {
  // Back key and close-off area both lead here. Since one trigger serves both directions, a second
  // call without this test would unfold the widget again.
  if (!open_) return;
  SetOpen(false);
  if (animator) animator->SetTrigger("Toggle");
  AndroidBackListener::RemoveListener(this);
}

// An open widget goes with its page, and is folded when that comes back.
void IdentityWidgetBase::OnDisabled() {
  if (!open_) return;
  SetOpen(false);
  if (animator) animator->Rebind();
  AndroidBackListener::RemoveListener(this);
}

}  // namespace game
