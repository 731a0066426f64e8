/*
 * Makes picture files in memory and hands their bytes to LoadedPicture::On, which answers with a
 * sprite or with nothing. One test has SDL write small PNG, JPEG and BMP files from a blank
 * surface. The other builds a PNG by hand, part by part, that is small as a file but huge once
 * unpacked, and compares the peak memory of the process before and after it is refused.
 */
#include "engine/draw/LoadedPicture.h"
#include "engine/scene/Scene.h"

#include <SDL_image.h>
#include <gtest/gtest.h>
#include <sys/resource.h>
#include <zlib.h>

namespace {
using Surface = std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)>;
using Write = int (*)(SDL_Surface*, SDL_RWops*);

std::string FileOf(int width, int height, Write write)
{
    const Surface picture { SDL_CreateRGBSurfaceWithFormat(0, width, height, 24, SDL_PIXELFORMAT_RGB24),
        SDL_FreeSurface };
    std::string file(1 << 20, '\0');
    // The writers leave the stream open, so its position can still be asked for: it is the number
    // of bytes written, and the rest of the megabyte is cut off.
    SDL_RWops* out = SDL_RWFromMem(file.data(), static_cast<int>(file.size()));
    write(picture.get(), out);
    file.resize(static_cast<std::size_t>(SDL_RWtell(out)));
    SDL_RWclose(out);
    return file;
}

std::string Number(std::size_t value)
{
    // Highest byte first, as PNG wants it: 20000 is 0x4E20 and becomes 00 00 4E 20.
    std::string bytes;
    for (const int shift : { 24, 16, 8, 0 })
        bytes += static_cast<char>(value >> shift & 0xFF);
    return bytes;
}

std::string PngPart(const std::string& kind, const std::string& content)
{
    const std::string all = kind + content;
    const auto* bytes = reinterpret_cast<const Bytef*>(all.data());
    // The length counts the content alone, but the checksum covers the kind too.
    return Number(content.size()) + all + Number(crc32(0, bytes, static_cast<uInt>(all.size())));
}

// All black, with a bit for each pixel.
std::string LargePng(std::size_t side)
{
    // A row is one filter byte and side / 8 bytes, so the side must be a multiple of 8. For 20000
    // that is 20000 × 2501, about 50 million zeros.
    const std::string rows(side * (side / 8 + 1), '\0');
    uLongf size = compressBound(rows.size());
    std::string packed(size, '\0');
    compress(reinterpret_cast<Bytef*>(packed.data()), &size, reinterpret_cast<const Bytef*>(rows.data()),
        rows.size());
    packed.resize(size);
    return "\x89PNG\r\n\x1a\n" + PngPart("IHDR", Number(side) + Number(side) + std::string("\1\0\0\0\0", 5))
        + PngPart("IDAT", packed) + PngPart("IEND", "");
}

long MostMegabytes()
{
    rusage used {};
    getrusage(RUSAGE_SELF, &used);
    // Linux counts this peak in kilobytes. It never falls, so a brief use of memory shows too.
    return used.ru_maxrss / 1024;
}
}

TEST(LoadedPictureTest, PicturesOfTheKnownKindsAreShown)
{
    Node* node = Node::Create("Picture");
    const Write png = [](SDL_Surface* picture, SDL_RWops* out) { return IMG_SavePNG_RW(picture, out, 0); };
    const Write jpeg
        = [](SDL_Surface* picture, SDL_RWops* out) { return IMG_SaveJPG_RW(picture, out, 0, 90); };
    const Write bmp = [](SDL_Surface* picture, SDL_RWops* out) { return SDL_SaveBMP_RW(picture, out, 0); };
    for (const Write write : { png, jpeg }) {
        const std::string file = FileOf(30, 20, write);
        const Sprite* sprite = LoadedPicture::On(*node, file);
        ASSERT_TRUE(sprite);
        EXPECT_EQ(sprite->Size().x, 30);
        EXPECT_FALSE(LoadedPicture::On(*node, file.substr(0, 20)));
        EXPECT_FALSE(LoadedPicture::On(*node, FileOf(20, 5000, write)));
    }
    EXPECT_FALSE(LoadedPicture::On(*node, FileOf(30, 20, bmp)));
    EXPECT_FALSE(LoadedPicture::On(*node, ""));
    Scene::Clear();
}

TEST(LoadedPictureTest, ASmallFileDoesNotFillTheMemory)
{
    Node* node = Node::Create("Picture");
    const std::string file = LargePng(20'000);
    EXPECT_LT(file.size(), 1u << 20);
    const long before = MostMegabytes();
    EXPECT_FALSE(LoadedPicture::On(*node, file));
    EXPECT_LT(MostMegabytes(), before + 100);
    Scene::Clear();
}
