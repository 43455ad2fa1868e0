/*
 * Shows the event icon while the player has a retention type, the end time lies ahead and the
 * promotion has rewards. Each frame refreshes the countdown, and once time has run out
 * UpdatrEventQuest checks the conditions again.
 */
#include "game/quest/book/VtUIWindowWidgetEventQuest.h"

#include "core/settings/VtServerConstants.h"
#include "core/state/VtNetworkState.h"
#include "core/time/VtUtilTime.h"
#include "engine/asset/Fields.h"
#include "engine/ui/Label.h"
#include "game/player/CDProfile.h"
#include "game/player/CDUser.h"
#include "game/shop/promotion/CDWelcomeEventPromotion.h"
#include "ui/widgets/VtUtilUI.h"

DESCRIBE(VtUIWindowWidgetEventQuest, Component, FIELD(m_EventQuest), FIELD(m_arrow), FIELD(m_RemainTime))

void VtUIWindowWidgetEventQuest::UpdatrEventQuest() {
    const CDUser* me = CDUser::Mine();
    ExpireTime = VtUtil::UnixTimeStampToDateTime(VtServerConstants::Get().NEW_RETURN_USER_EVAL_END_TIME());
    VtUtil::SetActive(m_EventQuest.Get(), me && me->Profile->RetentionType() > 0 &&
                                              VtNetworkState::CalculateServerUtcNow() < ExpireTime &&
                                              !me->WelComeEventPromotion->rewardInfoList().empty());
    VtUtil::SetActive(m_arrow.Get(), m_first);
}

void VtUIWindowWidgetEventQuest::SetEventQuestArrow(bool bol) {
    // Remembered as well as applied, because UpdatrEventQuest sets the arrow from m_first again.
    m_first = bol;
    VtUtil::SetActive(m_arrow.Get(), bol);
}

void VtUIWindowWidgetEventQuest::OnFrame() {
    // A hidden icon skips all work here, so showing it again takes another call to
    // UpdatrEventQuest.
    if (!m_EventQuest || !m_EventQuest->IsActive()) return;
    if (VtUtil::IsRemainTime(ExpireTime))
        VtUtil::SetLabelText(m_RemainTime.Get(), VtUtil::GetRemainTime(ExpireTime));
    else
        UpdatrEventQuest();
}
