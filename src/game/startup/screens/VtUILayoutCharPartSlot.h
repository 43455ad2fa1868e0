// A part to choose for a character: a face, a colour of hair, clothes. The window that has the list says which is
// chosen.
#pragma once

#include "data/Row.h"
#include "ui/layout/VtUILayoutDrawItem.h"

class Sprite;
class Toggle;
struct DBC_CharPartData;
enum class Type_CharPartType : int32_t;

class ICharPartSlotOwner {
public:
    virtual ~ICharPartSlotOwner() = default;
    virtual bool IsSelectedSlot(int32_t charPartID) const = 0;
    // What the character has now, or none.
    virtual Row<DBC_CharPartData> GetCurrentPartData(Type_CharPartType partType) const = 0;
};

class VtUILayoutCharPartSlot final : public VtUILayoutDrawItem {
    CLASS_TYPE(VtUILayoutCharPartSlot)

public:
    struct SlotData : VtUILayoutItem::DrawData {
        // The owner outlives its list.
        SlotData(int32_t partId, int32_t index, const ICharPartSlotOwner& owner);
        int32_t RealIndex() const override { return index; }
        bool IsSelected() const;

        Row<DBC_CharPartData> m_CharPartData;  // may be missing
        int32_t index;
        const ICharPartSlotOwner& m_Owner;
    };

    // ---- What the layout gives
    Ref<Sprite> ItemIconSprite, ItemIconSpriteA, ItemIconSpriteB;  // the picture, and its two coloured layers
    Ref<Node> SelectedObject, SelectedBG;
    Ref<::Toggle> Toggle;

    // Draws it; a mark that comes or goes does so at once for a slot that has just appeared.
    void UpdateSlotInfo(bool isSpawn);

    eVtLayoutSpawnResult OnSpawnedDrawItem(VtUILayoutItem& ownerItem) override;
};
