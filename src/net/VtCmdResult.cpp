#include "net/VtCmdResult.h"

#include "core/VtTimeSystem.h"
#include "engine/base/JsonMapper.h"

VtCmdResult::VtCmdResult() : m_subParams(List<std::string>::Empty()) {}

VtCmdResult::VtCmdResult(Res_Base& response, const Type& type, const void* whole)
    : m_cmdResult(Ref_CmdResult::SUCCESS) {
    response.retCode = int32_t(m_cmdResult);
    response.isClientMode = true;
    m_datajsonString = JsonMapper::ToJson(type, whole);
}

VtCmdResult::VtCmdResult(Ref_CmdResult cmdResult, List<std::string> subParams)
    : m_cmdResult(cmdResult), m_subParams(std::move(subParams)) {
    Res_Base response = NewResponse();
    response.retCode = int32_t(cmdResult);
    response.isClientMode = true;
    m_datajsonString = JsonMapper::ToJson(response);
}

void VtCmdResult::Begin(Res_Base& response) {
    response.utcNow = VtTimeSystem::UtcNow();
    response.ChangeQuestDict = Dict<int32_t, VtDBQuestInfo>::Empty();
    response.ChangeAchievementDict = Dict<int32_t, VtDBAchievementInfo>::Empty();
    response.LevelUpInfo.Make();
}
