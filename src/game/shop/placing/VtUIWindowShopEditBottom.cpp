/*
 * Lets the player place several copies of some goods on the field and shows what they would cost.
 * SetShopEditBottom limits the count, removes old copies, places the first ones and gives the
 * limits to CDShopEditBottom. The buttons and the slider all lead to SetBuyCount, which adds or
 * removes copies until the wanted number is reached or a copy can't be put down. The copies
 * actually placed decide the count, and UpdateShopInfo writes it back to the slider, the price and
 * the previewed balances. CheckContinueShopEditBuy decides whether the player can be offered
 * another piece.
 */
#include "game/shop/placing/VtUIWindowShopEditBottom.h"

#include "core/tasks/AsTask.h"
#include "core/tasks/VtTask.h"
#include "data/indexes/VtNetGameData.h"
#include "data/text/VtString.h"
#include "engine/asset/Fields.h"
#include "game/edit/CDEditMode.h"
#include "game/edit/CDEditModeField.h"
#include "game/edit/EditAreaCtrl.h"
#include "game/field/camera/CameraCtrl.h"
#include "game/field/grid/VtFieldTileMgr.h"
#include "game/field/model/CDFieldObject.h"
#include "game/field/objects/ObjectManager.h"
#include "game/field/objects/VtPlacementObject.h"
#include "game/field/objects/VtUtilPlacement.h"
#include "game/items/slots/VtUIItemIcon.h"
#include "game/player/CDProfile.h"
#include "game/player/CDUser.h"
#include "game/shop/goods/VtRequestGoods.h"
#include "game/shop/goods/VtUIShopSlotInfo.h"
#include "game/shop/placing/CDShopEditBottom.h"
#include "game/shop/placing/VtUIWindowShopEditCircle.h"
#include "game/shop/VtUtilPrice.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/data/DBC_ShopGoods.h"
#include "generated/enums/eVtUIMode.h"
#include "generated/enums/Ref_MessageBox.h"
#include "generated/net/shop.h"
#include "ui/widgets/SliderCount.h"
#include "ui/widgets/VtUtilUI.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(VtUIWindowShopEditBottom, VtUIWindow, FIELD(m_ShopSlotInfo), FIELD(m_ItemIcon), FIELD(m_CountSlider),
         FIELD(m_Wallet), FIELD(m_Hearts), FIELD(m_BadgePoints))
HANDLERS(VtUIWindowShopEditBottom, HANDLER(OnButton_AddCount), HANDLER(OnButton_MinusCount), HANDLER(OnChange_Slider))

