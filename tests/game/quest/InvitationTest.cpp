// Villagers who are invited to the player's dishes.
#include "core/tasks/VtTask.h"
#include "game/AnswerLocally.h"
#include "game/characters/VtNPCManager.h"
#include "game/field/model/CDFieldObject.h"
#include "game/items/BagTest.h"
#include "game/player/CDGFInfo.h"
#include "game/player/CDHome.h"
#include "game/quest/board/CDInviteNPC.h"
#include "game/quest/book/VtRequestQuest.h"
#include "game/quest/guide/VtRequestGuideBook.h"
#include "game/social/food/VtRequestFood.h"
#include "game/social/profile/CDProfileImageSlot.h"
#include "generated/net/field.h"
#include "generated/net/localhome.h"
#include "generated/net/packets.h"
#include "standin/game/goals/Goals.h"
#include "standin/game/player/PlayerState.h"

namespace {

// Puts a full dish and two villagers' affection into the server's player before the game starts,
// and then lets villagers come to eat. Each test sends its invitations as the game does, and
// compares what the game shows, such as the guest, the plate and the waiting time, with what the
// server has stored. The shared dish is the game's own object, so it shows whether a reply has
// reached the field. An invitation starts a waiting time, which the later steps of a test build
// on.
class InvitationTest : public BagTest {
protected:
    static constexpr int32_t Mira = 3, Otto = 4, Robin = 8, CarrotSeeds = 1071;
    static constexpr int32_t FirstApples = 1001;  // completing this quest opens Otto's first quest
    static constexpr int64_t DishKey = 990'001;

