// Tests the game as it runs without any server. To start it this way, use ./run --account local.
#include "core/files/VtGlobalLocalDBMgr.h"
#include "core/files/VtUtilPath.h"
#include "core/state/VtGameStatus.h"
#include "core/tasks/VtTask.h"
#include "data/rules/KnownItems.h"
#include "engine/device/Files.h"
#include "game/characters/VtNPCManager.h"
#include "game/devtools/localdb/LocalAchievements.h"
#include "game/devtools/localdb/LocalGoodFeeling.h"
#include "game/devtools/localdb/LocalHome.h"
#include "game/devtools/localdb/LocalMails.h"
#include "game/devtools/localdb/LocalPlayer.h"
#include "game/devtools/localdb/LocalQuests.h"
#include "game/devtools/localserver/LocalUsers.h"
#include "game/farm/CDFarm.h"
#include "game/field/change/VtRequestField.h"
#include "game/field/model/CDField.h"
#include "game/field/model/CDFieldObject.h"
#include "game/GameTest.h"
#include "game/mail/CDPostBox.h"
#include "game/player/CDGFInfo.h"
#include "game/player/CDHome.h"
#include "game/player/CDProfile.h"
#include "game/player/CDUser.h"
#include "game/quest/achievements/VtRequestAchievement.h"
#include "game/quest/book/VtRequestQuest.h"
#include "game/social/friends/VtRequestRelation.h"
#include "game/social/visit/VtRequestVisit.h"
#include "game/startup/screens/CDAccountCreate.h"
#include "game/startup/VtRequestAccount.h"
#include "generated/data/DBC_AchieveInfoTable.h"
#include "generated/data/DBC_FieldList.h"
#include "generated/data/DBC_ShopGoods.h"
#include "generated/enums/eVtGameStatus.h"
#include "generated/enums/Ref_MailBox.h"
#include "generated/net/dbhome.h"
#include "generated/net/dbitems.h"
#include "generated/net/dbplayer.h"
#include "generated/net/dbprogress.h"
#include "generated/net/localaccount.h"
#include "generated/net/localprogress.h"
#include "generated/net/mailbox.h"
#include "generated/net/packets.h"
#include "generated/net/session.h"
#include "net/VtNetwork.h"
#include "ui/common/VtUIGlobalCommon.h"

// Each test drives the game through script lines as a player would, then reads the outcome from
// the client's own user or from the stored record. Several tests change the stored record or file
// between two starts, because a running client only shows such a change after it has loaded the
// data again.
class LocalHomeTest : public GameTest {
protected:
    // The scripts spell these ids out as numbers, such as item:4102 for the lamp, so a change here
    // must be made there too.
    static constexpr int32_t lamp = 4102, plot = 2100, carrot = 811;

    // Set here, so that it holds before a test first starts the game. The tests of the login set
    // it back to false before they start the game that shows the login.
    LocalHomeTest() { game.isLocal = true; }
    static const CDUser& Me() { return *CDUser::Mine(); }
    // Adds 1 for each plot in the current field whose crop is the carrot. CurrentFarm() is tested
    // before its id is read, so an object without a crop adds 0, and a harvested plot no longer
    // counts.
    static int CountCarrots() {
        int count = 0;
        for (const auto& object : Me().Home->CurrentField()->FieldObjectList())
            count += object->Item_ID() == plot && object->CurrentFarm() && object->CurrentFarm()->Farm_ID() == carrot;
        return count;
    }
    // Opens the login window with F8 and logs in locally. The id goes between the quotation marks
    // of the script as it is, without escaping, so it must not contain a quotation mark itself.
    void LogInById(const std::string& userId) {
        Play(R"(key F8
                wait 1
                tap LoginWindow/Field
                type ")" +
             userId + R"("
                tap LoginWindow/Local)");
    }
    // Sows one carrot, ends the game and returns the file that it has stored.
    std::string SowAndStore() {
        Play(R"(scroll tile:16,18
                tap tile:16,18
                drag Farming_Bottom_List/Card[1] tile:16,18
                wait 2)");
        // The file is read only after the game has ended. The callers write a changed version
        // back, which a game still running could overwrite.
        game.Close();
        std::string file;
        EXPECT_EQ(Files::Read(Database(), file), FileResult::Done);
        return file;
    }
    static std::string Database() { return VtUtil::pathForDocumentsFile("LocalUserData.xml"); }
};

