#pragma once

#include <string>
#include <vector>

#include "engine/render/camera.h"
#include "engine/render/renderer.h"
#include "game/ui/text3d/font_asset_3d.h"

namespace game {

class TextMeshProFallback;

// A short caption of thick letters in the 3D scene, or on a canvas (ui/text3d), drawn for one camera as one
// mesh. It lies on its back: the writing runs towards -x, its top points to -z and its face looks along y.
// Alphabets that have no meshes are written flat in the same box.
class TextObject3D : public engine::Renderer {
 public:
  enum class HorizontalAlign { Center, Left, Right };
  enum class VerticalAlign { Center, Top, Bottom };
  enum class CameraLayer { MainCamera, UI };  // in the scene: the tag "MainCamera" or "UICamera"
  struct Glyph {
    engine::Vec3 localPosition, localScale;
    const FontAsset3D::CharItem* letter = nullptr;
  };
  FIELDS(TextObject3D, text, letterSpacing, disableOutline, castShadows, horizontalAlign, verticalAlign,
         boxWidth, boxHeight, primaryMaterial, secondaryMaterial, color, cameraLayer, customCameras,
         bigScaleModifier)
  static constexpr float SPACE_WIDTH = 0.3f;

  std::string text;  // change it with SetText
  float letterSpacing = -0.1f;
  bool disableOutline = false, castShadows = false;
  HorizontalAlign horizontalAlign = HorizontalAlign::Center;
  VerticalAlign verticalAlign = VerticalAlign::Center;
  float boxWidth = 0, boxHeight = 0;  // it shrinks to fit; 0: no limit
  engine::Asset<engine::Material> primaryMaterial,
      secondaryMaterial;  // face and outline, from the next layout on
  engine::Color color;    // tints the face
  CameraLayer cameraLayer = CameraLayer::UI;
  std::vector<Ref<Camera>> customCameras;  // these draw it too
  float bigScaleModifier = 1.1f;

  const std::string& Text() const { return text; }  // in lower case, unless it is written flat
  void SetText(std::string newText);
  void Hide() { ToggleRenderers(false); }
  void Show() { ToggleRenderers(true); }
  void ToggleRenderers(bool shown) { renderText_ = shown; }
  void ScaleBig() { object().SetLocalScale({bigScaleModifier, bigScaleModifier, bigScaleModifier}); }
  void ScaleNormal() { object().SetLocalScale({1, 1, 1}); }
  // A text style of the theme that writes everything flat; "": the meshes do.
  void SetMeshFontOverride(std::string style) { flatStyle_ = std::move(style); }
  void Initialize();

  const std::vector<Glyph>& Glyphs() const { return glyphs_; }
  float Scale() const { return scale_; }               // that made it fit
  bool IsShownTo(const engine::Camera& camera) const;  // in meshes or flat

  void OnStarted() override;
  void OnLateFrame() override;
  const std::shared_ptr<engine::Mesh>& SharedMesh() const override { return mesh_; }
  bool IsSeenBy(const engine::Camera& camera) const override { return !glyphs_.empty() && IsShownTo(camera); }

 private:
  void GenerateText();
  bool LacksLetters(std::string_view lowerCase) const;
  void PlaceGlyphs();
  void JoinGlyphs();
  void WriteFlat();

  std::shared_ptr<const FontAsset3D> font_;
  std::vector<Glyph> glyphs_;
  std::shared_ptr<engine::Mesh> mesh_ = std::make_shared<engine::Mesh>();
  Ref<TextMeshProFallback> fallback_;
  std::string flatStyle_, written_;
  engine::Asset<engine::Material> writtenIn_[2];
  float scale_ = 1;
  float opacity_ = 1;  // what the canvas groups above leave of it
  bool renderText_ = true, initialized_ = false;
};
ENUM_NAMES(TextObject3D::HorizontalAlign, Center, Left, Right)
ENUM_NAMES(TextObject3D::VerticalAlign, Center, Top, Bottom)
ENUM_NAMES(TextObject3D::CameraLayer, MainCamera, UI)

// The flat words of a TextObject3D, on a child of it.
class TextMeshProFallback : public engine::Renderer {
 public:
  FIELDS(TextMeshProFallback)
  static TextMeshProFallback& CreateObject(TextObject3D& root);
  // In the root's box and alignment, with capitals as high as `font` has them, or lower.
  void SetContent(const std::string& text, const std::string& style, const FontAsset3D& font,
                  engine::Color color);

  const std::shared_ptr<engine::Mesh>& SharedMesh() const override { return mesh_; }
  bool IsSeenBy(const engine::Camera& camera) const override { return root_ && root_->IsShownTo(camera); }

 private:
  Ref<TextObject3D> root_;
  std::shared_ptr<engine::Mesh> mesh_ = std::make_shared<engine::Mesh>();
};

}  // namespace game
