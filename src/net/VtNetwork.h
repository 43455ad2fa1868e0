// The request pipeline to the game server. A feature's request reads like this (see README.md in this folder):
//
//     Routine _BuyGoods(int32_t shopId) {
//         PacketWait wait(eVtLock::CheckOnce);      // shows the wait indicator until the routine ends
//         BuyGoodsReq req;
//         req.shopId = shopId;
//         co_await VtNetwork::RequestNimbo(req, OnRes_BuyGoods_Nimbo);
//     }
//
// VtNetwork waits until the session allows requests, sends, waits for the reply, reads the server's time, and has a
// VtCommandFunction call the handler and the common hooks. It tries again when the server asks for that, and refreshes
// the daily data when they are old. After a lost connection, VtGameServer sends the request again. The handler gets
// only the final result, which can still be a timeout. The caller resumes when all of this is done.
//
// It also knows the server's time and the player's id (VtNetworkState). Main thread only.
#pragma once

#include "core/state/Singleton.h"
#include "core/state/VtNetworkState.h"
#include "generated/net/base.h"
#include "net/VtCommandFunction.h"

struct Req_Base;
struct ResetDailyUserGameDataRes;
struct VtCmdResult;

struct VtRequestOptions {
    double waitForSeconds = 0;       // the wait before each send
    bool useRetry = true;            // whether the request may be retried after a failure
    double retryWaitForSeconds = 0;  // the wait before a retry
    bool checkNetworkValid = true;   // whether to wait until the session allows requests
    bool resend = true;              // whether to send again if the connection ends before the reply
};

// A request that is under way. Await the handle, then ask it for the result:
//
//     const auto request = VtNetwork::RequestNimbo(req, OnRes_CatchPet_Nimbo);
//     co_await request;
//     if (!request.IsSuccess()) window->AllowAnotherTry();
class VtRequestHandle : public RoutineHandle {
public:
    using Function = std::shared_ptr<VtCommandFunction>;

    VtRequestHandle() = default;  // the handle of a request that wasn't sent
    VtRequestHandle(const RoutineHandle& routine, std::shared_ptr<const Function> last)
        : RoutineHandle(routine), last(std::move(last)) {}

    bool IsSuccess() const { return GetResult() == Ref_CmdResult::SUCCESS; }
    // The result code; 1000000 while there is none.
    Ref_CmdResult GetResult() const { return last && *last ? (*last)->GetResult() : Ref_CmdResult(1'000'000); }

private:
    std::shared_ptr<const Function> last;
};

class VtNetwork final : public VtSingleton<VtNetwork>, public VtNetworkState {
    CLASS_TYPE(VtNetwork)

public:
    // Sends a request, and returns a handle to await. `res` handles the reply. Outside the live service, or if the
    // request has no URL, nothing is sent and `res` is never called.
    template <class REQ>
    static VtRequestHandle RequestNimbo(const REQ& packet, VtNimboEvent<typename REQ::Reply> res,
                                        const VtRequestOptions& options = {}) {
        return StartNimbo(packet, TypeOf<typename REQ::Reply>(), std::move(res.call), options);
    }
    // Like RequestNimbo, but for the developer mode, where the game answers its requests itself. Does nothing outside
    // that mode.
    template <class REQ>
    static VtRequestHandle Request(const REQ& packet, VtCommandEvent<typename REQ::Reply> res,
                                   double waitForSeconds = 0) {
        return StartRequest(packet, TypeOf<typename REQ::Reply>(), std::move(res.call), waitForSeconds);
    }

    // Whether the session allows requests. VtPlatformMgr sets this at the login, and clears it during a pause.
    static inline bool IsCanRequestNimbo = false;
    // The platform session's token. It is a secret.
    static std::string NimboTokenID();

    // VtNetwork keeps the last reply of each type until the next request for that type starts. To free the memory of a
    // large reply earlier, call ClearRecvResponse.
    template <class RES>
    static bool IsRecvResponse() {
        return ResponseDic.contains(&TypeOf<RES>());
    }
    template <class RES>
    static std::shared_ptr<VtCommandFunction> GetRecvResponseFunc() {
        auto found = ResponseDic.find(&TypeOf<RES>());
        return found == ResponseDic.end() ? nullptr : found->second;
    }
    template <class RES>
    static void ClearRecvResponse() {
        ResponseDic.erase(&TypeOf<RES>());
    }
    // Clears all stored replies, which belong to the logged-in player.
    static void ClearRecvResponses() { ResponseDic.clear(); }

    using VtPreCommonResult =
        std::function<eCommonResponse(const Type& resType, Ref_CmdResult cmdResult, bool useRetry)>;
    using VtPostCommonResult = std::function<void(const Type& resType, Ref_CmdResult cmdResult, bool useRetry)>;
    // Register the common hooks (see VtCommandFunction.h), either for one result code, or as the default for all codes
    // that have no hook of their own.
    void RegisterDefaultPreCommonResponse(VtPreCommonResult func);
    void RegisterDefaultPostCommonResponse(VtPostCommonResult func);
    void RegisterPreCommonResponse(Ref_CmdResult cmdResult, VtPreCommonResult func);
    void RegisterPostCommonResponse(Ref_CmdResult cmdResult, VtPostCommonResult func);
    // The base hooks. On the live service, the Res_Base is null. In the developer mode, the Res_NimboSubInfo is null.
    Event<const Res_Base*, const Res_NimboSubInfo*, bool> BasePreCommonRes;  // the bool is useRetry
    Event<const Res_Base*, const Res_NimboSubInfo*, bool> BasePostCommonRes;
    // The handler of the reply that refreshes the daily data.
    void RegisterRefreshGameData(VtNimboEvent<ResetDailyUserGameDataRes> res) {
        m_ResetDailyUserGameData = std::move(res.call);
    }

