/*
 * Declares widgets that show a track by its id, as a picture, a name or both. Three of them share
 * ITrackWidget, so a caller can fill them without knowing which one it holds; TrackImageWidget
 * offers the same call outside that interface.
 */
#pragma once

#include <string>

#include "engine/ui/image.h"
#include "engine/ui/text.h"

namespace game {

struct LevelData;

// Something that shows a track.
class ITrackWidget {
 public:
  virtual void SetContent(const std::string& trackId) = 0;

 protected:
  // Protected, so that outside code can't delete a widget through this interface.
  virtual ~ITrackWidget() = default;
};

// The track's picture, small.
class TrackImageWidget : public engine::Component {
 public:
  FIELDS(TrackImageWidget, image)
  Ref<Image> image;
  // Null leaves the widget as it is.
  void SetContent(const LevelData* level);
  void SetContent(const std::string& levelId);
};

// The same large, or with round corners.
class TrackUIImageWidget : public engine::Component, public ITrackWidget {
 public:
  FIELDS(TrackUIImageWidget, image)
  Ref<RawImage> image;
  void SetContent(const LevelData* level);
  void SetContent(const std::string& levelId) override;
};

class TrackNameWidget : public engine::Component, public ITrackWidget {
 public:
  FIELDS(TrackNameWidget, trackNameText)
  Ref<Text> trackNameText;
  void SetContent(const std::string& trackId) override;
};

class TrackNameAndImageWidget : public engine::Component, public ITrackWidget {
 public:
  // Parts that aren't set are skipped, so a layout may do with one of them.
  FIELDS(TrackNameAndImageWidget, trackImageWidget, trackUIImageWidget, trackNameWidget)
  Ref<TrackImageWidget> trackImageWidget;
  Ref<TrackUIImageWidget> trackUIImageWidget;
  Ref<TrackNameWidget> trackNameWidget;

  void SetContent(const std::string& trackId) override;
  // Changes the picture and leaves the name alone.
  void SetTrackImage(const std::string& trackId);
  void SetTrackName(const std::string& trackId);
};

}  // namespace game
