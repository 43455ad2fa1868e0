// Small components for the edit mode's layouts. No layout uses EditModeCommonCtrl or EditPanelCtrl at present.
#pragma once

#include "ui/layout/VtUIIndicator.h"

class Button;
class Sprite;
class UITweener;

// Plays the tweens with which the edit mode begins.
class EditModeCommonCtrl final : public Component {
    CLASS_TYPE(EditModeCommonCtrl)

public:
    static inline Ref<EditModeCommonCtrl> instance;  // null if no layout has this component

    void ShowUI();
    // Rewinds the tweens, so that they can play again.
    void OnComplete();

    List<Ref<UITweener>> tweener;

private:
    void OnCreated() override { instance = this; }
};

// Plays a panel's tween when its layout calls PlayTween.
class EditPanelCtrl final : public Component {
    CLASS_TYPE(EditPanelCtrl)

public:
    void PlayTween();
    void OnComplete();

    Ref<UITweener> tweener;
    Ref<Button> Button_Save;
};

// Greys out a confirm button while the held object is in a place where it can't stand.
class ConfirmBtnCtrl final : public Component {
    CLASS_TYPE(ConfirmBtnCtrl)

private:
    void OnCreated() override;
    void OnEnabled() override;
    void OnFrame() override { CheckState(); }
    void CheckState();

    Ref<Button> button;
};

// The tutorial's hint to drag an item, with the item's icon.
class VtDragIndicatorCtrl final : public VtUIIndicator {
    CLASS_TYPE(VtDragIndicatorCtrl)

public:
    // Shows an item's icon. If the item has none, hides the sprite.
    void SetItemSprite(int32_t ItemId);
    void SetHideSprite();

    Ref<Sprite> Sprite_Drag_Object;
};
