// The base of VtUIWindowGarage and VtUIWindowGreenHouse. Lists cars or greenhouses that can replace the current one.
#pragma once

#include "data/store/Row.h"
#include "ui/layout/VtUILayoutDrawItem.h"
#include "ui/window/VtUIWindow.h"

class CDField;
class CDFieldObject;
class CDInventory;
class CDInventoryStackItem;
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
    // Puts an item on the spot. `placedKey` is 0 for an item of the stock, or the key of an object in the field.
    // If the same item is already on the spot, only tells the player so.
    void Choose(int32_t itemId, int64_t placedKey = 0);

    // Set by the layout.
    Ref<VtUILayoutScrollView> ScrollView;
    Ref<Node> EmptyNote;

protected:
    virtual bool IsOnSpot(int32_t itemId) const { return false; }
    virtual void RequestEdit(int32_t itemId) {}
    virtual void RequestChange(int64_t placedKey) {}

    // Lists the items for which `fits` returns true, each only once. Leaves out the item that is already on the spot.
    void ListItems(const CDInventory* stock, bool (*fits)(Row<DBC_ItemData>));
    // Gives a new record the key of its zone in the field. False if there is no record or no open zone.
    static bool AssignZone(CDFieldObject* record, const CDField& field);
    // Updates the field after a reply. If the edit was accepted, closes the window and moves the camera to the item.
    static eCommonResponse FinishEdit(Ref_CmdResult cmdResult, eVtUIMode mode, int32_t itemId);
};

// A cell of VtUIWindowSpotList.
class VtUILayoutSpotSlot : public VtUILayoutDrawItem {
    CLASS_TYPE(VtUILayoutSpotSlot)

public:
    struct SlotData : VtUILayoutItem::DrawData {
        explicit SlotData(const CDInventoryStackItem& stack);
        // For an object that is placed already.
        explicit SlotData(const CDFieldObject& object);

        int32_t ItemID;  // differs from ItemData->ItemId if the item is reformed
        Row<DBC_ItemData> ItemData;
        int64_t FieldObjectUniqueKey = 0;  // the key of a placed object; 0 for an item that isn't placed yet
    };

    eVtLayoutSpawnResult OnSpawnedDrawItem(VtUILayoutItem& ownerItem) override;
    void OnDrawItemClick();

    // Set by the layout.
    Ref<VtUIItemIcon> m_uiItemIcon;
    Ref<Label> m_ItemNameLabel;
};
