// Visitors, quest givers, the invited guest and summoned villagers, from their arrival until they have gone.
#include "core/scene/VtCamera.h"
#include "core/tasks/AsTask.h"
#include "core/tasks/VtTask.h"
#include "game/characters/CharactersAtHome.h"
#include "game/characters/PrefabObjectPool.h"
#include "game/characters/VtNPCAIData.h"
#include "game/characters/VtNPCAIDataGroup.h"
#include "game/characters/VtNPCPath.h"
#include "game/characters/VtSkelAnimWanderInfo.h"
#include "game/characters/VtUICharOuterPosBalloon.h"
#include "game/characters/VtUIWindowNPCTalk.h"
#include "game/field/camera/CameraCtrl.h"
#include "game/hud/VtUIWindowPanelhudGroupLT.h"
#include "game/startup/VtGlobalUserMgr.h"
#include "generated/data/DBC_NPCAIDataGroup.h"
#include "generated/data/DBC_SummonNpcScript.h"
#include "generated/enums/eVtUIMode.h"
#include "script/Targets.h"
#include "ui/window/VtUIMode.h"

namespace {

using enum Type_SummonNpcActionType;

// Does nothing but wait. Wrapped in a task, it keeps the task queue busy for that many seconds, so
// whatever is queued behind it has to wait.
Routine _Rest(float seconds) { co_await Seconds(seconds); }

// Brings villagers in by two routes and reads what they say: Visit() sends someone who follows a
// group of steps, and Summon() a guest who belongs to the tea table. The Ref that both return
// turns empty once the villager has gone, and many tests wait for exactly that.
class VillagerTest : public CharactersAtHome {
protected:
    // MirasMail is a group of steps, and Question is the id of one step within it. LineOf() looks
    // up its step ids in the same group.
    static constexpr int32_t MirasMail = 1000, Question = 1005;

    // The group decides who comes, since its owner is the villager who is spawned. The group must
    // exist, because the pointer is used without a check.
    static Ref<VtNPCAICtrl> Visit(int32_t groupId) {
        VtNPCAIDataGroup* group = NPCs().GetAIDataGroup(groupId);
        return NPCs().SpawnNPC(group->OwnerNPCId, group);
    }
    // Lets Mira visit the player and ask a question.
    Ref<VtNPCAICtrl> Ask() {
        const Ref<VtNPCAICtrl> mira = Visit(MirasMail);
        // Mira is put on a tile near the player and started at the question, so the steps before
        // it needn't be played. She is first turned away, or the check that she faces the front
        // after the tap would prove nothing.
        mira->objHandler().mCharObject->SetPositionByTileCoord({21, 20}, false);
        mira->objHandler().SkelAnimControl()->SetIsDirFront(false);
        mira->StartNPCAI(mira->cAIDataGroup.Get(), Question);
        Play("wait 0.5\ntap Panel_NPC_Talk_Btn/Talk");
        EXPECT_TRUE(mira->objHandler().SkelAnimControl()->IsDirFront());
        return mira;
    }
    // Returns an empty string if the window isn't shown, so that tests can tell silence from
    // speech by comparing with "".
    static std::string Talk() {
        const VtUIWindowNPCTalk* window = VtUIMode::WindowPopupNPCTalk().IfShown();
        return window ? window->Lable_Question->GetText() : "";
    }
    // Takes the expected words from the game's own data, so a reworded line breaks no test.
    static std::string LineOf(int32_t stepId) {
        return NPCs().GetAIDataGroup(MirasMail)->GetNPCAIData(stepId)->GetMove_ArriveText();
    }

    // Ties the guest to the tea table, which must therefore be in the home. The villager must be
    // in the list of summoned guests right after the call, as the result of Find() is dereferenced
    // at once.
    static Ref<VtNPCAICtrl> Summon(int32_t npcId = Mira) {
        NPCs().SpawnSummonNPC(npcId, {22, 19}, Placed(TeaTable).FieldObject_ClientKey(), false);
        return *NPCs().SpawnedSummonNPCList.Find(npcId);
    }
    // Returns the type of line that a summoned NPC is saying, or Max if the NPC is silent.
    static Type_SummonNpcActionType Saying(const VtNPCAICtrl& npc) {
        // Compares the spoken text with the text of the script rows. The first match wins, and
        // words that are in no row also give Max.
        for (const Row<DBC_SummonNpcScript> row : DBC_SummonNpcScript::GetAll())
            if (SpeechOf(npc.objHandler()) == row->GetDesc()) return row->ActionType;
        return Max;
    }
};

// A home with a tree on the tile where quest givers wait.
class PlantedDoor : public VillagerTest {
protected:
    // The same tile on which QuestGiversTakeTurns expects a quest giver to arrive when nothing
    // blocks it.
    static constexpr TileCoord Door{21, 24};

