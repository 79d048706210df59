#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/core/component.h"
#include "engine/render/material.h"

namespace game {

// The look of one kind of mark on the road. It stands beside the mark in that kind's template.
class ControlFeedbackMaterial : public Component {
 public:
  enum class Type { Landing, Scrub, Corner, Trick };
  static constexpr const char* SHADER_NAME = "Tolvanex/UI/Control Feedback";

  FIELDS(ControlFeedbackMaterial, type, texture, textureOutline, textureActive, size, opacityPrepare,
         opacityActive, gradient, blinkColor, penaltyColor)
  Type type = Type::Landing;
  std::string texture;
  std::string textureOutline;  // stays in place while the picture stretches
  std::string textureActive;   // shines white through a flash
  float size = 1;              // metres across the road
  float opacityPrepare = 0.25f, opacityActive = 1;
  std::vector<engine::Color> gradient{engine::Color{1, 1, 1, 1}};  // by how far the wheels slide out
  engine::Color blinkColor{1, 0.8f, 0.2f, 1}, penaltyColor{1, 0, 0, 1};

  engine::Color GradientAt(float share) const;
  engine::Color Color() const { return GradientAt(0); }
  // New ones. Both throw NotFoundException without the shader.
  std::shared_ptr<engine::Material> Material() const;
  std::shared_ptr<engine::Material> FlipMaterial() const;  // mirrored, for left-hand corners
};
ENUM_NAMES(ControlFeedbackMaterial::Type, Landing, Scrub, Corner, Trick)

}  // namespace game
