// Tests how windows draw furniture, effects and other game objects between their widgets.
#include <gmock/gmock.h>

#include "engine/ui/Picture.h"
#include "engine/ui/UiScreen.h"
#include "generated/enums/eWidgetRectKind.h"
#include "ui/render/VtRendererClippingByWidget.h"
#include "ui/render/VtUIOrderSetting.h"
#include "ui/render/VtUIRenderCamMgr.h"
#include "ui/render/VtWidgetDrawRect.h"

namespace {

struct RenderersTest : UiScreen {
    // A widget with its own texture, and so with its own draw call.
    UIWidget& AddDrawn(const char* name, int depth) {
        Picture& picture = Add<Picture>(name, {0, 0}, {50, 50});
        picture.SetTexture(Texture::Make(4, 4));
        picture.SetDepth(depth);
        return picture;
    }
};

// Represents a piece of furniture that windows can show.
class Chair final : public Component, public VtDrawRectOwner {
    CLASS_TYPE(Chair)
public:
    VtWidgetDrawRectInfo box;
    int depth = 0;
    Component& GetDrawRectComponent() override { return *this; }
    // Gives the same box for every kind except Max, which has none, so a test can change `box` and
    // see what follows from it.
    VtWidgetDrawRectInfo* GetWidgetDrawRectInfo(eWidgetRectKind kind, bool) override {
        return kind == eWidgetRectKind::Max ? nullptr : &box;
    }
    // Keeps the depth, so that a test can read which one a preview copy was given.
    void SetPreviewDepth(const std::string&, int wanted) override { depth = wanted; }
};

}  // namespace

DESCRIBE_EMPTY(Chair, Component)

TEST_F(RenderersTest, ClipVectorsDescribeTheRectanglesThatCount) {
    Node& object = Node::Create("chair");
    object.Add<Renderer>();
    VtRendererClippingByWidget& clipping = object.Add<VtRendererClippingByWidget>();
    UIWidget& frame = Add("frame", {100, 50}, {200, 80});
    frame.GetNode().SetLocalAngles({0, 0, 90});
    panel->SetBaseClipRegion({0, 0, 400, 300});
    panel->SetClipSoftness({0, 10});

    // A panel set as a rectangle counts only once it clips, so the region and softness set above
    // don't matter until SetClipping.
    clipping.SecondRect = panel.Get();
    EXPECT_EQ(clipping.ClipCount(), 0);  // the panel doesn't clip yet
    panel->SetClipping(PanelClipping::Soft);
    EXPECT_EQ(clipping.ClipCount(), 1);
    PropertyBlock block;
    clipping.SettingClipping(block);  // with one clipping rectangle, only index 0 of ClipRange and ClipArgs is set
    // A uniform scale (s, s, s) has the length s * sqrt(3), so this gives s, the size of one panel
    // unit in the world.
    const float unit = glm::length(panel->GetNode().GetScale()) / std::sqrt(3.0f);
    const glm::vec4 range = block.GetVector(Property::ClipRange[0]), args = block.GetVector(Property::ClipArgs[0]);
    // ClipRange holds the inverse of half the size: the region is 400 by 300, so 200 and 150. The
    // tolerance is relative because the values depend on the panel's scale.
    EXPECT_NEAR(range.z, 1 / (200 * unit), range.z * 1e-4f);
    EXPECT_NEAR(range.w, 1 / (150 * unit), range.w * 1e-4f);
    // ClipArgs x and y are the sharpness of the edges. Without softness it is 1000; with a
    // softness of 10 it is half the height divided by it, 150 / 10 = 15.
    EXPECT_EQ(args.x, 1000);
    EXPECT_NEAR(args.y, 15, 1e-4f);
    EXPECT_FALSE(block.Holds(Property::ClipRange[1]));

    // FirstRect takes index 0 and moves the panel to index 1, which is why ClipRange[1] must now
    // equal the range read before. The frame is turned by 90 degrees, and z and w hold the sine
    // and cosine of -90 degrees.
    clipping.FirstRect = &frame;
    EXPECT_EQ(clipping.ClipCount(), 2);
    clipping.SettingClipping(block);
    const glm::vec4 turned = block.GetVector(Property::ClipArgs[0]);
    EXPECT_NEAR(turned.z, -1, 1e-5f);
    EXPECT_NEAR(turned.w, 0, 1e-5f);
    EXPECT_EQ(block.GetVector(Property::ClipRange[1]), range);
    Step();
    EXPECT_EQ(object.Get<Renderer>()->GetClips().size(), 2u);
    // Switching the component off must clear the renderer's clips at once, without another Step.
    clipping.SetEnabled(false);
    EXPECT_EQ(clipping.ClipCount(), 0);
    EXPECT_TRUE(object.Get<Renderer>()->GetClips().empty());
}

