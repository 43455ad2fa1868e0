/*
 * Fills and animates the notice for a perfume that has run out. ShowUI points the notice at the
 * slot, puts the perfume's name and icon into the shared context and starts the opening animation,
 * which CloseUI reverses.
 */
#include "game/dress/perfume/VtUIPerfumeNotice.h"

#include "data/text/VtString.h"
#include "engine/asset/Fields.h"
#include "game/startup/VtGlobalGameStatusMgr.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/enums/Ref_MessageBox.h"
#include "ui/tween/VtUITweenAnimPlayer.h"
#include "ui/widgets/VtUtilUI.h"

DESCRIBE(CDPerfumeNoticeData, Context, OBSERVED(ItemName), OBSERVED(ItemIconId))
DESCRIBE(VtUIPerfumeNotice, ContextHolder, FIELD(Tails), FIELD(TweenPlayer))

void VtUIPerfumeNotice::ShowUI(int32_t itemId, int32_t slotIndex) {
    // An index without a tail, such as -1, hides all the tails.
    for (size_t i = 0; i < Tails.size(); ++i) VtUtil::SetActive(Tails[i].Get(), int32_t(i) == slotIndex);
    // Item data is read only once the game's status has passed the asset bundle stage. Without a
    // row, the message is left out and the shared context keeps its earlier values.
    const Row<DBC_ItemData> item =
        VtGlobalGameStatusMgr::CurrentStatusIsAssetBundleAfter() ? DBC_ItemData::GetData(itemId, false) : nullptr;
    if (item) {
        CDPerfumeNoticeData::Get()->SetItemName(item->GetName());
        CDPerfumeNoticeData::Get()->SetItemIconId(item->IconId);
        VtString::MsgBox(Ref_MessageBox::UseItemTimeOut_Noti, {}, item->GetName());
    }
    SetContext(CDPerfumeNoticeData::Get());
    if (TweenPlayer) TweenPlayer->SelfEnable();
}

void VtUIPerfumeNotice::CloseUI() {
    if (TweenPlayer) TweenPlayer->SelfDisable();
}

// Without a player there is no animation, so the duration is 0.
float VtUIPerfumeNotice::ShowDuration() const { return TweenPlayer ? TweenPlayer->SelfEnableTotalDuration() : 0; }

float VtUIPerfumeNotice::CloseDuration() const { return TweenPlayer ? TweenPlayer->SelfDisableTotalDuration() : 0; }
