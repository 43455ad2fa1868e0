/*
 * Runs one websocket session: it splits incoming frames on the socket's thread, then handles them
 * on the main thread as pushes, the login's answer or replies. Send enters a written request that
 * has a callback in `transactions`; a reply, a timeout or TakeUnanswered takes it out again. Open
 * needs a connection owned by a shared_ptr, and CheckTimeouts must be called regularly, or waiting
 * requests and logins never time out. Callbacks leave their members or the list before they are
 * called, because they may call back into the connection.
 */
#include "net/VtSessionConnection.h"

#include "engine/base/JsonMapper.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/device/Crypto.h"
#include "engine/device/WebSocket.h"
#include "engine/scene/MainThread.h"

namespace {

constexpr std::string_view loginUri = "session://v2/app/login";

// Matched anywhere in a URI, with case. OnMessage tests for pushes first, so a keyword must not
// occur in loginUri or a request's URI, or the replies would go to the push listener.
constexpr std::string_view keyGsmKeywordArray[] = {"login/UserTutorialsGsm",
                                                   "login/FoodInfosGsm",
                                                   "login/UserAchievementInfoGsm",
                                                   "login/UserRequestResultGsm",
                                                   "login/UserMarketSalesGsm",
                                                   "login/TimelineInfoGsm",
                                                   "login/GoodsDiscountRateInfoGsm",
                                                   "login/GuestBookInfoGsm",
                                                   "login/FriendInfosGsm",
                                                   "login/BlockingIdsGsm",
                                                   "login/BlockerIdsGsm",
                                                   "quest/AddedUserQuestGsm",
                                                   "kick/KickUserGsm",
                                                   "ChatCsm",
                                                   "GuildMemberInfosGsm"};

// Starts at 1 because 0 means that no number is set.
int32_t DrawNumber() { return Random::Range(1, INT32_MAX); }

// The parts of a frame. The body stays text here, so that a login reply of a megabyte is parsed only once.
struct Frame {
    std::string uri;
    // Stays 0 if the header has no "txNo".
    int32_t transactionNo = 0;
    std::string body;
};

// Reads a frame. If the body is damaged, returns the frame without a body, so that the request fails at once. Returns
// nullopt if the text doesn't start like a frame.
std::optional<Frame> ReadFrame(const std::string& text) {
    Frame frame;
    try {
        JsonReader reader(text);
        if (!reader.Read() || reader.GetToken() != JsonToken::ArrayStart) return std::nullopt;
        if (!reader.Read() || reader.GetToken() != JsonToken::String) return std::nullopt;
        frame.uri = reader.GetText();
        if (!reader.Read() || reader.GetToken() != JsonToken::ObjectStart) return std::nullopt;
        while (reader.Read() && reader.GetToken() == JsonToken::PropertyName) {
            const bool isNumber = reader.GetText() == "txNo";
            reader.Read();
            // Takes the whole value, even a nested one, so that the loop continues at the next
            // name of the header itself.
            const auto value = reader.Skip();
            if (isNumber) frame.transactionNo = int32_t(ParseJson(value).ToInt());
        }
        // A frame such as ["a",{"txNo":7}] ends here: it keeps its URI and the number 7, but has
        // an empty body.
        if (!reader.Read() || reader.GetToken() != JsonToken::ObjectStart) return frame;
        frame.body = reader.Skip();
        while (reader.Read() && reader.GetToken() != JsonToken::ArrayEnd) reader.Skip();
    } catch (const JsonException&) {
        frame.body.clear();
    }
    return frame;
}

// The members of a reply's body; no status if the body is malformed.
struct Reply {
    std::optional<int32_t> status;
    std::optional<std::string> desc;
    Text content;
};

// Accepts the members in any order and skips unknown ones. A status in quotes counts as missing.
// Content must be an object or null; if it is a list, for example, the whole reply comes back
// empty, and the caller sees no status.
Reply ReadReplyBody(const std::string& body) {
    Reply reply;
    try {
        JsonReader reader(body);
        reader.Read();
        while (reader.Read() && reader.GetToken() == JsonToken::PropertyName) {
            std::string name(reader.GetText());
            reader.Read();
            if (name == "status" && (reader.GetToken() == JsonToken::Int || reader.GetToken() == JsonToken::Long))
                reply.status = int32_t(reader.GetInt());
            else if (name == "desc" && reader.GetToken() == JsonToken::String)
                reply.desc = std::string(reader.GetText());
            else if (name == "content" && reader.GetToken() == JsonToken::ObjectStart)
                reply.content = Text(reader.Skip());
            else if (name == "content" && reader.GetToken() != JsonToken::Null)
                return {};
            else
                reader.Skip();
        }
    } catch (const JsonException&) {
        return {};
    }
    return reply;
}

}  // namespace

