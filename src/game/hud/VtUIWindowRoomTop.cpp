/*
 * Runs the top bar: it chooses which wallet and labels to show, opens the windows behind its
 * buttons, and plays perfume notices. ShowGroupsOfField decides the visible groups from the
 * current field and showsOwnMoney, and it runs when the bar is shown and when ShowOwnMoney changes
 * the flag. The address of the player's picture is kept in CDEditMode, which is also the window's
 * context, so that the bar can load the picture again later. Per frame, OnUpdateUI advances the
 * notices and fades the second row.
 */
#include "game/hud/VtUIWindowRoomTop.h"

#include "engine/asset/Fields.h"
#include "engine/scene/Clock.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"
#include "engine/ui/Touch.h"
#include "game/channel/VtGuildMgr.h"
#include "game/dress/perfume/VtUIPerfumeNotice.h"
#include "game/dress/perfume/VtUIWindowPerfumeRemove.h"
#include "game/edit/CDEditMode.h"
#include "game/field/objects/ObjectManager.h"
#include "game/pictures/VtUIUrlImageLoader.h"
#include "game/pictures/VtUtilPicture.h"
#include "game/player/CDProfile.h"
#include "game/player/CDUser.h"
#include "game/shop/VtUIWindowShopCash.h"
#include "generated/enums/eVtUIMode.h"
#include "generated/enums/eVtWindowType.h"
#include "generated/enums/Ref_RewardType.h"
#include "generated/enums/Type_ShopTapType.h"
#include "generated/net/guild.h"
#include "ui/widgets/VtUISubState.h"
#include "ui/widgets/VtUtilUI.h"
#include "ui/window/VtUIMode.h"
#include "ui/window/VtUIWindowFrame.h"

DESCRIBE(VtUIWindowRoomTop, VtUIWindow, FIELD(m_MainProfile), FIELD(m_UrlLoader), FIELD(m_EditHeartStart),
         FIELD(m_EditGoldStart), FIELD(m_EditCashStart), FIELD(m_EditStarJewelStartInAssoc),
         FIELD(m_EditCashStartInAssoc), FIELD(GroupVelmora), FIELD(GroupAssoc), FIELD(m_DecoDisplay), FIELD(SecondRow),
         FIELD(m_GuildNameDisplay), FIELD(m_AssocPropertyTooltip), FIELD(m_PerfumeSlotBtns), FIELD(m_UIPerfumeNotice),
         FIELD(m_PerfumeNoticeTime), FIELD(SubState))
HANDLERS(VtUIWindowRoomTop, HANDLER(OnButton_MyProfile), HANDLER(OnButton_MoveCashShop_Gold),
         HANDLER(OnButton_MoveCashShop_Heart), HANDLER(OnButton_MoveCashShop_Cash),
         HANDLER(OnButton_MoveStarJewelShop_Cash), HANDLER(OnButton_DecoDetail), HANDLER(OnClick_PropertyActiveOff))

namespace {

bool IsIn(FieldType type) { return ObjectManager::GetCurFieldType() == type; }

// Chooses the tab before the mode begins, so that the choice is already made when the shop opens.
// If there is no shop window, the mode begins without a chosen tab.
void OpenCashShop(Type_ShopTapType tab) {
    if (VtUIWindowShopCash* shop = VtUIMode::WindowShopCash()) shop->SetCashShopTab(tab);
    VtUIMode::Begin(eVtUIMode::Shop_Cash, VtUIMode::useWindowTask);
}

}  // namespace

void VtUIWindowRoomTop::OnAwakeUI() {
    VtUIWindow::OnAwakeUI();
    // The controller exists only if the layout has a notice widget. Its other uses therefore test
    // the optional first.
    if (m_UIPerfumeNotice) m_PerfumeNoticeCtrl.emplace().Init(*m_UIPerfumeNotice, m_PerfumeNoticeTime);
    WireButtons();
}

