// Names, speech balloons and buff effects around a character, and the arrow towards a character out of view.
#include "core/scene/VtCamera.h"
#include "engine/scene/Engine.h"
#include "engine/ui/WidgetSpace.h"
#include "game/characters/CharactersAtHome.h"
#include "game/characters/VtUICharOuterPosBalloon.h"
#include "game/field/balloons/VtUIPanelFieldBalloon.h"
#include "game/field/effects/VtEffectControl.h"
#include "game/hud/VtUIWindowRoomTop.h"
#include "game/player/CDProfile.h"
#include "game/player/CDUser.h"
#include "game/quest/book/VtUIWindowRoomQuest.h"
#include "game/social/guestbook/VtFriendAvatarManager.h"
#include "game/social/profile/VtUIWindowSquareMenuFocusChar.h"
#include "generated/data/DBC_BuffDesc.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/enums/eVtUISubState.h"
#include "generated/enums/Ref_BalloonIconType.h"
#include "generated/enums/Ref_BuffDesc.h"
#include "ui/window/VtUIMode.h"

namespace {

using SpeechTest = CharactersAtHome;
using eDialogKind = VtObjectHandler::eDialogKind;

}  // namespace

// A line takes the place of the name in the balloon, and the name returns when the line's time is
// over. Balloon and label are looked up through the handler on each read, since an Idea line uses
// another prefab than the other kinds.
TEST_F(SpeechTest, TheNameReturnsAfterALineOfAnyKind) {
    const auto name = [] { return Avatar().BalloonDialog->Label_Name->GetText(); };
    const std::string nickname = CDUser::Mine()->Profile->NickName();
    ASSERT_TRUE(Avatar().BalloonDialog);
    for (const eDialogKind kind : {eDialogKind::Idea, eDialogKind::Normal, eDialogKind::Visitor}) {
        Avatar().SetDialogText(kind, "Hello", 1);
        EXPECT_EQ(SpeechOf(Avatar()), "Hello");
        EXPECT_EQ(Avatar().BalloonDialog->PrefabKind() == VtUIGlobalDialogMgr::ePrefabKind::Dialog02,
                  kind == eDialogKind::Idea);
        // The line was given one second, so it has run out after 1.2.
        Play("wait 1.2");
        EXPECT_EQ(SpeechOf(Avatar()), "");
        EXPECT_EQ(name(), nickname);
        // The balloon in use after a line must still be marked as the player's.
        EXPECT_TRUE(Avatar().BalloonDialog->IsPlayer);
    }
    // With this option an Idea line is dropped without being shown.
    Avatar().SpawnOption = VtObjectHandler::eOption::IgnoreDialogIdea;
    Avatar().SetDialogText(eDialogKind::Idea, "Hm", 1);
    EXPECT_EQ(SpeechOf(Avatar()), "");

    // This hides the titles of all handlers, so it is switched on again and the name must come
    // back.
    VtObjectHandler::SetActiveTitleAll(false);
    EXPECT_EQ(name(), "");
    VtObjectHandler::SetActiveTitleAll(true);
    EXPECT_EQ(name(), nickname);
}

TEST_F(SpeechTest, SpeechBelowTheTopBarTakesThePlaceOfTheName) {
    const auto moveTo = [this](float height) {
        // Places are given as parts of the screen from 0 to 1. The camera's own depth is dropped
        // and z set to 0, so the avatar stays in the plane of the field.
        Avatar().GetNode().SetPosition({glm::vec2(VtCamera::FieldCamera->ViewportToWorld({0.5f, height, 0})), 0});
        Play("wait 0.5");
    };
    const auto showsName = [] { return Avatar().BalloonDialog->Label_Name->GetAlpha() > 0; };
    Avatar().SetDialogText(eDialogKind::Normal, "Hello", 2);
    moveTo(0.5f);
    EXPECT_TRUE(showsName());
    // At half height there is room for name and speech, at 0.8 only for the speech. Both moves
    // take one second together, so the line of two seconds is still shown here.
    moveTo(0.8f);
    EXPECT_FALSE(showsName());
    // The avatar has not moved. The name returns only because the line has run out.
    Play("wait 2");
    EXPECT_TRUE(showsName());
}

