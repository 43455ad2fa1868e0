#include "game/tutorial/VtTutorialManager.h"

#include "core/settings/Constants.h"
#include "game/NotBuilt.h"

DESCRIBE_EMPTY(VtTutorialManager, Component)

VtTutorialManager* VtTutorialManager::Running() { return Constants::IsStartTutorial ? Get() : nullptr; }

bool VtTutorialManager::Init() { return NotBuilt(false); }

void VtTutorialManager::InitTutorial() { NotBuilt(); }

void VtTutorialManager::ResetByReconnect() { NotBuilt(); }

void VtTutorialManager::CheckTutorial_OpenUI(const std::string& windowType) { NotBuilt(); }

void VtTutorialManager::CheckTutorial_ButtonClick(const std::string& name) { NotBuilt(); }

void VtTutorialManager::SetResStatus(const Type& resType, Ref_CmdResult result) { NotBuilt(); }
