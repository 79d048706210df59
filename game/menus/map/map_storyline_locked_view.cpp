/*
 * Fills a card with a title, a character's picture and a comment, all given by the caller, and
 * shows it once they are set.
 */
#include "game/menus/map/map_storyline_locked_view.h"

#include "engine/render/pictures/texture.h"

namespace game {

COMPONENT(MapStorylineLockedView);

void MapStorylineLockedView::Show(const std::string& title, const std::string& picture,
                                  const std::string& comment, Color color, std::function<void()> closed) {
  Open(color, std::move(closed));
  titleLabel->text = title;
  commentLabel->text = comment;
  characterImage->Show(Texture::Load(picture));
  content->SetActive(true);
}

}  // namespace game
