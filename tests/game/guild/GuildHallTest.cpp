// Tests the guild hall: its rankings, member list, workbench and edit mode.
#include "game/edit/CDEditMode.h"
#include "game/GameTest.h"
#include "game/guild/ranking/VtUILayoutGuildRankingSlots.h"
#include "game/guild/ranking/VtUIWindowGuildRankingPopup.h"
#include "game/items/VtUIWindowItemInfo.h"
#include "standin/game/people/GuildHall.h"
#include "standin/game/StandInGameServer.h"
#include "ui/layout/VtUILayoutScrollView.h"
#include "ui/window/VtUIMode.h"

namespace {

using testing::ElementsAre;

// The caller names Slot, while Read is deduced. Items whose draw data is of another type yield
// null and are skipped, so the result holds the matching rows in layout order.
template <class Slot, class Read>
std::vector<int32_t> ReadRows(const VtUILayoutScrollView& list, Read read) {
    std::vector<int32_t> values;
    for (const VtUILayout::Item& item : list.GetLayoutItems())
        if (const auto* row = item->GetDrawData<typename Slot::SlotData>()) values.push_back(read(*row));
    return values;
}

TEST_F(GameTest, EqualContributionsShareAPlaceInTheRanking) {
    Start();
    List<GuildMember> members;
    for (const int32_t contribution : {300, 500, 100, 500, 300}) {
        // The right side of the assignment is evaluated first, so size() doesn't count the new
        // member yet and the IDs run from "0" to "4".
        members.emplace_back().playerId = std::to_string(members.size());
        members.back().userContribution = contribution;
    }
    VtUIWindowGuildRankingPopup& window = *VtUIMode::WindowGuildRankingPopup();
    // A tie leaves no gap in the places: 500, 500, 300, 300, 100 become 1, 1, 2, 2, 3, so the 300s
    // take place 2 rather than 3.
    window.SetMemberRank(members);
    // The guilds come in unsorted. "new", which gets no rank here, is left out of the rows, and
    // the others appear as 1 and 3.
    window.OnShowWindow({{.GuildName = "last", .Rank = 3}, {.GuildName = "new"}, {.GuildName = "first", .Rank = 1}},
                        GuildRank());  // the player's own guild isn't ranked
    Settle();
    EXPECT_THAT(ReadRows<VtUILayoutGuildMemberRankingSlot>(*window.m_memberList,
                                                           [](const auto& row) { return row.memberInfo.rank; }),
                ElementsAre(1, 1, 2, 2, 3));
    EXPECT_THAT(
        ReadRows<VtUILayoutGuildRankingSlot>(*window.m_guildList, [](const auto& row) { return row.guildInfo.Rank; }),
        ElementsAre(1, 3));
}

TEST_F(GameTest, AGuildOfTheHighestLevelBuildsItsGreenhouse) {
    constexpr int32_t greenhouse = 4311;
    LogIn(Account::Member);
    GuildHall& hall = Player().Own<GuildHall>();
    hall.exp = 150'000;
    hall.stock[greenhouse] = 1;
    Play(R"(tap Room_Hud_Menu/Menu
            tap Room_Hud_Menu/Guild
            until Guild_hud_main
            tap Guild_Chat/Fold)");
    // The edit time rises after the player has entered the hall, so the client builds with an
    // outdated view. The greenhouse must still end up in the hall exactly once.
    ChangePlayer(
        [](RequestContext& context) { ++context.player.Own<GuildHall>().editTime; });  // another member edits the hall
    Play(R"(tap tile:8,12
            until GreenHouse_Main
            tap GreenHouse_Main/GreenHouseSlot
            until !GreenHouse_Main)");
    EXPECT_EQ(std::ranges::count(hall.objects, greenhouse, &GuildFieldObject::itemId), 1);
    // The last greenhouse takes its stock entry along, instead of leaving one with a count of 0.
    EXPECT_FALSE(hall.stock.Contains(greenhouse));
}

TEST_F(GameTest, TheHallsBenchIsNotCountedAmongTheMembersOwn) {
    LogIn(Account::Member);
    // Scrolling to item 4571 relies on a bench standing in the hall. If it counted as the member's
    // own, the number at home would be above 1.
    Play(R"(tap Room_Hud_Menu/Menu
            tap Room_Hud_Menu/Guild
            until Guild_hud_main
            scroll item:4571
            tap Guild_hud_main/Home
            tap Select_Move_Space2/Ok
            until Room_Hud_Menu/Decorate
            tap Room_Hud_Menu/Decorate)");
    EXPECT_EQ(CDEditMode::Get()->GetItemCurrentCount(4571), 1) << "at home";
}

TEST_F(GameTest, TheMemberListTellsWhoHasBeenInTheHallAlsoAfterARestart) {
    LogIn(Account::Member);
    // Taken before the player enters, so that visits made during this test have this time or a
    // later one.
    const int64_t before = Server().Now().ToUnixMilliseconds();
    Play("tap Room_Hud_Menu/Menu\n tap Room_Hud_Menu/Guild\n until Guild_hud_main");
    std::set<Text> met;
    for (const auto& [playerId, member] : Server().channels.Get(Player().Own<GuildHall>().channelId).members)
        met.insert(playerId);
    // With the player alone in the channel, the loop below would say nothing about other visitors.
    ASSERT_GT(met.size(), 1u);
    Play("restart");
    GetGuildMembersReq list;
    list.targetGuildId = Player().Own<GuildHall>().guildId;
    // The equality checks both ways: whoever was in the channel has a visit since the start, and
    // whoever wasn't has none.
    for (const GuildMember& member : Server().Act(Player().playerId, list).guildMemberList)
        EXPECT_EQ(member.lastVisitTime >= before, met.contains(member.playerId)) << member.profile->nickname;
}

TEST_F(GameTest, ABlockedMemberIsGoneFromTheHallsList) {
    LogIn(Account::Member);
    Play("tap Room_Hud_Menu/Menu\n tap Room_Hud_Menu/Guild\n until Guild_hud_main\n tap Guild_Chat/Channel");
    // Taken before the block, so that last names a slot that exists while the list has its full
    // length. With four in the channel it is GuildVisitSlot[3]; one blocked member shortens the
    // list and this slot goes.
    const size_t others = Server().channels.Get(Player().Own<GuildHall>().channelId).members.size() - 1;
    const std::string last = "Guild_Chat_Channel_Info/GuildVisitSlot[" + std::to_string(others) + "]";
    Play("expect " + last + R"(
            tap Guild_Chat_Channel_Info/GuildVisitSlot
            tap Profile_Friend/Block
            tap Friend_Block_Ask/Ok
            until Guild_Chat_Channel_Info
            expect !)" +
         last);
}

