/*
 * Runs what the crafting windows share: it fills the data context from an entry and a workbench,
 * keeps the chosen count within what the player can order, and opens and closes the window's mode.
 * Show does the filling, and stores the entry and workbench so that UpdateCraftingMakeWindow can
 * repeat it when items change. Subclasses supply the mode, the context and the possible count
 * through virtual methods. Until the first Show there is no entry, which is why several handlers
 * test m_detailInfo before they act.
 */
#include "game/craft/VtUIWindowMakeBase.h"

#include "core/settings/Constants.h"
#include "data/text/VtString.h"
#include "engine/asset/Fields.h"
#include "engine/physics/Collider.h"
#include "game/craft/CDCraftEntry.h"
#include "game/craft/CDMakeBase.h"
#include "game/craft/VtCraftingStepMgr.h"
#include "game/craft/VtUIItemMaterialSlot.h"
#include "game/craft/VtUIWindowCraftingDetail.h"
#include "game/craft/Workbench.h"
#include "game/field/model/CDFieldObject.h"
#include "game/hud/VtUIWindowRoomTop.h"
#include "game/items/ItemsChanged.h"
#include "game/items/slots/VtUICommonItemInfo.h"
#include "game/player/CDUser.h"
#include "game/player/Saturate.h"
#include "game/shop/VtUtilPrice.h"
#include "generated/data/DBC_CraftingData.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/enums/eVtLock.h"
#include "generated/enums/eVtUIMode.h"
#include "generated/enums/Ref_MessageBox.h"
#include "net/PacketWait.h"
#include "net/VtNetworkEtcData.h"
#include "ui/widgets/SliderCount.h"
#include "ui/widgets/VtUtilUI.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(VtUIWindowMakeBase, VtUIWindow, FIELD(m_TopDataInfo), FIELD(m_ItemMaterialSlots), FIELD(m_CraftingRareSlots),
         FIELD(OddPosition), FIELD(EvenPosition), FIELD(m_CountSlider), FIELD(ExpTooltip))
HANDLERS(VtUIWindowMakeBase, HANDLER(OnButton_AddMakeCount), HANDLER(OnButton_MinusMakeCount),
         HANDLER(OnChanged_SetMakeCountValue), HANDLER(OnButton_MakeItem), HANDLER(OnButton_LackMatertal),
         HANDLER(OnButton_ExpLimitAlarm), HANDLER(OnButton_ExpTooltip), HANDLER(OnButton_SetFavorite),
         HANDLER(OnButton_BackToCraftingSelect), HANDLER(OnButton_Close))

static bool IsListOpen() { return VtUtil::IsExistModeNow({eVtUIMode::Craft_Select}); }

// Takes both pointers by value, because UpdateCraftingMakeWindow passes the members themselves:
// the copies keep the objects alive while the members are assigned.
void VtUIWindowMakeBase::Show(std::shared_ptr<CDCraftEntry> entry, std::shared_ptr<CDFieldObject> workbench,
                              MakeWindowOptions options) {
    m_detailInfo = std::move(entry);
    CraftingObject = std::move(workbench);
    const std::shared_ptr<CDMakeBase> data = GetData();
    m_detailInfo->UpdateCraftingDetailSlotInfo();
    data->SetCraftingMakeWindow(*this, *m_detailInfo);
    data->SetCraftingObjectInfo(CraftingObject ? CraftingObject->ItemData() : GetWorkbenchItem());
    // A plain refresh arrives with default options, where IsRecipeCrafting is false. Writing that
    // would turn a recipe from the bag into a workbench craft, so the earlier value stays.
    if (!options.IsUpdateOnly || options.UseMoveBtn) data->SetRecipeCrafting(options.IsRecipeCrafting);
    SetMakeValueInfo();
    SetContext(data);

    if (!options.IsUpdateOnly && !IsShowWindow()) {
        // Beginning this mode alone is enough if the craft needs no list, if there is none, or if
        // it is already open.
        if (options.IsRecipeCrafting || !GetList() || IsListOpen())
            VtUIMode::Begin(GetMode(), VtUIMode::useWindowTask);
        else  // the list opens behind this window, so that the player can go back to the list
            VtUIMode::BeginList(VtUIMode::useModeTask, {eVtUIMode::Craft_Select, GetMode()});
        Workbench::BeginCrafting();
    }
    EventExecuteUpdateInfo();
}

void VtUIWindowMakeBase::UpdateCraftingMakeWindow() {
    if (m_detailInfo) Show(m_detailInfo, CraftingObject, {.IsUpdateOnly = true});
}

