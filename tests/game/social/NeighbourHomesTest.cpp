// The homes of the neighbours and the villagers.
#include "game/characters/VtObjectChar.h"
#include "game/characters/VtObjectHandler.h"
#include "game/social/visit/VtRequestVisit.h"
#include "generated/data/DBC_FarmData.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/data/DBC_ZoneAreaInfo.h"
#include "standin/game/homes/Placement.h"
#include "standin/game/people/Neighbours.h"
#include "standin/game/player/PlayerState.h"
#include "tests/game/GameTest.h"

namespace {

// Whether an object suits its zone. Floors, gardens and beaches take different things.
bool SuitsItsZone(const UserFieldObject& object, const UserFieldData& home) {
    // These are the two kinds of area with rules of their own. Any other kind counts as ground.
    constexpr int32_t floor = 0, beach = 11;
    const Row<DBC_ItemData> item = DBC_ItemData::GetData(object.itemId, true);
    const auto zone = std::ranges::find(home.zones, object.zoneSeq, &UserZone::zoneSeq);
    // An unknown item or a zone that the home doesn't have is a failure too. The check also
    // protects the next lines, which use both.
    if (!item || zone == home.zones.end()) return false;
    // The first area decides for the whole zone, so each zone must have at least one.
    const int32_t ground = DBC_ZoneAreaInfo::GetAll(zone->zoneId)[0]->AreaKind;
    return ground == floor ? item->IsFloor : ground == beach ? item->IsBeach : item->IsGround;
}

bool HasHeart(const UserFieldObject& object) {
    // Objects that aren't crops have no farm row. The lookup then returns nothing, and they count
    // as having no heart.
    const Row<DBC_FarmData> crop = DBC_FarmData::GetData(object.farmingDataId, false);
    return crop && crop->IsHeartBalloon;
}

TEST_F(GameTest, NeighboursFurnishAsPlayersCould) {
    constexpr int32_t ParkingSign = 8008;
    std::vector<Text> hosts = GetNeighbours();
    std::ranges::copy(ListNpcPlayerIds(), std::back_inserter(hosts));
    ChangePlayer([&](RequestContext& context) {
        for (const Text& playerId : hosts) {
            // A failure names the home it was found in, as the loop goes through many of them.
            SCOPED_TRACE(playerId);
            const UserFieldData& home = *RequirePlayer(context, playerId).fields;
            List<UserFieldObject> unmoved;  // the parking sign, which every home has from the start
            // The sign is passed to the check as an object that was there before. It's part of the
            // starting home and wasn't placed by the rules for players.
            std::ranges::copy_if(home.velmoraFieldObjects, std::back_inserter(unmoved),
                                 [](const UserFieldObject& object) { return object.itemId == ParkingSign; });
            // CheckPlaces reports a bad place by throwing. It gets all objects of the home for
            // each field.
            for (const UserField& field : home.fields)
                EXPECT_NO_THROW(
                    CheckPlaces(field.fieldId, field.fieldSeq, home.zones, unmoved, home.velmoraFieldObjects));
            for (const UserFieldObject& object : home.velmoraFieldObjects)
                EXPECT_TRUE(SuitsItsZone(object, home)) << object.itemId << " at " << object.posX << "," << object.posY;
            // At least four crops must show a heart, so that a visitor finds something to do in
            // each home.
            EXPECT_GE(std::ranges::count_if(home.velmoraFieldObjects, HasHeart), 4);
        }
    });
}

// The host and the visitor both arrive where the car stops. So the host steps aside.
TEST_F(GameTest, AHostStandsBesideTheVisitor) {
    Start();
    VtRequest::UserVisit(GetNeighbours().back(), false);
    Settle();
    // The script waits for the question and agrees to it, then waits for an object of the host's
    // home, so both characters are there when they are compared.
    Play(R"(tap item:4302
            until MainField_Visit_Ask
            tap MainField_Visit_Ask/Ok
            until item:4768
            shot visit-villa.png)");
    // The friend handler holds the host's character and the other one the player's. Equal
    // coordinates would mean that the two stand inside each other.
    EXPECT_NE(VtObjectHandler::UniqueRoomFriendHandler->mCharObject->MyCoord(),
              VtObjectHandler::UniqueRoomCharHandler->mCharObject->MyCoord());
}

}  // namespace