std::string VtSessionRequest::RequestString() const {
    JsonWriter writer;
    Value frame = Value::EmptyList();
    frame.Add(uri);
    frame.Add(header);
    frame.Add(body);
    JsonMapper::ToRequestJson(frame, writer);
    return std::string(writer.ToString());
}

std::string VtSessionRequest::EncodedRequestString() const { return Crypto::ToBase64(RequestString()); }

VtSessionRequest VtSessionRequest::CreateAppLoginRequest(const Identity& identity) {
    VtSessionRequest request;
    request.uri = loginUri;
    request.body["appId"] = identity.appId;
    request.body["appSecret"] = identity.appSecret;
    request.body["playerId"] = identity.playerId;
    request.body["deviceId"] = identity.deviceId;
    request.body["zat"] = identity.accessToken;
    // The login isn't entered in `transactions`; OnMessage recognises its answer by the URI.
    request.SetTransactionNo(DrawNumber() - 1);
    return request;
}

bool VtSessionConnection::IsGsmUri(std::string_view uri) {
    auto isSame = [uri](std::string_view push) {
        return std::equal(uri.begin(), uri.end(), push.begin(), push.end(),
                          [](uint8_t a, uint8_t b) { return std::tolower(a) == std::tolower(b); });
    };
    if (isSame("push://v1/online/onMessage") || isSame("push://v2/online/onMessage")) return true;
    return std::any_of(std::begin(keyGsmKeywordArray), std::end(keyGsmKeywordArray),
                       [uri](std::string_view keyword) { return uri.find(keyword) != std::string_view::npos; });
}

// Defined here because destroying the unique_ptr needs the complete WebSocket type, which the
// header only declares.
VtSessionConnection::VtSessionConnection() = default;
VtSessionConnection::~VtSessionConnection() = default;

// The socket's events arrive on another thread. They do nothing once the connection is destroyed.
void VtSessionConnection::Open(const std::string& address, double seconds, std::function<void(const PzResult&)> opened,
                               std::function<void(const PzResult&)> authorized, VtPushListener push) {
    openCallback = std::move(opened);
    authCallback = std::move(authorized);
    pushListener = std::move(push);
    loginSeconds = seconds;
    // Holds only a weak pointer, as the socket belongs to the connection and a strong one would
    // keep both alive. The lock on the main thread keeps the connection alive while the action
    // runs.
    auto onMain = [weak = weak_from_this()](auto action) {
        MainThread::Post([weak, action = std::move(action)] {
            if (auto self = weak.lock()) action(*self);
        });
    };
    WebSocketEvents events;
    events.open = [onMain] { onMain([](VtSessionConnection& self) { self.OnSocketOpen(); }); };
    events.error = [onMain](std::string) {
        onMain([](VtSessionConnection& self) { self.OnSocketEnd(PzResultCode::NetworkFailure); });
    };
    events.close = [onMain] {
        onMain([](VtSessionConnection& self) { self.OnSocketEnd(PzResultCode::NetworkFailure); });
    };
    events.text = [onMain](std::string text) {
        std::optional<Frame> frame = ReadFrame(text);
        // A frame without a body is logged but still passed on, so that the request with its
        // number can fail. Without a URI there is nothing to pass on.
        if (!frame || frame->body.empty()) LogWarning("A frame from the game server can't be read");
        if (!frame) return;
        onMain([frame = std::move(*frame)](VtSessionConnection& self) {
            self.OnMessage(frame.uri, frame.transactionNo, frame.body);
        });
    };
    // Created last, so that its events find the callbacks already set.
    ws = std::make_unique<WebSocket>(address, std::move(events), answerSeconds);
}

void VtSessionConnection::OnSocketOpen() {
    // Close may have run after this event was posted; the late event must not mark the connection
    // as open again.
    if (!ws) return;
    socketOpen = true;
    if (auto callback = std::exchange(openCallback, nullptr)) callback({PzResultCode::Success, ""});
}

// Handles a failed or closed socket. If the app login is still waiting for its answer, the login fails.
void VtSessionConnection::OnSocketEnd(int32_t code) {
    // The unanswered requests stay in the list for TakeUnanswered. If an error is followed by a
    // close event, the second call finds both callbacks gone and reports nothing.
    socketOpen = false;
    auto self = shared_from_this();
    if (auto callback = std::exchange(openCallback, nullptr)) callback({code, "The connection failed."});
    FinishLogin({code, "The connection ended."});
}

void VtSessionConnection::FinishLogin(const PzResult& result) {
    // Stops the countdown in CheckTimeouts. The answer, the end of the socket and the timeout all
    // come through here, and the first one takes the callback.
    loginSeconds = 0;
    if (auto callback = std::exchange(authCallback, nullptr)) callback(result);
}

