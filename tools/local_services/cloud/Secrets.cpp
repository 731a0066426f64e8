#include "local_services/cloud/Secrets.h"

#include "engine/core/Clock.h"

#include <fmt/format.h>
#include <openssl/crypto.h>
#include <openssl/evp.h>
#include <openssl/rand.h>
#include <openssl/sha.h>
#include <stdexcept>
#include <vector>

namespace {
constexpr int SaltBytes = 16, RandomBytes = 16, IdBytes = 8;

std::string Hex(const std::vector<unsigned char>& bytes)
{
    return fmt::format("{:02x}", fmt::join(bytes, ""));
}

std::string RandomHex(int count)
{
    std::vector<unsigned char> bytes(static_cast<std::size_t>(count));
    if (RAND_bytes(bytes.data(), count) != 1)
        throw std::runtime_error("There is no chance");
    return Hex(bytes);
}

std::string Stretch(const std::string& password, const std::string& salt)
{
    constexpr std::uint64_t Cost = 1 << 14, BlockSize = 8, Threads = 1, MostMemory = 64 << 20;
    std::vector<unsigned char> hash(32);
    const auto* saltBytes = reinterpret_cast<const unsigned char*>(salt.data());
    if (EVP_PBE_scrypt(password.data(), password.size(), saltBytes, salt.size(), Cost, BlockSize, Threads,
            MostMemory, hash.data(), hash.size())
        != 1)
        throw std::runtime_error("A password cannot be hashed");
    return Hex(hash);
}
}

std::string Secrets::Random()
{
    return RandomHex(RandomBytes);
}

std::string Secrets::HashOf(const std::string& secret)
{
    std::vector<unsigned char> hash(SHA256_DIGEST_LENGTH);
    SHA256(reinterpret_cast<const unsigned char*>(secret.data()), secret.size(), hash.data());
    return Hex(hash);
}

std::string Secrets::PasswordHash(const std::string& password)
{
    const std::string salt = RandomHex(SaltBytes);
    return salt + Stretch(password, salt);
}

bool Secrets::Fits(const std::string& password, const std::string& hash)
{
    if (hash.size() < SaltBytes * 2)
        return false;
    const std::string salt = hash.substr(0, SaltBytes * 2);
    const std::string tried = salt + Stretch(password, salt);
    return tried.size() == hash.size() && CRYPTO_memcmp(tried.data(), hash.data(), hash.size()) == 0;
}

std::string Secrets::NewId()
{
    static const Ticks UnixStart = DateTime { .year = 1970 }.ToTicks();
    const auto seconds = static_cast<std::uint32_t>((Clock::UtcNow() - UnixStart) / TicksPerSecond);
    return fmt::format("{:08x}", seconds) + RandomHex(IdBytes);
}
