#include "game/characters/VtNPCAICtrl.h"

#include "engine/asset/References.h"
#include "game/characters/VtObjectHandler.h"
#include "game/NotBuilt.h"

DESCRIBE(VtNPCAICtrl, Component, FIELD(TalkBtnPos))

VtObjectHandler& VtNPCAICtrl::objHandler() const { return *Get<VtObjectHandler>(); }

std::string VtNPCAICtrl::NPCName() const {
    NotBuilt();
    return {};
}

void VtNPCAICtrl::StartNPCAI(VtNPCAIDataGroup* group, int32_t startAIId) { NotBuilt(); }

void VtNPCAICtrl::StopNPCAI() { NotBuilt(); }

void VtNPCAICtrl::OnClickNPC() { NotBuilt(); }

void VtNPCAICtrl::OnTalkButtonClick() { NotBuilt(); }

void VtNPCAICtrl::PlayQuestNPCOutAI(Step outAI) { NotBuilt(); }

void VtNPCAICtrl::StartInviteNPCDespawn(Callback<> onDespawn) { NotBuilt(); }

RoutineHandle VtNPCAICtrl::StartSummonNPCAction(Type_SummonNpcActionType actionType, float delay) {
    NotBuilt();
    return {};
}

void VtNPCAICtrl::Follow(TileCoord coord) { NotBuilt(); }

void VtNPCAICtrl::OnAnimationComplete() { NotBuilt(); }

void VtNPCAICtrl::StartRandomAction() { NotBuilt(); }

void VtNPCAICtrl::StopSummonNPCAI() { NotBuilt(); }

void VtNPCAICtrl::StartNPCWandering() { NotBuilt(); }

void VtNPCAICtrl::StopNPCWandering() { NotBuilt(); }

void VtNPCAICtrl::DeSpwanSelf(bool doNext) { NotBuilt(); }

void VtNPCAICtrl::Despawn() { NotBuilt(); }

void VtNPCAICtrl::OnLateFrame() {}

void VtNPCAICtrl::OnDisabled() {}

Routine VtNPCAICtrl::PlayNPCAI(int32_t startAIId) {
    NotBuilt();
    co_return;
}

Routine VtNPCAICtrl::_MoveToTarget(Step step) {
    NotBuilt();
    co_return;
}

Routine VtNPCAICtrl::_Talk(Step step) {
    NotBuilt();
    co_return;
}

Routine VtNPCAICtrl::_WalkAndArrive(Step step, TileCoord coord) {
    NotBuilt();
    co_return;
}

Routine VtNPCAICtrl::_Walk(TileCoord coord) {
    NotBuilt();
    co_return;
}

Routine VtNPCAICtrl::StartQuestNPCOutAI(Step outAI) {
    NotBuilt();
    co_return;
}

void VtNPCAICtrl::ApplyCamera(const VtNPCAIData& step) { NotBuilt(); }

void VtNPCAICtrl::PlayRandomAnim(const List<Text>& names) { NotBuilt(); }

glm::vec3 VtNPCAICtrl::TalkBtnPos_UI() const {
    NotBuilt();
    return {};
}

void VtNPCAICtrl::ShowTalkButton(float delayTime) { NotBuilt(); }

void VtNPCAICtrl::RemoveTalkButton() { NotBuilt(); }

void VtNPCAICtrl::CloseTalkWindow() { NotBuilt(); }

Routine VtNPCAICtrl::SetSummonNPCAction(Type_SummonNpcActionType actionType, float delay) {
    NotBuilt();
    co_return;
}

Routine VtNPCAICtrl::PlayRandomAction() {
    NotBuilt();
    co_return;
}

void VtNPCAICtrl::OnAniStateChanged(const std::string& prevStateName, const std::string& newStateName) { NotBuilt(); }

void VtNPCAICtrl::ReleaseCamera() { nextAIID = isTalkButtonClick; }

void VtNPCAICtrl::StopListening() { NotBuilt(); }