TEST_F(RenderersTest, ClippedMaterialsAreSharedAndGoWithTheirOriginal) {
    // Counts the assets first, because the copies that FindSharedMaterial makes must be gone at
    // the end as well as the materials made here.
    const size_t before = Asset::GetAll().size();
    Shader::Define("Leaf", {});
    Shader::Define("Whole", {.clips = false});
    // "Bark" already uses a variant for two rectangles. Asking for one must replace the number in
    // the shader's name, not add a second one.
    Ref<Material> bark = Material::Make("Hidden/Leaf 2"), stone = Material::Make("Whole");
    bark->name = "Bark";
    const Ref<Material> one = VtRendererClippingByWidget::FindSharedMaterial(bark, 1);
    EXPECT_EQ(one->name, "Bark 1");
    EXPECT_EQ(one->GetShader().GetName(), "Hidden/Leaf 1");
    // Asking again with the same count returns the same object, so renderers with equal clipping
    // share one material.
    EXPECT_EQ(VtRendererClippingByWidget::FindSharedMaterial(bark, 1), one);
    // Three rectangles are more than the variants cover, so the result is the one for no clipping.
    // A shader defined with `clips = false` gets the same treatment for any count tried here.
    EXPECT_EQ(VtRendererClippingByWidget::FindSharedMaterial(bark, 3),
              VtRendererClippingByWidget::FindSharedMaterial(bark, 0));
    EXPECT_EQ(VtRendererClippingByWidget::FindSharedMaterial(stone, 2),
              VtRendererClippingByWidget::FindSharedMaterial(stone, 0));
    EXPECT_FALSE(VtRendererClippingByWidget::FindSharedMaterial(nullptr, 1));

    const Ref<Material> loaded = Material::Make("Leaf", Texture::Make(4, 4));
    // Passes the properties of a material that was loaded later on to the copies already made for
    // `bark`; `one` must then show the loaded texture.
    VtRendererClippingByWidget::ApplySharedMaterialProperties(bark, loaded);
    EXPECT_EQ(one->GetMainTexture(), loaded->GetMainTexture());
    // The texture is reached through `loaded`, so it has to go first.
    loaded->GetMainTexture()->Destroy();
    loaded->Destroy();

    // Drops the copies made for each original. It goes by id, so it is called while the originals
    // still exist to give theirs.
    VtRendererClippingByWidget::RemoveInfo(bark->GetId());
    VtRendererClippingByWidget::RemoveInfo(stone->GetId());
    bark->Destroy();
    stone->Destroy();
    EXPECT_EQ(Asset::GetAll().size(), before);
}

TEST_F(RenderersTest, RenderersFollowThePlaceThatTheyAreGiven) {
    // Each widget has its own texture, so the panel makes three draw calls, with "middle" as the
    // second.
    UIWidget &back = AddDrawn("back", 0), &middle = AddDrawn("middle", 1);
    AddDrawn("front", 2);
    panel->order = PanelOrder::SortingOrder;
    panel->sortingOrder = 10;
    Renderer& effect = Node::Create("effect", &panel->GetNode()).Add<Renderer>();
    VtUISortingOrderSetting& setting = effect.GetNode().Add<VtUISortingOrderSetting>();
    setting.m_Panel = panel;
    int told = 0;
    // Adds 1 for each notification that names the layer "UI", and 0 for others.
    setting.OnChangeSortingOrder.Add([&](const std::string& layer, int) { told += layer == "UI"; });
    const auto expect = [&](eSettingType type, int order) {
        setting.m_SettingType = type;
        Step();
        EXPECT_EQ(effect.GetOrder(), order) << int(type);
        EXPECT_EQ(setting.Current_SortingOrder(), order);
    };
    // The orders fit 100 for each draw call and 50 as a margin: in front of the panel 10 + 3 * 100
    // + 50 = 360, behind it 10 - 50 = -40.
    expect(eSettingType::Panel_Front, 360);
    told = 0;
    setting.m_OnlyValueRenderQueue = 1;
    Step(3);
    EXPECT_EQ(told, 0);  // the order hasn't changed
    expect(eSettingType::Panel_Back, -40);
    setting.m_AddSortingOrder = 5;
    expect(eSettingType::Panel_Back, -35);
    setting.m_AddSortingOrder = 0;
    setting.m_Widget = &middle;
    // "middle" is draw call 1, so its own order would be 10 + 100 = 110, and the effect goes 50
    // above or below it: 160 or 60.
    expect(eSettingType::Widget_Front, 160);
    expect(eSettingType::Widget_Back, 60);
    back.GetNode().SetActive(false);  // now "middle" is drawn first
    expect(eSettingType::Widget_Back, -40);
    expect(eSettingType::OnlyValue, 20000);
    EXPECT_EQ(effect.renderQueue, 1);
    // One notification for each new order since `told` was reset: -40, -35, 160, 60, -40 and
    // 20000.
    EXPECT_EQ(told, 6);
    // None leaves the renderer with the order that it had.
    expect(eSettingType::None, 20000);
    Renderer& late = Node::Create("late", &effect.GetNode()).Add<Renderer>();
    // Makes the setting look for renderers again, so that it also reaches `late`, which was added
    // after the others were found. With "back" switched off there are two draw calls: 10 + 200 +
    // 50 = 260.
    setting.IsUpdateRenderer = true;
    expect(eSettingType::Panel_Front, 260);
    EXPECT_EQ(late.GetOrder(), 260);
    late.GetNode().DestroyNow();
    panel->sortingOrder = 0;
    expect(eSettingType::Panel_Front, 250);
}

