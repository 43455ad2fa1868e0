/*
 * Creates the backdrop camera on demand, keeps it across scenes, and switches it together with the
 * way the field camera clears the screen. Get instantiates the template, and OnCreated stores the
 * instance that Get then returns. A player reset destroys the node.
 */
#include "game/field/camera/VtRoomBgCameraCtrl.h"

#include "core/scene/VtCamera.h"
#include "core/scene/VtUtilTemplate.h"
#include "core/state/VtGameReset.h"
#include "game/startup/VtGlobalGameStatusMgr.h"
#include "generated/enums/eBundleNameType.h"

DESCRIBE_EMPTY(VtRoomBgCameraCtrl, Component)

static const VtGameReset reset(VtGameReset::Player, [] {
    // Get would create a missing camera just to destroy it, so IsInstancing is asked first.
    if (VtRoomBgCameraCtrl::IsInstancing()) VtRoomBgCameraCtrl::Get()->GetNode().DestroyNow();
});

VtRoomBgCameraCtrl* VtRoomBgCameraCtrl::Get() {
    if (!m_instance && !Engine::IsQuitting())
        VtUtil::InstantiateTemplate("Singleton/VtRoomBgCamera", eBundleNameType::Singleton_RoomBGCamera);
    return m_instance.Get();
}

void VtRoomBgCameraCtrl::OnCreated() {
    m_instance = this;
    GetNode().KeepAcrossScenes();
    VtCamera::ApplySafeArea(GetBelow<Camera>(true));
}

// Sets up the developers' scene that shows only the backdrop.
void VtRoomBgCameraCtrl::OnFirstFrame() {
    if (Engine::GetScene() != "TestRoomBG") return;
    if (VtGlobalGameStatusMgr* status = VtGlobalGameStatusMgr::Get()) status->SetCurrentStatus(eVtGameStatus::Playing);
    SetRoomField();
}

void VtRoomBgCameraCtrl::ShowBackdrop(bool show) {
    // The field camera must keep the backdrop's colours, so it clears only depth while the
    // backdrop shows.
    if (VtCamera::FieldCamera) VtCamera::FieldCamera->clear = show ? Camera::Clear::Depth : Camera::Clear::Color;
    GetNode().SetActive(show);
}
