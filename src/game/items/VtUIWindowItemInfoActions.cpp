/*
 * Carries out the actions of the item popup's buttons. The handlers take the item from `subject`
 * and its data from the shared CDItemInfo, then send a request, open another window or ask the
 * player first. For selling and using, a callback from the caller takes the place of the window's
 * own action; without one, the item's type decides how it is used. Closing the window changes
 * `subject`, and a callback may open the window for another item, so the code that closes first
 * works on a copy. The questions about a dish disappear together with the window.
 */
#include "core/settings/VtServerConstants.h"
#include "core/tasks/VtTask.h"
#include "data/text/VtString.h"
#include "engine/base/Flags.h"
#include "game/analytics/TallyPlayManager.h"
#include "game/analytics/TPRecords.h"
#include "game/dress/CDPerfume.h"
#include "game/dress/CDPerfumeSlot.h"
#include "game/dress/dye/VtUIWindowDyeMain.h"
#include "game/dress/dye/VtUIWindowDyePreview.h"
#include "game/dress/dye/VtUIWindowPopupColorInfo.h"
#include "game/dress/perfume/VtUIWindowPerfumeChange.h"
#include "game/dress/room/VtUIWindowDressRoom.h"
#include "game/dress/VtRequestPerfume.h"
#include "game/farm/parking/SpotArea.h"
#include "game/field/camera/CameraCtrl.h"
#include "game/field/model/CDFieldObject.h"
#include "game/field/objects/ObjectManager.h"
#include "game/guild/hall/VtUIWindowGuildInventory.h"
#include "game/items/CDInventoryItem.h"
#include "game/items/CDItemInfo.h"
#include "game/items/VtGetItemMgr.h"
#include "game/items/VtRequestInventory.h"
#include "game/items/VtUIWindowInventory.h"
#include "game/items/VtUIWindowItemInfo.h"
#include "game/items/VtUIWindowItemPreview.h"
#include "game/items/VtUIWindowPopupItemSell.h"
#include "game/items/VtUtilItem.h"
#include "game/pet/care/VtUIWindowPetCare.h"
#include "game/pet/field/VtPetAICtrl.h"
#include "game/pet/field/VtPetManager.h"
#include "game/player/CDProfile.h"
#include "game/player/CDUser.h"
#include "game/quest/board/CDInviteNPC.h"
#include "game/shop/goods/VtRequestGoods.h"
#include "game/shop/lucky/VtLuckyBoxMgr.h"
#include "game/shop/VtUtilPrice.h"
#include "game/social/food/VtRequestFood.h"
#include "game/social/food/VtUIWindowFoodPasswordKeypad.h"
#include "game/social/food/VtUIWindowFoodPasswordUnlock.h"
#include "game/timeline/write/VtUIWindowTimelineWrite.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/data/DBC_PriceType.h"
#include "generated/data/DBC_ShopGoods.h"
#include "generated/enums/eEtcDataType.h"
#include "generated/enums/eItemState.h"
#include "generated/enums/eQuickMove.h"
#include "generated/enums/eVtLock.h"
#include "generated/enums/eVtUIMode.h"
#include "generated/enums/FieldType.h"
#include "generated/enums/Ref_GameFeed.h"
#include "generated/enums/Ref_ItemType.h"
#include "generated/enums/Ref_MessageBox.h"
#include "generated/enums/Ref_PriceType.h"
#include "generated/enums/Ref_UiLinkType.h"
#include "generated/enums/Ref_UIString.h"
#include "generated/enums/Type_ItemUseAloneType.h"
#include "generated/enums/VtDBChar_eEquip.h"
#include "net/PacketWait.h"
#include "net/VtNetworkEtcData.h"
#include "ui/common/MessageBoxAnswers.h"
#include "ui/common/VtUIMessageBox.h"
#include "ui/widgets/ClickSound.h"
#include "ui/window/VtUIHandlers.h"
#include "ui/window/VtUIMode.h"