    void SetUp() override {
        // The tree comes first, so that the set-up of the base class already finds it on the tile.
        Put(AppleTree, Door);
        VillagerTest::SetUp();
    }
};

}  // namespace

TEST_F(VillagerTest, ANewPlayerIsVisitedWithinAMinute) {
    // Lets visitors come by themselves. The test calls no spawn method, so the one villager it
    // waits for has come that way.
    NPCs().StopAutoSpwan = false;
    Until([] { return CountNPCs() == 1; });
}

TEST_F(VillagerTest, EveryVisitLeadsOverWalkableTilesToItsEnd) {
    // Looks through the data of all groups before playing a single visit. A broken link or a
    // blocked tile is thus found even in a branch that the visit below doesn't take.
    for (const Row<DBC_NPCAIDataGroup> row : DBC_NPCAIDataGroup::GetAll()) {
        VtNPCAIDataGroup& group = *NPCs().GetAIDataGroup(row->AIGroupId);
        group.LoadAIData();
        for (const auto& [id, step] : group.NpcAIDataDic) {
            // Gathers the steps that replies lead to and five other successors in one list, so
            // that the same check covers them all.
            List<int32_t> links = step->Talk_Reply_AI_Id_ListArray;
            links.insert(links.end(), {step->Move_NextAIID, step->NoTarget_NextAIID, step->Talk_NoReplyAIID,
                                       step->Move_TouchLinkAIID, step->Totarget_TouchLinkAIID});
            // A link of 0 means that nothing follows. Other links must lead to a step of the same
            // group.
            for (const int32_t link : links) EXPECT_TRUE(link == 0 || group.GetNPCAIData(link)) << id;
            // A negative X means that the step names no tile to walk to, so there is nothing to
            // check.
            if (step->Move_Point_TileCoord_X >= 0) EXPECT_TRUE(Avatar().CanStandOn(step->Move_Point_TileCoord())) << id;
        }
    }
    const Ref<VtNPCAICtrl> mira = Visit(MirasMail);
    // One visit is then played without any taps: Mira says the line of step 1002, and later her
    // Ref turns empty. The manager must have forgotten her too, or it would still count her as
    // present.
    Until([&] { return Talk() == LineOf(1002); });
    Until([&] { return !mira; });
    EXPECT_EQ(CountNPCs(), 0);
    EXPECT_FALSE(NPCs().CheckNPCSpawned(Mira));
}

TEST_F(VillagerTest, TheAnswerChoosesTheNextStep) {
    // What the player does, and the step that must follow. Giving no answer and going back both
    // lead to step 1009, and going back must not bring up the question whether to quit the game.
    const std::pair<const char*, int32_t> cases[] = {{"tap Popup_NPC_Talk/Btn_answer_1", 1006},
                                                     {"tap Popup_NPC_Talk/Btn_answer_2", 1007},
                                                     {"", 1009},
                                                     {"back\nexpect !Game_Quit_Ask", 1009}};
    for (const auto& [answer, stepId] : cases) {
        Ask();
        // Kept from before the answer, because the wait below has to tell the next line from the
        // question that may still be on the screen.
        const std::string question = Talk();
        Play("expect !Popup_NPC_Talk/Btn_answer_3");
        // A touch beside the answers must still hit something that belongs to the talk window.
        // Otherwise it would go through to what lies behind.
        const Node* touched = Touch::HitTest(Targets::Find("Popup_NPC_Talk/Line").at(0).point);
        EXPECT_TRUE(touched && touched->GetAbove<VtUIWindowNPCTalk>()) << "beside the answers";
        Play(answer);
        // The window may be closed for a moment between two steps, so an empty text doesn't count
        // as the next line.
        Until([&] { return Talk() != "" && Talk() != question; });
        EXPECT_EQ(Talk(), LineOf(stepId));
        // Ask() runs again in the next round without anyone being sent away first, so from the
        // second round on this also checks that Mira isn't there twice.
        EXPECT_EQ(CountNPCs(), 1) << "a new visit replaces the old one";
    }
}

