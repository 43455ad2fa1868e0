// The guest book with malformed and forged entries, with blocked players and after a lost connection.
#include "core/scene/VtCamera.h"
#include "core/settings/VtServerConstants.h"
#include "core/tasks/VtTask.h"
#include "core/text/VtNGWordMgr.h"
#include "engine/base/JsonMapper.h"
#include "engine/scene/Clock.h"
#include "engine/scene/Engine.h"
#include "game/characters/VtObjectChar.h"
#include "game/characters/VtObjectHandler.h"
#include "game/characters/VtSkelAnimWanderInfo.h"
#include "game/dress/CDChar.h"
#include "game/field/objects/ObjectManager.h"
#include "game/GameTest.h"
#include "game/hud/CDLevelInfo.h"
#include "game/mail/CDPostBox.h"
#include "game/player/CDProfile.h"
#include "game/player/CDUser.h"
#include "game/shop/market/CDMarket.h"
#include "game/shop/market/MarketSale.h"
#include "game/social/friends/CDFriend.h"
#include "game/social/friends/VtRequestRelation.h"
#include "game/social/guestbook/BallonDialogCtrl.h"
#include "game/social/guestbook/CDGuestBook.h"
#include "game/social/guestbook/GuestBookTexts.h"
#include "game/social/guestbook/VtFriendAvatarManager.h"
#include "game/social/guestbook/VtUIGuestBookSpeech.h"
#include "game/social/guestbook/VtUIWindowGuestBookMain.h"
#include "game/social/visit/VtRequestVisit.h"
#include "generated/enums/eVtUIMode.h"
#include "generated/net/shop.h"
#include "generated/net/timeline.h"
#include "net/VtNetwork.h"
#include "standin/game/people/Neighbours.h"
#include "standin/game/people/Posts.h"
#include "standin/game/player/PlayerState.h"
#include "ui/common/VtUIGlobalCommon.h"
#include "ui/layout/VtUILayoutScrollView.h"
#include "ui/window/VtUIMode.h"

namespace {

using testing::ElementsAre;

// Entries come from neighbours who act directly on the server, while the game under test receives
// them as it would from real players. Tests then look at three places: the rows of the open book,
// the visitors in the home, and the count of unread entries.
class GuestBookTest : public GameTest {
protected:
    const Text bori = GetNeighbours()[0], juniper = GetNeighbours()[1], kiko = GetNeighbours()[2],
               nell = GetNeighbours()[4];

