// Tests the balloons over the home's objects, the arrows to objects outside the view, and the rewards that fly up.
#include "core/files/VtGlobalLocalDBMgr.h"
#include "core/scene/VtCamera.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/Touch.h"
#include "game/characters/VtNPCManager.h"
#include "game/characters/VtUICharOuterPosBalloon.h"
#include "game/farm/VtFarmingResultExp.h"
#include "game/field/balloons/BalloonKinds.h"
#include "game/field/balloons/VtUIDialogBalloonHandler.h"
#include "game/field/balloons/VtUIObjectOuterPosBalloon.h"
#include "game/field/balloons/VtUIPanelFieldBalloon.h"
#include "game/field/balloons/VtUIZoneEditFieldBalloon.h"
#include "game/field/camera/CameraCtrl.h"
#include "game/field/grid/VtFieldZone.h"
#include "game/field/HomeTest.h"
#include "game/field/model/CDZone.h"
#include "game/field/objects/VtPlacementObjectWithBalloon.h"
#include "game/hud/CDLevelInfo.h"
#include "game/hud/VtUIPanelResultObjMgr.h"
#include "game/items/CDInventory.h"
#include "game/pet/expedition/CDAirBalloon.h"
#include "game/player/CDProfile.h"
#include "game/social/food/VtUIWindowFoodPasswordKeypad.h"
#include "game/social/guestbook/VtFriendAvatarManager.h"
#include "game/social/visit/CDVisitInfo.h"
#include "generated/data/DBC_BalloonIconType.h"
#include "generated/data/DBC_CraftType.h"
#include "generated/data/DBC_UiLinkType.h"
#include "generated/data/DBC_ZoneList.h"
#include "generated/enums/Ref_RewardType.h"
#include "ui/tween/VtUITweenAnimPlayer.h"
#include "ui/widgets/VtUIChildWidgetAlign.h"
#include "ui/widgets/VtUISubState.h"
#include "ui/window/VtUIMode.h"

using enum Ref_BalloonIconType;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::SizeIs;
using testing::UnorderedElementsAre;

namespace {

class Balloons : public HomeTest {
protected:
    using Kind = Ref_BalloonIconType;
    static constexpr int32_t Plot = 2100, Carrots = 811, Potion = 6001, Bread = 4401, Bench = 4501, TeaTable = 4321;
    static constexpr int32_t Mailbox = 4121, AirBalloon = 4126, Ship = 4127, AppleTree = 2101, Apples = 831;

    static VtUIPanelFieldBalloon& Overlay() { return *VtUIPanelFieldBalloon::instance; }
    // The panel keys its balloons by client key, while Put returns the unique key; the object that
    // is shown links the two. The result is null without a balloon, but the object itself must be
    // shown.
    static VtUIFieldBalloon* Over(int64_t id, Kind kind) {
        return Overlay().GetBallon(kind, Shown(id)->FieldObject_ClientKey());
    }
    // The objects that have a balloon of this kind.
    static std::vector<int64_t> With(Kind kind) {
        // Works for kinds whose keys belong to furniture. Zone signs and dialogs have keys of
        // their own, so their tests read GetKeys directly. The order is that of the panel, which
        // is why tests that expect several ids compare them unordered.
        std::vector<int64_t> ids;
        for (const int64_t key : Overlay().GetKeys(kind))
            ids.push_back(Objects().GetFurnitureByClientKey(key)->FieldObject_UniqueKey());
        return ids;
    }
    // Makes a balloon without an object: the key is free to choose and the place is the origin. It
    // passes the panel's own handler as OnTweenDisabled, which the direct calls with empty options
    // leave out.
    static VtUIFieldBalloonInfo& Add(Kind kind, int64_t key, eTweenSelfState tween = eTweenSelfState::Loop) {
        return Overlay().AddBalloon(
            kind, key, glm::vec3(0), tween,
            {.OnTweenDisabled = {&Overlay(), &VtUIPanelFieldBalloon::OnTweenDisable_DefaultBalloonIcon}});
    }
    void Tap(const Node& node) {
        // The viewport runs from 0 to 1 with y upwards, the script's screen is 720 by 1280 with y
        // downwards. A point at (0.5, 0.25) becomes a tap at 360,960.
        const glm::vec3 point = VtCamera::mHudCamera->WorldToViewport(node.GetPosition());
        Play(Format("tap at:{0},{1}", int(point.x * 720), int((1 - point.y) * 1280)));
    }
    void Tap(const VtUIFieldBalloon* balloon) { Tap(*balloon->GetNode().Find("Body/Face")); }
    // The object of the latest Put or PutGrowing, so a test changes it right after that call and
    // before Start.
    UserFieldObject& Last() { return Player().fields->velmoraFieldObjects.back(); }
};

}  // namespace

