/*
 * Prepares the team chat for a set of pictures: empty, full, scrolled back, with invitations,
 * while writing, without consent and after an error. InTheChat makes the frame for them, with a
 * new team and the wanted consent, and then runs the step of the picture. The steps build on each
 * other, from Talk through ReadOlder to ReadOn. Messages are put straight into the view, and the
 * members are written into the team afterwards, so that names and portraits can be found for the
 * senders.
 */
#include "tests/journeys/pictures/sights.h"

#include "engine/ui/input_field.h"
#include "game/backend/requests/network_client.h"
#include "game/data/rewards/claim_answers.h"
#include "game/data/shipped/data_manager.h"
#include "game/foundation/flags.h"
#include "game/services/teams_service.h"
#include "game/social/chat/chat_tab_view.h"
#include "game/social/teams/teams_page.h"
#include "game/telemetry/consents.h"
#include "game/ui/pages_stack.h"

namespace journeys {

using namespace game;

namespace {

using Type = ChatMessageWrapper::MessageType;

// Short, Cyrillic, Japanese and very wide names, to try the layout. The position is the number
// that a message carries as its sender, and kRoles runs alongside and must be as long.
constexpr const char* kNames[] = {"Ada", "Константин Велик", "砂漠の疾風レーサー", "WWWWWWWWWWWWWWW"};
constexpr const char* kRoles[] = {"LEADER", "CO_LEADER", "MEMBER", "CO_LEADER"};

struct Said {
  int by;  // 0 is the player; beyond the last is somebody who has left
  const char* text;
  int minutesAgo;
};
// Oldest first, as they are added in this order. The ages lie on both sides of an hour and a day:
// 3000 minutes are two days and two hours, 61 are just over an hour, 44 are less.
constexpr Said kTalk[] = {
    {4, "bye", 3000},
    {1, "Кто сегодня едет? Нам не хватает трёх чистых приземлений до следующего сундука!", 1600},
    {2,
     "次のレースで会おう。砂丘の向こうで待ってるから、最後の坂でブレーキをかけないで思いきり飛んでくれ！それ"
     "から新しいタイヤを忘れずに。雨が降りそうだよ。",
     90},
    {0, "hi", 61},
    {3, "WWWWWWWWWWWWWWWWWWWW WWWWWWWWWWWWWWWWWWWW WWWWWWWWWWWWWWWWWWWW WWWWWWWWWWWWWWWW", 44},
    {0, "<b>hi</b> <color=#ff0000>all</color>, three clean landings to go. I take two of them tonight", 12},
    {1, "👍", 1},
};

ChatTabView& View() { return *Scenes::FindComponent<ChatTabView>(true); }

// An empty text falls back on the words of said. The sender's id has the same form as the publicId
// in FillTeam, which ties the two together, and an age of 12 minutes becomes a time 720 seconds
// before the server's.
void Say(const Said& said, Type type = Type::Message, const std::string& text = "") {
  const std::string id = "rider-" + std::to_string(said.by);
  const ChatMessageWrapper message{type, text.empty() ? said.text : text, id, id,
                                   NetworkClient::ServerTimeStamp() - said.minutesAgo * 60};
  View().AddMessage(message);
  View().UpdateView();
}

void FillTeam() {
  const ProfileDatabase& icons = DataManager::PlayerProfileDatabase();
  std::vector<TeamMember>& members = TeamsService::CurrentTeam()->members;
  members.clear();
  // For i = 2 this gives id 3, "rider-2" and the colour 100, 120, 90. The red part falls by 50
  // with each member and would go below zero at the sixth.
  for (int i = 0; i < int(std::size(kNames)); ++i)
    members.push_back(
        {.id = i + 1,
         .publicId = "rider-" + std::to_string(i),
         .name = kNames[i],
         .role = kRoles[i],
         .isPlayer = i == 0,
         .active = true,
         .icon = {icons.sprites[size_t(i)].id, {246, 243, 236, ""}, {200 - 50 * i, 60 * i, 90, ""}}});
}

// Everything is captured by value, because the returned function runs after this one has ended.
// The consent is set before the page opens, so that the chat meets it from the start.
Phone::Doing InTheChat(std::function<void(Player&)> then, bool consent = true) {
  return [=](Player& player) {
    player.GoHome();
    Consents::SetBool(Consents::FUNCTIONALITY_SDKS, consent);
    player.Press("TEAMS");
    player.Settle();
    PagesStack::Find<TeamsPage>("TEAMS")->CreateTeam("Night Riders", "", {"SKULL", {200, 60, 40, ""}});
    player.Settle();
    then(player);
    player.Wait(1);
  };
}

void SayAll(Player& player) {
  for (const Said& said : kTalk) Say(said);
  player.Settle();  // it has asked who they are
  // Filled in after the answer has come, so that these members are the ones that stay, and then
  // the rows are built again with their names.
  FillTeam();
  View().scrollRect->RegenerateItems();
}

void Talk(Player& player) {
  player.Press("Tabs/Chat");
  player.Wait(1);
  SayAll(player);
}

void ReadOlder(Player& player) {
  Talk(player);
  // A second round makes 14 messages, enough to scroll away from the end. The last two then arrive
  // while he is reading further up.
  SayAll(player);
  player.Wait(1);
  player.Drag("Chat/Talk/Messages", {0, -300});
  player.Wait(1);
  Say(kTalk[1]);
  Say(kTalk[3]);
}

void ReadOn(Player& player) {
  ReadOlder(player);
  player.Press("Talk/Marker");
}

void Invite(Player& player) {
  Talk(player);
  const std::string event = player.Post(
      "/api/custom-events/v2/create?biome=Random&levelId=&prizeValue=100&hourDuration=1&bikeId=&"
      "bikeTier=2&ownershipRequired=false");
  CustomEventResponse made;
  engine::FromJson(event, made);
  // Without an event in the answer the invitation is an empty object, and the picture is taken all
  // the same.
  const std::string invitation = made.customEvent ? engine::ToJson(*made.customEvent) : "{}";
  Say({1, "", 3}, Type::CustomEventInvite, invitation);
  Say({0, "", 2}, Type::CustomEventInvite, invitation);
  // The same event was sent by another and by the player himself; this one carries a bare code
  // that does not come from the event made above.
  Say({3, "", 1}, Type::CustomEventInvite, "{\"code\":\"GONE99\"}");
}

}  // namespace

std::vector<Sight> ChatSights() {
  return {
      {"chat-empty", InTheChat([](Player& player) { player.Press("Tabs/Chat"); })},
      {"chat-talk", InTheChat(Talk)},
      {"chat-older", InTheChat(ReadOlder)},
      {"chat-new", InTheChat(ReadOn)},
      {"chat-invitation", InTheChat(Invite)},
      {"chat-writing", InTheChat([](Player& player) {
         Talk(player);
         player.Type("Foot/Field", "Who is in for one more race before the sun goes down over the dunes?");
       })},
      {"chat-consent", InTheChat([](Player& player) { player.Press("Tabs/Chat"); }, false)},
      {"chat-off", InTheChat(
                       [](Player& player) {
                         player.Press("Tabs/Chat");
                         player.Press("MessageBox/Cancel");
                       },
                       false)},
      {"chat-lost", InTheChat([](Player& player) {
         Talk(player);
         // Set after the talk, so the error appears with messages already there.
         View().UpdateState(ChatController::Error);
       })},
  };
}

}  // namespace journeys
