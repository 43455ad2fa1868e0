// Tests the windows in which the player chooses the parked car or the guild's greenhouse.
#include "game/farm/parking/CDGreenHouseObject.h"
#include "game/farm/parking/CDParkingObject.h"
#include "game/farm/parking/VtUIWindowGarage.h"
#include "game/farm/parking/VtUIWindowGreenHouse.h"
#include "game/field/grid/VtIndicatorCharMove.h"
#include "game/field/HomeTest.h"
#include "game/guild/office/CDGuild.h"
#include "game/items/CDInventory.h"
#include "game/player/CDProfile.h"
#include "standin/game/people/GuildHall.h"
#include "ui/window/VtUIMode.h"

namespace {

class Spot : public HomeTest {
protected:
    static constexpr int32_t Coral = 4301, Mint = 4302, GreenHouse = 4311, GuildFieldId = 200;

    // Returns the item id of the parked car. Expects that the client, the screen and the server have the same car.
    int32_t Parked() {
        const int64_t key = CDUser::Mine()->Profile->ParkingObjectUniqueKey();
        EXPECT_EQ(Player().info->gameData->garageObjectId, key);
        // The field holds one object of the two car items while a car is parked and none while the
        // key is 0, so a swap that leaves the old car standing fails here.
        EXPECT_EQ(Objects().GetItemCount(Coral) + Objects().GetItemCount(Mint), key ? 1 : 0);
        EXPECT_EQ(Shown(key) ? Shown(key)->contextData : nullptr, CDParkingObject::Get()->ParkingObjectContext);
        return CDParkingObject::Get()->ParkingObject_ItemID();
    }
};

}  // namespace

TEST_F(Spot, ACarFromTheBagTakesThePlaceOfTheParkedOne) {
    LogIn(Account::Rich);
    PutInBag(ReformGradeStep + Coral, 1);
    Play(R"(hold item:4301 1.5
            expect GarageSlot
            expect !GarageSlot[2])");
    EXPECT_FALSE(VtIndicatorCharMoveMgr::IsInstancing()) << "a long press counts as a tap on the ground";
    VtUIMode::WindowGarageMain()->Choose(ReformGradeStep + Coral);
    Play("wait 0.5\nexpect Toast");
    // The toast comes while no FieldEditReq has been counted, so this choice is turned down before
    // the server is asked.
    EXPECT_EQ(CountAsked<FieldEditReq>(), 0);

    // The tap below meets the failure NOT_ENOUGH_ITEM and logs this error, which has to be allowed
    // beforehand. Coral must then still be parked on all three sides that Parked compares.
    AllowError("The object on the spot was not replaced");
    Play(R"(wait 4
            fail NOT_ENOUGH_ITEM
            tap GarageSlot)");
    EXPECT_EQ(Parked(), Coral);
    // The same tap without the failure swaps the cars: Mint leaves the bag, so its count drops to
    // 0, and Coral goes into it.
    Play(R"(restart
            open Garage_Main
            tap GarageSlot
            expect !Garage_Main)");
    EXPECT_EQ(Parked(), Mint);
    EXPECT_EQ(CDUser::Mine()->Inventory->GetStackItemCount(Mint), 0);
    EXPECT_GE(CDUser::Mine()->Inventory->GetStackItemCount(Coral), 1);
    // Loading everything anew shows that the swap was saved and is not just the client's view.
    Play("restart");
    EXPECT_EQ(Parked(), Mint);
}

TEST_F(Spot, TheFirstCarIsParkedOnTheEmptySpot) {
    PutInBag(Mint, 1);
    Play(R"(open Garage_Main
            tap GarageSlot
            open Garage_Main
            expect Garage_Main/Empty
            shot garage-empty.png)");
    EXPECT_EQ(Parked(), Mint);
}

TEST_F(Spot, ACarThatIsPlacedAlreadyBecomesTheParkedOne) {
    const int64_t mint = Put(Mint, {20, 20});
    Start();
    // The slot data takes the unique key from the placed object. Passing that key to Choose makes
    // the standing car the parked one, so no edit request is sent and garageObjectId becomes the
    // key.
    const VtUILayoutSpotSlot::SlotData car(*Home().GetFieldObjectByFieldObjectUniqueKey(mint));
    VtUIMode::WindowGarageMain()->Choose(car.ItemID, car.FieldObjectUniqueKey);
    Settle();
    EXPECT_EQ(CountAsked<FieldEditReq>(), 0);
    EXPECT_EQ(Player().info->gameData->garageObjectId, mint);
    EXPECT_EQ(CDParkingObject::Get()->ParkingObject_ItemID(), Mint);
}

TEST_F(Spot, AGreenHouseComesFromTheGuildsStock) {
    GuildHall& hall = Player().Own<GuildHall>();
    hall = {.guildId = "g1",
            .fields = {{.fieldSeq = GuildFieldId, .fieldId = GuildFieldId}},
            .zones = {{.zoneSeq = 7, .fieldSeq = GuildFieldId, .zoneId = 32, .zoneGroupId = 11}},
            .stock = {{GreenHouse, 1}, {Chair, 1}}};
    // The server's hall has a greenhouse in stock, but the client has not been given the guild's
    // data yet, so the window is empty.
    Play(R"(open GreenHouse_Main
            expect GreenHouse_Main/Empty
            back)");
    // The client gets the same fields and zones as the server's hall, so both know zone 7, where
    // the greenhouse must land.
    EnterGuildLoungeRes lounge;
    lounge.guildFieldList = hall.fields;
    lounge.guildZoneList = hall.zones;
    Home().SetByGuildDB(lounge);
    CDUser::Mine()->Profile->SetGuildType(1);  // the master
    Objects().SetCurFieldType(FieldType::Association);
    CDGuild::Get()->guildInventory->SetByDB({{.itemId = GreenHouse, .count = 1}, {.itemId = Chair, .count = 1}}, false);
    Play(R"(open GreenHouse_Main
            expect !GreenHouseSlot[2]
            shot greenhouse.png
            tap GreenHouseSlot
            expect !GreenHouse_Main)");
    // An assertion rather than an expectation, because the next lines read the first element.
    ASSERT_EQ(hall.objects.size(), 1u);
    EXPECT_EQ(hall.objects[0].zoneSeq, 7);
    EXPECT_EQ(CDUser::Mine()->Profile->GreenHouseObjectUniqueKey(), hall.objects[0].id);
    EXPECT_EQ(CDGuild::Get()->guildInventory->GetStackItemCount(GreenHouse), 0);
    CDGreenHouseObject& spot = *CDGreenHouseObject::Get();
    spot.UpdateGreenHouseObjectContext(GuildFieldId);
    EXPECT_TRUE(spot.GreenHouseObject_ItemID() == GreenHouse && !spot.IsCloneObject());
}
