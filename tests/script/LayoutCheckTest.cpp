/*
 * Checks that LayoutCheck reports each kind of layout fault. For each case, the game restarts,
 * opens the postbox and must be free of faults. Then one fault is planted in a button or its
 * caption, and a new picture must lead to a report that contains the expected words.
 */
#include "engine/scene/Engine.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "game/GameTest.h"
#include "script/LayoutCheck.h"

using LayoutCheckTest = GameTest;

TEST_F(LayoutCheckTest, FindsEachFaultThatIsPlantedInAWindow) {
    struct Case {
        const char* fault;
        // Gets the sprite of the button "TakeAll" and the label of its child "Caption".
        std::function<void(Sprite& button, Label& caption)> plant;
    };
    const Case cases[] = {
        {"unfilled placeholder", [](Sprite&, Label& caption) { caption.SetText("Take {0:N0}"); }},
        {"shows an id", [](Sprite&, Label& caption) { caption.SetText("Btn_Take"); }},
        {"missing glyph", [](Sprite&, Label& caption) { caption.SetText("Take ก"); }},
        {"is cut", [](Sprite&, Label& caption) { caption.SetText("Honorificabilitudinitatibusandmore"); }},
        {"too small", [](Sprite&, Label& caption) { caption.SetSize({40, 14}); }},
        {"hard to read", [](Sprite&, Label& caption) { caption.SetEffect(LabelEffect::None); }},
        {"overlaps",
         [](Sprite& button, Label& caption) {
             // The twin has the same parent and depth as the caption, so neither text is clearly
             // in front.
             Label& twin = Node::Create("Twin", &button.GetNode()).Add<Label>();
             twin.SetText("Twin");
             twin.SetDepth(caption.GetDepth());
         }},
        {"finds no sprite", [](Sprite& button, Label&) { button.SetSpriteName("btn_plaid"); }},
        {"leaves the screen", [](Sprite& button, Label&) { button.Move({300, 0}); }},
    };
    for (const Case& one : cases) {
        // The restart removes the previous case's fault. The check before planting shows that
        // whatever is found later comes from the plant.
        Play("restart\n open Postbox_main");
        EXPECT_THAT(LayoutCheck::FindFaults(game.WritePicture("layout.png")), testing::IsEmpty());
        Node& button = *Engine::FindNode("TakeAll");
        one.plant(*button.Get<Sprite>(), *button.Find("Caption")->Get<Label>());
        // Gives the game time to draw the change before the next picture.
        game.Wait(0.1);
        EXPECT_THAT(LayoutCheck::FindFaults(game.WritePicture("layout.png")),
                    testing::Contains(testing::HasSubstr(one.fault)));
    }
    // The last case's button is still outside its place, so the script's own "shot" step must fail
    // as well.
    EXPECT_THROW(script.Step("shot layout-fault.png"), ScriptFailure);
}
