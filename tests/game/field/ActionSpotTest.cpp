// Tests what the avatar does at the action spots of placed objects.
#include "engine/gfx/SpriteRenderer.h"
#include "game/channel/VtChannelMgr.h"
#include "game/field/HomeTest.h"
#include "game/field/objects/VtFieldColor.h"
#include "game/field/scenery/VtFieldSharedActionCtrl.h"
#include "game/field/skeletons/VtSkelAnimControl.h"
#include "game/sound/CDMusicBox.h"
#include "ui/window/VtUIMode.h"

namespace {

struct ActionSpot : HomeTest {
    using eActionType = VtFieldActionCtrl::eActionType;

    // Takes the object's first control. at(0) throws if the object has none, so a wrong item id
    // ends the test instead of reading past the list.
    static VtFieldActionCtrl& SpotOf(int64_t uniqueKey) { return *Shown(uniqueKey)->ActionCtrls().at(0); }
};

}  // namespace

TEST_F(ActionSpot, TheAvatarWalksToAChairSitsAndGetsUp) {
    ClearHome();
    const int64_t chair = Put(Chair, {22, 22});
    Start();
    VtFieldActionCtrl& seat = SpotOf(chair);
    // With a tile to walk to, the avatar is attached only on arrival, so the seat still has no
    // user right after the call.
    seat.DoActionStart(&Avatar(), {21, 22}, true);
    EXPECT_FALSE(seat.AttachedHandler());
    Until([&] { return seat.AttachedHandler() == &Avatar(); });
    EXPECT_EQ(Avatar().DoAttachTargetCtrl(), &seat);
    EXPECT_EQ(Avatar().mCharObject->CurrentStatus(), VtFieldDepthTrigger::eStatus::FurnitureAction);
    EXPECT_EQ(glm::vec2(Avatar().GetNode().GetPosition()), glm::vec2(seat.GetNode().GetPosition()));
    Settle();
    // An order strictly between the chair's first and last one puts the avatar in front of the
    // chair's back parts and behind its front parts.
    EXPECT_GT(Avatar().mCharObject->SortingOrder, Shown(chair)->MyStartSortingOrder);
    EXPECT_LT(Avatar().mCharObject->SortingOrder, Shown(chair)->MyLastSortingOrder);

    // A taken seat keeps its user: the second attach changes nothing.
    VtObjectHandler& other = *VtObjectHandler::UniqueRoomFriendHandler;
    seat.DoAttach(&other, ePlayType::AutoSetting);
    EXPECT_EQ(seat.AttachedHandler(), &Avatar());

    Avatar().Move({18, 18});
    Until([&] { return AvatarTile() == TileCoord{18, 18}; });
    EXPECT_FALSE(seat.AttachedHandler());
}

TEST_F(ActionSpot, WhoGetsUpToLookAtAPlotDoesNotSitDownAgainBesideIt) {
    ClearHome();
    constexpr int32_t emptyPlot = 2100;
    const int64_t chair = Put(Chair, {22, 22}), plot = Put(emptyPlot, {18, 18});
    Start();
    SpotOf(chair).DoAction(&Avatar());
    const auto animation = [] { return Avatar().SkelAnimControl()->CurrentAniStateName(); };
    Until([&] { return animation() == "sitchairstand01"; });
    Shown(plot)->SetAniState(eVtPlacementAnimState::Char_Farming_Select, false);
    EXPECT_EQ(animation(), "stare01");
    // Until stops at the first state after the stare, so even a brief return to the chair would be
    // caught.
    Until([&] { return animation() != "stare01"; });
    EXPECT_EQ(animation(), "stand01");
}

