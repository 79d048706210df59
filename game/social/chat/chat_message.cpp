#include "game/social/chat/chat_message.h"

#include <cstring>

#include "engine/net/gzip.h"
#include "game/data/player/names.h"

namespace game {

namespace {

constexpr std::string_view kLibrary = "Scripts, Version=0.0.0.0, Culture=neutral, PublicKeyToken=null",
                           kClass = "Tolvanex.Zelto.Chat.ChatMessageWrapper",
                           kEnum = "Tolvanex.Zelto.Chat.ChatMessageWrapper+MessageType";
constexpr std::string_view kMembers[] = {"Type", "TextContent", "Sender", "SenderPublicId", "TimeStamp"};
constexpr size_t kLongestExpanded = 16 << 10;  // bytes

enum Record : uint8_t { Header = 0, Class = 5, String = 6, Null = 10, End = 11, Library = 12 };
enum Kind : uint8_t { PrimitiveKind = 0, StringKind = 1, ClassKind = 4 };
enum Primitive : uint8_t { Int32 = 8, Int64 = 9 };

constexpr int32_t kRootId = 1, kLibraryId = 2, kEnumId = -3, kFirstTextId = 4;

class Writer {
 public:
  template <class Number>
  void Put(Number number) {
    bytes.append(reinterpret_cast<const char*>(&number), sizeof number);
  }
  // The length comes in groups of seven bits, the lowest first.
  void Put(std::string_view text) {
    size_t length = text.size();
    for (; length >= 0x80; length >>= 7) bytes += static_cast<char>(length | 0x80);
    bytes += static_cast<char>(length);
    bytes += text;
  }
  std::string bytes;
};

class Damaged {};

// Reads what Writer writes, and throws as soon as anything is different.
class Reader {
 public:
  explicit Reader(std::string_view bytes) : left_(bytes) {}

  template <class Number>
  Number Get() {
    Number number;
    std::memcpy(&number, Take(sizeof number).data(), sizeof number);
    return number;
  }
  std::string_view GetText() {
    size_t length = 0;
    for (int shift = 0;; shift += 7) {
      const uint8_t group = Get<uint8_t>();
      length |= size_t{group & 0x7fu} << shift;
      if (group < 0x80) break;
      if (shift >= 28) throw Damaged();
    }
    return Take(length);
  }
  template <class Number>
  void Expect(Number number) {
    if (Get<Number>() != number) throw Damaged();
  }
  void ExpectText(std::string_view text) {
    if (GetText() != text) throw Damaged();
  }
  bool AtEnd() const { return left_.empty(); }

 private:
  std::string_view Take(size_t count) {
    if (count > left_.size()) throw Damaged();
    std::string_view taken = left_.substr(0, count);
    left_.remove_prefix(count);
    return taken;
  }
  std::string_view left_;
};

void WriteText(Writer& out, std::string_view text, bool isNull, int32_t id) {
  if (isNull) return out.Put(Null);
  out.Put(String);
  out.Put(id);
  out.Put(text);
}

std::string ReadText(Reader& in) {
  const uint8_t record = in.Get<uint8_t>();
  if (record == Null) return "";
  if (record != String) throw Damaged();
  in.Get<int32_t>();  // its id
  std::string text(in.GetText());
  if (!IsUtf8(text)) throw Damaged();
  return text;
}

ChatMessageWrapper Read(Reader& in) {
  in.Expect<uint8_t>(Header);
  for (int32_t value : {kRootId, -1, 1, 0}) in.Expect(value);
  in.Expect<uint8_t>(Library);
  const int32_t library = in.Get<int32_t>();
  in.ExpectText(kLibrary);

  in.Expect<uint8_t>(Class);
  in.Expect(kRootId);
  in.ExpectText(kClass);
  in.Expect<int32_t>(std::size(kMembers));
  for (std::string_view name : kMembers) in.ExpectText(name);
  for (uint8_t kind : {ClassKind, StringKind, StringKind, StringKind, PrimitiveKind}) in.Expect(kind);
  in.ExpectText(kEnum);
  in.Expect(library);
  in.Expect<uint8_t>(Int64);
  in.Expect(library);

  ChatMessageWrapper message;
  in.Expect<uint8_t>(Class);
  in.Get<int32_t>();  // its id
  in.ExpectText(kEnum);
  in.Expect<int32_t>(1);
  in.ExpectText("value__");
  in.Expect<uint8_t>(PrimitiveKind);
  in.Expect<uint8_t>(Int32);
  in.Expect(library);
  message.Type = static_cast<ChatMessageWrapper::MessageType>(in.Get<int32_t>());
  message.TextContent = ReadText(in);
  message.Sender = ReadText(in);
  message.SenderPublicId = ReadText(in);
  message.TimeStamp = in.Get<int64_t>();
  in.Expect<uint8_t>(End);
  if (!in.AtEnd()) throw Damaged();
  return message;
}

}  // namespace

std::string ChatHelpers::SerializeMessageWrapper(const ChatMessageWrapper& message) {
  Writer out;
  out.Put(Header);
  for (int32_t value : {kRootId, -1, 1, 0}) out.Put(value);
  out.Put(Library);
  out.Put(kLibraryId);
  out.Put(kLibrary);

  out.Put(Class);
  out.Put(kRootId);
  out.Put(kClass);
  out.Put(int32_t{std::size(kMembers)});
  for (std::string_view name : kMembers) out.Put(name);
  for (Kind kind : {ClassKind, StringKind, StringKind, StringKind, PrimitiveKind}) out.Put(kind);
  out.Put(kEnum);
  out.Put(kLibraryId);
  out.Put(Int64);
  out.Put(kLibraryId);

  out.Put(Class);
  out.Put(kEnumId);
  out.Put(kEnum);
  out.Put(int32_t{1});
  out.Put(std::string_view("value__"));
  out.Put(PrimitiveKind);
  out.Put(Int32);
  out.Put(kLibraryId);
  out.Put(static_cast<int32_t>(message.Type));
  WriteText(out, message.TextContent, false, kFirstTextId);
  WriteText(out, message.Sender, message.Sender.empty(), kFirstTextId + 1);
  WriteText(out, message.SenderPublicId, message.SenderPublicId.empty(), kFirstTextId + 2);
  out.Put(message.TimeStamp);
  out.Put(End);
  return engine::Gzip(out.bytes);
}

std::optional<ChatMessageWrapper> ChatHelpers::ByteArrayToMessageWrapper(std::string_view bytes) {
  const std::optional<std::string> expanded = engine::Gunzip(bytes, kLongestExpanded);
  if (!expanded) return {};
  try {
    Reader in(*expanded);
    return Read(in);
  } catch (const Damaged&) {
    return {};
  }
}

}  // namespace game
