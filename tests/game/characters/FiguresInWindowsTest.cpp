// Real animated figures in the windows of the running game, with their effects and sounds. The tests also save
// screenshots, to look at after a change.
#include "engine/audio/Sound.h"
#include "engine/gfx/Drawing.h"
#include "engine/ui/Panel.h"
#include "game/characters/VtObjectChar.h"
#include "game/characters/VtObjectHandler.h"
#include "game/dress/CDChar.h"
#include "game/field/effects/VtEffectControl.h"
#include "game/field/effects/VtEffectPool.h"
#include "game/field/skeletons/VtSkelAnimControl.h"
#include "game/GameTest.h"
#include "game/sound/VtSoundMgr.h"
#include "ui/layout/VtUILayoutDrawItem.h"
#include "ui/layout/VtUILayoutScrollView.h"

namespace {

// Shows animated figures in the scroll list of a real window and checks their pixels, effects and
// sounds. SetUp must find the list first, since the other helpers build on it. Fill turns it into
// a list that reuses its rows, and LineUp places single figures on it without rows. Margins,
// LiveEffects and Playing then read the results from the screen, the effect pool and the sound
// sources.
class FiguresInWindowsTest : public GameTest {
protected:
    // Opens the mailbox. The tests fill its list with animated characters instead of mails.
    void SetUp() override {
        Play("open Postbox_main");
        VtObjectHandler::UniqueRoomCharHandler->SetIsObjectActive(false);  // so that the avatar makes no sounds
        // Takes the first running panel that draws something and has a scroll view. For a panel
        // without one, list stays empty and the search goes on.
        for (Panel* panel : Panel::GetAll())
            if (!list && panel->IsRunning() && !panel->GetDraws().empty()) list = panel->Get<VtUILayoutScrollView>();
        ASSERT_TRUE(list);
    }

    // Fills the list with rows that hold a Kit/Figure with these arguments.
    void Fill(int rows, const std::string& figure, std::function<void(VtObjectHandler&, int index)> show) {
        list->ClearLayout();
        list->m_LayoutBasePrefab[0].Prefab = Template::Read("FigureRow",
                                                            "from @builtin/Kit/Row size=598,250\nVtUILayoutDrawItem\n"
                                                            "object Figure from @builtin/Kit/Figure size=240 " +
                                                                figure);
        // The row's template has just been replaced, so the list has to prepare it again before
        // AutoSettingLayout creates rows from it.
        list->InitBasePrefab(true);
        // The list keeps this callback beyond the call of Fill, so whatever show refers to must
        // live as long as rows can appear. With 0 rows no cell is spawned, and an empty show is
        // never called.
        list->onLayoutEvent = [this, show](eVtLayoutEvent event, VtUILayoutItem*, VtUILayoutDrawItem* cell) {
            if (event != eVtLayoutEvent::SpawnDrawItem) return;
            VtObjectHandler& handler = *cell->GetBelow<VtObjectHandler>();
            handler.SetClippingRect(list->mPanel());
            // RealIndex is the row's place in the whole list, not the number of the reused cell.
            show(handler, cell->RealIndex());
        };
        list->AutoSettingLayout(false, rows);
        Play("wait 1");
    }

    // The pixels above and below the list. Figures in rows that are partly scrolled out must not be drawn there.
    static std::vector<Color32> Margins() {
        // Both strips are 600 pixels wide and 60 high and lie outside the list. They are copied
        // out before the texture is destroyed.
        const Ref<Texture> screen = Drawing::ReadScreen({0, 0, 720, 1280});
        std::vector<Color32> pixels = screen->Read(60, 1085, 600, 60);
        std::ranges::copy(screen->Read(60, 110, 600, 60), std::back_inserter(pixels));
        screen->Destroy();
        return pixels;
    }

    // Lines up figures in the window. Each plays one animation state, with a tool if one is named.
    std::vector<Ref<VtObjectHandler>> LineUp(const std::vector<std::pair<std::string, std::string>>& statesAndTools) {
        list->ClearLayout();
        std::vector<Ref<VtObjectHandler>> handlers;
        const Ref<Template> part = Template::Read("Figure", "from @builtin/Kit/Figure size=230\nlayer UI");
        for (int place = 0; place < std::ssize(statesAndTools); ++place) {
            Node& node = part->Copy(&list->GetNode());
            // Three figures to a row, 200 apart, with 270 between the rows. Place 4 is the middle
            // of the second row: x = 1 * 200 - 200 = 0 and y = 230 - 270 = -40.
            node.SetLocalPosition({place % 3 * 200 - 200, 230 - place / 3 * 270, 0});
            handlers.push_back(node.Get<VtObjectHandler>());
            handlers.back()->SpawnObject();
        }
        Play("wait 0.5");
        // The animations start together, after all figures have been spawned, so that one waiting
        // time in a test suits all of them.
        for (size_t i = 0; i < handlers.size(); ++i)
            handlers[i]->SettingStartAnimInfo(statesAndTools[i].first, statesAndTools[i].second);
        return handlers;
    }

    static std::vector<std::string> LiveEffects() {
        std::vector<std::string> names;
        for (const VtEffectControl* effect : VtEffectPool::Get()->GetNode().GetAllBelow<VtEffectControl>())
            names.push_back(effect->GetTemplateName());
        return names;
    }