TEST_F(Balloons, EveryKindHasItsWidgetAndEveryIconItsPicture) {
    ClearHome();
    const int64_t chair = Put(Chair, {22, 22});
    Start();
    int place = 0;
    for (const Row<DBC_BalloonIconType> row : DBC_BalloonIconType::GetAll()) {
        const Kind kind = Kind(row->Value);
        if (kind == UPGRADEPROGRESS || kind == ZONEOPEN) continue;  // these kinds need an upgrade or a zone
        // Five balloons to a row: place 7 gives column 2 and row 1, an offset of (-0.4, 1.3).
        // place / 5 is an integer division and has to stay one for the rows to be level.
        const glm::vec3 spot =
            Shown(chair)->RayPosition() + glm::vec3(place % 5 * 1.6f - 3.6f, 3 - place / 5 * 1.7f, 0);
        ++place;
        VtUIFieldBalloon* balloon = Overlay().AddBalloon(kind, 1, spot, eTweenSelfState::Enable, {}).Balloon.Get();
        ASSERT_TRUE(balloon) << row->Value;
        if (!row->MediumIcon.empty()) balloon->SetIconImage(row->MediumIcon);
    }
    Play("wait 1\nshot balloons-kinds.png");

    // The names come from three tables, and icon_mail is added by hand. One balloon shows them in
    // turn and must report the same name back, while an unknown name falls back to
    // dummy_item_icon.
    std::vector<std::string> icons{"icon_mail"};
    for (const auto row : DBC_BalloonIconType::GetAll()) icons.push_back(row->MediumIcon);
    for (const auto row : DBC_UiLinkType::GetAll()) icons.push_back(row->BalloonIconName);
    for (const auto row : DBC_CraftType::GetAll()) icons.push_back(row->BalloonIconName);
    std::erase(icons, "");
    VtUIFieldBalloon& balloon = *Overlay().GetBallon(CLEANFOOD, 1);
    for (const std::string& icon : icons) {
        balloon.SetIconImage(icon);
        EXPECT_EQ(balloon.IconWidgetSprite->GetSpriteName(), icon);
    }
    balloon.SetIconImage("unknown");
    EXPECT_EQ(balloon.IconWidgetSprite->GetSpriteName(), "dummy_item_icon");
}

TEST_F(Balloons, ARebuildKeepsTheBalloonsThatStayAndClosingWaitsForTheAnimation) {
    Start();
    const Ref<VtUIFieldBalloon> first = Add(CLEANFOOD, 1).Balloon;
    Add(CLEANFOOD, 2);
    // A rebuild takes three steps: mark the balloons of the kind, add the ones that are still
    // wanted, remove what is still marked. Adding key 1 takes its mark away and keeps its widget,
    // so key 2 alone is removed.
    Overlay().SetRemoveFlagAll(CLEANFOOD);
    EXPECT_EQ(Add(CLEANFOOD, 1).Balloon, first);
    Overlay().DoRemoveByFlag(CLEANFOOD);
    EXPECT_THAT(Overlay().GetKeys(CLEANFOOD), ElementsAre(1));

    // A closing balloon stays if it is added again.
    EXPECT_TRUE(Overlay().CloseBalloon(CLEANFOOD, 1));
    game.Wait(0.07);
    Add(CLEANFOOD, 1);
    game.Wait(1);
    EXPECT_EQ(first->GetNode().Find("Body")->GetLocalScale(), glm::vec3(1));
    // If a closing balloon is added again without an animation, it still closes.
    Overlay().CloseBalloonAll(CLEANFOOD);
    // None starts no new animation that could replace the closing one, so the balloon is there for
    // now and gone a second later.
    Add(CLEANFOOD, 1, eTweenSelfState::None);
    EXPECT_THAT(Overlay().GetKeys(CLEANFOOD), ElementsAre(1));
    game.Wait(1);
    EXPECT_THAT(Overlay().GetKeys(CLEANFOOD), IsEmpty());
    EXPECT_FALSE(Overlay().CloseBalloon(CLEANFOOD, 1) || Overlay().RemoveBalloon(CLEANFOOD, 1));

    // A balloon added with Enable and no handler is gone as soon as CloseBalloon returns.
    Overlay().AddBalloon(CLEANFOOD, 3, glm::vec3(0), eTweenSelfState::Enable, {});
    EXPECT_TRUE(Overlay().CloseBalloon(CLEANFOOD, 3));
    EXPECT_FALSE(Overlay().GetBalloonInfo(CLEANFOOD, 3));
}

TEST_F(Balloons, AWidgetThatWasHidingIsRestoredForItsNextBalloon) {
    Start();
    const Ref<VtUIFieldBalloon> widget = Add(CLEANFOOD, 1).Balloon;
    Overlay().CloseBalloon(CLEANFOOD, 1);
    game.Wait(0.07);
    Overlay().RemoveBalloon(CLEANFOOD);
    // The pool hands out the same widget, and with another one the test would prove nothing, hence
    // ASSERT. None gives the new balloon no animation that could put the body right by itself, and
    // the wait shows that the old closing doesn't remove the new balloon.
    ASSERT_EQ(Add(CLEANFOOD, 2, eTweenSelfState::None).Balloon, widget);
    game.Wait(1);
    ASSERT_THAT(Overlay().GetKeys(CLEANFOOD), ElementsAre(2));
    const Node& body = *widget->GetNode().Find("Body");
    EXPECT_TRUE(body.IsActiveInScene() && body.GetLocalScale() == glm::vec3(1));
}

