/*
 * Compares, signs and awaits requests. The three waits share EndedAs and differ only in the kind
 * of end they accept; after another end the condition throws Abandoned.
 */
#include "game/backend/requests/request_entry.h"

#include "engine/net/crypto.h"
#include "engine/net/encoding.h"

namespace game {

bool RequestEntry::Equals(const RequestEntry& other) const {
  if (url != other.url) return false;
  // Bodies count only between two POSTs; otherwise an equal URL is enough.
  if (method != "POST" || other.method != "POST") return true;
  return payload == other.payload && binaryPayload == other.binaryPayload;
}

void RequestEntry::CalculateHMAC(std::string_view key) {
  // Without a method, URL or number, hmac stays as it was.
  if (method.empty() || url.empty() || sequenceNumber == 0) return;
  std::string text = method + ":" + url + ":" + std::to_string(sequenceNumber) + ":" + payload;
  hmac = engine::ToHex(engine::HmacSha256(key, text));
}

void RequestEntry::ReleaseCallbacks() {
  handler = nullptr;
  errorHandling.clear();
  successHandling.clear();
}

namespace {

Wait EndedAs(Request request, bool (RequestEntry::*wanted)() const) {
  return Until([request = std::move(request), wanted] {
    // With Ended as `wanted` this test can't fail, so that wait never throws here.
    if (request->Ended() && !std::invoke(wanted, request)) throw Abandoned();
    return request->Ended();
  });
}

}  // namespace

Wait Succeeded(Request request) { return EndedAs(std::move(request), &RequestEntry::Succeeded); }

Wait Completed(Request request) { return EndedAs(std::move(request), &RequestEntry::Completed); }

Wait Ended(Request request) { return EndedAs(std::move(request), &RequestEntry::Ended); }

}  // namespace game