namespace {

// How long the camera takes to reach the pet in FeedPet.
constexpr float SecondsToPet = 0.4f;

// Closes the message box `question` as soon as the item information window closes or stillApplies() returns false.
void KeepWhileShown(VtUIMessageBox* question, bool (*stillApplies)() = [] { return true; }) {
    // Does nothing without a message box. The default stillApplies is always true, so the window
    // alone then decides how long the question stays.
    if (question)
        question->KeepWhile([stillApplies] { return VtUIMode::WindowItemInfo().IsShown() && stillApplies(); });
}

// True if the current field is one of `types`. An empty list gives false.
bool IsOnField(std::initializer_list<FieldType> types) {
    return std::ranges::count(types, ObjectManager::GetCurFieldType()) > 0;
}

// At most one perfume of a group is meant to run, so a running one of the same group leads to a
// replacement. Otherwise a free slot is used directly, and with all slots full the player gets the
// window for changing perfumes.
void Res_PerfumeUse(const DBC_ItemData& perfume) {
    CDUser* player = CDUser::Mine();
    if (!player) return;
    const int32_t itemId = perfume.ItemId;
    if (const auto running = player->Perfume->IsSameGroup(perfume.BuffItemGroupId)) {
        const int32_t runningId = running->ItemId;
        // Using the same perfume again is refused only if it is unlimited. The same perfume with a
        // time limit, or another one of the group, goes on to the question below.
        if (runningId == itemId && running->IsUnlimited()) {
            VtString::MsgBox(Ref_MessageBox::Room_Edit_SameSkin);
            return;
        }
        // The row serves only for the name in the question. If it is missing, the name is left
        // empty and the replacement can still go ahead.
        const Row<DBC_ItemData> replaced = DBC_ItemData::GetData(runningId, true);
        const auto replace = [=] {  // the running perfume may have ended by now
            VtTask::Request(VtRequest::_UsePerfume(itemId, player->Perfume->FindPerfume(runningId) ? runningId : 0));
        };
        VtString::MsgBox(Ref_MessageBox::UseItemChange_Confirm, OnOkYes(player, replace),
                         replaced ? replaced->GetName() : Text(""), perfume.GetName());
    } else if (!player->Perfume->IsFullSlot()) {
        // The second argument is the id of the perfume to replace, and 0 means that none is
        // replaced.
        VtTask::Request(VtRequest::_UsePerfume(itemId, 0));
    } else if (VtUIWindowPerfumeChange* window = VtUIMode::WindowPerfumeChange()) {
        window->SetInfo(&perfume);
    }
}

void FeedPet(VtPetAICtrl& pet, int32_t foodItemId) {
    if (CameraCtrl::instance) CameraCtrl::instance->MoveTweenToTarget(pet.GetNode(), SecondsToPet);
    if (VtUIWindowPetCare* window = VtUIMode::WindowPetCare()) {
        // Set before BeginMode, so the pet care window already knows the food when its mode
        // starts.
        window->mFocusItemId = foodItemId;
        window->BeginMode();
    }
}

// Copies the id and the key out of the stack, so the result can be kept in a callback without
// keeping the stack alive.
VtRequest::OwnedItem Some(const CDInventoryStackItem& stack, int32_t count) {
    return {.itemId = stack.Item_ID, .count = count, .stackClientKey = stack.Item_ClientKey};
}

// The request is prepared before the question appears. It therefore uses one unit of the stack
// that was asked about, even if the window shows another item by the time the player answers.
void AskToUse(const CDInventoryStackItem& stack) {
    VtString::MsgBox(Ref_MessageBox::Item_Use_Ask,
                     OnOkYes(CDUser::Mine(), [item = Some(stack, 1)] { VtTask::Request(VtRequest::_Item_Use(item)); }));
}

}  // namespace

// A Subject holds at most one of the three items, so the order of the tests doesn't matter. The
// result is empty for an item from a list or a mail, which keeps "no item" apart from a key of 0.
std::optional<int64_t> VtUIWindowItemInfo::Subject::GetKey() const {
    if (m_CurrentStackItem) return m_CurrentStackItem->Item_ClientKey;
    if (m_CurrentUniqItem) return m_CurrentUniqItem->Item_UniqueKey;
    if (m_CurrentFieldObject) return m_CurrentFieldObject->FieldObject_ClientKey;
    return {};
}

void VtUIWindowItemInfo::OnButton_ItemBuying() {
    const CDItemInfo& info = *CDItemInfo::Get();
    // An item without a price has no PriceTypeData. The lookup is skipped for it, and the handler
    // ends at the next check, so PriceTypeData can be read further down.
    const Row<DBC_ShopGoods> goods = info.PriceTypeData ? DBC_ShopGoods::GetData(info.CurrentGoodsId, true) : nullptr;
    if (!goods || !IsShowState()) return;
    // The report is built now and copied into `buy`. CDItemInfo is shared and may describe another
    // item when the player confirms, but the request still carries the goods and the price of this
    // moment.
    const TPShopBuyInfo report{.shopTabId = int32_t(goods->TabID),
                               .totalPrice = info.PriceValue(),
                               .goodsId = info.CurrentGoodsId,
                               .goodsCount = goods->ItemValue};
    const auto buy = [report, place = info.CurrentBuyPlaceType] {
        VtTask::Request(VtRequest::_Item_Buying({.place = place, .goodsId = report.goodsId, .report = report}));
    };
    VtUtil::ConfirmPayment(Ref_PriceType(info.PriceTypeData->Value), info.PriceValue(), buy);
}

