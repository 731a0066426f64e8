/*
 * Builds a bundle in memory: Pack compresses single parts, Add appends them to `data` and notes
 * where they lie, and Bytes puts the header and the packed list in front.
 */
#include "engine/files/BundleWriter.h"

#include "engine/core/JsonRecords.h"
#include "engine/core/Strings.h"
#include "engine/files/BundleFormat.h"

#include <zstd.h>

std::string BundleWriter::Pack(std::string_view bytes)
{
    const std::unique_ptr<ZSTD_CCtx, decltype(&ZSTD_freeCCtx)> context { ZSTD_createCCtx(), &ZSTD_freeCCtx };
    ZSTD_CCtx_setParameter(context.get(), ZSTD_c_compressionLevel, 9);
    // With the checksum in the frame, unpacking fails for altered bytes.
    ZSTD_CCtx_setParameter(context.get(), ZSTD_c_checksumFlag, 1);
    std::string packed(ZSTD_compressBound(bytes.size()), '\0');
    packed.resize(ZSTD_compress2(context.get(), packed.data(), packed.size(), bytes.data(), bytes.size()));
    return packed;
}

void BundleWriter::Add(std::string_view path, AssetType type, const std::vector<std::string>& packedParts)
{
    BundleFile::Entry& entry = entries.emplace_back();
    entry.path = Strings::ToLower(path);
    const std::string_view fileName = path.substr(path.rfind('/') + 1);
    entry.name = fileName.substr(0, fileName.rfind('.'));
    entry.type = type;
    for (const std::string& part : packedParts) {
        // The offset is taken before appending: after a first part of 100 bytes the second lies at
        // 100.
        entry.parts.push_back({ data.size(), part.size() });
        data += part;
    }
}

std::string BundleWriter::Bytes() const
{
    // Offsets count from the list's end, so its packed size, known only now, does not change them.
    const std::string list = Pack(RecordText(BundleList { name, entries }));
    BundleHeader header;
    header.listSize = list.size();
    std::string bytes(reinterpret_cast<const char*>(&header), sizeof header);
    return bytes + list + data;
}
