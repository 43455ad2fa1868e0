/*
 * Fills the item popup and keeps it current while it is open. The methods that show an item turn
 * their arguments into a Subject, which the buttons act on, and an ItemInfoOptions, which says
 * what to display, and both end up in Open. Open loads the options into the shared CDItemInfo,
 * stores the Subject, binds the window and fills the lists, in that order. While the window is up,
 * OnUpdateUI refreshes the buff time and the wait for the next invitation, and a change to the
 * dish runs ShowFoodInfo again.
 */
#include "game/items/VtUIWindowItemInfo.h"

#include "data/text/VtString.h"
#include "engine/asset/Fields.h"
#include "engine/asset/Messages.h"
#include "engine/ui/Label.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Sprite.h"
#include "game/characters/VtObjectHandler.h"
#include "game/craft/CDCraftingDetailSlot.h"
#include "game/craft/VtUILayoutCraftingDetailSlot.h"
#include "game/dress/dye/VtUICustomColorInfo.h"
#include "game/dress/dye/VtUILayoutItemInfoDyeColorSlot.h"
#include "game/edit/CDEditMode.h"
#include "game/field/model/CDField.h"
#include "game/field/model/CDFieldObject.h"
#include "game/items/CDInventoryItem.h"
#include "game/items/CDItemInfo.h"
#include "game/items/slots/CDOutGameItemSlot.h"
#include "game/items/slots/ItemTexts.h"
#include "game/items/slots/VtUIBuffInfo.h"
#include "game/items/VtUtilItem.h"
#include "game/player/Me.h"
#include "game/quest/board/CDInviteNPC.h"
#include "game/quest/board/VtUILayoutInviteNpcSlot.h"
#include "game/social/food/VtUIFoodEmptyBonusSlot.h"
#include "game/social/food/VtUILayoutFoodEatFriendSlot.h"
#include "game/social/profile/CDProfileImageSlot.h"
#include "game/sound/CDMusicBox.h"
#include "generated/data/DBC_ColorListData.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/data/DBC_ReformItemData.h"
#include "generated/enums/eItemState.h"
#include "generated/enums/eVtUIMode.h"
#include "generated/enums/eVtUISubState.h"
#include "generated/enums/Ref_UIString.h"
#include "generated/enums/Type_FieldType.h"
#include "generated/enums/Type_ItemCharSkinType.h"
#include "ui/layout/ListRows.h"
#include "ui/layout/VtUILayoutScrollView.h"
#include "ui/widgets/VtUISubState.h"
#include "ui/widgets/VtUtilItemDisplay.h"
#include "ui/widgets/VtUtilUI.h"
#include "ui/window/VtUIHandlers.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(VtUIWindowItemInfo, VtUIWindow, FIELD(m_SubState), FIELD(m_BuffSlots), FIELD(ColorListLayout),
         FIELD(CraftingSelectLayout), FIELD(FoodEatFriendsLayout), FIELD(NpcInviteLayout), FIELD(m_DyeCustomColor),
         FIELD(m_ClothCustomColor), FIELD(m_ShowColorPopupTransform), FIELD(m_InviteNPCReleaseTimeLabel),
         FIELD(m_InviteResetPriceLabel), FIELD(m_ItemIconSprite), FIELD(m_ObjectHandler), FIELD(m_ShortCutScrollBar),
         FIELD(FavoriteToggle))
HANDLERS(VtUIWindowItemInfo, HANDLER(OnButton_ItemBuying), HANDLER(OnButton_ItemSell), HANDLER(OnButton_ItemUse),
         HANDLER(OnButton_Use_Guild), HANDLER(OnButton_SetFavorite), HANDLER(OnButton_ItemColorPopup),
         HANDLER(OnButton_DyePreview), HANDLER(OnButton_ShowPreviewWindow), HANDLER(OnButton_FoodEmpty),
         HANDLER(OnButton_FoodRemove), HANDLER(OnButton_FoodFeed), HANDLER(OnButton_SetPassword),
         HANDLER(OnButton_ReleasePassword), HANDLER(OnButton_ResetReleaseCoolTime))