void VtUIWindowItemInfo::OnButton_ItemSell() {
    // Selling works in two kinds of field. Association isn't one of them, although
    // OnButton_ItemUse accepts it.
    if (!IsShowState() || !IsOnField({FieldType::Velmora, FieldType::Room})) return;
    const std::optional<int64_t> key = subject.GetKey();
    if (subject.onButtonSell) {
        // The callback gets the key of the item. An item from a mail has none and passes 0, and
        // any other Subject without a key doesn't call it.
        if (key || subject.ItemState == eItemState::IsPost) subject.onButtonSell(key.value_or(0));
        return;
    }
    // Without a key the popup stays null and the method ends. Past this point one of the three
    // items is set, so if there is neither a stack nor clothing, CurrentFieldObject() can be read.
    VtUIWindowPopupItemSell* popup = key ? VtUIMode::WindowItemSell().Get() : nullptr;
    if (!popup) return;
    if (const Stack& stack = subject.m_CurrentStackItem)
        popup->ShowItemSellWindow(stack->Item_ID, stack->Item_Count());
    else
        popup->ShowItemSellWindow(CurrentUniqItem() ? CurrentUniqItem()->Item_ID : CurrentFieldObject()->Item_ID(), 1);
}

void VtUIWindowItemInfo::SellSubject(int32_t ItemSellCount) const {
    if (subject.m_CurrentStackItem)
        VtTask::Request(VtRequest::_Item_Sell(Some(*subject.m_CurrentStackItem, ItemSellCount)));
    // Clothing is identified by its unique key and sold as a single piece, so ItemSellCount
    // doesn't apply to it.
    if (const Unique& clothing = CurrentUniqItem())
        VtTask::Request(VtRequest::_Item_Sell({.itemId = clothing->Item_ID, .uniqueKey = clothing->Item_UniqueKey}));
}

void VtUIWindowItemInfo::OnButton_ItemUse() {
    if (!IsShowState() || !IsOnField({FieldType::Velmora, FieldType::Room, FieldType::Association})) return;
    const Subject used = subject;  // a copy, since the calls below may change `subject`
    const Row<DBC_ItemData> item = CDItemInfo::Get()->CurrentItemData();
    if (used.onButtonUse) {
        // The window closes before the callback runs, so a callback that opens this window again
        // doesn't have it closed afterwards. With a callback, none of the window's own actions
        // below are tried.
        CloseWindow();
        if (const std::optional<int64_t> key = used.GetKey()) used.onButtonUse(*key);
    } else if (used.m_CurrentStackItem) {
        UseStack(used.m_CurrentStackItem);
    } else if (used.m_CurrentFieldObject && item->ItemType == Ref_ItemType::PLACEITEM) {
        StartPlacing();
    } else if (const Unique& clothing = used.m_CurrentUniqItem; clothing && item->ItemType == Ref_ItemType::CLOTHITEM) {
        CloseWindow();
        VtUIWindowDressRoom* dressRoom = VtUIMode::WindowDressRoom();
        if (!dressRoom) return;
        // The button works as a switch: clothing that is worn is taken off, and other clothing is
        // put on. `clothing` refers to the copy in `used`, so it stays valid after CloseWindow.
        if (HasFlag(clothing->ItemState, eItemState::IsEquip))
            dressRoom->EquipItemClear(clothing, true);
        else
            dressRoom->ItemEquip(clothing, VtDBChar_eEquip::Max, false);
    }
}

