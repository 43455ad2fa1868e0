/*
 * Builds the developer mode's replies, keeping the result code in the object equal to the retCode
 * in its JSON.
 */
#include "net/VtCmdResult.h"

#include "engine/base/JsonMapper.h"

VtCmdResult::VtCmdResult() : m_subParams(List<std::string>::Empty()) {}

VtCmdResult::VtCmdResult(Res_Base& response, const Type& type, const void* whole)
    : m_cmdResult(Ref_CmdResult::SUCCESS) {
    // Both members must be set before ToJson runs: `response` is the base part of `whole`, so they
    // appear in the JSON.
    response.retCode = int32_t(m_cmdResult);
    response.isClientMode = true;
    m_datajsonString = JsonMapper::ToJson(type, whole);
}

VtCmdResult::VtCmdResult(Ref_CmdResult cmdResult, List<std::string> subParams)
    : m_cmdResult(cmdResult), m_subParams(std::move(subParams)) {
    Res_Base response;
    response.retCode = int32_t(cmdResult);
    response.isClientMode = true;
    m_datajsonString = JsonMapper::ToJson(response);
}