TEST_F(LocalHomeTest, KeepsWhatThePlayerDoes) {
    Play(R"(scroll tile:16,18
            tap tile:16,18
            drag Farming_Bottom_List/Card[1] tile:16,18 tile:17,18
            wait 2
            back
            tap Room_Hud_Menu/Decorate
            tap item:4102
            tap Room_Menu_Focus_Edit/Keep
            tap Room_Hud_BottomEdit/Save
            restart)");
    // These three checks come after the restart, so they see what was loaded from the file and not
    // what the client still had in memory.
    EXPECT_EQ(CountCarrots(), 2);
    // A carrot costs 5 gold: 1000 less two sowings leaves 990. The tests that sow one carrot
    // expect 995.
    EXPECT_EQ(Me().Profile->Gold(), 990);
    EXPECT_EQ(Me().GetItemCurrentCount(lamp, true), 1);
    // Skipping 60 seconds makes both crops ripe without waiting for them. Each plot yields at
    // least 2 carrots, hence at least 4 below.
    Play(R"(skip 60
            wait 1
            tap tile:16,18
            drag Farming_GatherTool/Tool tile:16,18 tile:17,18
            wait 3)");
    EXPECT_EQ(CountCarrots(), 0);
    EXPECT_GE(Me().GetItemCurrentCount(1001, true), 4);
    // A single request that reached the server instead of the local rules would show up in this
    // list.
    EXPECT_THAT(Server().asked, testing::IsEmpty());
}

TEST_F(LocalHomeTest, ReadsWhatADamagedFileStillHolds) {
    Start();
    // The order matters: the name is read first, because SowAndStore() then ends the game.
    const std::string name = Me().Profile->NickName(), file = SowAndStore();
    const size_t inventory = file.find("Inventory");
    ASSERT_NE(inventory, file.npos);
    // The text now breaks off 200 characters after the start of "Inventory". What stands before
    // that point, such as the name, the gold and the field in the checks below, must survive the
    // damage.
    Files::Write(Database(), file.substr(0, inventory + 200));
    AllowError("LocalUserData.xml");
    Start();
    EXPECT_EQ(Me().Profile->NickName(), name);
    EXPECT_EQ(Me().Profile->Gold(), 995);
    EXPECT_EQ(CountCarrots(), 1);
    game.Close();
    // The damaged file must not be lost when the game stores its data again, so a copy with this
    // ending has to be there once the game has closed.
    EXPECT_TRUE(Files::Exists(Database() + ".unreadable"));
}