// Takes the pointer by value, so the stack and its item data outlive the CloseWindow calls in the
// methods that it calls.
void VtUIWindowItemInfo::UseStack(Stack stack) {
    const Row<DBC_ItemData> item = stack->ItemData();
    if (!item) return;
    const bool isInRoom = IsOnField({FieldType::Room});
    // The order of the tests matters. A USEITEM is refused in a room before its own type is looked
    // at. A type that is neither USEITEM nor PLACEITEM only asks for confirmation, so the last two
    // branches deal with PLACEITEM alone.
    if (item->ItemType == Ref_ItemType::USEITEM && isInRoom)
        VtString::MsgBox(Ref_MessageBox::BuyRoom_UseItem_Failed);
    else if (item->ItemType == Ref_ItemType::USEITEM)
        UseAloneItem(stack, *item);
    else if (item->ItemType != Ref_ItemType::PLACEITEM)
        AskToUse(*stack);
    else if (isInRoom && !VtUtil::IsPossiblePlaceInRoom(item))
        VtString::MsgBox(Ref_MessageBox::BuyRoom_DontEditObjError);
    else
        StartPlacing();
}

// The cases that lead to another screen close this window first. Eating only asks a question, and
// pet food that can't be given only shows a message, so the window stays open for these.
void VtUIWindowItemInfo::UseAloneItem(const Stack& stack, const DBC_ItemData& item) {
    switch (item.UseAloneType) {
        case Type_ItemUseAloneType::EAT:
            return AskToUse(*stack);
        case Type_ItemUseAloneType::COLORPOTION:
            CloseWindow();
            if (VtUIWindowDyeMain* dyeScreen = VtUIMode::WindowDyeMain())
                dyeScreen->OpenDyeItemUI(stack, nullptr, false);
            return;
        case Type_ItemUseAloneType::AMPLEPOTION:
            CloseWindow();
            return VtGetItemMgr::OnClickQuickMove(eQuickMove::FarmAmpoule, &item);
        case Type_ItemUseAloneType::TICKET:
            CloseWindow();
            // The group is static and must be set before the mode begins, so that the screen
            // starts with this group.
            VtLuckyBoxMgr::ShowLuckyBoxGroup = VtLuckyBoxMgr::LuckyBoxGroup_Velmora;
            VtUIMode::Begin(eVtUIMode::LuckyBox_Main, VtUIMode::useWindowTask);
            return;
        case Type_ItemUseAloneType::USETOME:
            CloseWindow();
            return Res_PerfumeUse(item);
        case Type_ItemUseAloneType::PETFOOD:
            // Items of type PETFOOD that IsPetFood doesn't accept as plain food can't be fed from
            // here. The player gets a notice instead, even without a pet.
            if (!IsPetFood(item, ePetFoodUse::OnlyFood)) {
                VtString::Notice(VtString::Get(Ref_UIString::Dsc_Pet_Lure_Where));
                return;
            }
            // The window closes only if there is a pet to feed. Otherwise it stays open behind the
            // message.
            if (VtPetAICtrl* pet = VtPetManager::MyPetAICtrl.Get()) {
                CloseWindow();
                return FeedPet(*pet, item.ItemId);
            }
            VtString::MsgBox(Ref_MessageBox::Pet_empty);
            return;
        default:
            return;
    }
}

// Places a stack from the bag or moves an object that already stands on the field. An item with a
// spot of its own leads to the garage or the greenhouse, and everything else starts the edit mode.
void VtUIWindowItemInfo::StartPlacing() {
    // Copied before CloseWindow, because hiding the window changes `subject`.
    const Subject placed = subject;
    CloseWindow();
    // Null for an object that is already placed, so the test for a spot of its own is skipped and
    // the object goes straight to the edit mode.
    const Row<DBC_ItemData> item = placed.m_CurrentStackItem ? placed.m_CurrentStackItem->ItemData() : nullptr;
    if (item && HasSpotOfItsOwn(*item)) {
        // The bag's mode is ended before the next one begins. From other modes there is nothing to
        // end here.
        if (VtUIMode::Current() == eVtUIMode::Inventory) VtUIMode::End(eVtUIMode::Inventory, VtUIMode::useWindowTask);
        VtUIMode::Begin(
            item->UiLinkType == Ref_UiLinkType::GARAGE ? eVtUIMode::Garage_Main : eVtUIMode::GreenHouse_Main,
            VtUIMode::useWindowTask);
        return;
    }
    // At most one of the two pointers is set: the stack for a new object, or the field object for
    // one that is being moved.
    if (ObjectManager::instance)
        ObjectManager::instance->SetEditMode(placed.m_CurrentStackItem, placed.m_CurrentFieldObject, true, true);
}

