// Tests the dyeing of hair and clothes, and the preview of a dye's colours.
#include "game/characters/VtObjectHandler.h"
#include "game/dress/DressTest.h"
#include "game/dress/dye/CDDye.h"
#include "game/dress/dye/VtRequestDye.h"
#include "game/dress/dye/VtUILayoutDyeColorSlot.h"
#include "game/dress/dye/VtUIWindowDyeMain.h"
#include "game/dress/dye/VtUIWindowDyePreview.h"
#include "game/dress/dye/VtUIWindowDyeReady.h"
#include "generated/data/DBC_ColorListData.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/enums/eVtUIMode.h"
#include "ui/layout/VtUILayoutScrollView.h"

using namespace testing;

namespace {

// Choose goes straight to the dye screen, without passing through the dress room. Tests that end
// with Differences() compare the client's own records with the server's data, so a colour or
// bottle count that only one side has changed shows up as a line.
class DyeTest : public DressTest {
protected:
    // The cases below show how these differ: bob has one area to dye and bunches has two, and
    // twoToneDye reaches only the first area of bunches while threeToneDye reaches both.
    static constexpr int32_t hairDye = 6021, clothDye = 6023, twoToneDye = 6026, threeToneDye = 6027, bunches = 7202;

    static VtUIWindowDyeMain& Screen() { return *VtUIMode::WindowDyeMain(); }
    static CDDye& Shown() { return *CDDye::Get(); }
    static CDInventory::Stack Dye(int32_t itemId) { return Me().Inventory->GetStackItem(itemId); }
    static int32_t Count(int32_t itemId) { return Me().Inventory->GetStackItemCount(itemId); }
    // Reads the colours from the look being edited, not from the inventory, so it shows a colour
    // that is only being tried. The result has the form "area A/area B", as in "115/120" for the
    // undyed dress.
    static std::string Tried(int32_t itemId) { return ColorsOf(*Look().GetEquipItem(*Owned(itemId))); }

