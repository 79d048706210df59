/*
 * Turns a line of text into one joined mesh of modelled letters, or into a flat textured rectangle
 * when there is no font, a flat style is set or a letter is missing. SetText cleans the text and
 * leaves early if nothing has changed; GenerateText then chooses between the two ways. For
 * modelled letters, PlaceGlyphs has to come before JoinGlyphs, which reads the positions it has
 * stored. Both ways share the same rules for shrinking and aligning, so a text keeps to its box
 * either way.
 */
#include "game/ui/text3d/text_object_3d.h"

#include <algorithm>

#include "engine/render/render_quality.h"
#include "engine/text/unicode.h"
#include "engine/ui/canvas.h"
#include "engine/ui/text_picture.h"
#include "game/ui/localize.h"

namespace game {

COMPONENT(TextObject3D);
COMPONENT(TextMeshProFallback);

namespace {

constexpr const char* kFlatStyle = "letters";  // for single words in another alphabet, such as names
constexpr float kFlatPixels = 96;              // size of the font in their texture

// The share of its size that fits into the box.
float Fit(Vec2 size, const TextObject3D& box) {
  // It only shrinks, and a room of 0 sets no limit. A text of 6 by 1 in a box of 4 by 2 gives the
  // smaller of 4/6 and 1, about 0.67.
  auto fit = [](float length, float room) { return room > 0 && length > room ? room / length : 1; };
  return std::min(fit(size.x, box.boxWidth), fit(size.y, box.boxHeight));
}

// Where the baseline of a text of that size begins: x and z.
Vec2 Beginning(Vec2 size, const TextObject3D& box) {
  using Across = TextObject3D::HorizontalAlign;
  using Upright = TextObject3D::VerticalAlign;
  // Text runs towards negative x, so it begins at the larger x. A text 4 wide in a box 10 wide
  // begins at 2 when centred, at 5 on the left, and at -1 on the right, where it ends at -5.
  return {box.horizontalAlign == Across::Center ? size.x / 2
          : box.horizontalAlign == Across::Left ? box.boxWidth / 2
                                                : size.x - box.boxWidth / 2,
          box.verticalAlign == Upright::Center ? size.y / 2
          : box.verticalAlign == Upright::Top  ? size.y - box.boxHeight / 2
                                               : box.boxHeight / 2};
}

// Called in every late frame, so a material is written to only when its value differs.
void SetOpacity(Renderer& renderer, float opacity) {
  for (const Asset<Material>& material : renderer.materials)
    if (material->GetFloat("_Opacity") != opacity) material->Set("_Opacity", opacity);
}

}  // namespace

void TextObject3D::Initialize() {
  font_ = FontAsset3DManager::GetFontAsset(FontAsset3DManager::CurrentLanguage());
  initialized_ = true;
}

void TextObject3D::OnStarted() {
  // SetText may have come before the start and has then built the text already.
  if (initialized_) return;
  Initialize();
  if (!object().Find<LocalizeThis>()) GenerateText();
}

void TextObject3D::SetText(std::string newText) {
  if (!initialized_) Initialize();
  // Both the written pair of backslash and n and real line breaks are removed, with no space put
  // in their place: the text is a single line.
  for (size_t at = newText.find("\\n"); at != newText.npos; at = newText.find("\\n", at))
    newText.erase(at, 2);
  std::erase(newText, '\n');
  // The materials count as part of the look, because JoinGlyphs works with copies of them and
  // would not pick up a new one otherwise. The text is compared with written_, since GenerateText
  // may turn the text itself into lower case.
  const bool sameLook = writtenIn_[0] == primaryMaterial && writtenIn_[1] == secondaryMaterial;
  if (!newText.empty() && newText == written_ && sameLook) return Show();
  text = written_ = newText;
  writtenIn_[0] = primaryMaterial;
  writtenIn_[1] = secondaryMaterial;
  GenerateText();
}

// Needs a font, which GenerateText checks first. One missing character above 0x7F sends the whole
// text to the flat way, so that no word is shown with a hole in it.
bool TextObject3D::LacksLetters(std::string_view lowerCase) const {
  while (!lowerCase.empty()) {
    char32_t code = NextCharacter(lowerCase);
    if (code > 0x7F && !font_->GetCharacters().contains(code))
      return true;  // a missing sign is merely left out
  }
  return false;
}

void TextObject3D::GenerateText() {
  glyphs_.clear();
  // Switched off before the choice is made; SetContent switches it on again if the flat way is
  // taken.
  if (fallback_) fallback_->SetEnabled(false);
  if (text.empty()) return;
  if (LocalizeThis* localized = object().Find<LocalizeThis>()) localized->UpdateFont();
  if (!primaryMaterial) primaryMaterial = Material::Load("Letters");
  if (!secondaryMaterial) secondaryMaterial = Material::Load("LetterOutline");
  renderText_ = true;
  std::string lowerCase = ToLowerCase(text);
  // Comes before the text is replaced by its lower case, so the flat way still gets the spelling
  // it was given.
  if (!font_ || !flatStyle_.empty() || LacksLetters(lowerCase)) return WriteFlat();
  text = lowerCase;
  PlaceGlyphs();
  JoinGlyphs();
}

void TextObject3D::PlaceGlyphs() {
  float pen = 0;
  for (std::string_view rest = text; !rest.empty();) {
    // NextCharacter moves on in the rest even when the sign is not found, so skipping one cannot
    // stall the loop.
    auto found = font_->GetCharacters().find(NextCharacter(rest));
    if (found == font_->GetCharacters().end()) continue;
    const FontAsset3D::CharItem& letter = found->second;
    if (letter.mesh) glyphs_.push_back({{-pen, 0, 0}, letter.scale, &letter});
    // A letter 0.5 wide with a spacing of 0.05 and no other kerning moves the pen by 0.55. The gap
    // after the last letter is counted in the width as well.
    pen += letter.mesh ? font_->fontOverrideKerning + letter.kerning + letterSpacing +
                             letter.scale.x * letter.mesh->bounds.Size().x
                       : SPACE_WIDTH;
  }
  Vec2 size{pen, font_->fontHeight};
  scale_ = Fit(size, *this);
  Vec2 beginning = Beginning(size * scale_, *this);
  // A second pass, because the scale and the beginning depend on the full width.
  for (Glyph& glyph : glyphs_) {
    glyph.localScale *= scale_;
    glyph.localPosition =
        glyph.localPosition * scale_ + Vec3{beginning.x, font_->fontDepth * scale_, beginning.y};
  }
}

void TextObject3D::JoinGlyphs() {
  mesh_ = std::make_shared<Mesh>();
  // Below this detail the plain letters are joined, without their soft edges.
  bool slowMachine = RenderQuality::shaderDetail < 300;  // soft edges have as many triangles as the letters
  for (const Glyph& glyph : glyphs_)
    mesh_->Append(slowMachine ? *glyph.letter->mesh : glyph.letter->WithSoftEdges(),
                  Mat4::Pose(glyph.localPosition, glyph.letter->rotation, glyph.localScale));
  // Plain letters may bring fewer parts, but each part has to line up with one of the four
  // materials below.
  mesh_->parts.resize(4);
  // The odd parts are the outline and its soft edge. They are emptied, not removed, so that the
  // others keep their numbers.
  for (size_t part = 0; part < mesh_->parts.size(); ++part)
    if (disableOutline && part % 2 == 1) mesh_->parts[part].indices.clear();
  mesh_->ShrinkToFit();
  mesh_->Changed();
  mesh_->keepBounds = true;  // drawn whole or not at all
  mesh_->isFinal = true;
  Color face = primaryMaterial->GetColor("_Color") * color;
  // Copies, since colour and opacity are set for this text alone and would otherwise show in every
  // text with the same material.
  materials = {primaryMaterial->Copy(), secondaryMaterial->Copy(), Material::Make("LetterEdges"),
               Material::Make("LetterEdges")};
  materials[0]->Set("_Color", face);
  materials[2]->Set("_Color", face);
  materials[3]->Set("_Color", secondaryMaterial->GetColor("_Color"));
  shadows = castShadows ? ShadowCasting::On : ShadowCasting::Off;
  receiveShadows = false;
}

void TextObject3D::WriteFlat() {
  if (!fallback_) fallback_ = TextMeshProFallback::CreateObject(*this);
  Color face = primaryMaterial->Has("_Color") ? primaryMaterial->GetColor("_Color") : Color{};
  // Without a font, the default height and depth of an empty one give the flat text its size.
  static const FontAsset3D usualSize;
  fallback_->SetContent(text, flatStyle_.empty() ? kFlatStyle : flatStyle_, font_ ? *font_ : usualSize,
                        face * color);
}

bool TextObject3D::IsShownTo(const Camera& camera) const {
  if (!renderText_ || !IsActive() || opacity_ <= 0) return false;
  // Inside a canvas only the canvas camera counts; cameraLayer and customCameras are not looked
  // at.
  if (Canvas::Of(object())) return camera.object().Find<CanvasCamera>() != nullptr;  // it stands in pixels
  return camera.object().tag == (cameraLayer == CameraLayer::UI ? "UICamera" : "MainCamera") ||
         std::ranges::any_of(customCameras,
                             [&camera](const Ref<Camera>& custom) { return custom == &camera; });
}

void TextObject3D::OnLateFrame() {
  opacity_ = CanvasGroup::AlphaOf(object());
  SetOpacity(*this, opacity_);
  if (fallback_) SetOpacity(*fallback_, opacity_);
}

TextMeshProFallback& TextMeshProFallback::CreateObject(TextObject3D& root) {
  // Copying a text copies its flat child too, so that one is taken over before a second is made.
  auto* fallback = root.object().FindInChildren<TextMeshProFallback>(true);  // of a copied text
  if (!fallback) fallback = &Object::Make("Flat", &root.object()).Add<TextMeshProFallback>();
  fallback->object().SetLayer(root.object().layer());
  fallback->root_ = root;
  fallback->shadows = ShadowCasting::Off;
  fallback->receiveShadows = false;
  return *fallback;
}

void TextMeshProFallback::SetContent(const std::string& text, const std::string& style,
                                     const FontAsset3D& font, Color color) {
  TextPicture words = TextPicture::Draw(text, Theme::Text(style), kFlatPixels);
  SetEnabled(words.picture.width > 0);
  if (!enabled()) return;
  Vec2 pixels{float(words.picture.width), float(words.picture.height)};
  // The height of the capitals is matched to the font's height: 65 pixels for 0.65 make 0.01 per
  // pixel. A picture 300 pixels wide is then 3 wide, and a box 2 wide shrinks it by a third.
  float perPixel = font.fontHeight / words.capHeight;
  perPixel *= Fit({pixels.x * perPixel, font.fontHeight}, *root_);
  Vec2 beginning = Beginning(Vec2{pixels.x, words.capHeight} * perPixel, *root_);

  mesh_ = std::make_shared<Mesh>();
  mesh_->uv = {{0, 0}, {1, 0}, {1, 1}, {0, 1}};
  // The texture corners also serve as the corners of the rectangle. X is negated for the direction
  // of the text, and the picture's baseline row lands on the height that Beginning gave.
  for (Vec2 corner : mesh_->uv)
    mesh_->positions.push_back({beginning.x - corner.x * pixels.x * perPixel, font.fontDepth / 2,
                                beginning.y + (corner.y * pixels.y - words.baseline) * perPixel});
  mesh_->normals.assign(4, Vec3::Up());
  mesh_->AddTriangle(0, 1, 2);
  mesh_->AddTriangle(0, 2, 3);
  mesh_->Changed();
  materials = {Material::Make("FlatLetters")};
  materials[0]->Set("_Color", color);
  materials[0]->Set("_Diffuse", Texture::Make(words.picture, {.mipmaps = true}));
}

}  // namespace game