void VtUIWindowItemInfo::OnButton_Use_Guild() {
    const CDUser* player = CDUser::Mine();
    if (!player || !IsShowState() || !IsOnField({FieldType::Association})) return;
    // The right to edit is checked before the callback too, so a caller can't skip it by passing
    // onButtonUse. With a callback, OnButton_ItemUse does the rest; without one, placing starts
    // directly and the item's type isn't tested.
    if (!player->HaveEditAuthority())
        VtString::Notice(VtString::Get(Ref_UIString::Dsc_Authority_Edit));
    else if (subject.onButtonUse)
        OnButton_ItemUse();
    else
        StartPlacing();
}

void VtUIWindowItemInfo::OnButton_SetFavorite() {
    // Asks for the opposite of the current state, so one button both adds and removes a favorite.
    if (const Row<DBC_ItemData> item = CDItemInfo::Get()->CurrentItemData())
        VtTask::StartRoutine(_SetFavorite(this, item->ItemId, !VtUtil::IsFavoriteItem(item->ItemId)));
}

// Static, with a Ref to the window, because the window may be gone when the server answers. The
// parameters are held by value and survive the wait.
Routine VtUIWindowItemInfo::_SetFavorite(Ref<VtUIWindowItemInfo> window, int32_t itemId, bool isFavorite) {
    {
        // The inner block ends the PacketWait before the result is shown, so the lock isn't held
        // while the message box opens.
        PacketWait wait(eVtLock::_SetFavorite);
        const std::string key = std::to_string(itemId);
        if (isFavorite)
            co_await VtNetworkEtcData::RequestSetEtcData(eEtcDataType::FavoriteItem, key, "");
        else
            co_await VtNetworkEtcData::RequestRemoveEtcData(eEtcDataType::FavoriteItem, key);
    }
    // The new state is read back instead of assumed. If the request changed nothing, the two
    // values differ, and neither the message nor the refresh follows.
    if (window && VtUtil::IsFavoriteItem(itemId) == isFavorite) window->OnResSetFavorite(itemId, isFavorite);
}

void VtUIWindowItemInfo::OnResSetFavorite(int32_t itemId, bool isFavorite) {
    VtString::MsgBox(isFavorite ? Ref_MessageBox::Inventory_Favorite_On : Ref_MessageBox::Inventory_Favorite_Off);
    const Row<DBC_ItemData> shown = CDItemInfo::Get()->CurrentItemData();
    // The window may show another item by now, and its toggle must not take over this result. The
    // message and the slots below are updated in either case.
    if (FavoriteToggle && shown && shown->ItemId == itemId) FavoriteToggle->SetActive(isFavorite, false);
    if (VtUIWindowInventory* bag = VtUIMode::WindowInventory().IfShown()) bag->UpdateSlotInfo(true);
    if (VtUIWindowGuildInventory* storage = VtUIMode::WindowGuildInventory().IfShown()) storage->UpdateSlotInfo(true);
}

void VtUIWindowItemInfo::OnButton_ItemColorPopup() {
    const Row<DBC_ItemData> item = CDItemInfo::Get()->CurrentItemData();
    if (!item || !m_ShowColorPopupTransform) return;
    const Unique& clothing = CurrentUniqItem();
    // One dyed part is enough to take both colors from the clothing. With a color A of 0 and a
    // color B of 12, the popup gets 0 and 12, and the item's own color A isn't filled in.
    const bool isDyed = clothing && (clothing->SkinColorIdA() != 0 || clothing->SkinColorIdB() != 0);
    const int32_t colorIdA = isDyed ? clothing->SkinColorIdA() : item->SkinColorAId;
    const int32_t colorIdB = isDyed ? clothing->SkinColorIdB() : item->SkinColorBId;
    // With neither color set there is nothing to show, so the popup isn't opened.
    if (colorIdA == 0 && colorIdB == 0) return;
    if (VtUIWindowPopupColorInfo* popup = VtUIMode::WindowColorInfo())
        popup->SetPopupColorInfo(m_ShowColorPopupTransform->GetPosition(), colorIdA, colorIdB);
}

void VtUIWindowItemInfo::OnButton_DyePreview() {
    const CDItemInfo& info = *CDItemInfo::Get();
    // The preview window is fetched only if the item allows a dye preview; otherwise the pointer
    // is null and nothing opens.
    if (VtUIWindowDyePreview* preview = info.IsAbleDyePreview() ? VtUIMode::WindowDyePreview().Get() : nullptr)
        preview->ShowDyePreview(info.CurrentItemData());
}

