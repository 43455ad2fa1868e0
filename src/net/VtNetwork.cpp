/*
 * Sends the game's requests as coroutines and passes the replies to their handlers. StartNimbo
 * copies a packet into a Sending, which _RequestNimboWithRefresh then drives: it waits for the
 * session, lets _Send pass the request to VtGameServer and wait for the reply, and ends with
 * Finish, which runs the handlers. A retry repeats this loop with the same key, while a change of
 * the server's day leads through _RefreshGameData. The code also holds the common handlers for
 * results, the rules for Dispatch, the estimate of the server's clock, and a list of packets for
 * debugging.
 */
#include "net/VtNetwork.h"

#include "core/collections/VtKeyGenerator.h"
#include "core/diagnostics/VtUtilCrash.h"
#include "core/Hooks.h"
#include "core/tasks/WaitingRequests.h"
#include "data/store/VtGameDataMgr.h"
#include "engine/device/Services.h"
#include "engine/scene/Clock.h"
#include "generated/data/DBC_CmdResult.h"
#include "generated/enums/eVtLock.h"
#include "generated/enums/Type_CmdResultAction.h"
#include "generated/net/quest.h"
#include "generated/net/reward.h"
#include "generated/net/session.h"
#include "net/PacketWait.h"
#include "net/VtCmdResult.h"
#include "net/VtGameServer.h"
#include "net/VtNetFunction.h"
#include "net/VtNetworkDefine.h"

DESCRIBE_EMPTY(VtNetwork, Component)

std::string VtNetwork::DebugProtocolName;
std::vector<VtNetwork::PacketDebug> VtNetwork::PacketDebugList;
// Holds the last handled function for each reply type. StartNimbo erases the entry when a new
// request of that type starts.
std::map<const Type*, std::shared_ptr<VtCommandFunction>> VtNetwork::ResponseDic;
// The requests in flight by key. _RequestNimboWithRefresh adds an entry, and its InFlight object
// removes it.
std::map<int64_t, const Type*> VtNetwork::CurrentReqestTypeDic;

namespace {

constexpr double resendSeconds = 1.1;  // the shortest time from one send to the next
constexpr float sessionPollSeconds = 0.5f;

// A request's body as JSON, for developers.
std::string DebugText(const Value& body) {
    JsonWriter writer;
    JsonMapper::ToRequestJson(body, writer);
    return std::string(writer.ToString());
}

// Replaces the secrets in compact JSON by "*". The password is a list of numbers. The other secrets are strings.
std::string WithoutSecrets(std::string text) {
    for (std::string_view name : {"deviceToken", "tokenID", "clientS3AccessKey", "clientS3SecretKey",
                                  "clientSessionToken", "orrinAdminKey", "password"}) {
        const std::string start = "\"" + std::string(name) + "\":";
        for (size_t at = text.find(start); at != std::string::npos; at = text.find(start, at)) {
            at += start.size();
            const char first = at < text.size() ? text[at] : ' ', last = first == '[' ? ']' : '"';
            // A value that is neither a string nor a list, such as null, stays as it is.
            if (first != '"' && first != '[') continue;
            // A backslash skips two characters, so an escaped quote doesn't end the value. The
            // string "ab\"c" becomes "*" as a whole, and the list [1,2,3] becomes [*].
            size_t end = ++at;
            while (end < text.size() && text[end] != last) end += text[end] == '\\' ? 2 : 1;
            // In a text that is cut off after a backslash, `end` can lie one past the end, hence
            // the min.
            text.replace(at, std::min(end, text.size()) - at, "*");
        }
    }
    return text;
}

// Copies a request with all members of its run-time type.
template <class Base>
std::shared_ptr<Base> Copy(const Base& packet) {
    // The returned pointer points to the packet but shares ownership of the Temporary that holds
    // it, so the packet lives as long as any copy of the pointer.
    auto copy = std::make_shared<Temporary>(packet.GetType());
    packet.GetType().assign(copy->Get(), &packet);
    return std::shared_ptr<Base>(copy, static_cast<Base*>(copy->Get()));
}

// The parts of a reply's content. `data` is the record's JSON text, which isn't parsed yet.
struct ReplyContent {
    int32_t txNo = 0;  // a failed request's transaction number; a retry sends it back to the server
    std::optional<int64_t> utcNow;
    // This is only a view, so the text given to the constructor must outlive its use. Handle keeps
    // that text in a local variable.
    std::string_view data;
    Value sideInformation = Value::EmptyMap();

