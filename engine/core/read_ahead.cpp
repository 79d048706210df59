#include "engine/core/read_ahead.h"

#include <condition_variable>
#include <deque>
#include <map>
#include <mutex>
#include <thread>
#include <utility>

#include "engine/core/engine.h"
#include "engine/core/memory.h"

namespace engine {
namespace {

// Works through the files in the order in which they were asked for. What is left ends with the engine.
// Without a window nobody waits for a picture, and each file is read when it is taken.
class ReadingWorker : public System {
 public:
  using Task = std::packaged_task<std::shared_ptr<void>()>;

  ReadingWorker() { instance = this; }
  ~ReadingWorker() override { instance = nullptr; }

  // Reading leaves many megabytes of freed memory behind, which the allocator would keep. But what is being
  // shown for the first time needs memory itself.
  void OnFrameEnd() override {
    if (framesToTidying_ == 0 || !results.empty()) return;
    if (--framesToTidying_ == 0) ReturnFreedMemory();
  }

  void Add(Task task) {
    framesToTidying_ = 90;
    if (!thread_.joinable()) thread_ = std::jthread([this](std::stop_token stop) { Work(stop); });
    std::lock_guard lock(mutex_);
    tasks_.push_back(std::move(task));
    wake_.notify_one();
  }

  static inline ReadingWorker* instance = nullptr;
  std::map<ReadAhead::Key, ReadAhead::Result> results;  // for the main thread only
  std::map<ReadAhead::Key, ReadAhead::Result> former;   // of the last scene, while the next one begins

 private:
  void Work(std::stop_token stop) {
    std::unique_lock lock(mutex_);
    while (wake_.wait(lock, stop, [this] { return !tasks_.empty(); }) && !stop.stop_requested()) {
      Task task = std::move(tasks_.front());
      tasks_.pop_front();
      lock.unlock();
      task();
      lock.lock();
    }
  }

  int framesToTidying_ = 0;
  std::mutex mutex_;
  std::condition_variable_any wake_;
  std::deque<Task> tasks_;
  std::jthread thread_;  // last, so that it ends first
};

[[maybe_unused]] const bool registeredReadingWorker =
    RegisterSystem(0, [](const EngineOptions& options) -> std::unique_ptr<System> {
      return options.headless ? nullptr : std::make_unique<ReadingWorker>();
    });

std::map<std::string, ReadAhead::FieldReader>& FieldReaders() {
  static std::map<std::string, ReadAhead::FieldReader> readers;
  return readers;
}

std::string FieldName(std::string_view component, std::string_view field) {
  return std::string(component) + "." + std::string(field);
}

}  // namespace

float Reading::Progress() const {
  if (files_.empty()) return 1;
  size_t done = 0;
  for (const ReadAhead::Result& file : files_)
    done += file.wait_for(std::chrono::seconds(0)) == std::future_status::ready;
  return static_cast<float>(done) / static_cast<float>(files_.size());
}

Reading& Reading::operator+=(const Reading& more) {
  files_.insert(files_.end(), more.files_.begin(), more.files_.end());
  return *this;
}

Reading ReadAhead::Begin(Key key, std::function<std::shared_ptr<void>()> read) {
  ReadingWorker* worker = ReadingWorker::instance;
  if (!worker) return {};
  if (auto known = worker->former.extract(key)) worker->results.insert(std::move(known));
  Result& result = worker->results[std::move(key)];
  if (!result.valid()) {
    ReadingWorker::Task task(std::move(read));
    result = task.get_future();
    worker->Add(std::move(task));
  }
  Reading reading;
  reading.files_.push_back(result);
  return reading;
}

ReadAhead::Result ReadAhead::Take(const Key& key) {
  if (!ReadingWorker::instance) return {};
  auto entry = ReadingWorker::instance->results.extract(key);
  return entry ? std::move(entry.mapped()) : Result{};
}

void ReadAhead::BeginAnew(const std::function<void()>& begin) {
  ReadingWorker* worker = ReadingWorker::instance;
  if (!worker) return begin();
  worker->former = std::exchange(worker->results, {});
  begin();
  worker->former.clear();
}

bool ReadAhead::ForField(std::string_view component, std::string_view field, FieldReader begin) {
  FieldReaders()[FieldName(component, field)] = begin;
  return true;
}

Reading ReadAhead::BeginField(std::string_view component, std::string_view field, std::string_view value) {
  auto found = FieldReaders().find(FieldName(component, field));
  return found == FieldReaders().end() || value.empty() ? Reading{} : found->second(value);
}

}  // namespace engine
