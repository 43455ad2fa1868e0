// Tests the mailbox window outside the developer mode: which mails it lists and deletes, and how players take items.
#include "engine/ui/Slider.h"
#include "generated/enums/eVtUIMode.h"
#include "generated/enums/eVtWindowType.h"
#include "generated/net/session.h"
#include "MailScreen.h"
#include "standin/game/player/Accounts.h"

using MailboxTest = MailScreen;
using State = PzMessageState;

TEST_F(MailboxTest, AMailIsTakenOnce) {
    AddMail("gold", 101, 500);
    AddMail("letter", 0, 0, "", VtNetNimboMsg_Post::AdminMessageBoxId);
    VtNetNimboMsg_Post::LoadUnreadMessage();
    EXPECT_TRUE(CDPostBox::Mine()->IsEmpyt());
    Run(3);
    EXPECT_TRUE(CDPostBox::Mine()->IsNewPost());
    EXPECT_FALSE(CDPostBox::Mine()->IsEmpyt());

    Open();
    EXPECT_THAT(Listed(), ElementsAre("letter", "gold"));  // the operators' mails come first
    EXPECT_FALSE(CDPostBox::Mine()->IsNewPost());
    EXPECT_EQ(CDPostBox::Mine()->PostCurCount(), 1);
    Take(1);
    EXPECT_EQ(Told(), "hold gold505 flyMoney ");
    EXPECT_THAT(Stored(), ElementsAre("letter"));
    EXPECT_THAT(Listed(), ElementsAre("letter"));
    EXPECT_EQ(server->players.Get(playerId).info->gameData->gold, 505);

    // The window may still list a mail that was taken on another device.
    VtRequest::GetAttachedBenefitReq("gold", 101, 500);
    Settle();
    EXPECT_EQ(Told(), "box7052 ");
    Run(3);  // the list is loaded anew

    Take(0);  // deletes the letter, because nothing is attached to it
    Run(3);
    EXPECT_THAT(Stored(), ElementsAre());
    EXPECT_TRUE(CDPostBox::Mine()->IsEmpyt());
    TouchPlayer().Tap(*Window().GetNode().FindDeep("Close"));
    Run(30);
    EXPECT_FALSE(Window().IsShowWindow());
}

TEST_F(MailboxTest, UnreadMailOfABoxIsNews) {
    AddMail("letter");
    VtNetNimboMsg_Post::LoadUnreadMessageCount(VtNetNimboMsg_Post::AdminMessageBoxId);
    Run(3);
    EXPECT_FALSE(CDPostBox::Mine()->IsNewPost());
    VtNetNimboMsg_Post::LoadUnreadMessageCount(VtNetNimboMsg_Post::SystemMessageBoxId);
    Run(3);
    EXPECT_TRUE(CDPostBox::Mine()->IsNewPost());

    services.getMessages().clear();  // as if the player had deleted the letter on another device
    Open();
    EXPECT_FALSE(CDPostBox::Mine()->IsNewPost());
}

TEST_F(MailboxTest, ANewPlayerFindsAPresent) {
    PlayerState& player = server->players.Get(playerId);
    RequestContext context{*server, server->players, player, server->Now()};
    MakeNewPlayer(context, CreateUserReq());
    player.info->gameData->dailyResetTime = INT64_MAX;
    Open();
    Take(0);
    EXPECT_EQ(Told(), "hold gold500 flyMoney ");
    server->players.Save(player);
    EXPECT_TRUE(PlayerFiles(folder.path + "/players").Get(playerId).mails.empty());
}

TEST_F(MailboxTest, KeepsWhatThePlayerCouldStillWant) {
    for (int i = 0; i < 230; ++i) AddMail(std::to_string(i));
    AddMail("old", 101).expiryTime = VtTimeSystem::UtcNow().ToUnixMilliseconds() - 1;
    AddMail("for ever", 101).expiryTime = 0;
    AddMail("admin", 0, 0, "", VtNetNimboMsg_Post::AdminMessageBoxId);

    // This load fails before it is complete. Mails beyond the limit are only removed after a complete load.
    services.Answer("LoadMessages", {});
    services.Answer("LoadMessages", {});
    services.Answer("LoadMessages", {.code = PzResultCode::Failure});
    services.Answer("LoadMessages", {});
    Open();
    EXPECT_EQ(Listed().size(), 101u);
    EXPECT_EQ(Window().m_ItemDatas.size(), 101u);
    EXPECT_EQ(Stored().size(), 233u);

    // A limit of 0 stands for the default of 100 mails.
    VtServerConstants::Get().SetPOSTBOX_SLOT_MAX(0);
    VtUIMode::End(eVtUIMode::Post_main);
    Run(30);
    services.ForgetCalls();
    VtUIMode::Begin(eVtUIMode::Post_main);
    Run(1);
    Window().OnClickRefresh();  // replaces the load that is still running
    Run(40);
    EXPECT_EQ(Listed().size(), 101u);
    EXPECT_EQ(Listed()[1], "for ever");
    EXPECT_EQ(Listed().back(), "131");  // only the newest mails are kept
    EXPECT_EQ(CDPostBox::Mine()->PostCurCount(), 100);
    EXPECT_EQ(Window().m_PostSlotProgressBar->GetValue(), 1);
    EXPECT_TRUE(Window().m_PostSlotProgressBar->IsRunning());  // shown because the mailbox is at least half full
    EXPECT_EQ(Stored(), Listed());
    EXPECT_EQ(services.GetCalls("DeleteMessages").size(), 1u);
    for (const PzMessage& mail : services.getMessages()) EXPECT_EQ(mail.state, State::Read);
    VtServerConstants::Get().SetPOSTBOX_SLOT_MAX(100);
}

