#pragma once

#include "engine/core/BackgroundWork.h"
#include "engine/net/Http.h"

#include <cstdint>
#include <memory>
#include <optional>
#include <string>

class BundleFile;

// What a request waits for: a bundle file that is being downloaded, checked and opened, or only opened.
class BundleOperation {
public:
    struct Target {
        std::string file; // where the bundle lies or will lie
        std::string hash; // of its bytes; "" for one that is not checked
        bool opens = true;
        std::string packed = {}; // the file whose place it takes; "" for none
    };

    static std::unique_ptr<BundleOperation> Open(Target target);
    // The limit is 0 for none.
    static std::unique_ptr<BundleOperation> Download(const std::string& url, Target target, float timeLimit);
    ~BundleOperation();

    // Moves on; call it each frame.
    bool IsDone();
    std::uint64_t BytesReceived() const;
    // When it is done: "" for success.
    const std::string& Error() const { return error; }
    bool IsMissing() const { return request && request->Status() == 404; }
    // The file is whole, but of another format, or with hardly anything of what the packed bundle has.
    bool IsPoor() const { return isPoor; }
    // Null when the file could not be opened as a bundle, or is not used.
    std::unique_ptr<BundleFile> TakeBundle();

private:
    explicit BundleOperation(Target newTarget);
    void StoreDownload();
    void OpenFile();

    Target target;
    bool wantsLowQuality;
    std::shared_ptr<HttpRequest> request;
    std::string error;
    std::unique_ptr<BundleFile> bundle;
    bool isPoor = false;
    std::optional<BackgroundWork> work; // last: it uses the others until its end
};