    explicit ReplyContent(std::string_view content) {
        JsonReader reader(content);
        reader.Read();
        while (reader.Read() && reader.GetToken() == JsonToken::PropertyName) {
            // The name is copied because the next Read moves the reader on to the value.
            std::string name(reader.GetText());
            reader.Read();
            // A null `data` counts as missing, and `utcNow` is taken only if it is a whole number.
            // Each branch must consume its value completely, or the loop would take a part of it
            // for the next name.
            if (name == "data")
                data = reader.GetToken() == JsonToken::Null ? "" : reader.Skip();
            else if (name == "txNo")
                txNo = int32_t(ReadJsonValue(reader).ToInt());
            else if (name == "utcNow" && reader.GetToken() == JsonToken::Long)
                utcNow = reader.GetInt();
            else if (IsSideInformation(name))
                sideInformation[name] = ReadJsonValue(reader);
            else
                reader.Skip();
        }
    }
    static bool IsSideInformation(std::string_view name) {
        // Only the name is looked up, so no object is needed. A member that is added to
        // Res_NimboSubInfo is collected without a change here.
        void* nothing = nullptr;
        return TypeOf<Res_NimboSubInfo>().Find(name, nothing) != nullptr;
    }
};

bool IsRetryResult(Ref_CmdResult cmdResult) {
    // The table decides which results allow a retry. Until the game data is usable, none does, and
    // neither does a result without a row.
    if (!VtGameDataMgr::IsUsable()) return false;
    Row<DBC_CmdResult> row = DBC_CmdResult::GetData(cmdResult, false);
    return row && row->ResultAction == Type_CmdResultAction::Retry;
}

}  // namespace

// A request that is being sent, with the state that its attempts share.
struct VtNetwork::Sending {
    std::shared_ptr<Req_Nimbo> packet;
    const Type& resType;
    VtCommandFunction::Handler res;
    VtRequestOptions options;
    eRequestKind kind = eRequestKind::Original;
    int64_t key = VtKeyGenerator::Instance().NewKey();  // lets the server recognise a repeated request
    int32_t txNo = -1;                                  // the transaction number of the failed send, for a retry
    bool isInDoubt = false;                             // an earlier send may have reached the server
    Ref_CmdResult result{};                             // the result of the last reply
    Text content;
    std::shared_ptr<VtCommandFunction> func;  // null until there is a result

    std::string Name() const { return packet->GetType().name; }
};

// Starts a request and returns its handle. The handle is empty, and `res` is never called, if
// there is no VtNetwork, if Kind isn't Nimbo, or if the packet has no URL. The packet is copied,
// so the caller needn't keep it.
VtRequestHandle VtNetwork::StartNimbo(const Req_Nimbo& packet, const Type& resType, VtCommandFunction::Handler res,
                                      const VtRequestOptions& options) {
    VtNetwork* network = Get();
    if (!network) return {};
    // Removes the previous result, so that nobody takes it for the answer to this request.
    ResponseDic.erase(&resType);
    if (Kind != eVtNetworkKind::Nimbo) {
        ResponseDic[&resType] = nullptr;
        return {};
    }
    if (packet.GetUrl().empty()) return {};
    const auto sending = std::make_shared<Sending>(Copy(packet), resType, std::move(res), options);
    // The second part of the handle points to sending->func and keeps the Sending alive. Handle
    // fills in the function later, so the pointer to it is null at first.
    return {network->Start(network->_RequestNimboWithRefresh(sending)), {sending, &sending->func}};
}

