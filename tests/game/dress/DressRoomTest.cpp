// Tests of the dress room: trying clothes on, selling them, saving the outfit, and changing the body.
#include "game/dress/DressTest.h"
#include "game/dress/room/VtUILayoutDressRoomSlot.h"
#include "game/dress/room/VtUIWindowDressroomFilterPopup.h"
#include "game/dress/room/VtUIWindowDressRoomInventoryExtend.h"
#include "game/edit/CDEditModeInventory.h"
#include "generated/data/DBC_CharPartData.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/enums/eVtUIMode.h"
#include "generated/enums/eVtWindowType.h"
#include "generated/enums/Ref_BuffDesc.h"
#include "generated/enums/Type_CharPartType.h"
#include "ui/layout/VtUILayoutScrollView.h"
#include "ui/layout/VtUIPanelIndicatorMgr.h"

using namespace testing;

namespace {

class DressRoomTest : public DressTest {
protected:
    // Gives the ids of the items in the list, in the list's order. Rows without slot data and
    // empty cells are passed over.
    static std::vector<int32_t> Listed() {
        std::vector<int32_t> itemIds;
        for (const auto& row : Room().SlotLayout->GetLayoutItems())
            if (const auto* data = row->GetDrawData<VtUILayoutDressRoomSlot::ItemSlotData>(); data && data->Item)
                itemIds.push_back(data->Item->Item_ID);
        return itemIds;
    }
    static void Search(const std::string& word) { Room().OnDressroomSearch(word); }
    size_t CountAskedEndingIn(std::string_view ending) {
        return size_t(
            std::ranges::count_if(Server().asked, [&](const std::string& url) { return url.ends_with(ending); }));
    }
};

TEST_F(DressRoomTest, ASavedOutfitAndItsSalesHoldAfterARestart) {
    Open();
    for (const int32_t item : {dress, bob, glasses, strawHat}) TryOn(item);
    // An Outfit has the hair first, the clothes at index 2 and the four accessories at 3 to 6,
    // with 0 for an empty place.
    const Outfit outfit{bob, 0, dress, strawHat, glasses, 0, 0};  // the hat has replaced the pin
    EXPECT_EQ(OutfitOf(Look()), outfit);
    EXPECT_THAT(Listed(), AllOf(Contains(pin), Not(Contains(dress))));
    const int64_t gold = Me().Profile->Gold() + Owned(pin)->ItemData()->SellPriceValue;
    EXPECT_TRUE(MarkForSale(pin));
    EXPECT_FALSE(Room().AddItemSell());
    // The sale so far exists only in the edit profile, which already counts the pin's price. The
    // player's own records still agree with the server.
    EXPECT_EQ(CDEditMode::Get()->EditProfile->Gold(), gold);
    EXPECT_THAT(Differences(), IsEmpty());

    Play("wait 1\n tap Dressroom_main/Save");
    EXPECT_FALSE(Look().IsEnabledConfirm());
    // The first pass checks the game's state right after the save, the second what a restart loads
    // from the server.
    for (const char* steps : {"", "restart"}) {
        Play(steps);
        EXPECT_EQ(OutfitOf(*Me().Char), outfit);
        EXPECT_EQ(Me().Profile->Gold(), gold);
        EXPECT_FALSE(Me().Inventory->IsHaveUniqItem(pin));
        EXPECT_EQ(Me().GetBuffValue(Ref_BuffDesc::BN_FARMEXP), 10);
        EXPECT_THAT(Differences(), IsEmpty());
    }
}

TEST_F(DressRoomTest, UndoLeavesNoTraceInThePlayersRecords) {
    Open();
    const Outfit before = OutfitOf(Look());
    // Dropping the pin at this point takes it off, so the glasses get slot 1 and the pin comes
    // back into slot 2.
    Play("drag Dressroom_main/Accessory1/Item at:360,500");
    TryOn(glasses);
    TryOn(pin);
    EXPECT_EQ(OutfitOf(Look()), (Outfit{0, 0, 0, glasses, pin, 0, 0}));
    MarkForSale(dress);
    Play("wait 1\n tap Dressroom_main/Undo\n tap Dressroom_Revert/Ok");
    EXPECT_EQ(OutfitOf(Look()), before);
    // The trial moved the pin to slot 2, so this record would show another slot if the edit had
    // stayed in the player's own item.
    EXPECT_EQ(Owned(pin)->AccessorySlot, Type_AccessorySlot::ACC_SLOT_1);
    EXPECT_EQ(CDEditMode::Get()->EditProfile->Gold(), Me().Profile->Gold());
    EXPECT_THAT(Listed(), Contains(dress));
}

TEST_F(DressRoomTest, AFifthAccessoryReplacesTheOneThatThePlayerPointsAt) {
    Open();
    for (const int32_t item : {glasses, scarf, backpack}) TryOn(item);
    TryOn(earmuffs);
    // The four slots are full, so trying on earmuffs changes nothing until the chooser names the
    // slot to give up.
    EXPECT_EQ(OutfitOf(Look()), (Outfit{0, 0, 0, pin, glasses, scarf, backpack}));
    Play("wait 0.3\n shot dress-chooser.png\n tap Chooser/Accessory3\n expect !Dressroom_main/Chooser");
    EXPECT_EQ(OutfitOf(Look()), (Outfit{0, 0, 0, pin, glasses, earmuffs, backpack}));

    Search(Owned(scarf)->ItemData()->GetName());
    // The search leaves the wanted item first in the list, where the drag picks it up. A drop on a
    // worn accessory replaces it without the chooser: the scarf takes the backpack's place, and
    // below, the backpack takes the pin's.
    Play("wait 0.1\n drag Dress_inven_LayoutItem at:70,700 at:480,400");
    EXPECT_EQ(OutfitOf(Look()), (Outfit{0, 0, 0, pin, glasses, earmuffs, scarf}));
    Search(Owned(backpack)->ItemData()->GetName());
    Play("wait 0.1\n drag Dress_inven_LayoutItem at:70,700 at:240,690");
    EXPECT_EQ(OutfitOf(Look()), (Outfit{0, 0, 0, backpack, glasses, earmuffs, scarf}));
}

TEST_F(DressRoomTest, ADragThatLeadsNowhereKeepsTheOutfit) {
    Open();
    const Outfit before = OutfitOf(Look());
    Play("drag Dress_inven_LayoutItem at:70,600 at:300,1000");
    // The pin is dragged away and back to its own place in one move, so it must not count as taken
    // off.
    Play("drag Dressroom_main/Accessory1/Item at:360,500 at:62,676\n expect Dressroom_main/Accessory1/Item");
    // Something taken off needs a free place in the inventory, so with a full one the pin has to
    // stay on.
    CDEditMode::Get()->EditInventory->SetIsDressRoomInvenFull(true);
    Play("drag Dressroom_main/Accessory1/Item at:360,500\n expect Dressroom_main/Accessory1/Item");
    EXPECT_EQ(OutfitOf(Look()), before);
    EXPECT_FALSE(Look().IsEnabledConfirm());
}

TEST_F(DressRoomTest, ClothesThatAreTakenOffNeedASlot) {
    Open();
    TryOn(dress);
    Room().OnCharPreviewItemEquip();
    Settle();
    const CDInventory& slots = *CDEditMode::Get()->EditInventory;
    // The dress is saved as worn by now, and worn clothes don't count as used slots. Taking it off
    // therefore needs one more slot, from before to before + 1.
    const int32_t before = slots.CurrentUniqueSlotCount();
    ASSERT_TRUE(Room().EquipItemClear(Owned(dress), true));
    EXPECT_EQ(slots.CurrentUniqueSlotCount(), before + 1);
}

TEST_F(DressRoomTest, ALookIsKeptWhileThePlayerGetsGems) {
    ServerWallet().cashFree = ServerWallet().cashPay = 0;
    Open();
    Play("tap Dressroom_main/ToLooks");
    const int32_t face = Look().FaceSkinDataID();
    // Tries each other face that this body can have in the dress room; the last one stays chosen.
    for (const Row<DBC_CharPartData> part : DBC_CharPartData::GetAll())
        if (part->CharPartType == Type_CharPartType::FACESKIN && part->IsDressroom &&
            int32_t(part->ReqBodyType) == Look().Char_ID() && part->CharPartId != face)
            Room().SelectPartItem(*part);
    const int32_t chosen = Look().FaceSkinDataID();
    // Without another face in the data, the checks below would pass without testing anything, so
    // the test stops here.
    ASSERT_NE(chosen, face);
    // There are no gems, so applying the look leads to the shop instead of the payment, and the
    // way back must restore the edit.
    Room().OnCharPreviewItemEquip();
    Play("tap NotEnough_Cash/Ok\nexpect Shop_Cash\nback\nuntil Dressroom_main/Looks/Apply");
    Settle();
    EXPECT_EQ(Look().FaceSkinDataID(), chosen);
    EXPECT_TRUE(Look().IsEnabledConfirm());
}

TEST_F(DressRoomTest, AnOutfitIsKeptWhileThePlayerGetsGems) {
    ServerWallet().cashFree = ServerWallet().cashPay = 0;
    Open();
    TryOn(dress);
    MarkForSale(pin);
    const int64_t gold = CDEditMode::Get()->EditProfile->Gold();
    // The lack of gems comes up while buying space, not while saving, so the unsaved outfit and
    // the sale have to survive the visit to the shop.
    Play(R"(wait 1
            tap Dressroom_main/Space
            tap invenroty_popup_expand/Buy
            tap NotEnough_Cash/Ok
            until Shop_Cash
            back
            until Dressroom_main/Save)");
    EXPECT_EQ(OutfitOf(Look()), (Outfit{0, 0, dress, 0, 0, 0, 0}));
    EXPECT_EQ(CDEditMode::Get()->EditProfile->Gold(), gold);
    EXPECT_THAT(Listed(), AllOf(Not(Contains(dress)), Not(Contains(pin))));
    Play("back\n tap Dressroom_main/Undo\n tap Dressroom_Revert/Ok");
    EXPECT_EQ(OutfitOf(Look())[3], pin);
    EXPECT_EQ(CDEditMode::Get()->EditProfile->Gold(), Me().Profile->Gold());

    TryOn(dress);
    Play("wait 1\n tap Dressroom_main/Dye\n tap Dressroom_Exit_Confirm/Cancel\n until Dye_Main\n back");
    EXPECT_EQ(OutfitOf(Look())[2], 0) << "what the player discards before dyeing is gone";
}

TEST_F(DressRoomTest, AnOutfitThatThePlayerDiscardsOrLeavesBehindIsGone) {
    // Without any dye, the way to the dye window ends in the box
    // Dressroom_Exit_Move_To_Dye_Failed, which two of the cases below need.
    Player().info->stackItemInventory.clear();
    Open();
    const auto change = [] {
        TryOn(dress);
        MarkForSale(pin);
    };
    const auto expectUnchanged = [] {
        EXPECT_FALSE(Look().IsEnabledConfirm());
        EXPECT_THAT(Listed(), Contains(dress));
    };
    change();
    Play(R"(wait 1
            tap Dressroom_main/Dye
            tap Dressroom_Exit_Confirm/Cancel
            tap Dressroom_Exit_Move_To_Dye_Failed/Cancel
            wait 1)");
    expectUnchanged();

    change();
    Play(R"(wait 1
            tap Dressroom_main/Dye
            tap Dressroom_Exit_Confirm/Cancel
            tap Dressroom_Exit_Move_To_Dye_Failed/Ok
            until Shop_Main
            back
            until Dressroom_main/Save)");
    expectUnchanged();

    change();
    // This jump doesn't pass the exit question, so the edit has to be dropped without the player's
    // answer.
    VtUIMode::Begin(eVtUIMode::Shop_Cash, VtUIMode::useWindowTask);
    Play("until Shop_Cash");
    VtUIMode::Begin(eVtUIMode::Room, VtUIMode::useWindowTask);
    Play("until Room_Hud_Menu\n tap Room_Hud_Menu/Wardrobe\n until Dressroom_main/Save");
    expectUnchanged();
}

TEST_F(DressRoomTest, LeavingFromTheCashShopEndsTheEditOfTheBody) {
    Open();
    Play("tap Dressroom_main/ToLooks\n tap BodyPartSlot[2]");
    // The new body is chosen but not applied when the player leaves. The long way home through a
    // friend's room must not bring the choice back.
    VtUIMode::Begin(eVtUIMode::Shop_Cash, VtUIMode::useWindowTask);
    Play(R"(until Shop_Cash
            tap Room_Hud_Top/Profile
            tap Profile_Main/Show
            tap Profile_Main/VisitSlot
            until Profile_Friend/Visit
            tap Profile_Friend/Visit
            until Friend_home_main/Home
            tap Friend_home_main/Home
            until Room_Hud_Menu
            tap Room_Hud_Menu/Wardrobe
            tap Dressroom_main/Tabs/Clothes)");
    EXPECT_FALSE(Look().IsEnabledConfirm());
}

TEST_F(DressRoomTest, SavingOnTheWayOutSendsTheOutfitThatWasConfirmed) {
    Open();
    TryOn(dress);
    Play("tap Dressroom_main/Top/Close");
    // The two seconds make the save wait in the queue while the room closes. It must carry the
    // outfit as it was confirmed, since the edit may be gone by the time it is sent. The lambda
    // captures nothing, so its coroutine may outlive it.
    VtTask::Request([]() -> Routine { co_await Seconds(2); }());  // keeps the task queue busy
    Play("tap Dressroom_Exit_Confirm/Ok\n wait 3\n expect !Dressroom_main");
    EXPECT_EQ(OutfitOf(*Me().Char), (Outfit{0, 0, dress, pin, 0, 0, 0}));
    EXPECT_THAT(Differences(), IsEmpty());
}

TEST_F(DressRoomTest, ARefusedSaveKeepsTheEditAndLeadsNowhere) {
    AllowError("GameServerError");
    Open();
    TryOn(dress);
    for (const std::string button : {"Dye", "ToLooks/Ask"}) {
        // One refusal is set up for each button. The last way below meets none, and the same steps
        // then save the dress and lead on.
        Server().Spoil<CharChangeEquipReq>({.refuse = Ref_CmdResult::MARKET_DRESSROOM_IS_FULL});
        Play("tap Dressroom_main/" + button + "\n tap Dressroom_Exit_Confirm/Ok");
        if (ScriptedGame::GetTopBox()) Play("tap text:확인");
        Play("expect Dressroom_main/Save");
        EXPECT_EQ(OutfitOf(Look())[2], dress);
    }
    Play("tap Dressroom_main/ToLooks/Ask\n tap Dressroom_Exit_Confirm/Ok\n expect Dressroom_main/Apply");
    EXPECT_EQ(OutfitOf(*Me().Char)[2], dress);
}

TEST_F(DressRoomTest, UnsavedClothesAreNoChangeOfTheBody) {
    Open();
    TryOn(dress);
    Play("tap Dressroom_main/ToLooks/Ask\n tap Dressroom_Exit_Confirm/Cancel\n expect Dressroom_main/Apply");
    EXPECT_FALSE(Look().IsEnabledConfirm());
    // The dress was discarded on the way to the looks, so applying finds nothing to change and
    // asks neither the player for gems nor the server for a change.
    Room().OnCharPreviewItemEquip();
    Play("expect !Cash_Pay_Ask");
    EXPECT_EQ(CountAskedEndingIn("change/part") + CountAskedEndingIn("change/equipment"), 0u);
}

TEST_F(DressRoomTest, ANewBodyCostsItsPriceAndWearsNothing) {
    // 30 gems pay for one body at 20, and the 10 left don't pay for a second.
    ServerWallet().cashFree = 30;
    ServerWallet().cashPay = 0;
    Open();
    const int64_t cash = Me().Profile->Cash();
    Play(R"(tap Dressroom_main/ToLooks
            tap BodyPartSlot[2]
            tap BodyPartSlot[1])");
    EXPECT_EQ(OutfitOf(Look())[3], pin);
    EXPECT_FALSE(Look().IsEnabledConfirm());
    // Tapping the chosen body again must not reset the skin colour picked in between, which is why
    // 5203 is expected after the restart.
    Play(R"(tap BodyPartSlot[2]
            tap Dressroom_main/Tabs/Skin
            tap BodyPartSlot[3]
            tap Dressroom_main/Tabs/Body
            tap BodyPartSlot[2]
            tap Dressroom_main/Apply)");
    EXPECT_TRUE(Look().EnoughPrice());
    Play("tap Cash_Pay_Ask/Ok\n tap Change_Nickname_Suggest/Cancel");
    EXPECT_FALSE(Look().EnoughPrice()) << "what is left doesn't pay for another body";
    Play("tap Dressroom_main/ToDress");
    EXPECT_EQ(Listed().back(), pin);  // the new body can't wear the pin, so the pin comes last
    Search(Owned(pin)->ItemData()->GetName());
    Play("wait 0.1\n drag Dress_inven_LayoutItem at:70,700 at:360,400");
    // The parentheses make seven zeros, an outfit with nothing on; braces would make a single 7.
    EXPECT_EQ(OutfitOf(Look()), Outfit(7));

    Play("restart");
    EXPECT_EQ(std::tuple(Me().Char->Char_ID(), Me().Char->BodyColorDataID(), Me().Profile->Cash()),
              std::tuple(200, 5203, cash - 20));
    EXPECT_THAT(Differences(), IsEmpty());
}

TEST_F(DressRoomTest, ClothesThatANewBodyTookOffAreNoLossOfTheNextOutfit) {
    Open();
    TryOn(strawHat);
    // The new body has taken off the saved straw hat. Its buff must not appear as a loss, so Row1
    // of the buff changes stays away.
    Play(R"(tap Dressroom_main/Save
            tap Dressroom_main/ToLooks
            tap BodyPartSlot[2]
            tap Dressroom_main/Apply
            tap Cash_Pay_Ask/Ok
            tap Change_Nickname_Suggest/Cancel
            tap Dressroom_main/Tabs/Face
            tap BodyPartSlot[3]
            tap ToDress/Ask
            tap Dressroom_Change_Exit_Confirm/Ok
            expect Dressroom_main/Save
            expect !Dressroom_main/Row1)");
}

TEST_F(DressRoomTest, BothPopupsSellMoreSpaceForClothes) {
    // Counts cells with or without an item, so the result is the room for clothes and not the
    // number owned.
    const auto countCells = [] {
        return std::ranges::count_if(Room().SlotLayout->GetLayoutItems(), [](const auto& row) {
            return row->template GetDrawData<VtUILayoutDressRoomSlot::ItemSlotData>() != nullptr;
        });
    };
    Open();
    Play("tap Dressroom_main/Space\n tap invenroty_popup_expand/Buy\n tap Cash_Pay_Ask/Ok\n wait 4");
    EXPECT_EQ(countCells(), 100);

    VtUIGlobalWindowMgr::Get()->ShowWindow(eVtWindowType::DressRoom_invenroty_popup_expand, true);
    Play("wait 1\n expect !DressRoom_invenroty_popup_expand");  // the window closes itself: it has no expansion to sell
    CDDressRoomInventoryExtend::Get()->SetDressRoomExtendContext(Me().Inventory->DressRoomExpandDataID() + 1);
    Play(R"(open DressRoom_invenroty_popup_expand
            shot dress-expand.png
            tap DressRoom_invenroty_popup_expand/Buy
            tap Cash_Pay_Ask/Ok
            expect !DressRoom_invenroty_popup_expand)");
    EXPECT_EQ(Me().Inventory->MaxUniqueSlotCount(), 140);
    EXPECT_THAT(Differences(), IsEmpty());
}

TEST_F(DressRoomTest, TheListIsSearchedFilteredAndScrolledToAnItem) {
    game.language = VtLanguage::_Eng;
    Start();
    // The item is asked for before the room is opened, so the request has to wait until Open, and
    // the list then starts away from position 0.
    Room().FocusIndicatorByItemID(bob, eVtIndicatorOption::Normal);
    Open();
    EXPECT_GT(Room().SlotLayout->GetShowPosition().x, 0);
    // Spaces at the ends and the case of letters don't matter.
    Search("  STRAW hat ");
    EXPECT_THAT(Listed(), ElementsAre(strawHat));
    Play("tap Dressroom_main/Tabs/Hair");
    TryOn(bob);
    EXPECT_THAT(Listed(), AllOf(SizeIs(Gt(1u)), Not(Contains(strawHat)))) << "a tab ends the search";

    // Details depend on the chosen buff: Exp shows up only after Farming is picked, and Gold isn't
    // offered for it.
    Play(R"(tap Dressroom_main/Filter
            expect !Popup_Dressroom_Filter/Detail/Exp
            tap Popup_Dressroom_Filter/Buff/Farming
            expect !Popup_Dressroom_Filter/Detail/Gold
            tap Popup_Dressroom_Filter/Detail/Exp
            tap Popup_Dressroom_Filter/Apply)");
    EXPECT_THAT(Listed(), ElementsAre(farmerChecks, strawHat));
    // The stronger buff comes first unless Weakest is chosen, so the same two items swap places.
    Play("tap Dressroom_main/Filter\n tap Order/Weakest\n tap Popup_Dressroom_Filter/Apply");
    EXPECT_THAT(Listed(), ElementsAre(strawHat, farmerChecks));
    TryOn(strawHat);
    EXPECT_THAT(Listed(), ElementsAre(farmerChecks));

    // Quest buffs have no detail "Time", so the detail changes to "All". With "All", no order can be chosen.
    Play("tap Dressroom_main/Filter\n tap Detail/Time\n tap Buff/Quest\n expect Detail/All/On\n expect !Order/Weakest");
    Play("tap Part/HeadAcc\n tap Popup_Dressroom_Filter/Apply");
    EXPECT_THAT(Listed(), UnorderedElementsAre(7125, 70315));
    Play("tap Dressroom_main/Filter\n tap Popup_Dressroom_Filter/Reset");
    EXPECT_GT(Listed().size(), 50u);
    VtUIScroller& list = *Room().SlotLayout;
    list.SetDragAmount(0.5f, 0);
    const float position = list.GetShowPosition().x;
    Room().UpdateDressItemList();
    // At position 0 the next check would hold even if the update reset the list.
    EXPECT_GT(position, 0);
    EXPECT_EQ(list.GetShowPosition().x, position) << "an update of the list keeps its scroll position";
}

TEST_F(DressRoomTest, AnOpenListHasTheRowsOfTheResizedWindow) {
    Open();
    const std::vector<int32_t> clothes = Listed();
    const int32_t rows = Room().SlotLayout->AutoLayoutItemCountForLine;
    const glm::ivec2 usual = Screen::Size();
    for (const glm::ivec2 size : {glm::ivec2(720, 1600), usual}) {
        Screen::SetSize(size);
        Play("wait 0.2");
        // The taller window shows more rows; back at the usual size, the count must shrink again,
        // while the order of the clothes stays the same in both.
        EXPECT_EQ(Room().SlotLayout->AutoLayoutItemCountForLine > rows, size != usual);
        EXPECT_EQ(Listed(), clothes);
    }
}

TEST_F(DressRoomTest, ALostBuffIsShownAsZeroWithoutASign) {
    game.language = VtLanguage::_Eng;
    Open();
    TryOn(farmerChecks);
    Play("tap Dressroom_main/Save\n wait 4");
    // The saved farmerChecks is what the dress is compared with, so the buffs it gave fall to
    // zero.
    TryOn(dress);
    Play("expect Dressroom_main/Row1 Growing time 0%\n expect Dressroom_main/Row2 Harvest experience 0%");
}

TEST_F(DressRoomTest, BuffsAreComparedWithThePlayersPresentOnes) {
    using enum BuffValueInfo::eBuffValueStatus;
    using enum Ref_BuffDesc;
    Start();
    const BuffValues before{
        {BN_FARMEXP, 10}, {BN_CRAFTEXP, 3}, {BN_RARERATE, 5}, {.BuffDesc = BN_FARMGETITEM005, .ItemId = 1001}};
    // Plain buffs are matched by kind: 10 to 15 gives 15 with +5, and a lost 3 gives 0 with -3.
    // Buffs with an item are matched by the item too, so 1001 and 1002 make one removed and one
    // added row, each with the item id as its value.
    const BuffValues after{{BN_FARMEXP, 15}, {BN_RARERATE, 5}, {.BuffDesc = BN_FARMGETITEM005, .ItemId = 1002}};
    std::vector<std::tuple<int32_t, int32_t, BuffValueInfo::eBuffValueStatus>> rows;
    for (const BuffValueInfo& row : CompareBuffs(before, after))
        rows.emplace_back(row.GetValue(), row.ChangeValue, row.CurBuffValueStatus);
    EXPECT_THAT(rows, ElementsAre(FieldsAre(15, 5, Increased), FieldsAre(0, -3, Decreased), FieldsAre(5, 0, None),
                                  FieldsAre(1001, 0, Removed), FieldsAre(1002, 0, Added)));
}

}  // namespace