TEST_F(LocalHomeTest, ClearingAnEmptyPlateBringsHearts) {
    constexpr int32_t bread = 4401;
    Play(R"(tap Room_Hud_Menu/Decorate
            tap Room_Hud_BottomEdit/Tabs/Food
            tap Room_Hud_BottomEdit/List/EditSlot
            tap invenroty_popup_info/Use
            tap Room_Menu_Focus_Edit/Confirm
            tap Room_Menu_Focus_Edit/Cancel
            tap Room_Hud_BottomEdit/Save
            until Room_Hud_Menu)");
    // The guests' meals are entered in the stored record, which the running client doesn't look
    // at. The restart below makes the client load them.
    VtDBUser record = VtNetFunction::GetUserInfo(VtNetwork::m_userID, true).value();
    for (auto& [fieldKey, field] : record.Home->FieldDic)
        for (auto& [key, object] : field.FieldObjectDic) {
            if (object.Item_ID != bread) continue;
            // std::exchange sets the remaining portions to 0 and returns the old number, so the
            // list gets one eater for each portion: 3 left become 0 left and 3 eaters.
            object.EaterList.resize(size_t(std::exchange(object.RemainCount, 0)));  // guests have eaten all the bread
        }
    VtNetFunction::SaveUserInfo(record, true);
    const int32_t hearts = Me().Profile->Heart();
    Play("restart\n tap Room_Hud_Menu/Decorate\n tap item:4401\n wait 1");
    // The button must be disabled, since putting the empty plate into the inventory would bypass
    // the cleaning that pays out the hearts.
    EXPECT_FALSE(script.Play("tap Room_Menu_Focus_Edit/Keep", "disabled"));
    Play(R"(tap Room_Menu_Focus_Edit/Cancel
            tap Room_Hud_BottomEdit/Save
            until Room_Hud_Menu
            tap item:4401
            tap Food_Empty_List/Clean
            until Room_Hud_Menu
            expect !item:4401)");
    // The 3 guests bring 1 heart each and the emptied plate brings 4 more, so the total rises by
    // 7.
    EXPECT_EQ(Me().Profile->Heart(), hearts + 3 + 4) << "one of each guest, and the bonus";
}

TEST_F(LocalHomeTest, KeepsTheTitleTheAffectionAndWhetherMailsAreNew) {
    constexpr int32_t smellOfBread = 1010, Otto = 4, friendship = 30;
    Start();
    // Any achievement will do for the title, so the test takes the first row instead of relying on
    // a certain id.
    const int32_t title = DBC_AchieveInfoTable::GetAll()[0]->AchieveId;
    VtDBUser record = VtNetFunction::GetUserInfo(VtNetwork::m_userID, true).value();
    VtDBQuestInfo& quest = *LocalDB::QuestAdd(record, smellOfBread);
    // The loop runs over a temporary copy of the quest, because completing a step changes the
    // quest itself. The copy lives until the loop ends, as the loop is bound to its member.
    for (const auto& [stepId, step] : VtDBQuestInfo(quest).StepInfoDict) LocalDB::StepComplete(quest, stepId);
    LocalDB::StepComplete(*LocalDB::AchievementAdd(record, title));
    LocalDB::AchievementComplete(*record.Achievement, title);
    // AddPost returns a reference to the new mail in the record, so its value can still be filled
    // in before the record is saved.
    LocalDB::AddPost(*record.PostBox, Ref_MailBox::Mailbox_Inven_Fail, VtDBItem(), 1).Post_Value = 1001;
    VtNetFunction::SaveUserInfo(record, true);
    // Adding 0 leaves the affection as it is and returns its present value, the basis for the two
    // checks below.
    const int32_t affection = LocalDB::AddGFExp(*record.GFInfo, Otto, 0);

    Play("restart");
    EXPECT_TRUE(Me().PostBox->IsNewPost());
    VtTask::Request(VtRequest::Req_UseAchieveTitle(title));
    VtTask::Request(VtRequest::_CompleteFinishQuestReq(smellOfBread));
    Settle();
    EXPECT_EQ(Me().GFInfo->GetGFExp(Otto), affection + friendship);
    // Opening the mailbox marks the mail as seen. After the restart, the checks show that this
    // mark, the title and the affection were all stored, and that the 30 points weren't added a
    // second time.
    Play("open Postbox_main\nrestart");
    EXPECT_EQ(Me().GFInfo->GetGFExp(Otto), affection + friendship);
    EXPECT_EQ(Me().Profile->TitleID, title);
    EXPECT_FALSE(Me().PostBox->IsNewPost());
}