TEST_F(ActionSpot, WhoLeavesABedStandsUprightBesideItAtOnce) {
    ClearHome();
    const int64_t bed = Put(Bed, {22, 22});
    Start();
    SpotOf(bed).DoAction(&Avatar());
    Until([&] { return Avatar().SkelAnimControl()->CurrentAniStateName() == "liebedstand01"; });
    game.Wait(0.5);
    const auto headAboveFeet = [] {
        glm::vec3 head;
        glm::quat turn;
        EXPECT_TRUE(Avatar().SkelAnimControl()->GetBoneTransform("head", head, turn));
        // Measured from the feet, so that the result depends on the pose and not on where the
        // avatar stands after Move.
        return head.y - Avatar().GetNode().GetPosition().y;
    };
    const auto isUnderBlanket = [&] {
        const int32_t order = Avatar().mCharObject->SortingOrder;
        return order > Shown(bed)->MyStartSortingOrder && order < Shown(bed)->MyLastSortingOrder;
    };
    const float lying = headAboveFeet();
    EXPECT_TRUE(isUnderBlanket());

    // No frame passes between Move and the checks, so the upright pose and the new order must be
    // set within the call itself. The head has to rise by more than 0.4 over the lying height.
    Avatar().Move({16, 16});
    EXPECT_GT(headAboveFeet(), lying + 0.4f);
    EXPECT_FALSE(isUnderBlanket());
}

TEST_F(ActionSpot, WhoSitsOnARugIsDrawnOverWhatStandsBehindIt) {
    constexpr int32_t picnicRug = 4702;
    ClearHome();
    // A larger y lies farther back: the plant at y 22 is behind the rug at y 20, and the plant at
    // y 19 is in front of it. The sitter's order must fall between those of the two plants.
    const int64_t rug = Put(picnicRug, {20, 20}), behind = Put(Plant, {21, 22}), inFront = Put(Plant, {21, 19});
    Start();
    SpotOf(rug).DoAction(&Avatar());
    Settle();
    const VtObjectChar& me = *Avatar().mCharObject;
    EXPECT_EQ(SpotOf(rug).AttachedHandler(), &Avatar());
    EXPECT_EQ(me.MyLastSortingLayerName, "Field");
    EXPECT_GT(me.MyStartSortingOrder, Shown(behind)->MyStartSortingOrder);
    EXPECT_LT(me.MyStartSortingOrder, Shown(inFront)->MyStartSortingOrder);
}

TEST_F(ActionSpot, AMusicBoxPlaysAndStopsAlsoWhileAWindowHidesTheField) {
    const int64_t box = Put(MusicBox, {25, 34});
    Start();
    const auto tap = [&] { SpotOf(box).DoActionStart(&Avatar(), {24, 34}, true); };
    const auto chosen = [&] { return Settle(), Player().info->gameData->bgmObjectId; };
    tap();
    tap();  // too soon, so ignored
    // Hiding and showing the field straight after the tap must not lose it. Had the second tap
    // counted, the box would be switched off again and the choice would be 0.
    Objects().SetObjectActiveAll(false);
    Objects().SetObjectActiveAll(true);
    EXPECT_EQ(chosen(), box);
    EXPECT_EQ(CDMusicBox::Get()->GetCurrentMusicboxClientKey(), Shown(box)->FieldObject_ClientKey());

    Play("restart");
    EXPECT_EQ(CDMusicBox::Get()->GetCurrentMusicboxClientKey(), Shown(box)->FieldObject_ClientKey());
    tap();
    // Here the field stays hidden while the stop is carried out, and the choice must still go back
    // to 0.
    Objects().SetObjectActiveAll(false);
    Play("wait 1");
    Objects().SetObjectActiveAll(true);
    EXPECT_EQ(chosen(), 0);
    EXPECT_FALSE(CDMusicBox::Get()->IsBGMOff());
    tap();
    EXPECT_EQ(chosen(), box);
}

TEST_F(ActionSpot, VisitorsMayUseOnlySomeInstantSpots) {
    Start();
    VtFieldActionCtrl& spot = Node::Create("Spot").Add<VtFieldActionCtrl>();
    // An instant spot moves the avatar within DoActionStart, so the tile can be compared without
    // waiting.
    spot.MoveType = VtFieldActionCtrl::eMoveType::Instant;
    spot.animStateName = "stand01";
    // Neither field nor action decides alone: UI_EndMode with Market is allowed in Velmora but not
    // on the Square, where UI_BeginMode is allowed for Shop_NPC and refused for Post_main.
    const struct {
        FieldType field;
        eActionType action;
        const char* mode;
        bool isAllowed;
    } cases[] = {{FieldType::Velmora, eActionType::UI_EndMode, "Market", true},
                 {FieldType::Square, eActionType::UI_EndMode, "Market", false},
                 {FieldType::Square, eActionType::UI_BeginMode, "Shop_NPC", true},
                 {FieldType::Square, eActionType::UI_BeginMode, "Post_main", false},
                 {FieldType::FriendHome, eActionType::UI_BeginMode, "Request", false},
                 {FieldType::FriendHome, eActionType::PlayBGM, "", false},
                 {FieldType::FriendHome, eActionType::Play_Crafting, "", false}};
    for (const auto& [field, action, mode, isAllowed] : cases) {
        Objects().SetCurFieldType(field);
        Avatar().StopMove();
        // The avatar is put back to (20, 18) before each case, so that (21, 24) can only be
        // reached by the case itself.
        Avatar().mCharObject->SetPositionByTileCoord({20, 18}, false);
        spot.ActionType = action;
        spot.UIMode = mode;
        spot.DoActionStart(&Avatar(), {21, 24}, true);
        EXPECT_EQ(AvatarTile() == (TileCoord{21, 24}), isAllowed) << int(field) << " " << int(action) << " " << mode;
    }
}