TEST_F(VillagerTest, AnAnswerToAVillagerWhoIsGoneDoesNotEndTheNextTalk) {
    Ask();
    // The answer is given and the villager removed with no time between them, so whatever the
    // answer sets off later finds her gone.
    VtUIMode::WindowPopupNPCTalk()->OnClickAnswerButton(0);
    NPCs().DespawnEveryNPC();
    Ask();
    // Four seconds leave time for a late effect of the first answer. The second question must
    // still be open, with its buttons.
    Play("wait 4\nexpect Popup_NPC_Talk/Btn_answer_1");
}

TEST_F(VillagerTest, ATapBringsBackAQuestionThatAnotherScreenHasClosed) {
    const Ref<VtNPCAICtrl> mira = Ask();
    const std::string question = Talk();
    // While the question is open, a tap on Mira leaves it as it is. After the bag has closed it, a
    // tap doesn't open the question directly but leads back to the talk button, which must be
    // tapped as well.
    mira->OnClickNPC();
    EXPECT_EQ(Talk(), question);
    Play("tap Room_Hud_Menu/Bag\nback");
    EXPECT_EQ(Talk(), "");
    mira->OnClickNPC();
    Play("tap Panel_NPC_Talk_Btn/Talk");
    EXPECT_EQ(Talk(), question);
}

TEST_F(VillagerTest, TheTalkButtonIsInAPhotoOnlyWithTheOtherIcons) {
    const Ref<VtNPCAICtrl> mira = Visit(MirasMail);
    mira->objHandler().mCharObject->SetPositionByTileCoord({21, 20}, false);
    // Starts the question without tapping the talk button, so the button stays there to be looked
    // for in the photo mode.
    mira->StartNPCAI(mira->cAIDataGroup.Get(), Question);
    Play("tap Room_Hud_Menu/Menu\ntap Room_Hud_Menu/Photo\nexpect !Panel_NPC_Talk_Btn/Talk");
    // The icons are switched on and then off again. The photo mode is thus left while they are
    // hidden, and closing it has to bring the button back.
    Play("tap Screenshot_main/Balloons\nexpect Panel_NPC_Talk_Btn/Talk\ntap Screenshot_main/Balloons");
    Play("tap Screenshot_main/Close\nexpect Panel_NPC_Talk_Btn/Talk");
}

TEST_F(VillagerTest, ATapInterruptsAVillagersWalkUnlessItIsCancelled) {
    const Ref<VtNPCAICtrl> mira = Visit(MirasMail);
    Until([&] { return Talk() == LineOf(1002); });
    // A touch that is released as cancelled must not interrupt her, so her line stays the same.
    mira->objHandler().mCharObject->OnReleaseObject(true);
    EXPECT_EQ(Talk(), LineOf(1002));
    // Aims one unit above the point where she stands. In the viewport y grows upwards from 0 to 1,
    // but taps count pixels downwards on a screen of 720 by 1280, so y is turned round: (0.5,
    // 0.25) becomes 360,960.
    const glm::vec3 face = VtCamera::FieldCamera->WorldToViewport(mira->GetNode().GetPosition() + glm::vec3(0, 1, 0));
    Play("tap at:" + std::to_string(int(face.x * 720)) + "," + std::to_string(int((1 - face.y) * 1280)));
    Play("wait 0.5");
    EXPECT_EQ(Talk(), LineOf(1008));
}

TEST_F(VillagerTest, VillagersWhoArePresentAreNotChosenAsVisitors) {
    NPCs().StopAutoSpwan = false;
    NPCs().SetGFExp(Robin, 50);
    // Mira is present as a guest and Otto as a quest giver, so the visitor has to be Robin in each
    // round.
    const Ref<VtNPCAICtrl> summoned = Summon();
    NPCs().SpwanQuestNPC(Otto, 7);
    const Ref<VtObjectHandler> giver = NPCs().GetSpawnedNPCByNpcID(Otto);
    // Six rounds, since one right choice could be luck. Each round after the first also shows that
    // DespawnEveryNPC() has left the guest and the quest giver alone.
    for (int i = 0; i < 6; ++i) {
        NPCs().StartAutoSpwan();
        Play("wait 1.2");
        EXPECT_TRUE(summoned && giver && NPCs().CheckNPCSpawned(Robin));
        NPCs().DespawnEveryNPC();
    }
}