TEST_F(SpeechTest, ABubbleThatTheScreensEdgeWouldCutIsNotShownAtAll) {
    Avatar().SetDialogText(eDialogKind::Normal, "A long walk is good for the heart", 9);
    const Node& tail = *Avatar().BalloonDialog->GetNode().FindDeep("Bubble")->FindDeep("Tail");
    // The middle comes again between the two edges, to see that a hidden bubble returns. Four
    // stops of half a second fit well into the line's nine seconds.
    for (const auto& [place, isSeen] : {std::pair(0.5f, true), {0.03f, false}, {0.5f, true}, {0.97f, false}}) {
        Avatar().GetNode().SetPosition({glm::vec2(VtCamera::FieldCamera->ViewportToWorld({place, 0.3f, 0})), 0});
        Play("wait 0.5");
        const float shown = VtCamera::mHudCamera->WorldToViewport(tail.GetPosition()).x;
        // A bubble counts as hidden when its tail lies outside the screen, since a hidden one is
        // not cut but kept off the screen altogether.
        EXPECT_EQ(shown > 0 && shown < 1, isSeen) << place;
    }
}

TEST_F(SpeechTest, SpeechKeepsOffTheMenuBesideTheSpeaker) {
    const auto heightOf = [](const Node& part) { return VtCamera::mHudCamera->WorldToViewport(part.GetPosition()).y; };
    VtUIWindowSquareMenuFocusChar& menu = *VtUIMode::WindowSquareMenuFocusChar();
    const Node& bubble = *Avatar().BalloonDialog->GetNode().FindDeep("Bubble");
    Avatar().SetDialogText(eDialogKind::Normal, "Hello", 9);
    // At 0.4 there is room for the bubble above the menu, at 0.7 there is not.
    for (const float place : {0.4f, 0.7f}) {
        Avatar().GetNode().SetPosition({glm::vec2(VtCamera::FieldCamera->ViewportToWorld({0.5f, place, 0})), 0});
        Play("wait 0.5");
        // Without the menu the bubble stays near the speaker. This shows that the greater height
        // measured below is the menu's doing.
        EXPECT_LT(heightOf(bubble), place + 0.2f);
        menu.Open(Avatar(), false, false);
        Play("wait 0.5");
        EXPECT_GT(heightOf(bubble), heightOf(*menu.GetNode().FindDeep("Walk")) + 0.05f);
        // Above the menu the bubble of the higher speaker leaves the screen, with a height over 1,
        // while the lower speaker's stays in view.
        EXPECT_EQ(heightOf(bubble) > 1, place > 0.5f) << "it is shown only where there is room for it";
        // The menu is closed so that the next height is first measured without it.
        menu.CloseWindow();
    }
}

TEST_F(SpeechTest, SpeechKeepsOffTheHudsButtonsAndSilencesThings) {
    const auto areaOf = [](const Node& part) {
        // Both areas are measured relative to the dialog manager's node, so their edges can be
        // compared directly.
        return WidgetSpace::BoundsBelow(part, &VtUIGlobalDialogMgr::Get()->GetNode());
    };
    const Node& bubble = *Avatar().BalloonDialog->GetNode().FindDeep("Bubble");
    const auto moveTo = [this](glm::vec2 place) {
        Avatar().GetNode().SetPosition({glm::vec2(VtCamera::FieldCamera->ViewportToWorld({place, 0})), 0});
        Play("wait 0.5");
    };
    Avatar().SetDialogText(eDialogKind::Normal, "A long walk is good for the heart", 9);
    const Node& story = *Engine::FindAll<VtUIWindowRoomQuest>().front()->GetNode().FindDeep("Story");
    moveTo({0.1f, 0.7f});
    // At the left edge the bubble has to start to the right of the Story button, not above or
    // below it.
    EXPECT_GT(areaOf(bubble).min.x, areaOf(story).max.x);
    moveTo({0.5f, 0.4f});
    VtUIPanelFieldBalloon& overlay = *VtUIPanelFieldBalloon::instance;
    // This second balloon belongs to the field overlay and is found by the avatar's id. It stands
    // for a thing that speaks near the avatar.
    overlay.AddDialogBalloon(Avatar(), "No head, but deep thoughts.");
    const Node& other = *overlay.GetBallon(Ref_BalloonIconType::DIALOG, Avatar().GetId())->GetNode().FindDeep("Bubble");
    const auto isSeen = [&] { return other.Get<UIWidget>()->GetAlpha() > 0; };
    EXPECT_TRUE(isSeen());
    // At height 0.4 both bubbles have room. At 0.34 the avatar's speech comes in the way, and the
    // overlay's balloon gives in and turns invisible.
    moveTo({0.5f, 0.34f});
    EXPECT_FALSE(isSeen());
    // An empty text ends the speech long before its nine seconds are over, and the hidden balloon
    // must return.
    Avatar().SetDialogText(eDialogKind::Normal, "", 1);
    Play("wait 1");
    EXPECT_TRUE(isSeen());
}

