// The part of VtLuckyBoxMgr for purchases and their results.
#include "core/tasks/VtTask.h"
#include "engine/base/Random.h"
#include "game/devtools/VtRequestDeveloper.h"
#include "game/player/CDProfile.h"
#include "game/player/CDUser.h"
#include "game/server/IsLive.h"
#include "game/shop/lucky/CDLuckyBoxResult.h"
#include "game/shop/lucky/VtLuckyBoxMgr.h"
#include "game/shop/lucky/VtRequestLuckyBox.h"
#include "game/shop/lucky/VtUIWindowLuckyBoxInfo.h"
#include "game/shop/lucky/VtUIWindowLuckyBoxMPointChange.h"
#include "game/shop/lucky/VtUIWindowLuckyBoxMPointInfo.h"
#include "game/shop/VtUtilPrice.h"
#include "game/startup/VtTask_HomeStart.h"
#include "generated/data/DBC_LBGoods.h"
#include "generated/enums/eVtUIMode.h"
#include "generated/enums/eVtWindowType.h"
#include "generated/enums/Ref_LBCapsuleType.h"
#include "generated/enums/Ref_MessageBox.h"
#include "generated/enums/Ref_PriceType.h"
#include "ui/common/MessageBoxAnswers.h"
#include "ui/window/VtUIMode.h"

namespace {

// Whether the game shows the opening or the result of a lucky box. The player can't buy draws during this time.
bool IsOpening() { return VtUIMode::Current() == eVtUIMode::LuckyBox_Result; }

void CloseTicketWindow() {
    if (VtUIMode::WindowLuckyboxTicket().IsShown()) VtUIMode::WindowLuckyboxTicket().GetWindow()->CloseWindow();
}

// Both arguments are ignored, so every answer has the same effect. The windows that may show the
// expired box are closed before the catalogue is reloaded.
void OnMsgBox_Expired(VtUIMessageBox*, Type_MessageBoxResult) {
    VtUIWindow::CloseWindow(VtUIWindowLuckyBoxInfo::Window().IfShown());
    VtUIWindow::CloseWindow(VtUIMode::WindowLuckyBoxMPointChange().IfShown());
    VtUIWindow::CloseWindow(VtUIMode::WindowLuckyBoxMPointInfo().IfShown());
    CloseTicketWindow();
    VtTask::AddTaskAtNext(std::make_shared<VtTask_LuckyBoxList>(true));
}

}  // namespace

// Tries the ways to pay in a fixed order: tickets first, then whatever IsAffordable accepts. The
// remaining branches explain a refusal or offer a free draw.
void VtLuckyBoxMgr::BuyLuckyBox(LuckyBoxPtr box, bool useTen, bool bTicket) {
    using enum Ref_MessageBox;
    if (IsOpening()) return;
    // The terms are stored before a message box opens, because the answer doesn't carry them:
    // RequestBuyLuckyBox reads these members when the player confirms.
    m_selected = box;
    m_bUseTen = useTen;
    m_bUseMPoint = false;
    if (!box) return;
    if (box->isExpired()) return ShowTimeoverMsgBox();
    // With 3 ticket draws, a single draw uses a ticket whatever bTicket says, while ten draws do
    // so only if bTicket is true. With 0 ticket draws, the result is false in both cases.
    m_bUseTicket = box->TicketDraws() >= 1 && (bTicket || !useTen);

    const VtString::ReceiveFun OnMsgBox_BuyLuckyBox = OnOkYes(this, [this] { RequestBuyLuckyBox(); });
    if (m_bUseTicket) {
        VtString::MsgBox(LuckyBox_UseTicket, OnMsgBox_BuyLuckyBox, box->TicketName());
    } else if (box->IsAffordable(useTen)) {
        VtString::MsgBox(LuckyBox_Confirm, OnMsgBox_BuyLuckyBox, box->title(), useTen ? VtLuckyBoxData::TenDraws : 1);
    } else if (box->IsMoneyBox()) {
        // Gold, cash and hearts have the same values in Type_LBBuyPriceType and Ref_PriceType.
        VtUtil::ShowNotEnoughValueMsgBox(Ref_PriceType(box->priceType()));
    } else if (box->IsFree()) {
        // The count is checked before the time, so a box with 0 free draws left shows the end
        // message even if a waiting time is running.
        if (box->freeCount() < 1)
            VtString::MsgBox(LuckyBox_EndFreeType);
        else if (box->IsShowRemainTime())
            VtString::MsgBox(LuckyBox_WaitCoolTime, {}, box->freeRemainDateString());
        else
            VtString::MsgBox(LuckyBox_UseFreeType, OnMsgBox_BuyLuckyBox);
    }
}