TEST_F(MailboxTest, AsksBeforeSomethingIsLost) {
    struct Case {
        int32_t itemId;
        int64_t quantity;
        std::function<void()> prepare;
        std::string told;  // what the player is told: "box7160 5000 " is message box 7160 with the value 5000
        bool isTaken;      // whether the item is taken if the player answers OK
        bool isGone;       // whether the mail is gone if the player answers OK
    };
    const auto nothing = [] {};
    const Case cases[] = {
        {101, 10, [&] { me->Profile->SetGold(9'000'000'000'000'000'000 - 9); }, "box7160 9000000000000000000 ", true,
         true},
        {103, 10, [&] { me->Profile->SetHeart(4991); }, "box7160 5000 ", true, true},
        {102, 2'000'000'000, [&] { me->Profile->SetCash_Free(2'000'000'000); }, "box7160 2000000000 ", true, true},
        {103, 9, [&] { me->Profile->SetHeart(4991); }, "", true, true},
        {11, 5, nothing, "box7050 4 ", false, true},  // more than the player may own
        {20, 1, [&] { FillDressRoom(5); }, "growDressRoom ", false, false},
        {20, 1, [&] { FillDressRoom(5), me->Inventory->SetIsDressRoomInvenExpand(false); }, "box7195 ", false, false},
        {20, 1, [&] { FillDressRoom(6, 1); }, "box7195 ", false, false},
        {10, 1, [&] { FillBag(10); }, "growBag ", false, false},

        {10, 1, [&] { FillBag(20, 1); }, "box7051 ", false, false},
        {10, 5'000'000'000, nothing, "box7052 ", false, false},  // too large a count for a request
        {99, 1, nothing, "box7052 ", false, false},              // an item that this version of the game doesn't know
    };
    for (const Case& wanted : cases) {
        for (bool agrees : {false, true}) {
            SCOPED_TRACE(testing::Message() << wanted.itemId << " x " << wanted.quantity << (agrees ? " yes" : " no"));
            StartOver();
            wanted.prepare();
            playersAnswer = agrees ? Type_MessageBoxResult::OkYes : Type_MessageBoxResult::Cancel;
            services.getMessages().clear();
            AddMail("mail", wanted.itemId, wanted.quantity);
            VtUIMode::Begin(eVtUIMode::Post_main);
            Window().PostLoad();
            Run(30);
            Told(), Asked();
            Take(0);
            const bool isAsked = !wanted.told.empty();
            EXPECT_EQ(Told().substr(0, wanted.told.size()), wanted.told);
            EXPECT_EQ(Asked().size(), wanted.isTaken && (agrees || !isAsked) ? 1u : 0u);
            Run(3);
            EXPECT_EQ(Stored().empty(), wanted.isGone && (agrees || !isAsked));
        }
    }
}

