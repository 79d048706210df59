/*
 * Turns a chat message into a gzip-packed record and back. Writing and reading walk the same fixed
 * sequence: header, library, description of the class and its members, the nested enum value,
 * three texts, the time, the end mark. The reader checks the descriptive parts against the
 * constants that the writer puts out, so a change to one sequence needs the same change in the
 * other. A mismatch travels up as Reader::Damaged and becomes an empty optional in
 * ByteArrayToMessageWrapper.
 */
#include "game/social/chat/chat_message.h"

#include "engine/net/gzip.h"
#include "engine/net/record_stream.h"
#include "game/data/player/names.h"

namespace game {

namespace {

using Format = engine::RecordFormat;
using Writer = engine::RecordWriter;
using Reader = engine::RecordReader;

constexpr std::string_view kLibrary = "Scripts, Version=0.0.0.0, Culture=neutral, PublicKeyToken=null",
                           kClass = "Tolvanex.Zelto.Chat.ChatMessageWrapper",
                           kEnum = "Tolvanex.Zelto.Chat.ChatMessageWrapper+MessageType";
constexpr std::string_view kMembers[] = {"Type", "TextContent", "Sender", "SenderPublicId", "TimeStamp"};
// Runs parallel to kMembers: entry i tells how member i is stored, and the values follow in that
// order too. A new member needs a place in both arrays, in Read and in SerializeMessageWrapper.
constexpr Format::Kind kKinds[] = {Format::ClassKind, Format::StringKind, Format::StringKind,
                                   Format::StringKind, Format::PrimitiveKind};
constexpr size_t kLongestExpanded = 16 << 10;  // bytes
constexpr int32_t kEnumId = -3, kFirstTextId = 4;

// A null text leaves its id unused, so the others keep theirs: without a sender, 5 is skipped and
// the public id is still written with 6.
void WriteText(Writer& out, std::string_view text, bool isNull, int32_t id) {
  isNull ? out.Put(Format::Null) : out.PutString(text, id);
}

std::string ReadText(Reader& in) {
  std::string text = in.GetString();
  if (!IsUtf8(text)) throw Reader::Damaged();
  return text;
}

ChatMessageWrapper Read(Reader& in) {
  in.ExpectHeader();
  const int32_t library = in.ExpectLibrary(kLibrary);

  in.Expect(Format::Class);
  in.Expect(Format::kRootId);
  in.ExpectText(kClass);
  in.Expect<int32_t>(std::size(kMembers));
  for (std::string_view name : kMembers) in.ExpectText(name);
  for (Format::Kind kind : kKinds) in.Expect(kind);
  in.ExpectText(kEnum);
  in.Expect(library);
  in.Expect(Format::Int64);
  in.Expect(library);

  ChatMessageWrapper message;
  in.Expect(Format::Class);
  // Read past without a check, so a writer that numbers the enum object differently is still
  // understood.
  in.Get<int32_t>();  // its id
  in.ExpectText(kEnum);
  in.Expect<int32_t>(1);
  in.ExpectText("value__");
  in.Expect(Format::PrimitiveKind);
  in.Expect(Format::Int32);
  in.Expect(library);
  message.Type = static_cast<ChatMessageWrapper::MessageType>(in.Get<int32_t>());
  message.TextContent = ReadText(in);
  message.Sender = ReadText(in);
  message.SenderPublicId = ReadText(in);
  message.TimeStamp = in.Get<int64_t>();
  in.ExpectEnd();
  return message;
}

}  // namespace

std::string ChatHelpers::SerializeMessageWrapper(const ChatMessageWrapper& message) {
  Writer out;
  out.PutHeader();
  out.PutLibrary(kLibrary);

  out.Put(Format::Class);
  out.Put(Format::kRootId);
  out.Put(kClass);
  out.Put(int32_t{std::size(kMembers)});
  for (std::string_view name : kMembers) out.Put(name);
  for (Format::Kind kind : kKinds) out.Put(kind);
  out.Put(kEnum);
  out.Put(Format::kLibraryId);
  out.Put(Format::Int64);
  out.Put(Format::kLibraryId);

  out.Put(Format::Class);
  out.Put(kEnumId);
  out.Put(kEnum);
  out.Put(int32_t{1});
  out.Put(std::string_view("value__"));
  out.Put(Format::PrimitiveKind);
  out.Put(Format::Int32);
  out.Put(Format::kLibraryId);
  out.Put(static_cast<int32_t>(message.Type));
  // Empty content is still written as a string, while an empty name or public id becomes null.
  WriteText(out, message.TextContent, false, kFirstTextId);
  WriteText(out, message.Sender, message.Sender.empty(), kFirstTextId + 1);
  WriteText(out, message.SenderPublicId, message.SenderPublicId.empty(), kFirstTextId + 2);
  out.Put(message.TimeStamp);
  out.Put(Format::End);
  return engine::Gzip(out.bytes);
}

std::optional<ChatMessageWrapper> ChatHelpers::ByteArrayToMessageWrapper(std::string_view bytes) {
  const std::optional<std::string> expanded = engine::Gunzip(bytes, kLongestExpanded);
  if (!expanded) return {};
  try {
    Reader in(*expanded);
    return Read(in);
  } catch (const Reader::Damaged&) {
    return {};
  }
}

}  // namespace game