// Leaves the slider where it is, unlike UpdateCraftingMakeWindow, so the count may now be higher
// than the possible one; CheckCount catches that. Without enough materials, the context gets a
// count of 0.
void VtUIWindowMakeBase::UpdateValues() {
    if (!m_detailInfo) return;
    GetData()->ChangedCurrentSetMakeCount(m_detailInfo->IsCraftingMakePossible() ? GetCurrentMakeCount() : 0);
    EventExecuteUpdateInfo();
}

void VtUIWindowMakeBase::SetMakeValueInfo() {
    const int32_t possible = GetMakePossibleCount();
    GetData()->UpdateContextData(*m_detailInfo, possible, m_detailInfo->IsCraftingMakePossible(), GetAddCraftCount());
    MoveSlider(m_CountSlider.Get(), 1, 1, possible);
}

int32_t VtUIWindowMakeBase::GetCurrentMakeCount() const { return ReadSlider(m_CountSlider.Get()); }

// Only the sign of `step` matters, as the slider moves by one of its own steps. With fewer than
// two steps there is no other count to go to.
void VtUIWindowMakeBase::StepCount(int32_t step) {
    if (m_CountSlider && m_CountSlider->numberOfSteps > 1)
        step > 0 ? m_CountSlider->StepUp() : m_CountSlider->StepDown();
}

void VtUIWindowMakeBase::OnChanged_SetMakeCountValue() {
    if (!m_CountSlider) return;
    // With several steps, the context takes the new count. Otherwise there is nothing to choose,
    // so the context keeps its count and only the thumb is put back.
    if (m_CountSlider->numberOfSteps > 1)
        GetData()->ChangedCurrentSetMakeCount(GetCurrentMakeCount());
    else
        // The slider's thumb stays at the end if the player can craft only once, and at the start if the player can't
        // craft at all.
        m_CountSlider->Set(m_CountSlider->numberOfSteps == 1, false);
    EventExecuteUpdateInfo();
}

// The count comes in 64 bits so that a large total isn't cut off: 3,000,000,000 is checked as
// 2,147,483,647 and not as a negative number. Without a user the answer is false, with no message.
bool VtUIWindowMakeBase::CheckLimitCount(int32_t itemId, int64_t addCount) {
    const CDUser* me = CDUser::Mine();
    if (!me) return false;
    if (me->IsEnoughLimitCount(itemId, SaturateToInt32(addCount))) return true;
    if (const Row<DBC_ItemData> item = DBC_ItemData::GetData(itemId, false))
        VtString::MsgBox(Ref_MessageBox::Item_Make_Failed_Possession_Limit, {},
                         me->GetItemLimitCount(item->LimitCntLevelArray, item->LimitCntArray));
    return false;
}

// Needs an entry. Tests materials first, then the ownership limit, then the count, and stops at
// the first failure so that the player gets one message. If 8 was chosen and only 5 are possible
// now, the order is refused.
bool VtUIWindowMakeBase::CheckCount() const {
    if (m_detailInfo->CraftingMakePossibleCount() < 1) {
        VtString::MsgBox(Ref_MessageBox::Craft_Failed);
        return false;
    }
    if (!CheckLimitCount()) return false;
    // A buff may have run out since the count was chosen.
    if (GetCurrentMakeCount() <= GetMakePossibleCount()) return true;
    VtUtil::UpdateUIByChange();
    VtString::MsgBox(Ref_MessageBox::CraftFailed_MaxCntBuffEnd);
    return false;
}

// CheckLimitCount shows its own message when it fails, so the general one appears only if the
// limit isn't the obstacle.
void VtUIWindowMakeBase::OnButton_LackMatertal() {
    if (m_detailInfo && CheckLimitCount()) VtString::MsgBox(Ref_MessageBox::Craft_Failed);
}

void VtUIWindowMakeBase::OnButton_ExpLimitAlarm() { VtString::MsgBox(Ref_MessageBox::CraftingExp_Limit_Alarm); }

void VtUIWindowMakeBase::OnButton_ExpTooltip() { VtUtil::SetActive(ExpTooltip.Get(), true); }

void VtUIWindowMakeBase::OnButton_SetFavorite() {
    if (m_detailInfo) Routines::Free().Start(_SetFavorite(this, m_detailInfo));
}

