/*
 * Opens a bundle and makes its assets on request. Open has ReadList check the header, unpack the
 * list and index the entries by name; LoadAsset finds an entry there and has MakeAsset build it
 * from parts that are read and unpacked as needed. Prepare may fill three maps with half-made
 * results beforehand, and MakeAsset takes them out again. The index and all these maps are keyed
 * by or point to elements of `entries`, so that vector must not change after ReadList. The open
 * file is shared with the readers given to audio clips and atlas pages, which can therefore
 * outlive the bundle.
 */
#include "engine/files/BundleFile.h"

#include "engine/animation/Clip.h"
#include "engine/audio/Audio.h"
#include "engine/core/JsonRecords.h"
#include "engine/core/Log.h"
#include "engine/core/ParseJson.h"
#include "engine/core/Strings.h"
#include "engine/draw/SpriteAtlas.h"
#include "engine/files/BundleFormat.h"
#include "engine/text/Font.h"
#include "engine/text/FontLibrary.h"

#include <fcntl.h>
#include <stdexcept>
#include <sys/mman.h>
#include <unistd.h>
#include <zstd.h>

namespace {
// 256 MiB, or 268435456 bytes. Memory is set aside by the size a part claims before any of it is
// unpacked, so this bounds what a damaged number can ask for.
constexpr std::uint64_t MaxUnpackedSize = 256u << 20;

std::vector<std::uint8_t> Unpack(std::string_view packed)
{
    // The two answers for an unknown size and for an unreadable frame are the highest numbers of
    // this type, so the one comparison below catches both. Empty input, which is what a failed
    // Source::Read gives, ends there too.
    const unsigned long long size = ZSTD_getFrameContentSize(packed.data(), packed.size());
    if (size > MaxUnpackedSize) // also when it is unknown
        throw std::runtime_error("it is damaged");
    std::vector<std::uint8_t> bytes(size);
    const std::size_t unpacked = ZSTD_decompress(bytes.data(), bytes.size(), packed.data(), packed.size());
    // The checksum that BundleWriter::Pack puts into a part is compared while unpacking, so
    // altered bytes come out as an error here.
    if (ZSTD_isError(unpacked) || unpacked != size)
        throw std::runtime_error("it is damaged");
    return bytes;
}

// Turns the parser's error text into an exception, so that damage in a list, table or clip reaches
// the same handlers as damage in the packing.
template <class T> T ParseOrThrow(const std::string& text)
{
    T record;
    if (std::string error; !ParseRecord(text, record, &error))
        throw std::runtime_error(error);
    return record;
}
}

// The opened file. Any thread may read in it.
class BundleFile::Source {
public:
    explicit Source(const std::string& name)
        : file(open(name.c_str(), O_RDONLY | O_CLOEXEC))
    {
        if (file < 0)
            throw std::runtime_error("there is no such file");
    }
    Source(const Source&) = delete;
    Source& operator=(const Source&) = delete;
    ~Source() { close(file); }

    // Seeking moves the descriptor's own position, which disturbs no reader because Read uses
    // pread. A failed seek gives -1, which counts as size 0.
    std::uint64_t Size() const
    {
        return static_cast<std::uint64_t>(std::max<off_t>(0, lseek(file, 0, SEEK_END)));
    }

    // Answers whether the file has as much.
    bool Read(std::uint64_t offset, std::span<char> buffer) const
    {
        while (!buffer.empty()) {
            // pread takes its offset with each call and shares no position, which is what lets
            // several threads read at once. It may deliver less than was asked for, so the loop
            // goes on behind what has come; 0 means the end of the file.
            const ssize_t count = pread(file, buffer.data(), buffer.size(), static_cast<off_t>(offset));
            if (count <= 0)
                return false;
            offset += static_cast<std::uint64_t>(count);
            buffer = buffer.subspan(static_cast<std::size_t>(count));
        }
        return true;
    }
    // "" when the file ends before.
    std::string Read(std::uint64_t offset, std::uint64_t size) const
    {
        // The whole size is set aside before reading, so callers pass sizes that ReadList has
        // compared with the file's.
        std::string bytes(size, '\0');
        return Read(offset, bytes) ? bytes : "";
    }

private:
    int file;
};

