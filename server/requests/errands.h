#pragma once

#include <functional>
#include <future>
#include <map>
#include <string>

namespace server {

// Work that takes longer than other players may wait, as the hash of a password. Whoever asks for a result
// that isn't there yet ends the request, which changes nothing: the work is done on another thread, and then
// the request runs again from its beginning.
class Errands {
 public:
  struct Underway {};  // no std::exception, so that nobody takes it for a failure

  // The name tells apart what one request asks for. Throws what the work has thrown.
  const std::string& ResultOf(const std::string& name, std::function<std::string()> work);
  void Run() { next_(); }  // on any thread

  // They have a queue of their own: a flood of them keeps nobody from signing in.
  bool forNewAccount = false;

 private:
  std::map<std::string, std::shared_future<std::string>> results_;
  std::packaged_task<std::string()> next_;
};

}  // namespace server
