// Draws stacked objects, walls, crops and animals as they stand in a home. Saves the pictures as
// build/shots/showroom-*.png. This test must be started by hand.
#include "game/field/camera/CameraCtrl.h"
#include "generated/data/DBC_FarmData.h"
#include "HomeTest.h"

using Showroom = HomeTest;

// GoogleTest passes over tests whose names begin with DISABLED_ unless it is told to run them.
// Nothing is asserted here, since the pictures are meant to be looked at.
TEST_F(Showroom, DISABLED_Pictures) {
    ClearHome();
    List<UserFieldObject>& objects = Player().fields->velmoraFieldObjects;
    const auto put = [&](int32_t item, TileCoord tile, bool isFlip, int64_t parent = 0) {
        const int64_t id = Put(item, tile, parent);
        // Relies on Put adding its record at the end of the list.
        objects.back().isFlip = isFlip;
        return id;
    };
    for (const bool flip : {false, true}) {
        // Swaps x and y for the flipped half, so that it mirrors the first: at(1, 4) is {17, 34},
        // or {20, 31} when flipped.
        const auto at = [flip](int32_t x, int32_t y) {
            return flip ? TileCoord{16 + y, 30 + x} : TileCoord{16 + x, 30 + y};
        };
        const int64_t table = put(4606, at(1, 4), flip), desk = put(4630, at(5, 8), flip);
        put(4604, {0, 0}, false, table);
        // This tile counts from the table, so it is swapped by hand. The function at would add the
        // offset of the room.
        put(4628, flip ? TileCoord{2, 1} : TileCoord{1, 2}, false, table);
        put(4638, {0, 0}, false, desk);
        put(4721, at(2, 11), flip);
        put(4722, at(7, 12), flip);
        put(4723, at(8, 11), flip);
        put(4003, at(0, 8), flip);
    }
    put(4639, {1, 1}, false, put(Table, {20, 34}, false));
    put(4627, {0, 0}, false, put(4601, {25, 39}, false));
    put(MusicBox, {16, 30}, false);

    const auto grow = [&](int32_t farmId, TileCoord tile, int32_t percent) {
        ChangePlayer([&](RequestContext& context) {
            const DBC_FarmData& crop = *DBC_FarmData::GetData(farmId, true);
            Put(crop.ItemId, tile);
            objects.back().farmingDataId = farmId;
            // A growth time in seconds times 1000 gives milliseconds, and percent divides by 100,
            // which leaves the factor 10. With 200 seconds and 60 percent the seed is 120,000 ms
            // old and the harvest 80,000 ms away.
            objects.back().seedTime = context.now.ToUnixMilliseconds() - int64_t(crop.GrowthTime) * 10 * percent;
            objects.back().harvestTime = objects.back().seedTime + int64_t(crop.GrowthTime) * 1000;
        });
    };
    for (int32_t stage = 0; stage < 3; ++stage) {
        // The stages are at 0, 60 and 120 percent: just sown, past the middle, and past the time
        // of harvest.
        for (int32_t crop = 0; crop < 4; ++crop) grow(813 + crop, {17 + crop, 17 + stage}, stage * 60);
        grow(831, {17 + 3 * stage, 25}, stage * 60);
    }
    grow(852, {25, 24}, 10);
    grow(878, {23, 17}, 120);
    Put(4501, {22, 22});
    objects.back().state = UserFieldObject::STATE_ON_UPGRADING;
    objects.back().upgradeTime = INT64_C(4'000'000'000'000);
    Start();

    const auto shoot = [&](const std::string& name, TileCoord tile) {
        Node& spot = Node::Create("Spot");
        spot.SetPosition(VtFieldTileMgr::Get()->GetWorldPosByTileCoord(tile, eVtFieldZValue::Object));
        CameraCtrl::instance->FocusTargetInstant(spot, 0.7f);
        Play("wait 1\nshot showroom-" + name + ".png");
    };
    Play("tap item:4003\nwait 6");
    shoot("cottage", {22, 36});
    Play("tap item:2101");
    shoot("yard", {21, 22});
    Play("tap item:2100");
    shoot("plot", {20, 20});
    Objects().SetViewMode_Flat();
    shoot("flat", {22, 36});
    // The flat view must end before the table is lifted, as it hides furniture.
    Objects().SetViewMode_Normal();
    Play("hold item:4606 1.3");
    shoot("lifted", {22, 36});
}