TEST_F(MailboxTest, TakesAllAtOnceAndCountsNothingTwice) {
    AddMail("potions", 10, 3);
    AddMail("hat", 20);
    AddMail("bundle", 30);
    AddMail("like", 113, 15);
    AddMail("letter");
    AddMail("too much", 10, 5'000'000'000);
    AddMail("gone", 101);
    Open();
    std::erase_if(services.getMessages(), [](const PzMessage& mail) { return mail.messageId == "gone"; });
    TouchPlayer().Tap(*Window().GetNode().FindDeep("TakeAll"));
    Settle();
    Run(5);
    EXPECT_EQ(Told(), "box7052 hold gold75 flyMoney box7052 ");
    EXPECT_EQ(Owned(), "potions5 hats1 liking16");
    EXPECT_THAT(Stored(), ElementsAre("too much"));
    EXPECT_THAT(Listed(), ElementsAre("too much"));

    // For a single mail, the game sends a different request than for all mails at once.
    Run(60);  // until the flying coins have landed
    for (const auto& [itemId, told] :
         std::map<int32_t, std::string>{{10, "hold flyItem potions8 hats1 liking16"},
                                        {20, "hold flyItem potions8 hats4 liking16"},
                                        {30, "hold gold285 flyMoney flyItem potions14 hats4 liking16"},
                                        {113, "potions14 hats4 liking19"}}) {
        services.getMessages().clear();
        AddMail("mail", itemId, 3);
        Window().PostLoad();
        Run(5);
        Take(0);
        EXPECT_EQ(Told() + Owned(), told);
    }

    // Bonus points go to the wallet, not into the bag.
    services.getMessages().clear();
    AddMail("points", 105, 3);
    Window().PostLoad();
    Run(5);
    Take(0);
    EXPECT_EQ(me->Profile->MPoint(), 3);
    EXPECT_EQ(me->Inventory->GetStackItemCount(105), 0);
    EXPECT_EQ(Told(), "");
}

TEST_F(MailboxTest, SaysWhoWritesWhat) {
    constexpr const char* admin = VtNetNimboMsg_Post::AdminMessageBoxId;
    constexpr const char* system = VtNetNimboMsg_Post::SystemMessageBoxId;
    struct Case {
        const char* box;
        std::string body, about, sender, text;  // `sender` and `text` are what the player should see
        int32_t itemId = 0;
        std::string senderId = "";
    };
    const Case cases[] = {
        {admin, "[b]News[/b]", "", "Mira", "News"},
        {admin, "", R"({"mailboxSendingType":11})", "Mira", "bonus", 10},
        {admin, "", R"({"mailboxSendingType":10,"senderNickname":"[b]o"})", "Mira", "[b]o gives potion", 10},
        {admin, "[b]for you", R"({"mailboxSendingType":10,"senderNickname":"Ann"})", "Mira", "[b]for you", 10},
        {system, "[ff0000]hi", "", "Mira", "[ff0000]hi"},
        {system, "", R"({"mailboxSendingType":7,"dailyLoopCount":"3"})", "Mira", "day 3", 10},
        {system, "", R"({"mailboxSendingType":8,"inviteCount":"2"})", "Mira", "2 friends"},
        {system, "", R"({"mailboxSendingType":12})", "Mira", "thanks for hat", 20},
        {system, "", R"({"mailboxSendingType":13,"mailText":{"eng":"a","kor":"b"}})", "Mira", "b"},
        {system, "", R"({"mailboxSendingType":3,"senderNickname":"[b]o"})", "[b]o", "asked", 10},
        {system, "", R"({"mailboxSendingType":99})", "Bo", "", 0, "4"},
        {system, "", R"({"mailboxSendingType":"?"})", "", ""},
    };
    for (const Case& wanted : cases) {
        services.getMessages().clear();
        PzMessage& mail = AddMail("mail", wanted.itemId, 1, wanted.about, wanted.box);
        mail.body = wanted.body;
        mail.senderId = wanted.senderId;
        VtUIMode::Begin(eVtUIMode::Post_main);
        Window().PostLoad();
        Run(30);
        const auto read = [](const Ref<Label>& label) {
            std::string text = label->GetPlainText();
            for (size_t at; (at = text.find("\u2060")) != std::string::npos;) text.erase(at, 3);
            return text;
        };
        const VtUILayoutPostSlot& slot = Slot(0);
        EXPECT_EQ(read(slot.m_SenderMsg), wanted.text) << wanted.about;
        EXPECT_EQ(read(slot.m_SenderName), wanted.sender) << wanted.about;
    }
}

TEST_F(MailboxTest, ReportsWhereGiftsCameFrom) {
    const auto reported = [this] {
        std::string names;
        for (const StandIn::Call& call : services.GetCalls("Stash")) names += call.arguments[0].ToString() + " ";
        services.ForgetCalls();
        return names;
    };
    const WindowWatch info(eVtWindowType::invenroty_popup_info, [this] { events += "info "; });
    AddMail("1", 101, 30, R"({"mailboxSendingType":3})");
    AddMail("2", 10, 2, R"({"mailboxSendingType":7,"dailyLoopCount":"4"})");
    AddMail("3", 10, 2, R"({"mailboxSendingType":7,"dailyLoopCount":"?"})");
    me->Profile->SetGold(5);
    Open();
    TouchPlayer().Tap(Slot(0).GetNode());
    EXPECT_EQ(Told(), "info ");
    TouchPlayer().Tap(Slot(2).GetNode());
    EXPECT_EQ(Told(), "");  // there is no item information for gold
    Take(2);
    EXPECT_THAT(Told(), testing::HasSubstr("gold35 fly"));
    services.ForgetCalls();
    Take(1);
    EXPECT_THAT(reported(), testing::StartsWith("GetBonus Get"));
    Take(0);
    EXPECT_THAT(Told(), testing::HasSubstr("flyItem"));
    EXPECT_THAT(reported(), testing::Not(testing::HasSubstr("GetBonus")));  // mail 3 has no valid dailyLoopCount
}

TEST_F(MailboxTest, AMailCountsDownUntilItExpires) {
    AddMail("mail", 10);
    Open();
    EXPECT_THAT(Slot(0).m_DeleteDate->GetText(), testing::StartsWith("left "));
    Clock::Manual::MoveUtc(200 * Clock::TicksPerSecond);
    Run(4);
    EXPECT_EQ(Slot(0).m_DeleteDate->GetText(), "over");
    EXPECT_THAT(Stored(), ElementsAre("mail"));  // the expired mail stays until the window loads the list
    Take(0);                                     // fails, and loads the list again
    Run(4);
    EXPECT_EQ(Told(), "box7052 ");
    EXPECT_THAT(Stored(), ElementsAre());
}