// Passes a request to the developers' hook, and does nothing without that hook or with a Kind
// other than Client. Unlike in StartNimbo, the function exists from the start, so the handle has
// it at once.
VtRequestHandle VtNetwork::StartRequest(const Req_Base& packet, const Type& resType, VtCommandFunction::Handler res,
                                        double waitForSeconds) {
    VtNetwork* network = Get();
    if (!network || Kind != eVtNetworkKind::Client || !Hooks::developerRequest) return {};
    auto func = std::make_shared<VtCommandFunction>(resType, std::move(res), true);
    return {network->Start(Hooks::developerRequest(Copy(packet), func, waitForSeconds)),
            std::make_shared<VtRequestHandle::Function>(func)};
}

// Each pass of the loop is one attempt. The coroutine takes `sending` by value, because it must
// own a share of it while it is suspended.
Routine VtNetwork::_RequestNimboWithRefresh(std::shared_ptr<Sending> sending) {
    // The destructor removes the entry on every way out, also when the coroutine is destroyed
    // while it waits. It has its own copy of the key, because _RefreshGameData replaces the one in
    // `sending`.
    struct InFlight {
        int64_t key;
        ~InFlight() { CurrentReqestTypeDic.erase(key); }
    } inFlight{sending->key};
    CurrentReqestTypeDic[sending->key] = &sending->packet->GetType();

    for (int retries = 0;;) {
        if (sending->options.waitForSeconds > 0) co_await RealSeconds(sending->options.waitForSeconds);
        // Set anew in each pass, after the first delay. The limits below therefore measure one
        // attempt, including its wait for the session, and not the whole request.
        double start = Clock::UnscaledTime();
        if (sending->options.checkNetworkValid) {
            // Checks twice a second whether requests are allowed. With a limit of 10 seconds, for
            // example, the wait would end after 10.5, since `waited` has to exceed the limit.
            for (float waited = 0; !IsCanRequestNimbo; waited += sessionPollSeconds) {
                if (waited > RequestConnectionWaitSeconds) {
                    VtUtil::Crash_Exception("VtNetwork.IsCanRequestNimbo = false", sending->Name(), 2);
                    // The request was never sent in this pass, but Finish still runs, so that the
                    // caller's handler learns of the timeout.
                    sending->result = Ref_CmdResult::GAMESERVER_CALLBACK_TIMEOUT;
                    Finish(*sending);
                    co_return;
                }
                co_await RealSeconds(sessionPollSeconds);
            }
        }
        co_await _Send(sending);
        const Ref_CmdResult cmdResult = sending->result;
        // After the refresh, the request gets one more send there and no further retries, whatever
        // its result.
        if (cmdResult == Ref_CmdResult::REFRESHED_GAME_DATA) {
            co_await _RefreshGameData(sending);
            co_return;
        }

        if (!sending->options.useRetry || !IsRetryResult(cmdResult)) {
            Finish(*sending);
            co_return;
        }
        // Only a network failure allows a retry without a transaction number.
        if (sending->txNo <= 0 && cmdResult != Ref_CmdResult::NIMBO_NETWORKFAILURE) {
            Finish(*sending);
            VtUtil::Crash_Exception("VtNetwork._RequestNimboWithRefresh Retry Error",
                                    Format("ReqType = {0}, currentTxNo = {1}, cmdResult = {2}", sending->Name(),
                                           sending->txNo, int32_t(cmdResult)),
                                    2);
            co_return;
        }
        // Both limits must hold for a silent retry: this attempt was quick enough, and the count
        // since the start or the player's last "yes" is below RetryCount. Otherwise the player is
        // asked.
        if (Clock::UnscaledTime() - start < RetryAllowSeconds && retries < RetryCount) {
            ++retries;
        } else {
            // The optional has three states: empty for no answer yet, true for another try, and
            // false for quitting.
            auto answer = std::make_shared<std::optional<bool>>();
            bool isAsked = Hooks::askRetry(cmdResult, [answer](bool isYes) { *answer = isYes; });
            // Waits until the player answers, or the message box closes without an answer. The box's callback shares
            // `answer`. The box drops this callback when it closes, so use_count() then falls to 1.
            while (isAsked && !*answer && answer.use_count() > 1) co_await NextFrame();
            if (!*answer) {  // the player wasn't asked, or didn't answer
                Finish(*sending);
                co_return;
            }
            // After a "no", the app quits without Finish, so the request's handler isn't called.
            if (!**answer) {
                VtUtil::ApplicationQuit();
                co_return;
            }
            // A "yes" allows a full new series of silent retries.
            retries = 0;
        }
        // Keeps quick failures from causing a burst of sends. If the attempt failed after 0.3
        // seconds, this waits another 0.8. After a second or more, there is no extra wait.
        double passed = Clock::UnscaledTime() - start;
        if (passed < 1) co_await RealSeconds(resendSeconds - passed);
        if (sending->options.retryWaitForSeconds > 0) co_await RealSeconds(sending->options.retryWaitForSeconds);
        // With a transaction number, the next send names the failed transaction. Without one, the
        // same request goes out again, and its unchanged key marks it as a repetition.
        sending->kind = sending->txNo > 0 ? eRequestKind::Retry : eRequestKind::Original;
        // From now on, a failed connection no longer proves that the server has done nothing.
        // TakeReply relies on this flag.
        sending->isInDoubt = true;
    }
}

