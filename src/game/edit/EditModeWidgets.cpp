/*
 * Drives the edit mode's small widgets: tweens that play forward and are rewound on completion, a
 * confirm button and a drag hint. The confirm button takes its first state when it is enabled, and
 * is then updated every frame from EditAreaCtrl's isItemOnImpossible. During skin editing and the
 * tutorial, that update holds back so as not to override a state set elsewhere.
 */
#include "game/edit/EditModeWidgets.h"

#include "core/settings/Constants.h"
#include "engine/ui/Button.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/Tween.h"
#include "game/edit/EditAreaCtrl.h"
#include "game/edit/skins/VtFieldSkinManager.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/enums/eVtUIMode.h"
#include "ui/render/VtUIAtlasManager.h"
#include "ui/widgets/VtUtilUI.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(EditModeCommonCtrl, Component, FIELD(tweener))
HANDLERS(EditModeCommonCtrl, HANDLER(ShowUI), HANDLER(OnComplete))
DESCRIBE(EditPanelCtrl, Component, FIELD(tweener), FIELD(Button_Save))
HANDLERS(EditPanelCtrl, HANDLER(PlayTween), HANDLER(OnComplete))
DESCRIBE_EMPTY(ConfirmBtnCtrl, Component)
DESCRIBE(VtDragIndicatorCtrl, VtUIIndicator, FIELD(Sprite_Drag_Object))

static void Rewind(UITweener* tween) {
    // Lists and fields may hold empty references, so null is accepted here.
    if (!tween) return;
    tween->ResetToBeginning();
    tween->SetEnabled(true);
}

void EditModeCommonCtrl::ShowUI() {
    for (const Ref<UITweener>& tween : tweener)
        if (tween) tween->PlayForward();
}

void EditModeCommonCtrl::OnComplete() {
    for (const Ref<UITweener>& tween : tweener) Rewind(tween.Get());
}

void EditPanelCtrl::PlayTween() {
    if (tweener) tweener->PlayForward();
}

void EditPanelCtrl::OnComplete() { Rewind(tweener.Get()); }

// The button is looked up on the component's own node.
void ConfirmBtnCtrl::OnCreated() { button = GetNode().Get<Button>(); }

// In skin editing, the button stays disabled until a skin changes. Then the skin manager enables it.
void ConfirmBtnCtrl::OnEnabled() {
    const VtFieldSkinManager* skins = VtFieldSkinManager::instance.Get();
    // The button starts disabled during the tutorial or without a skin manager. Outside skin
    // editing, it starts enabled.
    VtUtil::SetEnable(button.Get(),
                      !Constants::IsStartTutorial && skins && (!skins->isShowSkinEdit || skins->HasSkinChanges()));
}

void ConfirmBtnCtrl::CheckState() {
    const eVtUIMode mode = VtUIMode::Current();
    const bool isPlacing = mode == eVtUIMode::Shop_Edit || mode == eVtUIMode::RoomEdit || mode == eVtUIMode::ZoneEdit;
    if (!isPlacing || !EditAreaCtrl::instance) return;
    // Without this return, the check below would enable the button each frame even though no skin
    // has changed.
    if (VtFieldSkinManager::IsEditing()) return;
    const bool isPossible = !EditAreaCtrl::instance->isItemOnImpossible;
    // In the tutorial, this can only disable the button. Enabling it again is left to other code.
    if (!isPossible || !Constants::IsStartTutorial) VtUtil::SetEnable(button.Get(), isPossible);
}

void VtDragIndicatorCtrl::SetItemSprite(int32_t ItemId) {
    const Row<DBC_ItemData> item = DBC_ItemData::GetData(ItemId, true);
    // An unknown item is treated like one without an icon.
    if (!item || item->IconId.empty()) return SetHideSprite();
    // The sprite may still be hidden from an earlier item without an icon.
    VtUtil::SetActive(Sprite_Drag_Object.Get(), true);
    if (VtUIAtlasManager* atlases = VtUIAtlasManager::Get())
        atlases->SetSpriteInfo(Sprite_Drag_Object.Get(), item->AtlasType, item->IconId);
}

void VtDragIndicatorCtrl::SetHideSprite() { VtUtil::SetActive(Sprite_Drag_Object.Get(), false); }