TEST_F(Balloons, BalloonsStayOverTheirObjectsAndInTheirOrder) {
    ClearHome();
    const int64_t front = Put(Mailbox, {20, 20}), back = Put(Bench, {21, 21});
    Start();
    for (const char* step : {"wait 0.1", "drag at:150,950 at:400,1000", "pinch 0.7", "pinch 1.6"}) {
        Play(step);
        // Scrolling and zooming move the object on the screen. After each step the balloon has to
        // be at the converted place of the object's BalloonPosition.
        const glm::vec3 wanted = VtCamera::FieldPos_To_UIPos(Shown(back)->BalloonPosition(), true);
        EXPECT_LT(glm::distance(Over(back, CRAFTING)->GetNode().GetPosition(), wanted), 0.001f) << step;
    }
    CameraCtrl::instance->FocusTargetInstant(Shown(front)->GetNode(), 0);
    Overlay().AddDefaultBalloon(MAILBOXNEW, *Shown(front), true);
    Overlay().SettingUILinkBalloon(Home().CurrentField(), false);
    game.Wait(0.1);
    const Sprite& mail = *Over(front, MAILBOXNEW)->GetNode().Find("Body/Face/Back")->Get<Sprite>();
    EXPECT_TRUE(mail.IsBefore(*Over(back, CRAFTING)->IconWidgetSprite));
    EXPECT_TRUE(mail.IsBefore(*Over(front, UI_LINK)->IconWidgetSprite));
    // Two balloons hang over this mailbox, and the tap opens the post window because the one for
    // new mail lies in front.
    Tap(Over(front, MAILBOXNEW));
    Play("expect Postbox_main");
}

TEST_F(Balloons, OnlyBalloonsNearTheViewAreOn) {
    ClearHome();
    const int64_t here = Put(Mailbox, {20, 20}), there = Put(Mailbox, {20, 44});
    Start();
    // Both balloons exist throughout, or Over would return null here. What changes with the view
    // is whether the widget is running.
    const auto isOn = [&](int64_t id) { return Over(id, UI_LINK)->IconWidgetSprite->IsRunning(); };
    for (const auto& [seen, unseen] : {std::pair(here, there), {there, here}}) {
        const float closest = CameraCtrl::instance->m_ConvertZoomFactor.y;
        CameraCtrl::instance->FocusTargetInstant(Shown(seen)->GetNode(), closest);
        game.Wait(0.1);
        EXPECT_TRUE(isOn(seen));
        EXPECT_FALSE(isOn(unseen));
    }
    // Makes both balloons again. The pool may swap their widgets.
    Overlay().SettingUILinkBalloon(Home().CurrentField(), true);
    Overlay().SettingUILinkBalloon(Home().CurrentField(), false);
    game.Wait(0.1);
    EXPECT_TRUE(isOn(there) && !isOn(here));
}

TEST_F(Balloons, ARipeCropShowsItsYieldInPlaceOfItsPotionAndEditingHidesBoth) {
    ClearHome();
    // The last two arguments are the seconds that the crop needs and those that have passed: 60
    // and 100 is ripe, 600 and 0 stays unripe for the whole test, 60 and 0 becomes ripe during the
    // wait of 61 seconds.
    const int64_t ripe = PutGrowing(Plot, {20, 20}, Carrots, 60, 100),
                  plain = PutGrowing(Plot, {21, 20}, Carrots, 600, 0);
    const int64_t hurried = PutGrowing(Plot, {22, 20}, Carrots, 60, 0);
    Last().ampouleItemId = Potion;
    Start();
    EXPECT_THAT(With(FARMINGRESULT), ElementsAre(ripe));
    EXPECT_THAT(With(AMPOULE), ElementsAre(hurried));
    Overlay().AddShortCutBalloon(*Shown(plain), false);
    Play("open Room_Hud_BottomEdit");
    for (const Kind kind : {FARMINGRESULT, AMPOULE, ZONEOPEN, SHORTCUT})
        EXPECT_THAT(Overlay().GetKeys(kind), IsEmpty());
    Play("back\nwait 61");
    EXPECT_THAT(With(FARMINGRESULT), UnorderedElementsAre(ripe, hurried));
    EXPECT_THAT(With(AMPOULE), IsEmpty());

    // Puts the bed into a locked zone, which costs it its yield balloon at the next setup.
    Shown(ripe)->CurrentLockZoneID = 3;
    Overlay().SettingFarmingBalloon(Home().CurrentField(), false);
    EXPECT_THAT(With(FARMINGRESULT), ElementsAre(hurried));
    Overlay().AddShortCutBalloon(*Shown(hurried), false);  // puts a second balloon over the ripe bed
    Shown(hurried)->CurrentFarm()->SetCurrentStatus(CDFarm::eStatus::HarvestByClientStart);
    game.Wait(0.5);
    EXPECT_FALSE(Over(hurried, FARMINGRESULT) || Over(plain, FARMINGRESULT));
}