// Called when the server's day has changed: fetches the new daily data, then sends the request again.
Routine VtNetwork::_RefreshGameData(std::shared_ptr<Sending> sending) {
    if (!m_ResetDailyUserGameData) co_return;
    // The refresh is a request of its own, with its own key. It has no retry, so a failure can't
    // hold up the original request for long.
    const auto refresh = std::make_shared<Sending>(std::make_shared<ResetDailyUserGameDataReq>(),
                                                   TypeOf<ResetDailyUserGameDataRes>(), m_ResetDailyUserGameData,
                                                   VtRequestOptions{.useRetry = false}, eRequestKind::RefreshData);
    co_await _Send(refresh);
    // Runs the handler of the daily data before the original request is sent again. This is Handle
    // and not Finish, so the refresh has no ExecuteNimboPostCommonResult step.
    Engine::Guard("The daily data", [&refresh] { Handle(*refresh); });

    // This kind is neither Retry nor Original, so _Send adds no transaction number, and TakeReply
    // doesn't store one.
    sending->kind = eRequestKind::RefreshRetry;
    // The server has already answered the old key, and could take a second send with it for a
    // repetition.
    sending->key = VtKeyGenerator::Instance().NewKey();
    co_await _Send(sending);
    Finish(*sending);
}

// Sends the request once and waits for its reply.
Routine VtNetwork::_Send(std::shared_ptr<Sending> sending) {
    // The callback and the coroutine share this object. If the coroutine is destroyed first, the
    // callback still writes to valid memory.
    struct Reply {
        std::optional<PzResult> result;
        Text content;
    };
    const std::string name = sending->Name();
    // The field carries the key. It must be set before MakeChildObjectDic reads the packet, or the
    // body would lack it.
    sending->packet->requestTime = sending->key;
    Value header = Value::EmptyMap();
    Value body = JsonMapper::MakeChildObjectDic(sending->packet->GetType(), sending->packet.get());
    if (sending->kind == eRequestKind::Retry) {
        header["txNo"] = sending->txNo;
        body["requestRetry"] = true;
    }
    // Removes the entry of an earlier send with this name, so that its reply isn't shown beside
    // the new request.
    ClearPacketDebug(name);
    if (UsePacketDebug()) AddReqPacketDebug(name, DebugText(body));

    auto reply = std::make_shared<Reply>();
    VtGameServer::Request(
        VtNetworkDefine::GetURI(sending->packet->GetUrl()), std::move(header), std::move(body),
        [reply](const PzResult& result, const Text& content) {
            reply->result = result;
            reply->content = content;
        },
        sending->options.resend);
    std::optional<PacketWait> waitForNext;
    // There is no time limit here. The loop relies on VtGameServer to call the callback once for
    // each request, also after a failure. The PacketWait is made at most once and lasts until this
    // coroutine ends.
    while (!reply->result) {
        if (!waitForNext && IsRequestWaitingForAnother()) waitForNext.emplace(eVtLock::CheckOnce);
        co_await NextFrame();
    }
    if (VtUtil::IsCrashProtocol()) VtUtil::Crash_Log(Format("{0} [ code = {1} ]", name, reply->result->code));
    // The code is cast without a table, so PzResultCode and Ref_CmdResult must use the same
    // numbers.
    TakeReply(*sending, Ref_CmdResult(reply->result->code), reply->content);
}