namespace {

CDShopEditBottom& Copies() { return *CDShopEditBottom::Get(); }

bool UsesDecoPenalty() { return ObjectManager::instance && ObjectManager::instance->UseDecoPenalty(); }

// Several items can share a limit. Returns how much one copy of this item counts towards the shared limit.
int32_t LimitWeight(const DBC_ItemData& item) {
    // At least 1, because FindMaxCount divides by it.
    return std::max(VtNetGameData::Get().GetLimitShareGroupCount(item.LimitShareGroupId, item.ItemId), 1);
}

int32_t RemainingLimit(const CDUser& me, const DBC_ItemData& item) {
    return me.GetItemLimitCount(item.LimitCntLevelArray, item.LimitCntArray) - me.GetItemCurrentCount(item.ItemId);
}

// How many copies the player can buy at once. If that is 0, a message says why.
int32_t FindMaxCount(const CDUser& me, const DBC_ItemData& item) {
    const CDEditMode& edit = *CDEditMode::Get();
    // With 7 left of the limit and a weight of 2, the result is 7 / 2 = 3. The outer max gives at
    // least 1, so the limit alone doesn't lead to a refusal here. Items with an ItemGroupId of 1
    // or more are placed one at a time.
    int32_t most = item.ItemGroupId < 1 ? std::max(RemainingLimit(me, item) / LimitWeight(item), 1) : 1;
    // The variable is there because the call takes it; its value isn't used afterwards.
    if (float penalty = 0; UsesDecoPenalty())
        most = std::min(most, edit.GetCalculateDecoPenaltyPossibleCount(item.ItemId, penalty, most));
    if (most < 1) {
        VtString::MsgBox(Ref_MessageBox::Item_Put_Deco_Penalty_Failed);
        return 0;
    }
    if (item.DecoPoint >= 0) return most;
    int32_t points = 0, plus = 0, minus = 0, wrongPosition = 0;
    edit.GetCalculateDecoPoint(0, points, plus, minus, wrongPosition);
    // An item that costs 30 points, with 100 points available, can be placed 100 / 30 = 3 times.
    // If the points are already below wrongPosition, no copy is allowed.
    most = points < wrongPosition ? 0 : std::min(most, points / -item.DecoPoint);
    if (most < 1) VtString::MsgBox(Ref_MessageBox::Item_Put_Deco_Failed);
    return most;
}

// Moves the held object, and says whether it can stand there.
bool MoveTo(VtPlacementObject& object, VtFieldTileMgr& tiles, TileCoord tile) {
    // The object is moved before the test, so it ends up on the tile even if it can't stand there.
    // An object that is put on a parent skips the tile test.
    object.MoveTo(tile);
    const bool canStand = object.PutonParent() || tiles.CheckFieldObjectMove(object, false);
    if (EditAreaCtrl* frame = EditAreaCtrl::instance.Get()) {
        frame->SetArrrowsPosition(object.GetPositionForArrow());
        // CDShopEditBottom::CheckButton reads this flag to disable the plus button.
        frame->isItemOnImpossible = !canStand;
    }
    return canStand;
}

// Returns a message if the player can't have another copy of the item. Doesn't check the price.
std::optional<Ref_MessageBox> FindObstacle(const CDUser& me, const DBC_ItemData& item) {
    // The first message is for a limit that isn't used up but is too small for one more copy, such
    // as 1 left with a weight of 2. Items with an ItemGroupId above 0 stop here whatever their
    // limit.
    if (item.ItemGroupId > 0 || !me.IsEnoughLimitCount(item.ItemId, 1))
        return LimitWeight(item) > 1 && RemainingLimit(me, item) > 0 ? Ref_MessageBox::Shop_Buy_Failed
                                                                     : Ref_MessageBox::Shop_Buy_Edit_Limit_Failed;
    if (item.DecoPoint < 0 && me.GetCalculateDecoPoint(item.ItemId) < 0)
        return Ref_MessageBox::Shop_Buy_Edit_Deco_Failed;
    if (UsesDecoPenalty() && me.IsCheckDecoPenalty(item.ItemId)) return Ref_MessageBox::Item_Put_Deco_Penalty_Failed;
    return {};
}

void ShowCircleUI(Row<DBC_ShopGoods> goods) {
    if (VtUIWindowShopEditCircle* circle = VtUIMode::WindowShopEditCircle())
        circle->ShowCircleUI(goods, Goods_BuyPlaceType::NormalShop_Edit, false);
}

// Lets the player place another piece. Does nothing if the tutorial has closed the shop.
Routine _ShowCircleUI(Row<DBC_ShopGoods> goods) {
    if (VtUtil::IsExistModeNow({eVtUIMode::Shop_Edit})) ShowCircleUI(goods);
    co_return;
}

}  // namespace

// Returns false if no copy could be placed. A refusal by FindMaxCount comes before anything is
// changed, so the earlier goods and copies stay as they were.
bool VtUIWindowShopEditBottom::SetShopEditBottom(Row<DBC_ShopGoods> goods, bool isFirstSetting) {
    const Row<DBC_ItemData> item = goods ? DBC_ItemData::GetData(goods->ItemId, true) : nullptr;
    const CDUser* me = CDUser::Mine();
    const int32_t maxCount = item && me ? FindMaxCount(*me, *item) : 0;
    if (maxCount < 1) return false;
    if (m_ShopSlotInfo) m_ShopSlotInfo->SetShopSlot(goods);
    // Set before the copies are placed, because StartCheckPrevHarvestInfo and AddAttachObject read
    // the item from it.
    m_ShopGoodsData = goods;
    // The old copies must go first, since the count below includes each copy in the list.
    Copies().ClearAllBuyItem();
    const int32_t count = StartCheckPrevHarvestInfo(maxCount, isFirstSetting);
    if (count < 1) return false;
    Copies().SetByShopGoods(*goods, maxCount, count);
    SetContext(CDShopEditBottom::Get());
    UpdateShopInfo();
    return true;
}