TEST_F(Balloons, RipeBedsThatLieTogetherShareTheBalloonOfTheHindmost) {
    ClearHome();
    const auto sow = [&](TileCoord tile) { return PutGrowing(Plot, tile, Carrots, 60, 100); };
    // The first three beds form one group although they aren't adjacent: (20, 20) lies two tiles
    // behind (18, 18) on both axes. Higher coordinates are further back, so the bed at (20, 20)
    // speaks for the group.
    const int64_t front = sow({17, 17}), middle = sow({18, 18}), back = sow({20, 20}), apart = sow({26, 20});
    Start();
    const auto shown = [&] {
        std::vector<int64_t> ids = With(FARMINGRESULT);
        // A bed that another one speaks for keeps its balloon with the face switched off, so
        // having a balloon isn't enough to count as shown. When the hindmost bed is harvested, the
        // face of the next one comes on.
        std::erase_if(ids, [](int64_t id) { return !Over(id, FARMINGRESULT)->Face->IsActive(); });
        return ids;
    };
    EXPECT_THAT(shown(), UnorderedElementsAre(back, apart));
    Shown(back)->CurrentFarm()->SetCurrentStatus(CDFarm::eStatus::HarvestByClientStart);
    game.Wait(0.5);
    EXPECT_THAT(shown(), UnorderedElementsAre(middle, apart));
    EXPECT_TRUE(Over(front, FARMINGRESULT));
}

TEST_F(Balloons, ABalloonStandsForNoMoreRipeBedsThanTheScreenShows) {
    ClearHome();
    std::vector<int64_t> row;
    for (int32_t x = 16; x < 26; ++x) row.push_back(PutGrowing(Plot, {x, 20}, Carrots, 60, 100));
    Start();
    // Ten beds from x = 16 to 25 have ten balloons but two active faces: a single balloon for the
    // whole row would stand for more than fits on the screen.
    EXPECT_THAT(With(FARMINGRESULT), SizeIs(row.size()));
    std::erase_if(row, [](int64_t id) { return !Over(id, FARMINGRESULT)->Face->IsActive(); });
    EXPECT_THAT(row, SizeIs(2));
}

TEST_F(Balloons, AFriendsHomeOffersHeartsAndFoodWithinTheLimits) {
    ClearHome();
    const int64_t crop = PutGrowing(AppleTree, {20, 20}, Apples, 600, 0), empty = Put(Bread, {22, 22}),
                  dish = Put(Bread, {24, 22});
    Last().remainedCount = 2;
    Start();
    EXPECT_THAT(With(CLEANFOOD), ElementsAre(empty));
    Shown(dish)->contextData->RemainCount = 2;

    CDVisitInfo& visit = *CDVisitInfo::Get();
    CDProfile& me = *CDUser::Mine()->Profile;
    // Sets the balloons up again as in a friend's home and spells them out. The word plate would
    // appear if the empty plate had a balloon, which a visitor must not get. The heart brings a
    // trailing space, so a heart alone reads "heart ".
    const auto offered = [&] {
        Overlay().SettingFieldObjectBalloon(Home().CurrentField(), true, false);
        return std::string(Over(crop, FRIENDHEART) ? "heart " : "") + (Over(dish, FRIENDFOOD) ? "food" : "") +
               (Over(empty, CLEANFOOD) || Over(empty, FRIENDFOOD) ? "plate" : "");
    };
    EXPECT_EQ(offered(), "");
    visit.SetIsFriend(true);
    ASSERT_EQ(offered(), "heart food");

    // 150 hearts reach the day's limit, so the crop offers none, while the food is still offered.
    me.SetTodayHeartCount(150);
    Shown(dish)->contextData->IsHavePassword = true;
    EXPECT_EQ(offered(), "food");
    EXPECT_TRUE(Over(dish, FRIENDFOOD)->FoodLockIconSprite->IsRunning());
    Tap(Over(dish, FRIENDFOOD));
    EXPECT_TRUE(VtUIMode::WindowFoodPasswordKeypad().IsShown());
    Settle();
    VtUIMode::WindowFoodPasswordKeypad()->CloseWindow();
    Settle();
    me.SetTodayHeartCount(0);
    // The 77 isn't taken from the dish, yet the food goes: one meal eaten is enough to end the
    // offer. The heart goes once the crop's own key is listed below.
    visit.EatFoodUniqueKeyList = {77};
    EXPECT_EQ(offered(), "heart ");
    visit.AcquireObjectUniqueKeyList = {crop};
    EXPECT_EQ(offered(), "");
}

TEST_F(Balloons, WithoutFieldIconsOnlyAnUpgradeStillShows) {
    ClearHome();
    const int64_t bench = Put(Bench, {20, 20});
    Put(Mailbox, {24, 20});
    Put(TeaTable, {24, 24});
    Put(MusicBox, {18, 34});
    Start();
    EXPECT_EQ(With(CRAFTING).size() + With(SUMMONNPC).size() + With(MUSICBOX).size(), 3u);
    VtGlobalLocalDBMgr::Get()->GameOption().SetField_Icon_ON(false);
    Objects().SettingRoom(Home().CurrentField(), false, false, false);
    Settle();
    EXPECT_EQ(With(CRAFTING).size() + With(SUMMONNPC).size() + With(MUSICBOX).size(), 0u);
    EXPECT_THAT(With(UI_LINK), IsEmpty());

    // A finished upgrade has no kind of its own here. It uses the CRAFTING balloon in another sub
    // state, and this one shows even with the option off.
    Shown(bench)->contextData->SetUpgradeState(eFieldObjectState::UpgradeFinish);
    Overlay().CheckUpgradeBalloon(Shown(bench)->contextData, false);
    EXPECT_EQ(Over(bench, CRAFTING)->Get<VtUISubState>()->LastSubStateName(), "Balloon_Crafting_Complete");
}