    // Run the registered hooks.
    static void ExecuteBasePreCommonResponse(const Res_Base* resBase, const Res_NimboSubInfo* subInfo, bool useRetry);
    static void ExecuteBasePostCommonResponse(const Res_Base* resBase, const Res_NimboSubInfo* subInfo, bool useRetry);
    static eCommonResponse ExecutePreCommonResponse(const Type& resType, Ref_CmdResult cmdResult, bool useRetry);
    static void ExecutePostCommonResponse(const Type& resType, Ref_CmdResult cmdResult, bool useRetry);

    // Registers the handler that answers REQ in the developer mode. Returns false if REQ already has a handler.

    template <class REQ>
    bool Register(std::function<VtCmdResult(const REQ&)> func) {
        return AddRule(TypeOf<REQ>(),
                       [func = std::move(func)](const void* packet) { return func(*static_cast<const REQ*>(packet)); });
    }
    // Answers a request, given its type's name and its JSON. Returns UNDEFINED_REQUEST if the type isn't registered.
    VtCmdResult Dispatch(const std::string& reqTypeName, std::string_view json) const;

    // Sets the server time from a reply. Ignores a reply that arrives after a newer one.
    static void SettingPacketRecvServerTime(Date serverTime);
    // The device's time when the latest server time arrived.
    static inline Date PacketRecvClientTime;
    static inline bool isFirstServerTime = true;  // true until a reply has set the server time

    // Default settings. VtGlobalGameStatusMgr::SettingPlatformOption replaces them at the version check.

    static inline float RetryAllowSeconds = 10;             // a failure that took longer is not retried automatically
    static inline int32_t RetryCount = 2;                   // retries before the player is asked whether to try again
    static inline float RequestConnectionWaitSeconds = 10;  // how long a request waits for the session
    static inline bool UseNewProtocolParser = true;         // skips invalid records in replies instead of failing
    static std::string DebugProtocolName;  // for developers: requests of this type fail with DebugProtocolError
    static inline int32_t DebugProtocolError = 0;

    // The types of the requests in flight, the oldest first.
    static std::string CurrentRequestNames();
    static bool IsRequesting() { return !CurrentReqestTypeDic.empty(); }
    static inline int32_t Debug_CommandFunctionCount = 0;
    // The latest request and reply of each type, without secrets. Recorded only while the Network log is on.
    struct PacketDebug {
        std::string mPath, mReqString, mResString;
    };
    static std::vector<PacketDebug> PacketDebugList;
    static bool UsePacketDebug();
    static void ClearPacketDebug(std::string_view path);
    static void AddReqPacketDebug(std::string_view path, std::string_view text) {
        AddPacketDebug(path, &PacketDebug::mReqString, text);
    }
    static void AddResPacketDebug(std::string_view path, std::string_view text) {
        AddPacketDebug(path, &PacketDebug::mResString, text);
    }

private:
    enum class eRequestKind : int32_t { Original = 0, Retry = 1, RefreshData = 2, RefreshRetry = 3 };
    enum class eStatus : int32_t { None = 0, Pause = 1, Resume = 2 };
    using Rule = std::function<VtCmdResult(const void* packet)>;
    struct Sending;

    static VtRequestHandle StartNimbo(const Req_Nimbo& packet, const Type& resType, VtCommandFunction::Handler res,
                                      const VtRequestOptions& options);
    static VtRequestHandle StartRequest(const Req_Base& packet, const Type& resType, VtCommandFunction::Handler res,
                                        double waitForSeconds);
    Routine _RequestNimboWithRefresh(std::shared_ptr<Sending> sending);
    Routine _RefreshGameData(std::shared_ptr<Sending> sending);
    Routine _Send(std::shared_ptr<Sending> sending);
    static void TakeReply(Sending& sending, Ref_CmdResult serverResult, const Text& content);
    static void Handle(Sending& sending);
    static void Finish(Sending& sending);
    bool AddRule(const Type& reqType, Rule rule);
    static void AddPacketDebug(std::string_view path, std::string PacketDebug::* member, std::string_view text);

    void OnCreated() override;
    void OnPause(bool paused) override;
    void OnDestroyed() override { ResponseDic.clear(); }

    // ResponseDic has the last reply of each type. CurrentReqestTypeDic has the types of the requests in flight, the
    // oldest first.
    static std::map<const Type*, std::shared_ptr<VtCommandFunction>> ResponseDic;
    static std::map<int64_t, const Type*> CurrentReqestTypeDic;

    eStatus CurrentStatus = eStatus::None;
    Date pauseStartDate;
    std::map<std::string, std::pair<const Type*, Rule>, std::less<>> m_funcMap;

    VtPreCommonResult m_defaultPreCommonResponseFunc;
    VtPostCommonResult m_defaultPostCommonResponseFunc;
    std::map<Ref_CmdResult, VtPreCommonResult> m_PreCommonResponseFuncMap;
    std::map<Ref_CmdResult, VtPostCommonResult> m_PostCommonResponseFuncMap;
    VtCommandFunction::Handler m_ResetDailyUserGameData;
};
