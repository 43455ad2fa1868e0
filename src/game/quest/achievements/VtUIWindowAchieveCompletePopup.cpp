/*
 * Fills the shared CDAchieveResult from the table row of a claimed achievement, makes it the
 * window's context, and shows the rewards of the finished quest. SetResultPopup has to run before
 * OnClickShare, which reads the achievement's id back from CDAchieveResult.
 */
#include "game/quest/achievements/VtUIWindowAchieveCompletePopup.h"

#include "engine/asset/Fields.h"
#include "game/items/rewards/VtUIRewardInfoSetter.h"
#include "game/quest/achievements/CDAchieveResult.h"
#include "game/quest/book/FinishedQuest.h"
#include "game/sound/VtUISoundManager.h"
#include "game/timeline/write/VtUIWindowTimelineWrite.h"
#include "generated/data/DBC_AchieveInfoTable.h"
#include "generated/enums/eVtUISound.h"
#include "generated/enums/Ref_GameFeed.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(VtUIWindowAchieveCompletePopup, RewardWindow, FIELD(RewardInfos))
HANDLERS(VtUIWindowAchieveCompletePopup, HANDLER(OnClickShare))

void VtUIWindowAchieveCompletePopup::SetResultPopup(int32_t id, FinishedQuest& done) {
    ShowWindow();
    CDAchieveResult& result = *CDAchieveResult::Get();
    SetContext(CDAchieveResult::Get());
    const Row<DBC_AchieveInfoTable> row = DBC_AchieveInfoTable::GetData(id, true);
    result.AchieveID = id;
    // An id without a table row gives empty texts and no icon name, but the popup still shows the
    // rewards.
    result.SetAchieveTitle(row ? row->GetAchieveName() : "");
    result.SetTitleName(row ? row->GetTitleName() : "");
    result.SetGradeIconName(row ? row->IconId : "");
    result.SetIsBtnShare(true);
    done.ShowRewardsIn(RewardInfos);
    // Moves the gains out of the caller's object, so the caller can't count on them afterwards.
    gains = std::move(done.gains);
    if (VtUISoundManager* sounds = VtUISoundManager::Get()) sounds->PlaySound(eVtUISound::Show_Achieve_Result);
    EventExecuteUpdateInfo();
}

void VtUIWindowAchieveCompletePopup::OnClickShare() {
    if (VtUIWindowTimelineWrite* post = VtUIMode::WindowTimelineWrite())
        post->SetGameFeedWrite_Achieve(Ref_GameFeed::ACHIEVEMENT, CDAchieveResult::Get()->AchieveID);
}