TEST_F(VillagerTest, NoVillagerIsThereTwice) {
    Summon();
    NPCs().SpawnNPC(Mira, "eat01", "Hm!", Placed(AppleTree), nullptr);
    EXPECT_EQ(CountNPCs(), 1) << "the guest who eats is no longer at the tea table";
    // Longer than the meal takes: an invited guest leaves after about five seconds, as
    // TheInvitedGuestsDepartureIsReportedOnce shows. Mira is then free to be summoned again.
    Play("wait 6");
    Summon();
    NPCs().SpwanQuestNPC(Mira, 7);
    EXPECT_EQ(CountNPCs(), 1);
    // The quest giver takes the place of the guest, so the list of guests must be empty, and a
    // count of one alone wouldn't show which of the two is left.
    EXPECT_TRUE(NPCs().CheckNPCSpawned(Mira) && NPCs().SpawnedSummonNPCList.empty());
}

TEST_F(VillagerTest, QuestGiversTakeTurns) {
    constexpr int32_t FirstCarrots = 1001;
    NPCs().SpwanQuestNPC(Otto, 7);
    NPCs().SpwanQuestNPC(Robin, FirstCarrots);
    const Ref<VtNPCAICtrl> first = NPCs().GetSpawnedNPCByNpcID(Otto)->Get<VtNPCAICtrl>();
    const Ref<VtNPCAICtrl> second = NPCs().GetSpawnedNPCByNpcID(Robin)->Get<VtNPCAICtrl>();
    // Only the first to come begins his steps. The second wanders about until it is his turn.
    EXPECT_TRUE(first->isStart());
    EXPECT_TRUE(!second->isStart() && second->WanderInfo->IsWanderMode());
    // A reference to the camera's own field, so that later reads see whom the camera follows at
    // that moment.
    const Ref<Node>& watched = CameraCtrl::instance->followTarget;
    Until([&] { return bool(watched); });
    EXPECT_EQ(watched.Get(), &first->GetNode()) << "not whoever came last";
    // A waiting villager stops wandering while a window hides the field, and must take it up again
    // when the window has gone. The order of the two values tests both changes.
    for (const bool isCovered : {true, false}) {  // whether a window covers the field
        VtObjectHandler::SetOcclusionByUI(isCovered);
        Play("wait 1");
        EXPECT_EQ(second->WanderInfo->IsWanderMode(), !isCovered);
    }
    // Ends the turn of the quest giver who came for quest 7. When he has gone, the next one stops
    // wandering, walks to the waiting tile, and opens the quest window when tapped.
    NPCs().OutQuestNPC(7);
    Until([&] { return !first; });
    EXPECT_TRUE(second->isStart() && !second->WanderInfo->IsWanderMode());
    Until([&] { return TileOf(second->objHandler()) == TileCoord{21, 24}; });
    second->OnClickNPC();
    Settle();
    EXPECT_EQ(VtUIMode::Current(), eVtUIMode::Quest);
}

TEST_F(PlantedDoor, AQuestGiverStandsBesideWhatIsInTheWay) {
    // Without this, the test would also pass if the tree were not in the way.
    ASSERT_FALSE(Avatar().CanStandOn(Door));
    NPCs().SpwanQuestNPC(Otto, 7);
    const Ref<VtObjectHandler> otto = NPCs().GetSpawnedNPCByNpcID(Otto);
    // The distance is squared: 8 is 2 * 2 + 2 * 2, so he may stand up to two tiles away along both
    // axes.
    Until([&] { return TileOf(*otto).SqrMagnitude(Door) <= 8; });
}