namespace {

// Serves stacks and clothing alike, since both are passed as a CDInventoryItem. IsMine starts as
// true, so an overload that may show another player's item has to overwrite it afterwards.
ItemInfoOptions Describe(const CDInventoryItem& record) {
    return {
        .Item_ID = record.Item_ID, .Item_State = record.ItemState, .IsMine = true, .Item_Count = record.Item_Count()};
}

// RemainCount is copied, so the options hold the number at the moment of opening. RefreshFood
// opens the window again to bring in a newer one.
ItemInfoOptions Describe(const CDFieldObject& object) {
    return {.Item_ID = object.Item_ID(), .IsFieldObject = true, .IsMine = true, .remainFoodCount = object.RemainCount};
}

// The caption lives in the shared CDItemInfo and not in this window, so the overloads that take
// one set it after Open has loaded the item there.
void SetCaption(Ref_UIString buttonText) { CDItemInfo::Get()->SetButtonUsingText(VtString::Get(buttonText)); }

}  // namespace

void VtUIWindowItemInfo::ShowItemInfo(Stack item, _OnButtonSell onSell, _OnButtonUse onUse, bool IsShowFavorite,
                                      bool isInGuild, bool haveAuthorityEditing) {
    if (!item) return;
    ItemInfoOptions options = Describe(*item);
    options.IsShowFavorite = IsShowFavorite;
    options.isInGuild = isInGuild;
    options.haveAuthorityEditing = haveAuthorityEditing;
    Open({.m_CurrentStackItem = item, .onButtonSell = onSell, .onButtonUse = onUse}, options);
}

void VtUIWindowItemInfo::ShowItemInfo(Stack item, Ref_UIString buttonText, _OnButtonSell onSell, _OnButtonUse onUse) {
    const std::shared_ptr<CDField> field = MyField();
    // Without a field, isInGuild is false. haveAuthorityEditing isn't passed and keeps its default
    // of true, whatever the field is.
    ShowItemInfo(item, onSell, onUse, false, field && field->FieldType() == Type_FieldType::Association);
    if (item) SetCaption(buttonText);
}

void VtUIWindowItemInfo::ShowItemInfo(Unique item, _OnButtonSell onSell, _OnButtonUse onUse) {
    if (item) Open({.m_CurrentUniqItem = item, .onButtonSell = onSell, .onButtonUse = onUse}, Describe(*item));
}

void VtUIWindowItemInfo::ShowItemInfo(Unique item, Ref_UIString buttonText, _OnButtonSell onSell, _OnButtonUse onUse) {
    ShowItemInfo(item, onSell, onUse);
    if (item) SetCaption(buttonText);
}

void VtUIWindowItemInfo::ShowItemInfo(Unique item, bool IsMine) {
    if (!item) return;
    ItemInfoOptions options = Describe(*item);
    options.IsMine = IsMine;
    // No callbacks are passed, so the sell and use buttons fall back on the window's own actions.
    Open({.m_CurrentUniqItem = item}, options);
}

void VtUIWindowItemInfo::ShowItemInfo(FieldObject object, _OnButtonSell onSell, _OnButtonUse onUse, bool showSellButton,
                                      bool showUseButton, bool showFoodButton) {
    if (!object) return;
    ItemInfoOptions options = Describe(*object);
    options.showSellButton = showSellButton;
    options.showUseButton = showUseButton;
    options.showFoodButton = showFoodButton;
    Open({.m_CurrentFieldObject = object, .onButtonSell = onSell, .onButtonUse = onUse}, options);
}

void VtUIWindowItemInfo::ShowItemInfo(FieldObject object, Ref_UIString buttonText, _OnButtonSell onSell,
                                      _OnButtonUse onUse) {
    if (!object) return;
    ItemInfoOptions options = Describe(*object);
    options.haveEatingUser = !object->EatingUserSlotList.empty();
    Open({.m_CurrentFieldObject = object, .onButtonSell = onSell, .onButtonUse = onUse}, options);
    SetCaption(buttonText);
}

void VtUIWindowItemInfo::ShowItemInfo(FieldObject object, bool IsShopEdit) {
    if (object)
        Open({.m_CurrentFieldObject = object}, {.Item_ID = object->Item_ID(), .remainFoodCount = object->RemainCount});
}