    // With target 0 no item is passed on, and the screen picks one by itself.
    void Choose(int32_t dye, int32_t target) {
        Start();
        Screen().OpenDyeItemUI(Dye(dye), target ? Owned(target) : nullptr, false);
        Settle();
    }
    // The first tap only opens the ready window. The second one, inside that window, confirms the
    // dyeing.
    void Confirm() { Play("tap Dye_Main/Card/Dye\ntap Dye_Ready/Body/Dye"); }
    // TryOn alone changes only the edited look. Saving makes the item part of the outfit, so that
    // the "worn" lines of Differences() cover its colours too.
    void Wear(int32_t itemId) {
        Open();
        TryOn(itemId);
        Play("tap Dressroom_main/Save");
        PlayOn();
    }
};

TEST_F(DyeTest, OneAreaIsDyedAndTheItemPutOn) {
    Choose(clothDye, dress);
    const int32_t dyes = Count(clothDye);
    // Area A is the one that is dyed unless another is chosen. After this tap only area B is dyed,
    // which is why A must still be 115 at the end.
    Play("tap Dye_Main/Areas/Second");
    // Drops the calls made so far, so that the indices into `reports` below count from the dyeing.
    Platform().ForgetCalls();
    Confirm();
    Play("until Dye_Result");
    EXPECT_EQ(Count(clothDye), dyes - 1);
    EXPECT_EQ(Owned(dress)->SkinColorIdA(), 115);
    // The colour is drawn by chance from the list of the dye, the same four that the preview runs
    // through, so only membership can be checked.
    EXPECT_THAT(Owned(dress)->SkinColorIdB(), AnyOf(113, 117, 118, 120));
    const auto reports = Platform().GetCalls("Stash");
    // Stops the test if the count differs, since the next line reads the second report by its
    // index.
    ASSERT_THAT(reports, SizeIs(2));
    EXPECT_EQ(reports[1].arguments[1].At(2).ToString(), "ColorB");

    Play("tap Dye_Result/Wear\ntap Dye_Result/Ok\nexpect !Dye_Result");
    EXPECT_TRUE(Me().Char->IsEquipItemId(dress));
    EXPECT_EQ(Screen().SelectItem_UniqueKey(), Owned(dress)->Item_UniqueKey);
    EXPECT_THAT(Differences(), IsEmpty());

    // The player wears the dress now, so the next result doesn't offer to put it on.
    PlayOn();
    Choose(6024, dress);
    Confirm();
    Play("until Dye_Result\nexpect !Dye_Result/Wear\ntap Dye_Result/Ok\ntap Dye_Main/Close");
    EXPECT_THAT(Differences(), IsEmpty());
    EXPECT_TRUE(VtObjectHandler::UniqueRoomCharHandler->IsObjectActive());
    // The first comparisons look at what the client has kept up to date while running; this one
    // looks at what it has after a new start.
    Play("restart");
    EXPECT_THAT(Differences(), IsEmpty());
}

TEST_F(DyeTest, TryingADyeChangesNothingThatThePlayerHas) {
    // The dress must be worn, or a preview that leaked into the player's real look would not
    // appear among the "worn" lines.
    Wear(dress);
    Choose(clothDye, dress);
    std::set<std::string> seen;
    // Takes five samples, at 0 to 4 seconds. The preview has four colours, so the samples are
    // enough to see each of them once if it moves on every second.
    for (int second = 0; second < 5; ++second, game.Wait(1)) seen.insert(Tried(dress));
    // The set sorts its strings, so the order here is not the order of the preview. Area B stays
    // at 120, and the dress's own 115 is not among the tried colours.
    EXPECT_THAT(seen, ElementsAre("113/120", "117/120", "118/120", "120/120"));
    EXPECT_THAT(Differences(), IsEmpty());
    // Neither of these can colour the dress: 0 is no dye at all, and the other is for hair. The
    // wait is long enough for a preview that was still running to change the colour again.
    for (const int32_t unfit : {0, hairDye}) {
        Screen().SetDyeItem(Dye(unfit));
        game.Wait(2);
        EXPECT_EQ(Tried(dress), "115/120");
    }
}

TEST_F(DyeTest, DuringTheDyeingTheItemHasItsOldColour) {
    Choose(clothDye, dress);
    game.Wait(2);
    // Makes sure that the preview is showing another colour at this point. Otherwise the last
    // check would pass even if the old colour was never put back.
    EXPECT_NE(Tried(dress), "115/120");
    // Stops in the middle of the dyeing, with the loading window open. A preview that went on
    // behind it would have moved to a new colour within the 1.5 seconds.
    Play("tap Dye_Main/Card/Dye\nhurry tap Dye_Ready/Body/Dye\nuntil Craft_Loading\nwait 1.5");
    EXPECT_EQ(Tried(dress), "115/120");
}

TEST_F(DyeTest, OnlyAreasThatTheDyeFitsAreOffered) {
    Open();
    Play("tap Dressroom_main/Dye\nexpect Dye_Main/Choose\ntap Dye_Main/Close\nexpect Dressroom_main");
    Choose(hairDye, 0);
    EXPECT_TRUE(Shown().IsColorPartIVisible()) << "it opens on something that the dye works on";
    const struct {
        int32_t dye, target;
        bool hasAreaA, hasAreaB;
    } cases[] = {{hairDye, bunches, true, true},      {twoToneDye, bunches, true, false},
                 {threeToneDye, bunches, true, true}, {hairDye, bob, true, false},
                 {hairDye, dress, false, false},      {clothDye, glasses, false, false}};
    for (const auto& [dye, target, hasAreaA, hasAreaB] : cases) {
        SCOPED_TRACE(target);
        // Each case starts without a dye and with bob selected, so the areas of the case before
        // can't carry over. The dye is set before the target, so selecting the target has to work
        // out the areas anew.
        Screen().SetDyeItem(nullptr);
        Screen().SelectItem(Owned(bob));
        Screen().SetDyeItem(Dye(dye));
        Screen().SelectItem(Owned(target));
        EXPECT_EQ(Shown().IsColorA(), hasAreaA);
        EXPECT_EQ(Shown().IsColorB(), hasAreaB);
        // No case offers area B alone. Area A therefore also tells whether anything can be dyed,
        // and with it whether a warning is shown and whether the ready window opens.
        EXPECT_EQ(Shown().MsgWarning().empty(), hasAreaA);
        Screen().OnClickDye();
        EXPECT_EQ(VtUIMode::WindowDyeReady().IsShown(), hasAreaA);
        // Without this, a window left open by one case would make IsShown() true in the next.
        VtUIWindow::ForceCloseWindow(VtUIMode::WindowDyeReady().GetWindow());
    }
}

TEST_F(DyeTest, UsingTheLastDyeClosesTheWindow) {
    // The server's stock is changed before Choose starts the game, so the player comes in with a
    // single bottle and no other dye to fall back on.
    Player().info->stackItemInventory[clothDye].count = 1;
    for (int32_t dye = 6021; dye <= 6027; ++dye)
        if (dye != clothDye) Player().info->stackItemInventory.Remove(dye);
    Choose(clothDye, dress);
    Confirm();
    // Nothing taps Dye_Main/Close here: the screen has to close by itself once the result is
    // agreed to.
    Play("until Dye_Result\ntap Dye_Result/Ok\nexpect !Dye_Main");
    EXPECT_EQ(VtUIMode::Current(), eVtUIMode::Room);
    EXPECT_TRUE(VtObjectHandler::UniqueRoomCharHandler->IsObjectActive());
    Play("tap Dressroom_Exit_Move_To_Dye_Failed/Ok\nuntil Shop_Main");
}

TEST_F(DyeTest, TheQueueGoesOnWhenTheProgressWindowIsTakenAway) {
    Choose(clothDye, dress);
    // Sent without Ask, which would settle the game and so leave no moment in which the dyeing is
    // still under way.
    VtTask::Request(VtRequest::_DyeItem({clothDye, Owned(dress)->Item_UniqueKey}));
    game.Wait(1);
    VtUIMode::Begin(eVtUIMode::Room);
    // This request waits in the queue behind the dyeing. It can finish only if the dyeing also
    // ends after its window has gone.
    Ask(VtRequest::_UsePerfume(rose, 0));
    EXPECT_THAT(Me().Perfume->GetItemIDList(), ElementsAre(rose));
    EXPECT_THAT(Differences(), IsEmpty());
}

TEST_F(DyeTest, ABusyQueueSendsWhatWasConfirmed) {
    Choose(clothDye, dress);
    const int32_t dyes = Count(clothDye), hairDyes = Count(hairDye);
    Play("tap Dye_Main/Areas/Second\ntap Dye_Main/Card/Dye");
    const auto isBusy = std::make_shared<bool>(true);
    // The flag is passed as a parameter because a coroutine keeps its parameters in its own frame.
    // A capture would live in the lambda, which is destroyed at the end of this statement while
    // the coroutine still runs.
    VtTask::Request([](std::shared_ptr<bool> goesOn) -> Routine {
        while (*goesOn) co_await NextFrame();
    }(isBusy));
    VtUIWindowDyeReady& ready = *VtUIMode::WindowDyeReady();
    ready.OnClickDye();
    game.Wait(1);
    // The confirmed request is still waiting when the window is filled with another dye and item
    // and then closed. It must use the values from the moment of the click, so one clothDye is
    // spent and no hairDye.
    ready.OpenDyeReadyUI(Dye(hairDye), Owned(bob), true);
    ready.ForceCloseWindow();
    *isBusy = false;
    Play("until Dye_Result");
    EXPECT_EQ(Count(clothDye), dyes - 1);
    EXPECT_EQ(Count(hairDye), hairDyes);
    EXPECT_EQ(Owned(dress)->SkinColorIdA(), 115);
    EXPECT_THAT(Differences(), IsEmpty());
}

TEST_F(DyeTest, ScrollingThePreviewKeepsTheChosenColour) {
    Wear(dress);
    static DBC_ItemData dye;  // static, since the window keeps a reference to it
    dye = *DBC_ItemData::GetData(clothDye, true);
    // Twelve colours make the list long enough for the chosen cell to leave the view when the last
    // one is centred.
    dye.DyeColorIdListArray = {111, 112, 113, 114, 115, 116, 117, 118, 119, 120, 131, 132};
    VtUIWindowDyePreview& preview = *VtUIMode::WindowDyePreview();
    preview.ShowDyePreview(&dye);
    Settle();
    // Sample[2] is the second cell, which has the colour 112.
    Play("tap Dye_Preview/Colors/Sample[2]");
    VtUILayoutScrollView& list = *preview.m_scrollView;
    // Scrolls to a cell, and returns the colours that are marked as selected.
    const auto getMarkedAt = [&](size_t index) {
        list.FocusLayoutRect(list.GetLayoutItems()[index].get(), eVtLayoutAlign::Center, 0);
        game.Wait(1);
        std::vector<int32_t> marked;
        // Only the cells being drawn are looked at, and each is asked for the colour that it shows
        // now, so a mark that stuck to a cell with a new colour is found.
        for (auto* cell : list.FindDrawItems<VtUILayoutDyeColorSlot>(true, true))
            if (cell->m_Selected->IsActive())
                marked.push_back(cell->GetDrawData<VtUILayoutDyeColorSlot::ItemSlotData>()->ColorListData->ColorId);
        return marked;
    };
    EXPECT_THAT(getMarkedAt(11), IsEmpty());
    EXPECT_THAT(getMarkedAt(0), ElementsAre(112));
    EXPECT_EQ(Tried(dress), "112/120");
}

TEST_F(DyeTest, ThePreviewPaintsTheSelectedAreas) {
    Wear(dress);
    VtUIWindowDyePreview& preview = *VtUIMode::WindowDyePreview();
    preview.ShowDyePreview(DBC_ItemData::GetData(clothDye, true));
    Settle();
    Play("expect ToolTip_DyeColor");  // the tooltip with the name of the first colour
    EXPECT_EQ(Tried(dress), "113/120");
    // Clothes2 is added to Clothes1, so the next colour goes to both areas. The tap on Hair has no
    // effect, since this dye is for clothes.
    Play("tap Dye_Preview/Clothes2\ntap Dye_Preview/Hair");
    preview.SetDyeSkinColorId(117);
    EXPECT_EQ(Tried(dress), "117/117");
    EXPECT_FALSE(CDDyePreview::Get()->IsSelectHair());
    // A second tap takes the area out of the selection. It returns to its own 115, while the other
    // area keeps the tried 117.
    Play("tap Dye_Preview/Clothes1");
    EXPECT_EQ(Tried(dress), "115/117");
    EXPECT_THAT(Differences(), IsEmpty());
}

TEST_F(DyeTest, TheServerRefusesWhatDoesNotFit) {
    AllowError("");
    // This dye would fit the dress, so its case below is refused for the missing bottle alone.
    Player().info->stackItemInventory.Remove(6024);
    Start();
    // In order: a hair dye on clothes, the second area of hair that has only one, a dye that the
    // player lacks, a perfume, an item without areas, and a key in place of an owned item.
    const struct {
        int32_t dye, target;
        bool isAreaA;
    } cases[] = {{hairDye, dress, true}, {hairDye, bob, false},     {6024, dress, true},
                 {rose, dress, true},    {clothDye, glasses, true}, {clothDye, 0, true}};
    for (const auto& [dye, target, isAreaA] : cases) {
        ItemChangeColorReq req;
        req.dyeItemId = dye, req.dressroomItemId = target ? Owned(target)->Item_UniqueKey : 1, req.dyeColorA = isAreaA;
        EXPECT_TRUE(IsRefused(req)) << dye << " " << target;
    }
}

TEST_F(DyeTest, EachBottleBringsAnotherColour) {
    Player().info->stackItemInventory[clothDye].count = 20;
    Start();
    ItemChangeColorReq req;
    req.dyeItemId = clothDye, req.dressroomItemId = Owned(dress)->Item_UniqueKey, req.dyeColorA = true;
    // A reference into the server's data, so it follows each dyeing. `before` has to be a copy.
    const int32_t& colour = Player().info->dressroomItems.Find(req.dressroomItemId)->skinColorIdA;
    // The first round leaves 115, which this dye doesn't contain. If all four colours were equally
    // likely each time, the other eleven rounds would pass without a repeat in only about 4 of 100
    // runs (0.75 to the power of 11).
    for (int i = 0; i < 12; ++i) {
        const int32_t before = colour;
        ASSERT_FALSE(IsRefused(req));
        EXPECT_NE(colour, before);
    }
}

TEST_F(DyeTest, ADyeOfOneColourIsNotUsedOnAnAreaThatHasIt) {
    Choose(twoToneDye, bob);
    Confirm();
    Play("until Dye_Result\ntap Dye_Result/Ok");
    // The order matters, as the ready window isn't closed in between: the dye that must not open
    // it comes first. The hair has the only colour of twoToneDye by now, but hairDye still has
    // others to give.
    for (const int32_t dye : {twoToneDye, hairDye}) {
        Screen().SetDyeItem(Dye(dye));
        Screen().OnClickDye();
        EXPECT_EQ(VtUIMode::WindowDyeReady().IsShown(), dye == hairDye);
    }
}

// The parameter is the word that follows "fail" in the script, the way in which a request goes
// wrong.
class DyeFailureTest : public DyeTest, public WithParamInterface<const char*> {};

TEST_P(DyeFailureTest, AfterAFailureTheGameShowsWhatTheServerHas) {
    AllowError("GameServerError");
    const std::string fail = std::string("fail ") + GetParam();
    Choose(clothDye, dress);
    // Set after Choose, so that it hits the dyeing and not a request made while the screen opens.
    Play(fail);
    Confirm();
    // A fixed wait, because the three failures don't lead to the same window that the script could
    // wait for.
    game.Wait(6);
    if (fail == "fail INVALID_ITEM") Play("until Dye_Main\nexpect !Dye_Result");
    PlayOn();
    EXPECT_THAT(Differences(), IsEmpty());

    Choose(clothDye, dress);
    Confirm();
    // This time the dyeing succeeds. The failure is set just before Ok, so it hits the request
    // that puts the dress on.
    Play("until Dye_Result\ntap Dye_Result/Wear\n" + fail + "\ntap Dye_Result/Ok");
    PlayOn();
    // One spoiled request from each half. This proves that both failures really hit something.
    EXPECT_EQ(Server().CountSpoiled(), 2u);
    EXPECT_THAT(Differences(), IsEmpty());
    EXPECT_TRUE(VtObjectHandler::UniqueRoomCharHandler->IsObjectActive());
    Open();
}

INSTANTIATE_TEST_SUITE_P(, DyeFailureTest, Values("INVALID_ITEM", "silent", "drop"));

}  // namespace
