/*
 * Declares the shader levels, the component that holds the current one, and a switch for smaller
 * textures. The level can be set without a component, but LODLevel then answers Undefined.
 */
#pragma once

#include "engine/core/component.h"

namespace game {

enum class ShaderLODLevel { Undefined, Minimal, Medium, Full };
ENUM_NAMES(ShaderLODLevel, Undefined, Minimal, Medium, Full)

// Which version of their work all shaders run. Undefined leaves them as they are.
class MaxShaderLOD : public engine::Component {
 public:
  using ShaderLODLevel = game::ShaderLODLevel;
  FIELDS(MaxShaderLOD, lodLevel)
  static constexpr int SHADER_LOD_LEVEL_MINIMAL = 200, SHADER_LOD_LEVEL_MEDIUM = 300,
                       SHADER_LOD_LEVEL_FULL = 500;
  ShaderLODLevel lodLevel = ShaderLODLevel::Undefined;

  static ShaderLODLevel LODLevel() { return instance_ ? instance_->lodLevel : ShaderLODLevel::Undefined; }
  static void SetLODLevel(ShaderLODLevel level);

  void OnCreated() override;

 private:
  static inline Ref<MaxShaderLOD> instance_;
};

struct MaxTextureSize {
  // DetailSettings::Apply reads this when it picks a preset, so a change shows only when a level
  // is next applied.
  static inline bool UseHalfTextureResolution = false;
};

}  // namespace game
