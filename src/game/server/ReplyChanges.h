// Applies what any reply can change besides what was asked for: quests, achievements, missions and levels.
// This is how a harvest, or any other deed, advances a quest:
//
//     1. The server's rule notes the deed (standin/game/goals/Goals.h). The reply tells what has advanced.
//     2. BeforeHandler passes this on to CDQuest, CDAchievement and CDDailyMissionMain.
//     3. The request's handler applies the reply itself, such as the crop in the bag.
//     4. AfterHandler counts the items in the bag that quests ask for. Then these contexts announce their changes, the
//        windows that show them are drawn again, and a new level is shown.
//
// VtGlobalGameStatusMgr calls both functions during play. The game server reports in subInfo, the developer mode in
// resBase; the other is null.
#pragma once

struct Res_Base;
struct Res_NimboSubInfo;

namespace ReplyChanges {

void BeforeHandler(const Res_Base* resBase, const Res_NimboSubInfo* subInfo);
void AfterHandler(const Res_Base* resBase, const Res_NimboSubInfo* subInfo);

}  // namespace ReplyChanges
