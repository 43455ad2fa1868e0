/*
 * Presents what VtLuckyBoxMgr holds as its latest result. OnShowAfter first fills the shared
 * CDLuckyBoxResult, to which the window is bound, and then lays out the prizes. The sound waits
 * for OnShowActionFinish, when the opening animation is over. Hiding stops the sounds and removes
 * the prizes, so the next opening starts empty.
 */
#include "game/shop/lucky/VtUIWindowLuckyBoxResult.h"

#include "engine/asset/Fields.h"
#include "game/items/rewards/VtUILayoutLBResult.h"
#include "game/shop/lucky/CDLuckyBoxResult.h"
#include "game/shop/lucky/VtLuckyBoxMgr.h"
#include "game/timeline/write/VtUIWindowTimelineWrite.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/data/DBC_LBGoods.h"
#include "generated/enums/eVtUIMode.h"
#include "generated/enums/Ref_GameFeed.h"
#include "ui/widgets/VtUtilUI.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(VtUIWindowLuckyBoxResult, VtUIWindow, FIELD(m_LBResultOneRootObj), FIELD(m_LBResultTenRootObj),
         FIELD(m_LBResultOne), FIELD(m_LBResultTen), FIELD(m_LuckyBoxSounds))
HANDLERS(VtUIWindowLuckyBoxResult, HANDLER(OnButton_Confirm), HANDLER(OnButton_Share))

namespace {

// Spreads the prizes evenly over centred rows of up to four. For example, ten prizes lie in rows of 3, 4 and 3.
glm::vec3 FindPlace(size_t index, size_t count) {
    constexpr float Pitch = 150;
    // Rounds up, so ten prizes need (10 + 3) / 4 = 3 rows. The count must not be 0, since beginOf
    // divides by the number of rows.
    const size_t rows = (count + 3) / 4;
    // Gives the index of a row's first prize, rounded to the nearest whole number. With ten prizes
    // the rows begin at 0, 3 and 7, and beginOf(3) is 10. The last value always equals the count,
    // which ends the loop below for every valid index.
    const auto beginOf = [&](size_t row) { return (count * row + rows / 2) / rows; };
    size_t row = 0;
    while (index >= beginOf(row + 1)) ++row;
    const size_t inRow = beginOf(row + 1) - beginOf(row);
    // Centres each row on x = 0 and the block of rows on y = 0, with the first row on top. Of ten
    // prizes, index 0 lies at (-150, 150) and index 4, the second in the middle row, at (-75, 0).
    return {(float(index - beginOf(row)) - float(inRow - 1) / 2) * Pitch, (float(rows - 1) / 2 - float(row)) * Pitch,
            0};
}

}  // namespace

void VtUIWindowLuckyBoxResult::OnShowAfter() {
    const VtLuckyBoxMgr& boxes = *VtLuckyBoxMgr::Get();
    CDLuckyBoxResult& result = *CDLuckyBoxResult::Get();
    SetContext(CDLuckyBoxResult::Get());
    result.SetLBButtonEnable(true);
    result.SetIsChangeMPoint(boxes.IsUseMPoint());
    if (const LuckyBoxPtr& box = boxes.selectedData()) {
        result.UpdateLuckyBoxResult(*box, boxes.UseTenLuckyBox());
        result.SetTitleName(box->title());
    }
    // After an exchange, the title names the prize and replaces the box title set above. If there
    // is no prize or its item is unknown, the box title stays.
    if (const VtLuckyBoxMgr::Goods& prizes = boxes.GetResultList(); boxes.IsUseMPoint() && !prizes.empty() && prizes[0])
        if (const Row<DBC_ItemData> item = DBC_ItemData::GetData(prizes[0]->ItemId, true))
            result.SetTitleName(item->GetName());
    ShowPrizes();
}

void VtUIWindowLuckyBoxResult::OnShowActionFinish() {
    VtUIWindow::OnShowActionFinish();
    StopSoundAll();
    const auto grade = size_t(VtLuckyBoxMgr::Get()->HighestCapsuleResult());
    // A grade beyond the end of the list plays no sound. _PlaySound relies on this check, as it
    // uses the grade as an index without a test of its own.
    if (grade < m_LuckyBoxSounds.size()) Start(_PlaySound(grade));
}

void VtUIWindowLuckyBoxResult::OnHideAfter() {
    StopSoundAll();
    VtLuckyBoxMgr::IsShowLBResult = false;
    ClearPrizes();
}

// Shows the prizes: one, ten, or as many as the player's tickets have paid for.
void VtUIWindowLuckyBoxResult::ShowPrizes() {
    const VtLuckyBoxMgr::Goods& prizes = VtLuckyBoxMgr::Get()->GetResultList();
    ClearPrizes();
    // An empty result also activates the single view's root, but no prize is put into it.
    VtUtil::SetActive(m_LBResultOneRootObj.Get(), prizes.size() <= 1);
    VtUtil::SetActive(m_LBResultTenRootObj.Get(), prizes.size() > 1);
    if (prizes.size() == 1) return m_LBResultOne->SetLBResult(prizes[0], nullptr);
    // Prizes beyond the number of available views are not shown. The places are worked out from
    // this smaller count, so the visible prizes are still centred.
    const size_t count = std::min(prizes.size(), m_LBResultTen.size());
    for (size_t i = 0; i < count; ++i) {
        m_LBResultTen[i]->GetNode().SetLocalPosition(FindPlace(i, count));
        m_LBResultTen[i]->SetLBResult(prizes[i], nullptr);
    }
}

void VtUIWindowLuckyBoxResult::ClearPrizes() {
    m_LBResultOne->DespawnObject();
    for (const Ref<VtUILayoutLBResult>& prize : m_LBResultTen) prize->DespawnObject();
}

Routine VtUIWindowLuckyBoxResult::_PlaySound(size_t grade) {
    if (const float delay = m_LuckyBoxSounds[grade].SoundDelay; delay > 0) co_await RealSeconds(delay);
    m_LuckyBoxSounds[grade].Play();
}

void VtUIWindowLuckyBoxResult::StopSoundAll() {
    for (LuckyBoxSound& sound : m_LuckyBoxSounds) sound.Stop();
}

void VtUIWindowLuckyBoxResult::OnButton_Confirm() {
    VtUIMode::End(eVtUIMode::LuckyBox_Result, VtUIMode::useWindowTask);
}

void VtUIWindowLuckyBoxResult::OnButton_Share() {
    const VtLuckyBoxMgr& boxes = *VtLuckyBoxMgr::Get();
    VtUIWindowTimelineWrite* editor = VtUIMode::WindowTimelineWrite();
    if (!editor || !boxes.selectedData()) return;
    // Works on a copy, so the manager's list keeps its order and its empty entries.
    VtLuckyBoxMgr::Goods prizes = boxes.GetResultList();
    // Must come before the sort, which reads SortIndex through each row and can't do so for a null
    // one. The stable sort keeps prizes with the same SortIndex in the order of the result.
    std::erase(prizes, nullptr);
    std::ranges::stable_sort(prizes, {}, &DBC_LBGoods::SortIndex);
    List<int32_t> goodsIds;
    for (const Row<DBC_LBGoods> goods : prizes) goodsIds.push_back(goods->LBRewardId);
    editor->SetGameFeedWrite_LuckBox_Nimbo(Ref_GameFeed::LUCKYBOX, boxes.selectedData()->LBId(), goodsIds);
}