void VtSessionConnection::OnLoginReply(const std::string& body) {
    Reply reply = ReadReplyBody(body);
    if (!reply.status) return FinishLogin({PzResultCode::ClientException, "The login's answer has no status."});
    // Set before the callback runs, so that IsOpened is already up to date there.
    IsAuthorized = *reply.status == PzResultCode::Success;
    FinishLogin({*reply.status, reply.desc.value_or("")});
}

void VtSessionConnection::OnMessage(const std::string& uri, int32_t transactionNo, const std::string& body) {
    if (IsGsmUri(uri)) return body.empty() ? void() : pushListener(uri, body);
    if (uri == loginUri) return OnLoginReply(body);
    const auto found = Find(transactionNo);
    if (found == transactions.end()) {
        // Requests sent without a callback were never in the list, so their replies come this way
        // too. A reply numbered 41 goes to the push listener with "txNo": 41 added to its body;
        // one without a number or body is dropped.
        if (transactionNo == 0 || body.empty()) return;
        Value late = ParseJson(body);  // nobody waits for this reply any more, so pass it on as a push
        late["txNo"] = transactionNo;
        return pushListener(uri, JsonMapper::ToJson(late));
    }
    // Taken out before the call, because the callback may send another request, which can move the
    // list's elements and make `found` invalid.
    const VtSessionCallback callback = std::move(found->callback);
    transactions.erase(found);
    Reply reply = ReadReplyBody(body);
    // Unlike the login's answer, a reply must have a desc as well as a status to count as valid.
    if (reply.status && reply.desc)
        callback({*reply.status, *reply.desc}, reply.content);
    else
        callback({PzResultCode::ClientException, "The reply has no status."}, Text());
}

std::vector<VtTransaction>::iterator VtSessionConnection::Find(int32_t transactionNo) {
    return std::ranges::find_if(transactions, [transactionNo](const VtTransaction& sent) {
        return sent.request.GetTransactionNo() == transactionNo;
    });
}

void VtSessionConnection::Send(VtTransaction transaction) {
    VtSessionRequest& request = transaction.request;
    // A new request has 0 and gets a drawn number. One that is sent again keeps its number, unless
    // another request waiting here has the same one; a shared number would make replies ambiguous.
    int32_t number = request.GetTransactionNo();
    while (number < 1 || Find(number) != transactions.end()) number = DrawNumber();
    request.SetTransactionNo(number);
    std::string frame;
    try {
        frame = request.RequestString();
    } catch (const std::exception& error) {
        LogError("The request " + request.uri + " can't be written: " + error.what());
        // This callback runs before Send returns, and the request never enters the list.
        if (transaction.callback)
            transaction.callback({PzResultCode::NetworkFailure, "The request can't be written."}, Text());
        return;
    }
    ++transaction.sends;
    // A request that is sent again gets the full waiting time on the new connection.
    transaction.waited = 0;
    // Moves the request away, so the frame has to be written before this.
    if (transaction.callback) transactions.push_back(std::move(transaction));
    // Without a socket, the request just waits in the list until TakeUnanswered; its time doesn't
    // run, since IsHeard is false.
    if (!ws) return;
    ws->Send(std::move(frame));
    ws->Ping();  // so that a lost connection is noticed before the reply is overdue
}

bool VtSessionConnection::IsHeard() const { return ws && ws->IsHeard(); }
bool VtSessionConnection::IsAnswering() { return ws && (ws->IsHeard() || ws->Ping()); }

void VtSessionConnection::SendPing() {
    if (ws) ws->Ping();
}

void VtSessionConnection::CheckTimeouts(double passed) {
    // A callback may drop the owner's last reference while this function is still running.
    const auto self = shared_from_this();
    // The login's time runs even while the server is silent, unlike that of the requests below.
    // With 0.01 seconds left and 0.016 passed, the login fails in this call.
    if (loginSeconds > 0 && (loginSeconds -= passed) <= 0)
        FinishLogin({PzResultCode::ServerTimeout, "The login was not answered."});
    if (!IsHeard()) return;
    // The callbacks are collected and called after the loop, because a Send from one of them would
    // change the list while erase_if walks through it.
    std::vector<VtSessionCallback> late;
    std::erase_if(transactions, [&](VtTransaction& sent) {
        // At 19.99 seconds waited, another 0.016 makes 20.006, and the request is removed.
        if ((sent.waited += passed) < replySeconds) return false;
        late.push_back(std::move(sent.callback));
        return true;
    });
    for (const VtSessionCallback& callback : late) callback({PzResultCode::ServerTimeout, "No reply came."}, Text());
}

void VtSessionConnection::Close() {
    socketOpen = false;
    // Dropped without being called, so the caller of Close gets no result for a pending opening or
    // login. Unanswered requests remain in the list.
    openCallback = nullptr;
    authCallback = nullptr;
    loginSeconds = 0;
    if (ws) ws->Close();
    ws = nullptr;
}