TEST_F(Balloons, AnUpgradeThatEndsDuringAnEditIsShownAfterIt) {
    ClearHome();
    const int64_t bench = Put(Bench, {18, 18});
    Start();
    // The upgrade ends after 20 seconds, which falls into the wait of 25 seconds inside the
    // editor. The state changes there, but the balloon has to wait for Save.
    Shown(bench)->contextData->SetUpgradeEndTime(20);
    Play("tap Room_Hud_Menu/Decorate\n wait 1");
    EXPECT_THAT(With(CRAFTING), IsEmpty());
    Play("wait 25");
    EXPECT_EQ(Shown(bench)->contextData->UpgradeState(), eFieldObjectState::UpgradeFinish);
    EXPECT_THAT(With(CRAFTING), IsEmpty());
    Play("tap Room_Hud_BottomEdit/Save\n until Room_Hud_Menu");
    EXPECT_THAT(With(CRAFTING), ElementsAre(bench));
}

TEST_F(Balloons, AnOpenUpgradeGoesWhenALongPressStartsAnEdit) {
    ClearHome();
    const int64_t bench = Put(Bench, {18, 18});
    Start();
    // 2000 seconds keep the upgrade running to the end of the test, so its balloon can't vanish
    // because the upgrade is finished. What removes it has to be the hold of 1.3 seconds.
    Shown(bench)->contextData->SetUpgradeEndTime(2000);
    Overlay().SettingUpgradeProgressBalloon(Shown(bench)->contextData, false, true);
    Play("wait 1\n hold item:4501 1.3\n wait 1");
    EXPECT_TRUE(Objects().isEditMode);
    EXPECT_TRUE(With(UPGRADEPROGRESS).empty() && With(CRAFTING).empty());
    Play("tap Room_Menu_Focus_Edit/Cancel\n tap Room_Hud_BottomEdit/Save\n until Room_Hud_Menu");
    EXPECT_THAT(With(CRAFTING), ElementsAre(bench));
}

TEST_F(Balloons, OneUpgradeIsShownAtATime) {
    ClearHome();
    const int64_t first = Put(Bench, {18, 20}), second = Put(Bench, {23, 20});
    Start();
    // Without force a call toggles: the first opens the balloon, a second for the same bench
    // closes it. With force an open one stays open. While a bench shows its progress, its CRAFTING
    // balloon is gone, and it comes back when the progress moves to the other bench.
    const auto show = [&](int64_t id, bool force) {
        Overlay().SettingUpgradeProgressBalloon(Shown(id)->contextData, false, force);
        return With(UPGRADEPROGRESS);
    };
    EXPECT_THAT(show(first, false), ElementsAre(first));
    EXPECT_THAT(With(CRAFTING), ElementsAre(second));
    EXPECT_THAT(show(first, true), ElementsAre(first));
    EXPECT_THAT(show(first, false), IsEmpty());
    show(first, false);
    EXPECT_THAT(show(second, false), ElementsAre(second));
    EXPECT_THAT(With(CRAFTING), ElementsAre(first));
    Overlay().ChangeUpgradeProgressToFinish(Shown(second)->contextData);
    EXPECT_TRUE(Over(second, CRAFTING) && !Over(second, UPGRADEPROGRESS));
}

TEST_F(Balloons, TapsCallVillagersAndPlayMusic) {
    ClearHome();
    const int64_t table = Put(TeaTable, {22, 20}), box = Put(MusicBox, {20, 24});
    Start();
    // With automatic arrivals on, a villager could come without the tap, and the check would prove
    // nothing.
    VtNPCManager::Get()->StopAutoSpwan = true;
    VtFriendAvatarManager::Get()->DespawnAllImmediate();  // the visitors could get in the way of the taps
    const auto isPlaying = [&] {
        return Over(box, MUSICBOX)->Get<VtUIMusicBoxFieldBalloon>()->m_widgetGroupBGMPlay->IsActive();
    };
    EXPECT_FALSE(isPlaying());
    Tap(Over(box, MUSICBOX));
    Until(isPlaying);
    Tap(Over(table, SUMMONNPC));
    Until([&] { return Over(table, UNSUMMONNPC); });
    EXPECT_FALSE(Over(table, SUMMONNPC));

    // A click whose object can't be found is logged as an error. The error has to be allowed
    // before the click, or it would fail the test.
    AllowError("CLEANFOOD placeObject is null");
    Overlay().OnClick_DefaultBalloonIcon(CLEANFOOD, 12345);
}

