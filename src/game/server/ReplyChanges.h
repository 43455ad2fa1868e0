// Any reply can also report changes of quests, achievements, daily missions and the player's level. These functions
// apply such changes. For example, this is how a harvest advances a quest:
//
//     1. The server notes the harvest (standin/game/goals/Goals.h). Its reply contains the quest's new progress.
//     2. BeforeHandler passes the progress to CDQuest. Achievements and daily missions are updated in the same way.
//     3. The request's handler applies the reply itself, and puts the crop into the bag.
//     4. AfterHandler counts the items in the bag that quests ask for. Then CDQuest raises OnChanged, and the windows
//        that show quests are refreshed. If the player has reached a new level, the game shows it.
//
// VtGlobalGameStatusMgr calls both functions during play. For replies of the game server, resBase is null. For replies
// of the developer mode, subInfo is null.
#pragma once

struct Res_Base;
struct Res_NimboSubInfo;

namespace ReplyChanges {

void BeforeHandler(const Res_Base* resBase, const Res_NimboSubInfo* subInfo);
void AfterHandler(const Res_Base* resBase, const Res_NimboSubInfo* subInfo);

}  // namespace ReplyChanges
