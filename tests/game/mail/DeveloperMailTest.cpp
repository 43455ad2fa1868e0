// Tests the mailbox of the developer mode, and the balloon over the mailbox at home.
#include "core/settings/Constants.h"
#include "game/field/balloons/VtUIPanelFieldBalloon.h"
#include "game/InstallHooks.h"
#include "game/items/CDInventoryItem.h"
#include "generated/enums/eVtUIMode.h"
#include "generated/net/dbitems.h"
#include "generated/net/dbplayer.h"
#include "generated/net/mailbox.h"
#include "MailScreen.h"

namespace {

// Plays the server for the mailbox window. Requests arrive at `Answer` through a hook, which reads
// and changes `stored` and records what it removes. A test can thus compare the order of requests
// and message boxes in `Told()` with the rows that the window shows afterwards.
struct DeveloperMailTest : MailScreen {
    void SetUp() override {
        MailScreen::SetUp();
        VtNetwork::Kind = eVtNetworkKind::Client;
        // The test itself answers the client's requests, from `stored`.
        Hooks::developerRequest = [this](std::shared_ptr<Req_Base> req, std::shared_ptr<VtCommandFunction> func,
                                         double) { return Answer(req, func); };
    }
    void TearDown() override {
        // The hook from SetUp captures this fixture, so it must not stay installed once the
        // fixture is destroyed.
        InstallHooks();
        Constants::IsStartTutorial = false;
        MailScreen::TearDown();
    }
    Routine Answer(std::shared_ptr<Req_Base> req, std::shared_ptr<VtCommandFunction> func) {
        // Waits a frame so that the reply arrives after the call that sent the request has
        // returned. Both pointers are taken by value, which keeps them alive across this wait.
        co_await NextFrame();
        const auto reply = [&](auto res) {
            res.retCode = int32_t(Ref_CmdResult::SUCCESS);
            res.utcNow = VtTimeSystem::UtcNow();
            func->Execute(JsonMapper::ToJson(res));
        };
        const auto remove = [&](const List<int64_t>& keys) {
            // The keys are recorded in the order of the request, which lets the tests check the
            // order in which the window picks mails. Removing them from `stored` keeps them out of
            // the next list that is loaded.
            for (int64_t key : keys) Tell(key), stored.PostDict.Remove(key);
        };
        if (dynamic_cast<REQ_POSTBOX_INFO*>(req.get())) {
            RES_POSTBOX_INFO res;
            res.PostDict = stored.PostDict;
            reply(res);
        } else if (auto* received = dynamic_cast<REQ_POSTBOX_RECEIVE*>(req.get())) {
            Tell("receive");
            remove(received->ReceivePostList);
            RES_POSTBOX_RECEIVE res;
            res.ReceivePostList = received->ReceivePostList;
            // The profile reports a balance of 300 whatever the mails contain. The event "gold300
            // " therefore also appears in a test without a gold mail.
            res.Profile.Make().Gold = 300;
            reply(res);
        } else if (auto* deleted = dynamic_cast<REQ_POSTBOX_DELETE*>(req.get())) {
            Tell("delete");
            remove(deleted->DeletePostList);
            RES_POSTBOX_DELETE res;
            res.DeletePostList = deleted->DeletePostList;
            reply(res);
        }
    }
    // Adds a mail to `stored`. It was sent `secondsAgo` seconds ago.
    VtDBPost& Store(int64_t key, int32_t itemId, int32_t count, int secondsAgo) {
        VtDBPost mail;
        mail.MailBoxType = Ref_MailBox::Mailbox_DailyReward;
        mail.Post_ValueKind = Ref_RewardType::ITEM;
        mail.Post_Value = itemId;
        mail.Post_SubValue = count;
        mail.CreateDate = (VtTimeSystem::Now() - std::chrono::seconds(secondsAgo)).Format("yyyyMMddHHmmss");
        // Item 20, the hat, is the unique item in the tables of MailScreen, so its data goes into
        // the unique item instead of the stack.
        if (itemId == 20)
            mail.m_UniqItem.Make().Item_ID = itemId;
        else
            mail.m_Stackitem.Make().Item_ID = itemId;
        // Returns the stored entry rather than the local copy, so that a caller can still change
        // its kind or its item before the window loads it.
        return stored.PostDict.Set(key, mail);
    }
    std::vector<int64_t> Shown() {
        std::vector<int64_t> keys;
        for (const auto& mail : Window().PostList) keys.push_back(mail->Post_UniqueKey);
        return keys;
    }

