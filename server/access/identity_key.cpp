/*
 * Keeps the RSA key for identity tokens in the loginKey table and signs with it. The key is stored
 * at the first Sign; until then PublicKey gives an empty string. Keys travel as PEM text and are
 * parsed anew for each use, into OpenSSL objects that unique_ptr frees when something throws, too.
 */
#include "server/access/identity_key.h"

#include <openssl/evp.h>
#include <openssl/pem.h>
#include <openssl/rsa.h>

#include <memory>
#include <stdexcept>

#include "engine/net/encoding.h"
#include "server/requests/errands.h"
#include "server/storage/database.h"

namespace server {

namespace {

using Key = std::unique_ptr<EVP_PKEY, decltype(&EVP_PKEY_free)>;

template <class Write>
std::string Pem(Write write) {
  std::unique_ptr<BIO, decltype(&BIO_free)> memory(BIO_new(BIO_s_mem()), BIO_free);
  if (!memory || write(memory.get()) != 1) throw std::runtime_error("the identity key can't be written");
  char* text = nullptr;
  // text points into the BIO's own memory, so it has to be copied before the BIO is freed.
  long length = BIO_get_mem_data(memory.get(), &text);
  return std::string(text, static_cast<size_t>(length));
}

Key Read(const std::string& pem) {
  // The BIO reads pem in place without copying it, so pem has to outlive it.
  std::unique_ptr<BIO, decltype(&BIO_free)> source(BIO_new_mem_buf(pem.data(), static_cast<int>(pem.size())),
                                                   BIO_free);
  Key key(PEM_read_bio_PrivateKey(source.get(), nullptr, nullptr, nullptr), EVP_PKEY_free);
  if (!key) throw std::runtime_error("the identity key can't be read");
  return key;
}

std::string NewPrivateKey() {
  constexpr unsigned kBits = 2048;
  Key key(EVP_RSA_gen(kBits), EVP_PKEY_free);
  if (!key) throw std::runtime_error("no identity key could be made");
  return Pem([&key](BIO* to) {
    return PEM_write_bio_PrivateKey(to, key.get(), nullptr, nullptr, 0, nullptr, nullptr);
  });
}

// The same for all who ask before it is stored.
const std::string& FirstPrivateKey() {
  // Made once per process, even when several threads ask at the same time. If making it throws,
  // the next call tries again.
  static const std::string pem = NewPrivateKey();
  return pem;
}

}  // namespace

std::string IdentityKey::PrivateKey() const {
  auto known = database_.Query("SELECT privateKey FROM loginKey");
  return known.Next() ? known.Text(0) : "";
}

std::string IdentityKey::PublicKey() const {
  const std::string pem = PrivateKey();
  if (pem.empty()) return "";
  Key key = Read(pem);
  return Pem([&key](BIO* to) { return PEM_write_bio_PUBKEY(to, key.get()); });
}

std::string IdentityKey::Sign(const std::string& payload, Errands& errands) const {
  if (PrivateKey().empty())
    database_.Run("INSERT INTO loginKey VALUES (1, ?)", errands.ResultOf("identity key", FirstPrivateKey));
  // A JWT's signature covers the encoded header and payload together with the dot between them.
  std::string text =
      engine::ToBase64Url(R"({"alg":"RS256","typ":"JWT"})") + "." + engine::ToBase64Url(payload);
  // Read back from the table, so that the signature fits the key from which PublicKey derives its
  // half.
  Key key = Read(PrivateKey());
  std::unique_ptr<EVP_MD_CTX, decltype(&EVP_MD_CTX_free)> context(EVP_MD_CTX_new(), EVP_MD_CTX_free);
  // This size is an upper bound. EVP_DigestSign sets length to what it has written, 256 bytes for
  // a key of 2048 bits.
  size_t length = static_cast<size_t>(EVP_PKEY_get_size(key.get()));
  std::string signature(length, '\0');
  if (EVP_DigestSignInit(context.get(), nullptr, EVP_sha256(), nullptr, key.get()) != 1 ||
      EVP_DigestSign(context.get(), reinterpret_cast<unsigned char*>(signature.data()), &length,
                     reinterpret_cast<const unsigned char*>(text.data()), text.size()) != 1)
    throw std::runtime_error("a token can't be signed");
  signature.resize(length);
  return text + "." + engine::ToBase64Url(signature);
}

}  // namespace server