void VtNetwork::TakeReply(Sending& sending, Ref_CmdResult serverResult, const Text& content) {
    const std::string name = sending.Name();
    // For tests: replaces the result of one named packet by DebugProtocolError. The request has
    // really been sent, and the text below still shows the server's own code.
    const bool isForced = DebugProtocolError > 0 && !DebugProtocolName.empty() && name == DebugProtocolName;
    sending.result = isForced ? Ref_CmdResult(DebugProtocolError) : serverResult;
    sending.content = content;
    // This attempt didn't reach the server, but an earlier one may have. So the result is a timeout, not a failure.
    if (sending.isInDoubt && sending.result == Ref_CmdResult::NIMBO_SERVERCONNECTIONFAILED)
        sending.result = Ref_CmdResult::NIMBO_SERVERTIMEOUT;
    if (sending.result == Ref_CmdResult::SUCCESS) return AddResPacketDebug(name, content);
    AddResPacketDebug(name, Format("VtNetwork._Send is Error !!! Packet = {0}, Code = {1}, cmdResult = {2}", name,
                                   int32_t(serverResult), int32_t(sending.result)));
    // Only the number is copied out, so the views in this temporary object may end with it.
    const int32_t txNo = ReplyContent(content).txNo;
    // A failed retry doesn't change the number, so later retries name the same transaction as the
    // first.
    if (txNo > 0 && sending.kind == eRequestKind::Original) sending.txNo = txNo;
}

// Makes the request's VtCommandFunction, and passes it the result and, after a success, the reply.
void VtNetwork::Handle(Sending& sending) {
    const auto func = std::make_shared<VtCommandFunction>(sending.resType, sending.res, sending.options.useRetry);
    // Set before the handlers run, so that the request's handle already leads to the function
    // while they do.
    sending.func = func;
    // Takes the text out of `sending`, which may live on through a handle, and keeps it alive here
    // for the views in `reply`.
    const Text content = std::exchange(sending.content, {});
    // The loop gives the first such result to _RefreshGameData. This branch is for the refresh
    // itself, or for the send after it, getting the same result.
    if (sending.result == Ref_CmdResult::REFRESHED_GAME_DATA) {
        func->RefreshSetting();
    } else if (sending.result != Ref_CmdResult::SUCCESS || content.empty()) {
        // A success with an empty text comes here too. The function then gets SUCCESS, but no
        // data.
        func->ExecuteNimbo(sending.result, {}, nullptr);
    } else {
        const ReplyContent reply(content);
        // Comes before ExecuteNimbo, so that the handlers see the new server time.
        if (reply.utcNow) SettingPacketRecvServerTime(Date::FromUnixMilliseconds(*reply.utcNow));
        auto subInfo =
            VtNetFunction::ToObject<Res_NimboSubInfo>(reply.sideInformation);  // not const: handlers clear its lists
        // An empty text would stand for a failure. So a reply without data is passed as "{}".
        func->ExecuteNimbo(sending.result, reply.data.empty() ? "{}" : reply.data, &subInfo);
    }
    ResponseDic[&sending.resType] = func;
}

// Completes a request, whether it succeeded or not. Handle must come first, since it creates the
// function whose second step is called here.
void VtNetwork::Finish(Sending& sending) {
    Handle(sending);
    sending.func->ExecuteNimboPostCommonResult();
}

std::string VtNetwork::NimboTokenID() { return Services::Get().session->GetAccessToken(); }

