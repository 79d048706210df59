/*
 * Turns requests for parts into objects on a skeleton, a little in each frame. Stream() queues a
 * request and starts its reading at once; OnLateFrame() has LoadSome() make templates of what has
 * been read, then puts on each request that is complete. Within a request, index i means the same
 * part in entries, files and loaded. Cancelling only sets a flag, and requests leave the queue in
 * OnLateFrame() alone. Ensure() has to come first, as Stream() fails without an instance.
 */
#include "game/presentation/avatar/combiner.h"

#include <algorithm>
#include <utility>

#include "engine/core/engine.h"
#include "engine/core/log.h"
#include "engine/core/scene.h"
#include "engine/render/renderer.h"
#include "game/foundation/calls/ui_calls.h"
#include "game/presentation/avatar/part_components.h"

namespace game {

COMPONENT(Combiner);

namespace {

// The last one of a name wins.
Object* BoneNamed(Object& at, std::string_view name) {
  Object* found = at.name == name ? &at : nullptr;
  for (Object* child : at.Children())
    if (Object* below = BoneNamed(*child, name)) found = below;
  return found;
}

void ProcessActiveRig(Object& part, SkinnedMeshRenderer& renderer, Object& activeRig, const BoneData& names) {
  renderer.bones.clear();
  // A name without a bone still takes its place as null, because a mesh refers to its bones by
  // index. Hip, Knee and Foot on a rig without Knee give hip, null, foot; closing the gap would
  // tie the knee's vertices to the foot.
  for (const std::string& name : names.GetBones()) renderer.bones.push_back(BoneNamed(activeRig, name));
  if (Object* rootBone = BoneNamed(activeRig, names.GetRootBone())) renderer.rootBone = rootBone;
  // The controller is looked for on the skeleton, whose child the rig is. A part without blend
  // shape data hands over null, which merely clears dead entries there.
  if (auto* controller = activeRig.Parent()->Find<RiderBlendShapeController>())
    controller->AddBlendShape(part.Find<RiderBlendShapeData>());
}

// Skinned parts either take the slot's bones as they are, or name their own.
void Rig(SkinnedMeshRenderer& renderer, Object& part, const Combiner::Bone& bone, Object* root) {
  auto* data = part.FindInChildren<BoneData>(true);
  // If the slot has no bones, even a part that wants them goes on to the root and is bound there.
  // With neither bones nor root, the renderer keeps what its template gave it.
  if (!bone.hierarchy.empty() && (!data || data->UseTargetBones())) {
    renderer.bones = bone.hierarchy;
    return;
  }
  if (!root) return;
  if (data && !data->UseTargetBones()) {
    ProcessActiveRig(part, renderer, *root, *data);
  } else {
    renderer.BindBones(*root);
  }
}

}  // namespace

void Combiner::Ensure() {
  if (!instance_) Scenes::Persistent("PartStreamer").Add<Combiner>();
}

int Combiner::Stream(CombineInfo* target, std::vector<StreamEntry> streamData) {
  if (!instance_ || !target || streamData.empty()) return STREAM_FAILED;
  StreamRequest request;
  // Drawn after the checks, so a refused call uses up no number.
  request.id = NextStreamId();
  request.target = target;
  request.entries = std::move(streamData);
  for (const StreamEntry& entry : request.entries)
    request.files.push_back(PartTemplate::BeginReading(entry.resourcePath));
  instance_->activeStreamRequests_.push_back(std::move(request));
  // The local request has been moved from, so the id is read from the queue.
  return instance_->activeStreamRequests_.back().id;
}

bool Combiner::StreamRequestActive(int streamId) {
  if (!instance_) return false;
  // A cancelled request still counts as active until OnLateFrame() takes it out.
  const std::vector<StreamRequest>& active = instance_->activeStreamRequests_;
  return std::any_of(active.begin(), active.end(),
                     [&](const StreamRequest& each) { return each.id == streamId; });
}

bool Combiner::StreamingActive() { return instance_ && !instance_->activeStreamRequests_.empty(); }

void Combiner::CancelStreaming(int streamId) {
  if (!instance_) return;
  for (StreamRequest& request : instance_->activeStreamRequests_)
    if (request.id == streamId) {
      request.canceled = true;
      return;
    }
}

bool Combiner::Test_AssetExists(std::string_view path) { return PartTemplate::Exists(path); }

void Combiner::LoadSome(double until) {
  for (StreamRequest& request : activeStreamRequests_) {
    if (request.canceled) continue;
    // Each slot in files serves twice: when the model has been read, the reading of its paint
    // takes its place, and `models` tells the loop below how far that has gone. Slots advance
    // strictly in order: with files 0 and 2 read but not 1, `models` stops at 1.
    while (request.models < request.entries.size() && request.files[request.models].Done()) {
      const std::string& path = request.entries[request.models].resourcePath;
      request.files[request.models++] = PartTemplate::BeginReadingPaint(path);
      // Asked after the step, so a call with something ready gets at least one thing done, however
      // long that takes.
      if (Engine::Get().RealTime() > until) return;
    }
    while (request.loaded.size() < request.models && request.files[request.loaded.size()].Done()) {
      const std::string& path = request.entries[request.loaded.size()].resourcePath;
      request.loaded.push_back(PartTemplate::Load(path));
      // The empty template stays in the list. Without it later parts would slip to a wrong index,
      // and StreamingDone() would never come true.
      if (!request.loaded.back())
        Log::Warning("Combiner", "there is no part \"" + path + "\"; the rest goes on without it");
      if (Engine::Get().RealTime() > until) return;
    }
  }
}

// As much as fits into a few milliseconds, so that pictures keep coming: first parts are loaded, and later
// they are put on. Behind the loading screen nobody waits for pictures, but everybody for the parts.
void Combiner::OnLateFrame() {
  care_.BeforeStreaming(activeStreamRequests_.empty());
  bool covered = Upstairs<UiCalls>().LoadingScreenBlocksInput();
  // 60 milliseconds behind the loading screen, otherwise 3, for loading and putting on together.
  // If LoadSome() uses them up, complete requests wait for a later frame.
  double until = Engine::Get().RealTime() + (covered ? 0.06 : 0.003);
  LoadSome(until);
  // Going backwards, an erase moves only requests already looked at. The clock is asked between
  // requests and not within one, so a skeleton gets all parts of a request in the same frame.
  for (size_t i = activeStreamRequests_.size(); i-- > 0 && Engine::Get().RealTime() <= until;) {
    if (!activeStreamRequests_[i].canceled && !activeStreamRequests_[i].StreamingDone()) continue;
    // Taken out before it is put on: a finalizer calling Stream() could make the vector reallocate
    // and leave a reference into it dangling.
    StreamRequest request = std::move(activeStreamRequests_[i]);
    activeStreamRequests_.erase(activeStreamRequests_.begin() + static_cast<std::ptrdiff_t>(i));
    // Has to be asked before FinalizeStreaming() binds the first part.
    if (!request.canceled && request.target && request.target->boundTargets().empty()) care_.newcomers = true;
    FinalizeStreaming(request);
  }
  care_.AfterStreaming(activeStreamRequests_.empty());
}

void Combiner::FinalizeStreaming(StreamRequest& request) {
  // This also guards the loop, as a cancelled request may have fewer loaded parts than entries.
  if (request.canceled || !request.target) return;
  for (size_t i = 0; i < request.entries.size(); ++i)
    if (request.loaded[i]) BindPart(request.loaded[i], request.entries[i], *request.target);
  request.target->PostStreamAction();
}

void Combiner::BindPart(const PartTemplate& part, const StreamEntry& entry, CombineInfo& target) {
  Object& skeleton = target.object();
  Object& made = part.Instantiate(skeleton);
  made.SetLocalPose({}, {});
  made.SetLocalScale({1, 1, 1});
  made.SetLayer(skeleton.layer(), true);
  std::vector<SkinnedMeshRenderer*> skinned = made.FindAll<SkinnedMeshRenderer>();
  // A single skinned renderer keeps the whole part directly under the skeleton; the slot's
  // transform counts for rigid parts only.
  if (skinned.empty()) {
    if (entry.bone.transform) made.SetParent(entry.bone.transform.Get(), false);
  } else {
    for (SkinnedMeshRenderer* renderer : skinned) Rig(*renderer, made, entry.bone, target.RootBone());
  }
  target.BindTarget(entry.type, made);
}

}  // namespace game