    // An entry's JSON, in which the writer pretends to be somebody else.
    static std::string Text_(const std::string& words, const GameFeed_Avatar& look = {}) {
        // The look is JSON inside a text inside JSON, so a reader has to parse twice, and either
        // layer can be malformed by itself. The false ID, name and level are the same for each
        // writer.
        GuestBookJson text;
        text.userId = "2000003.standin";
        text.nickName = "The King";
        text.level = 99;
        text.avatarJson = JsonMapper::ToJson(look);
        text.content = words;
        return JsonMapper::ToJson(text);
    }
    // Acts on the server as the writer, without the game's own connection, so it also works while
    // that is lost. The host may be the player or a neighbour.
    void Sign(const Text& writer, const Text& host, const std::string& words) {
        WriteGuestBookReq req;
        req.hostId = host;
        req.type = "GENERAL";
        req.content = Text_(words);
        ChangePlayer([&](RequestContext&) { Server().Act(writer, req); });
    }
    static VtUIWindowGuestBookMain& Book() { return *VtUIMode::WindowGuestBookMain(); }
    static std::vector<std::string> Listed() {
        std::vector<VtUILayout::Item> items = Book().GuestBookScrollView->GetLayoutItems();
        // Sorts the rows by their upper edge, because tests compare the order on the screen and
        // the layout's own order may differ from it.
        std::ranges::stable_sort(items, {}, [](const VtUILayout::Item& item) { return item->mViewRect.Corner().y; });
        std::vector<std::string> words;
        for (const VtUILayout::Item& item : items)
            if (const auto* row = item->GetDrawData<GuestBookSlotData>()) words.push_back(row->cdMainContent.words);
        return words;
    }
    // Opens the window for a new entry in the guest book, and types a word.
    void BeginToWrite() {
        // Stops before sending, so that a test can still change the kind of entry or arrange a
        // failure. Later checks look for this very word.
        Play(R"(tap Room_Hud_Menu/Social
                tap SocialTray/GuestBook
                until Guestbook_main/Write
                tap Guestbook_main/Write
                tap Guestbook_user_write/Message
                type Welcome!)");
    }
    static int CountVisitors() {
        // A handler may be empty or still without its character. Neither counts as a visitor.
        return int(std::ranges::count_if(VtObjectHandler::GetHandlers(VtObjectHandler::eDisplay::VisitChar),
                                         [](const auto& visitor) { return visitor && visitor->mCharObject; }));
    }
};

TEST_F(GuestBookTest, WhatComesWhileTheConnectionIsLostIsNewsAfterwards) {
    // Looking into the mail first clears its mark, so a mark seen later can only come from the
    // present below.
    Play("tap Room_Hud_RightTop/Mail\ntap Postbox_main/Close\nexpect !Room_Hud_RightTop/Mail/New");
    const int32_t before = CDGuestBook::Get()->UnreadCount();
    // The game is paused before the connection breaks, so it cannot notice the loss or connect
    // again while the news piles up.
    Engine::Pause(true);
    Server().BreakConnections();
    Sign(bori, Player().playerId, "Where are you?");
    BuyPresentGoodsReq present;
    present.presentShopId = 8;
    present.receiverId = Player().playerId;
    Server().Act(bori, present);
    // Puts the sale straight into the server's record, so no message about it is sent. The game
    // has to ask for it after the pause.
    UserMarketSale& sale = Player().sales.emplace_back();
    sale.saleId = "sold";
    sale.state = SaleSold;
    game.Wait(2);
    EXPECT_FALSE(Server().IsConnected(Player().playerId));
    // Moves both clocks by the same 300 seconds, so that the game sees a long pause by whichever
    // it measures. UTC is counted in ticks, real time in seconds.
    Clock::Manual::MoveUtc(300 * Clock::TicksPerSecond);
    Clock::Manual::MoveRealTime(300);
    Engine::Pause(false);
    // The present, the entry and the sale are three kinds of news, and each must arrive without
    // any action by the player.
    Until([] { return CDPostBox::Mine()->IsNewPost(); });
    Until([=] { return CDGuestBook::Get()->UnreadCount() == before + 1; });

    Until([] { return CDMarket::Get()->IsExistAlreadySellSale(); });

    // If the connection is lost while the game is running, the next request brings the missed entry.
    Settle();
    // Read again, because the first part of the test has already raised the count.
    const int32_t unread = CDGuestBook::Get()->UnreadCount();
    Server().BreakConnections();
    Sign(bori, Player().playerId, "Still there?");
    // Any window that sends a request would do. The request makes the game connect again, and the
    // missed entry comes along.
    Play("open Request_main");
    Until([=] { return CDGuestBook::Get()->UnreadCount() > unread; });

    // If the connection is lost while the book is open, the book then offers to load the missed entry.
    Play("back\nopen Guestbook_main\nexpect !Guestbook_main/Refresh\nline cut 2");
    // Written while the line is cut. The button to refresh was absent just before, so its
    // appearance shows that the game has noticed the gap.
    Sign(bori, Player().playerId, "Hello?");
    Play("until Guestbook_main/Refresh\ntap Guestbook_main/Refresh\nexpect text:Hello?");
}

TEST_F(GuestBookTest, AskingForNewsAfterAPauseLeavesTheScreenFree) {
    Play("line 1");
    Engine::Pause(true);
    game.Wait(2);
    Server().BreakConnections();
    game.Wait(2);
    Engine::Pause(false);
    // The two requests are expected in this order, since the loop waits for each by name.
    for (const char* asked : {"GetUnreadCountReq", "GetMySalesReq"}) {
        Until([=] { return VtNetwork::CurrentRequestNames() == asked; });
        // Gives the waiting window time to appear while the request is on its way. Checking at
        // once could pass too early.
        game.Wait(0.5);
        EXPECT_FALSE(VtUIGlobalCommon::Get()->IsShowPacketWaitWindow()) << asked;
    }
}

}  // namespace