// A font's file in memory. Once loaded, texts can use it for as long as somebody holds it.
class BundleFile::FontFile {
public:
    // The key is the length together with a hash of the bytes. The file itself lies in memory and
    // has no name in any folder, only a descriptor.
    explicit FontFile(const std::vector<std::uint8_t>& bytes)
        : key(bytes.size(),
            std::hash<std::string_view> {}({ reinterpret_cast<const char*>(bytes.data()), bytes.size() }))
        , file(memfd_create("font", MFD_CLOEXEC))
    {
        if (file < 0 || write(file, bytes.data(), bytes.size()) != static_cast<ssize_t>(bytes.size())) {
            // A constructor that throws gets no destructor call, so the descriptor has to be
            // closed here.
            close(file);
            throw std::runtime_error("its font file finds no room");
        }
    }
    FontFile(const FontFile&) = delete;
    FontFile& operator=(const FontFile&) = delete;
    ~FontFile()
    {
        // Only the copy that was given to the library is forgotten. This comes before closing,
        // because the name contains the descriptor's number, which the system may hand out again
        // for another file.
        if (isLoaded)
            FontLibrary::Get().ForgetFile(Name());
        close(file);
    }

    // Several languages have the same file: it is loaded once, for all of them.
    static std::shared_ptr<FontFile> Load(std::shared_ptr<FontFile> font)
    {
        // Shared by all bundles. The weak pointers keep no font alive: when the last holder lets
        // go, the entry expires and the next equal file is loaded afresh. There is no lock, so
        // calls must not overlap.
        static std::map<Key, std::weak_ptr<FontFile>> loaded;
        std::weak_ptr<FontFile>& known = loaded[font->key];
        // The newcomer is dropped with `isLoaded` still false, so its destructor leaves the
        // library alone.
        if (std::shared_ptr<FontFile> same = known.lock())
            return same;
        font->isLoaded = FontLibrary::Get().LoadFile(font->Name());
        if (!font->isLoaded)
            throw std::runtime_error("its font file is not usable");
        // Remembered only after loading has worked; after a failure the entry stays empty and the
        // next equal file is tried again.
        known = font;
        return font;
    }

private:
    // By which the font library can open it.
    std::string Name() const { return "/proc/self/fd/" + std::to_string(file); }

    using Key = std::pair<std::size_t, std::size_t>; // equal for equal files
    Key key;
    int file;
    bool isLoaded = false;
};

// Constructor and destructor stand here because destroying `atlasTables` needs the whole
// AtlasTable type, which the header only declares.
BundleFile::BundleFile() = default;
BundleFile::~BundleFile() = default;

std::unique_ptr<BundleFile> BundleFile::Open(const std::string& file, std::string& error)
{
    // The constructor is private, so std::make_unique could not call it.
    std::unique_ptr<BundleFile> bundle { new BundleFile };
    try {
        bundle->ReadList(file);
        return bundle;
    } catch (const std::exception& e) {
        error = file + " cannot be opened as a bundle: " + e.what();
        return nullptr;
    }
}

