// Sends and receives JSON over HTTP, for servers without a websocket. HttpPost2 is asynchronous. All other requests
// block until the server responds, so send them from a worker thread. They throw std::runtime_error if no response
// arrives.
#pragma once

#include "engine/device/Http.h"
#include "engine/scene/Routine.h"
#include "net/VtCommandFunction.h"
#include "net/VtNetFunction.h"

// Describes a failed HTTP request for an error report.
struct HttpPostError {
    Text message, stackTrace, ip, account, nickName, cmd, jsonData;
    RECORD_TYPE(HttpPostError)
};

namespace HttpUtility {

using Path = std::vector<std::string>;

// Appends path segments to the base URL, and escapes them.
std::string MakePath(const std::string& url, const Path& parameter);

HttpRequest HttpGet(const std::string& url, const Path& parameter);
// Sends JSON. If `security` is set, compresses the JSON with VtNetFunction::Compress. Some servers require this.
HttpRequest HttpPostJson(const std::string& url, std::string json, bool security);
// Returns the HTTP status.
int HttpDelete(const std::string& url, const std::string& path);
// The response's body. Throws std::runtime_error if the status is 400 or above.
std::string ReadText(const HttpRequest& answer);

template <class T>
std::optional<T> HttpGet(const std::string& url, const Path& parameter) {
    return VtNetFunction::ToObject<T>(ReadText(HttpGet(url, parameter)));
}
template <class P>
HttpRequest HttpPostPerform(const std::string& url, const P& parameter, bool security) {
    return HttpPostJson(url, VtNetFunction::ToJson(parameter), security);
}
template <class P>
std::string HttpPostBase(const std::string& url, const P& parameter, bool security) {
    return ReadText(HttpPostPerform(url, parameter, security));
}
// The first overload returns the HTTP status, and the second returns the record in the response.
template <class P>
int HttpPost(const std::string& url, const P& parameter, const Path& path = {}) {
    return HttpPostPerform(MakePath(url, path), parameter, false).Status();
}
template <class T, class P>
std::optional<T> HttpPost(const std::string& url, const P& parameter, const Path& path = {}) {
    return VtNetFunction::ToObject<T>(HttpPostBase(MakePath(url, path), parameter, false));
}
// Returns the response's body, which is decompressed if `security` is set.
template <class P>
std::string HttpPostToString(const std::string& url, const P& parameter, bool security, const Path& path) {
    std::string text = HttpPostBase(MakePath(url, path), parameter, security);
    return security && !text.empty() ? VtNetFunction::Decompress(text) : text;
}

// Posts a record asynchronously as the form field "mesg" and passes the outcome to a VtCommandFunction: the response
// text, CONNECT_ERROR, or SERVER_TIMEOUT after 1000 seconds.
Routine HttpPost2(std::string url, std::shared_ptr<VtCommandFunction> func, std::string json, Path parameter);
template <class P>
    requires(!std::is_convertible_v<const P&, std::string>)
Routine HttpPost2(const std::string& url, std::shared_ptr<VtCommandFunction> func, const P& data,
                  const Path& parameter) {
    return HttpPost2(url, std::move(func), VtNetFunction::ToJson(data), parameter);
}

}  // namespace HttpUtility