    void SetUp() override {
        LogIn(Account::Rich);
        // This must come before Start, because the game takes over the field and the affections
        // when it logs in. The dish can therefore be looked up only afterwards.
        ChangePlayer([](RequestContext& context) {
            UserFieldObject& dish = context.player.fields->velmoraFieldObjects.emplace_back();
            dish.zoneSeq = 1;
            dish.id = DishKey;
            dish.itemId = Bread;
            dish.posX = dish.posY = 21;
            // The plate starts full, so a guest's meal shows as exactly one less than EatableCnt.
            dish.remainedCount = Item(Bread)->EatableCnt;
            context.player.info->npcGoodFeelExps.clear();
            context.player.info->npcGoodFeelExps[Mira] = {.npcId = Mira, .gfExp = 5'000, .haveGotten = true};
            context.player.info->npcGoodFeelExps[Robin] = {.npcId = Robin, .gfExp = 0, .haveGotten = true};
        });
        Start();
        dish = Me().Home->GetFieldObjectByFieldObjectUniqueKey(DishKey);
        ASSERT_TRUE(dish);
    }
    static std::vector<int32_t> ListGuests() {
        std::vector<int32_t> guests;
        for (const auto& guest : CDInviteNPC::Get()->GetInviteNpcList()) guests.push_back(guest->NpcId());
        return guests;
    }
    // Returns only after Settle, so that the callers can check the effects of the reply at once.
    void Invite(int32_t npcId) {
        VtTask::Request(VtRequest::_InviteNpcFood(npcId, dish));
        Settle();
    }

    // The progress of the achievement for inviting villagers.
    int64_t CountInvited() {
        constexpr int32_t oneMoreSpoon = 21;
        int64_t count = 0;
        // The progress is read from the server's record, not from the game, so it shows what the
        // request itself has counted.
        ChangePlayer([&](RequestContext& context) {
            count = context.player.achievements->processingUserAchievementMap[oneMoreSpoon].progressValue;
        });
        return count;
    }

    std::shared_ptr<CDFieldObject> dish;
};

}  // namespace

TEST_F(InvitationTest, TheGuestEatsAndThePlayerWaitsForTheNext) {
    EXPECT_THAT(ListGuests(), testing::ElementsAre(Mira)) << "Robin doesn't like the player enough";

    const int32_t seeds = Me().Inventory->GetMyItemCount(CarrotSeeds);
    const int64_t invited = CountInvited();
    Invite(Mira);
    EXPECT_EQ(CountInvited(), invited + 1);
    EXPECT_TRUE(VtNPCManager::Get()->CheckNPCSpawned(Mira));
    EXPECT_EQ(dish->RemainCount, Item(Bread)->EatableCnt - 1);
    EXPECT_EQ(Me().Inventory->GetMyItemCount(CarrotSeeds), seeds + 2);
    Play("wait 8");
    EXPECT_FALSE(VtNPCManager::Get()->CheckNPCSpawned(Mira));

    CDInviteNPC& invitation = *CDInviteNPC::Get();
    EXPECT_TRUE(invitation.isRemainCoolTime());
    EXPECT_EQ(invitation.GetResetCoolTimePrice(), 4);
    // Free and paid cash are added up, so the check holds whichever of the two the price is taken
    // from.
    const int64_t cash = ServerWallet().cashFree + ServerWallet().cashPay;
    for (int order = 1; order <= 2; ++order) {  // the second request costs nothing, because no waiting time is left
        VtTask::Request(VtRequest::_BuyInviteNpcFoodCoolTime());
        Settle();
        EXPECT_FALSE(invitation.isRemainCoolTime());
        EXPECT_EQ(ServerWallet().cashFree + ServerWallet().cashPay, cash - 4);
        EXPECT_FALSE(ScriptedGame::GetTopBox());
    }

    // Meanwhile somebody has eaten the rest of the dish.
    ChangePlayer([](RequestContext& context) {
        for (UserFieldObject& object : context.player.fields->velmoraFieldObjects)
            if (object.id == DishKey) object.remainedCount = 0;
    });
    // Only the server knows that the plate is empty; the game still believes that there is food
    // left, and so it sends the invitation. The refusal must also correct the game's own count,
    // which is checked at the end.
    Invite(Mira);
    Play("tap InviteNpcFood_Invite_Failed/One");
    EXPECT_EQ(dish->RemainCount, 0);
}

TEST_F(InvitationTest, TheQuestionAboutADishClosesWhenTheDishIsEatenUp) {
    // This first meal starts the waiting time. Without it, there would be nothing to pay for and
    // the question would not appear.
    Invite(Mira);
    Play(R"(wait 8
            tap item:4401
            tap invenroty_popup_info/Now
            expect InviteNpcFood_Pass_Confirm
            skip 8000
            until !invenroty_popup_info
            wait 1
            expect !InviteNpcFood_Pass_Confirm)");
    // Waiting time is still left after the skip, so the question was closed by the empty plate and
    // not by the end of the wait.
    EXPECT_TRUE(CDInviteNPC::Get()->isRemainCoolTime());
}

TEST_F(InvitationTest, AVillagerIsMetWhenTheirFirstStoryComes) {
    // Affection alone is not enough: Otto has some now, but he stays off the list until the quest
    // that opens his story is finished.
    Me().GFInfo->SetGFExp(Otto, 100);
    EXPECT_THAT(ListGuests(), testing::ElementsAre(Mira));
    ChangePlayer([](RequestContext& context) {
        // The number of a step is the quest's number times 100 plus its position, here 1001 * 100
        // + 1 = 100101.
        CompleteStep(context, context.player.info->quests[FirstApples], FirstApples * 100 + 1);
    });
    VtTask::Request(VtRequest::_CompleteFinishQuestReq(FirstApples));
    Settle();
    // This is checked before the affections are requested, so the game must have added Otto by
    // itself when the quest was finished.
    EXPECT_THAT(ListGuests(), testing::ElementsAre(Mira, Otto));
    VtTask::Request(VtRequest::_GetNPCGFinfo());
    Settle();
    EXPECT_TRUE(Me().GFInfo->CheckHaveNPC(Otto)) << "the server agrees";
}

TEST_F(InvitationTest, InTheDeveloperModeTheReplyHoldsTheGifts) {
    const int32_t affection = Me().GFInfo->GetGFExp(Mira), seeds = Me().Inventory->GetMyItemCount(CarrotSeeds);
    VtNetwork::Kind = eVtNetworkKind::Client;
    // The callback uses the local variables by reference, so the answers must be stopped before
    // this test ends. Invite waits for the reply, so stopping right after it is early enough.
    AnswerLocally<REQ_INVITENPCFOOD>([&](RES_INVITENPCFOOD& res) {
        res.m_gfExp = 5;
        res.m_remainCount = Item(Bread)->EatableCnt - 1;
        res.m_releaseTime = (VtTimeSystem::UtcNow() + std::chrono::hours(1)).ToUnixMilliseconds();
        // Three seeds here, where the server gives two, so the gift can only come from this reply.
        res.m_modifiedInfo.Make().UpdateStackList[CarrotSeeds] = {.PrevStack = seeds, .NewStack = seeds + 3};
    });
    Invite(Mira);
    StopAnsweringLocally();
    EXPECT_TRUE(VtNPCManager::Get()->CheckNPCSpawned(Mira));
    EXPECT_EQ(Me().GFInfo->GetGFExp(Mira), affection + 5);
    EXPECT_EQ(Me().Inventory->GetMyItemCount(CarrotSeeds), seeds + 3);
    EXPECT_EQ(dish->RemainCount, Item(Bread)->EatableCnt - 1);
    ASSERT_EQ(dish->EatingUserSlotList.size(), 1u) << "only a plate whose eaters are known can be put away";
    // The villager's player id is made from the number, padded to three digits: 3 becomes npc.003.
    EXPECT_EQ(dish->EatingUserSlotList[0]->PlayerID(), "npc.003");
    EXPECT_TRUE(CDInviteNPC::Get()->isRemainCoolTime());
}
