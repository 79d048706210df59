/*
 * Splits an address into its query parameters and passes it to a single listener. A link that
 * arrives before there is a listener waits in one slot, where a later one replaces it; Listen then
 * delivers it at once.
 */
#include "platform/deep_links.h"

#include <optional>

#include "engine/net/encoding.h"

namespace platform {

namespace {
std::function<void(const DeepLinks::Link&)> listener;
std::optional<DeepLinks::Link> waiting;
}  // namespace

DeepLinks::Link DeepLinks::Parse(std::string_view address) {
  Link link{std::string(address), {}};
  size_t question = address.find('?');
  if (question == std::string_view::npos) return link;
  std::string_view query = address.substr(question + 1);
  query = query.substr(0, query.find('#'));
  while (!query.empty()) {
    // With "?a=1&&b#c" the query is "a=1&&b": a gets "1", the empty pair is skipped, and b, having
    // no equals sign, gets an empty value.
    size_t end = std::min(query.find('&'), query.size());
    std::string_view pair = query.substr(0, end);
    query.remove_prefix(std::min(end + 1, query.size()));
    size_t equals = std::min(pair.find('='), pair.size());
    if (equals == 0) continue;
    link.query[engine::UrlDecode(pair.substr(0, equals))] =
        engine::UrlDecode(pair.substr(std::min(equals + 1, pair.size())));
  }
  return link;
}

void DeepLinks::Activate(std::string_view address) {
  waiting = Parse(address);
  linkActivated(*waiting);
  // The slot is emptied before the listener runs, so a call to Listen from inside it doesn't
  // deliver the link again.
  if (listener) listener(*std::exchange(waiting, std::nullopt));
}

void DeepLinks::Listen(std::function<void(const Link&)> activated) {
  listener = std::move(activated);
  if (waiting && listener) listener(*std::exchange(waiting, std::nullopt));
}

}  // namespace platform