// Connects the buttons whose handlers need an argument. The event lists of a layout can't pass arguments.
void VtUIWindowRoomTop::WireButtons() {
    for (int32_t slot = 0; const Ref<Node>& node : m_PerfumeSlotBtns) {
        // The lambda copies `slot`. A reference would outlive the loop variable.
        if (Button* button = node ? node->Get<Button>() : nullptr)
            button->onClick.Add({this, [this, slot] { OnButton_PerfumeSlot(slot); }});
        // Counts empty entries, too, so that a button's number stays equal to its place in
        // m_PerfumeSlotBtns.
        ++slot;
    }
    // A tooltip has no button of its own: the click comes from its parent. The lambda keeps its
    // own copy of the reference, which remains valid after the loop.
    for (const Ref<Node>& tooltip : m_AssocPropertyTooltip)
        if (Button* button = tooltip ? tooltip->GetParent()->Get<Button>() : nullptr)
            button->onClick.Add({this, [this, tooltip] { OnClick_PropertyActiveOn(tooltip.Get()); }});
}

void VtUIWindowRoomTop::OnShowAfter() {
    VtUIWindow::OnShowAfter();
    // The tooltips start hidden, even if one was open when the bar was last shown.
    OnClick_PropertyActiveOff();
    if (const CDUser* me = CDUser::Mine()) SetProfileImageToUrl(me->Profile->GetMainProfileUrl());
    SetContext(CDEditMode::Get());
    if (ObjectManager::instance) ShowGroupsOfField();
}

void VtUIWindowRoomTop::ShowGroupsOfField() {
    const bool isGuild = IsIn(FieldType::Association);
    VtUtil::SetActive(m_GuildNameDisplay.Get(), isGuild);
    if (isGuild) {
        const VtGuildMgr* guild = VtGuildMgr::Get();
        // Until the guild's data is there, the label keeps the text that it had before.
        if (guild && guild->IsChatServerConnecting && guild->GuildInfo)
            VtUtil::SetLabelText(m_GuildNameDisplay.Get(), guild->GuildInfo->name);
    }
    VtUtil::SetActive(m_DecoDisplay.Get(), !isGuild);
    // Exactly one of the two wallets is visible. In the guild hall, showsOwnMoney swaps GroupAssoc
    // for GroupVelmora; elsewhere the flag changes nothing.
    VtUtil::SetActive(GroupAssoc.Get(), isGuild && !showsOwnMoney);
    VtUtil::SetActive(GroupVelmora.Get(), !isGuild || showsOwnMoney);
}

void VtUIWindowRoomTop::ShowOwnMoney(bool isShown) {
    VtUIWindowRoomTop* top = VtUIMode::WindowRoomTop();
    if (!top) return;
    // The flag is kept even if there is no field yet. ShowGroupsOfField reads it the next time
    // that it runs.
    top->showsOwnMoney = isShown;
    if (ObjectManager::instance) top->ShowGroupsOfField();
}

void VtUIWindowRoomTop::OnUpdateUI() {
    VtUIWindow::OnUpdateUI();
    if (m_PerfumeNoticeCtrl) m_PerfumeNoticeCtrl->UpdateCtrl();
    FadeSecondRow();
}

// Fades out the top bar's second row while a large window covers half of it.
void VtUIWindowRoomTop::FadeSecondRow() {
    constexpr float FadeSeconds = 0.12f;
    const Panel* firstRow = m_MainProfile ? m_MainProfile->GetPanel() : nullptr;
    if (!SecondRow || !firstRow) return;
    const float alpha = SecondRow->GetAlpha(), step = Clock::UnscaledFrameTime() / FadeSeconds;
    // The clamp moves alpha towards its target by one step at most and stops exactly on it. A
    // frame of 0.03 seconds gives a step of 0.25, so a full fade takes four such frames. Unscaled
    // time keeps the fade going at the same speed when the game's time is slowed or stopped.
    SecondRow->SetAlpha(std::clamp(VtUIWindowFrame::IsAnyBehind(*firstRow) ? 0.0f : 1.0f, alpha - step, alpha + step));
}