// The default functions serve the results that have no function of their own.
void VtNetwork::RegisterDefaultPreCommonResponse(VtPreCommonResult func) {
    m_defaultPreCommonResponseFunc = std::move(func);
}

void VtNetwork::RegisterDefaultPostCommonResponse(VtPostCommonResult func) {
    m_defaultPostCommonResponseFunc = std::move(func);
}

// A second registration for the same result replaces the first. An empty function brings back the
// default.
void VtNetwork::RegisterPreCommonResponse(Ref_CmdResult cmdResult, VtPreCommonResult func) {
    m_PreCommonResponseFuncMap[cmdResult] = std::move(func);
}

void VtNetwork::RegisterPostCommonResponse(Ref_CmdResult cmdResult, VtPostCommonResult func) {
    m_PostCommonResponseFuncMap[cmdResult] = std::move(func);
}

void VtNetwork::ExecuteBasePreCommonResponse(const Res_Base* resBase, const Res_NimboSubInfo* subInfo, bool useRetry) {
    // The server time is static, so it is updated even if there is no VtNetwork.
    if (resBase) SettingPacketRecvServerTime(resBase->utcNow);
    if (VtNetwork* network = Get()) network->BasePreCommonRes(resBase, subInfo, useRetry);
}

void VtNetwork::ExecuteBasePostCommonResponse(const Res_Base* resBase, const Res_NimboSubInfo* subInfo, bool useRetry) {
    if (VtNetwork* network = Get()) network->BasePostCommonRes(resBase, subInfo, useRetry);
}

// Calls either the result's own function or the default, never both, and returns its decision.
// Without a function, the answer is NextExecute.
eCommonResponse VtNetwork::ExecutePreCommonResponse(const Type& resType, Ref_CmdResult cmdResult, bool useRetry) {
    VtNetwork* network = Get();
    if (!network) return eCommonResponse::NextExecute;
    auto own = network->m_PreCommonResponseFuncMap.find(cmdResult);
    bool hasOwn = own != network->m_PreCommonResponseFuncMap.end() && own->second;
    // This is a copy, so the function may register another one for the same result while it runs.
    VtPreCommonResult func = hasOwn ? own->second : network->m_defaultPreCommonResponseFunc;
    return func ? func(resType, cmdResult, useRetry) : eCommonResponse::NextExecute;
}

void VtNetwork::ExecutePostCommonResponse(const Type& resType, Ref_CmdResult cmdResult, bool useRetry) {
    VtNetwork* network = Get();
    if (!network) return;
    auto own = network->m_PostCommonResponseFuncMap.find(cmdResult);
    bool hasOwn = own != network->m_PostCommonResponseFuncMap.end() && own->second;
    VtPostCommonResult func = hasOwn ? own->second : network->m_defaultPostCommonResponseFunc;
    if (func) func(resType, cmdResult, useRetry);
}

// Rules are stored by the name of the request type. The first one stays: a second rule for the
// same name is logged and dropped, and the return value is false.
bool VtNetwork::AddRule(const Type& reqType, Rule rule) {
    bool isNew = m_funcMap.try_emplace(reqType.name, &reqType, std::move(rule)).second;
    if (!isNew)
        VtDebug::LogError(eVtDebug::Network, "VtNetwork.Register: there is a rule for {0} already", reqType.name);
    return isNew;
}

// Answers a request locally by its registered rule. The JSON is read into a temporary object of
// the registered type, which ends with this call, so a rule mustn't keep the pointer.
VtCmdResult VtNetwork::Dispatch(const std::string& reqTypeName, std::string_view json) const {
    auto found = m_funcMap.find(reqTypeName);
    if (found == m_funcMap.end()) return VtCmdResult(Ref_CmdResult::UNDEFINED_REQUEST, {reqTypeName});
    const auto& [type, rule] = found->second;
    Temporary packet(*type);
    JsonMapper::ToObject(*type, packet.Get(), json);
    return rule(packet.Get());
}

