// The panel at the top of crafting and upgrade windows. It presents one thing: an item, a recipe, a zone or a room. It
// shows the values of a CDCommonItemInfo, which the window's context fills. The panel's layout is Item/Panel.
#pragma once

#include "data/store/Row.h"
#include "generated/enums/Type_AtlasType.h"
#include "ui/layout/VtUIListView.h"

class CDOutGameItemSlot;
class Sprite;
class VtObjectHandler;
struct DBC_CraftingData;
struct DBC_FieldList;
struct DBC_ItemData;
struct DBC_ReformItemData;
struct DBC_ZoneList;

class VtUICommonItemInfo final : public VtUIListViewItem {
    CLASS_TYPE(VtUICommonItemInfo)

public:
    // Opens the item information, if the panel shows an item.
    void OnClick_ShowItemInfo();

    // Set by the layout; each may be missing.
    Ref<VtObjectHandler> m_ObjectHandler;
    Ref<Sprite> m_ItemIconSprite;
};

class CDCommonItemInfo final : public Context {
    CLASS_TYPE(CDCommonItemInfo)

public:
    CDCommonItemInfo();

    // Fill the panel. A null item or recipe changes nothing. `newItemId` is the item's id with its reform level.
    void SetItemDataInfo(VtUICommonItemInfo& panel, Row<DBC_ItemData> item, int32_t count, int32_t newItemId = 0,
                         Row<DBC_ReformItemData> reformData = nullptr);
    void SetCraftingDataInfo(VtUICommonItemInfo& panel, Row<DBC_CraftingData> recipe, int32_t count);
    // Fill the panel in such a way that a tap on it opens nothing.
    void SetZoneListInfo(VtUICommonItemInfo& panel, Row<DBC_ZoneList> zone);
    void SetRoomUpgradeInfo(VtUICommonItemInfo& panel, Row<DBC_FieldList> room);
    void SetDyeItemInfo(VtUICommonItemInfo& panel, Row<DBC_ItemData> dye);
    // Changes only the icon.
    void SetItemIcon(VtUICommonItemInfo* panel, const std::string& iconName, Type_AtlasType atlasType);

    OBSERVABLE(bool, IsShowItemIcon, false)  // false while furniture is drawn in place of the icon
    OBSERVABLE(std::string, ItemIconName, "")
    OBSERVABLE(std::string, ItemName, "")
    OBSERVABLE(std::string, ItemDesc, "")
    OBSERVABLE(bool, IsShowSizeInfo, false)
    OBSERVABLE(std::string, ItemSize, "")
    OBSERVABLE(int32_t, ItemCount, 0)
    OBSERVABLE(bool, IsShowItemCount, false)
    OBSERVABLE(Type_AtlasType, IconAtlasType, Type_AtlasType{})

    std::shared_ptr<CDOutGameItemSlot> BaseItemInfo;  // for the icon's dye layers
    int32_t ItemId = 0;                               // a tap opens this item's information; 0 if nothing opens
    int32_t NewItemID = 0;

private:
    void SetSprite(VtUICommonItemInfo& panel, const DBC_ItemData& item);
    void SetIcon(VtUICommonItemInfo& panel, Type_AtlasType atlasType, const std::string& name, bool isShown);
    void SetNameInfo(const std::string& name, const std::string& description);
    void SetSizeInfo(int32_t width, int32_t height);
    void SetCountInfo(int32_t count);
    void SetPlaceInfo(VtUICommonItemInfo& panel, Type_AtlasType atlasType, const std::string& iconName);
};