// The reply to a purchase has the home's decoration points. In a room, the HUD must not show them.
TEST_F(LocalHomeTest, APurchaseInARoomLeavesTheRoomsPointsOnTheHud) {
    constexpr int32_t roomField = 11;
    Start();
    VtDBUser record = VtNetFunction::GetUserInfo(VtNetwork::m_userID, true).value();
    const int32_t room = LocalDB::CreateRoomField(record, roomField)->Field_UniqueKey;
    VtNetFunction::SaveUserInfo(record, true);
    // The home must have points other than 0. Otherwise the 0 expected in the empty room could not
    // be told from the home's value.
    Play("restart\nexpect !Room_Hud_Top/Deco 0");
    VtTask::Request(VtRequest::_Room_Visit(room));
    Play(R"(until SubRoom_Edit_Menu/Leave
            wait 1
            expect Room_Hud_Top/Deco 0
            tap Room_Hud_Menu/Shop
            tap Shop_Main/Potions
            tap Shop_Main/Potion
            tap invenroty_popup_info/Buy
            tap Cash_Pay_Ask/Ok
            tap Shop_Main/Close
            expect Room_Hud_Top/Deco 0)");
}

// An older version of the game may have stored the player's file, with other types for some members.
TEST_F(LocalHomeTest, AMemberOfAnotherTypeSpoilsNothingElse) {
    std::string file = SowAndStore();
    for (const std::string_view member : {R"("Rank":)", R"("LastGame":)", R"("UserLevel":)"}) {
        const size_t at = file.find(member);
        ASSERT_NE(at, file.npos);
        // The old value moves to an unknown member and the known one gets a list: "Rank":5 becomes
        // "Rank":[],"Unknown":5. The text stays valid JSON, so only the type is wrong.
        file.insert(at + member.size(), R"([],"Unknown":)");
    }
    Files::Write(Database(), file);
    AllowError("LocalUserData.xml");
    Start();
    EXPECT_EQ(Me().Profile->Gold(), 995);
    EXPECT_EQ(CountCarrots(), 1);
}

// A developer can log in as any player whose data is stored on the device, by entering the player's id.
TEST_F(LocalHomeTest, APlayerCanLogInById) {
    Start();
    // The id has to be copied while this player is logged in, as the login further down needs it
    // after the game has closed.
    const std::string userId = VtNetwork::m_userID;
    game.Close();
    // The first run has left the player's data on the device. From here on the game starts without
    // the local account, so it stops at the login and the id can be entered.
    game.isLocal = false;
    LogIn(Account::None);
    Start();
    LogInById(userId);
    Until([] { return VtGameStatus::Get() == eVtGameStatus::Playing; });
    EXPECT_EQ(Me().Profile->UserID(), userId);
    EXPECT_FALSE(Me().Home->CurrentField()->FieldObjectList().empty());
}

TEST_F(LocalHomeTest, AnUnknownIdMakesANewPlayer) {
    game.isLocal = false;
    LogIn(Account::Known);  // installs the content, so that the game needn't download it
    LogIn(Account::None);
    Start();
    LogInById("Bo");
    // Nothing is stored under this id, so the login leads to the prologue and the creation of a
    // player instead of straight into the game.
    Until([] { return VtGameStatus::Get() == eVtGameStatus::Prologue; });
    // The request takes the looks from the screen; only the name and the star tree are replaced,
    // which the last two checks look for.
    CreateUserReq looks = CDAccountCreate::Get()->MakeRequest();
    looks.nickname = "Bobo";
    looks.starTree = 3001;
    VtRequest::Do_CreateUser(looks);
    Play(R"(until Prologue/Skip
            tap Prologue/Skip
            tap Opening_Skip_Confirm/Ok)");
    Until([] { return VtGameStatus::Get() == eVtGameStatus::Playing; });
    EXPECT_EQ(Me().Profile->NickName(), "Bobo");
    EXPECT_EQ(Me().GetItemCurrentCount(3001), 1);
}

TEST_F(LocalHomeTest, AVillagerBringsTheFirstStory) {
    constexpr int32_t mira = 3;
    Play("wait 3");
    EXPECT_TRUE(VtNPCManager::Get()->CheckNPCSpawned(mira));
    EXPECT_TRUE(Me().GFInfo->CheckHaveNPC(mira));
}

