/*
 * Takes a workbench through its upgrade, from the offer over the running progress to the result,
 * and checks materials, payments and balloons on the way. Most of the tests start the upgrade with
 * a shared script and then skip time, pay or tap elsewhere. The bench keeps its place in the field
 * but changes its item id when the upgrade is completed, which tells a finished upgrade from a
 * pending one.
 */
#include "engine/gfx/Camera.h"
#include "engine/ui/Panel.h"
#include "engine/ui/WidgetSpace.h"
#include "game/craft/CraftTest.h"
#include "game/craft/upgrade/VtUIWindowItemUpgradeResult.h"
#include "game/field/balloons/VtUIPanelFieldBalloon.h"
#include "game/field/camera/CameraCtrl.h"

namespace {

class Upgrade : public CraftTest {
protected:
    // Leaves the upgrade running with its progress balloon open, which the callers rely on when
    // they tap Finish or close it.
    void Begin() {
        Play(R"(tap item:4501
                until Craft_Select
                tap Craft_Select/Upgrade
                tap Item_Upgrade_popup/Start
                until UI_UpgradeProgress/Finish
                wait 3)");
    }
    bool HasBalloon(Ref_BalloonIconType kind) {
        return VtUIPanelFieldBalloon::instance->GetBalloonInfo(kind, Shown(bench)->FieldObject_ClientKey());
    }
};

TEST_F(Upgrade, IsOfferedInGreenOnceItCanBePaid) {
    // The upgrade takes 10 planks, as the next test shows with 12 going down to 2. Nine are one
    // short, so the balloon says Later until the bench has made more.
    PutInBag(Plank, 9);
    Play(R"(expect UILink_Balloon/Later
            expect !UILink_Balloon/Now
            tap item:4501
            until Craft_Select
            tap Craft_Select/Craft_Select_LayoutItem
            tap Craft_Ready/Make
            until Craft_Result
            wait 1
            tap Craft_Result/Close
            tap Craft_Ready/ToList
            expect UILink_Balloon/Now
            expect !UILink_Balloon/Later)");
}

TEST_F(Upgrade, FinishesByItselfWithoutCost) {
    PutInBag(Plank, 12);
    Begin();
    EXPECT_EQ(Owned(Plank), 2);
    EXPECT_EQ(Gold(), 1'000'000 - 500);
    EXPECT_TRUE(Avatar().IsObjectActive());
    // The payment question closes once the upgrade has finished by itself.
    Play("tap UI_UpgradeProgress/Finish\n skip 1800\n wait 1\n expect !Cash_Pay_Ask\n expect !UI_UpgradeProgress");
    // Drops the calls recorded so far, so that the exact list below holds just what collecting the
    // finished upgrade reports.
    Platform().ForgetCalls();
    Play("tap item:4501\n until Item_Upgrade_Result_popup");
    EXPECT_THAT(Reported(), testing::ElementsAre("LevelUpInfrastructure", "EquipInfrastructure", "UseCurrency",
                                                 "EquipInfrastructure", "GetCurrency"));
    EXPECT_EQ(CDItemUpgradeResult::Get()->OpenCraftingList.size(), 3);
    // The bench now answers to 4502 instead of 4501, because the upgrade has changed its item.
    Play("tap Item_Upgrade_Result_popup/Close\n tap item:4502\n until Craft_Select");
    EXPECT_EQ(ServerWallet().cashPay, 1000);
}

TEST_F(Upgrade, ARefusedPaymentLeavesABalloonAndTheNextOneIsChargedOnce) {
    Begin();
    Play("fail NOT_ENOUGH_PRICE\n tap UI_UpgradeProgress/Finish\n tap Cash_Pay_Ask/Ok\n back");
    EXPECT_TRUE(HasBalloon(Ref_BalloonIconType::CRAFTING));
    EXPECT_EQ(Shown(bench)->contextData->Item_ID(), Bench);

    // After 900 the price has dropped to 1. This payment fails in another way than the first, and
    // AgreeUntilQuiet confirms what the game asks next. One charge leaves 1000 - 1 = 999 on both
    // the server and the client; a second would leave 998.
    Play("skip 900\n tap item:4501\n until UI_UpgradeProgress/Amount 1\n fail silent\n tap UI_UpgradeProgress/Finish");
    AgreeUntilQuiet(game);
    EXPECT_EQ(Shown(bench)->contextData->Item_ID(), BetterBench);
    EXPECT_EQ(ServerWallet().cashPay, 999);
    EXPECT_EQ(CDUser::Mine()->Profile->Cash_Pay(), 999);
}

TEST_F(Upgrade, AMaterialFromAnotherBenchLeadsBackToThisOne) {
    Put(4511, {18, 24});  // the stove's upgrade needs bricks, which the potter's wheel makes
    Put(4541, {23, 24});
    PutInBag(1042, 11);
    Play(R"(tap item:4511
            until Craft_Select
            wait 1
            tap Craft_Select/Upgrade
            tap Item_Upgrade_popup/Materials/1
            tap invenroty_popup_info/Craft
            tap Craft_Ready/Make
            until Craft_Result
            wait 1
            tap Craft_Result/Close
            tap Item_Upgrade_popup/Close
            expect Craft_Select/Upgrade)");
}

TEST_F(Upgrade, ATouchElsewhereClosesTheProgress) {
    Begin();
    Play("tap tile:26,17\n expect !UI_UpgradeProgress");
    // Closing the progress doesn't stop the upgrade; the crafting balloon takes its place over the
    // bench.
    EXPECT_TRUE(HasBalloon(Ref_BalloonIconType::CRAFTING));
}

// The progress balloon must fit on the screen, because dragging the view would close it.
TEST_F(Upgrade, TheProgressOfABenchAtTheEdgeOfTheScreenIsSeenWhole) {
    Begin();
    Play("tap tile:22,16");
    Node& view = CameraCtrl::instance->GetNode();
    const Panel& overlay = *VtUIPanelFieldBalloon::instance->MyPanel;
    for (const float side : {-1.0f, 1.0f}) {
        const glm::vec2 place(Shown(bench)->GetNode().GetPosition());
        const float halfWidth = CameraCtrl::instance->MainCamera->GetExtents().width / 2;
        // Puts the bench half a unit inside the edge. With a half width of 5 and side -1 the
        // view's centre is 4.5 left of the bench, so the bench is near the right edge.
        view.SetPosition({place.x + side * (halfWidth - 0.5f), place.y, view.GetPosition().z});
        Play("tap item:4501\n until UI_UpgradeProgress/Finish\n wait 1");
        const VtUIFieldBalloon* balloon = VtUIPanelFieldBalloon::instance->GetBallon(
            Ref_BalloonIconType::UPGRADEPROGRESS, Shown(bench)->FieldObject_ClientKey());
        // Measured in the overlay's own space, so that the box can be compared with its local
        // rectangle.
        const Bounds box = WidgetSpace::BoundsBelow(balloon->GetNode(), &overlay.GetNode());
        EXPECT_GE(box.min.x, overlay.GetLocalRect().x - 1) << side;
        EXPECT_LE(box.max.x, overlay.GetLocalRect().Right() + 1) << side;
        // Closes the progress, so that the next side opens it anew from its own view position.
        Play("tap tile:22,16");
    }
}

}  // namespace
