/*
 * Translates a shader level into the number that the renderer reads, and remembers the level in
 * the component if there is one.
 */
#include "game/foundation/device/max_shader_lod.h"

#include "engine/render/render_quality.h"

namespace game {

COMPONENT(MaxShaderLOD);

void MaxShaderLOD::SetLODLevel(ShaderLODLevel level) {
  if (instance_) instance_->lodLevel = level;
  // Undefined is remembered above, but the renderer keeps its number.
  if (level == ShaderLODLevel::Undefined) return;
  engine::RenderQuality::shaderDetail = level == ShaderLODLevel::Minimal  ? SHADER_LOD_LEVEL_MINIMAL
                                        : level == ShaderLODLevel::Medium ? SHADER_LOD_LEVEL_MEDIUM
                                                                          : SHADER_LOD_LEVEL_FULL;
}

void MaxShaderLOD::OnCreated() {
  if (instance_) return;
  instance_ = this;
  // Applies the level set on the component, which replaces one chosen earlier unless it is
  // Undefined.
  SetLODLevel(lodLevel);
}

}  // namespace game