TEST_F(SpeechTest, SpeechThatAnotherBubbleLiftsKeepsOffTheHudsCounter) {
    Avatar().SetDialogText(eDialogKind::Normal, "A long walk is good for the heart", 9);
    VtUIWindowBalloonDialog& other =
        *VtUIGlobalDialogMgr::Get()->Spawn_Dialog(VtUIGlobalDialogMgr::ePrefabKind::Dialog01);
    other.SetDialogText(eVtUISubState::Dialog_Normal, "A long walk is good for the heart");
    const auto areaOf = [](const Node& part) { return WidgetSpace::BoundsBelow(part, nullptr); };
    const Node& counter = *VtUIMode::WindowRoomTop()->GetNode().FindDeep("Deco");
    // The avatar is taken up in small steps past the counter, with the other balloon at the same x
    // and 0.05 lower, where it pushes the avatar's bubble up.
    for (const float height : {0.7f, 0.74f, 0.78f, 0.82f}) {
        const glm::vec3 place = VtCamera::FieldCamera->ViewportToWorld({0.25f, height, 0});
        Avatar().GetNode().SetPosition({glm::vec2(place), 0});
        other.GetNode().SetPosition(VtCamera::mHudCamera->ViewportToWorld({0.25f, height - 0.05f, 0}));
        Play("wait 0.5");
        const Bounds bubble = areaOf(*Avatar().BalloonDialog->GetNode().FindDeep("Bubble")), deco = areaOf(counter);
        // The bubble may lie wholly below or wholly above the counter. Touching edges are allowed,
        // overlapping in height is not.
        EXPECT_TRUE(bubble.max.y <= deco.min.y || bubble.min.y >= deco.max.y) << height;
    }
}

TEST_F(SpeechTest, BubblesOfCharactersWhoPassEachOtherGlideAside) {
    std::vector<VtUIWindowBalloonDialog*> balloons;
    // The second balloon starts 0.03 below the first, so the first gap is expected to show the
    // first bubble on top.
    for (const float height : {0.5f, 0.47f}) {
        balloons.push_back(VtUIGlobalDialogMgr::Get()->Spawn_Dialog(VtUIGlobalDialogMgr::ePrefabKind::Dialog01));
        balloons.back()->GetNode().SetPosition(VtCamera::mHudCamera->ViewportToWorld({0.5f, height, 0}));
        balloons.back()->SetDialogText(eVtUISubState::Dialog_Normal, "Hello");
    }
    Play("wait 1");
    const auto heightOf = [](VtUIWindowBalloonDialog* balloon) {
        return VtCamera::mHudCamera->WorldToScreen(balloon->GetNode().FindDeep("Bubble")->GetPosition()).y;
    };
    const auto gap = [&] { return heightOf(balloons[0]) - heightOf(balloons[1]); };
    const float before = gap();
    float last = before, longest = 0;
    for (int frame = 0; frame < 30; ++frame) {
        // The lower balloon rises by 0.002 per frame. It is level with the other at frame 15, at
        // 0.5, and ends at 0.528, so the two change places during the loop.
        const glm::vec3 step = VtCamera::mHudCamera->ViewportToWorld({0.5f, 0.47f + 0.002f * float(frame), 0});
        balloons[1]->GetNode().SetPosition(step);
        Engine::Frame(ScriptedGame::FrameSeconds);
        // The exchange stores the new gap and hands back the old one, so the difference is the
        // change within one frame. Longest keeps the largest.
        longest = std::max(longest, std::abs(gap() - std::exchange(last, gap())));
    }
    // The product is negative only if the gap has changed its sign, that is, if the bubbles have
    // changed places.
    EXPECT_LT(last * before, 0) << "the one that is lower has the lower bubble";
    // A swap in a single frame would change the gap by about twice its first size. Less than half
    // of it per frame means that the bubbles glide.
    EXPECT_LT(longest, std::abs(before) / 2);
}