// Opens a dish and also refreshes it: RefreshFood and RefreshFoodEaterInfo call this with the dish
// that is already shown, and Open then rebuilds the lists from its current data. `object` is
// passed by value, which keeps the dish alive while Open replaces `subject`.
void VtUIWindowItemInfo::ShowFoodInfo(FieldObject object, bool IsMine) {
    if (!object) return;
    ItemInfoOptions options = Describe(*object);
    options.IsMine = IsMine;
    options.haveEatingUser = !object->EatingUserSlotList.empty();
    options.showSellButton = options.showUseButton = false;
    options.showFoodButton = true;
    Open({.m_CurrentFieldObject = object}, options);
}

// There is no stack, clothing or object here, so Subject::GetKey() returns nothing. IsPost is
// therefore stored in the Subject as well as in the options: it is what lets OnButton_ItemSell
// call onSell without a key.
void VtUIWindowItemInfo::ShowItemInfo(int32_t itemId, Ref_UIString buttonText, _OnButtonSell onSell) {
    Open({.onButtonSell = onSell, .ItemState = eItemState::IsPost},
         {.Item_ID = itemId, .Item_State = eItemState::IsPost});
    SetCaption(buttonText);
}

// The empty Subject drops the item and callbacks of the previous opening, so a button can't act on
// something that the window no longer shows.
void VtUIWindowItemInfo::SetShowItemInfo(ItemInfoOptions options) { Open({}, options); }

void VtUIWindowItemInfo::SetShowReformItemInfo(int32_t Item_ID, eItemState Item_State,
                                               Row<DBC_ReformItemData> reformData) {
    Open({}, {.Item_ID = Item_ID, .Item_State = Item_State, .dbcReformdata = reformData});
}

void VtUIWindowItemInfo::SetShowCommonItemInfo(int32_t Item_ID, eItemState Item_State, int32_t newItemID) {
    // Item_ID selects the item to describe, while newItemID serves only to look up the reform
    // data.
    SetShowReformItemInfo(Item_ID, Item_State, ItemTexts::FindReformData(newItemID));
}

// The single way into the window. The order matters: CDItemInfo must accept the item first, then
// `subject` is replaced, and only then can the lists and the food buttons be worked out from both.
void VtUIWindowItemInfo::Open(Subject wanted, ItemInfoOptions options) {
    // The dye colors belong to the piece of clothing and not to its item data, so they are added
    // to the options before CDItemInfo reads them.
    if (const Unique& clothing = wanted.m_CurrentUniqItem) {
        options.SkinColorAId = clothing->SkinColorIdA();
        options.SkinColorBId = clothing->SkinColorIdB();
    }
    CDItemInfo& info = *CDItemInfo::Get();
    // A refused item returns before `subject` changes, so a window that is already open keeps the
    // item that its buttons act on.
    if (!info.ShowItemInfo(m_CDBuffSlots, options)) return;
    // From here on CurrentFieldObject() returns the new object, which FillLists and the password
    // flags below rely on.
    subject = std::move(wanted);
    SetContext(CDItemInfo::Get());
    const Row<DBC_ItemData> item = info.CurrentItemData();
    VtUtil::SetKit2dSprite(m_ObjectHandler.Get(), item, m_ItemIconSprite.Get());
    FillLists();

    // At most one of the two flags is set. Outside edit mode, a dish with a password gives
    // IsLockFood true and IsUnlockFood false, and a dish without one gives the reverse. In edit
    // mode both are false.
    const bool canBeLocked = info.IsShowEat() && !CDEditMode::Get()->IsEditMode();
    const bool isLocked = CurrentFieldObject() && CurrentFieldObject()->IsHavePassword;
    info.SetIsLockFood(canBeLocked && isLocked);
    info.SetIsUnlockFood(canBeLocked && !isLocked);
    VtUtil::SetActive(FavoriteToggle.Get(), options.IsShowFavorite && !item->IsUnique);
    // The state is set even if the toggle is hidden, so it doesn't keep the state of the item
    // shown before.
    if (FavoriteToggle) FavoriteToggle->SetActive(VtUtil::IsFavoriteItem(item->ItemId), true);

    ShowWindow();
    if (m_ShortCutScrollBar && options.Item_State == eItemState::IsGetItem) m_ShortCutScrollBar->SetValue(0);
    SetSubState();
}

