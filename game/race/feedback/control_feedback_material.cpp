/*
 * Builds the material of a road mark from the textures named in its template, and picks tints from
 * its gradient. Each call makes a new material, so marks can change theirs independently.
 */
#include "game/race/feedback/control_feedback_material.h"

#include <algorithm>

#include "engine/core/object.h"
#include "engine/math/numbers.h"
#include "engine/render/pictures/texture.h"
#include "game/foundation/exceptions.h"

namespace game {

COMPONENT(ControlFeedbackMaterial);

// With three colours and a share of 0.75, the position is 1.5: half the second colour, half the
// third. At a share of 1 the min keeps the upper index inside the list.
Color ControlFeedbackMaterial::GradientAt(float share) const {
  if (gradient.empty()) return {1, 1, 1, 1};
  float at = Clamp01(share) * static_cast<float>(gradient.size() - 1);
  auto index = static_cast<size_t>(at);
  return Lerp(gradient[index], gradient[std::min(index + 1, gradient.size() - 1)],
              at - static_cast<float>(index));
}

std::shared_ptr<Material> ControlFeedbackMaterial::Material() const {
  if (!engine::Material::HasLook(SHADER_NAME))
    throw NotFoundException(std::string("Can't find shader (") + SHADER_NAME + ")");
  std::shared_ptr<engine::Material> material = engine::Material::Make(SHADER_NAME);
  material->Set("_MainTex", Texture::LoadForModels(texture));
  material->Set("_OutlineTex", Texture::LoadForModels(textureOutline));
  material->Set("_ActivateTex", Texture::LoadForModels(textureActive));
  material->Set("_Color", engine::Color{1, 1, 1, 1});
  return material;
}

std::shared_ptr<Material> ControlFeedbackMaterial::FlipMaterial() const {
  std::shared_ptr<engine::Material> material = Material();
  // A scale of -1 mirrors the picture. ControlFeedbackBase::Stretch later tells mirrored marks by
  // this sign.
  material->Set("_MainTex_ST", Vec4{-1, 1, 0, 0});
  material->Set("_OutlineTex_ST", Vec4{-1, 1, 0, 0});
  return material;
}

}  // namespace game