TEST_F(SpeechTest, ATapOnWordsThatCoverAWorkbenchIsForTheWorkbench) {
    // With the friends' avatars gone, their speech cannot mix with the balloon that is to be
    // tapped.
    VtFriendAvatarManager::Get()->DespawnAllImmediate();
    int taps = 0;
    // The callback counts the taps that reach the bubble. Its number tells below whether a tap
    // went to the words or to what lies behind them. The long duration keeps the bubble up through
    // all the steps.
    Avatar().SetDialogText(eDialogKind::Visitor, "Shh!", 60, [&] { ++taps; });
    const Node& bubble = *Avatar().BalloonDialog->GetNode().FindDeep("Bubble");
    const auto tapOver = [&](const glm::vec3& place) {
        // Puts the avatar's speech balloon over `place`. A balloon at the screen's edge needs a second move.
        for (int i = 0; i < 2; ++i) {
            Play("wait 0.5");
            const glm::vec3 seen = VtCamera::mHudCamera->WorldToViewport(bubble.GetPosition());
            // The bubble belongs to the HUD camera and the place to the field camera. The screen
            // position is common to both, so the bubble's is turned into a field position, and the
            // avatar is moved by what is missing.
            const glm::vec2 way(place - VtCamera::FieldCamera->ViewportToWorld(seen));
            Avatar().GetNode().SetPosition(Avatar().GetNode().GetPosition() + glm::vec3(way, 0));
        }
        Play("wait 0.5\n tap Balloon/Bubble");
    };
    tapOver(VtCamera::FieldCamera->ViewportToWorld({0.5f, 0.3f, 0}));  // grass
    EXPECT_EQ(taps, 1);
    Play("scroll item:4321");  // a tea table; unlike a workbench, it gets no taps through a speech balloon
    tapOver(Placed(TeaTable).GetColliderCenter());
    // The tea table does not take the tap, so the count rises as it did over the grass.
    EXPECT_EQ(taps, 2);
    Play("scroll item:4501");
    const VtPlacementObject& workbench = Placed(4501);
    const Node& icon =
        *VtUIPanelFieldBalloon::instance->GetBallon(Ref_BalloonIconType::CRAFTING, workbench.FieldObject_ClientKey())
             ->Face;
    // Both the workbench itself and the face of its crafting balloon have to receive a tap through
    // the words.
    for (const glm::vec3& place :
         {workbench.GetColliderCenter(), VtCamera::UIPos_To_FieldPos(icon.GetPosition(), true)}) {
        tapOver(place);
        // The count stays at 2 because the bubble passed the tap on. The next line waits for the
        // crafting window as proof that it arrived, then returns to the room for the next place.
        EXPECT_EQ(taps, 2);
        Play("until Craft_Select\n back\n until Room_Hud_Menu");
    }
    // In this mode the tap on the bubble must neither count nor close the window, whose Shoot
    // button is still expected after a second.
    Play("open Screenshot_main\n tap Balloon/Bubble\n wait 1\n expect Screenshot_main/Shoot");
    EXPECT_EQ(taps, 2) << "while photos are taken, a bubble takes no taps";
}