// Places one copy of the goods. If harvested trees have disappeared, places a new tree on each of their tiles instead.
int32_t VtUIWindowShopEditBottom::StartCheckPrevHarvestInfo(int32_t maxCount, bool isFirstSetting) {
    const std::vector<TileCoord> places = Copies().GetPrevHarvestInfoByItemId(m_ShopGoodsData->ItemId);
    if (places.empty()) AddAttachObject(isFirstSetting, {});
    for (size_t i = 0; i < std::min(places.size(), size_t(maxCount)); ++i) {
        // The previous tree must be saved on its tile before the next is attached. ObjectManager
        // exists here, because i is above 0 only after AddAttachObject has succeeded. With 5
        // places and a maximum of 3, three trees are placed.
        if (i > 0 && !ObjectManager::instance->SaveEditPosition(true)) break;
        if (AddAttachObject(isFirstSetting, places[i])) continue;
        // Once a tree can't be put on its old tile, the stored places of this item are forgotten,
        // so SetBuyCount won't follow them either.
        Copies().ClearHarvestItem(m_ShopGoodsData->ItemId);
        break;
    }
    // Counted from the list and not from the loop, since AddAttachObject can return false and
    // still have placed a copy elsewhere.
    return Copies().GetContinuousBuyGoodsCount();
}

// Returns true only if the copy stands on the wanted tile. False can mean that no copy was made,
// or that it was put on another tile, so callers count the copies instead.
bool VtUIWindowShopEditBottom::AddAttachObject(bool isStart, std::optional<TileCoord> wanted) {
    ObjectManager* objects = ObjectManager::instance.Get();
    VtFieldTileMgr* tiles = VtFieldTileMgr::Get();
    if (!objects || !tiles || !CameraCtrl::instance) return false;
    CDEditModeField& field = *CDEditMode::Get()->EditField;
    const TileCoord centre = tiles->GetTileCoordByWorldPos(CameraCtrl::instance->GetNode().GetPosition(), true);
    const CDField::FieldObject record = field.AddFieldObject(m_ShopGoodsData->ItemId, 0, false, centre.x, centre.y);
    objects->AddFurniture(record, true, true);
    const Ref<VtPlacementObject> copy = objects->GetFurnitureByClientKey(record->FieldObject_ClientKey);
    if (!copy) {
        // The record was added before the object. Without an object it is taken out again, so that
        // the field doesn't keep a record that nothing shows.
        field.RemoveFieldObject(record.get());
        return false;
    }
    Copies().AddBuyItem(*copy);
    copy->EditModeOn();
    if (wanted && MoveTo(*copy, *tiles, *wanted)) return true;
    bool IsFindNearCoord = false;
    // Also reached when the wanted tile is blocked. The result is ignored, because the player can
    // still move the copy, and MoveTo has already stored whether it is blocked.
    MoveTo(*copy, *tiles, VtUtil::FindObjectPlacementTileCoord(field, *copy, isStart, IsFindNearCoord));
    return false;
}

// Refreshes the bar, since the player may come back from the currency shop with more money.
void VtUIWindowShopEditBottom::OnShowAfter() {
    VtUIWindow::OnShowAfter();
    if (!m_ShopGoodsData) return;
    if (m_ItemIcon) m_ItemIcon->SetItem(m_ShopGoodsData->ItemId, 0, 0, nullptr);
    UpdateShopInfo();
}

void VtUIWindowShopEditBottom::OnUpdateUI() {
    VtUIWindow::OnUpdateUI();
    // The blocked flag is a plain field of EditAreaCtrl, so it is read again at each update of the
    // UI.
    Copies().CheckButton();
}

void VtUIWindowShopEditBottom::OnButton_AddCount() { SetBuyCount(Copies().CurrentBuyCount() + 1); }

void VtUIWindowShopEditBottom::OnButton_MinusCount() { SetBuyCount(Copies().CurrentBuyCount() - 1); }

void VtUIWindowShopEditBottom::OnChange_Slider() {
    if (m_CountSlider) SetBuyCount(ReadSlider(m_CountSlider.Get()));
}

void VtUIWindowShopEditBottom::SetBuyCount(int32_t wanted) {
    ObjectManager* objects = ObjectManager::instance.Get();
    // Starts from the copies that really exist, not from the displayed number.
    int32_t count = Copies().GetContinuousBuyGoodsCount();
    if (count < 1 || !objects) return;
    // The buttons can ask for one too few or too many, and this brings the number back into range.
    // The upper bound is at least 1, because SetShopEditBottom refuses a smaller maximum.
    wanted = std::clamp(wanted, 1, Copies().SliderMaxCount());
    for (; count > wanted; --count) Copies().SetPrevBuyItem();

    const std::vector<TileCoord> places = Copies().GetPrevHarvestInfoByItemId(m_ShopGoodsData->ItemId);
    for (; count < wanted; ++count) {
        const Ref<VtPlacementObject> last = objects->attachObject();
        // The held copy has to be saved before another is attached. If it can't be, the loop stops
        // early, and UpdateShopInfo sets the slider back to the real count.
        if (!last || !objects->SaveEditPosition(true)) break;
        // The next tree follows the harvested tiles only if the last copy still stands on its own
        // one. With 2 copies and 4 places, the last must be on places[1], and the new one goes to
        // places[2]. If the player has moved it, a free tile is searched instead.
        const bool followsHarvest = size_t(count) < places.size() && last->MyCoord() == places[count - 1];
        AddAttachObject(false, followsHarvest ? std::optional(places[count]) : std::nullopt);
    }
    UpdateShopInfo();
}

