/*
 * Keeps rendered pictures under page ids and puts one of them on the image. Show() reuses the
 * picture of its page, or claims an entry and has Capture() render the cameras into it. Dispose()
 * gives the entry back by clearing its id.
 */
#include "game/ui/covers/screen_grab_bg.h"

#include "engine/input/screen.h"

namespace game {

COMPONENT(ScreenGrabBg);

void ScreenGrabBg::OnCreated() {
  Only::OnCreated();
  cache_.resize(DEFAULT_CACHE_SIZE);
  if (image) image->SetEnabled(false);
}

// An empty id would match a free entry, so callers turn empty ids away first.
ScreenGrabBg::GrabTarget* ScreenGrabBg::Find(std::string_view pageId) {
  for (size_t i = cache_.size(); i-- > 0;)
    if (cache_[i].pageId == pageId) return &cache_[i];
  return nullptr;
}

void ScreenGrabBg::Show(std::string_view pageId) {
  if (!instance_ || !instance_->image || pageId.empty()) return;
  GrabTarget* grab = instance_->Find(pageId);
  if (!grab) {
    for (GrabTarget& target : instance_->cache_)
      if (!grab && target.pageId.empty()) grab = &target;
    // With three pages open a fourth makes the cache grow. Growth can move the entries, so a
    // pointer from Find() mustn't be kept beyond it.
    if (!grab) grab = &instance_->cache_.emplace_back();
    grab->pageId = pageId;
    instance_->Capture(*grab);
  }
  instance_->image->Show(grab->renderTexture);
  instance_->image->SetEnabled(true);
}

void ScreenGrabBg::Capture(GrabTarget& grab) {
  // The window may have changed its size since the last picture.
  if (!grab.renderTexture || grab.renderTexture->Width() != Screen::Width() ||
      grab.renderTexture->Height() != Screen::Height())
    grab.renderTexture = RenderTexture::Make(Screen::Width(), Screen::Height());
  for (const Ref<Camera>& camera : captureCameras) {
    if (!camera || !camera->IsActive()) continue;
    // Each camera gets its former target back, or it would go on drawing into the picture.
    std::shared_ptr<RenderTexture> before = camera->target;
    camera->target = grab.renderTexture;
    camera->Render();
    camera->target = before;
  }
}

void ScreenGrabBg::Hide() {
  if (instance_ && instance_->image) instance_->image->SetEnabled(false);
}

void ScreenGrabBg::Dispose(std::string_view pageId) {
  if (!instance_ || pageId.empty()) return;
  GrabTarget* grab = instance_->Find(pageId);
  if (!grab) return;
  // The texture stays with the freed entry, so the next page needs no new one if the window has
  // kept its size.
  grab->pageId.clear();
  Hide();
}

}  // namespace game
