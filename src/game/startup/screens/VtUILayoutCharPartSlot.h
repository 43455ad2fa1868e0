// A list cell that offers a character part, such as a face or a hair colour. The window with the list implements
// ICharPartSlotOwner.
#pragma once

#include "data/store/Row.h"
#include "ui/layout/VtUILayoutDrawItem.h"

class CDChar;
class Sprite;
class Toggle;
class VtObjectHandler;
struct DBC_CharPartData;
enum class Type_CharPartType : int32_t;

class ICharPartSlotOwner {
public:
    virtual ~ICharPartSlotOwner() = default;
    virtual bool IsSelectedSlot(int32_t charPartID) const = 0;
    // The character's current part, or null.
    virtual Row<DBC_CharPartData> GetCurrentPartData(Type_CharPartType partType) const = 0;
    virtual const CDChar& GetLook() const = 0;
};

class VtUILayoutCharPartSlot final : public VtUILayoutDrawItem {
    CLASS_TYPE(VtUILayoutCharPartSlot)

public:
    struct SlotData : VtUILayoutItem::DrawData {
        // Keeps a reference to `owner`, which must outlive the list.
        SlotData(int32_t partId, int32_t index, const ICharPartSlotOwner& owner);
        int32_t RealIndex() const override { return index; }
        bool IsSelected() const;

        Row<DBC_CharPartData> m_CharPartData;  // may be null
        int32_t index;
        const ICharPartSlotOwner& m_Owner;
    };

    // Set by the layout.
    Ref<Sprite> ItemIconSprite, ItemIconSpriteA, ItemIconSpriteB;  // the picture, and its two coloured layers
    Ref<VtObjectHandler> Head;  // replaces the sprites if the part is a skin colour, a hair colour or a face
    Ref<Node> SelectedObject, SelectedBG;
    Ref<::Toggle> Toggle;

    // Redraws the slot. If isSpawn is set, the selection mark changes without its animation.
    void UpdateSlotInfo(bool isSpawn);

    eVtLayoutSpawnResult OnSpawnedDrawItem(VtUILayoutItem& ownerItem) override;
    void OnDespawnedDrawItem() override;
};
