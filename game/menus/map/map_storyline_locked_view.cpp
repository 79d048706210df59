#include "game/menus/map/map_storyline_locked_view.h"

#include "engine/render/pictures/texture.h"

namespace game {

COMPONENT(MapStorylineLockedView);

MapStorylineLockedView::~MapStorylineLockedView() { AndroidBackListener::RemoveListener(this); }

void MapStorylineLockedView::OnCreated() {
  if (content) content->SetActive(false);
}

void MapStorylineLockedView::Show(const std::string& title, const std::string& picture,
                                  const std::string& comment, Color color, std::function<void()> closed) {
  closed_ = std::move(closed);
  AndroidBackListener::AddListener(this);
  if (titleLabel) titleLabel->text = title;
  if (commentLabel) commentLabel->text = comment;
  if (characterImage) characterImage->Show(Texture::Load(picture));
  SetColors(color);
  if (content) content->SetActive(true);
}

void MapStorylineLockedView::SetColors(Color color) {
  for (const Ref<Graphic>& image : ColorImages)
    if (image) image->color = color;
  for (const Ref<Text>& text : ColorTexts)
    if (text) text->color = color;
}

void MapStorylineLockedView::Hide() {
  AndroidBackListener::RemoveListener(this);
  if (content) content->SetActive(false);
  if (auto closed = std::exchange(closed_, {})) closed();
}

}  // namespace game