void VtUIWindowItemInfo::FillLists() {
    const CDItemInfo& info = *CDItemInfo::Get();
    FillList<VtUILayoutCraftingDetailSlot::ItemSlotData>(CraftingSelectLayout.Get(), false, info.ItemCraftingSlotList);
    FillList<VtUILayoutItemInfoDyeColorSlot::ItemSlotData>(ColorListLayout.Get(), false, info.ItemColorSlotList);
    // Skipped unless a placed object is shown, because the list of eaters is read from that object
    // and not from CDItemInfo.
    if (info.IsShowEatingUserWidget() && CurrentFieldObject())
        FillList<VtUILayoutFoodEatFriendSlot::SlotData>(FoodEatFriendsLayout.Get(), false,
                                                        CurrentFieldObject()->EatingUserSlotList);
    // The bonus widgets are fixed in the layout, so unused ones must be cleared or they would keep
    // the previous dish's bonus. With four widgets and two bonuses, widgets 0 and 1 are set and 2
    // and 3 are cleared. Bonuses beyond the last widget aren't shown.
    for (size_t i = 0; i < m_FoodEmtpyBonusSlots.size(); ++i) {
        if (i < info.FoodEmptyBonusSlotList.size())
            m_FoodEmtpyBonusSlots[i]->SettingSlot(info.FoodEmptyBonusSlotList[i]);
        else
            m_FoodEmtpyBonusSlots[i]->ClearSlot();
    }

    if (m_DyeCustomColor) m_DyeCustomColor->SetCustomColor(info.DyeCustomColorListData, false);
    const Row<DBC_ColorListData> palette = info.ClothCustomColorListData;
    // The second argument of SetCustomColor below is true only for an EYE item whose palette has
    // lens colors. The palette can be null, so it is tested before its count is read.
    const bool isLens = info.CurrentItemData()->SkinType == Type_ItemCharSkinType::EYE;
    if (m_ClothCustomColor)
        m_ClothCustomColor->SetCustomColor(palette, isLens && palette && palette->LensCustomColorsCnt > 0);
}

// Can also be called while the window is open, to switch the part with the villagers. With
// portions left and guests in the list, the state is NPC_List_Hide during the cool time and
// NPC_List_Open after it. Without guests or portions it stays Window_Show.
void VtUIWindowItemInfo::SetSubState() {
    const CDItemInfo& info = *CDItemInfo::Get();
    eVtUISubState state = eVtUISubState::Window_Show;
    if (info.IsShowFoodButton() && info.RemainFoodCount() > 0) {
        const auto guests = CDInviteNPC::Get()->GetInviteNpcList();
        if (!guests.empty())
            state =
                CDInviteNPC::Get()->isRemainCoolTime() ? eVtUISubState::NPC_List_Hide : eVtUISubState::NPC_List_Open;
        // The guests are filled in only for the open list, since the other states don't offer a
        // choice.
        if (state == eVtUISubState::NPC_List_Open)
            FillList<VtUILayoutInviteNpcSlot::NpcSlotData>(NpcInviteLayout.Get(), false, guests);
    }
    if (m_SubState) m_SubState->SetState(state, true);
    // Sets the labels at once, so they don't show old text until the next OnUpdateUI.
    InviteReleaseCoolTime();
    EventExecuteUpdateInfo();
}

// Runs on every update, so it returns early unless a dish is shown and the cool time is still
// running.
void VtUIWindowItemInfo::InviteReleaseCoolTime() {
    CDInviteNPC& invitation = *CDInviteNPC::Get();
    if (!CDItemInfo::Get()->IsShowFoodButton() || !invitation.isRemainCoolTime()) return;
    VtUtil::SetLabelText(m_InviteNPCReleaseTimeLabel.Get(), invitation.RemainTimeText());
    const int32_t price = invitation.GetResetCoolTimePrice();
    // std::exchange stores the new price and returns the old one, so the label is written only on
    // a change. If 0 is stored and the price is 30, the label becomes "30"; on the next update 30
    // equals 30 and nothing is written.
    if (std::exchange(m_InviteNpcResetPrice, price) != price)
        VtUtil::SetLabelText(m_InviteResetPriceLabel.Get(), std::to_string(price));
}

void VtUIWindowItemInfo::RefreshFoodEaterInfo(const std::string& blockPlayerID) {
    if (!IsShowWindow() || !CurrentFieldObject()) return;
    const auto isBlocked = [&](const auto& eater) { return eater->PlayerID() == blockPlayerID; };
    if (std::ranges::any_of(CurrentFieldObject()->EatingUserSlotList, isBlocked))
        ShowFoodInfo(CurrentFieldObject(), true);
}

