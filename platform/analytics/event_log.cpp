/*
 * Keeps analytics events as lines of JSON in the engine's data folder. Write stamps an event with
 * the time and puts it in a queue, which a background thread empties into the file now and then.
 * Read writes out the queue first and then parses the files back into entries. Both go through the
 * one current writer; while there is none, events are dropped and reading gives an empty list.
 */
#include "platform/analytics/event_log.h"

#include <boost/json.hpp>
#include <cmath>
#include <condition_variable>
#include <fstream>
#include <mutex>
#include <thread>

#include "engine/core/engine.h"

namespace platform {

namespace {

namespace json = boost::json;
using Entry = EventLog::Entry;

// Events wait in memory for about this long, and those still waiting are lost if the process is
// killed.
constexpr auto kWriteEvery = std::chrono::milliseconds(500);

json::value ToJson(const AnalyticsValue& value) {
  struct Writer {
    json::value operator()(std::monostate) const { return nullptr; }
    json::value operator()(bool on) const { return on; }
    json::value operator()(int number) const { return number; }
    json::value operator()(int64_t number) const { return number; }
    // JSON has no infinity and no NaN, so they are written as null.
    json::value operator()(double number) const { return std::isfinite(number) ? number : json::value(); }
    json::value operator()(const std::string& text) const { return json::string_view(text); }
  };
  return std::visit(Writer{}, value);
}

// Not every kind survives the way through the file: an int comes back as int64_t, and lists or
// objects come back as null.
AnalyticsValue FromJson(const json::value& value) {
  if (value.is_bool()) return value.get_bool();
  if (value.is_int64()) return value.get_int64();
  if (value.is_double()) return value.get_double();
  if (value.is_string()) return std::string(value.get_string());
  return {};
}

// Empty fields are left out. Line breaks inside texts are escaped by the serializer, so one entry
// is always one line, as Read needs it.
std::string LineOf(const Entry& entry) {
  json::object line{{"time", entry.time}, {"client", entry.client}, {"call", entry.call}};
  if (!entry.name.empty()) line["name"] = entry.name;
  if (entry.value) line["value"] = ToJson(*entry.value);
  if (!entry.info.empty()) line["info"] = entry.info;
  if (entry.parameters) {
    json::object& parameters = line["parameters"].emplace_object();
    for (const auto& [name, value] : *entry.parameters) parameters[name] = ToJson(value);
  }
  return json::serialize(line) + '\n';
}

// A line that can't be parsed, such as one cut off in the middle, gives nothing and is skipped by
// Read.
std::optional<Entry> EntryOf(const std::string& text) {
  json::error_code error;
  json::value parsed = json::parse(text, error);
  if (error || !parsed.is_object()) return std::nullopt;
  json::object& line = parsed.get_object();
  auto word = [&](const char* key) {
    // Looking up a missing key adds it as null, so a missing word simply becomes empty.
    return line[key].is_string() ? std::string(line[key].get_string()) : "";
  };
  Entry entry{.client = word("client"), .call = word("call"), .name = word("name"), .info = word("info")};
  // Boost.JSON writes even whole doubles with an exponent, 5.0 as 5E0, so they are read back as
  // doubles.
  if (line["time"].is_double()) entry.time = line["time"].get_double();
  if (line["value"].is_double()) entry.value = line["value"].get_double();
  if (const json::object* written = line["parameters"].if_object()) {
    AnalyticsParameters parameters;
    for (const auto& [name, value] : *written) parameters[std::string(name)] = FromJson(value);
    entry.parameters = Share(std::move(parameters));
  }
  return entry;
}

// Lives and ends with the engine, whose data folder it writes to.
class EventLogWriter : public engine::System {
 public:
  static inline EventLogWriter* current = nullptr;

  EventLogWriter() { current = this; }
  ~EventLogWriter() override {
    // Cleared first, so that Write finds no writer from here on. Then the thread is ended, and
    // what has come since its last turn is written. If the thread never started, nothing is
    // waiting, because Add starts it before queueing.
    current = nullptr;
    if (!thread_.joinable()) return;
    thread_.request_stop();
    thread_.join();
    WriteWaiting();
  }

  // The writing thread looks by itself now and then: waking it would cost more than adding the event.
  void Add(Entry entry) {
    if (!thread_.joinable()) Start();
    std::lock_guard lock(waitingMutex_);
    waiting_.push_back(std::move(entry));
  }

  std::vector<Entry> Read() {
    if (!thread_.joinable()) Start();
    // Must happen before the lock below: WriteWaiting takes the same mutex, which can't be locked
    // twice by one thread.
    WriteWaiting();
    std::lock_guard lock(fileMutex_);
    std::vector<Entry> entries;
    // The older file goes first, so entries come in the order they were written. A file that
    // doesn't exist yet gives no lines.
    for (const std::filesystem::path& path : {older_, file_}) {
      std::ifstream file(path);
      for (std::string line; std::getline(file, line);)
        if (std::optional<Entry> entry = EntryOf(line)) entries.push_back(std::move(*entry));
    }
    return entries;
  }

 private:
  void Start() {
    // Both paths have to be set before the thread runs, since it uses them.
    file_ = engine::Engine::Get().options().data / "events.log";
    older_ = std::filesystem::path(file_) += ".old";
    thread_ = std::jthread([this](std::stop_token stop) {
      // This mutex guards nothing and exists only because the wait demands one. Nobody notifies
      // the condition: a pause either runs out, which leads to writing, or is cut short by the
      // stop request, which ends the loop.
      std::mutex mutex;
      std::unique_lock lock(mutex);
      std::condition_variable_any pause;
      while (!pause.wait_for(lock, stop, kWriteEvery, [&] { return stop.stop_requested(); })) WriteWaiting();
    });
  }

  void WriteWaiting() {
    // Held from taking the events until they are written, so the batches of the thread and of Read
    // can't change places. The queue's own lock covers just the swap, so Add never waits for the
    // disk.
    std::lock_guard fileLock(fileMutex_);
    std::vector<Entry> entries;
    {
      std::lock_guard lock(waitingMutex_);
      entries.swap(waiting_);
    }
    if (entries.empty()) return;
    std::error_code error;
    uintmax_t size = std::filesystem::file_size(file_, error);
    // Usually there is no file yet.
    if (error) size = 0;
    std::ofstream file(file_, std::ios::app);
    for (const Entry& entry : entries) {
      std::string line = LineOf(entry);
      // A line that would go over the limit starts a new file. The full one takes the place of the
      // older one, whose events are gone then, so there are never more than two files. The stream
      // is closed before renaming because some systems refuse to rename an open file.
      if (size + line.size() > EventLog::kLargestFile) {
        file.close();
        std::filesystem::rename(file_, older_, error);
        file.open(file_, std::ios::trunc);
        size = 0;
      }
      file << line;
      size += line.size();
    }
  }

  std::filesystem::path file_, older_;
  std::mutex waitingMutex_, fileMutex_;
  std::vector<Entry> waiting_;
  std::jthread thread_;
};

SYSTEM(90, EventLogWriter);

}  // namespace

void EventLog::Write(Entry entry) {
  if (!EventLogWriter::current) return;
  // Stamped here and not when written, so the wait in the queue doesn't shift the time. A time set
  // by the caller is overwritten.
  entry.time = engine::Engine::Get().RealTime();
  EventLogWriter::current->Add(std::move(entry));
}

std::vector<Entry> EventLog::Read() {
  return EventLogWriter::current ? EventLogWriter::current->Read() : std::vector<Entry>();
}

}  // namespace platform