TEST_F(VillagerTest, TheCameraWatchesAQuestGiverComeUntilThePlayerTouchesTheField) {
    const Ref<Node>& watched = CameraCtrl::instance->followTarget;
    // The bag is opened before the quest giver comes, so the camera has to put off its look until
    // the player is back in the field.
    Play("tap Room_Hud_Menu/Bag");
    NPCs().SpwanQuestNPC(Otto, 7);
    const Ref<VtObjectHandler> otto = NPCs().GetSpawnedNPCByNpcID(Otto);
    Play("wait 3");
    EXPECT_FALSE(watched) << "behind the bag";
    Play("back");
    Until([&] { return bool(watched); });

    // An ordinary visitor walks in while the camera follows Otto. She must not take the camera
    // over.
    const Ref<VtNPCAICtrl> mira = Visit(MirasMail);
    Play("wait 0.6");
    EXPECT_EQ(watched.Get(), &otto->GetNode()) << "Mira's steps leave the camera alone";
    Play("tap tile:20,21");
    EXPECT_FALSE(watched);
}

TEST_F(VillagerTest, AfterOneLookAtAQuestGiverThePlayerSeesTheSamePlaceAgain) {
    const CameraCtrl& camera = *CameraCtrl::instance;
    // Puts position and zoom into one vector, so that a single distance notices a change in
    // either.
    const auto view = [&] { return glm::vec3(glm::vec2(camera.GetNode().GetPosition()), camera.GetZoomFactor()); };
    const glm::vec3 before = view();
    NPCs().SpwanQuestNPC(Otto, 7);
    const Ref<VtObjectHandler> otto = NPCs().GetSpawnedNPCByNpcID(Otto);
    // Waits until the view has clearly left its old place. Otherwise the test could pass without
    // the camera having moved at all.
    Until([&] { return glm::distance(view(), before) > 5; });
    Until([&] { return !camera.followTarget; });
    Play("wait 1");
    EXPECT_LT(glm::distance(view(), before), 0.01f);
    // Otto is still walking when the camera returns. The view is compared again at his arrival,
    // because a second look would move it.
    Until([&] { return TileOf(*otto) == TileCoord{21, 24}; });
    EXPECT_LT(glm::distance(view(), before), 0.01f);
}

TEST_F(VillagerTest, ATapWhileTheCameraFliesToAQuestGiverOnlyBringsItBack) {
    const CameraCtrl& camera = *CameraCtrl::instance;
    const auto view = [&] { return glm::vec2(camera.GetNode().GetPosition()); };
    const glm::vec2 before = view();
    const TileCoord place = TileOf(Avatar());
    NPCs().SpwanQuestNPC(Otto, 7);
    // More than two units away from the start means that the flight has begun. The tap must come
    // while it lasts, so it is hurried.
    Until([&] { return glm::distance(view(), before) > 2; });
    Play("hurry tap at:360,640\nwait 1.5");
    EXPECT_LT(glm::distance(view(), before), 0.01f);
    EXPECT_EQ(TileOf(Avatar()), place) << "something else was under the finger";
}

TEST_F(VillagerTest, ATapCountsIfTheCameraIsAlreadyAtTheQuestGiver) {
    // The camera is already near the quest giver's place, so hardly any flight is needed and
    // nothing moves away under the finger. The tap must therefore do its usual work, unlike in the
    // test before.
    Play("scroll tile:38,14");
    NPCs().SpwanQuestNPC(Otto, 7);
    Until([] { return bool(CameraCtrl::instance->followTarget); });
    Play("hurry tap Button_OpenZone\nuntil ZoneOpen_ready");
}