void VtUIWindowItemInfo::RefreshFood(const FieldObject& food) {
    // Compares pointers, so another dish with the same item id doesn't refresh this window.
    if (!IsShowWindow() || CurrentFieldObject() != food || !CDItemInfo::Get()->IsShowFoodButton()) return;
    food->RemainCount > 0 ? ShowFoodInfo(food, true) : CloseWindow();
}

void VtUIWindowItemInfo::CloseItemInfoWindow() {
    if (IsShowWindow()) CloseWindow();
}

void VtUIWindowItemInfo::UpdateRecipeCounts() {
    if (!CraftingSelectLayout) return;
    // Each recipe row updates its own number, so the list isn't filled again.
    for (VtUILayoutCraftingDetailSlot* recipe :
         CraftingSelectLayout->FindDrawItems<VtUILayoutCraftingDetailSlot>(true, true))
        recipe->UpdateCount();
}

// Replaces the whole Subject, callbacks included, so SellSubject afterwards finds this stack and
// no clothing.
void VtUIWindowItemInfo::SetCurrentStackItem(Stack item) { subject = {.m_CurrentStackItem = std::move(item)}; }

void VtUIWindowItemInfo::OnAwakeUI() {
    VtUIWindow::OnAwakeUI();
    // Each line is bound once to a slot of its own, and Open passes these same slots to CDItemInfo
    // every time. A missing line gets no slot, so there can be fewer slots than entries in
    // m_BuffSlots.
    for (const Ref<VtUIItemBuffSlot>& line : m_BuffSlots)
        if (line) line->SetContext(m_CDBuffSlots.emplace_back(std::make_shared<CDItemInfoBuffSlot>()));
    // The order in which the widgets are found decides which bonus each one shows, because
    // FillLists matches them by index.
    const std::vector<VtUIFoodEmptyBonusSlot*> found = GetNode().GetAllBelow<VtUIFoodEmptyBonusSlot>();
    m_FoodEmtpyBonusSlots.assign(found.begin(), found.end());
}

void VtUIWindowItemInfo::OnShowBefore() {
    VtUIWindow::OnShowBefore();
    // Makes the stored price differ from the real one, so InviteReleaseCoolTime writes the label
    // again after each opening.
    m_InviteNpcResetPrice = 0;
}

void VtUIWindowItemInfo::OnShowAfter() {
    VtUIWindow::OnShowAfter();
    // Placing a music box buys it, so the shop lets the player listen first.
    const bool isShopping = VtUIMode::Current() == eVtUIMode::Shop_Main || VtUIMode::Current() == eVtUIMode::Shop_Edit;
    // Depends on Open, which passes the item to m_ObjectHandler before it calls ShowWindow.
    CDItemInfo::Get()->SetIsShowListeningButton(isShopping &&
                                                CDMusicBox::IsHandlerSpawnedMusicBox(m_ObjectHandler.Get()));
}

void VtUIWindowItemInfo::OnUpdateUI() {
    VtUIWindow::OnUpdateUI();
    if (CDItemInfo::Get()->IsUseBuff) CDItemInfo::Get()->UpdateBuffTimeLabel();
    InviteReleaseCoolTime();
}

void VtUIWindowItemInfo::OnHideBefore() {
    VtUIWindow::OnHideBefore();
    // Only the state is reset. The item and the callbacks stay until `subject` is replaced, so
    // CurrentFieldObject() and CurrentUniqItem() still answer after the window has closed.
    subject.ItemState = eItemState::None;
    if (!FoodEatFriendsLayout) return;
    // The textures are released before ClearLayout, while the rows can still be found through the
    // list.
    for (VtUILayoutFoodEatFriendSlot* eater :
         FoodEatFriendsLayout->FindDrawItems<VtUILayoutFoodEatFriendSlot>(false, false))
        eater->ReleaseLoadedTexture();
    FoodEatFriendsLayout->ClearLayout();
}

// Adds the color and recipe lists to what the base class clears. The list of eaters isn't among
// them, because OnHideBefore empties it.
void VtUIWindowItemInfo::ClearLayoutScrollView(bool withDrawData) {
    VtUIWindow::ClearLayoutScrollView(withDrawData);
    for (const Ref<VtUILayoutScrollView>& list : {ColorListLayout, CraftingSelectLayout})
        if (list) list->ClearLayout(withDrawData);
}
