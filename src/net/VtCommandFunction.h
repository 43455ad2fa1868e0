// Handles the reply to one request. VtNetwork makes a VtCommandFunction for each request, and passes it the final
// result code and the reply's text. The VtCommandFunction reads the record from the text, then calls in this order:
//
//     the common pre-hook    returns PassThrough to handle the result itself; then none of the following is called
//     the base pre-hook      applies what the reply reports beside its data: quests, achievements, level-ups
//     the request's handler  returns whether it handled the result
//     the base post-hook     refreshes the windows that show what the base pre-hook has changed
//     the common post-hook   tells the player of a failure; only called if the handler didn't handle the result
//
// The hooks are registered in VtNetwork. The VtCommandFunction keeps the result and the record for the caller.
#pragma once

#include <functional>
#include <memory>

#include "engine/scene/Object.h"
#include "generated/enums/Ref_CmdResult.h"

struct Res_Base;
struct Res_NimboSubInfo;
struct VtCommandResult;

// A handler returns PassThrough if it has handled the result, and NextExecute to call the common post-hook.
enum class eCommonResponse : int32_t { NextExecute = 0, PassThrough = 1 };

// The handler of a reply. Any function that takes the result code, the reply and, optionally, the side information:
//
//     eCommonResponse OnRes_BuyGoods_Nimbo(Ref_CmdResult cmdResult, BuyGoodsRes& data);
//     eCommonResponse OnRes_EatFood_Nimbo(Ref_CmdResult cmdResult, EatFoodRes& data, const Res_NimboSubInfo* subInfo);
//
// After a failure, the reply has default values. A handler may move data out of the reply. Requests also accept:
//
//     {OnRes_EatFood_Nimbo, plateKey}  // plateKey becomes the handler's last argument
//     {object, &Class::Method}         // a method of a scene object, called if the object still exists
template <class RES>
class VtNimboEvent {
public:
    VtNimboEvent() = default;
    template <class F>
        requires(std::is_invocable_v<F&, Ref_CmdResult, RES&> ||
                 std::is_invocable_v<F&, Ref_CmdResult, RES&, const Res_NimboSubInfo*>)
    VtNimboEvent(F function)
        : call([function = std::move(function)](Ref_CmdResult cmdResult, void* data,
                                                const Res_NimboSubInfo* subInfo) mutable {
              if constexpr (std::is_invocable_v<F&, Ref_CmdResult, RES&, const Res_NimboSubInfo*>)
                  return function(cmdResult, *static_cast<RES*>(data), subInfo);
              else
                  return function(cmdResult, *static_cast<RES*>(data));
          }) {}
    template <class F, class First, class... More>
        requires(std::is_invocable_v<F&, Ref_CmdResult, RES&, const First&, const More&...> ||
                 std::is_invocable_v<F&, Ref_CmdResult, RES&, const Res_NimboSubInfo*, const First&, const More&...>)
    VtNimboEvent(F function, First first, More... more)
        : VtNimboEvent([=](Ref_CmdResult cmdResult, RES& data, const Res_NimboSubInfo* subInfo) {
              if constexpr (std::is_invocable_v<F&, Ref_CmdResult, RES&, const First&, const More&...>)
                  return function(cmdResult, data, first, more...);
              else
                  return function(cmdResult, data, subInfo, first, more...);
          }) {}
    template <class T, class C, class... Args>
        requires std::is_base_of_v<Object, T>
    VtNimboEvent(T* receiver, eCommonResponse (C::*method)(Args...))
        : VtNimboEvent([receiver = Ref<T>(receiver), method](Ref_CmdResult cmdResult, RES& data,
                                                             const Res_NimboSubInfo* subInfo) {
              if (!receiver) return eCommonResponse::NextExecute;
              if constexpr (sizeof...(Args) == 3)
                  return (receiver.Get()->*method)(cmdResult, data, subInfo);
              else
                  return (receiver.Get()->*method)(cmdResult, data);
          }) {}

    std::function<eCommonResponse(Ref_CmdResult cmdResult, void* data, const Res_NimboSubInfo* subInfo)> call;
};

// A handler for a reply in the developer mode. Its parameter `subInfo` is always null.
template <class RES>
using VtCommandEvent = VtNimboEvent<RES>;

class VtCommandFunction {
public:
    using Handler = decltype(VtNimboEvent<void*>::call);

    VtCommandFunction(const Type& resType, Handler func, bool useRetry);
    template <class RES>
    explicit VtCommandFunction(VtNimboEvent<RES> func, bool useRetry = true)
        : VtCommandFunction(TypeOf<RES>(), std::move(func.call), useRetry) {}
    ~VtCommandFunction();
    VtCommandFunction(const VtCommandFunction&) = delete;

    // For the live service. `json` is the reply's data, or empty after a failure. If the data doesn't fit the record,
    // the result becomes NIMBO_CLIENTEXCEPTION.
    void ExecuteNimbo(Ref_CmdResult cmdResult, std::string_view json, const Res_NimboSubInfo* subInfo);
    // Runs the common post-hook unless the pre-hook or the handler has handled the result. VtNetwork calls this after
    // the last attempt.
    void ExecuteNimboPostCommonResult();
    // Stores the result REFRESHED_GAME_DATA without running a handler.
    void RefreshSetting();

    // For the developer mode and plain HTTP: runs the handler and all hooks.
    void Execute(Ref_CmdResult cmdResult) { Execute(cmdResult, ""); }
    void Execute(Ref_CmdResult cmdResult, std::string_view json);
    // Takes the result code from the member `retCode` in `json`. Invalid JSON throws a JsonException.
    void Execute(std::string_view json);
    // IsExpired returns true five seconds after construction. TimeOut calls the handler with the result SERVER_TIMEOUT.
    bool IsExpired() const;
    void TimeOut();
    std::function<void(const VtCommandResult&)> timeOutFunc;

    // The result code; 1000000 while pending.
    Ref_CmdResult GetResult() const { return m_Result; }
    // Returns the reply's record. Returns null before the reply arrives, or if its record isn't a RES.
    template <class RES>
    const RES* GetResponse() const {
        return &resType == &TypeOf<RES>() ? static_cast<const RES*>(m_Response.get()) : nullptr;
    }

private:
    void MakeResponse();
    bool ReadNimboResponse(std::string_view json);
    Res_Base* ReadResponse(std::string_view json);
    void Finish(Ref_CmdResult cmdResult, Res_Base* resBase);
    eCommonResponse CallHandler(const Res_NimboSubInfo* subInfo);

    const Type& resType;
    Handler m_func;
    bool m_UseRetry;
    double m_createTime;
    std::shared_ptr<void> m_Response;
    Ref_CmdResult m_Result = Ref_CmdResult(1'000'000);
    eCommonResponse m_PostCommonResult = eCommonResponse::NextExecute;
};
