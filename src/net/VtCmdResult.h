// The developer mode's local server answers each request with a VtCmdResult: a result code and the reply.
#pragma once

#include "generated/enums/Ref_CmdResult.h"
#include "generated/net/developer.h"

struct VtCmdResult {
    // The result for an unknown request.
    VtCmdResult();
    // Success with a reply. Sets retCode and isClientMode in the reply.
    template <class RES>
        requires std::is_base_of_v<Res_Base, RES>
    explicit VtCmdResult(RES response) : VtCmdResult(response, TypeOf<RES>(), &response) {}
    // A failure. `subParams` are texts to insert into the error message.
    explicit VtCmdResult(Ref_CmdResult cmdResult, List<std::string> subParams = List<std::string>::Empty());

    Ref_CmdResult m_cmdResult = Ref_CmdResult::UNDEFINED_REQUEST;
    Text m_datajsonString;  // the reply's JSON
    List<std::string> m_subParams;

private:
    VtCmdResult(Res_Base& response, const Type& type, const void* whole);
};
