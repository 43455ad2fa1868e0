// CDUser::Tutorial holds the player's progress in the tutorials. Get() returns another instance, which only holds the
// text of VtUIWindowTutorialComment.
#pragma once

#include "engine/bind/Context.h"
#include "game/player/SharedContext.h"

struct SaveTutorialRes;
struct UserInfo;
struct UserTutorial;
struct VtDBTutorial;

class CDTutorial final : public Context, public SharedContext<CDTutorial> {
    CLASS_TYPE(CDTutorial)

public:
    void SetByNimbo(const UserInfo& userInfo);
    // Stores all save points that the player has reached. The tutorial will continue from the last one in this list.
    void SetByNimbo(const List<UserTutorial>& userTutorials);
    // Applies a newly reached save point, and its reward.
    void SetByNimbo(const SaveTutorialRes& res);
    void SetByDB(const VtDBTutorial& record);

    // Whether the main tutorial is complete. Windows start their own tutorials only after the main tutorial.
    bool isTutorialComplete_MainRoom() const { return isMainRoomComplete; }
    bool isCompletedAllTutorial() const { return isAllComplete; }
    void CompleteMainRoom() { isMainRoomComplete = true; }
    void CompleteAll() { isMainRoomComplete = isAllComplete = true; }

    void AddTutorialBaseComplete(int32_t baseId);
    void AddSavePointComplete(int32_t savePointId);
    void AddRewardComplete(int32_t rewardId);
    bool CheckTutorialBaseComplete(int32_t baseId) const { return Complete_TutorialBaseList.Contains(baseId); }
    bool CheckSavePointComplete(int32_t savePointId) const { return Complete_SavePointList.Contains(savePointId); }
    bool CheckRewardComplete(int32_t rewardId) const { return RewardedDic.Contains(rewardId); }

    int32_t CompleteTutorialStatus = 0;  // the status that the server reported last
    int32_t Saved_SavePointId = 0;       // the save point from which the tutorial continues
    // Lists of ids without duplicates.
    List<int32_t> Complete_TutorialBaseList, Complete_SavePointList, RewardedDic;

    OBSERVABLE(Text, Comment, "")

private:
    void SetStatus(int32_t completedAllTutorial);

    bool isMainRoomComplete = false, isAllComplete = false;
};
