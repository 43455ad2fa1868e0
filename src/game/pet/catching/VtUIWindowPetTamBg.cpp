#include "game/pet/catching/VtUIWindowPetTamBg.h"

#include "core/scene/VtCamera.h"
#include "core/state/VtGameStatus.h"
#include "engine/asset/Assets.h"
#include "engine/asset/Fields.h"
#include "engine/base/Format.h"
#include "engine/gfx/Texture.h"
#include "engine/ui/Picture.h"
#include "engine/ui/Sprite.h"
#include "game/characters/VtObjectHandler.h"
#include "game/field/skeletons/VtSkelAnimControl.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/enums/Ref_AnimationLists.h"
#include "ui/render/VtUtilAtlas.h"
#include "ui/widgets/VtUtilUI.h"

DESCRIBE(VtUIWindowPetTamBg, VtUIWindow, FIELD(m_myCharObjHandler), FIELD(m_petObjHandler), FIELD(m_cutSceneTexture),
         FIELD(m_foodSprite), FIELD(m_foodPosition))
HANDLERS(VtUIWindowPetTamBg, HANDLER(PlaySearchDown), HANDLER(PlayIdleAnimaion))

// Plays an animation without changing the figure's StartAniState, which plays whenever the figure appears.
static void Play(const Ref<VtObjectHandler>& figure, Ref_AnimationLists state, ePlayType playType) {
    if (VtSkelAnimControl* control = figure ? figure->SkelAnimControl() : nullptr)
        control->SetAniState(state, playType, true, true);
}

void VtUIWindowPetTamBg::SetCutScene(int32_t fieldNum) { SetCutScene(Format("CutSceneBg_{0:00}", fieldNum)); }

void VtUIWindowPetTamBg::SetCutScene(const std::string& cutSceneName) {
    const std::string name = cutSceneName.empty() ? "CutSceneBg_04" : cutSceneName;
    if (!m_cutSceneTexture || name == m_cutSceneName) return;
    m_cutSceneName = name;
    const Ref<Texture> picture = Assets::Load<Texture>("Pictures/" + name);
    if (!picture) return;
    m_cutSceneTexture->SetTexture(picture);
    VtGameStatus::IsGC_TextureDestroy = true;  // the previous picture may be unused now
}

void VtUIWindowPetTamBg::OnShowBefore() {
    VtUIWindow::OnShowBefore();
    if (m_petObjHandler) m_petObjHandler->DespawnObject();
    ResetFoodSprite();
}

void VtUIWindowPetTamBg::OnHideAfter() {
    VtUIWindow::OnHideAfter();
    for (const Ref<VtObjectHandler>& figure : {m_myCharObjHandler, m_petObjHandler})
        if (figure) figure->DespawnObject();
}

glm::vec3 VtUIWindowPetTamBg::GetFoodPosition() const {
    if (m_foodPosition) return m_foodPosition->GetPosition();
    return VtCamera::mHudCamera ? VtCamera::mHudCamera->GetNode().GetPosition() : glm::vec3(0);
}

void VtUIWindowPetTamBg::SetFoodSprite(int32_t itemId) {
    const Row<DBC_ItemData> item = DBC_ItemData::GetData(itemId, false);
    if (!item) return;
    VtUtil::SetAtlasSprite(m_foodSprite.Get(), item->AtlasType, item->IconId);
    VtUtil::SetActive(m_foodSprite.Get(), true);
}

void VtUIWindowPetTamBg::ResetFoodSprite() { VtUtil::SetActive(m_foodSprite.Get(), false); }

void VtUIWindowPetTamBg::SpawnPetObject(int32_t petID) {
    if (!m_petObjHandler) return;
    m_petObjHandler->SpawnPetObjectInUI(petID, 1, eWidgetRectKind::Large);
    if (VtSkelAnimControl* pet = m_petObjHandler->SkelAnimControl()) pet->DropPose();
}

void VtUIWindowPetTamBg::PlayMyCharAnimation(Ref_AnimationLists anistate, ePlayType playType) {
    Play(m_myCharObjHandler, anistate, playType);
}

void VtUIWindowPetTamBg::PlayPetAnimation(Ref_AnimationLists anistate, ePlayType playType) {
    Play(m_petObjHandler, anistate, playType);
}

void VtUIWindowPetTamBg::PlaySearchDown() {
    PlayMyCharAnimation(Ref_AnimationLists::search_down, ePlayType::AutoSetting);
}
void VtUIWindowPetTamBg::PlaySpark() { PlayMyCharAnimation(Ref_AnimationLists::spark01, ePlayType::Normal); }
void VtUIWindowPetTamBg::PlayIdleAnimaion() { PlayMyCharAnimation(Ref_AnimationLists::idle01, ePlayType::Normal); }