TEST_F(SpeechTest, AnEmotionLastsUntilTheAnimationChanges) {
    Avatar().SetDialogEmotion(eDialogKind::Emotion, "emo_hello");
    Play("wait 1");
    EXPECT_TRUE(Avatar().BalloonDialog->EmotionBalloon->IsActive());
    // The emotion has no end by time here: it is still active after a second, and a new animation
    // ends it at once, without a frame in between.
    Avatar().SettingStartAnimInfo("hi01");
    EXPECT_FALSE(Avatar().BalloonDialog->EmotionBalloon->IsActive());
}

TEST_F(SpeechTest, APointerLeadsToACharacterOutOfView) {
    // The pairs probe the borders. Height 0.95 is still on the screen but already counts as out at
    // the top. At {1.2, 2} two sides apply and RIGHT wins, while x = 1 alone is not yet out, so
    // {1, 0.95} gives TOP.
    const std::pair<glm::vec2, OuterSide> cases[] = {{{0.5f, 0.5f}, OuterSide::None}, {{-0.2f, 0.5f}, OuterSide::LEFT},
                                                     {{1.2f, 2}, OuterSide::RIGHT},   {{0.5f, 0.95f}, OuterSide::TOP},
                                                     {{1, 0.95f}, OuterSide::TOP},    {{0, -0.2f}, OuterSide::BOTTOM}};
    for (const auto& [place, side] : cases) {
        Avatar().GetNode().SetPosition({glm::vec2(VtCamera::FieldCamera->ViewportToWorld({place, 0})), 0});
        Play("wait 0.1");
        ASSERT_EQ(Avatar().OuterBallon->GetNode().IsActive(), side != OuterSide::None);
        if (side == OuterSide::None) continue;
        EXPECT_EQ(Avatar().OuterBallon->outerSide, side);
        const Node& pointer = *Avatar().OuterBallon->GetNode().Find("Pointer");
        // This allows x from 0.04 to 0.96, so the pointer keeps clear of the side edges even when
        // the character is far beyond them.
        EXPECT_NEAR(VtCamera::mHudCamera->WorldToViewport(pointer.GetPosition()).x, 0.5f, 0.46f) << "it is seen whole";
    }
    // The last case left the avatar below the screen with its pointer shown. An inactive character
    // must not be pointed to, even though it is still out of view.
    Avatar().SetIsObjectActive(false);
    Play("wait 0.1");
    EXPECT_FALSE(Avatar().OuterBallon->GetNode().IsActive());
}

TEST_F(SpeechTest, OnlyEffectsWithAnIntervalRepeat) {
    // The perfume gets a second effect, which repeats every 2.5 seconds.
    constexpr int32_t perfume = 6013;
    const auto sprouts = Ref_BuffDesc::BN_BONEEFFECT_SPROUT_UF_NUR;
    // The rows are changed in the loaded tables themselves, so the change holds for whoever reads
    // them afterwards, not just for this avatar.
    const_cast<DBC_ItemData&>(*DBC_ItemData::GetData(perfume, true)).BuffDescArray.push_back(sprouts);
    // The interval is in hundredths of a second, so 250 is 2.5 seconds.
    const_cast<DBC_BuffDesc&>(*DBC_BuffDesc::GetData(sprouts, true)).BuffAddEffInterval = 250;
    const auto count = [](std::string_view name) {
        return std::ranges::count_if(Engine::FindAll<VtEffectControl>(), [&](const VtEffectControl* effect) {
            // Only effects active in the scene are counted, so ones that exist but are switched
            // off do not matter. The name has to contain the word, not equal it.
            return effect->GetNode().IsActiveInScene() && effect->GetNode().name.find(name) != std::string::npos;
        });
    };
    Avatar().UpdateEffectBuff({perfume}, {});
    // In 5.5 seconds the sprout starts at 0, 2.5 and 5, which makes three. The perfume's own
    // effect has no interval and appears once.
    Play("wait 5.5");
    EXPECT_EQ(count("Cherry"), 1);
    EXPECT_EQ(count("Sprout"), 3);
    // Without buffs no new sprout may start. The wait is two intervals long, so a timer that still
    // ran would show up in the count.
    Avatar().UpdateEffectBuff({}, {});
    Play("wait 5");
    EXPECT_EQ(count("Cherry") + count("Sprout"), 0);
}
