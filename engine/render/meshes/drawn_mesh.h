#pragma once

#include <OgreRenderable.h>

#include <deque>
#include <vector>

#include "engine/render/gpu_material.h"
#include "engine/render/meshes/gpu_mesh.h"
#include "engine/render/renderer.h"

namespace engine {

// Inside this room only: what OGRE's queue holds of a renderer, one entry a part.
struct DrawnMesh {
  class Part : public Ogre::Renderable {
   public:
    Part(DrawnMesh& drawn, size_t number) : drawn_(drawn), number_(number) {}
    const Ogre::MaterialPtr& getMaterial() const override { return variant->ogre; }
    void getRenderOperation(Ogre::RenderOperation& operation) override {
      operation.operationType = Ogre::RenderOperation::OT_TRIANGLE_LIST;
      operation.vertexData = &*drawn_.mesh->vertices;
      operation.indexData = seen.indexCount > 0 ? &seen : &drawn_.mesh->parts[number_];
      operation.useIndexes = true;
      operation.numberOfInstances = drawn_.mesh->copies;
    }
    void getWorldTransforms(Ogre::Matrix4* transforms) const override {
      std::copy(drawn_.transforms.begin(), drawn_.transforms.end(), transforms);
    }
    unsigned short getNumWorldTransforms() const override {
      return static_cast<unsigned short>(drawn_.transforms.size());
    }
    Ogre::Real getSquaredViewDepth(const Ogre::Camera*) const override { return drawn_.depth; }
    const Ogre::LightList& getLights() const override {
      static const Ogre::LightList none;
      return none;
    }
    const MaterialGpu::Variant* variant = nullptr;
    Ogre::IndexData seen;  // only the triangles near what the camera sees; empty = all

   private:
    DrawnMesh& drawn_;
    size_t number_;
  };

  std::deque<Part> parts;
  std::vector<Ogre::Matrix4> transforms;
  MeshGpu* mesh = nullptr;
  float depth = 0;     // squared distance to the camera
  int64_t frame = -1;  // in which the transforms were filled
};

}  // namespace engine