// Leaves the bundle half filled when it throws; Open then discards it.
void BundleFile::ReadList(const std::string& file)
{
    fileName = file;
    source = std::make_shared<Source>(file);
    const std::uint64_t fileSize = source->Size();
    BundleHeader header;
    const std::string start = source->Read(0, sizeof header);
    std::copy(start.begin(), start.end(), reinterpret_cast<char*>(&header));
    // A file shorter than the header gives an empty `start`. Nothing is copied then and `header`
    // keeps its default signature, which would match, so emptiness needs its own test.
    if (start.empty() || header.signature != BundleHeader::Signature)
        throw std::runtime_error("it is none");
    // The header has been read whole, so the file is at least that long and the subtraction cannot
    // wrap. With a header of 16 bytes, a file of 100 leaves at most 84 for the list.
    if (header.listSize > fileSize - sizeof header)
        throw std::runtime_error("it is cut short");

    const std::vector<std::uint8_t> text = Unpack(source->Read(sizeof header, header.listSize));
    entries = ParseOrThrow<BundleList>({ text.begin(), text.end() }).assets;
    dataStart = sizeof header + header.listSize;

    const std::uint64_t dataSize = fileSize - dataStart;
    // From here on pointers to the entries are kept, so the vector must already have its final
    // content.
    for (const Entry& entry : entries) {
        if (entry.path.starts_with('/') || entry.path.find("..") != std::string::npos)
            throw std::runtime_error("it has an asset with a bad name");
        // Compared by subtraction, since offset + size could wrap around for damaged numbers. With
        // 100 bytes of data, a part at 60 of size 50 fails because only 40 are left. Later reads
        // rely on this.
        for (const Part& part : entry.parts)
            if (part.offset > dataSize || part.size > dataSize - part.offset)
                throw std::runtime_error("it is cut short");
        // "ui/ui_common/button_green.png" is entered as it stands, as "ui/ui_common/button_green"
        // and as "button_green". Without a folder the second would equal the key, so it is left
        // out.
        entriesByName.emplace(entry.path, &entry);
        if (entry.path.find('/') != std::string::npos)
            entriesByName.emplace(entry.path.substr(0, entry.path.rfind('.')), &entry);
        entriesByName.emplace(entry.Key(), &entry);
    }
}

const BundleFile::Entry* BundleFile::Find(std::string_view name, AssetType type) const
{
    // Assets of different types may share a name, so all matches are searched for the type. Equal
    // names keep the order of the list, and the first of the type wins. Only the name asked for is
    // put in lower case here; the stored paths must already be.
    const auto [begin, end] = entriesByName.equal_range(Strings::ToLower(name));
    for (auto found = begin; found != end; ++found)
        if (found->second->type == type)
            return found->second;
    return nullptr;
}

bool BundleFile::Has(std::string_view name, AssetType type) const
{
    return Find(name, type) != nullptr;
}

Asset* BundleFile::LoadAsset(std::string_view name, AssetType type)
{
    const Entry* entry = Find(name, type);
    if (!entry)
        return nullptr;
    // Sprites have no place in `assets`; their atlas owns them. The entry's key is used because
    // the request may have been a whole path.
    if (type == AssetType::Sprite)
        return FindSprite(entry->Key());
    // The place is taken before the asset is made. If making it throws, null stays there, so later
    // requests answer null without trying or logging again.
    auto [asset, isNew] = assets.try_emplace(entry);
    if (isNew) {
        try {
            asset->second = MakeAsset(*entry);
        } catch (const std::exception& e) {
            Log::Error("{}: {} cannot be read: {}", fileName, entry->path, e.what());
        }
    }
    return asset->second.get();
}

Asset* BundleFile::LoadAny(std::string_view name)
{
    // When several types share the name, whichever entry is found decides the type.
    const auto found = entriesByName.find(Strings::ToLower(name));
    return found == entriesByName.end() ? nullptr : LoadAsset(name, found->second->type);
}

void BundleFile::RemakeTemplates()
{
    for (auto asset = assets.begin(); asset != assets.end();) {
        if (asset->first->type == AssetType::Template) {
            // Moved rather than destroyed, so pointers to old templates stay valid until the
            // bundle goes. With the place erased, the next request makes the template again, also
            // one that had failed before.
            oldTemplates.push_back(std::move(asset->second));
            asset = assets.erase(asset);
        } else
            ++asset;
    }
}