void VtNetwork::SettingPacketRecvServerTime(Date serverTime) {
    // A time more than a century ahead of the device's clock is ignored.
    if (serverTime - VtTimeSystem::UtcNow() > std::chrono::years(100)) return;
    // Replies can arrive in the wrong order, so a slightly earlier serverTime is ignored. If it is earlier than
    // PacketRecvServerTime by a day or more, PacketRecvServerTime was wrong and is replaced.
    const bool isOvertaken = serverTime.ToUnixMilliseconds() < PacketRecvServerTime.ToUnixMilliseconds() &&
                             PacketRecvServerTime - serverTime < std::chrono::days(1);
    // With 12:00:05 stored, a reply from 12:00:03 is dropped here. The first server time always
    // passes, because the stored value then comes only from the device's clock.
    if (!isFirstServerTime && isOvertaken) return;
    isFirstServerTime = false;
    PacketRecvServerTime = serverTime;
    PacketRecvClientTime = VtTimeSystem::UtcNow();
    // Adding this gap to the device's time estimates the server's time. If the server says
    // 12:00:10 when the device says 12:00:00, the gap is 10 seconds.
    PacketRecvTimeGap = PacketRecvServerTime - PacketRecvClientTime;
}

void VtNetwork::OnCreated() {
    VtNetFunction::InitJsonMap();
    // Gives a starting value until the first reply. A VtNetwork that is created later keeps the
    // server time already received.
    if (isFirstServerTime) PacketRecvServerTime = PacketRecvClientTime = VtTimeSystem::UtcNow();
}

// Lets the timers catch up after a pause. With the Client kind, a hook gets the present time at
// each resume. Otherwise the length of the pause is measured here.
void VtNetwork::OnPause(bool paused) {
    Date now = VtTimeSystem::UtcNow();
    if (Kind == eVtNetworkKind::Client) {
        if (!paused) Hooks::adjustTimers(now);
        return;
    }
    eStatus status = paused ? eStatus::Pause : eStatus::Resume;
    // A repeated pause must not move pauseStartDate, or the timers would miss the time before it.
    // A repeated resume is reported.
    if (status == CurrentStatus) {
        if (!paused)
            VtUtil::Crash_Exception("VtNetwork.OnApplicationPause Error",
                                    Format("CurrentStatus = {0}, NewStatus = {1}", int(CurrentStatus), int(status)), 2);
        return;
    }
    // Read before CurrentStatus changes. Only a resume after a pause has a valid start date: from
    // 10:00:00 to 10:01:30, the timers advance by 90 seconds.
    bool wasPaused = CurrentStatus == eStatus::Pause;
    CurrentStatus = status;
    if (paused)
        pauseStartDate = now;
    else if (wasPaused)
        Hooks::advanceTimers(std::chrono::duration<double>(now - pauseStartDate).count());
}

std::string VtNetwork::CurrentRequestNames() {
    std::string names;
    for (const auto& [key, type] : CurrentReqestTypeDic) names += (names.empty() ? "" : ", ") + std::string(type->name);
    return names.empty() ? "request is zero" : names;
}

bool VtNetwork::UsePacketDebug() { return Engine::IsDevelopmentBuild() && VtDebug::IsDraw(eVtDebug::Network); }

void VtNetwork::ClearPacketDebug(std::string_view path) {
    auto found = std::find_if(PacketDebugList.begin(), PacketDebugList.end(),
                              [path](auto& entry) { return entry.mPath == path; });
    if (found != PacketDebugList.end()) PacketDebugList.erase(found);
}

// Stores a text in the request's or the reply's field, as `member` says. Each name has one entry,
// and new entries go to the front. Secrets are replaced before the text is stored.
void VtNetwork::AddPacketDebug(std::string_view path, std::string PacketDebug::* member, std::string_view text) {
    if (!UsePacketDebug()) return;
    auto found = std::find_if(PacketDebugList.begin(), PacketDebugList.end(),
                              [path](auto& entry) { return entry.mPath == path; });
    if (found == PacketDebugList.end())
        found = PacketDebugList.insert(PacketDebugList.begin(), {std::string(path), "", ""});
    (*found).*member = WithoutSecrets(std::string(text));
}