TEST_F(GuestBookTest, ForeignTextsAreReadWithinLimits) {
    Start();
    // Well-formed but nested 5000 deep, so it must be refused for its depth and not for its
    // syntax.
    const std::string deep = std::string(5000, '[') + std::string(5000, ']');
    struct Case {
        std::string json;
        // Without a value, the text is expected to be refused as a whole.
        std::optional<std::string> words;
    };
    // The first seven are refused: no object, a broken or too deep one, words of the wrong type,
    // or far too long a text. The others are read. Markup stays as typed, 200 letters are cut to
    // 140, and of nine line breaks the first seven stay while the last two become spaces. A look
    // that makes no sense costs the entry its look but not its words.
    const Case cases[] = {
        {"", {}},
        {"null", {}},
        {"7", {}},
        {"{\"content\":", {}},
        {deep, {}},
        {R"({"content":{"a":1}})", {}},
        {Text_(std::string(20'000, 'x')), {}},
        {Text_("[ff0000]{0} %s [b]"), "[ff0000]{0} %s [b]"},
        {Text_(std::string(200, 'x')), std::string(140, 'x')},
        {Text_("a\nb\nc\nd\ne\nf\ng\nh\ni\nj"), "a\nb\nc\nd\ne\nf\ng\nh i j"},
        {R"({"content":"Hi","avatarJson":"{\"CI\":\"x\"}"})", "Hi"},
        {R"({"content":"Hi","avatarJson":"{\"CI\":-5,\"Equips\":{\"99\":{\"ID\":123456789}}}"})", "Hi"},
    };
    for (const Case& c : cases) {
        const std::optional<GuestBookWords> read = ReadGuestBookText(c.json);
        // Names the failing case by its first 80 characters, since some of the texts run to
        // thousands.
        EXPECT_EQ(read ? std::optional<std::string>(read->words) : std::nullopt, c.words) << c.json.substr(0, 80);
    }
    VtServerConstants::Get().SetGUESTBOOK_BODY_TEXT_MAX(50);  // lowered after the entry was written
    // Lowering the limit to 50 must not shorten what was written under the higher one, so all 100
    // letters come back.
    EXPECT_EQ(ReadGuestBookText(Text_(std::string(100, 'x')))->words, std::string(100, 'x'));
    GuestBook entry;
    entry.nickname = "a\n" + std::string(400, 'W');
    entry.content = Text_("Hi");
    // The line break in the name becomes a space, and the whole is cut to 16 characters: "a " and
    // 14 letters.
    EXPECT_EQ(GuestBookSlotData::Make(entry)->mGuestBook->nickname, "a " + std::string(14, 'W'));
}

TEST_F(GuestBookTest, NobodyPosesAsAnother) {
    Start();
    GuestBook forged;
    forged.guestBookId = "1";
    // The server's field names Bori, while the text inside claims another ID and name.
    forged.guestId = bori;
    forged.nickname = "Bori";
    forged.hostId = Player().playerId;
    forged.content = Text_("Bow!", CDUser::Mine()->Char->GetGameFeedAvatar());
    // A guest who writes several entries visits only once. At most three guests visit at the same time.
    for (int i = 0; i < 5; ++i) VtFriendAvatarManager::Get()->SpawnGuestBookAvatar(forged);
    Settle();
    EXPECT_EQ(CountVisitors(), 1);
    // With Bori already there, these four would make five, so the limit has to hold some of them
    // back. Changing the guest's ID is enough to make a new visitor.
    for (const Text& guest : {juniper, kiko, nell, Text("npc.003")}) {
        forged.guestId = guest;
        VtFriendAvatarManager::Get()->SpawnGuestBookAvatar(forged);
    }
    Settle();
    EXPECT_EQ(CountVisitors(), int(VtFriendAvatarManager::MostVisitors));
    // The visitors stay behind when the player leaves, and don't turn up in a friend's home.
    CDGuestBook::Get()->SetUnreadCounts(1, 0);
    // Asks for one more visitor just before leaving, so that one who is still being prepared is
    // covered as well.
    VtFriendAvatarManager::Get()->SpawnGuestBookAvatar(forged);
    VtRequest::UserVisit(juniper, false);
    Play("until Friend_home_top");
    EXPECT_EQ(CountVisitors(), 0);
}

TEST_F(GuestBookTest, WhoeverIsBlockedLeavesTheHomeAndIsNoNews) {
    Start();
    // Two entries raise the count by two and the block takes one back, hence `before + 1` at the
    // end.
    const int32_t before = CDGuestBook::Get()->UnreadCount();
    Sign(juniper, Player().playerId, "Hello!");
    Sign(bori, Player().playerId, "Bow!");
    Play("until text:Hello!\n until text:Bow!");
    // Both visitors are already speaking, so the block has to remove somebody who stands in the
    // home, not just keep a newcomer out. Bori must stay.
    VtTask::Request(VtRequest::_Edit_Friend(juniper, eEditState::AddBlock, "Juniper"));
    Play("wait 1\n expect !text:Hello!\n expect text:Bow!");
    EXPECT_EQ(CDGuestBook::Get()->UnreadCount(), before + 1);
}

TEST_F(GuestBookTest, WhoeverComesWhileAWindowIsExplainedIsThereAfterwards) {
    // Keeps only the first tutorial as done, so that the friend window still explains itself when
    // it opens.
    std::erase_if(Player().tutorials, [](const UserTutorial& one) { return one.tutorialId != 1; });
    ServerWallet().completedAllTutorial = UserGameData::TUTORIAL_STATE_COMPLETE_STEP_1;
    Play("tap Room_Hud_Menu/Social\n tap SocialTray/Friends\n until Friends_main_Tutorial");
    // Counted while the explanation is open. The entry arrives during it, and the visitor must not
    // be lost but stand there when both windows are closed.
    const int before = CountVisitors();
    Sign(juniper, Player().playerId, "Hello!");
    Play("wait 1\n tap Friends_main_Tutorial/Shade\n tap Friends_main/Close");
    EXPECT_EQ(CountVisitors(), before + 1);
}

TEST_F(GuestBookTest, VisitorsKeepOutOfThePictureWhileThePlayerCrafts) {
    LogIn(Account::Rich);
    Start();
    Sign(juniper, Player().playerId, "Hello!");
    // Juniper is in sight before the crafting begins and Bori comes during it, so both hiding a
    // visitor and holding back a new one are covered.
    Play("until text:Hello!\n tap item:4501\n until Craft_Select\n wait 1");
    Sign(bori, Player().playerId, "Bow!");
    Play("wait 2");
    // Both visitors exist with their characters. They are merely switched off, which lets them
    // return at once when the window closes.
    EXPECT_EQ(CountVisitors(), 2);
    for (const auto& visitor : VtObjectHandler::GetHandlers(VtObjectHandler::eDisplay::VisitChar))
        EXPECT_FALSE(visitor->IsObjectActive());
    Play("expect !text:Hello!\n expect !text:Bow!\n back\n until text:Hello!\n until text:Bow!");
    for (const auto& visitor : VtObjectHandler::GetHandlers(VtObjectHandler::eDisplay::VisitChar))
        EXPECT_TRUE(visitor->IsObjectActive());
}

TEST_F(GuestBookTest, DevelopersCanTryOutAVisitor) {
    Start();
    VtFriendAvatarManager& visitors = *VtFriendAvatarManager::Get();
    // Clears the home, so that exactly one visitor can be expected below.
    visitors.DespawnAllImmediate();
    const int32_t unread = CDGuestBook::Get()->UnreadArticleCount();
    GuestBook entry;
    entry.guestId = bori;
    entry.content = Text_("Bow!", CDUser::Mine()->Char->GetGameFeedAvatar());
    // Has to come before the visitor is made, who is then checked for standing still. It is
    // switched on again afterwards, because the manager is shared.
    visitors.SetRandomCharMoveProcess(false);
    // `SpawnTest` takes its entry from this text. The unread count must rise too, although nothing
    // came from the server.
    visitors.testJsonData = JsonMapper::ToJson(entry);
    visitors.SpawnTest();
    EXPECT_EQ(CDGuestBook::Get()->UnreadArticleCount(), unread + 1);
    const std::vector here = VtObjectHandler::GetHandlers(VtObjectHandler::eDisplay::VisitChar);
    ASSERT_EQ(CountVisitors(), 1);
    EXPECT_FALSE(here[0]->mCharObject->Get<VtSkelAnimWanderInfo>()->IsWanderMode());
    visitors.SetRandomCharMoveProcess(true);

    const VtObjectHandler* villager = visitors.SpawnNPCChar(3);
    ASSERT_TRUE(villager);
    EXPECT_EQ(villager->DisplayNpcID, 3);
}

TEST_F(GuestBookTest, ATapOnWhatAnObjectSaysOpensTheBook) {
    Start();
    VtFriendAvatarManager::Get()->DespawnAllImmediate();
    Node& sign = Node::Create("Sign");
    // Puts the object in the middle of the field camera's view, where its balloon can be tapped.
    sign.SetPosition(VtCamera::FieldCamera->ViewportToWorld({0.5f, 0.5f, 0}));
    VtFriendAvatarManager::Get()->ShowBallonDialog(sign, "News!");
    // The balloon must outlast the visit to the book. It goes when it is told to, below.
    Play(R"(until text:News!
            tap text:News!
            until Guestbook_main
            tap Guestbook_main/Close
            expect text:News!)");
    sign.Get<BallonDialogCtrl>()->DespawnSelf();
    Play("expect !text:News!");
}

TEST_F(GuestBookTest, ABookShowsOnlyItsOwnEntries) {
    Start();
    // Odd numbers are from Kiko and even ones from Nell. "J0" is the oldest, so it belongs at the
    // very end of the book.
    for (int i = 0; i < 60; ++i) Sign(i % 2 ? kiko : nell, juniper, "J" + std::to_string(i));
    Sign(kiko, bori, "B");
    Play("line 1");
    VtUIMode::Begin(eVtUIMode::Guestbook);
    Book().ChangeGuestBook(juniper);
    Settle();
    Book().ChangeGuestBook(bori);  // Juniper's pages are still on their way
    // Long enough for Juniper's late pages to arrive, which must not be mixed into Bori's book.
    Play("wait 6");
    EXPECT_THAT(Listed(), ElementsAre("B"));
    Play("line good");
    Book().ChangeGuestBook(juniper);
    Play("wait 2");
    // The first page holds 50 of the 60 entries.
    EXPECT_EQ(Listed().size(), 50u);
    const Ref<VtUILayoutScrollView> view = Book().GuestBookScrollView;
    // Scrolling to the lower end makes the book load the next page with the remaining ten.
    view->SetShowPosition({0, view->mMaxPosition().y}, {}, true, false);
    Play("wait 2");
    EXPECT_EQ(Listed().size(), 60u);
    EXPECT_EQ(Listed().back(), "J0");
}

TEST_F(GuestBookTest, AnEntryCanBeAnsweredInTheBookItself) {
    Start();
    const Text& me = Player().playerId;
    Sign(kiko, me, "Hello!");
    // Refers to the server's own entry and not to a copy, so the comments counted below are those
    // that really arrived.
    const Post& entry = Server().posts.At("guestbook " + me).posts.back();
    VtUIMode::Begin(eVtUIMode::Guestbook);
    Play("until text:Hello!");
    Book().OnSubmitComment("Whom?");  // nothing is chosen
    Settle();
    // An answer without a chosen entry must not reach the server.
    EXPECT_TRUE(entry.comments.empty());
    Book().SetCommentTargetId(entry.id);
    Book().OnSubmitComment("Kiko!");
    Play("until text:Kiko!");
    EXPECT_EQ(entry.comments.size(), 1u);
    // The Korean text means "1 minute ago": 70 seconds are rounded down to whole minutes.
    Play("skip 70\n wait 2\n expect text:\"1분 전\"");
}

TEST_F(GuestBookTest, AVillagersAnswerToASecretEntryIsNotSecret) {
    Start();
    GuestBook secret;
    secret.guestBookId = "1";
    secret.guestId = Player().playerId;
    secret.hostId = "npc.003";
    secret.type = GuestBook::Type::PRIVATE;
    secret.content = Text_("Psst!");
    secret.comment = Text_("Hush!");
    VtUIMode::Begin(eVtUIMode::Guestbook);
    // The book must belong to the villager before the entry is added, as a book shows only entries
    // of its own host.
    Book().ChangeGuestBook(secret.hostId);
    Settle();
    Book().AddOneGuestBookData(secret);
    Play("until text:Hush!");
    // The entry and its answer each have a speech with a lock. The writer's own secret shows it,
    // but the villager's answer below does not.
    std::vector<bool> locks;
    for (const VtUIGuestBookSpeech* speech : Book().GetNode().GetAllBelow<VtUIGuestBookSpeech>(false))
        locks.push_back(speech->secretIcon->IsActive());
    EXPECT_THAT(locks, ElementsAre(true, false));
}

TEST_F(GuestBookTest, TheNoticeStaysUntilTheNewOneIsThere) {
    BeginToWrite();
    // Tapping the kind turns the entry into a notice, which is why a question comes before
    // sending. The second notice asks another question, since it would replace the first. The
    // failure is set right before that sending, so it meets the new notice and not an earlier
    // request.
    Play(R"(tap Guestbook_user_write/Kind
            tap Guestbook_user_write/Send
            tap Guestbook_Notice_Ask/Ok
            until Guestbook_main/Notice
            tap Guestbook_main/Write
            tap Guestbook_user_write/Message
            type "Come in!"
            tap Guestbook_user_write/Kind
            fail MAX_COUNT_OVER
            tap Guestbook_user_write/Send
            tap Guestbook_Notice_Change_Ask/Ok
            wait 1)");
    // The old notice has to stay on top when the server refuses the new one.
    EXPECT_EQ(Listed().front(), "Welcome!");
    EXPECT_TRUE(VtUIMode::WindowGuestBookWrite().IsShown());  // the window keeps the player's words
}

TEST_F(GuestBookTest, WordsWithoutAnAnswerCanBeSentAgain) {
    BeginToWrite();
    // The first sending gets no answer and ends in an error box. The window stays open with the
    // words, so the same button can send them again.
    Play(R"(fail silent
            tap Guestbook_user_write/Send
            until QvGameServer_Error
            tap QvGameServer_Error/One
            tap Guestbook_user_write/Send
            wait 2
            expect !Guestbook_user_write)");
    // Loads the book from the server once more, so that an entry stored twice would show up twice.
    Book().OnRefresh();
    Settle();
    EXPECT_EQ(std::ranges::count(Listed(), "Welcome!"), 1);
}

TEST_F(GuestBookTest, AnAnswerMayLeaveOutWhoHasWritten) {
    BeginToWrite();
    // Renames both fields in the server's answer, so the game finds neither. Each name must occur
    // in the answer, as `replace` throws when the search comes back empty.
    Server().Spoil<WriteGuestBookReq>({.rewrite = [](std::string body) {
        for (const std::string name : {"\"nickname\"", "\"level\""})
            body.replace(body.find(name), name.size(), "\"-\"");
        return body;
    }});
    Play(R"(tap Guestbook_user_write/Send
            until text:Welcome!)");
    const CDUser& me = *CDUser::Mine();
    for (const VtUILayout::Item& item : Book().GuestBookScrollView->GetLayoutItems()) {
        const auto* row = item->GetDrawData<GuestBookSlotData>();
        if (!row || row->cdMainContent.words != "Welcome!") continue;
        // With the fields missing, the row has to take the name and level from the player's own
        // data.
        EXPECT_EQ(row->mGuestBook->nickname, me.Profile->NickName());
        EXPECT_EQ(row->mGuestBook->level, me.LevelInfo->UserLevel());
    }
}

TEST_F(GuestBookTest, NoEntryIsOlderThanTheHome) {
    LogIn(Account::Settled);
    Start();
    const List<Post>& entries = Server().posts.At("guestbook " + Player().playerId).posts;
    // Without entries the loop below would check nothing and still pass.
    ASSERT_FALSE(entries.empty());
    // The time at which the account was registered is the lower limit for each entry.
    for (const Post& entry : entries) EXPECT_GE(entry.regTime, Player().info->userOrrinIds->regTime);
}

TEST_F(GuestBookTest, AnEntryThatItsWriterHasDeletedLeavesTheList) {
    Start();
    // Juniper deletes the entry while the open book still lists it. Clearing the book then
    // concerns an entry that the server no longer has, and the row must go nevertheless.
    Play(R"(neighbour Juniper WriteGuestBookReq {"hostId":"$me","type":"GENERAL","content":"{\"content\":\"Oops\"}"}
            tap Room_Hud_Menu/Social
            tap SocialTray/GuestBook
            until text:Oops
            neighbour Juniper RemoveGuestBookReq {"guestBookId":"$me/2000002.standin-1"}
            tap Guestbook_main/Clear
            tap Guestbook_DeleteAll_Ask/Ok
            wait 2)");
    EXPECT_THAT(Listed(), testing::Not(testing::Contains("Oops")));
}

TEST_F(GuestBookTest, WhoeverIsBlockedByTheHostReadsOfItOnce) {
    Start();
    VtRequest::UserVisit(juniper, false);
    // The block comes while the player is already in Juniper's home, so the game first learns of
    // it when opening the book fails.
    Play(R"(until Friend_home_top
            neighbour Juniper BlockReq {"objectPlayerId":"$me"}
            tap Friend_home_main/GuestBook
            wait 2
            expect Blocked_User_Visit_Failed)");
    // The refusal may be reported in one box only, not once for each request that it meets.
    EXPECT_EQ(VtUIGlobalCommon::Get()->GetMsgBox().size(), 1u);
}

// The server refuses to show the book of a blocked player.
TEST_F(GuestBookTest, TheBookOfABlockedHostLeadsHome) {
    Start();
    VtRequest::UserVisit(juniper, false);
    // Blocking the host from within the open book must close the book and explain why. Cancel
    // leaves the player in the home, where another try brings the same message, and Ok leads back
    // to the player's own room.
    Play(R"(until Friend_home_top
            tap Friend_home_main/GuestBook
            tap Guestbook_main/Tap
            tap Profile_Friend/Block
            tap Friend_Block_Ask/Ok
            until Block_User_Visit_Failed
            expect !Guestbook_main
            tap Block_User_Visit_Failed/Cancel
            tap Friend_home_main/GuestBook
            expect !Guestbook_main
            tap Block_User_Visit_Failed/Ok
            until Room_Hud_Menu)");
}