Sprite* BundleFile::FindSprite(std::string_view key) const
{
    // Looks only through what has been loaded; a failed asset is null here and the cast passes
    // over it. The map is ordered by the entries' addresses, so of two atlases with the same key
    // the one earlier in the list wins.
    for (const auto& [entry, asset] : assets)
        if (const auto* atlas = dynamic_cast<const SpriteAtlas*>(asset.get()))
            if (Sprite* sprite = atlas->FindSprite(key))
                return sprite;
    return nullptr;
}

std::unique_ptr<Asset> BundleFile::MakeAsset(const Entry& entry)
{
    const std::string& name = entry.name;
    switch (entry.type) {
    case AssetType::Template: {
        // Taking the node out means a prepared result is used once and then freed. A template made
        // again after RemakeTemplates is read from the file.
        auto prepared = parsedTemplates.extract(&entry);
        const auto json = prepared ? std::move(prepared.mapped()) : ReadTemplate(entry);
        return std::make_unique<Template>(name, *json);
    }
    case AssetType::Text:
        return std::make_unique<TextAsset>(name, ReadText(entry));
    case AssetType::Clip:
        return std::make_unique<AnimationClip>(name, ParseOrThrow<AnimationClip::Content>(ReadText(entry)));
    case AssetType::Audio:
        // The clip gets a function instead of bytes. It holds the open file, not the bundle, and
        // throws to whoever calls it when the part is damaged.
        return std::make_unique<AudioClip>(
            name, [read = ReaderOf(entry.parts.at(0))] { return Unpack(read()); });
    case AssetType::Font: {
        auto files = unpackedFonts.extract(&entry);
        // Part 0 lists the families, the others are the font files. Keeping them in `fontFiles`
        // holds them loaded for as long as the bundle lives.
        for (std::shared_ptr<FontFile>& file : files ? std::move(files.mapped()) : UnpackFont(entry))
            fontFiles.push_back(FontFile::Load(std::move(file)));
        return std::make_unique<Font>(name, ParseOrThrow<std::vector<std::string>>(ReadText(entry)));
    }
    case AssetType::Atlas: {
        auto prepared = atlasTables.extract(&entry);
        const auto table = prepared ? std::move(prepared.mapped()) : ReadTable(entry);
        std::vector<PackedPixels> pages;
        // Part 0 is the table, so page i lies in part i + 1: three parts give pages 0 and 1. Pages
        // without a line in the table get a default Page.
        for (std::size_t i = 0; i + 1 < entry.parts.size(); ++i) {
            const auto [width, height] = i < table->pages.size() ? table->pages[i] : AtlasTable::Page {};
            pages.emplace_back(width, height,
                [source = source, part = entry.parts[i + 1], start = dataStart](
                    std::size_t place, std::span<char> buffer) {
                    // Pages are read straight from the file by place, without Unpack. The test
                    // keeps a read inside its own part: of 1000 bytes, 100 from place 900 are
                    // read, 101 are refused.
                    return place + buffer.size() <= part.size
                        && source->Read(start + part.offset + place, buffer);
                });
        }
        return std::make_unique<SpriteAtlas>(name, *table, std::move(pages));
    }
    // Data has no asset class and is fetched with ReadBytes. LoadAsset answers null for it without
    // a log line.
    default:
        return nullptr;
    }
}

std::vector<std::shared_ptr<BundleFile::FontFile>> BundleFile::UnpackFont(const Entry& entry) const
{
    std::vector<std::shared_ptr<FontFile>> files;
    // Starts behind the list of families. The files are only unpacked here, not given to
    // FontLibrary, so Prepare can do this on its own thread.
    for (std::size_t part = 1; part < entry.parts.size(); ++part)
        files.push_back(std::make_shared<FontFile>(ReadPart(entry, part)));
    return files;
}

std::unique_ptr<const AtlasTable> BundleFile::ReadTable(const Entry& atlas) const
{
    return std::make_unique<const AtlasTable>(ParseOrThrow<AtlasTable>(ReadText(atlas)));
}

