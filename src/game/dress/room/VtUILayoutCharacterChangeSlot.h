// A cell of the dress room's body lists: a body, a skin colour or a face.
#pragma once

#include "data/store/Row.h"
#include "ui/layout/VtUILayoutDrawItem.h"

class Label;
class Sprite;
class Toggle;
class VtObjectHandler;
struct DBC_CharPartData;

class VtUILayoutCharacterChangeSlot final : public VtUILayoutDrawItem {
    CLASS_TYPE(VtUILayoutCharacterChangeSlot)

public:
    struct ItemSlotData : VtUILayoutItem::DrawData {
        explicit ItemSlotData(int32_t partId);
        Row<DBC_CharPartData> CharPartData;  // may be null
    };

    eVtLayoutSpawnResult OnSpawnedDrawItem(VtUILayoutItem& ownerItem) override;
    void OnDespawnedDrawItem() override;
    void SetCahrPartDataSlot(const DBC_CharPartData& Data);
    // Tries the part on, and shows its name.
    void OnDrawItemClick();

    // Set by the layout.
    Ref<Sprite> m_ItemIconSprite, m_ItemTagSprite;
    Ref<VtObjectHandler> Head;  // shows a skin colour or a face, in place of an icon
    Ref<Label> m_Tag;
    Ref<Toggle> m_Toggle;
};
