#pragma once

#include <OgreGpuProgramParams.h>
#include <OgreMaterial.h>

#include <map>
#include <string>
#include <vector>

#include "engine/render/gpu_resource.h"
#include "engine/render/material.h"

namespace engine {

struct GlobalSlot;

// What the same material needs to know of the thing it is drawn on.
enum MeshKind : uint32_t { kSkinned = 1, kInstanced = 2, kReceivesShadows = 4, kCastsShadow = 8 };

// Inside this room only: a material as OGRE passes, one for each kind of mesh that it is seen on.
struct MaterialGpu : GpuResource {
  struct Variant;
  static const Variant& Of(const Material& material, uint32_t kind);

  ~MaterialGpu() override;

  struct Constant {
    std::string name;
    Ogre::GpuProgramParametersPtr parameters;
    size_t place = 0, length = 0;
    const Vec4* own = nullptr;  // in the material, or
    const GlobalSlot* global = nullptr;
  };
  struct Unit {
    std::string name;
    Ogre::TextureUnitState* state = nullptr;
    const GlobalSlot* global = nullptr;
    const Ogre::Texture* shown = nullptr;
  };
  struct Variant {
    Ogre::MaterialPtr ogre;
    Ogre::Pass* pass = nullptr;
    std::vector<Constant> constants;
    std::vector<Unit> units;
    uint32_t valueVersion = 0;
  };

 private:
  void Drop() override { variants_.clear(); }
  void Build(Variant& variant, const Material& material, uint32_t kind);
  static void FindConstants(Variant& variant, const Ogre::GpuProgramPtr& program,
                            const Ogre::GpuProgramParametersPtr& parameters);
  static void Update(Variant& variant, const Material& material);

  std::map<uint32_t, Variant> variants_;
  uint32_t shapeVersion_ = 0;
};

}  // namespace engine