std::unique_ptr<const Json> BundleFile::ReadTemplate(const Entry& entry) const
{
    return std::make_unique<const Json>(ParseJson(ReadText(entry)));
}

// Fills only the three maps of prepared results and touches neither `assets` nor FontLibrary.
// MakeAsset takes from these maps without a lock, so this must have finished before the first
// load.
void BundleFile::Prepare(const std::function<bool(const Entry&)>& willLoad)
{
    for (const Entry& entry : entries) {
        try {
            if (entry.type == AssetType::Font)
                unpackedFonts.emplace(&entry, UnpackFont(entry));
            if (entry.type == AssetType::Template)
                parsedTemplates.emplace(&entry, ReadTemplate(entry));
            // The type is tested first, so `willLoad` is asked about atlases only. A table nobody
            // fetches would stay in memory as long as the bundle.
            if (entry.type == AssetType::Atlas && willLoad(entry))
                atlasTables.emplace(&entry, ReadTable(entry));
        } catch (const std::exception&) {
            // Loading the asset meets the same fault and says so.
        }
    }
}

std::optional<std::string> BundleFile::ReadBytes(std::string_view name)
{
    // The order decides when several types share the name: Data comes first.
    for (AssetType type :
        { AssetType::Data, AssetType::Text, AssetType::Template, AssetType::Clip, AssetType::Audio }) {
        const Entry* entry = Find(name, type);
        if (!entry)
            continue;
        try {
            return ReadText(*entry);
        } catch (const std::exception& e) {
            Log::Error("{}: {} cannot be read: {}", fileName, entry->path, e.what());
            // A damaged match ends the search, so the bytes of another type are not handed out in
            // its place.
            return std::nullopt;
        }
    }
    return std::nullopt;
}

std::function<std::string()> BundleFile::ReaderOf(const Part& part) const
{
    // The offset is made absolute here: with the data starting at 500, a part at 20 is read from
    // 520. A failed read gives "", which Unpack turns into an exception.
    return [file = source, offset = dataStart + part.offset, size = part.size] {
        return file->Read(offset, size);
    };
}

std::vector<std::uint8_t> BundleFile::ReadPart(const Entry& entry, std::size_t index) const
{
    // at() throws for a part that the entry lacks, and the callers' handlers for std::exception
    // catch that as well.
    return Unpack(ReaderOf(entry.parts.at(index))());
}

std::string BundleFile::ReadText(const Entry& entry) const
{
    const std::vector<std::uint8_t> bytes = ReadPart(entry, 0);
    return { bytes.begin(), bytes.end() };
}

// Load has no general body, so a type without a specialization here fails to link. The casts are
// unchecked: each type must be paired with the AssetType for which MakeAsset makes that class.
template <> Template* BundleFile::Load(std::string_view name)
{
    return static_cast<Template*>(LoadAsset(name, AssetType::Template));
}
template <> TextAsset* BundleFile::Load(std::string_view name)
{
    return static_cast<TextAsset*>(LoadAsset(name, AssetType::Text));
}
template <> Sprite* BundleFile::Load(std::string_view name)
{
    return static_cast<Sprite*>(LoadAsset(name, AssetType::Sprite));
}
template <> SpriteAtlas* BundleFile::Load(std::string_view name)
{
    return static_cast<SpriteAtlas*>(LoadAsset(name, AssetType::Atlas));
}
template <> Font* BundleFile::Load(std::string_view name)
{
    return static_cast<Font*>(LoadAsset(name, AssetType::Font));
}
template <> AnimationClip* BundleFile::Load(std::string_view name)
{
    return static_cast<AnimationClip*>(LoadAsset(name, AssetType::Clip));
}
template <> AudioClip* BundleFile::Load(std::string_view name)
{
    return static_cast<AudioClip*>(LoadAsset(name, AssetType::Audio));
}
