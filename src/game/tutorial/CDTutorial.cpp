/*
 * Keeps the player's tutorial progress in line with what the server reports or a database record
 * holds. Server data comes in through the SetByNimbo overloads, which take a status, the full list
 * of save points or one new save point, and add to the id lists without removing anything. SetByDB
 * replaces those lists instead. For server data, the two completion flags are derived from the
 * status in SetStatus.
 */
#include "game/tutorial/CDTutorial.h"

#include "core/collections/VtUtilList.h"
#include "game/shop/promotion/VtCashPromotionMgr.h"
#include "game/tutorial/VtTutorialManager.h"
#include "generated/data/DBC_TutorialData.h"
#include "generated/data/DBC_TutorialSavePoint.h"
#include "generated/net/dbprogress.h"
#include "generated/net/player.h"
#include "generated/net/shop.h"
#include "generated/net/tutorial.h"

DESCRIBE(CDTutorial, Context, OBSERVED(Comment))

void CDTutorial::AddTutorialBaseComplete(int32_t baseId) {
    VtUtil::AddItemToCollectionNoDuplicate(Complete_TutorialBaseList, baseId);
}
void CDTutorial::AddSavePointComplete(int32_t savePointId) {
    VtUtil::AddItemToCollectionNoDuplicate(Complete_SavePointList, savePointId);
}
void CDTutorial::AddRewardComplete(int32_t rewardId) { VtUtil::AddItemToCollectionNoDuplicate(RewardedDic, rewardId); }

void CDTutorial::SetByNimbo(const UserInfo& userInfo) {
    if (userInfo.gameData) SetStatus(userInfo.gameData->completedAllTutorial);
}

// Stores how far the player is with the tutorials. An unknown status only changes CompleteTutorialStatus.
void CDTutorial::SetStatus(int32_t completedAllTutorial) {
    CompleteTutorialStatus = completedAllTutorial;
    if (completedAllTutorial < UserGameData::TUTORIAL_STATE_PROGRESSING ||
        completedAllTutorial > UserGameData::TUTORIAL_STATE_COMPLETE_ALL)
        return;
    // Every known status except PROGRESSING means that the main tutorial is over, but only
    // COMPLETE_ALL sets both flags.
    isAllComplete = completedAllTutorial == UserGameData::TUTORIAL_STATE_COMPLETE_ALL;
    isMainRoomComplete = completedAllTutorial != UserGameData::TUTORIAL_STATE_PROGRESSING;
}

// Stores the save points that the player has reached. A tutorial is over when all its save points have been reached.
void CDTutorial::SetByNimbo(const List<UserTutorial>& userTutorials) {
    if (userTutorials.IsNone()) return;
    const Rows<DBC_TutorialSavePoint> savePoints = DBC_TutorialSavePoint::GetAll();
    for (const Row<DBC_TutorialData> row : DBC_TutorialData::GetAll()) {
        const auto isOfBase = [row](const auto& one) { return one.tutorialId == row->TutorialId; };
        const auto isPointOfBase = [row](Row<DBC_TutorialSavePoint> one) { return one->TutorialId == row->TutorialId; };
        // Compares numbers, not ids, so the list must hold each reached save point once. A
        // tutorial with three save points in the table is over when the list has three entries for
        // it.
        if (std::count_if(savePoints.begin(), savePoints.end(), isPointOfBase) ==
            std::count_if(userTutorials.begin(), userTutorials.end(), isOfBase))
            AddTutorialBaseComplete(row->TutorialId);
    }
    for (const UserTutorial& saved : userTutorials) {
        AddSavePointComplete(saved.savePointId);
        if (saved.rewardId > 0) AddRewardComplete(saved.rewardId);
        // Each pass overwrites the value, so the order of the list decides where the tutorial
        // continues.
        Saved_SavePointId = saved.savePointId;
    }
}

void CDTutorial::SetByNimbo(const SaveTutorialRes& res) {
    SetStatus(res.completedAllTutorial);
    Saved_SavePointId = res.savePointId;
    AddSavePointComplete(res.savePointId);
    // Told only after the progress is stored, so that anything it looks up here already includes
    // the new save point.
    if (VtTutorialManager* tutorials = VtTutorialManager::GET()) tutorials->Onres_RewaraItem_Nimbo(res);
    if (VtCashPromotionMgr* promotions = VtCashPromotionMgr::Get())
        promotions->SetPromotion_Nimbo(res.userPopupPromotions);
}

void CDTutorial::SetByDB(const VtDBTutorial& record) {
    // The record sets only the flag for the main tutorial. isAllComplete and
    // CompleteTutorialStatus keep their values.
    isMainRoomComplete = record.isTutorialComplete_MainRoom;
    Saved_SavePointId = record.Saved_SavePointId;
    Complete_TutorialBaseList = record.Complete_TutorialBaseList;
    Complete_SavePointList = record.Complete_SavePointList;
    RewardedDic = record.RewardedDic;
}
