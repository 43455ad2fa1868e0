// What the rules over tables ask of the player's state, and the windows that they open. Where nobody answers, the
// player has nothing, and no window opens.
#pragma once

#include <glm/glm.hpp>

#include "data/Neighbour.h"
#include "data/RowList.h"
#include "engine/base/Containers.h"

class CDInventoryStackItem;
struct DBC_ItemData;
struct DBC_ShopGoods;
enum class Ref_ItemType : int32_t;
enum class Ref_PriceType : int32_t;
enum class Type_ShopTapType : int32_t;

// The player's name and wallet.
class PlayerProfile : public Neighbour<PlayerProfile> {
public:
    virtual std::string NickName() const = 0;
    // Whether the balance covers a price; takes it, too, unless it is only a check.
    virtual bool PaymentPrice(Ref_PriceType priceType, int64_t value, bool checkOnly) = 0;
    virtual int64_t Gold() const = 0;
    virtual int32_t Heart() const = 0;
    virtual int32_t Cash_Free() const = 0;
    virtual int32_t Cash_Pay() const = 0;
    virtual int64_t StarJewel() const = 0;
};

class PlayerProgress : public Neighbour<PlayerProgress> {
public:
    virtual int32_t UserLevel() const = 0;
    // Whether all conditions hold, each a row of OpenData with the value to reach. The condition that an item of some
    // grade is placed can be left out.
    virtual bool IsCheckOpenCondition(const List<int32_t>& openDataIds, const List<int32_t>& openValues,
                                      bool ignoreGrade) const = 0;
};

class PlayerInventory : public Neighbour<PlayerInventory> {
public:
    struct Stack {
        std::shared_ptr<CDInventoryStackItem> item;
        Row<DBC_ItemData> data;  // may be missing
    };
    virtual std::vector<Stack> StackItemList() const = 0;
    virtual int32_t GetStackItemCount(int32_t itemId) const = 0;

    virtual int32_t RemainUniqueSlotCount() const = 0;
    virtual int32_t MaxUniqueSlotCount() const = 0;
    virtual bool IsDressRoomInvenExpand() const = 0;  // the dress room can still grow
    virtual int32_t InventorySlotCount() const = 0;
    // Whether so many more fit once the consumed items are gone.
    virtual bool IsEnoughInventorySlotCount(int32_t itemId, int32_t count, const List<int32_t>& consumedIds,
                                            const List<int32_t>& consumedCounts) const = 0;
    virtual bool IsEnoughInventorySlotCount(Ref_ItemType itemType, int32_t count, const List<int32_t>& consumedIds,
                                            const List<int32_t>& consumedCounts) const = 0;
};

class PlayerHome : public Neighbour<PlayerHome> {
public:
    // The items of what stands at home, of one group of items.
    virtual std::vector<Row<DBC_ItemData>> GetFieldObjectsByItemGroupId(int32_t itemGroupId) const = 0;
    virtual bool HasField(int32_t fieldId) const = 0;
    virtual bool IsZoneOpened(int32_t fieldId, int32_t zoneGroupId) const = 0;
};

class PlayerAvatar : public Neighbour<PlayerAvatar> {
public:
    virtual int32_t Char_ID() const = 0;  // the body
};

class ShopOffers : public Neighbour<ShopOffers> {
public:
    virtual int32_t GetDisCountByItemId(int32_t itemId) const = 0;  // percent
    // Marks a tab as new when it holds goods that the player has not seen. For the developer mode; the live service
    // remembers them itself.
    virtual void SetItemListByTab(int32_t tab, const RowList<DBC_ShopGoods>& goods) = 0;
};

class RequestBoard : public Neighbour<RequestBoard> {
public:
    virtual bool IsEventRequestCountBuff() const = 0;
    virtual float RequestCountBuffRate() const = 0;
};

// The story at the start, in which the player has no profile yet.
class Prologue : public Neighbour<Prologue> {
public:
    virtual bool isPrologue() const = 0;
    virtual std::string NickName() const = 0;
};

class ShopCashWindow : public Neighbour<ShopCashWindow> {
public:
    virtual void SetCashShopTab(Type_ShopTapType tab) = 0;
    virtual bool IsShowWindow() const = 0;
    virtual void UpdateLayoutScroll() = 0;
    // Opens the window with its mode of the interface.
    virtual void Begin() = 0;
};

class PopupExtendWindow : public Neighbour<PopupExtendWindow> {
public:
    virtual void ShowDressRoomExtendWindow() = 0;
    virtual void ShowInventoryExtendWindow(const std::string& text) = 0;
};

// The numbers at the top of the screen.
class HudDisplay : public Neighbour<HudDisplay> {
public:
    // Keeps the shown number as it is until the icons of what was gained arrive.
    virtual void HaveResultObj(Ref_PriceType priceType) = 0;
};

// The icons that fly there, from a place in the field or on the screen. The index counts them, so that they come one
// after another.
class ResultObjects : public Neighbour<ResultObjects> {
public:
    virtual void AddPrice(Ref_PriceType priceType, int64_t priceValue, int64_t totalValue, int32_t& createIndex,
                          bool isFieldWorldPos, const glm::vec3& worldPos) = 0;
    virtual void AddItem(int32_t itemID, int32_t itemCount, int32_t& createIndex, bool isFieldWorldPos,
                         const glm::vec3& worldPos) = 0;
};
