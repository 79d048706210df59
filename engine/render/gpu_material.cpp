/*
 * Turns a material into OGRE passes, one variant for each kind of mesh it is drawn on. Of is the
 * way in: it discards the variants when look, keywords or shader detail have changed, builds the
 * one asked for if it isn't there yet, and then brings its values up to date. Build takes programs
 * and drawing rules from the look, and FindConstants lists the shader inputs that Update fills
 * from the material or, where it has none of its own, from the global slots.
 */
#include "engine/render/gpu_material.h"

#include <OgreMaterialManager.h>
#include <OgrePass.h>
#include <OgreTechnique.h>

#include "engine/render/device.h"
#include "engine/render/look.h"
#include "engine/render/pictures/texture_store.h"
#include "engine/render/shader_globals_store.h"
#include "engine/render/sun_light.h"

namespace engine {
namespace {

std::string KeywordsOf(const Material& material, uint32_t kind) {
  std::string words;
  auto add = [&words](std::string_view word) {
    words += std::string(words.empty() ? "" : " ") + std::string(word);
  };
  if (kind & kSkinned) add("SKINNED");
  if (kind & kInstanced) add("INSTANCED");
  // A shadow needs only the shape, so just skinning and instancing still count here. The early
  // return keeps the material's own keywords out of the shadow programs.
  if (kind & kCastsShadow) {
    add("SHADOW_PASS");
    return words;
  }
  // Shadows fall neither on skies nor on what shines by itself.
  bool showsShadows = !Look::Find(material.look())->sky && !material.HasKeyword("UNLIT");
  if ((kind & kReceivesShadows) && showsShadows) add("SHADOWS");
  add(Device::DetailKeyword());
  // Reflections are for those who say where they are, and for machines that can afford them.
  // On a ghost nobody would see them.
  if (RenderQuality::shaderDetail >= 300 && material.GetTexture("_ControlTexture") &&
      !material.HasKeyword("GHOST"))
    add("GLOSSY");
  for (const std::string& keyword : material.Keywords()) add(keyword);
  return words;
}

}  // namespace

const MaterialGpu::Variant& MaterialGpu::Of(const Material& material, uint32_t kind) {
  if (!material.gpu) material.gpu = std::make_shared<MaterialGpu>();
  MaterialGpu& gpu = *material.gpu;
  // Joins both reasons for a rebuild in one number: shape version 2 at detail 300 gives 2300. The
  // two stay apart while the detail is below 1000.
  uint32_t shape = material.ShapeVersion() * 1000 + static_cast<uint32_t>(RenderQuality::shaderDetail);
  if (gpu.shapeVersion_ != shape) {
    gpu.variants_.clear();
    gpu.shapeVersion_ = shape;
  }
  // A new entry has no pass yet, which is also so for the first one after Drop, and is built. Map
  // entries don't move, so a returned variant stays valid while others are added, until the map is
  // cleared.
  Variant& variant = gpu.variants_[kind];
  if (!variant.pass) gpu.Build(variant, material, kind);
  Update(variant, material);
  return variant;
}

MaterialGpu::~MaterialGpu() {
  // A material may outlive the device; without one, OGRE's manager is left alone.
  if (!Device::Get()) return;
  for (auto& [kind, variant] : variants_)
    if (variant.ogre) Ogre::MaterialManager::getSingleton().remove(variant.ogre);
}

void MaterialGpu::Build(Variant& variant, const Material& material, uint32_t kind) {
  // OGRE refuses a second material of the same name, so each one built takes the next number.
  static int number = 0;
  const Look& look = *Look::Find(material.look());
  std::string keywords = KeywordsOf(material, kind);
  bool shadow = (kind & kCastsShadow) != 0;
  variant.ogre =
      Ogre::MaterialManager::getSingleton().create("material " + std::to_string(++number), Ogre::RGN_DEFAULT);
  Ogre::Pass& pass = *variant.ogre->getTechnique(0)->getPass(0);
  variant.pass = &pass;
  std::string shader = shadow ? "shadow" : look.shader;
  Ogre::GpuProgramPtr vertex = Device::Get()->Program(shader + ".vert", keywords);
  Ogre::GpuProgramPtr fragment = Device::Get()->Program(shader + ".frag", keywords);
  pass.setVertexProgram(vertex->getName());
  pass.setFragmentProgram(fragment->getName());
  if (!shadow) {
    switch (look.blend) {
      case Look::Blend::Opaque:
        break;
      case Look::Blend::Alpha:
        pass.setSceneBlending(Ogre::SBT_TRANSPARENT_ALPHA);
        break;
      case Look::Blend::Add:
        // Adds the colour times its alpha to what is there: 0.6 at alpha 0.5 over 0.2 gives 0.5.
        pass.setSceneBlending(Ogre::SBF_SOURCE_ALPHA, Ogre::SBF_ONE);
        break;
      case Look::Blend::Multiply:
        // What is there gets multiplied by the new colour: 0.5 over 0.8 gives 0.4, and white
        // changes nothing.
        pass.setSceneBlending(Ogre::SBF_DEST_COLOUR, Ogre::SBF_ZERO);
        break;
    }
    pass.setDepthCheckEnabled(look.depthTest);
    pass.setDepthWriteEnabled(look.depthWrite);
    if (look.depthBias != 0) pass.setDepthBias(look.depthBias, look.depthBias);
  }
  // The mirrored view shows the front of a triangle clockwise.
  bool twoSided = look.twoSided || material.HasKeyword("TWO_SIDED");
  pass.setCullingMode(twoSided ? Ogre::CULL_NONE : Ogre::CULL_ANTICLOCKWISE);
  pass.setManualCullingMode(Ogre::MANUAL_CULL_NONE);
  pass.setLightingEnabled(false);
  // The programs must be set by now, because the parameters belong to them. Both calls append to
  // the same lists, vertex program first.
  FindConstants(variant, vertex, pass.getVertexProgramParameters());
  FindConstants(variant, fragment, pass.getFragmentProgramParameters());
  variant.ogre->load();
  Device::Get()->Link(vertex, fragment);
}

void MaterialGpu::FindConstants(Variant& variant, const Ogre::GpuProgramPtr& program,
                                const Ogre::GpuProgramParametersPtr& parameters) {
  static const std::map<std::string, Ogre::GpuProgramParameters::AutoConstantType> automatic = {
      {"world", Ogre::GpuProgramParameters::ACT_WORLD_MATRIX},
      {"viewProjection", Ogre::GpuProgramParameters::ACT_VIEWPROJ_MATRIX},
      {"view", Ogre::GpuProgramParameters::ACT_VIEW_MATRIX},
      {"viewportSize", Ogre::GpuProgramParameters::ACT_VIEWPORT_SIZE},
      {"bones", Ogre::GpuProgramParameters::ACT_WORLD_MATRIX_ARRAY_3x4},
  };
  const auto& definitions = program->getConstantDefinitions().map;
  variant.constants.reserve(variant.constants.size() + definitions.size());
  for (const auto& [name, definition] : definitions) {
    if (name.find('[') != name.npos) continue;  // OGRE lists arrays twice
    if (auto found = automatic.find(name); found != automatic.end()) {
      parameters->setNamedAutoConstant(name, found->second);
    } else if (definition.isSampler()) {
      Unit unit{name};
      unit.state = variant.pass->createTextureUnitState();
      unit.state->setTexture(TextureStore::At(0).gpu);
      // The sampler gets the place its unit is about to take in the list, counted on across both
      // programs: after one sampler in the vertex program, the fragment program's first gets 1.
      parameters->setNamedConstant(name, static_cast<int>(variant.units.size()));
      variant.units.push_back(unit);
    } else if (definition.isFloat()) {
      // Values are Vec4s, so at most four floats are written. A shorter constant takes only its
      // own length and leaves its neighbours alone.
      variant.constants.push_back(
          {name, parameters, definition.physicalIndex, std::min<size_t>(definition.elementSize, 4)});
    }
  }
}

void MaterialGpu::Update(Variant& variant, const Material& material) {
  // A new variant has version 0 and a material starts at 1, so the pointers below are set before
  // their first use.
  if (variant.valueVersion != material.ValueVersion()) {
    variant.valueVersion = material.ValueVersion();
    for (Constant& constant : variant.constants) {
      auto own = material.Values().find(constant.name);
      // Points into the material's map, where Set overwrites a known property in place. New
      // numbers therefore arrive without another lookup.
      constant.own = own == material.Values().end() ? nullptr : &own->second;
      constant.global = constant.own ? nullptr : &GlobalSlotOf(constant.name);
    }
    for (Unit& unit : variant.units) {
      bool own = material.GetTexture(unit.name) != nullptr;
      unit.global = own ? nullptr : &GlobalSlotOf(unit.name);
    }
  }
  for (Constant& constant : variant.constants) {
    const Vec4& value = constant.own ? *constant.own : constant.global->value;
    constant.parameters->_writeRawConstants(constant.place, &value.x, constant.length);
  }
  for (Unit& unit : variant.units) {
    std::shared_ptr<Texture> texture = unit.global ? unit.global->texture : material.GetTexture(unit.name);
    const TextureSlot& slot = TextureStore::At(texture ? texture->Id() : 0);
    // Nothing counts as shown at first, so the first round sets the sampler along with the
    // texture; later ones skip what is already there.
    if (unit.shown == slot.gpu.get()) continue;
    unit.shown = slot.gpu.get();
    unit.state->setTexture(slot.gpu);
    unit.state->setSampler(TextureStore::SamplerOf(slot));
  }
}

}  // namespace engine