    // The source that plays a sound, or null if none does.
    static SoundSource* Playing(std::string_view name) {
        // A source's node bears the name of its sound. If several play the same sound, the first
        // one found is returned.
        for (SoundSource* source : VtSoundMgr::Get()->GetNode().GetAllBelow<SoundSource>())
            if (source->GetNode().name == name && source->IsPlaying()) return source;
        return nullptr;
    }

    Ref<VtUILayoutScrollView> list;
};

}  // namespace

TEST_F(FiguresInWindowsTest, DressedFiguresStayInsideAListThatScrollsAndReusesItsRows) {
    std::vector<std::shared_ptr<CDChar>> looks(20);
    std::ranges::generate(looks, CDChar::MakeRandomChar);
    Fill(0, "", {});
    Play("shot figures-in-list-empty.png");  // the first picture opens the graphics device
    // The margins without any figure. Every later picture must match them exactly, because a
    // single different pixel means that a figure sticks out.
    const std::vector<Color32> empty = Margins();
    Fill(int(looks.size()), "shows=CustomCharWithID",
         [&](VtObjectHandler& handler, int index) { handler.InitCustomObject(looks[size_t(index)]); });
    for (int drag = 0; drag < 3; ++drag) {
        // Each drag covers 470 pixels, which is no multiple of the row height of 250, so that rows
        // are cut off at the edges and the cells get new contents.
        Play("drag at:560,900 at:560,430 at:560,430\nwait 1");
        EXPECT_TRUE(Margins() == empty) << drag;
        for (VtUILayoutDrawItem* cell : list->FindDrawItems<VtUILayoutDrawItem>(true, false)) {
            const SkeletonAnimation& figure = *cell->GetBelow<SkeletonAnimation>();
            EXPECT_TRUE(figure.GetMesh() && !figure.GetMesh()->vertices.empty());
            // A reused cell must wear the clothes of its present row, not those of the row it
            // showed before.
            EXPECT_TRUE(figure.IsPartsSkinName(
                SkeletonRenderer::eParts::clothes,
                looks[size_t(cell->RealIndex())]->GetSkinName(SkeletonRenderer::eParts::clothes)));
        }
        Play("shot figures-in-list-" + std::to_string(drag) + ".png");
    }
}

TEST_F(FiguresInWindowsTest, AnimationEventsShowTheirEffects) {
    const auto figures = LineUp({{"love01", ""},
                                 {"angry01", ""},
                                 {"cry01", ""},
                                 {"cut_tree", "item_axe"},
                                 {"cut_tree", "item_axe"},
                                 {"start_mine", "item_pickaxe"},
                                 {"spark01", ""},
                                 {"shake_tree", ""},
                                 {"happy01", ""}});
    // Figures 3 and 4 do the same, but this one faces the other way. That is what brings
    // eff_Chips_r in addition to eff_Chips.
    figures[4]->SkelAnimControl()->SetIsDirLeft(false);
    Play("wait 0.7\nshot figure-effects.png");
    // Other effects may be alive as well, so only the named ones are required.
    EXPECT_THAT(LiveEffects(),
                testing::IsSupersetOf({"eff_Hearts", "eff_Tears", "eff_Chips", "eff_Chips_r", "eff_Twinkle"}));
    // By now each effect must have ended by itself, although the figures are still there.
    Play("wait 4");
    EXPECT_THAT(LiveEffects(), testing::IsEmpty());
}

TEST_F(FiguresInWindowsTest, EffectsEndWithTheirWindow) {
    LineUp({{"happy01", ""}, {"cut_tree", "item_axe"}});
    Play("wait 0.5");
    // Proves that an effect is alive right before the window closes. Otherwise the empty list at
    // the end would say nothing.
    EXPECT_THAT(LiveEffects(), testing::Contains("eff_Chips"));
    Play("hurry tap Postbox_main/Close\nuntil !Postbox_main");
    // Checked without a further wait, in which the effects could also have run out by themselves.
    EXPECT_THAT(LiveEffects(), testing::IsEmpty());
}

TEST_F(FiguresInWindowsTest, AFigureStopsItsOwnSoundButNeverAnothers) {
    constexpr const char* sigh = "sfx_ig_se_chr_sad";
    const auto figures = LineUp({{"stand01", ""}});
    const auto set = [&](const char* state) {
        figures[0]->SkelAnimControl()->SetAniState(state, ePlayType::Normal, true, true);
    };
    // The sound starts with the animation and not in the call itself, so cry waits until it can be
    // heard.
    const auto cry = [&] {
        set("cry01");
        Until([&] { return Playing(sigh); });
    };
    cry();
    set("stand01");
    EXPECT_FALSE(Playing(sigh));

    // Another sound takes over the figure's sound source, either while the figure's sound still plays or after its end.
    for (const bool hasEnded : {false, true}) {
        cry();
        // Remembers the source, to show later that the other sound got the very same one.
        const SoundSource* source = Playing(sigh);
        if (hasEnded) {
            // The pause keeps the figure in its crying state without starting the sound again,
            // while its source runs out.
            figures[0]->SkelAnimControl()->SetPause(true);
            Until([&] { return !source->IsRunning(); });
        }
        VtSoundMgr::Get()->Play(std::string(sigh));
        set("stand01");
        // The source now belongs to the other sound, so the figure's change of state must not
        // silence it, even though the name is the same.
        EXPECT_EQ(Playing(sigh), source) << hasEnded;
        // Waits for silence, or cry in the next round would take this sound for the figure's own.
        Until([&] { return !Playing(sigh); });
    }
}
