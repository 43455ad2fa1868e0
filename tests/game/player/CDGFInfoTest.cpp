/*
 * Checks how the player's standing with NPCs is worked out, when a quest makes an NPC known, and
 * how the waiting time for a visit is resumed. The first two tests use a CDGFInfo of their own,
 * while the timer test uses the one that belongs to the fixture's player. Network kind, game
 * status, server constants and the stored visit time are shared state, which the tests set before
 * the calls that depend on it.
 */
#include "core/files/VtGlobalLocalDBMgr.h"
#include "core/settings/VtServerConstants.h"
#include "core/state/VtGameStatus.h"
#include "game/hud/CDMainMenu.h"
#include "game/player/CDGFInfo.h"
#include "game/player/PlayerTest.h"

using namespace std::chrono_literals;

namespace {

using GoodFeeling = PlayerTest;

TEST_F(GoodFeeling, ExperienceGivesALevelAndATitle) {
    struct Case {
        int32_t exp, level, next;
        const char* title;
    };
    // Levels start at 0, 100 and 300. The next value is where the following level begins, so 99
    // still needs 100 and 100 already needs 300. The last level keeps 300, and a negative amount
    // has level 0 and no title.
    for (const Case& c : {Case{-1, 0, 0, ""},
                          {0, 1, 100, "stranger"},
                          {99, 1, 100, "stranger"},
                          {100, 2, 300, "friend"},
                          {300, 3, 300, "dear"},
                          {5000, 3, 300, "dear"}})
        EXPECT_EQ(std::tuple(CDGFInfo::GetGFLevel(c.exp), CDGFInfo::GetNextEXP(c.exp), CDGFInfo::GetNickName(c.exp)),
                  std::tuple(c.level, c.next, c.title));

    CDGFInfo npcs;
    npcs.AddGFExp(1, 120);
    npcs.SetGFExp(2, 500);
    // An NPC without an entry reads as 1, so adding 120 gives 121, which is level 2. SetGFExp
    // doesn't create an entry, so NPC 2 still reads as 1 at level 0.
    EXPECT_EQ(std::pair(npcs.GetGFExp(1), npcs.GetGFLevelByNPCId(1)), std::pair(121, 2));
    EXPECT_EQ(std::pair(npcs.GetGFExp(2), npcs.GetGFLevelByNPCId(2)), std::pair(1, 0));
}

TEST_F(GoodFeeling, AQuestIntroducesItsNpcs) {
    CDGFInfo npcs;
    // A record that has nothing but the id doesn't count as having the NPC. It takes quest 41 to
    // introduce it.
    npcs.SetByNimbo({{2, Read<UserGFInfo>(R"({"npcId": 2})")}});
    EXPECT_FALSE(npcs.CheckHaveNPC(2));
    npcs.CheckNewQuestNPC(41);
    EXPECT_TRUE(npcs.CheckHaveNPC(2));
    EXPECT_FALSE(CDMainMenu::Get()->GuideBook_ShowNewBadge()) << "that NPC's page has no tag";
    npcs.CheckNewQuestNPC(40);
    EXPECT_FALSE(CDMainMenu::Get()->GuideBook_ShowNewBadge()) << "a login doesn't know yet what has been seen";
    VtGameStatus::Set(eVtGameStatus::Playing);
    npcs.CheckNewQuestNPC(40);
    EXPECT_TRUE(CDMainMenu::Get()->GuideBook_ShowNewBadge());
    VtGameStatus::Set(eVtGameStatus::None);

    // The status is no longer Playing, yet a Client network shows the badge for the same quest.
    CDMainMenu::Get()->SetGuideBook_ShowNewBadge(false);
    VtNetworkState::Kind = eVtNetworkKind::Client;
    npcs.CheckNewQuestNPC(40);
    EXPECT_TRUE(CDMainMenu::Get()->GuideBook_ShowNewBadge());
}

TEST_F(GoodFeeling, TheWaitForAVisitGoesOnFromTheStoredTime) {
    Date& stored = VtGlobalLocalDBMgr::Get()->GameOption().NPC_Visit_Time;
    const Date now = VtTimeSystem::UtcNow();
    struct Case {
        Date stored;
        float hoursLeft;
        Date storedAfter;
    };
    // The wait is three hours. A start two hours ago leaves one hour and stays stored. A start
    // that is unset, already over or in the future begins a full wait and stores the present time.
    for (const Case& c :
         {Case{Date::Max(), 3, now}, {now - 2h, 1, now - 2h}, {now - 5h, 3, now}, {now + 900h, 3, now}}) {
        stored = c.stored;
        me->GFInfo->SetTimer();
        EXPECT_EQ(me->GFInfo->RemainSeconds(), c.hoursLeft * 3600);
        EXPECT_EQ(stored, c.storedAfter);
    }

    VtServerConstants::Get().SetNPC_VISIT_WAIT_TIME_SECOND(0);
    me->GFInfo->SaveTimer();
    CDTimer::AdjustTimers(10.0);
    // With a wait of zero and ten seconds gone, the remaining time still reads 1 instead of
    // falling to zero or below.
    EXPECT_EQ(me->GFInfo->RemainSeconds(), 1);
    // Puts the three hours back, since other tests share this constant.
    VtServerConstants::Get().SetNPC_VISIT_WAIT_TIME_SECOND(10'800);
}

}  // namespace