TEST_F(Balloons, ClosedZonesHaveSignsAndOpenOnesOnlyWhileEdited) {
    Start();
    EXPECT_THAT(Overlay().GetKeys(ZONEOPEN), UnorderedElementsAre(3, 4, 5, 6, 7, 8, 11));
    const Node& sign = Overlay().GetBallon(ZONEOPEN, 3)->GetNode();
    EXPECT_FALSE(sign.Find("Body/Face/Ready")->IsActive());
    // A zone's sign twinkles as soon as the player has both the level and the materials that the zone asks for.
    const Node& twinkle = *sign.Find("Body/Face/Badge/Ready");
    CDUser& me = *CDUser::Mine();
    me.LevelInfo->SetUserLevel(50);
    me.LateUpdateInfo();
    // Level 50 already makes IsAllConditionOk true, and the sign still doesn't twinkle: the
    // materials aren't part of that check. LateUpdateInfo passes the changes on, so it is called
    // after the level and again after the items.
    EXPECT_TRUE(Field().GetZone(3)->IsAllConditionOk());
    EXPECT_FALSE(twinkle.IsActive());
    for (const int32_t itemId : DBC_ZoneList::GetData(3, true)->ReqItemIdArray) me.Inventory->AddStackItem(itemId, 50);
    me.LateUpdateInfo();
    EXPECT_TRUE(twinkle.IsActive());
    EXPECT_EQ(std::ranges::count_if(Field().ZoneList(), [](const auto& zone) { return zone->IsNextToOpen(); }), 1);

    Field().GetZone(11)->ZoneState = eVtZoneState::Opened;
    const auto signs = Overlay().SettingZoneEditBalloon(VtFieldTileMgr::Get(), Home().CurrentField(), true);
    EXPECT_THAT(Overlay().GetKeys(EDITMODE_ZONE), UnorderedElementsAre(1, 2, 35));
    EXPECT_EQ(signs.at(0)->Icon_On->GetSpriteName(), "zone_yard_On");
    EXPECT_THAT(Overlay().SettingZoneEditBalloon(VtFieldTileMgr::Get(), Home().CurrentField(), false), IsEmpty());
    EXPECT_THAT(Overlay().GetKeys(EDITMODE_ZONE), IsEmpty());
}

TEST_F(Balloons, AThingSaysItsLinesInTurn) {
    Start();
    Node& thing = Node::Create("Thing");
    // Inactive until its wait and its texts are set, so the handler starts with them.
    thing.SetActive(false);
    thing.SetPosition(Avatar().GetNode().GetPosition() + glm::vec3(2, 0, 0));
    auto& handler = thing.Add<VtUIDialogBalloonHandler>();
    handler.StartWaitSeconds = 1;
    handler.TextList = {{"Hello", 2, 1}, {"What a fine day it is!", 2, 1}};
    thing.SetActive(true);
    std::string heard;
    game.Wait(0.5);
    // One sample a second, from 0.5 on. The wait of 1 second gives -, Hello runs from 1 to 3 (HH),
    // its pause to 4 (-), the second line from 4 to 6 (WW). Then its pause and the wait at the
    // start of the next round follow each other (--), and Hello returns at 8.
    for (int second = 0; second < 9; ++second, game.Wait(1)) {
        const VtUIFieldBalloon* balloon = Overlay().GetBallon(DIALOG, handler.GetId());
        heard += balloon ? balloon->Get<VtUIDialogFieldBalloon>()->text->GetText()[0] : '-';
    }
    EXPECT_EQ(heard, "-HH-WW--H");
    Play("shot balloons-dialog.png");
    thing.DestroyNow();
    EXPECT_THAT(Overlay().GetKeys(DIALOG), IsEmpty());
}

TEST_F(Balloons, WhatAThingSaysKeepsToTheScreenAndItsTailToTheThing) {
    Start();
    for (const float edge : {0.06f, 0.94f}) {
        Node& thing = Node::Create("Thing");
        thing.SetPosition({glm::vec2(VtCamera::FieldCamera->ViewportToWorld({edge, 0.4f, 0})), 0});
        auto& handler = thing.Add<VtUIDialogBalloonHandler>();
        ASSERT_TRUE(Overlay().AddDialogBalloon(handler, "What a fine day it is!"));
        game.Wait(0.5);
        const auto& balloon = *Overlay().GetBallon(DIALOG, handler.GetId())->Get<VtUIDialogFieldBalloon>();
        const auto placeOf = [](const glm::vec3& point) { return VtCamera::mHudCamera->WorldToViewport(point).x; };
        const Node& bubble = balloon.Align->GetNode();
        const float reach = bubble.Get<UIWidget>()->GetLocalRect().width / 2;
        // Takes the bubble's left and right end to the HUD's viewport, where the screen spans 0 to
        // 1. The bubble may shift, but the tail has to stay within 0.01 of the thing.
        EXPECT_GT(placeOf(bubble.ToWorld({-reach, 0, 0})), 0);
        EXPECT_LT(placeOf(bubble.ToWorld({reach, 0, 0})), 1);
        EXPECT_NEAR(placeOf(bubble.FindDeep("Tail")->GetPosition()), edge, 0.01f);
        thing.DestroyNow();
    }
}