// The camera turns to a quest giver who arrives, but only when the task queue is free. By then the player may have
// turned to something else.
TEST_F(VillagerTest, TheCameraShowsAQuestGiverUnlessThePlayerHasTurnedToSomethingElse) {
    // Occupies the queue for three seconds, lets a quest giver come, and plays the steps after one
    // second, while the camera's turn is still waiting. Then it watches for up to 40 * 0.1 = 4
    // seconds whether the camera follows anyone. The quest givers are removed at the end, so that
    // the next call starts afresh.
    const auto isLookedAt = [&](const std::string& steps) {
        VtTask::AddTaskAtLast(AsTask(_Rest(3)));
        NPCs().SpwanQuestNPC(Otto, 7);
        Play("wait 1\n" + steps);
        bool isWatched = false;
        for (int i = 0; i < 40 && !isWatched; ++i) {
            game.Wait(0.1);
            isWatched = bool(CameraCtrl::instance->followTarget);
        }
        NPCs().DespawnEveryQuestNPC();
        return isWatched;
    };
    // Words without answers, as the empty list says. They may stay while the camera turns away,
    // unlike the question below.
    VtUIMode::WindowPopupNPCTalk()->TalkArrive("Mira", "Lovely weather!", {});
    EXPECT_TRUE(isLookedAt("")) << "a visitor's words hide nothing";
    VtUIMode::WindowPopupNPCTalk()->Close();
    Ask();
    EXPECT_FALSE(isLookedAt("")) << "the visitor's question would be gone";
    Play("tap Popup_NPC_Talk/Btn_answer_1");
    // The bag is already closed again when the camera's turn comes. Having opened it is enough to
    // cancel the look, but closing the window for a new level, as in the last case, is not.
    EXPECT_FALSE(isLookedAt("hurry tap Room_Hud_Menu/Bag\nwait 0.5\nhurry back"));
    EXPECT_FALSE(isLookedAt("hurry tap tile:20,21"));
    EXPECT_TRUE(isLookedAt("open CHR_LevelUP_Result\nwait 1\nhurry tap CHR_LevelUP_Result/Close"));
}

TEST_F(VillagerTest, TheCameraForgetsAQuestGiverWhoIsTakenAway) {
    CameraCtrl& camera = *CameraCtrl::instance;
    NPCs().SpwanQuestNPC(Otto, 7);
    Until([&] { return bool(camera.followTarget); });
    // An offset that differs from zero, so that the check below can see it being reset together
    // with the target.
    camera.mOffset.x = 18;
    NPCs().DespawnEveryQuestNPC();
    EXPECT_FALSE(camera.followTarget);
    EXPECT_EQ(camera.mOffset, glm::vec3(0));
}

TEST_F(VillagerTest, PointersAtTheUpperLeftStandBelowTheIconsAndEachOther) {
    const Ref<VtNPCAICtrl> guest = Summon();
    Play("wait 2");  // the camera comes to rest
    // A point to the left of the screen, at four fifths of its height. Both characters are put on
    // the same spot, so their pointers compete for the same place at the edge.
    const glm::vec2 away(VtCamera::FieldCamera->ViewportToWorld({-0.2f, 0.8f, 0}));
    for (const VtObjectHandler* who : {&Avatar(), &guest->objHandler()}) who->GetNode().SetPosition({away, 0});
    Play("wait 0.1");
    const auto heightOf = [](const VtObjectHandler& who) { return who.OuterBallon->GetNode().GetPosition().y; };
    const VtUIWindowPanelhudGroupLT& icons = *VtUIMode::WindowPanelhudGroupLT();
    constexpr float halfWidth = 30;
    // The corner for a half width of 30 lies lower than the corner for 0 by half a pointer. Twice
    // that difference is the full width in world units: if it is 0.4, a pointer is 0.8 wide.
    const float highest = icons.GetCorner(halfWidth).y, width = 2 * (icons.GetCorner(0).y - highest);
    EXPECT_LT(heightOf(Avatar()), highest);
    EXPECT_LT(heightOf(guest->objHandler()), heightOf(Avatar()) - width);
}

TEST_F(VillagerTest, PointersNearACornerDoNotOverlap) {
    const Ref<VtNPCAICtrl> guest = Summon();
    Play("wait 2");  // the camera comes to rest
    const auto move = [](const VtObjectHandler& who, glm::vec2 place) {
        who.GetNode().SetPosition({glm::vec2(VtCamera::FieldCamera->ViewportToWorld({place, 0})), 0});
    };
    // The avatar is above the upper edge and the guest is beyond the right edge, so their pointers
    // come to different edges beside the same corner.
    move(Avatar(), {0.93f, 1.15f});
    move(guest->objHandler(), {1.15f, 0.83f});
    Play("wait 0.1");
    const auto middleOf = [](const VtObjectHandler& who) {
        return glm::vec2(who.OuterBallon->GetNode().Find("Pointer")->GetPosition());
    };
    const Node& pointer = Avatar().OuterBallon->GetNode();
    // Measures 60 units of the pointer's own space in the world. The middles of two pointers must
    // be further apart than this width.
    const float width = glm::distance(pointer.ToWorld({60, 0, 0}), pointer.GetPosition());
    EXPECT_GT(glm::distance(middleOf(Avatar()), middleOf(guest->objHandler())), width);
}