Node* VtUIWindowRoomTop::GetMoneyStart(Ref_RewardType currency) const {
    if (currency == Ref_RewardType::GOLD) return m_EditGoldStart.Get();
    if (currency == Ref_RewardType::HEART) return m_EditHeartStart.Get();
    if (currency == Ref_RewardType::STARJEWEL) return m_EditStarJewelStartInAssoc.Get();
    if (currency != Ref_RewardType::CASH) return nullptr;
    // Cash is in both wallets, so the icon depends on the field. The other currencies have a
    // single icon.
    return (IsIn(FieldType::Association) ? m_EditCashStartInAssoc : m_EditCashStart).Get();
}

void VtUIWindowRoomTop::SetProfileImageToUrl(const Text& url) {
    // ReLoadUrlImageLoader reads the address from here, so it has to be stored even when it is
    // empty.
    CDEditMode::Get()->SetMainProfileUrl(url);
    VtUtil::SetActive(m_MainProfile.Get(), !url.empty());
}

void VtUIWindowRoomTop::SetProfileImageToTexture(Ref<Texture> texture) {
    VtUtil::SetActive(m_MainProfile.Get(), bool(texture));
    VtUtil::SetTexture(m_MainProfile.Get(), texture);
}

void VtUIWindowRoomTop::ReLoadUrlImageLoader() {
    VtUtil::SetProfileImage(CDEditMode::Get()->MainProfileUrl(), m_UrlLoader.Get(), nullptr);
}

void VtUIWindowRoomTop::SetSubState(eVtUISubState state) {
    if (SubState) SubState->SetState(state, true);
}

void VtUIWindowRoomTop::AddPerfumeNotice(int32_t itemId, int32_t slotIndex) {
    if (m_PerfumeNoticeCtrl) m_PerfumeNoticeCtrl->Add(itemId, slotIndex);
    // This runs even if the layout has no notice widget.
    CloseWindow(VtUIMode::WindowPerfumeRemove().IfShown());
}

void VtUIWindowRoomTop::OnButton_MyProfile() {
    // On the square, the button does nothing.
    if (!IsIn(FieldType::Square)) ShowWindow(VtUIMode::WindowProfile().GetWindow());
}

void VtUIWindowRoomTop::OnButton_MoveCashShop_Gold() { OpenCashShop(Type_ShopTapType::GOLD); }

void VtUIWindowRoomTop::OnButton_MoveCashShop_Heart() { OpenCashShop(Type_ShopTapType::HEART); }

void VtUIWindowRoomTop::OnButton_MoveCashShop_Cash() { OpenCashShop(Type_ShopTapType::CASH); }

void VtUIWindowRoomTop::OnButton_MoveStarJewelShop_Cash() { OpenCashShop(Type_ShopTapType::STARJEWEL); }

// `slotIndex` is the button's place in m_PerfumeSlotBtns, as set by WireButtons.
void VtUIWindowRoomTop::OnButton_PerfumeSlot(int32_t slotIndex) {
    if (VtUIWindowPerfumeRemove* window = VtUIMode::WindowPerfumeRemove()) window->SetInfo(slotIndex);
}

void VtUIWindowRoomTop::OnButton_DecoDetail() {
    if (Touch::Current().isSecond) return;  // the second tap of a double tap would close the tooltip again
    if (VtUIGlobalWindowMgr* windows = VtUIGlobalWindowMgr::Get(); windows && !IsIn(FieldType::Room))
        ToggleWindow(windows->GetWindow(eVtWindowType::Room_Hud_ToolTip_Deco));
}

void VtUIWindowRoomTop::OnClick_PropertyActiveOn(Node* target) {
    // Hiding the whole list first means that one tooltip at most is open. It also makes a null
    // target hide them all.
    for (const Ref<Node>& tooltip : m_AssocPropertyTooltip) VtUtil::SetActive(tooltip.Get(), false);
    VtUtil::SetActive(target, true);
}
