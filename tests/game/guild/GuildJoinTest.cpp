// Tests how players create, find and join a guild, also when the server refuses or the game restarts.
#include "data/rules/GuildTerms.h"
#include "game/GameTest.h"
#include "game/guild/join/CDGuildJoin.h"
#include "game/guild/join/VtUIWindowGuildBuildPopup.h"
#include "game/player/CDProfile.h"
#include "game/player/CDUser.h"
#include "game/RefusalOf.h"
#include "game/social/guestbook/CDGuestBook.h"
#include "generated/net/guild.h"
#include "standin/game/people/GuildHall.h"
#include "standin/game/player/PlayerState.h"
#include "standin/game/StandInGameServer.h"
#include "ui/widgets/VtUIButton.h"
#include "ui/window/VtUIMode.h"

namespace {

using State = GuildMember::UserGuildState;
using enum Ref_CmdResult;

// Logs in as a rich player before each test. The tests act through Play scripts, as a player
// would, or through Server().Act, which sends a request in another player's name. They then check
// the game's profile and the server's data.
class GuildJoinTest : public GameTest {
protected:
    void SetUp() override { LogIn(Account::Rich); }
    // Reads what the game itself believes, not the server's record, so a check right after a
    // script also tests that the news has arrived.
    static State GetState() { return State(CDUser::Mine()->Profile->GuildState()); }
    void Open() { Play("tap Room_Hud_Menu/Menu\n tap MenuTray/Guild\n until Guild_Join/Join"); }
    void Search(const std::string& name) {
        Play("tap Guild_Join/Field\n type " + name + "\n tap Guild_Join/Search\n until text:" + name);
    }
    // Returns the ID of the player whose hall carries this guild name. If no guild has the name,
    // the result is a default Text, so callers must name an existing guild.
    Text GetMaster(const std::string& guild) {
        Text master;
        ChangePlayer([&](RequestContext& context) {
            for (const PlayerState* each : ListGuildMasters(context))
                if (each->Own<GuildHall>().name == guild) master = each->playerId;
        });
        return master;
    }
};

TEST_F(GuildJoinTest, FoundingTakesThePriceAndHoldsAtTheNextLogin) {
    // Five more than the price, so that a wallet emptied to 0 can't pass for a correct payment.
    ServerWallet().gold = GuildTerms::FoundingPrice + 5;
    Open();
    Play(R"(tap Guild_Join/Build
            tap Guild_Name_Edit/Name
            type NightOwls
            tap Guild_Name_Edit/Build
            tap Input_GuildName_Confirm/Ok
            expect Create_Guild_Success NightOwls
            expect !Guild_Name_Edit
            tap Create_Guild_Success/One
            until !Guild_Join)");
    EXPECT_EQ(CDUser::Mine()->Profile->Gold(), 5);
    EXPECT_EQ(GetState(), State::belong);
    EXPECT_EQ(CDUser::Mine()->Profile->GuildType(), 1);
    Play("compare");
    EXPECT_EQ(GetState(), State::belong);
    EXPECT_EQ(CDUser::Mine()->Profile->GuildID(), Player().Own<GuildHall>().guildId);
}

TEST_F(GuildJoinTest, ARefusedNameStaysInThePopup) {
    const std::string taken = "Teapots";
    // The first two names are turned down before the confirmation box appears, so their SUCCESS is
    // never used. The other cases send the name of an existing guild, and the server's answer is
    // rewritten to the code under test.
    const std::tuple<std::string, Ref_CmdResult, std::string> cases[] = {
        {"\"Night Owls\"", SUCCESS, "Input_GuildName_Failed_Blank/One"},
        {"Owls!", SUCCESS, "Input_GuildName_Failed_Letter/One"},
        {taken, GUILD_DUP_NAME, "Input_GuildName_Failed_Occupied/One"},
        {taken, NICKNAME_BANNED_WORD_WHOLE, "Input_GuildName_Failed_Equal_BanWord/One"},
        {taken, GUILD_MEMBER_RESTRICT_JOIN, "Grace_Period_Guild_Admission/One"},
        {taken, NOT_ENOUGH_PRICE, "NotEnough_Gold/Cancel"},  // the price is in gold, not in gems
        {taken, UNKNOWN_ITEM, "One"},
    };
    // Enough gold for founding, so NotEnough_Gold can only come from the rewritten answer.
    ServerWallet().gold = GuildTerms::FoundingPrice;
    Open();
    Play("tap Guild_Join/Build\n tap Guild_Name_Edit/Name\n type a");
    EXPECT_FALSE(VtUIMode::WindowGuildBuildPopup()->m_BuildButton->GetUsable());
    for (const auto& [name, answer, told] : cases) {
        SCOPED_TRACE(told);
        // The server really answers GUILD_DUP_NAME, and the lambda swaps the first occurrence of
        // that number in the body for the wanted code. If the number were missing, find would
        // return npos and replace would throw std::out_of_range.
        const auto rewrite = [code = answer](std::string body) {
            const std::string real = std::to_string(int32_t(GUILD_DUP_NAME));
            return body.replace(body.find(real), real.size(), std::to_string(int32_t(code)));
        };
        if (name == taken) Server().Spoil<CreateGuildReq>({.rewrite = rewrite});
        Play("tap Guild_Name_Edit/Name\n type " + name + "\n tap Guild_Name_Edit/Build");
        if (name == taken) Play("tap Input_GuildName_Confirm/Ok");
        Play("tap " + told + "\n expect Guild_Name_Edit/Name " + name);
        EXPECT_EQ(GetState(), State::alone);
    }
}

TEST_F(GuildJoinTest, AnApplicationIsAnsweredByTheMaster) {
    Open();
    Search("Slowpokes");
    // The restart comes while the application is pending, so the login has to bring that state
    // back from the server.
    Play("tap Guild_Join/Join\n until Guild_Join/Withdraw\n restart");
    EXPECT_EQ(GetState(), State::requestJoin);
    Open();
    Play("expect Guild_Join/Withdraw");
    EXPECT_EQ(CDGuildJoin::Get()->GetGuildList().front().name, "Slowpokes");
    RejectJoinGuildReq no;
    no.playerId = Player().playerId;
    Server().Act(GetMaster("Slowpokes"), no);
    Play(
        "until !Guild_Join\n tap Room_Hud_Menu/Menu\n tap MenuTray/Guild\n tap Reject_Guild_Admission/One\n until "
        "Guild_Join/Join");
    EXPECT_EQ(GetState(), State::alone);

    Search("PumpkinPie");
    // Skipping 300 seconds gives PumpkinPie's master time to answer while the shop is open. The
    // message is tapped only after the shop is closed.
    Play(R"(tap Guild_Join/Join
            until Guild_Join/Withdraw
            open Shop_Cash
            skip 300
            wait 1
            tap Shop_Cash/Close
            tap Reject_Guild_Admission/One
            until Guild_Join/Join)");  // PumpkinPie refuses players below level 40
    EXPECT_EQ(GetState(), State::alone);

    // The guest book counts both refusals as news, and lists the later one first.
    const int32_t counted = CDGuestBook::Get()->NoticeCount();
    EXPECT_EQ(counted, 2);
    Play("restart");
    // The login must neither forget the two refusals nor count them a second time.
    EXPECT_EQ(CDGuestBook::Get()->NoticeCount(), counted);
    Play(R"(tap Room_Hud_Menu/Social
            tap SocialTray/GuestBook
            tap Guestbook_main/News
            until Guestbook_Activity/News[2] Slowpokes
            expect Guestbook_Activity/News PumpkinPie)");
}

TEST_F(GuildJoinTest, AGuildsRowFollowsTheServersAnswer) {
    Open();
    Search("Slowpokes");
    // A guild that no longer exists loses its row, so the test has to search again before the
    // cases below.
    Server().Spoil<TryJoinGuildReq>({.refuse = GUILD_NOT_EXIST});
    Play("tap Guild_Join/Join\n tap MessageBox/One\n expect !Guild_Join/Join");
    Search("Slowpokes");
    // The full guild must come last: its row then shows Full instead of Join, and a further case
    // would have no button to tap.
    const std::tuple<Ref_CmdResult, std::string, std::string> cases[] = {
        {GUILD_INVALID_RECRUITMENT, "Not_Recruit_Guild", "Join"},
        {GUILD_MEMBER_RESTRICT_JOIN, "Grace_Period_Guild_Admission", "Join"},
        {GUILD_MEMBER_NOT_ALONE, "NoMore_Guild_Admission", "Join"},
        {GUILD_MEMBER_OVER_LIMIT_COUNT, "Maximum_Guild_Members", "Full"},
    };
    for (const auto& [answer, told, button] : cases) {
        Server().Spoil<TryJoinGuildReq>({.refuse = answer});
        Play("tap Guild_Join/Join\n tap " + told + "/One\n expect Guild_Join/" + button);
    }
    Play("expect Guild_Join/Members 14/14");

    Search("Teapots");
    Play("tap Guild_Join/Join\n until Guild_Join/Withdraw");
    // The server says that there is no application to withdraw. The game takes this as a refusal
    // by the master, so the state becomes reject, not alone.
    Server().Spoil<CancelJoinGuildReq>({.refuse = GUILD_MEMBER_NOT_REQUESTJOIN});
    Play(R"(tap Guild_Join/Withdraw
            tap Cancle_Guild_Admission/Ok
            tap Already_Reject_Guild_Admission/One
            expect Guild_Join/Join)");
    EXPECT_EQ(GetState(), State::reject);
    EXPECT_EQ(CDUser::Mine()->Profile->GuildID(), "");
    // The player is told of the refusal once more. The server then answers that it knows of no refusal, and the game
    // lets the player apply again.
    Play("tap Guild_Join/Close\n tap Room_Hud_Menu/Menu\n tap MenuTray/Guild\n tap Reject_Guild_Admission/One");
    EXPECT_EQ(GetState(), State::alone);
}

TEST_F(GuildJoinTest, AMastersAnswerDuringTheSearchUnlocksTheInput) {
    Open();
    Search("Slowpokes");
    // The master's answer arrives after the search has begun. If the input stayed locked, the taps
    // on the menu in the last script couldn't get through.
    Play(
        "tap Guild_Join/Join\n until Guild_Join/Withdraw\n tap Guild_Join/Refresh\n hurry tap Search_Guild_Ask/Ok\n "
        "wait 2");
    AllowJoinGuildReq yes;
    yes.playerId = Player().playerId;
    Server().Act(GetMaster("Slowpokes"), yes);
    Play("until !Guild_Join\n tap Room_Hud_Menu/Menu\n tap MenuTray/Guild\n expect !Guild_Join");
    EXPECT_EQ(GetState(), State::belong);
}

TEST_F(GuildJoinTest, AMastersAnswerDuringALostConnectionIsKnownSoonAfter) {
    // Ends with the line cut, so the master's next answer can't reach the game at once. The game
    // has to find out after it reconnects.
    const auto applyAndLoseTheLine = [&] {
        Open();
        Search("Slowpokes");
        Play("tap Guild_Join/Join\n until Guild_Join/Withdraw\n line cut 3");
    };
    applyAndLoseTheLine();
    RejectJoinGuildReq no;
    AllowJoinGuildReq yes;
    no.playerId = yes.playerId = Player().playerId;
    Server().Act(GetMaster("Slowpokes"), no);
    Play("until !Guild_Join");
    EXPECT_EQ(GetState(), State::reject);

    // The refusal has to be acknowledged and the window closed, because applyAndLoseTheLine starts
    // from the menu and needs a player who may apply.
    Play("tap Room_Hud_Menu/Menu\n tap MenuTray/Guild\n tap Reject_Guild_Admission/One\n tap Guild_Join/Close");
    applyAndLoseTheLine();
    Play("wait 10\n expect Guild_Join/Withdraw\n line cut 3");  // the player is still waiting for the master's answer
    Server().Act(GetMaster("Slowpokes"), yes);
    Play("until !Guild_Join");
    EXPECT_EQ(GetState(), State::belong);
}

TEST_F(GuildJoinTest, TheServerChecksApplicationsAndFoundings) {
    const auto guildOf = [&](const std::string& name) { return "guild-" + GetMaster(name); };
    const auto apply = [&](const Text& guildId) {
        TryJoinGuildReq req;
        req.guildId = guildId;
        return RefusalOf(game, req);
    };
    Start();
    EXPECT_EQ(apply("guild-nobody"), GUILD_NOT_EXIST);
    EXPECT_EQ(apply(guildOf("사과나무")), GUILD_INVALID_RECRUITMENT);
    EXPECT_EQ(apply(guildOf("별밤지기")), GUILD_MEMBER_OVER_LIMIT_COUNT);
    // From here on the player has a pending application, which is why the next one is refused with
    // GUILD_MEMBER_NOT_ALONE.
    EXPECT_EQ(apply(guildOf("Teapots")), SUCCESS);
    EXPECT_EQ(apply(guildOf("Slowpokes")), GUILD_MEMBER_NOT_ALONE);
    AllowJoinGuildReq yes;  // applicants can't approve their own applications
    yes.playerId = Player().playerId;
    EXPECT_EQ(RefusalOf(game, yes), GUILD_MEMBER_NOT_JOINED);
    ServerWallet().gold = GuildTerms::FoundingPrice - 1;
    CreateGuildReq found;
    found.name = "NightOwls";
    CreateGuildRes res;
    // A lack of gold isn't a refusal of the request: RefusalOf returns SUCCESS, and the code
    // stands in the response's errorCode. The popup test above therefore rewrites the body of the
    // answer.
    EXPECT_EQ(RefusalOf(game, found, &res), SUCCESS);
    EXPECT_EQ(res.errorCode, int32_t(NOT_ENOUGH_PRICE));
}

}  // namespace
