/*
 * Answers calls about the prologue without playing one: Get hands nullptr and isPrologue hands
 * false to NotBuilt, and the loading task ends without waiting for anything.
 */
#include "game/tutorial/VtPrologueMgr.h"

#include "game/NotBuilt.h"

DESCRIBE_EMPTY(VtPrologueMgr, Component)
DESCRIBE_EMPTY(VtTask_LoadingPrologue, VtTask_Base)

VtPrologueMgr* VtPrologueMgr::Get() { return NotBuilt(nullptr); }

bool VtPrologueMgr::isPrologue() { return NotBuilt(false); }

void VtPrologueMgr::PlayPrologue() { NotBuilt(); }

void VtPrologueMgr::PlayNextPrologueStep() { NotBuilt(); }

void VtPrologueMgr::PlayLoadingHome() { NotBuilt(); }

Routine VtTask_LoadingPrologue::_DoTask(VtProgress print) {
    NotBuilt();
    co_return;
}