TEST_F(Balloons, APointerLeadsToTheAirBalloonOutOfView) {
    ClearHome();
    const int64_t id = Put(AirBalloon, {17, 17});
    Start();
    auto& object = *Shown(id)->Get<VtPlacementObjectWithBalloon>();
    VtUIObjectOuterPosBalloon& pointer = *object.OuterBalloon;
    CameraCtrl::instance->FocusTargetInstant(VtFieldTileMgr::Get()->GetFieldZone(4)->GetNode(), 0.6f);
    game.Wait(0.1);
    EXPECT_FALSE(pointer.Pointer->GetNode().IsActiveInScene()) << "it must not flash up while the view is elsewhere";
    Play("wait 0.2\nshot balloons-pointer.png");
    // Exactly one of the two arrows is on: the inequality fails when both or neither is active.
    EXPECT_TRUE(pointer.IsRunning() && pointer.bottomSprite->IsActive() != pointer.leftSprite->IsActive());
    object.ChangeBalloonType(Type_ObjectWithBalloon::Reward);
    EXPECT_EQ(pointer.iconSprite->GetSpriteName(), "icon_navi_reward");
    object.ReturnBalloonType();
    EXPECT_EQ(pointer.iconSprite->GetSpriteName(), "icon_navi_Airballoon");
    // The tap brings the view to the air balloon, and the pointer goes once its object is in view.
    Play("tap navigator_Airballoon/Pointer\nwait 2");
    EXPECT_FALSE(pointer.IsRunning());

    // Out of season the hot-air balloon offers no trip.
    CDAirBalloon::Get()->SetGMHabSeasonRecord(GmHabSeasonRecord());
    Overlay().AddBalloonAirBalloon(object, false, false, false);
    Overlay().AddBalloonAirBalloon(object, true, false, false);
    EXPECT_TRUE(Over(id, ADVENTURECOMPLETE) && !Over(id, AIRBALLOONREADY));
    Overlay().SettingExploreBalloons(false);
    EXPECT_FALSE(Over(id, ADVENTURECOMPLETE));
    EXPECT_EQ(pointer.iconSprite->GetAlpha(), 0.5f);
}

TEST_F(Balloons, APointerTakesNoTapThatIsMeantForTheField) {
    ClearHome();
    const int64_t chair = Put(Chair, {20, 20});
    Start();
    const Camera& camera = *VtCamera::FieldCamera;
    Play("scroll item:4003\n wait 1");
    // This is 0.46 of the view's width in world units. Moving the camera right by it shifts the
    // chair from the middle, 0.5, to 0.04, close to the left edge.
    const float way = camera.ViewportToWorld({0.46f, 0, 0}).x - camera.ViewportToWorld(glm::vec3(0)).x;
    CameraCtrl::instance->GetNode().SetPosition(CameraCtrl::instance->GetNode().GetPosition() + glm::vec3(way, 0, 0));
    game.Wait(1);
    const glm::vec3 middle = Shown(chair)->GetColliderCenter();
    float height = camera.WorldToViewport(middle).y;
    ASSERT_NEAR(camera.WorldToViewport(middle).x, 0.04f, 0.02f);
    // The avatar is out of view to the left, at the chair's height, so the straight place for its
    // pointer would be on top of the chair.
    Avatar().GetNode().SetPosition({glm::vec2(camera.ViewportToWorld({-0.2f, height, 0})), 0});
    game.Wait(0.7);
    const VtUIOuterPointer& pointer = *Avatar().OuterBallon;
    ASSERT_TRUE(pointer.Pointer->GetNode().IsActiveInScene());
    EXPECT_FALSE(Touch::HitTest(camera.WorldToScreen(middle))) << "the pointer keeps clear of the chair";

    // The view moves up and down. The difference in height between the marker at the screen's edge and the avatar stays
    // the same.
    const auto heightOfPointer = [&] {
        return VtCamera::mHudCamera->WorldToViewport(pointer.GetNode().GetPosition()).y;
    };
    const auto detour = [&] { return heightOfPointer() - camera.WorldToViewport(Avatar().GetNode().GetPosition()).y; };
    const float atRest = detour();
    Node& view = CameraCtrl::instance->GetNode();
    for (const float step : {0.1f, -0.1f})
        for (int frame = 0; frame < 10; ++frame) {
            view.SetPosition(view.GetPosition() + glm::vec3(0, step, 0));
            Engine::Frame(ScriptedGame::FrameSeconds);
            EXPECT_NEAR(detour(), atRest, 0.01f);
        }

    // The avatar rises. The marker at the screen's edge waits below the chair for a while, and then slides to the place
    // above the chair.
    float lowest = 1, highest = 0, longestStep = 0, last = -1;
    // The avatar goes from 0.12 below the chair to 0.116 above it in steps of 0.004. At frame 5 it
    // is 0.02 above the chair and the marker still below, so the marker holds its side instead of
    // changing at once. last starts at -1, which keeps the first frame out of the longest step.
    for (int frame = -30; frame < 30; ++frame) {
        Avatar().GetNode().SetPosition(
            {glm::vec2(camera.ViewportToWorld({-0.2f, height + 0.004f * float(frame), 0})), 0});
        Engine::Frame(ScriptedGame::FrameSeconds);
        const float now = heightOfPointer(), before = std::exchange(last, now);
        if (before >= 0) longestStep = std::max(longestStep, std::abs(now - before));
        lowest = std::min(lowest, now), highest = std::max(highest, now);
        if (frame == 5) EXPECT_LT(now, height);
    }
    EXPECT_TRUE(lowest < height - 0.02f && highest > height + 0.02f);
    EXPECT_LT(longestStep, 0.045f);

    // With signs along the screen's whole edge, the marker has no free place.
    height = 0;
    // Adding a sign under a key that it already has moves it, here to the left edge at heights
    // 0.12, 0.24 and so on.
    for (const int64_t sign : Overlay().GetKeys(ZONEOPEN))
        Overlay().AddBalloon(ZONEOPEN, sign, camera.ViewportToWorld({0.05f, height += 0.12f, 0}), eTweenSelfState::Loop,
                             {});
    game.Wait(0.7);
    const Node* hit = Touch::HitTest(VtCamera::mHudCamera->WorldToScreen(pointer.Pointer->GetNode().GetPosition()));
    // A marker without a free place lets taps through. A hit on something else is fine, as a sign
    // may lie there.
    EXPECT_TRUE(!hit || !hit->IsBelow(pointer.GetNode()));
    Overlay().RemoveBalloon(ZONEOPEN);
    game.Wait(0.7);
    hit = Touch::HitTest(VtCamera::mHudCamera->WorldToScreen(pointer.Pointer->GetNode().GetPosition()));
    EXPECT_TRUE(hit && hit->IsBelow(pointer.GetNode()));
}