TEST_F(RenderersTest, RenderQueuesGoByTheOtherPanels) {
    for (int i = 0; i < 4; ++i) AddDrawn("widget", i);
    panel->order = PanelOrder::StartAt;
    Renderer& effect = Node::Create("effect", &panel->GetNode()).Add<Renderer>();
    VtUIRenderQueueSetting& setting = effect.GetNode().Add<VtUIRenderQueueSetting>();
    // Without a panel there is nothing to take a queue from, so the setting isn't valid until
    // m_Panel is set.
    EXPECT_FALSE(setting.IsValid());
    setting.m_Panel = panel;
    Step();
    EXPECT_EQ(effect.renderQueue, 3009);
    // A new type takes effect at the next Step, so each change is followed by one before the queue
    // is read.
    setting.m_SettingType = eSettingType::Panel_Back;
    Step();
    EXPECT_EQ(effect.renderQueue, 2999);
    setting.m_SettingType = eSettingType::OnlyValue;
    Step();
    EXPECT_EQ(effect.renderQueue, 20000);
}

TEST_F(RenderersTest, TheCaptureCameraDrawsOnlyWhenAsked) {
    Camera& camera = Node::Create("capture").Add<Camera>();
    camera.GetNode().Add<VtUIRenderCamMgr>();
    // Adding the manager switches the camera off, and asking for a picture must leave it off
    // again.
    EXPECT_FALSE(camera.IsEnabled());
    const Ref<Texture> picture = VtUIRenderCamMgr::Get()->GetRenderTexture({10, 20, 64.7f, 32});
    ASSERT_TRUE(picture);
    // The size is cut down to whole pixels: 64.7 becomes 64.
    EXPECT_EQ(glm::ivec2(picture->GetWidth(), picture->GetHeight()), glm::ivec2(64, 32));
    EXPECT_FALSE(camera.IsEnabled());
    picture->Destroy();
    camera.GetNode().DestroyNow();
    EXPECT_FALSE(VtUIRenderCamMgr::Get());
}

