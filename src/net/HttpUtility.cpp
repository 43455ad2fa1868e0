/*
 * Sends requests to a server in two ways. HttpGet, HttpPostJson and HttpDelete go through
 * Finished, which waits for the reply and throws if the request failed; an HTTP error status
 * throws only in ReadText. HttpPost2 waits frame by frame instead, and hands the reply or an error
 * code to the command function.
 */
#include "net/HttpUtility.h"

#include "core/diagnostics/VtDebug.h"
#include "engine/scene/Clock.h"

DESCRIBE(HttpPostError, void, FIELD(message), FIELD(stackTrace), FIELD(ip), FIELD(account), FIELD(nickName), FIELD(cmd),
         FIELD(jsonData))

namespace {

// Percent-encodes everything but letters, digits and four other characters.
std::string Encode(std::string_view text) {
    constexpr std::string_view digits = "0123456789ABCDEF";
    std::string encoded;
    // The bytes are unsigned because a negative char isn't valid for isalnum and would give a
    // negative index after the shift. A space is 32, with the halves 2 and 0, and becomes %20.
    for (unsigned char c : text) {
        bool isPlain = std::isalnum(c) || std::string_view("-_.~").find(char(c)) != std::string_view::npos;
        if (isPlain)
            encoded += char(c);
        else
            encoded += {'%', digits[c >> 4], digits[c & 15]};
    }
    return encoded;
}

HttpRequest Finished(HttpRequest request) {
    request.Wait();
    if (!request.Error().empty()) throw std::runtime_error("The server did not answer: " + request.Error());
    return request;
}

}  // namespace

std::string HttpUtility::MakePath(const std::string& url, const Path& parameter) {
    std::string path = url;
    for (const std::string& piece : parameter) {
        if (!path.ends_with('/')) path += '/';
        // Slashes are encoded too, so the piece a/b stays one segment, a%2Fb.
        path += Encode(piece);
    }
    return path;
}

HttpRequest HttpUtility::HttpGet(const std::string& url, const Path& parameter) {
    return Finished(HttpRequest::Get(MakePath(url, parameter)));
}

HttpRequest HttpUtility::HttpPostJson(const std::string& url, std::string json, bool security) {
    if (security) json = VtNetFunction::Compress(json);
    return Finished(
        HttpRequest::Send("POST", url, std::move(json), {.headers = {{"Content-Type", "application/json"}}}));
}

int HttpUtility::HttpDelete(const std::string& url, const std::string& path) {
    return Finished(HttpRequest::Send("DELETE", MakePath(url, {path}), {})).Status();
}

std::string HttpUtility::ReadText(const HttpRequest& answer) {
    if (answer.Status() >= 400)
        throw std::runtime_error("The server answered with the status " + std::to_string(answer.Status()));
    return answer.Body();
}

// The parameters are copies, since the routine goes on after the caller's own variables may be
// gone.
Routine HttpUtility::HttpPost2(std::string url, std::shared_ptr<VtCommandFunction> func, std::string json,
                               Path parameter) {
    // The JSON is encoded so that an & or = inside it doesn't break up the form field mesg.
    HttpRequest request = HttpRequest::Send("POST", MakePath(url, parameter), "mesg=" + Encode(json),
                                            {.headers = {{"Content-Type", "application/x-www-form-urlencoded"}}});
    for (double waited = 0; !request.IsDone() && waited < 1000; waited += Clock::UnscaledFrameTime())
        co_await NextFrame();
    // This is tested first, because an unfinished request has no final error or status to judge.
    if (!request.IsDone()) {
        func->Execute(Ref_CmdResult::SERVER_TIMEOUT);
    } else if (!request.Error().empty() || request.Status() >= 400) {
        func->Execute(Ref_CmdResult::CONNECT_ERROR);
    } else {
        try {
            func->Execute(request.Body());
        } catch (const std::exception& error) {
            VtDebug::Crash_Critical_Exception(std::string("out:(") + error.what() + ")");
        }
    }
}