TEST_F(ActionSpot, AnIndexBelongsToTheFirstSharedSpot) {
    Start();
    const auto make = [] {
        // Created inactive, so that Index is set before the spot becomes active and claims it.
        Node& node = Node::CreateInactive("Spot");
        const Ref<VtFieldSharedActionCtrl> spot = node.Add<VtFieldSharedActionCtrl>();
        spot->Index = 9001;
        node.SetActive(true);
        return spot;
    };
    const auto first = make(), second = make();
    EXPECT_FALSE(second->IsEnabled());
    // Destroying the spot that came second must not remove the first spot's claim to the index.
    second->GetNode().DestroyNow();
    EXPECT_EQ(first, VtFieldSharedActionCtrl::GetActionCtrl(9001));

    Objects().SetCurFieldType(FieldType::Square);
    VtChannelMgr::Current()->IsChatServerConnecting = true;
    first->DoAttach(&Avatar(), ePlayType::AutoSetting);
    EXPECT_FALSE(first->AttachedHandler()) << "the channel hasn't answered";
    first->GetNode().DestroyNow();
    EXPECT_FALSE(VtFieldSharedActionCtrl::GetActionCtrl(9001));
}

TEST(DrawingPart, ShadowsAndLightsLieBelowAndTakeNoOrder) {
    using enum SortingLayer;
    // A Shadow on Field goes to the layer Shadow with order 0 and leaves the depth at 7, while
    // Body takes 7 and passes on 8. In a stacked object or on the UI layer, such parts take an
    // order like Body does.
    const struct {
        const char *name, *layer;
        bool isStacked;
        SortingLayer sorted;
        int32_t order, next;
    } cases[] = {{"Body", "Field", false, Field, 7, 8},           {"Shadow", "Field", false, Shadow, 0, 7},
                 {"Shadow", "Carpet", false, CarpetShadow, 0, 7}, {"lamp_light", "Carpet", false, Shadow, 1, 7},
                 {"Shadow", "Field", true, Field, 7, 8},          {"Light", "UI", false, UI, 7, 8}};
    for (const auto& [name, layer, isStacked, sorted, order, next] : cases) {
        Node& node = Node::Create(name);
        const SpriteRenderer& sprite = node.Add<SpriteRenderer>();
        node.Add<VtFieldColor>().TintColor = {1, 0, 0, 1};
        const VtSortingOrderSettingInfo part(&node, eVtFieldObjectDrawKind::Normal);
        int32_t depth = 7;
        part.SetSpriteDepth(layer, depth, isStacked);
        EXPECT_EQ(std::tuple(sprite.GetSortingLayer(), sprite.GetOrder(), depth), std::tuple(sorted, order, next))
            << name;
        // The visible color is multiplied by the red tint, which gives half transparent red. The
        // tween then replaces the tint and keeps the alpha of 0.5.
        part.SetSpriteVisibleColor({1, 1, 1, 0.5f});
        EXPECT_EQ(sprite.GetColor(), Color(1, 0, 0, 0.5f));
        VtUITweenTransformData toGreen(eCalculateType::Color);
        toGreen.mTo.Color = {0, 1, 0, 1};
        VtUITweenTransform::Begin(node, toGreen, true);
        EXPECT_EQ(sprite.GetColor(), Color(0, 1, 0, 0.5f));
        node.DestroyNow();
    }
}