    VtDBPostBox stored;
};

}  // namespace

TEST_F(DeveloperMailTest, ListsTheNewestAndRemovesTheRest) {
    // The integer division pairs the ages: mail 1 is 1000 seconds old, 2 and 3 are 1002, 100 and
    // 101 are 1100, and 102 is 1102.
    for (int i = 1; i <= 102; ++i) Store(i, 10, 1, 1000 + i / 2 * 2);  // 2 and 3 have the same age, and so on
    Store(200, 10, 1, 70).MailBoxType = Ref_MailBox::Mailbox_Request;  // sent 70 seconds ago, and expires after 60
    Store(201, 10, 1, 50).MailBoxType = Ref_MailBox::Mailbox_Request;
    VtUIMode::Begin(eVtUIMode::Post_main);
    Run(40);
    // Mail 200 goes because it has expired. That leaves 201 and 1 to 102, which is 103 mails. The
    // list keeps 100, so the three oldest go too. Mails 99 and 98 share an age, as do 100 and 101,
    // and equal ages stay in the order of their keys.
    EXPECT_THAT(Told(), testing::HasSubstr("delete 200 100 101 102 "));
    const std::vector<int64_t> shown = Shown();
    ASSERT_EQ(shown.size(), 100u);
    EXPECT_EQ(shown[0], 201);
    EXPECT_EQ(shown[1], 1);
    EXPECT_EQ(shown[2], 2);
    EXPECT_EQ(shown[3], 3);

    // When a mail in the list expires, the list is loaded again.
    Clock::Manual::MoveUtc(11 * Clock::TicksPerSecond);
    Run(10);
    // Mail 201 was 50 seconds old and is now past its 60 seconds. The other kinds of mail in this
    // list don't expire.
    EXPECT_EQ(Told(), "delete 201 ");
    EXPECT_EQ(Shown().size(), 99u);
}

TEST_F(DeveloperMailTest, TakesWhatFits) {
    Store(1, 10, 25, 10);
    Store(2, 20, 1, 9);
    Store(3, 11, 5, 8);
    Store(4, 0, 300, 7).Post_ValueKind = Ref_RewardType::GOLD;
    CDPostBox::Mine()->SetNewPostState(true);
    VtUIMode::Begin(eVtUIMode::Post_main);
    Run(30);
    EXPECT_FALSE(CDPostBox::Mine()->IsNewPost());
    Told();
    // Whether the 25 potions of mail 1 fit into the bag. The bag has 10 slots for up to 10 potions each. `used` slots
    // are taken. If `open` isn't 0, one of the taken slots contains `open` potions and has room for more.
    const auto fits = [&](int used, int32_t open) {
        me->Inventory->Clear();
        me->Inventory->AddStackItem(10, open);
        FillBag(open ? used - 1 : used);
        return Window().IsEnableReceivePost(*CDPostBox::Mine()->PostDict[1], false);
    };
    // Three free slots hold 30 potions, but the two of the next case hold only 20.
    EXPECT_TRUE(fits(7, 0));
    EXPECT_FALSE(fits(8, 0));
    // The open stack counts as one of the 8 used slots. With 5 potions in it there is room for 5 +
    // 20 = 25, with 6 only for 4 + 20 = 24.
    EXPECT_TRUE(fits(8, 5));
    EXPECT_FALSE(fits(8, 6));
    // With `true`, a mail that doesn't fit also opens the offer of more space, here ten slots for
    // the bag. The calls in `fits` pass `false` to get just the answer.
    EXPECT_FALSE(Window().IsEnableReceivePost(*CDPostBox::Mine()->PostDict[1], true));
    EXPECT_EQ(CDPopupExtend::Get()->ExtendCount(), 10);
    VtUIWindow::ForceCloseWindow(VtUIMode::WindowPopupExtend().GetWindow());
    Run(5);
    Told();

    // Called for its side effect: it leaves 7 slots taken, so that mail 1 fits again. The full
    // dress room then keeps out the hat of mail 2, and the 5 medals of mail 3 exceed the limit of
    // 4.
    fits(7, 0);
    FillDressRoom(5);
    TouchPlayer().Tap(*Window().GetNode().FindDeep("TakeAll"));
    Run(5);
    EXPECT_EQ(Told(), "box7052 receive 1 4 gold300 ");
    EXPECT_THAT(Shown(), ElementsAre(3, 2));
    Take(1);
    EXPECT_EQ(Told(), "growDressRoom ");
    playersAnswer = Type_MessageBoxResult::Cancel;
    Take(0);
    EXPECT_EQ(Told(), "box7050 4 ");
    playersAnswer = Type_MessageBoxResult::OkYes;
    // Agreeing to lose the medals deletes the mail without a receive request, so the player gets
    // none of them.
    Take(0);
    EXPECT_EQ(Told(), "box7050 4 delete 3 ");
    EXPECT_THAT(Shown(), ElementsAre(2));
    EXPECT_EQ(CDPostBox::Mine()->PostCurCount(), 1);
}

