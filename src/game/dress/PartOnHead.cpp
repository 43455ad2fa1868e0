#include "game/dress/PartOnHead.h"

#include "game/characters/VtObjectHandler.h"
#include "game/dress/CDChar.h"
#include "generated/data/DBC_CharPartData.h"
#include "generated/enums/Ref_AnimationLists.h"
#include "generated/enums/Type_CharPartType.h"

bool ShowPartOnHead(VtObjectHandler* head, const CDChar& chooser, const DBC_CharPartData& part, UIRect* list) {
    if (!head) return false;
    using enum Type_CharPartType;
    if (part.CharPartType != BODYCOLOR && part.CharPartType != HAIRCOLOR && part.CharPartType != FACESKIN) {
        head->DespawnObject();
        return false;
    }
    head->SetClippingRect(list);
    if (!head->InitCustomObject(chooser.WithPart(part))) return false;
    // Idle animations such as a yawn would hide the part to choose.
    head->SettingStartAnimInfo(Ref_AnimationLists::stand01, "", ePlayType::Normal, true);
    return true;
}