TEST_F(LocalHomeTest, AFollowOrABlockTakesEffectDuringTheVisit) {
    Start();
    // Bo is registered while the game runs. Without a stored record there would be no home to
    // visit.
    VtNetFunction::RegisterUserInfo("Bo", LocalDB::MakeUser("Bo", VtNetConstants::StarTree_Red));
    VtRequest::UserVisit("Bo");
    // The first visit shows a tutorial that has to be tapped away before the button can be
    // reached. The button must then vanish without leaving the home.
    Play(R"(until Friend_home_main_Tutorial
            tap Friend_home_main_Tutorial/Shade
            until Friend_home_main/Follow
            tap Friend_home_main/Follow
            until !Friend_home_main/Follow)");
    // Blocking the owner has to end the visit at once: a message appears, and confirming it leads
    // back to the player's own home.
    VtTask::Request(VtRequest::_Edit_Friend("Bo", REQ_PROFILE_EDIT_FRIEND_eEditState::AddBlock, "Bo"));
    Play(R"(until Block_User_Visit_Failed
            tap Block_User_Visit_Failed/Ok
            until Room_Hud_Menu)");
}

TEST_F(LocalHomeTest, ANewFriendStaysInTheListWhenItIsSorted) {
    Start();
    VtNetFunction::RegisterUserInfo("Bo", LocalDB::MakeUser("Bo", VtNetConstants::StarTree_Red));
    Play(R"(open Friends_main
            until Friends_main_Tutorial
            tap Friends_main_Tutorial/Shade
            until Friends_main/Empty)");
    // The friend is added while the empty list is open, so the slot must appear without opening
    // the window again, and sorting must not drop it.
    VtTask::Request(VtRequest::_Edit_Friend("Bo", REQ_PROFILE_EDIT_FRIEND_eEditState::AddFriend, "Bo"));
    Play(R"(until Friends_main/FriendSlot Bo
            tap Friends_main/HeartsFirst
            expect Friends_main/FriendSlot Bo)");
}

TEST_F(LocalHomeTest, RequestsWithoutARuleFailAtOnce) {
    Start();
    std::string logged;
    // Collects the log as long as it exists. It writes to logged by reference, so logged has to be
    // declared before it.
    const LogReceiver log([&](const LogLine& line) { logged += line.text; });
    const VtRequestHandle request = VtNetwork::Request(
        Req_Login(), VtCommandEvent<Res_Login>([](Ref_CmdResult, Res_Login&) { return eCommonResponse::PassThrough; }));
    // The request must have failed after this short time. Waiting for a timeout instead would
    // leave it unfinished here.
    game.Wait(0.2);
    EXPECT_EQ(request.GetResult(), Ref_CmdResult::UNDEFINED_REQUEST);
    EXPECT_THAT(logged, testing::HasSubstr("no rule for Req_Login"));
}

TEST_F(LocalHomeTest, TheCheatsLeadToTheOtherFieldAndBack) {
    constexpr int32_t Cottage = 1, Villa = 300, VillaGoods = 5000;
    Play("key F6\ntap popup_CheatConsole/Level\nwait 5\nif Achievement_obtain back");
    VtTask::Request(
        VtRequest::_MainField_Buy(DBC_ShopGoods::GetData(VillaGoods, true), DBC_FieldList::GetData(Villa, true)));
    Settle();
    // Each tap switches to the field the player isn't in. The first one leads to the villa, so
    // buying it has not moved the player. The third leads there again, so that the restart has to
    // restore a field other than the first.
    for (const int32_t fieldId : {Villa, Cottage, Villa}) {
        Play("if !popup_CheatConsole key F6\ntap popup_CheatConsole/OtherField\nwait 5");
        EXPECT_EQ(Me().Home->CurrentFieldID(), fieldId);
    }
    Play("restart");
    EXPECT_EQ(Me().Home->CurrentFieldID(), Villa);
}