TEST_F(VillagerTest, TheInvitedGuestsDepartureIsReportedOnce) {
    // In the first round the guest leaves by himself, after more than 4 and at most 5.1 seconds.
    // In the second he is sent away after 4 seconds, and must be gone without any more time
    // passing.
    for (const bool isSentAway : {false, true}) {
        int calls = 0;
        const Ref<VtObjectHandler> guest =
            NPCs().SpawnNPC(Otto, "eat01", "Hm!", Placed(TeaTable), [&](const glm::vec3&) { ++calls; });
        Play("wait 4");
        EXPECT_EQ(SpeechOf(*guest), "Hm!");
        if (isSentAway) VtGlobalUserMgr::Get()->DespawnEveryNPCs();
        Play(isSentAway ? "" : "wait 1.1");
        EXPECT_FALSE(guest);
        // The handler is used again for Mira. She must neither look like Otto nor leave when his time is up.
        const Ref<VtNPCAICtrl> next = Visit(MirasMail);
        Play("wait 2");
        EXPECT_EQ(next->objHandler().mCharObject->Char_ID, Mira);
        // Two more seconds have passed by now, enough for a guest who was sent away to reach his
        // own end. That must not be reported as a second departure.
        EXPECT_EQ(calls, 1);
    }
}

TEST_F(VillagerTest, ASummonedVillagerGreetsReactsAndChats) {
    const Ref<VtNPCAICtrl> mira = Summon();
    Until([&] { return Saying(*mira) == VISIT; });
    Until([&] { return mira->WanderInfo && mira->WanderInfo->IsWanderMode(); });
    NPCs().SetRandomSummonNPCAction(GATHERING, 0);
    Until([&] { return Saying(*mira) == GATHERING; });
    const TileCoord gap = TileOf(mira->objHandler()).Sub(TileOf(Avatar()));
    // The larger of the two gaps counts as the distance, so a gap of (3, -1) is 3. She comes close
    // but leaves room around the avatar.
    EXPECT_EQ(std::max(std::abs(gap.x), std::abs(gap.y)), 3);

    // Showing the guest again while she is already visible must not make her chat more often.
    for (int i = 0; i < 20; ++i) {
        Play("wait 0.3");
        NPCs().SetSummonNPCActive(true, false);
    }
    int chats = 0;
    for (int i = 0; i < 200; ++i) {
        // Counts how often a chat begins, not how long it lasts, by comparing the state before and
        // after each step of 0.3 seconds. The sequence other, IDLE, IDLE, other, IDLE counts as
        // two. The loop covers 60 seconds, and a timer started anew by each of the 20 calls above
        // would push the count over the limit.
        const bool wasChatting = mira->currentActionType == IDLE;
        Play("wait 0.3");
        chats += !wasChatting && mira->currentActionType == IDLE;
    }
    EXPECT_THAT(chats, testing::AllOf(testing::Ge(2), testing::Le(6)));
}

TEST_F(VillagerTest, ASummonedVillagerSitsUntilTheAvatarWalks) {
    constexpr int32_t Bench = 4754;
    const Ref<VtNPCAICtrl> mira = Summon();
    const std::vector<VtFieldActionCtrl*> seats = Placed(Bench).GetUsableActionCtrls();
    NPCs().SetSummonNPCActionWithActionCtrl(SIT2, Placed(Bench), seats);
    Until([&] { return Saying(*mira) == SIT2; });
    Play("wait 25");
    // She must still be on the first seat after 25 seconds, so sitting has no early end of its
    // own.
    EXPECT_EQ(seats[0]->AttachedHandler(), &mira->objHandler());
    NPCs().SetFollowSummonNPC({21, 20});
    // No time has passed since the call, so the seat must be free at once and not when she has
    // walked away.
    EXPECT_FALSE(seats[0]->AttachedHandler());
    Until([&] { return TileOf(mira->objHandler()).x <= 24 && mira->WanderInfo->IsWanderMode(); });
}

