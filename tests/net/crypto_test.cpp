#include "engine/net/crypto.h"

#include <gtest/gtest.h>

#include <set>

#include "engine/net/encoding.h"
#include "engine/net/gzip.h"

using namespace engine;

// Published test vectors: the server and older files must agree with these to the last bit.
TEST(Crypto, MatchesPublishedVectors) {
  EXPECT_EQ(Sha256Hex("abc"), "ba7816bf8f01cfea414140de5dae2223b00361a396177a9cb410ff61f20015ad");
  EXPECT_EQ(ToHex(HmacSha256("Jefe", "what do ya want for nothing?")),
            "5bdcc146bf60754e6a042426089575c75a003f089d2739839dec58b964ec3843");
  EXPECT_EQ(ToHex(Pbkdf2Sha1("password", "salt", 4096, 20)), "4b007901b765489abead49d926f721d065a429c1");
  EXPECT_EQ(ToHex(*AesCbcEncrypt(*FromHex("2b7e151628aed2a6abf7158809cf4f3c"),
                                 *FromHex("000102030405060708090a0b0c0d0e0f"),
                                 *FromHex("6bc1bee22e409f96e93d7e117393172a"), Padding::Zero)),
            "7649abac8119b246cee98e9b12e9197d");
}

TEST(Crypto, CiphersComeBackWithTheirPadding) {
  std::string key = RandomBytes(32), iv = RandomBytes(16);
  for (size_t length : {0, 1, 15, 16, 17, 1000}) {
    std::string text(length, 'x');
    std::string zero = *AesCbcEncrypt(key, iv, text, Padding::Zero);
    EXPECT_EQ(zero.size(), (length + 15) / 16 * 16);
    EXPECT_EQ(AesCbcDecrypt(key, iv, zero, Padding::Zero)->substr(0, length), text);
    std::string filled = *AesCbcEncrypt(key, iv, text, Padding::Pkcs7);
    EXPECT_EQ(filled.size(), length / 16 * 16 + 16);
    EXPECT_EQ(AesCbcDecrypt(key, iv, filled, Padding::Pkcs7), text);
  }
  EXPECT_FALSE(AesCbcDecrypt(key, iv, "no whole block", Padding::Zero));
  EXPECT_FALSE(AesCbcEncrypt("short key", iv, "text", Padding::Zero));
}

TEST(Crypto, GuidsAreDifferentAndWellFormed) {
  std::set<std::string> seen;
  for (int i = 0; i < 100; ++i) {
    std::string guid = NewGuid();
    EXPECT_EQ(guid.size(), 36u);
    EXPECT_EQ(guid.find_first_not_of("0123456789abcdef-"), guid.npos);
    EXPECT_TRUE(seen.insert(guid).second);
  }
}

TEST(Encoding, Base64InBothAlphabets) {
  const char* cases[][2] = {{"", ""}, {"f", "Zg=="}, {"fo", "Zm8="}, {"foo", "Zm9v"}, {"foob", "Zm9vYg=="}};
  for (auto [text, encoded] : cases) {
    EXPECT_EQ(ToBase64(text), encoded);
    EXPECT_EQ(FromBase64(encoded), text);
  }
  EXPECT_EQ(ToBase64Url("\xfb\xff\xfe\xff"), "-__-_w");
  EXPECT_EQ(FromBase64Url("-__-_w"), "\xfb\xff\xfe\xff");
  for (const char* wrong : {"Zg=", "Z", "Zm9v!A==", "Zm 9", "===="}) EXPECT_FALSE(FromBase64(wrong)) << wrong;
  EXPECT_FALSE(FromHex("abc"));
  EXPECT_FALSE(FromHex("zz"));
}

TEST(Encoding, QueryValues) {
  EXPECT_EQ(UrlEncode("a b&c=ü/1.5~"), "a%20b%26c%3D%C3%BC%2F1.5~");
  EXPECT_EQ(UrlDecode("a%20b+c%26%C3%BC"), "a b c&ü");
  EXPECT_EQ(UrlDecode("100%, 5%4"), "100%, 5%4");
}

TEST(Gzip, ComesBackAndRefusesDamage) {
  std::string text;
  for (int i = 0; i < 20000; ++i) text += std::to_string(i * 7919 % 1000);
  std::string packed = Gzip(text);
  EXPECT_TRUE(IsGzip(packed));
  EXPECT_LT(packed.size(), text.size());
  EXPECT_EQ(Gunzip(packed), text);
  EXPECT_EQ(Gunzip(Gzip("")), "");
  EXPECT_FALSE(Gunzip(packed.substr(0, packed.size() / 2)));
  EXPECT_FALSE(Gunzip("plain text"));
  EXPECT_FALSE(Gunzip(""));
  std::string damaged = packed;
  damaged[packed.size() / 2] ^= 0x55;
  EXPECT_FALSE(Gunzip(damaged));
}

TEST(Gzip, StopsAtItsLimit) {
  std::string packed = Gzip(std::string(5000, 'a'));
  EXPECT_TRUE(Gunzip(packed, 5000));
  EXPECT_FALSE(Gunzip(packed, 4999));
}
