/*
 * Checks that packing a chat message and reading it back keeps its fields, and that damaged bytes
 * give either a message or an empty result. The damage is drawn from a fixed seed, so a failure
 * can be repeated.
 */
#include <gtest/gtest.h>

#include "engine/math/numbers.h"
#include "engine/net/gzip.h"
#include "game/social/chat/chat_message.h"

using namespace game;
using Kind = ChatMessageWrapper::MessageType;

namespace {

TEST(ChatMessages, ArriveAsTheyWereSent) {
  const std::string texts[] = {"hi", "", "<b>hi</b>", "次のレースで会おう", std::string(3000, 'x')};
  for (const std::string& text : texts) {
    // The time needs more than 32 bits, so a field cut to an int would show.
    auto read = ChatHelpers::ByteArrayToMessageWrapper(
        ChatHelpers::SerializeMessageWrapper({Kind::Message, text, "", "ada", int64_t{1} << 33}));
    ASSERT_TRUE(read) << text;
    EXPECT_EQ(read->Type, Kind::Message);
    EXPECT_EQ(read->TextContent, text);
    EXPECT_EQ(read->Sender, "");
    EXPECT_EQ(read->SenderPublicId, "ada");
    EXPECT_EQ(read->TimeStamp, int64_t{1} << 33);
  }
}

// Whatever somebody's program sends into the channel, it is a message or nothing.
TEST(ChatMessages, SurviveTenThousandDamagedOnes) {
  const std::string packed = ChatHelpers::SerializeMessageWrapper({Kind::Message, "hello", "", "ada", 7});
  const std::string plain = engine::Gunzip(packed).value();
  engine::Random::Seed(1);
  int readable = 0;
  for (int i = 0; i < 10'000; ++i) {
    // Odd rounds damage the unpacked text and pack it again, so the damage gets past gzip's
    // checksum to the parser. Even rounds damage the packed bytes themselves.
    std::string bytes = i % 2 ? plain : packed;
    for (int changes = engine::Random::Range(1, 5); changes > 0; --changes)
      bytes[size_t(engine::Random::Range(0, int(bytes.size())))] = char(engine::Random::Range(0, 256));
    // Rounds 0 and 10 cut a packed message, 5 and 15 a plain one.
    if (i % 5 == 0) bytes.resize(size_t(engine::Random::Range(0, int(bytes.size()))));
    readable += ChatHelpers::ByteArrayToMessageWrapper(i % 2 ? engine::Gzip(bytes) : bytes).has_value();
  }
  EXPECT_GT(readable, 0) << "a changed letter is still a message";
  EXPECT_LT(readable, 5000);
  // Ten mebibytes of zeros pack into a few kilobytes, so the size of the input does not reveal it.
  EXPECT_FALSE(ChatHelpers::ByteArrayToMessageWrapper(engine::Gzip(std::string(10 << 20, 0))))
      << "it is a bomb";
}

}  // namespace