void VtUIWindowItemInfo::OnButton_ShowPreviewWindow() {
    const Row<DBC_ItemData> item = CDItemInfo::Get()->CurrentItemData();
    if (VtUIWindowItemPreview* preview = item ? VtUIMode::WindowItemPreview().Get() : nullptr)
        preview->ShowPreviewWindow(item);
}

void VtUIWindowItemInfo::OnButton_FoodEmpty() {
    if (!CurrentFieldObject() || !IsShowState()) return;
    // Puts the dish away at once, whereas OnButton_FoodRemove asks first.
    VtRequest::Do_PutAwayPlate(CurrentFieldObject(), true);
    CloseWindow();
}

void VtUIWindowItemInfo::OnButton_FoodRemove() {
    // The question keeps its own pointer to the dish, so the answer applies to the dish that was
    // shown when the button was pressed.
    const FieldObject dish = CurrentFieldObject();
    const Row<DBC_PriceType> heart = DBC_PriceType::GetData(Ref_PriceType::HEART, true);
    if (!dish || !heart) return;
    const auto clearAway = [this, dish] {
        VtRequest::Do_PutAwayPlate(dish, false);
        CloseWindow();
    };
    // Each eater counts for the same number of hearts. If that number were 5, a dish with three
    // eaters would give 15 in the question.
    const int64_t hearts =
        std::ssize(dish->EatingUserSlotList) * VtServerConstants::Get().FOOD_BALLOON_HEART_REWARD_COUNT();
    KeepWhileShown(
        VtString::MsgBox(Ref_MessageBox::Food_Clear_Ask, OnOkYes(this, clearAway), heart->GetName(), hearts));
}

void VtUIWindowItemInfo::OnButton_FoodFeed() {
    const FieldObject dish = CurrentFieldObject();
    if (VtUIWindowTimelineWrite* post = dish ? VtUIMode::WindowTimelineWrite().Get() : nullptr)
        post->SetGameFeedWrite_Food(Ref_GameFeed::FOOD, dish->Item_ID(), dish->RemainCount);
}

void VtUIWindowItemInfo::OnButton_SetPassword() {
    if (VtUIWindowFoodPasswordKeypad* keypad =
            CurrentFieldObject() ? VtUIMode::WindowFoodPasswordKeypad().Get() : nullptr)
        keypad->ShowPasswordKeyPadInvenInfo(CurrentFieldObject());
}

void VtUIWindowItemInfo::OnButton_ReleasePassword() {
    if (VtUIWindowFoodPasswordUnlock* popup =
            CurrentFieldObject() ? VtUIMode::WindowFoodPasswordUnlock().Get() : nullptr)
        popup->ShowFoodPasswordUnlock(CurrentFieldObject(), false);
}

void VtUIWindowItemInfo::InviteNpcFood(int32_t npcId) {
    // The dish is captured when the question appears. An invalid villager id or a missing dish is
    // caught only on the player's yes, and then nothing is sent and the window stays open.
    const auto invite = [this, npcId, dish = CurrentFieldObject()] {
        if (npcId <= 0 || !dish) return;
        VtTask::Request(VtRequest::_InviteNpcFood(npcId, dish));
        CloseWindow();
    };
    KeepWhileShown(VtString::MsgBox(Ref_MessageBox::InviteNpcFood_Invite_Confirm, OnOkYes(this, invite)));
}

void VtUIWindowItemInfo::OnButton_ResetReleaseCoolTime() {
    const CDUser* player = CDUser::Mine();
    const Row<DBC_PriceType> cash = DBC_PriceType::GetData(Ref_PriceType::CASH, true);
    if (!player || !cash || !CDInviteNPC::Get()->isRemainCoolTime()) return;
    const int32_t price = CDInviteNPC::Get()->GetResetCoolTimePrice();
    // Checked before the question, so a player who can't pay isn't asked to confirm.
    if (!VtUtil::CheckBalance(Ref_PriceType::CASH, price)) return;
    const auto isWaiting = [] { return CDInviteNPC::Get()->isRemainCoolTime(); };
    const auto pay = [isWaiting] {
        // The cool time can end between the question and the answer. Without this second check,
        // the player would pay to skip a wait that is already over.
        if (!isWaiting()) return;
        ClickSound::SayPaid();
        VtTask::Request(VtRequest::_BuyInviteNpcFoodCoolTime());
    };
    // The box also closes by itself when the cool time ends, and not only with the window.
    KeepWhileShown(
        VtString::MsgBox(Ref_MessageBox::InviteNpcFood_Pass_Confirm, OnOkYes(this, pay), price, cash->GetName()),
        isWaiting);
}
