// The cells of VtUIWindowRoomList: a room for sale, and a room that the player owns.
#pragma once

#include "data/store/Row.h"
#include "generated/enums/Type_AtlasType.h"
#include "ui/layout/VtUILayoutDrawItem.h"

class CDRoomInfo;
class Label;
class Sprite;
class UITweener;
struct DBC_FieldList;
struct DBC_ShopGoods;

// The base class of the cells for owned rooms and for rooms on sale. It shows the room's picture or its place on a map.
class VtUILayoutRoomSlot : public VtUILayoutDrawItem {
    CLASS_TYPE(VtUILayoutRoomSlot)

public:
    eVtLayoutSpawnResult OnSpawnedDrawItem(VtUILayoutItem& ownerItem) override;
    // Shows the cell's data again.
    virtual void Redraw() {}
    // Start and stop the animation of the pin on the map. The pin stands still while the player drags the list.
    void ResetTweenerToBeginning();
    void StopTweener();

    // Set by the layout.
    Ref<Node> RoomIconRoot, RoomIconLocationRoot;
    Ref<Sprite> m_RoomIcon, m_RoomLocationIcon, m_RoomLocationBg;
    Ref<Label> m_NameLabel;
    Ref<UITweener> m_tweener;
    Type_AtlasType RoomAllIconAtlas = Type_AtlasType::ROOM;
    List<std::string> RoomAllIconNameArray;  // the names of the map pictures, by DBC_FieldGroup::Value

protected:
    void ShowPicture(const DBC_FieldList& field) const;
};

class VtUILayoutRoomBuy final : public VtUILayoutRoomSlot {
    CLASS_TYPE(VtUILayoutRoomBuy)

public:
    struct ItemSlotData : VtUILayoutItem::DrawData {
        explicit ItemSlotData(Row<DBC_ShopGoods> goods) : m_data(goods) {}
        Row<DBC_ShopGoods> m_data;  // its ItemId is the room's id in DBC_FieldList
    };

    void Redraw() override;
    // Asks whether to buy the room, or tells the player why that is impossible.
    void OnClick_Buy();

    // Set by the layout.
    Ref<Node> goButtonBuy, goButtonLock, DescRoot, BuyConditionRoot;
    Ref<Node> m_LockIcon;  // shown for a locked room, but not for one that is sold out
    Ref<Label> m_LockLabel;
    Ref<Sprite> m_PriceIcon;
    Ref<Label> m_PriceLabel, m_DescLabel, m_HavCountLabel, m_BuyCondition, m_MaxDecoLabel;

private:
    Row<DBC_FieldList> FieldData() const;
};

class VtUILayoutRoomHav final : public VtUILayoutRoomSlot {
    CLASS_TYPE(VtUILayoutRoomHav)

public:
    struct ItemSlotData : VtUILayoutItem::DrawData {
        explicit ItemSlotData(std::shared_ptr<CDRoomInfo> room) : m_roominfo(std::move(room)) {}
        std::shared_ptr<CDRoomInfo> m_roominfo;
    };

    void Redraw() override;
    void OnClick_Visit();
    void OnClick_Swap();
    void OnClick_Upgrade();
    void OnClick_SetRoomName();

    // Set by the layout.
    Ref<Node> NewTagRoot, UpgradeRoot, UpgradeMaxRoot;
    Ref<Label> m_DecoLabel, m_LevelLabel;

private:
    std::shared_ptr<CDRoomInfo> Room() const;
};
