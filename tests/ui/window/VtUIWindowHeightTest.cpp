#include "engine/ui/UiScreen.h"
#include "ui/layout/VtUILayoutScrollView.h"

// The smallest supported screen is 1280 units high. This screen is 320 units higher.
TEST_F(UiScreen, AWindowIsOnlyAsHighAsItsListNeeds) {
    Screen::SetSize({720, 1600});
    const Ref<Template> layout = Template::Read("Window", R"(Panel
  Clipping ConstrainButDontClip
  BaseClipRegion 0 0 720 1600
object Body
  UIWidget
    AnchorTo ..
    AnchorParts 0.5 0.5 0 1
    AnchorOffsets -340 340 28 -44
  VtUIWindowHeight
  object List
    Panel
      Clipping Soft
      AnchorTo ..
      AnchorOffsets 20 -20 100 -200
    VtUILayoutScrollView
)");
    Node& window = layout->Copy(root.Get());
    const UIWidget& body = *window.Find("Body")->Get<UIWidget>();
    VtUILayoutScrollView& list = *window.GetBelow<VtUILayoutScrollView>();
    const auto fill = [&](float height) {
        list.BeginLayoutScroll(eVtLayoutDir::Vertical, true);
        list.AddSpace(400, height);
        list.EndLayoutScroll();
        list.RefreshScrollView(true);
        Step(2);
    };
    const auto top = [&] { return body.GetNode().GetLocalPosition().y + body.GetLocalRect().Top(); };
    fill(500);
    EXPECT_EQ(body.GetHeight(), 1208);
    EXPECT_EQ(top(), 596);  // the body is centred between its anchors
    fill(1000);
    EXPECT_EQ(body.GetHeight(), 1300);
    EXPECT_EQ(top(), 596);
    fill(3000);
    EXPECT_EQ(body.GetHeight(), 1528);
    EXPECT_EQ(top(), 756);
    fill(500);
    EXPECT_EQ(body.GetHeight(), 1528);  // an open window doesn't shrink under the player's finger
    window.SetActive(false);
    window.SetActive(true);
    Step(2);
    EXPECT_EQ(body.GetHeight(), 1208);
    Step(30);  // from now on, the window grows gradually instead of jumping to the needed height
    fill(3000);
    EXPECT_GT(body.GetHeight(), 1208);
    EXPECT_LT(body.GetHeight(), 1400);
    Step(30);
    EXPECT_EQ(body.GetHeight(), 1528);
}
