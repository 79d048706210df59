/*
 * Loads a picture by its address and shows a placeholder until it is there. DownloadImage notes
 * the address and sends the request; both callbacks lead to Finish, provided that the address is
 * still the one wanted.
 */
#include "game/widgets/pictures/web_image.h"

#include "engine/render/pictures/texture.h"
#include "game/backend/web/web_image_service.h"
#include "game/telemetry/analytics_hit.h"

namespace game {

COMPONENT(WebImage);

namespace {
constexpr int kNoPicture = 7500;  // as statistics know it
}

void WebImage::OnStarted() {
  // A download that was completed before the start keeps what it shows.
  if (target && !downloadCompleted_) ShowPicture(false);
}

void WebImage::ShowPicture(bool shown) {
  target->SetEnabled(shown);
  if (processing) processing->SetActive(!shown);
  // Follows the completion and not `shown`, so after a failure the placeholder stays with its
  // spinner gone. Finish therefore sets the flag before it calls this.
  if (spinner) spinner->SetActive(!downloadCompleted_);
}

void WebImage::DownloadImage(const std::string& imageUrl) {
  if (!target) return;
  imageUrl_ = imageUrl;
  downloadCompleted_ = false;
  ShowPicture(false);
  // A row of a list may have been given another address meanwhile.
  auto wanted = [self = Ref<WebImage>(this), imageUrl] {
    return self && self->target && self->imageUrl_ == imageUrl;
  };
  WebImageService::DownloadImage(
      imageUrl,
      [this, wanted](WebImageService::Picture picture) {
        if (!wanted()) return;
        if (!picture) AnalyticsHit::Exception("Null texture for " + imageUrl_, kNoPicture, imageUrl_);
        Finish(picture);
      },
      [this, wanted](const std::string&) {
        if (wanted()) Finish(nullptr);
      });
}

void WebImage::Finish(const std::shared_ptr<Texture>& picture) {
  downloadCompleted_ = true;
  ShowPicture(picture != nullptr);
  if (!picture) return;
  target->Show(picture);
  if (!conformToWidth) return;
  Vec2 size = target->rect().Size();
  // Adds only the difference: at 200 wide and 100 high, a picture of 400 by 300 asks for 150, so
  // 50 are added.
  target->rect().size.y += size.x * float(picture->Height()) / float(picture->Width()) - size.y;
}

void ShowWebImage(const Ref<WebImage>& image, const std::string& url) {
  if (!image) return;
  image->object().SetActive(!url.empty());
  if (!url.empty()) image->DownloadImage(url);
}

}  // namespace game
