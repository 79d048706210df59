/*
 * Moves a routine through its waits. Ready decides whether a co_await has to pause at all; if so,
 * Suspend files the state with the World or among the awaited routine's waiters, and after Resume,
 * EndWait gives the result or throws Abandoned. Finish marks the end, whether natural or by Stop,
 * and hands the waiters to the World. The state is counted, so it lives on while a handle or a
 * waiters list holds it.
 */
#include "engine/core/routine.h"

#include "engine/core/time.h"
#include "engine/core/world.h"

namespace engine {

void RoutineState::Begin(Component& component) {
  owner = &component;
  component.routines_.push_back(this);
}

void RoutineState::Suspend(Wait&& next) {
  running = false;
  if (stopping) {
    // Stopped from within: its variables may still be in use up the stack.
    Finish();
    World::Get().BuryRoutine(handle);
    return;
  }
  wait = std::move(next);
  waitFrame = Time::frame;
  result = true;
  switch (wait.kind) {
    case Wait::Kind::Seconds:
      until = Time::now + wait.seconds;
      break;
    case Wait::Kind::RealSeconds:
      until = Time::unscaledNow + wait.seconds;
      break;
    case Wait::Kind::Until:
      until = World::Get().awake + wait.seconds;
      break;
    case Wait::Kind::Ended:
      wait.routine->waiters.push_back(this);
      Retain();
      return;
    default:
      break;
  }
  World::Get().AddWaiting(*this);
}

bool RoutineState::Ready(const Wait& next) {
  result = true;
  if (next.kind == Wait::Kind::Until) return Holds(next.predicate);
  if (next.kind != Wait::Kind::Ended || (next.routine && !next.routine->done)) return false;
  waitAbandoned = next.routine && next.routine->abandoned;
  return true;
}

bool RoutineState::Holds(const std::function<bool()>& predicate) {
  try {
    return predicate();
  } catch (const Abandoned&) {
    // Counts as holding so that the wait ends; EndWait then throws inside the routine.
    return waitAbandoned = true;
  }
}

bool RoutineState::EndWait() {
  if (std::exchange(waitAbandoned, false)) throw Abandoned();
  return result;
}

void RoutineState::Resume() {
  running = true;
  wait.predicate = nullptr;
  handle.resume();
}

void RoutineState::Stop() {
  if (done || stopping) return;
  stopping = true;
  // A coroutine can't be destroyed while it runs; Suspend ends it at its next real wait.
  if (running) return;
  // destroy runs the promise's destructor, which releases the coroutine's own count; without this
  // extra one the state could be gone before the last line.
  Retain();
  if (wait.kind == Wait::Kind::Ended && wait.routine) {
    // What it awaits is stopped too, unless others await it.
    std::erase_if(wait.routine->waiters, [this](RoutineState* waiter) {
      if (waiter != this) return false;
      Release();
      return true;
    });
    if (wait.routine->waiters.empty()) wait.routine->Stop();
  }
  Finish();
  handle.destroy();
  Release();
}

void RoutineState::Finish() {
  done = true;
  running = false;
  if (owner) std::erase(owner->routines_, this);
  std::vector<RoutineState*> waiting = std::move(waiters);
  waiters.clear();
  for (RoutineState* waiter : waiting) {
    waiter->waitAbandoned = abandoned;
    if (!waiter->done) World::Get().AddReady(*waiter);
    waiter->Release();
  }
}

void RoutineState::Release() {
  if (--references == 0) delete this;
}

void RoutineState::Failed() {
  World::Guard(*owner, [this] {
    // Rethrows the exception being handled to sort it: Abandoned only sets the flag, anything else
    // passes on to Guard.
    try {
      throw;
    } catch (const Abandoned&) {
      abandoned = true;
    }
  });
}

}  // namespace engine
