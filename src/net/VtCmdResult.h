// How the developer mode answers: what a rule of the local server returns for a request.
#pragma once

#include "generated/enums/Ref_CmdResult.h"
#include "generated/net/developer.h"

struct VtCmdResult {
    // Nobody knows the request.
    VtCmdResult();
    // Success, with a reply. Its code and its mark of the developer mode are set here.
    template <class RES>
        requires std::is_base_of_v<Res_Base, RES>
    explicit VtCmdResult(RES response) : VtCmdResult(response, TypeOf<RES>(), &response) {}
    // A failure, with texts for its message.
    explicit VtCmdResult(Ref_CmdResult cmdResult, List<std::string> subParams = List<std::string>::Empty());

    Ref_CmdResult m_cmdResult = Ref_CmdResult::UNDEFINED_REQUEST;
    Text m_datajsonString;  // the reply's JSON
    List<std::string> m_subParams;

private:
    VtCmdResult(Res_Base& response, const Type& type, const void* whole);
};
