// What the garage and the greenhouse window share: a list of the items that can take the place of the object on a spot.
#pragma once

#include "data/store/Row.h"
#include "ui/layout/VtUILayoutDrawItem.h"
#include "ui/window/VtUIWindow.h"

class CDField;
class CDFieldObject;
class CDInventory;
class Label;
class VtUIItemIcon;
class VtUILayoutScrollView;
enum class eCommonResponse : int32_t;
enum class eVtUIMode : int32_t;
enum class Ref_CmdResult : int32_t;
struct DBC_ItemData;

class VtUIWindowSpotList : public VtUIWindow {
    CLASS_TYPE(VtUIWindowSpotList)

public:
    // Puts an item on the spot, or tells the player that it stands there already.
    void Choose(int32_t itemId);

    // Set by the layout.
    Ref<VtUILayoutScrollView> ScrollView;
    Ref<Node> EmptyNote;

protected:
    virtual bool IsOnSpot(int32_t itemId) const { return false; }
    virtual void RequestEdit(int32_t itemId) {}

    // Lists each fitting item of a stock once, except the one on the spot.
    void ListItems(const CDInventory* stock, bool (*fits)(Row<DBC_ItemData>));
    // Gives a new record the key of its zone in the field. False without the record or the zone.
    static bool AssignZone(CDFieldObject* record, const CDField& field);
    // Shows the field as it is after a reply. If the edit was accepted, ends the window's mode and looks at the spot.
    static eCommonResponse FinishEdit(Ref_CmdResult cmdResult, eVtUIMode mode, int32_t itemId);
};

// A cell of that list.
class VtUILayoutSpotSlot : public VtUILayoutDrawItem {
    CLASS_TYPE(VtUILayoutSpotSlot)

public:
    struct SlotData : VtUILayoutItem::DrawData {
        int32_t ItemID = 0;  // with its grade
        Row<DBC_ItemData> ItemData = nullptr;
    };

    eVtLayoutSpawnResult OnSpawnedDrawItem(VtUILayoutItem& ownerItem) override;
    void OnDrawItemClick();

    // Set by the layout.
    Ref<VtUIItemIcon> m_uiItemIcon;
    Ref<Label> m_ItemNameLabel;
};
