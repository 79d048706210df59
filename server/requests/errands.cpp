/*
 * Looks a result up by name, or else keeps the work for Run and throws to end the request.
 */
#include "server/requests/errands.h"

namespace server {

const std::string& Errands::ResultOf(const std::string& name, std::function<std::string()> work) {
  auto known = results_.find(name);
  if (known != results_.end()) return known->second.get();
  next_ = std::packaged_task<std::string()>(std::move(work));
  results_[name] = next_.get_future().share();
  throw Underway();
}

}  // namespace server
