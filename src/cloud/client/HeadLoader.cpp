/*
 * Gives a request the headers that its type of server wants. SetHead picks the form by the server
 * type in the parameters, and the kind of request then decides the content type and, for the older
 * form, whether the token goes along and which answer is accepted.
 */
#include "cloud/client/HeadLoader.h"

#include "engine/net/Http.h"

namespace {
using enum CloudRequestKind;

std::string QuillvaneContentType(CloudRequestKind kind)
{
    if (kind == UploadImage)
        return "image/jpeg";
    // Every kind but the two uploads is announced as JSON, including those that send no body.
    return kind == UploadText ? "text/plain;charset=utf-8" : "application/json;charset=utf-8";
}

void SetQuillvaneHead(HttpRequest& request, CloudRequestKind kind, const HeadParameters& to)
{
    // The token is sent with every kind, even while it is still empty before a login.
    request.SetHeader("quillvane-token", to.token)
        .SetHeader("Content-Type", QuillvaneContentType(kind))
        .SetHeader("quillvane-appid", to.appId);
}

std::string_view KiiContentType(CloudRequestKind kind)
{
    switch (kind) {
    case Register:
        return "application/vnd.kii.RegistrationRequest+json";
    case Query:
        return "application/vnd.kii.QueryRequest+json";
    case UpdateUser:
        return "application/vnd.kii.UserUpdateRequest+json";
    case Publish:
        return "application/vnd.kii.ObjectBodyPublicationRequest+json";
    case Login:
    case UpdateObject:
    case ServerCode:
        return "application/json";
    case UploadImage:
        return "image/jpeg";
    case UploadText:
        return "text/plain";
    default:
        // LoginWithToken, RefreshUser, Delete and DownLoad end here; the empty type makes
        // SetKiiHead leave out the header.
        return {};
    }
}

void SetKiiHead(HttpRequest& request, CloudRequestKind kind, const HeadParameters& to)
{
    request.SetHeader("x-kii-appid", to.appId).SetHeader("x-kii-appkey", to.appKey);
    // These two come before there is a token, so they identify themselves by app id and key alone.
    if (kind != Register && kind != Login)
        request.SetHeader("Authorization", "Bearer " + to.token);
    if (const std::string_view type = KiiContentType(kind); !type.empty())
        request.SetHeader("Content-Type", std::string(type));
    if (kind == DownLoad)
        request.SetHeader("Accept", "*/*");
    if (kind == Publish)
        request.SetHeader("Accept", "application/vnd.kii.ObjectBodyPublicationResponse+json");
}
}

void HeadLoader::SetHead(HttpRequest& request, CloudRequestKind kind, const HeadParameters& to)
{
    // Parameters that nobody has filled in have the type None and end in the exception.
    if (to.serverType == CloudServerType::Quillvane)
        SetQuillvaneHead(request, kind, to);
    else if (to.serverType == CloudServerType::Kii)
        SetKiiHead(request, kind, to);
    else
        throw std::logic_error("The cloud is asked before it is set up");
}