TEST_F(RenderersTest, ABoxHoldsItsObjectAndBringsItIntoARectangle) {
    Node& object = Node::Create("chair");
    object.SetPosition({7, 3, 0});
    Renderer& renderer = object.Add<Renderer>();
    const Ref<Mesh> mesh = Mesh::Make();
    // The mesh reaches from -1 to 1 in x and from 0 to 4 in y.
    mesh->AddRect({-1, 0, 2, 4}, {0, 0, 1, 1}, Color32(255, 255, 255));
    mesh->MarkChanged();
    renderer.SetMesh(mesh);
    VtWidgetDrawRectInfo box;
    box.xRatio = 2;
    Renderer* renderers[] = {&renderer};
    box.FitToObject(object, renderers);
    // The box is relative to the object, so its position (7, 3) doesn't enter, and finding the box
    // must not move it.
    EXPECT_EQ(box.minPos, glm::vec3(-4, 0, 0));  // the object is 4 units high, and xRatio makes the box 8 wide
    EXPECT_EQ(box.maxPos, glm::vec3(4, 4, 0));
    EXPECT_EQ(object.GetPosition(), glm::vec3(7, 3, 0));

    UIWidget& slot = Add("slot", {50, 20}, {200, 100});
    object.SetLocalScale({-1, 1, 1});
    // The slot is twice as wide as high, like the 8 by 4 box, so one factor fits both axes: width
    // / 8. The object was mirrored before, and must keep the negative sign.
    box.FitObject(object, slot, true);
    const std::array<glm::vec3, 4> corners = slot.GetWorldCorners();
    const float width = corners[3].x - corners[0].x;
    EXPECT_NEAR(object.GetLocalScale().x, -width / 8, 1e-5f);
    // The box's centre, (0, 2, 0), has to land in the middle of the slot, halfway between two
    // opposite corners.
    EXPECT_LT(glm::distance(object.ToWorld({0, 2, 0}), (corners[0] + corners[2]) / 2.0f), 1e-4f);
    mesh->Destroy();

    VtWidgetDrawRectInfo other = box;
    // SizeMultiply doesn't count in the comparison, but the proportions do.
    other.SizeMultiply = 3;
    EXPECT_TRUE(other.Equals(box));
    other.xRatio = 1;
    EXPECT_FALSE(other.Equals(box));
}

TEST_F(RenderersTest, PreviewsFollowTheirOriginals) {
    // Stays inactive until PreviewDataList is filled, so the manager doesn't start with an
    // unfinished list.
    Node& preview = Node::CreateInactive("preview");
    Node& camera = Node::Create("camera", &preview);
    camera.Add<Camera>();
    WidgetDrawRectSettingMgr& manager = preview.Add<WidgetDrawRectSettingMgr>();
    Ref<UIWidget> slots[3];
    for (int i = 0; i < 3; ++i) {
        Node& page = Node::Create("page", &camera);
        page.Add<Panel>();
        slots[i] = Node::Create("slot", &page).Add<UIWidget>();
        slots[i]->SetSize({100 * (i + 1), 100});
        VtWidgetDrawRectPreviewData& data = manager.PreviewDataList.emplace_back();
        EXPECT_EQ(data.Kind(), eWidgetRectKind::Max);
        // Makes one "Small" slot without proportions and two "Large" ones with 1:1 and 2:1.
        // KindName decides the kind; until it is set, Kind() is Max.
        data.KindName = i == 0 ? "Small" : "Large";
        data.TargetRect = slots[i].Get();
        data.UseRatio = i > 0;
        data.xRatio = float(i);
        data.yRatio = 1;
    }
    preview.SetActive(true);
    Chair& chair = Node::Create("chair").Add<Chair>();
    chair.box.minPos = {-1, -1, 0};
    chair.box.maxPos = {1, 1, 0};
    manager.Register(&chair);
    Ref<Node> copy = manager.GetClone(&chair);
    ASSERT_TRUE(copy);
    EXPECT_EQ(copy->Get<Chair>()->depth, 20000);
    // The chair's box is 2 by 2 and the slots are 100 high, so the scale is 100 / 2 = 50. When the
    // box grows to 4 by 4, the next Step makes it 100 / 4 = 25.
    EXPECT_FLOAT_EQ(copy->GetLocalScale().x, 50);
    chair.box.maxPos = {3, 3, 0};
    Step();
    EXPECT_FLOAT_EQ(copy->GetLocalScale().x, 25);

    // If two slots match the wanted proportions equally well, the first slot is chosen.
    for (const auto& [wanted, slot] : {std::pair(1.5f, 1), std::pair(1.6f, 2)}) {
        EXPECT_TRUE(manager.SetPreviewData(&chair, eWidgetRectKind::Large, wanted, 1));
        for (int i = 0; i < 3; ++i) EXPECT_EQ(slots[i]->GetNode().IsActiveInScene(), i == slot) << wanted;
    }
    // No entry has the kind Preview.
    EXPECT_FALSE(manager.SetPreviewData(&chair, eWidgetRectKind::Preview, 1, 1));

    // A copy that was destroyed by other code is made again while its chair is registered. Once
    // the chair is gone, the copy goes at the next Step.
    copy->DestroyNow();
    Step();
    copy = manager.GetClone(&chair);
    EXPECT_TRUE(copy);
    chair.GetNode().DestroyNow();
    Step();
    EXPECT_FALSE(copy);
}