TEST_F(Balloons, TheShipsPointerStandsBesideTheBalloons) {
    ClearHome();
    const int64_t objects[] = {Put(AirBalloon, {23, 18}), Put(Ship, {18, 22})};
    Start();
    // From either corner both objects are out of view in much the same direction, so their
    // pointers would overlap if each were placed on its own.
    for (const char* view : {"tile:4,40", "tile:40,4"}) {
        Play(Format("scroll {0}\n wait 0.2", view));
        std::vector<glm::vec3> places;
        for (const int64_t id : objects) {
            const auto& pointer = *Shown(id)->Get<VtPlacementObjectWithBalloon>()->OuterBalloon;
            EXPECT_TRUE(pointer.IsRunning());
            places.push_back(pointer.GetNode().GetLocalPosition());
        }
        EXPECT_GE(glm::distance(places[0], places[1]), 60) << view;
    }
}

TEST_F(Balloons, FurnitureFliesAsItselfAndAFlightEndsWhenItReturnsToThePool) {
    Start();
    VtUIPanelResultObjMgr& flights = *VtUIPanelResultObjMgr::Get();
    int32_t index = 0;
    flights.AddItem(Chair, 1, 0, index, true, Avatar().GetNode().GetPosition() + glm::vec3(2, -2, 0));
    // The reference stays in use after the flight is over, since the widget goes back to its pool
    // instead of being destroyed.
    VtFarmingResultExp& flight = *flights.GetBelow<VtFarmingResultExp>();
    flights.AddItem(Potion, 12, 0, index, true, Avatar().GetNode().GetPosition() + glm::vec3(0, -3, 0));
    game.Wait(0.6);
    Play("shot balloons-flight.png");
    EXPECT_TRUE(flight.ObjectHandler->GetBelow<VtPlacementObject>() && !flight.ItemIcon->IsRunning());
    game.Wait(3);
    EXPECT_EQ(flights.GetResultObjectCount(Ref_RewardType::ITEM), 0);
    // True includes inactive nodes, so this proves that the piece of furniture was taken off the
    // widget and not just hidden.
    EXPECT_FALSE(flight.ObjectHandler->GetBelow<VtPlacementObject>(true));
    for (const int32_t itemId : {2201, 2304}) {  // a tree and a hive, which have crops
        flights.AddItem(itemId, 1, 0, index = 0, true, Avatar().GetNode().GetPosition() + glm::vec3(2, -2, 0));
        game.Wait(0.6);
        EXPECT_TRUE(flights.GetBelow<VtPlacementObject>()) << itemId;
        Play("shot balloons-crops.png");
        game.Wait(3);
    }

    // True includes the widgets that rest in the pool. It has to be another one than flight, or
    // the copy would prove nothing.
    VtFarmingResultExp& other = *flights.GetNode().GetAllBelow<VtFarmingResultExp>(true).back();
    flight.BounceCount = 3;
    flight.tweenData.Duration = 0.25f;
    other.SetValueByOther(flight);
    EXPECT_TRUE(&other != &flight && other.BounceCount == 3 && other.tweenData.Duration == 0.25f);

    int arrivals = 0;
    flight.ShowAction(0, glm::vec3(0), glm::vec3(100));
    game.Wait(0.2);
    // The handler is attached after OnDespawned, so the clean-up can't have removed it. If the
    // flight that began 0.2 seconds ago were still running, its arrival would be counted.
    flight.OnDespawned();
    flight.OnActionFinished = [&](VtFarmingResultMove&) { ++arrivals; };
    game.Wait(3);
    EXPECT_EQ(arrivals, 0);
}
