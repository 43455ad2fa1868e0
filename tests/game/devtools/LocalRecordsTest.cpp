/*
 * Checks the records that the local server exchanges with the game, without sending a request. The
 * first test fills a player through its fixture, logs in, and converts the client's state back
 * into the server's records. The others work on records made on the spot: their default values,
 * the merging of changes to one stack, and the summary of a quest's rewards.
 */
#include "game/devtools/localserver/LocalPackets.h"
#include "game/devtools/localserver/VtNetEntity.h"
#include "game/player/PlayerTest.h"
#include "generated/data/DBC_QuestInfoTable.h"
#include "generated/enums/Ref_RewardType.h"
#include "generated/enums/Type_ItemPlaceSkinType.h"
#include "generated/net/dbhome.h"
#include "generated/net/localhome.h"
#include "generated/net/packets.h"

TEST_F(PlayerTest, ContextsTurnBackIntoTheServersRecords) {
    Hold(Wood, 119);  // two stacks
    OwnHat(4);
    const int64_t chair = Place(Chair);
    // The position is changed before the login, so that the client receives it with the rest of
    // the home.
    home.velmoraFieldObjects.back().posX = 6;
    LogIn();

    Box<UserInfo> player;
    for (int i = 0; i < 2; ++i) VtNetEntity::FromCD(player, *me);  // the second call must add nothing
    EXPECT_EQ(player->profile->nickname, "Mori");
    EXPECT_EQ(player->gameData->gold, 500);
    // The two stacks come back as a single entry with their sum.
    EXPECT_EQ(player->stackItemInventory[Wood].count, 119);
    EXPECT_EQ(player->dressroomItems[1].skinColorIdA, 4);

    Box<UserFieldData> fields;
    VtNetEntity::FromCD(fields, *me);
    EXPECT_EQ(fields->zones.at(0).wallSkinItemId, Wallpaper);
    EXPECT_EQ(fields->zones.at(0).floorSkinItemId, 0);
    const auto object = std::ranges::find(fields->velmoraFieldObjects, chair, &UserFieldObject::id);
    ASSERT_NE(object, fields->velmoraFieldObjects.end());
    EXPECT_EQ(object->posX, 6);
    EXPECT_TRUE(object->gachaRareItemIdList.IsNone());
}

TEST(LocalRecords, StartWithTheirDeclaredValues) {
    const RES_FIELD_EDIT reply;
    EXPECT_FALSE(reply.FieldModifiedInfo->RemoveFieldObjectList.IsNone());
    EXPECT_TRUE(reply.Profile.IsNone());
    const VtDBZone zone;
    EXPECT_EQ(zone._version, 1);
    EXPECT_EQ(zone.Skin_Wall->placeSkinType, Type_ItemPlaceSkinType::CEILINGSKIN);
}

TEST(LocalRecords, ChangesOfOneStackBecomeOne) {
    VtPacketInventoryModifiedInfo changes;
    // The merged entry keeps the first old count and the last new one: 3 to 5 and 5 to 2 become 3
    // to 2.
    AddUpdateStackList(changes, 1001, 3, 5);
    AddUpdateStackList(changes, 1001, 5, 2);
    EXPECT_EQ(JsonMapper::ToJson(changes.UpdateStackList), R"({"1001":{"PrevStack":3,"NewStack":2}})");
}

TEST(LocalRecords, AQuestsRewardsAreSummarised) {
    DBC_QuestInfoTable quest;
    quest.RewType1 = quest.RewType3 = Ref_RewardType::EXP;
    quest.RewStatusValue1 = 10;
    quest.RewStatusValue3 = 30;
    quest.RewType2 = Ref_RewardType::ITEM;
    quest.IsGenderCheck2 = true;
    quest.RewItemId2 = 5;
    quest.RewItemId2_Male = 6;
    quest.RewItemCnt2 = 2;
    // The two amounts of experience, 10 and 30, give 30 and not 40, so they aren't added up.
    EXPECT_EQ(SummariseRewards(quest, true).Exp, 30);
    // With the gender check on, the flag chooses between item 5 and the male variant, item 6.
    EXPECT_EQ(SummariseRewards(quest, true).ItemList[5], 2);
    EXPECT_EQ(SummariseRewards(quest, false).ItemList[6], 2);
}
