#pragma once

#include "engine/core/routine.h"
#include "engine/ui/selectable.h"
#include "engine/ui/text.h"
#include "game/foundation/device/back_key.h"
#include "game/widgets/pictures/track_widgets.h"

namespace game {

struct LevelData;
class ProtoSceneItem;

// Runs the scene "SceneSelector": all levels, each a tap away from a race on it.
class ProtoSceneLoader : public Component, public ActionTarget, public IAndroidBackButtonListener {
 public:
  FIELDS(ProtoSceneLoader, prototype, container)
  ACTIONS(OnClickQuitToMenu)
  Ref<ProtoSceneItem> prototype;  // copied for each level
  Ref<Object> container;

  static void Load(const LevelData& level);
  void PopulateScenes();
  void OnClickQuitToMenu();
  std::string ListenerName() const override { return "ProtoSceneLoader"; }
  void OnBackKeyPressed() override { OnClickQuitToMenu(); }
  void OnStarted() override;

 private:
  Routine task_Initialize();
};

// A level of that list.
class ProtoSceneItem : public Component, public ActionTarget {
 public:
  FIELDS(ProtoSceneItem, levelIdText, levelNameText, trackImageWidget)
  ACTIONS(OnClick)
  Ref<Text> levelIdText, levelNameText;
  Ref<TrackUIImageWidget> trackImageWidget;

  void Initialize(const LevelData& level);
  void OnClick();

 private:
  std::string levelId_;
};

}  // namespace game
