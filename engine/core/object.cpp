/*
 * Keeps the scene tree: who is whose child, what counts as active, where things stand in the
 * world, and how subtrees are copied. An object sits in its parent's child list or, without a
 * parent, in the roots of its scene. Siblings picks that list from parent_ and scene_, so the
 * order of steps around a change of parent matters. Pose setters mark matrices dirty down the
 * tree, and LocalToWorld rebuilds them from the parents down when asked. Creating, enabling and
 * destroying are left to World.
 */
#include "engine/core/object.h"

#include <algorithm>

#include "engine/core/layers.h"
#include "engine/core/scene.h"
#include "engine/core/scene_reader.h"
#include "engine/core/world.h"

namespace engine {

Object::Object(Scene& scene, std::string name) : name(std::move(name)), scene_(&scene) {}

Object::~Object() = default;

Object& Object::Make(std::string name, Object* parent, bool active) {
  Scene& scene = parent ? parent->scene() : World::Get().ActiveScene();
  auto* object = new Object(scene, std::move(name));
  object->activeSelf_ = active;
  object->parent_ = parent;
  // Needs parent_ to be set already, or the object would land among the roots.
  object->Siblings().push_back(object);
  // Set directly, without RefreshActivity: there are no components yet that would have to be
  // created or enabled.
  object->activeInTree_ = active && (!parent || parent->activeInTree_);
  return *object;
}

std::vector<Object*>& Object::Siblings() const { return parent_ ? parent_->children_ : scene_->roots_; }

void Object::SetLayer(int layer, bool withChildren) {
  layer_ = layer;
  if (!withChildren) return;
  for (Object* child : children_) child->SetLayer(layer, true);
}

void Object::SetLayer(std::string_view name, bool withChildren) {
  int layer = Layers::Find(name);
  if (layer < 0)
    return Log::Error("Object", "\"" + Path() + "\" asks for an unknown layer, " + std::string(name));
  SetLayer(layer, withChildren);
}

void Object::SetActive(bool active) {
  if (activeSelf_ == active || destroyed_) return;
  activeSelf_ = active;
  World::Get().RefreshActivity({this});
}

// Changes the scene pointers of the whole subtree but no list of roots; SetParent moves the object
// from list to list.
void Object::SetScene(Scene& scene) {
  scene_ = &scene;
  for (Object* child : children_) child->SetScene(scene);
}

void Object::SetParent(Object* parent, bool keepWorldPose) {
  if (parent == parent_) return;
  // IsBelow also counts the object itself, so this refuses an object as its own parent too. A ring
  // would make the walks up through parent_ endless.
  if (parent && parent->IsBelow(*this)) {
    Log::Error("Object", "'" + Path() + "' can't become a child of its own child '" + parent->Path() + "'");
    return;
  }
  // Read while the old parent still counts, because both are worked out through parent_.
  Vec3 position = Position();
  Quat rotation = Rotation();
  // Must come before parent_ changes: afterwards Siblings would give the new list and the old one
  // would keep the pointer.
  std::erase(Siblings(), this);
  parent_ = parent;
  // Before the push below, so that Siblings finds the right scene. Without a parent the scene
  // stays as it is.
  if (parent && &parent->scene() != scene_) SetScene(parent->scene());
  Siblings().push_back(this);
  if (keepWorldPose) {
    SetPose(position, rotation);
  } else {
    PoseChanged();
  }
  // An object that is switched on but moves from an active parent to an inactive one goes from
  // true to false here, and World has to hear of it. Between two active parents nothing changes.
  bool shouldBeActive = activeSelf_ && (!parent_ || parent_->activeInTree_);
  if (shouldBeActive != activeInTree_) World::Get().RefreshActivity({this});
}

int Object::SiblingIndex() const {
  const std::vector<Object*>& siblings = Siblings();
  return static_cast<int>(std::find(siblings.begin(), siblings.end(), this) - siblings.begin());
}

void Object::SetSiblingIndex(int index) {
  std::vector<Object*>& siblings = Siblings();
  std::erase(siblings, this);
  // The index counts without the object itself. In A, B, C, moving A to 1 gives B, A, C. Clamping
  // turns the huge index of SetAsLastSibling into the end of the list.
  index = std::clamp(index, 0, static_cast<int>(siblings.size()));
  siblings.insert(siblings.begin() + index, this);
  // The matrix comes out the same, but the version grows, so whoever compares PoseVersion notices
  // the new order.
  PoseChanged();
}

bool Object::IsBelow(const Object& ancestor) const {
  for (const Object* at = this; at; at = at->parent_)
    if (at == &ancestor) return true;
  return false;
}

// Takes one step of the path per round. An empty path gives the object itself, and empty steps are
// skipped, so "A//B" equals "A/B". Going up from a root ends in null. Among children of the same
// name the first one wins.
Object* Object::Child(std::string_view path) const {
  const Object* at = this;
  while (at && !path.empty()) {
    size_t slash = path.find('/');
    std::string_view step = path.substr(0, slash);
    path = slash == std::string_view::npos ? std::string_view{} : path.substr(slash + 1);
    if (step.empty() || step == ".") continue;
    if (step == "..") {
      at = at->parent_;
      continue;
    }
    auto found = std::find_if(at->children_.begin(), at->children_.end(),
                              [&](Object* child) { return child->name == step; });
    at = found == at->children_.end() ? nullptr : *found;
  }
  return const_cast<Object*>(at);
}

// Looks at all direct children before going deeper, then searches the children's subtrees one
// after the other. A direct child therefore wins over a deeper namesake that comes earlier in the
// tree.
Object* Object::Descendant(std::string_view wanted) const {
  for (Object* child : children_)
    if (child->name == wanted) return child;
  for (Object* child : children_)
    if (Object* found = child->Descendant(wanted)) return found;
  return nullptr;
}

std::string Object::Path() const { return parent_ ? parent_->Path() + "/" + name : name; }

void Object::Destroy() {
  if (destroyed_) return;
  // Set at once, so a second call queues nothing and SetActive is ignored while the object waits
  // for its end.
  destroyed_ = true;
  World::Get().QueueDestruction(*this);
}

void Object::DestroyNow() { World::Get().DestroyNow(*this); }

void Object::DestroyChildren() {
  while (!children_.empty()) children_.back()->DestroyNow();
}

Component& Object::Add(const ComponentType& type) {
  Component* component = type.make();
  // World gets the component below, so its type and object must be known by then.
  component->type_ = &type;
  component->object_ = this;
  components_.push_back(component);
  // On an inactive object the component is merely stored. Copy relies on this to fill in fields
  // before anything is created.
  if (activeInTree_) {
    World& world = World::Get();
    world.Create(*component);
    if (component->enabled_) world.Enable(*component);
  }
  return *component;
}

void Object::Remove(Component& component) {
  if (component.object_ != this || component.destroyed_) return;
  World::Get().DestroyComponent(component);
  std::erase(components_, &component);
}

// ---------------------------------------------------------------- pose

void Object::PoseChanged() {
  ++poseVersion_;
  // Holds because LocalToWorld cleans the parents before the object itself: nothing clean can lie
  // below something dirty.
  if (poseDirty_) return;  // everything below is dirty already
  poseDirty_ = true;
  for (Object* child : children_) child->PoseChanged();
}

uint32_t Object::PoseVersion() const {
  // Cleans the object first. PoseChanged stops at dirty objects, so one left dirty would miss
  // later moves of its parents and its version would stand still.
  LocalToWorld();
  return poseVersion_;
}

void Object::SetLocalPosition(Vec3 position) {
  if (position == localPosition_) return;
  localPosition_ = position;
  PoseChanged();
}

void Object::SetLocalRotation(Quat rotation) {
  if (rotation == localRotation_) return;
  localRotation_ = rotation;
  PoseChanged();
}

void Object::SetLocalScale(Vec3 scale) {
  if (scale == localScale_) return;
  localScale_ = scale;
  PoseChanged();
}

void Object::SetLocalPose(Vec3 position, Quat rotation) {
  localPosition_ = position;
  localRotation_ = rotation;
  PoseChanged();
}

// The reference is to the cached matrix, whose content changes with the next rebuild after a move.
const Mat4& Object::LocalToWorld() const {
  if (poseDirty_) {
    localToWorld_ = Mat4::Pose(localPosition_, localRotation_, localScale_);
    if (parent_) localToWorld_ = parent_->LocalToWorld() * localToWorld_;
    poseDirty_ = false;
  }
  return localToWorld_;
}

Vec3 Object::Position() const {
  const Mat4& matrix = LocalToWorld();
  return {matrix.m[0][3], matrix.m[1][3], matrix.m[2][3]};
}

Quat Object::Rotation() const {
  Quat rotation = localRotation_;
  // Multiplies the local rotations, with parents on the left, instead of reading them from the
  // matrix, where scale is mixed in.
  for (const Object* at = parent_; at; at = at->parent_) rotation = at->localRotation_ * rotation;
  return rotation;
}

// Undoes the parent's whole matrix, scale included: under an unrotated parent at x = 10 with scale
// 2, world x = 14 becomes local x = 2.
void Object::SetPosition(Vec3 position) { SetLocalPosition(parent_ ? parent_->ToLocal(position) : position); }

void Object::SetRotation(Quat rotation) {
  // The inverse cancels what Rotation multiplies in from the parents.
  SetLocalRotation(parent_ ? parent_->Rotation().Inverse() * rotation : rotation);
}

void Object::SetPose(Vec3 position, Quat rotation) {
  SetLocalPose(parent_ ? parent_->ToLocal(position) : position,
               parent_ ? parent_->Rotation().Inverse() * rotation : rotation);
}

// ---------------------------------------------------------------- copies

namespace {

using Twins = std::vector<std::pair<const Object*, Object*>>;

// References that point into the original turn to the copy.
void TurnReferences(const Type& type, void* value, const Twins& twins) {
  switch (type.kind) {
    case Type::Kind::Reference:
      // A target outside the copied tree has no twin, so the reference keeps pointing to it.
      if (Object* target = type.target(value))
        for (auto [original, copy] : twins)
          if (original == target) type.bind(value, copy);
      break;
    case Type::Kind::Record:
      for (const Field& field : type.fields())
        TurnReferences(field.type(), static_cast<char*>(value) + field.offset, twins);
      break;
    case Type::Kind::List:
    case Type::Kind::Map:
    case Type::Kind::Optional: {
      const Type& element = type.element();
      // Decided once by the element type, which spares a walk through long lists of plain values.
      if (element.kind != Type::Kind::Reference && element.kind != Type::Kind::Record) break;
      for (size_t i = 0; i < type.count(value); ++i) TurnReferences(element, type.at(value, i), twins);
      break;
    }
    default:
      break;
  }
}

}  // namespace

Object& Object::Copy(const Object& original, Object* parent) {
  // Pairs of original and copy. References are turned in a second pass, because a field may point
  // to an object that is copied later.
  Twins twins;
  auto copyTree = [&](auto& self, const Object& from, Object* under) -> Object* {
    Scene& scene = under ? under->scene() : World::Get().ActiveScene();
    auto* copy = new Object(scene, from.name);
    copy->tag = from.tag;
    copy->layer_ = from.layer_;
    copy->activeSelf_ = from.activeSelf_;
    copy->localPosition_ = from.localPosition_;
    copy->localRotation_ = from.localRotation_;
    copy->localScale_ = from.localScale_;
    copy->parent_ = under;
    copy->Siblings().push_back(copy);
    twins.push_back({&from, copy});
    for (Component* component : from.components_) {
      // The copy is not yet active in the tree, so Add neither creates nor enables the twin;
      // RefreshActivity at the end sees it with its fields filled in.
      Component& twin = copy->Add(*component->type_);
      twin.enabled_ = component->enabled_;
      // Field offsets count from the address that self returns, not from the Component pointer.
      void *to = twin.type_->self(&twin), *source = component->type_->self(component);
      for (const Field& field : twin.type_->fields().fields()) {
        const Type& type = field.type();
        // Fields whose type has no assign keep the value the new component was made with.
        if (type.assign)
          type.assign(static_cast<char*>(to) + field.offset, static_cast<char*>(source) + field.offset);
      }
    }
    for (const Object* child : from.children_) self(self, *child, copy);
    return copy;
  };
  Object* copy = copyTree(copyTree, original, parent);
  for (auto [from, object] : twins)
    for (Component* component : object->components_)
      TurnReferences(component->type_->fields(), component->type_->self(component), twins);
  World::Get().RefreshActivity({copy});
  return *copy;
}

Object& Object::Instantiate(std::string_view templateName, Object* parent) {
  SceneReader reader(parent ? parent->scene() : World::Get().ActiveScene());
  Object* object = reader.ReadTemplate(templateName, parent);
  // An empty, inactive object stands in, so that callers get a valid reference even then.
  if (!object) object = &Make(std::string(templateName), parent, false);  // the reader has reported why
  World::Get().RefreshActivity({object});
  return *object;
}

namespace detail {
Object* ObjectOf(Component& component) { return &component.object(); }
Object* ObjectOf(const Referable* thing) {
  if (!thing) return nullptr;
  if (auto* component = dynamic_cast<const Component*>(thing)) return &component->object();
  // What is not a component is taken for an Object without a check; a further kind of Referable
  // would need its own case above.
  return const_cast<Object*>(static_cast<const Object*>(thing));
}
}  // namespace detail

}  // namespace engine
