/*
 * Reads a reply into a record whose type is known only at run time, and runs the hooks and the
 * handler around it. There are two paths. ExecuteNimbo stores the handler's answer in
 * m_PostCommonResult and leaves the common post-hook to ExecuteNimboPostCommonResult, which must
 * come later. The Execute overloads go through Finish, which runs everything in one call. On both
 * paths, the result and the record stay readable afterwards.
 */
#include "net/VtCommandFunction.h"

#include "core/diagnostics/VtUtilCrash.h"
#include "engine/base/JsonMapper.h"
#include "engine/base/Members.h"
#include "engine/scene/Clock.h"
#include "generated/net/developer.h"
#include "generated/net/session.h"
#include "net/VtNetwork.h"

namespace {

// Returns the record as a Res_Base, or null if the record's type doesn't derive from Res_Base.
Res_Base* BaseOf(const Type& type, void* record) {
    for (const Type* part = &type; part; part = part->base) {
        if (part == &TypeOf<Res_Base>()) return static_cast<Res_Base*>(record);
        // Converts the pointer at each step up, because a base part can have a different address
        // from the whole record.
        if (part->base) record = part->toBase(record);
    }
    return nullptr;
}

}  // namespace

VtCommandFunction::VtCommandFunction(const Type& resType, Handler func, bool useRetry)
    : resType(resType), m_func(std::move(func)), m_UseRetry(useRetry), m_createTime(Clock::RealTime()) {
    // Counts the live objects; the destructor subtracts again. Copying is deleted, so no object
    // escapes the count.
    ++VtNetwork::Debug_CommandFunctionCount;
}

VtCommandFunction::~VtCommandFunction() { --VtNetwork::Debug_CommandFunctionCount; }

void VtCommandFunction::MakeResponse() {
    auto record = std::make_shared<Temporary>(resType);
    // This shared_ptr points to the record but shares ownership of the Temporary, so the record
    // lives as long as m_Response does.
    m_Response = std::shared_ptr<void>(record, record->Get());
}

eCommonResponse VtCommandFunction::CallHandler(const Res_NimboSubInfo* subInfo) {
    // Without a handler, the answer is NextExecute, so the common post-hook still gets the result.
    return m_func ? m_func(m_Result, m_Response.get(), subInfo) : eCommonResponse::NextExecute;
}

bool VtCommandFunction::ReadNimboResponse(std::string_view json) {
    MakeResponse();
    try {
        // The strict reader needs both the setting and a text that starts with a brace; even a
        // leading space selects ToObject.
        bool isStrict = VtNetwork::UseNewProtocolParser && json.starts_with('{');
        return isStrict ? JsonMapper::ReadReply(resType, m_Response.get(), json)
                        : JsonMapper::ToObject(resType, m_Response.get(), json);
    } catch (const std::exception&) {
        // Turns an exception into false, so that ExecuteNimbo treats it like a reader that returns
        // false.
        return false;
    }
}

void VtCommandFunction::ExecuteNimbo(Ref_CmdResult cmdResult, std::string_view json, const Res_NimboSubInfo* subInfo) {
    m_Result = cmdResult;
    if (json.empty()) {
        MakeResponse();
    } else if (!ReadNimboResponse(json)) {
        VtUtil::Crash_Exception("VtCommandFunction.ExecuteNimbo Error",
                                std::string("The reply doesn't fit ") + resType.name, 2);
        // Replaces the record, which may be partly filled, so that the handler sees default
        // values.
        MakeResponse();
        m_Result = Ref_CmdResult::NIMBO_CLIENTEXCEPTION;
    }
    m_PostCommonResult = VtNetwork::ExecutePreCommonResponse(resType, m_Result, m_UseRetry);
    // After PassThrough from the pre-hook, m_PostCommonResult keeps that value, so
    // ExecuteNimboPostCommonResult does nothing either.
    if (m_PostCommonResult != eCommonResponse::PassThrough) {
        // The base hooks get a null record here and work from subInfo. They are skipped if there
        // was no data, but they do run if the data didn't fit the record.
        if (!json.empty()) VtNetwork::ExecuteBasePreCommonResponse(nullptr, subInfo, m_UseRetry);
        m_PostCommonResult = CallHandler(subInfo);
        if (!json.empty()) VtNetwork::ExecuteBasePostCommonResponse(nullptr, subInfo, m_UseRetry);
    }
    m_func = nullptr;  // this object outlives the reply, so free what the handler holds
}

void VtCommandFunction::ExecuteNimboPostCommonResult() {
    if (m_PostCommonResult == eCommonResponse::NextExecute)
        VtNetwork::ExecutePostCommonResponse(resType, m_Result, m_UseRetry);
}

void VtCommandFunction::RefreshSetting() { m_Result = Ref_CmdResult::REFRESHED_GAME_DATA; }

Res_Base* VtCommandFunction::ReadResponse(std::string_view json) {
    MakeResponse();
    // Null means either that the text couldn't be read or that the record has no Res_Base part.
    // Execute with a given code accepts null and skips the base hooks; Execute with only JSON
    // throws, because it has no retCode to use.
    return JsonMapper::ToObject(resType, m_Response.get(), json) ? BaseOf(resType, m_Response.get()) : nullptr;
}

void VtCommandFunction::Execute(Ref_CmdResult cmdResult, std::string_view json) {
    Finish(cmdResult, ReadResponse(json));
}

void VtCommandFunction::Execute(std::string_view json) {
    Res_Base* resBase = ReadResponse(json);
    if (!resBase) throw JsonException(std::string("There is no reply for ") + resType.name);
    Finish(Ref_CmdResult(resBase->retCode), resBase);
}

void VtCommandFunction::Finish(Ref_CmdResult cmdResult, Res_Base* resBase) {
    m_Result = cmdResult;
    if (VtNetwork::ExecutePreCommonResponse(resType, m_Result, m_UseRetry) == eCommonResponse::PassThrough) return;
    if (resBase) {
        // Writes the result into the record so that the base hooks and the handler find the same
        // code there as in m_Result.
        resBase->retCode = int32_t(m_Result);
        VtNetwork::ExecuteBasePreCommonResponse(resBase, nullptr, m_UseRetry);
    }
    eCommonResponse answer = CallHandler(nullptr);
    if (resBase) VtNetwork::ExecuteBasePostCommonResponse(resBase, nullptr, m_UseRetry);
    if (answer == eCommonResponse::NextExecute) VtNetwork::ExecutePostCommonResponse(resType, m_Result, m_UseRetry);
}

bool VtCommandFunction::IsExpired() const { return Clock::RealTime() - m_createTime >= 5; }

void VtCommandFunction::TimeOut() {
    m_Result = Ref_CmdResult::SERVER_TIMEOUT;
    // Handlers take the reply by reference, so they need a record even though none arrived. No
    // hooks run on this path.
    MakeResponse();
    CallHandler(nullptr);
    if (timeOutFunc) timeOutFunc({.cmdResult = m_Result});
}
