/*
 * Keeps the interface's last submission and draws ranges of it over a picture that is already
 * there. Submit copies the spans into the one painter and marks them as changed. Draw then picks
 * the batches between two depths, uploads the buffers if they changed, and queues a single
 * renderable. OGRE asks that renderable for its pass once, and its preRender issues the draw calls
 * itself, one for each batch. The chosen range must stay as it is until the device has finished
 * drawing.
 */
#include "engine/render/overlay.h"

#include <OgreHardwareBufferManager.h>
#include <OgreMaterialManager.h>
#include <OgrePass.h>
#include <OgreRenderSystem.h>
#include <OgreTechnique.h>

#include <algorithm>

#include "engine/input/screen.h"
#include "engine/render/device.h"
#include "engine/render/overlay_painter.h"
#include "engine/render/pictures/texture_store.h"

namespace engine {

// All batches as one renderable: OGRE prepares the pass once, then each batch only changes the texture.
class OverlayPainter::Triangles : public Ogre::Renderable {
 public:
  explicit Triangles(const OverlayPainter& painter) : painter_(painter) {
    material_ = Ogre::MaterialManager::getSingleton().create("overlay", Ogre::RGN_DEFAULT);
    pass_ = material_->getTechnique(0)->getPass(0);
    pass_->setVertexProgram(Device::Get()->Program("overlay.vert", "")->getName());
    pass_->setFragmentProgram(Device::Get()->Program("overlay.frag", "")->getName());
    // The shader multiplies by alpha itself, so that what covers and what glows go in one call.
    pass_->setSceneBlending(Ogre::SBF_ONE, Ogre::SBF_ONE_MINUS_SOURCE_ALPHA);
    pass_->setDepthCheckEnabled(false);
    pass_->setDepthWriteEnabled(false);
    pass_->setCullingMode(Ogre::CULL_NONE);
    // Only a first texture, so that the pass has a unit 0; preRender binds each batch's own there.
    pass_->createTextureUnitState()->setTexture(TextureStore::At(0).gpu);
    material_->load();

    // The operation points at members of this object, so a Triangles must not be copied or moved.
    operation_.vertexData = &vertexData_;
    operation_.indexData = &indexData_;
    operation_.operationType = Ogre::RenderOperation::OT_TRIANGLE_LIST;
    // Offsets and types follow OverlayVertex; a change there needs the same change here and in the
    // shader. The glow travels as a second texture coordinate.
    auto* layout = vertexData_.vertexDeclaration;
    layout->addElement(0, offsetof(OverlayVertex, position), Ogre::VET_FLOAT2, Ogre::VES_POSITION);
    layout->addElement(0, offsetof(OverlayVertex, uv), Ogre::VET_FLOAT2, Ogre::VES_TEXTURE_COORDINATES, 0);
    layout->addElement(0, offsetof(OverlayVertex, color), Ogre::VET_UBYTE4_NORM, Ogre::VES_DIFFUSE);
    layout->addElement(0, offsetof(OverlayVertex, glow), Ogre::VET_FLOAT1, Ogre::VES_TEXTURE_COORDINATES, 1);
  }

  // Buffers only grow, by half of what is needed plus 256: 1000 vertices make room for 1756, so an
  // interface that grows slowly doesn't need new ones each time.
  void Upload() {
    auto& buffers = Ogre::HardwareBufferManager::getSingleton();
    if (!vertices_ || vertices_->getNumVertices() < painter_.vertices.size()) {
      vertices_ = buffers.createVertexBuffer(sizeof(OverlayVertex), painter_.vertices.size() * 3 / 2 + 256,
                                             Ogre::HBU_CPU_TO_GPU);
      // The binding still holds the old buffer until it is told of the new one.
      vertexData_.vertexBufferBinding->setBinding(0, vertices_);
    }
    if (!indices_ || indices_->getNumIndexes() < painter_.indices.size()) {
      indices_ = buffers.createIndexBuffer(Ogre::HardwareIndexBuffer::IT_32BIT,
                                           painter_.indices.size() * 3 / 2 + 256, Ogre::HBU_CPU_TO_GPU);
      indexData_.indexBuffer = indices_;
    }
    // What is filled, not what there is room for. Indices count from the first vertex of the whole
    // submission, as preRender moves only the index range.
    vertexData_.vertexCount = painter_.vertices.size();
    const Device& device = *Device::Get();
    device.Write(*vertices_, painter_.vertices.data(), painter_.vertices.size() * sizeof(OverlayVertex));
    device.Write(*indices_, painter_.indices.data(), painter_.indices.size() * sizeof(uint32_t));
  }

