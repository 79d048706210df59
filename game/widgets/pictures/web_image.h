#pragma once

#include <string>

#include "engine/ui/image.h"

namespace game {

// A picture that the server's data names by its address. A placeholder stands there until it has come, and
// for good when it doesn't.
class WebImage : public engine::Component {
 public:
  FIELDS(WebImage, target, processing, spinner, conformToWidth)
  Ref<RawImage> target;
  Ref<Object> processing;
  Ref<Object> spinner;          // the part of the placeholder that stops when there is no more hope
  bool conformToWidth = false;  // it becomes as high as the picture's shape asks

  void DownloadImage(const std::string& imageUrl);
  bool DownloadCompleted() const { return downloadCompleted_; }  // with or without a picture

  void OnStarted() override;

 private:
  void ShowPicture(bool shown);
  void Finish(const std::shared_ptr<engine::Texture>& picture);

  std::string imageUrl_;
  bool downloadCompleted_ = false;
};

// Downloads the picture, or hides its place when there is no address.
void ShowWebImage(const Ref<WebImage>& image, const std::string& url);

}  // namespace game