TEST_F(VillagerTest, NothingKeepsASummonedVillagerWhoHasBeenSentAway) {
    // What may happen to a villager who is already leaving. The first entry does nothing and shows
    // the plain departure.
    const std::function<void(VtNPCAICtrl&)> disturbances[] = {
        [](VtNPCAICtrl&) {},
        [](VtNPCAICtrl& npc) { npc.OnClickNPC(); },
        [](VtNPCAICtrl&) { NPCs().SetRandomSummonNPCAction(FARMING, 0); },
        [](VtNPCAICtrl&) { NPCs().SetFollowSummonNPC({21, 20}); },
        [](VtNPCAICtrl&) {
            NPCs().SetSummonNPCActionWithActionCtrl(SIT2, Placed(Chair), Placed(Chair).GetUsableActionCtrls());
        },
        [](VtNPCAICtrl&) { NPCs().SetSummonNPCActive(true, false); },
        [](VtNPCAICtrl&) { NPCs().SetSummonNPCActive(false, false); }};
    // Mira has a line for saying goodbye, and Otto has none.
    for (const int32_t npcId : {Mira, Otto}) {
        for (const auto& disturb : disturbances) {
            const Ref<VtNPCAICtrl> npc = Summon(npcId);
            Play("wait 3");
            NPCs().DespawnSummonNPC(npcId, false);
            // Comes directly after the villager was sent away, and needs the object to be there
            // still.
            disturb(*npc);
            Play("wait 4");
            // The difference of the addresses is the index of the disturbance, which tells the
            // failing case. The test stops here, since a villager who stayed would spoil the
            // following rounds.
            ASSERT_EQ(CountNPCs(), 0) << npcId << " " << &disturb - disturbances;
            ASSERT_FALSE(NPCs().CheckSummonNPCSpawned({npcId}));
        }
    }
}

TEST_F(VillagerTest, AHiddenSummonedVillagerComesBackUnlessTheObjectHasGone) {
    const Ref<VtNPCAICtrl> mira = Summon();
    // The round in which she comes back must be first, because the second needs her and takes the
    // tea table away while she is hidden.
    for (const bool isObjectGone : {false, true}) {
        Play("wait 1");
        NPCs().SetSummonNPCActive(false, false);
        if (isObjectGone) Objects().RemoveFurniture(Placed(TeaTable), true);
        Play("wait 1");
        NPCs().SetSummonNPCActive(true, false);
        EXPECT_EQ(CountNPCs(), isObjectGone ? 0 : 1);
        EXPECT_EQ(mira && mira->WanderInfo->IsWanderMode(), !isObjectGone);
    }
}

TEST_F(VillagerTest, APoolOfTemplatesLendsClonesOrNamedInstances) {
    PrefabObjectPool pool;
    pool.defaultParent = Node::Create("Pool");
    pool.sourceTemplate = Template::Read("Stone", "");
    // With room for one clone, the second Pop() has to fail instead of making another. Pushing the
    // clone back hides it and makes it available by name, and a node that isn't from the pool is
    // refused.
    pool.poolSize = 1;
    pool.initClone();
    Node& clone = pool.Pop(glm::vec3(1, 2, 0));
    EXPECT_THROW(pool.Pop(), std::out_of_range);
    pool.Push("Stone", clone);
    EXPECT_FALSE(clone.IsActive());
    EXPECT_EQ(&pool.Pop(std::string("Stone")), &clone);
    EXPECT_THROW(pool.Push("Stone", Node::Create("Other")), std::invalid_argument);
}

TEST(VtNPCPathTest, TheCurvePassesThroughItsPoints) {
    // The loop ends on the point where it begins, which is how the generator can tell a closed
    // path.
    const std::vector<glm::vec2> line{{0, 0}, {4, 2}}, loop{{0, 0}, {2, 0}, {2, 2}, {0, 0}};
    const std::vector<glm::vec2> straight = VtNPCPath::PathControlPointGenerator(line);
    // A quarter of the way from (0, 0) to (4, 2) is (1, 0.5).
    EXPECT_EQ(VtNPCPath::Interp(straight, 0.25f), glm::vec2(1, 0.5f));
    EXPECT_EQ(VtNPCPath::Interp(straight, 1), line.back());
    const std::vector<glm::vec2> closed = VtNPCPath::PathControlPointGenerator(loop);
    // The generator adds a control point at either end. For a closed path these are the neighbours
    // across the seam: before the start comes (2, 2), and after the end comes (2, 0).
    EXPECT_EQ(closed.front(), loop[2]);
    EXPECT_EQ(closed.back(), loop[1]);
}