  void SetScreen() {
    Vec2 size = Screen::Size();
    // Factors, then offsets, from window pixels to -1..1: in a window 1920 wide, x = 960 gives 960
    // * 2 / 1920 - 1 = 0.
    pass_->getVertexProgramParameters()->setNamedConstant("screen",
                                                          Ogre::Vector4(2 / size.x, 2 / size.y, -1, -1));
  }

  bool preRender(Ogre::SceneManager*, Ogre::RenderSystem* system) override {
    for (const OverlayBatch& batch : painter_.drawing_) {
      const TextureSlot& slot = TextureStore::At(batch.texture);
      system->_setTexture(0, true, slot.gpu);
      system->_setSampler(0, *TextureStore::SamplerOf(slot));
      indexData_.indexStart = batch.firstIndex;
      indexData_.indexCount = batch.indexCount;
      system->_render(operation_);
    }
    // False tells OGRE to leave out its own draw call, which would repeat the last batch.
    return false;
  }

  const Ogre::MaterialPtr& getMaterial() const override { return material_; }
  void getRenderOperation(Ogre::RenderOperation& operation) override { operation = operation_; }
  void getWorldTransforms(Ogre::Matrix4* transform) const override { *transform = Ogre::Matrix4::IDENTITY; }
  Ogre::Real getSquaredViewDepth(const Ogre::Camera*) const override { return 0; }
  const Ogre::LightList& getLights() const override {
    // Static, because a reference to it is returned.
    static const Ogre::LightList none;
    return none;
  }

 private:
  const OverlayPainter& painter_;
  Ogre::MaterialPtr material_;
  Ogre::Pass* pass_ = nullptr;
  Ogre::VertexData vertexData_;
  Ogre::IndexData indexData_;
  Ogre::RenderOperation operation_;
  Ogre::HardwareVertexBufferSharedPtr vertices_;
  Ogre::HardwareIndexBufferSharedPtr indices_;
};

// Defined here, where Triangles is complete; the header only declares it.
void OverlayPainter::Deleter::operator()(Triangles* triangles) const { delete triangles; }

OverlayPainter& OverlayPainter::Get() {
  static OverlayPainter painter;
  return painter;
}

void OverlayPainter::Draw(int after, int last) {
  // Needs batches sorted by depth, and `last` not below `after`. With depths 0, 0, 5, 9, Draw(0,
  // 5) takes only the third batch.
  drawing_ = {std::ranges::upper_bound(batches, after, {}, &OverlayBatch::depth),
              std::ranges::upper_bound(batches, last, {}, &OverlayBatch::depth)};
  // Leaves `changed` as it is, so a later call with something to draw still uploads.
  if (drawing_.empty()) return;
  if (!triangles_) triangles_.reset(new Triangles(*this));
  // The buffers hold all batches, so one upload serves every range that is drawn until the next
  // Submit.
  if (changed) triangles_->Upload();
  changed = false;
  triangles_->SetScreen();
  Device::Collect collect = [this](Ogre::RenderQueue& queue) { queue.addRenderable(triangles_.get()); };
  // The 0 clears nothing: the picture below stays.
  Device::Get()->Draw(Device::Get()->window(), Mat4{}, Mat4{}, 0, Color{}, collect);
}

void OverlayPainter::Close() { triangles_.reset(); }

void Overlay::Submit(std::span<const OverlayVertex> vertices, std::span<const uint32_t> indices,
                     std::span<const OverlayBatch> batches) {
  OverlayPainter& painter = OverlayPainter::Get();
  painter.vertices.assign(vertices.begin(), vertices.end());
  painter.indices.assign(indices.begin(), indices.end());
  // drawing_ points into this vector and is stale from here until the next Draw sets it.
  painter.batches.assign(batches.begin(), batches.end());
  painter.changed = true;
}

}  // namespace engine