void VtUIWindowShopEditBottom::UpdateShopInfo() {
    // Shows 1 even if the list is empty, as it is after LeaveBoughtItems.
    const int32_t count = std::max(Copies().GetContinuousBuyGoodsCount(), 1), most = Copies().SliderMaxCount();
    MoveSlider(m_CountSlider.Get(), count, 1, std::max(most, 1));
    Copies().UpdateShopEditBottomInfo(count);

    const CDUser* me = CDUser::Mine();
    CDEditMode& edit = *CDEditMode::Get();
    if (!me || !m_ShopSlotInfo) return;
    m_ShopSlotInfo->UpdatePriceValue(count);
    edit.EditMode_CalculateDecoPoint();
    // Previews the balance after the purchase. With 1000 gold and a total of 900 in gold, it gives
    // 100, while the other currencies keep their full balance.
    const auto left = [&](Ref_PriceType currency, int64_t balance) {
        return currency == m_ShopSlotInfo->GetPriceType() ? balance - m_ShopSlotInfo->GetTotalPrice(count) : balance;
    };
    // The previews go into EditProfile, so the user's own profile keeps the real balances.
    edit.EditProfile->SetGold(left(Ref_PriceType::GOLD, me->Profile->Gold()));
    edit.EditProfile->SetCash(left(Ref_PriceType::CASH, me->Profile->Cash()));
    // The difference can be far below zero. Without the lower bound, -3000000000 would turn into a
    // positive number when narrowed to 32 bits.
    edit.EditProfile->SetHeart(int32_t(std::max<int64_t>(left(Ref_PriceType::HEART, me->Profile->Heart()), INT32_MIN)));
    edit.EditProfile->SetBadgePoint(int32_t(left(Ref_PriceType::DBADGE, me->Profile->BadgePoint())));
    const bool takesBadges = m_ShopSlotInfo->GetPriceType() == Ref_PriceType::DBADGE;
    VtUtil::SetActive(m_Hearts.Get(), !takesBadges);
    VtUtil::SetActive(m_BadgePoints.Get(), takesBadges);
    if (m_Wallet) m_Wallet->SetContext(CDEditMode::Get());
}

// Returns true if another piece is offered. Before a purchase, a refusal changes nothing; after
// one, it closes the shop's modes and shows the obstacle, if there is one.
bool VtUIWindowShopEditBottom::CheckContinueShopEditBuy(int32_t goodsId, bool isAfterBuy) {
    const Row<DBC_ShopGoods> goods = DBC_ShopGoods::GetData(goodsId, true);
    const Row<DBC_ItemData> item = goods ? DBC_ItemData::GetData(goods->ItemId, true) : nullptr;
    const CDUser* me = CDUser::Mine();
    const std::optional<Ref_MessageBox> obstacle =
        item && me ? FindObstacle(*me, *item) : Ref_MessageBox::Shop_Buy_Edit_Limit_Failed;
    // A price exists only if there is no obstacle, which implies that the item and the user were
    // found. The next condition relies on this when it uses both.
    const std::optional<int32_t> price = obstacle ? std::nullopt : VtRequest::GetTotalPriceByItemBuy(goodsId, 0, 1);
    if (price && me->Profile->PaymentPrice(item->BuyPriceType, *price, true)) {
        // After a purchase, the field is set up again, which would remove a piece that is already shown. So the next
        // piece is shown only afterwards.
        if (isAfterBuy)
            VtTask::AddTaskAtNext(AsTask(_ShowCircleUI(goods)));
        else
            ShowCircleUI(goods);
        return true;
    }
    if (!isAfterBuy) return false;
    VtUIMode::EndList(VtUIMode::useWindowTask, {eVtUIMode::Shop_Edit, eVtUIMode::Shop_Main});
    // If only the price or the payment stood in the way, there is no obstacle and so no message
    // here.
    if (obstacle) VtString::MsgBox(*obstacle);
    return false;
}
