#include "framework/bundles/BundleOperation.h"

#include "engine/core/Log.h"
#include "engine/files/BundleFile.h"
#include "engine/files/Files.h"
#include "framework/bundles/BundleAsset.h"
#include "framework/bundles/BundleData.h"
#include "framework/bundles/BundleManifest.h"

#include <algorithm>
#include <map>
#include <utility>

namespace {
// A picture has no size of its own: it lies in an atlas.
std::uint64_t SizeOf(const BundleFile::Entry& entry)
{
    std::uint64_t size = 0;
    for (const BundleFile::Part& part : entry.parts)
        size += part.size;
    return size;
}

// Whoever publishes a bundle may leave something out, but not most of its pictures, or its texts.
bool HasEnough(const BundleFile& newer, const BundleFile& packed)
{
    constexpr int Tenth = 10;
    std::map<std::pair<AssetType, std::string>, std::uint64_t> sizes;
    for (const BundleFile::Entry& entry : newer.Entries())
        sizes[{ entry.type, entry.Key() }] = SizeOf(entry);
    std::map<AssetType, int> balance; // of what is there and what is missing
    for (const BundleFile::Entry& entry : packed.Entries()) {
        const auto found = sizes.find({ entry.type, entry.Key() });
        const bool isThere = found != sizes.end() && found->second * Tenth >= SizeOf(entry);
        balance[entry.type] += isThere ? 1 : -1;
    }
    return std::ranges::all_of(balance, [](const auto& kind) { return kind.second >= 0; });
}
}

BundleOperation::BundleOperation(Target newTarget)
    : target(std::move(newTarget))
    , wantsLowQuality(BundleAsset::WantsLowQuality())
{
}

BundleOperation::~BundleOperation()
{
    if (request)
        request->Abort();
}

std::unique_ptr<BundleOperation> BundleOperation::Open(Target target)
{
    std::unique_ptr<BundleOperation> operation { new BundleOperation(std::move(target)) };
    operation->work.emplace([self = operation.get()] { self->OpenFile(); });
    return operation;
}

std::unique_ptr<BundleOperation> BundleOperation::Download(
    const std::string& url, Target target, float timeLimit)
{
    std::unique_ptr<BundleOperation> operation { new BundleOperation(std::move(target)) };
    operation->request = HttpRequest::Make(HttpRequest::Method::Get, url);
    operation->request->SetTimeout(BundleData::PatienceSeconds).SetTimeLimit(timeLimit);
    operation->request->Send();
    return operation;
}

bool BundleOperation::IsDone()
{
    if (work)
        return work->IsDone();
    if (request->GetResult() == HttpRequest::Result::InProgress)
        return false;
    if (request->GetResult() != HttpRequest::Result::Success) {
        error = request->Error();
        return true;
    }
    work.emplace([this] {
        StoreDownload();
        if (error.empty() && target.opens)
            OpenFile();
    });
    return false;
}

std::uint64_t BundleOperation::BytesReceived() const
{
    return request ? static_cast<std::uint64_t>(request->BytesReceived()) : 0;
}

std::unique_ptr<BundleFile> BundleOperation::TakeBundle()
{
    return std::move(bundle);
}

// Only what has been asked for gets into the cache: not an error page, nor a file that was altered on its
// way.
void BundleOperation::StoreDownload()
{
    if (BundleManifest::HashOf(request->Body()) != target.hash)
        error = "the file is not the version asked for";
    else if (!Files::WriteSafely(target.file, request->Body()))
        error = "the file cannot be stored";
}

void BundleOperation::OpenFile()
{
    if (!target.hash.empty() && !request
        && BundleManifest::HashOf(Files::Read(target.file).value_or("")) != target.hash) {
        Log::Error("{} is missing or damaged", target.file);
        return;
    }
    std::string reason;
    bundle = BundleFile::Open(target.file, reason);
    if (!bundle)
        Log::WriteError(reason);
    const auto packed = target.packed.empty() ? nullptr : BundleFile::Open(target.packed, reason);
    isPoor = packed && !(bundle && HasEnough(*bundle, *packed));
    if (isPoor)
        bundle.reset();
    if (bundle)
        bundle->Prepare([this](const BundleFile::Entry& atlas) {
            return BundleAsset::IsLow(atlas.name) == wantsLowQuality;
        });
}
