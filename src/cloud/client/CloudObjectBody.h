#pragma once

#include "cloud/client/CloudObject.h"
#include "cloud/client/HeadLoader.h"

// A text or picture that is kept with a record. The record has to be on the server.
class CloudObjectBody {
public:
    explicit CloudObjectBody(const CloudObject& of)
        : object(of)
    {
    }

    // The text, or "" when it can't be had.
    void DownLoadText(Callback<const std::string&, const CloudRequestState&> onEnd) const;
    void UploadTextBody(const std::string& text, CloudCallback onEnd) const;
    void UploadImgBody(const std::string& jpeg, CloudCallback onEnd) const;
    // Everybody can then read it at the address that it answers, "" when it can't be done.
    void Publish(Callback<const std::string&> onEnd) const;

private:
    std::string Url() const;
    std::shared_ptr<HttpRequest> Make(HttpRequest::Method method, const std::string& url,
        CloudRequestKind kind, std::string body = {}) const;

    CloudObject object;
};