void VtLuckyBoxMgr::RequestBuyLuckyBox() {
    // The mode is checked again, since an opening may have begun while the message box was waiting
    // for its answer.
    if (IsOpening()) return;
    CloseTicketWindow();
    VtTask::Request(VtRequest::_Buy_LuckyBox(m_selected, m_bUseTicket, m_bUseTen, false));
}

// The box may be null, since the request takes its ids from the goods row; m_selected is then null
// too. An expired box returns before the last selection is changed.
void VtLuckyBoxMgr::ChangeMPointToItem(LuckyBoxPtr box, const DBC_LBGoods& goods) {
    if (IsOpening()) return;
    if (box && box->isExpired()) return ShowTimeoverMsgBox();
    m_selected = std::move(box);
    m_bUseTen = false;
    m_bUseMPoint = true;
    VtTask::Request(VtRequest::_ChangeMPointToItem(goods.LBId, goods.LBRewardId));
}

void VtLuckyBoxMgr::ShowTimeoverMsgBox() { VtString::MsgBox(Ref_MessageBox::Shop_Set_Timeover, OnMsgBox_Expired); }

// An empty list clears the previous prizes but opens no window.
void VtLuckyBoxMgr::SetBuyResult(List<int32_t> rewardIds, bool isChangeMPoint) {
    m_LBGoodsResultList.clear();
    if (rewardIds.empty()) return;
    std::ranges::shuffle(rewardIds, Random::Generator());
    // An id without a row stays in the list as null, so there is one entry for each prize. Code
    // that reads the list must test each entry.
    for (const int32_t rewardId : rewardIds) m_LBGoodsResultList.push_back(DBC_LBGoods::GetData(rewardId, true));

    CDLuckyBoxResult::Get()->SetIsBtnShare(true);  // shows the share button until the player posts the result
    // The prizes and the flag are set before the mode begins, so code that runs on the change
    // already sees them.
    IsShowLBResult = true;
    VtUIMode::Begin(eVtUIMode::LuckyBox_Result, VtUIMode::useWindowTask);
    const eVtWindowType first =
        isChangeMPoint ? eVtWindowType::LuckyBox_Result : eVtWindowType::LuckyBox_Progress_Loading;
    VtUIWindow::ShowWindow(VtUIWindowOf<VtUIWindow>(first).GetWindow());
}

void VtLuckyBoxMgr::SetDummyResult() {
    if (!IsDeveloperMode() || !m_selected) return;
    const Goods& goods = GetLBGoodsList(m_selected->LBId());
    if (goods.empty()) return;
    const int32_t draws = m_bUseTen ? VtLuckyBoxData::TenDraws : 1;
    const int64_t mileage = m_bUseTen ? 100 : 0;
    List<int32_t> rewardIds;
    // Each draw picks from the full list, so the same prize can come up more than once.
    for (int32_t left = draws; left > 0; --left) rewardIds.push_back(goods[Random::Index(goods.size())]->LBRewardId);
    SetBuyResult(std::move(rewardIds), false);
    if (CDUser* me = CDUser::Mine()) me->Profile->SetMPoint(me->Profile->MPoint() + mileage);
    VtRequest::DrawLuckyBox_Client(m_selected->LBId(), draws, mileage);
}

Ref_LBCapsuleType VtLuckyBoxMgr::HighestCapsuleResult() const {
    // A result that is empty or has only null rows gives this starting value. std::max compares
    // the enum values, so the capsule types must be declared in rising order of grade.
    Ref_LBCapsuleType highest = Ref_LBCapsuleType::NoramlCapsule;
    for (const Row<DBC_LBGoods> goods : m_LBGoodsResultList)
        if (goods) highest = std::max(highest, goods->LBItemGrade);
    return highest;
}

// RareCapsule itself doesn't count, only the types above it.
bool VtLuckyBoxMgr::HasSuperRareResult() const { return HighestCapsuleResult() > Ref_LBCapsuleType::RareCapsule; }
