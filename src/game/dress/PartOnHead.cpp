#include "game/dress/PartOnHead.h"

#include "game/characters/VtObjectHandler.h"
#include "game/dress/CDChar.h"
#include "game/items/slots/VtUIBaseItemSlotInfo.h"
#include "generated/data/DBC_CharPartData.h"
#include "generated/enums/Ref_AnimationLists.h"
#include "generated/enums/Type_CharPartType.h"
#include "ui/common/VtUIWindowToolTip.h"
#include "ui/window/VtUIMode.h"

bool ShowPartOnHead(VtObjectHandler* head, const CDChar& chooser, const DBC_CharPartData& part, UIRect* list) {
    if (!head) return false;
    using enum Type_CharPartType;
    if (part.CharPartType != BODYCOLOR && part.CharPartType != HAIRCOLOR && part.CharPartType != FACESKIN) {
        head->DespawnObject();
        return false;
    }
    head->SetClippingRect(list);
    if (!head->InitCustomObject(chooser.WithPart(part))) return false;
    // Prevents random idle animations. For example, a yawn would hide parts of the face.
    head->SettingStartAnimInfo(Ref_AnimationLists::stand01, "", ePlayType::Normal, true);
    return true;
}

void ShowPartName(const DBC_CharPartData& part, const VtUILayoutDrawItem& slot, Node& frame) {
    VtUIWindowTooltipString* tooltip = VtUIMode::WindowTooltipString();
    if (!tooltip) return;
    // The name appears above or below the slot, on the side nearer to the list's middle. There, it hides no tabs or
    // buttons.
    const UIRect* list = GetListRect(slot);
    const bool isBelow = list && slot.GetNode().GetPosition().y > list->GetNode().GetPosition().y;
    tooltip->ShowTooltip(part.GetName(), frame, isBelow ? Pivot::Bottom : Pivot::Top, true, isBelow);
}