TEST_F(DeveloperMailTest, TakesAllThatFitsTogether) {
    Store(1, 10, 12, 10);
    Store(2, 10, 8, 9);
    Store(3, 10, 1, 8);
    Store(4, 20, 1, 7);
    Store(5, 20, 1, 6);
    Store(6, 11, 3, 12);  // the player can own at most four of item 11
    Store(7, 11, 2, 11);
    VtUIMode::Begin(eVtUIMode::Post_main);
    Run(30);
    Told();
    FillBag(7);
    FillDressRoom(4);
    TouchPlayer().Tap(*Window().GetNode().FindDeep("TakeAll"));
    Run(5);
    // Mails are tried from the oldest on, and each one counts towards the next. The medals of mail
    // 6 take one of the three free slots, and the 12 + 8 potions of mails 1 and 2 fill the other
    // two. That leaves no slot for mail 3. Mail 7 would make 5 medals, and the first hat takes the
    // last place in the dress room.
    EXPECT_EQ(Told(), "box7052 receive 6 1 2 4 gold300 ");
    EXPECT_THAT(Shown(), ElementsAre(5, 3, 7));
}

TEST_F(DeveloperMailTest, TheMailboxAtHomeShowsABalloonForNewMail) {
    CDPostBox& postBox = *CDPostBox::Mine();
    postBox.SetNewPostState(true);  // the player isn't at home yet
    EXPECT_TRUE(postBox.IsNewPost());
    PlaceAtHome(Mailbox);
    const VtUIPanelFieldBalloon& overlay = Node::Create("Balloons").Add<VtUIPanelFieldBalloon>();
    const auto balloons = [&] { return overlay.GetKeys(Ref_BalloonIconType::MAILBOXNEW).size(); };
    VtNetwork::Kind = eVtNetworkKind::Nimbo;
    // The balloon follows the state for new mail, even while the mailbox is marked as empty.
    postBox.SetIsEmpyt(true);
    postBox.RefreshPostBoxObject();
    EXPECT_EQ(balloons(), 1u);
    EXPECT_TRUE(postBox.IsEmpyt());
    Constants::IsStartTutorial = true;
    postBox.RefreshPostBoxObject();
    EXPECT_EQ(balloons(), 0u);
    postBox.SetNewPostState(false);
    postBox.RefreshPostBoxObject();
    EXPECT_EQ(balloons(), 0u);

    VtNetwork::Kind = eVtNetworkKind::Client;
    // The colour is set on the stored mail to check that SetByDB carries the data of a unique item
    // over to the player's mailbox.
    Store(1, 20, 1, 0).m_UniqItem->SkinColorIdA = 7;
    postBox.SetByDB(stored);
    EXPECT_EQ(balloons(), 0u);
    EXPECT_EQ(postBox.PostDict[1]->UniqItem->SkinColorIdA(), 7);
    postBox.SetByDB(VtDBPostBox());
    EXPECT_EQ(balloons(), 0u);
    EXPECT_EQ(postBox.PostCurCount(), 0);
}
