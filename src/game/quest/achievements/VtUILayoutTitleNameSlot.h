// A title that the player owns, with a button that puts it on or takes it off.
#pragma once

#include "ui/layout/VtUILayoutDrawItem.h"

class Label;
class Sprite;
class UIWidget;

class VtUILayoutTitleNameSlot final : public VtUILayoutDrawItem {
    CLASS_TYPE(VtUILayoutTitleNameSlot)

public:
    eVtLayoutSpawnResult OnSpawnedDrawItem(VtUILayoutItem& ownerItem) override;
    void OnDespawnedDrawItem() override;
    // Shows whether the title is worn.
    void CheckButtonUpdate();

    void OnClickUse() { Wear(true); }
    void OnClickUnUse() { Wear(false); }

    // Set by the layout.
    Ref<UIWidget> Slot_Body;
    Ref<Label> Label_Title, Label_Info;
    Ref<Sprite> Sprite_Medal;
    Ref<Node> Sprite_Mark, Btn_UseTitle, Btn_UnUseTitle;

private:
    void Wear(bool isUsing);
    void CheckButtonUpdate(bool isUsing);
};
