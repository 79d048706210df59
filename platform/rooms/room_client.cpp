/*
 * Keeps a client's view of its room in step with the service, and estimates the service's clock.
 * Requests go out through Ask as soon as they are made; what comes back is read in Update, which
 * passes packets to Take and room events on to TakeEvent. Members, master and own number change
 * only with those events or when the room is forgotten. Any end merely sets ended_, and Update
 * turns that into one report.
 */
#include "platform/rooms/room_client.h"

#include <utility>

namespace platform {

using engine::PacketLink;
using std::chrono::steady_clock;

void RoomClient::Connect(const LinkRequest::Connector& connector) {
  if (link_ || request_.UnderWay()) return;
  request_.Begin(connector, [this](std::unique_ptr<PacketLink> link) {
    link_ = std::move(link);
    ended_ = !link_;
  });
}

void RoomClient::Disconnect() {
  if (!link_ && !request_.UnderWay()) return;
  link_.reset();
  request_.Drop();
  // Only noted here. The next Update, or the one that is running, clears the state and tells the
  // listener.
  ended_ = true;
}

void RoomClient::Update() {
  if (link_) {
    const bool closed = link_->state() == PacketLink::State::Closed;  // asked first: nothing comes after it
    for (const std::string& packet : link_->Receive()) {
      Take(packet);
      if (!link_) break;  // a report has led to the end
    }
    // Does nothing if a listener has already disconnected during the loop, so the end is still
    // reported once.
    if (closed) Disconnect();
    if (connected_ && link_) AskForTime();
  }
  // The flag is cleared before the report, so the listener may connect again from OnDisconnected,
  // and if that fails at once, the next Update reports it.
  if (!std::exchange(ended_, false)) return;
  ForgetRoom();
  leaving_ = 0;
  connected_ = false;
  listener_.OnDisconnected();
}

void RoomClient::ForgetRoom() {
  members_.clear();
  actorNumber_ = master_ = 0;
}

void RoomClient::LeaveRoom() {
  if (!link_) return;
  ForgetRoom();
  // Counts the LeftRoom answers still due. After leaving two rooms in quick succession it is 2,
  // and the first answer brings it to 1, so events of the second room are still ignored.
  ++leaving_;
  Ask({.kind = RoomRequest::Kind::Leave});
}

void RoomClient::Ask(const RoomRequest& request) {
  if (link_) link_->Send(WriteRoomMessage(request));
}

void RoomClient::SetProperties(const RoomProperties& properties) {
  Ask({.kind = RoomRequest::Kind::SetProperties, .properties = properties});
}

void RoomClient::JoinRandomRoom(int maxPlayers) {
  Ask({.kind = RoomRequest::Kind::JoinRandom, .maxPlayers = maxPlayers});
}

void RoomClient::CreateRoom(const std::string& name, int maxPlayers) {
  Ask({.kind = RoomRequest::Kind::Create, .room = name, .maxPlayers = maxPlayers});
}

void RoomClient::Call(const std::string& method, std::vector<std::string> arguments) {
  Ask({.kind = RoomRequest::Kind::Call,
       .call = RoomCall{.method = method, .arguments = std::move(arguments)}});
}

void RoomClient::Stream(std::string_view bytes) {
  if (link_) link_->Send(WriteStreamPiece(actorNumber_, bytes), engine::Delivery::Hasty);
}

const RoomMember* RoomClient::Member(int actorNumber) const {
  // The pointer leads into members_, so it holds only until the list changes.
  for (const RoomMember& member : members_)
    if (member.actorNumber == actorNumber) return &member;
  return nullptr;
}

void RoomClient::Take(const std::string& packet) {
  if (std::optional<StreamPiece> piece = ReadStreamPiece(packet)) {
    // Pieces from actors who aren't in the list are dropped, which includes those that arrive
    // after the room has been left.
    if (Member(piece->actorNumber)) listener_.OnStreamed(piece->actorNumber, piece->bytes);
  } else if (std::optional<RoomEvent> event = ReadRoomEvent(packet)) {
    TakeEvent(*event);
  }
}

void RoomClient::TakeEvent(const RoomEvent& event) {
  using Kind = RoomEvent::Kind;
  const bool ofARoom = event.kind != Kind::Connected && event.kind != Kind::JoinedLobby &&
                       event.kind != Kind::RoomList && event.kind != Kind::Clock &&
                       event.kind != Kind::LeftRoom;
  // Comes before the master is taken over, so late events of a room already left can't bring its
  // master back.
  if (ofARoom && leaving_ > 0) return;
  if (event.master != 0) master_ = event.master;
  switch (event.kind) {
    case Kind::Connected:
      connected_ = true;
      bestRoundTrip_ = -1;  // it may be another service, with another clock
      timesAsked_ = 0;
      // The clock's epoch, which is long past, so the first question goes out in the same Update.
      nextAsk_ = {};
      return;
    case Kind::JoinedLobby:
      return listener_.OnJoinedLobby();
    case Kind::RoomList:
      return;
    case Kind::JoinedRoom:
      if (event.members.empty()) return;
      members_ = event.members;
      // Relies on the service listing the newcomer, here this client, last.
      actorNumber_ = members_.back().actorNumber;
      return;
    case Kind::JoinFailed:
      return listener_.OnJoinRoomFailed();
    case Kind::LeftRoom:
      if (leaving_ > 0) --leaving_;
      return;
    case Kind::PlayerEntered:
      if (!event.members.empty()) members_.push_back(event.members[0]);
      return;
    case Kind::PlayerLeft:
      if (event.members.empty()) return;
      // Removed before the report, so a listener that looks at Members no longer finds the player
      // there.
      std::erase_if(members_, [number = event.members[0].actorNumber](const RoomMember& member) {
        return member.actorNumber == number;
      });
      return listener_.OnPlayerLeftRoom(event.members[0]);
    case Kind::Called:
      if (event.call) listener_.OnCalled(*event.call);
      return;
    case Kind::Clock: {
      // The answer that came back fastest says best how late it is over there.
      const int roundTrip = OwnClock() - event.clock;
      // The limit grows by one with each answer it is compared with. With a best of 40, an answer
      // after 45 ms raises it to 41 and is refused; one after 42 ms then raises it to 42 and is
      // accepted. An old best can't shut out newer answers for good.
      if (roundTrip < 0 || (bestRoundTrip_ >= 0 && roundTrip > ++bestRoundTrip_)) return;
      bestRoundTrip_ = roundTrip;
      // Assumes that the service read its clock halfway through the trip. Asked at 1000 and
      // answered at 1040 with a server time of 5000, the lead is 5000 - 1020 = 3980. Unsigned
      // numbers let the difference wrap without undefined behaviour.
      clockLead_ =
          static_cast<uint32_t>(event.serverTime) - static_cast<uint32_t>(event.clock + roundTrip / 2);
      return;
    }
  }
}

int32_t RoomClient::OwnClock() {
  // Counts from the first call, so the value means nothing outside this process.
  static const steady_clock::time_point start = steady_clock::now();
  return static_cast<int32_t>(
      std::chrono::duration_cast<std::chrono::milliseconds>(steady_clock::now() - start).count());
}

int32_t RoomClient::ServerTimestamp() const {
  // Added as unsigned for the same wrapping; compare two timestamps by their difference, not by
  // size.
  return static_cast<int32_t>(static_cast<uint32_t>(OwnClock()) + clockLead_);
}

// Often at first, then now and then: clocks drift by a few ms an hour.
void RoomClient::AskForTime() {
  constexpr int kAtFirst = 10;
  constexpr std::chrono::milliseconds kSoon{100}, kLater{5000};
  if (steady_clock::now() < nextAsk_) return;
  // The first nine questions are each followed by the short wait, the tenth and later ones by the
  // long one, so ten go out in about a second.
  nextAsk_ = steady_clock::now() + (++timesAsked_ < kAtFirst ? kSoon : kLater);
  Ask({.kind = RoomRequest::Kind::Clock, .clock = OwnClock()});
}

}  // namespace platform