// Static, with its own references to window and entry, because the window may close or show
// another recipe before the reply arrives.
Routine VtUIWindowMakeBase::_SetFavorite(Ref<VtUIWindowMakeBase> window, std::shared_ptr<CDCraftEntry> entry) {
    // The state to reach, which is the opposite of the present one. It is fixed before the request
    // so that the outcome can be compared with it.
    const bool isFavorite = !CDCraftEntry::IsFavoriteRecipe(*entry->dbcCraftingData);
    {
        // The enclosing braces end this wait once the reply is in, before the window shows its
        // message.
        const PacketWait wait(eVtLock::_SetFavorite);
        const std::string key = std::to_string(entry->dbcCraftingData->CraftId);
        if (isFavorite)
            co_await VtNetworkEtcData::RequestSetEtcData(eEtcDataType::FavoriteCraft, key, "");
        else
            co_await VtNetworkEtcData::RequestRemoveEtcData(eEtcDataType::FavoriteCraft, key);
    }
    // Reports success only if the stored state has really become the wanted one, and only to a
    // window that still shows this entry.
    if (window && window->m_detailInfo == entry &&
        CDCraftEntry::IsFavoriteRecipe(*entry->dbcCraftingData) == isFavorite)
        window->OnResSetFavorite(*entry, isFavorite);
}

void VtUIWindowMakeBase::OnResSetFavorite(const CDCraftEntry& entry, bool IsFavorite) {
    VtString::MsgBox(IsFavorite ? Ref_MessageBox::Crafting_Favorite_On : Ref_MessageBox::Crafting_Favorite_Off);
    GetData()->SetIsFavoriteCrafting(IsFavorite);
    if (VtUIWindowCraftingDetail* list = GetList()) {
        list->FocusCraftId = entry.GetListId();
        list->UpdateCraftingDetailList();
    }
}

// If the list is still open behind this window, ending this mode uncovers it. Otherwise the list
// has to be filled again for the best placed workbench of the recipe's group; if none is placed,
// this window stays open.
void VtUIWindowMakeBase::OnButton_BackToCraftingSelect() {
    VtUIWindowCraftingDetail* list = GetList();
    if (IsListOpen() || !m_detailInfo || !list) return VtUIMode::End(GetMode(), VtUIMode::useWindowTask);
    const DBC_CraftingData& recipe = *m_detailInfo->dbcCraftingData;
    CraftingObject = Workbench::FindBest(recipe.CraftObjGroupId);
    if (!CraftingObject) return;
    // Lives until the method returns, so it spans both the closing of this window and the
    // refilling of the list.
    const VtUIBatch batch("BackToCraftingSelectProcess", {eVtUIMode::Craft_Select});
    VtUIMode::End(GetMode());
    list->SetCraftingDetail(recipe.CraftType, CraftingObject->Item_ID(), CraftingObject);
    list->FocusCraftId = m_detailInfo->GetListId();
}

void VtUIWindowMakeBase::OnButton_Close() {
    VtUIMode::EndList(VtUIMode::useWindowTask, {GetMode(), eVtUIMode::Craft_Select});
}

void VtUIWindowMakeBase::OnAwakeUI() {
    VtUIWindow::OnAwakeUI();
    ListenToItems(GetMode(), {this, &VtUIWindowMakeBase::UpdateCraftingMakeWindow});
}

void VtUIWindowMakeBase::OnShowBefore() {
    VtUIWindow::OnShowBefore();
    VtUIWindowRoomTop::ShowOwnMoney(true);
}

// Decided at each showing, so dragging works again the first time the window opens after the
// tutorial.
void VtUIWindowMakeBase::OnShowAfter() {
    VtUIWindow::OnShowAfter();
    SetSliderTouch(!Constants::IsStartTutorial);
}

// The slider's node and its thumb may each have a collider. Both must be switched, or the player
// could still drag by the other one.
void VtUIWindowMakeBase::SetSliderTouch(bool isFree) {
    if (!m_CountSlider) return;
    for (const Node* part : {&m_CountSlider->GetNode(), m_CountSlider->thumb.Get()})
        if (Collider* touchArea = part ? part->Get<Collider>() : nullptr) touchArea->SetEnabled(isFree);
}

void VtUIWindowMakeBase::OnHideBefore() {
    VtUIWindow::OnHideBefore();
    VtUIWindowRoomTop::ShowOwnMoney(false);
    if (VtUIWindowCraftingDetail* list = GetList()) list->OffCurrentSlot();
}

// The window can be hidden while its mode goes on; the chain of crafting steps must survive that,
// so it is cleared only when the mode has ended.
void VtUIWindowMakeBase::OnHideAfter() {
    VtUIWindow::OnHideAfter();
    if (!VtUtil::IsExistModeNow({GetMode()})) VtCraftingStepMgr::Get()->ClearStep();
}

VtUIWindowCraftingDetail* VtUIWindowMakeBase::GetList() const { return VtUIMode::WindowCraftingDetail(); }

Row<DBC_ItemData> VtUIWindowMakeBase::GetWorkbenchItem() const {
    const VtUIWindowCraftingDetail* list = GetList();
    return list ? list->ItemDataByCraftingObjectItemId() : nullptr;
}
