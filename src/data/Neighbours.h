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