TEST_F(GameTest, AWorkbenchInTheHallTakesGoldAndStaysAsItIs) {
    LogIn(Account::Member);
    Player().Own<GuildHall>().exp = 14'000;  // enough for the workshop
    // The bench offers no upgrade in the hall. The gold shows while Craft_Ready is open and goes
    // when it closes.
    Play(R"(tap Room_Hud_Menu/Menu
            tap Room_Hud_Menu/Guild
            until Guild_hud_main
            tap Guild_Chat/Fold
            tap item:4501
            until Craft_Select/Filter
            expect !Craft_Select/Upgrade
            tap Craft_Select/Craft_Select_LayoutItem
            expect Room_Hud_Top/Gold
            tap Craft_Ready/Close
            expect !Room_Hud_Top/Gold)");
}

TEST_F(GameTest, ARecipeAtHomeDoesNotLeadToTheHallsBench) {
    constexpr int32_t bench = 4501, wood = 1031;
    LogIn(Account::Member);
    Player().Own<GuildHall>().exp = 14'000;  // enough for the workshop
    // The player then owns a bench that lies in the bag and isn't placed at home. The recipe for
    // wood must not answer this with the question about a visit.
    std::erase_if(Player().fields->velmoraFieldObjects, [](const auto& object) { return object.itemId == bench; });
    PutInBag(bench, 1);
    Play(R"(tap Room_Hud_Menu/Menu
            tap Room_Hud_Menu/Guild
            until Guild_hud_main
            tap Guild_hud_main/Home
            tap Select_Move_Space2/Ok
            until Room_Hud_Menu/Decorate)");
    VtUIMode::WindowItemInfo()->SetShowItemInfo({.Item_ID = wood});
    Play(R"(until invenroty_popup_info/ItemRecipeSlot
            tap invenroty_popup_info/ItemRecipeSlot
            expect !MainField_Visit_Ask)");
}

TEST_F(GameTest, AnEditOfTheHallBeginsWithWhatOthersHaveLeftThere) {
    constexpr int32_t chair = 4003;
    LogIn(Account::Member);
    const auto countChairs = [&] {
        return std::ranges::count(Player().Own<GuildHall>().objects, chair, &GuildFieldObject::itemId);
    };
    Play(R"(tap Room_Hud_Menu/Menu
            tap Room_Hud_Menu/Guild
            until Guild_hud_main
            tap Guild_Chat/Fold)");
    const auto before = countChairs();
    ChangePlayer([=](RequestContext& context) {
        GuildHall& hall = context.player.Own<GuildHall>();
        // This is a copy rather than a reference, as push_back() may move the elements. The raised
        // ID keeps it apart from the chair it is copied from. The dereference needs a chair in the
        // hall.
        GuildFieldObject moved = *std::ranges::find(hall.objects, chair, &GuildFieldObject::itemId);
        moved.id += 1'000'000;
        moved.posX = 21, moved.posY = 14;
        hall.objects.push_back(moved);
        ++hall.editTime;
    });
    // Another member has changed the hall, so the first edit loads the stock again. The second edit doesn't load it.
    for (const auto& [tile, stockLoads] : {std::pair("tile:21,17", 1), {"tile:23,17", 0}}) {
        const long loaded = CountAsked<StackItemGetReq>();
        Play("tap Guild_Hud_Group_RT/Decorate\nwait 1\ndrag Room_Hud_BottomEdit/EditSlot[1] " + std::string(tile));
        Play(R"(tap Room_Menu_Focus_Edit/Confirm
                tap Room_Menu_Focus_Edit/Cancel
                tap Room_Hud_BottomEdit/Save
                until Guild_hud_main)");
        EXPECT_EQ(CountAsked<StackItemGetReq>(), loaded + stockLoads);
    }
    // One chair comes from the other member and one from each of the two edits. A save that
    // replaced the hall with the client's old view would lose the first and give before + 2.
    EXPECT_EQ(countChairs(), before + 3);
}

}  // namespace
