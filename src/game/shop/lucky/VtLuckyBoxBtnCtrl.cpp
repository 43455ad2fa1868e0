/*
 * Keeps the button's markers in step with the lucky box manager by polling it. Look recomputes
 * both states each frame, and only a change updates the markers and the effect. A tap chooses the
 * group of boxes and then opens their main screen.
 */
#include "game/shop/lucky/VtLuckyBoxBtnCtrl.h"

#include "engine/asset/Fields.h"
#include "game/field/effects/VtUIEffectHandler.h"
#include "game/shop/lucky/VtLuckyBoxMgr.h"
#include "generated/enums/eVtUIMode.h"
#include "ui/tween/VtUtilTween.h"
#include "ui/widgets/VtUtilUI.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(VtLuckyBoxBtnCtrl, Component, FIELD(m_NewRootObj), FIELD(m_FreeRootObj), FIELD(m_effect))
HANDLERS(VtLuckyBoxBtnCtrl, HANDLER(OnShowLuckyBox))

void VtLuckyBoxBtnCtrl::OnShowLuckyBox() {
    VtLuckyBoxMgr::ShowLuckyBoxGroup = VtLuckyBoxMgr::LuckyBoxGroup_Velmora;
    VtUIMode::Begin(eVtUIMode::LuckyBox_Main, VtUIMode::useWindowTask);
}

void VtLuckyBoxBtnCtrl::OnCreated() {
    if (m_effect) m_effect->effectInfo.SpawnOnlyActive = false;
}

void VtLuckyBoxBtnCtrl::OnEnabled() {
    // The result is ignored because the markers are drawn in any case. Look also stores the state,
    // so a free draw that is already available here doesn't count as a change in the next frame
    // and starts no effect.
    Look();
    ShowMarkers();
}

void VtLuckyBoxBtnCtrl::OnDisabled() {
    if (m_effect) m_effect->Effect_Despawn();
}

void VtLuckyBoxBtnCtrl::OnFrame() {
    if (!Look()) return;
    ShowMarkers();
    if (!m_effect) return;
    if (m_isActivated)
        m_effect->Effect_Spawn();
    else
        m_effect->Effect_Despawn();
}

bool VtLuckyBoxBtnCtrl::Look() {
    const VtLuckyBoxMgr* boxes = VtLuckyBoxMgr::IsInstancing() ? VtLuckyBoxMgr::Get() : nullptr;
    const std::pair before(m_isNew, m_isActivated);
    m_isNew = boxes && boxes->HasNew();
    // Needs the new m_isNew from the line above. With both a new box and a free draw, the states
    // become true and false.
    m_isActivated = boxes && !m_isNew && boxes->IsAvailableFreeLuckyBox();
    return before != std::pair(m_isNew, m_isActivated);
}

void VtLuckyBoxBtnCtrl::ShowMarkers() {
    VtUtil::SetActive(m_NewRootObj.Get(), m_isNew);
    if (m_isActivated)
        VtUtil::SetActiveWithTweenPlayer(m_FreeRootObj.Get(), true);
    else
        VtUtil::SetActive(m_FreeRootObj.Get(), false);
}
