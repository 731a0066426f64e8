/*
 * Keeps secrets encrypted in memory and on disk, each under its name, and decrypts one when Get
 * asks for it. Open derives the device key from a random key file and the machine's id, then loads
 * the map through SafeFile. Set and Delete change the map and pass a copy of it to the background
 * writer, so plain text does not reach the file. Open must come before the other calls that read
 * or write secrets, as they need the key and the path.
 */
#include "engine/core/JsonRecords.h"
#include "engine/core/Log.h"
#include "engine/core/Routine.h"
#include "engine/files/Files.h"
#include "engine/files/Preferences.h"
#include "engine/files/SafeFile.h"

#include <array>
#include <fmt/format.h>
#include <map>
#include <openssl/evp.h>
#include <openssl/rand.h>

namespace {
using Bytes = std::vector<std::uint8_t>;

// A sealed secret is nonce, encrypted text and tag in a row: 5 bytes of text become 12 + 5 + 16 =
// 33.
constexpr int NonceSize = 12;
constexpr int TagSize = 16;
constexpr std::size_t KeySize = 32;

std::map<std::string, Bytes, std::less<>> secrets; // encrypted
SafeFile secretsFile;
std::array<std::uint8_t, KeySize> deviceKey;
struct {
    std::string file, random;
    bool isStored = false;
} key; // what the device's key is made of; without it nobody can read the secrets again

struct CipherDeleter {
    void operator()(EVP_CIPHER_CTX* context) const { EVP_CIPHER_CTX_free(context); }
};
using Cipher = std::unique_ptr<EVP_CIPHER_CTX, CipherDeleter>;

void StoreKey()
{
    key.isStored = Files::WriteSafely(key.file, key.random);
}

// The key is made of a random file and of what tells this machine from others, so that copied files are of no
// use.
void PrepareKey(const std::string& keyFile)
{
    key = { keyFile, Files::Read(keyFile).value_or("") };
    // A key file of any other length counts as none, and a new key takes its place. Secrets sealed
    // under an earlier key then fail their check in Decrypt.
    key.isStored = key.random.size() == KeySize;
    if (!key.isStored) {
        key.random.resize(KeySize);
        RAND_bytes(reinterpret_cast<unsigned char*>(key.random.data()), KeySize);
        StoreKey();
    }
    const std::string source = key.random + Files::Read("/etc/machine-id").value_or("");
    // SHA-256 yields 32 bytes, just what AES-256 takes as its key. The same file and machine id
    // give the same key at each start.
    EVP_Digest(source.data(), source.size(), deviceKey.data(), nullptr, EVP_sha256(), nullptr);
}

// The secret's name is part of what is checked, so that one cannot be put in another's place.
Bytes Encrypt(std::string_view name, std::string_view text)
{
    Bytes sealed(NonceSize + text.size() + TagSize);
    std::uint8_t* const body = sealed.data() + NonceSize;
    // GCM must not use a nonce twice under one key, so each call draws its own. It is no secret
    // and stays in front of the text for Decrypt to read.
    RAND_bytes(sealed.data(), NonceSize);
    const Cipher cipher { EVP_CIPHER_CTX_new() };
    int length = 0;
    EVP_EncryptInit_ex(cipher.get(), EVP_aes_256_gcm(), nullptr, deviceKey.data(), sealed.data());
    // With no output buffer, the name is covered by the tag but not encrypted or stored in the
    // result.
    EVP_EncryptUpdate(cipher.get(), nullptr, &length, reinterpret_cast<const std::uint8_t*>(name.data()),
        static_cast<int>(name.size()));
    EVP_EncryptUpdate(cipher.get(), body, &length, reinterpret_cast<const std::uint8_t*>(text.data()),
        static_cast<int>(text.size()));
    EVP_EncryptFinal_ex(cipher.get(), body + length, &length);
    // The tag exists only after the final step. GCM does not pad, so the tag goes right behind as
    // many bytes as the text has.
    EVP_CIPHER_CTX_ctrl(cipher.get(), EVP_CTRL_GCM_GET_TAG, TagSize, body + text.size());
    return sealed;
}

std::optional<std::string> Decrypt(std::string_view name, Bytes sealed)
{
    // Below 28 bytes the subtraction in the next step would wrap around to a huge size. Exactly 28
    // is an empty text.
    if (sealed.size() < NonceSize + TagSize)
        return std::nullopt;
    std::string text(sealed.size() - NonceSize - TagSize, '\0');
    std::uint8_t* const body = sealed.data() + NonceSize;
    auto* const out = reinterpret_cast<std::uint8_t*>(text.data());
    const Cipher cipher { EVP_CIPHER_CTX_new() };
    int length = 0;
    EVP_DecryptInit_ex(cipher.get(), EVP_aes_256_gcm(), nullptr, deviceKey.data(), sealed.data());
    EVP_DecryptUpdate(cipher.get(), nullptr, &length, reinterpret_cast<const std::uint8_t*>(name.data()),
        static_cast<int>(name.size()));
    EVP_DecryptUpdate(cipher.get(), out, &length, body, static_cast<int>(text.size()));
    EVP_CIPHER_CTX_ctrl(cipher.get(), EVP_CTRL_GCM_SET_TAG, TagSize, body + text.size());
    // The text is already filled in by now, but it counts only if the tag matches. Another key,
    // another name or a changed byte ends here.
    if (EVP_DecryptFinal_ex(cipher.get(), out + length, &length) != 1)
        return std::nullopt;
    return text;
}

void Save()
{
    if (!key.isStored)
        StoreKey();
    secretsFile.Write([copy = secrets] { return nlohmann::json(copy).dump(); });
}

// The disk was full when the game was first started. Without its key, the player's account would be lost.
Routine KeepTrying()
{
    constexpr float SecondsToNextTry = 10;
    while (!key.isStored || secretsFile.HasFailed()) {
        co_await Seconds(SecondsToNextTry);
        Save();
    }
}
}

namespace SecureStore {
void Open(const std::string& file)
{
    // The key must be ready before Get or Set can run, as both use deviceKey.
    PrepareKey(file + ".key");
    secrets.clear();
    secretsFile.Open(file, [](std::string_view text) { return ParseRecord(text, secrets); });
    if (!key.isStored)
        KeepTrying();
}

std::string Get(std::string_view key)
{
    const auto found = secrets.find(key);
    // A missing secret and one that cannot be decrypted both answer an empty string; only the
    // second is logged.
    if (found == secrets.end())
        return {};
    const std::optional<std::string> text = Decrypt(key, found->second);
    if (!text)
        Log::ErrorOnce("A secret was written on another device and cannot be read");
    return text.value_or("");
}

void Set(std::string_view key, std::string_view value)
{
    secrets.insert_or_assign(std::string(key), Encrypt(key, value));
    Save();
}

void Delete(std::string_view key)
{
    if (const auto found = secrets.find(key); found != secrets.end()) {
        secrets.erase(found);
        Save();
    }
}

std::string NewSecret()
{
    std::array<std::uint8_t, 16> bytes;
    RAND_bytes(bytes.data(), static_cast<int>(bytes.size()));
    // Two digits for each byte, with a leading zero where needed: 10 gives 0a, so 16 bytes make 32
    // characters.
    return fmt::format("{:02x}", fmt::join(bytes, ""));
}
}
