/*
 * Gives an effect its own mesh without shadows and builds it at most once a frame.
 */
#include "engine/render/effects/effect_renderer.h"

#include "engine/core/time.h"

namespace engine {

void EffectRenderer::OnCreated() {
  mesh_ = std::make_shared<Mesh>();
  mesh_->keepBounds = true;
  shadows = ShadowCasting::Off;
  receiveShadows = false;
}

bool EffectRenderer::PrepareMesh() {
  // Further calls in the same frame get the first one's answer, so BuildMesh can't depend on which
  // of them asked.
  if (std::exchange(builtFrame_, Time::frame) != Time::frame) isSeen_ = BuildMesh();
  return isSeen_;
}

void EffectRenderer::ClearMesh() {
  mesh_->positions.clear();
  mesh_->normals.clear();
  mesh_->uv.clear();
  mesh_->uv2.clear();
  mesh_->colors.clear();
  mesh_->parts[0].indices.clear();
}

}  // namespace engine
