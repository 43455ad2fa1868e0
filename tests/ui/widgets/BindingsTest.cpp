/*
 * Checks the bindings that carry values from a context to widgets, and the layout text that sets
 * them up. The fixture puts a Pet into a holder on the panel, Bind adds a node with a widget and a
 * binding below that panel, and the binding looks up its path in the context. Tests then change
 * properties of the pet and read the widgets, mostly without a frame in between, since a change
 * reaches its bindings at once. Aligning is the exception and waits for later frames.
 */
#include <gmock/gmock.h>

#include "core/state/Properties.h"
#include "engine/asset/Template.h"
#include "engine/base/GeometryTypes.h"
#include "engine/ui/Label.h"
#include "engine/ui/UiScreen.h"
#include "generated/enums/Type_AtlasType.h"
#include "ui/render/UIAtlas.h"
#include "ui/render/VtUtilAtlas.h"
#include "ui/widgets/VtUIButton.h"
#include "ui/widgets/VtUIChildWidgetAlign.h"
#include "ui/widgets/VtUISpriteColors.h"
#include "ui/widgets/VtWidgetBindings.h"
#include "ui/widgets/VtWidgetMathBindings.h"

using testing::ElementsAre;

namespace {

// The context for all tests here. Its properties cover the value types that the bindings convert,
// and Children lets a pet serve as a list item as well.
struct Pet : Context {
    CLASS_TYPE(Pet)
public:
    Pet() = default;
    explicit Pet(const char* name) : Name(Text(name)) {}
    PropertyString Name;
    PropertyBool Hungry;
    PropertyInt Food;
    PropertyInt64 Price;
    PropertyFloat Mood;
    Observable<Color32> Coat;
    Observable<Type_AtlasType> Kind;
    Collection<Pet> Children;
    void Feed() { Hungry = false; }
};

struct BindingsTest : UiScreen {
    void SetUp() override {
        UiScreen::SetUp();
        pet = std::make_shared<Pet>("Coco");
        panel->GetNode().Add<ContextHolder>().SetContext(pet);
    }
    // Makes a node with a widget (W) and a binding (T). Returns the binding.
    template <class T, class W = UIWidget>
    T& Bind(const std::string& path, std::function<void(T&)> prepare = {}) {
        // The node stays inactive until the widget, the path and the other settings are in place,
        // so the binding first looks up its values with everything set.
        Node& node = Node::CreateInactive("bound", &panel->GetNode());
        node.Add<W>();
        T& binding = node.Add<T>();
        // Bindings of two numbers have FirstPath and SecondPath, which `prepare` sets. For a
        // binding without a Path, the argument is ignored.
        if constexpr (requires { binding.Path; }) binding.Path = path;
        if (prepare) prepare(binding);
        node.SetActive(true);
        return binding;
    }
    std::shared_ptr<Pet> pet;
};

}  // namespace

// Paths are looked up by these names at run time. A member that a path mentions has to be listed
// here, and an operation that a button runs belongs in COMMANDS.
DESCRIBE(Pet, Context, FIELD(Name), FIELD(Hungry), FIELD(Food), FIELD(Price), FIELD(Mood), FIELD(Coat), FIELD(Kind),
         FIELD(Children))
COMMANDS(Pet, COMMAND(Feed))

TEST_F(BindingsTest, PropertiesTellOfEveryDifference) {
    int told = 0;
    pet->Mood.changed.Add([&] { ++told; });
    // NAN is unequal to itself, so assigning it a second time counts as another change.
    pet->Mood = NAN;
    pet->Mood = NAN;
    EXPECT_EQ(told, 2);
    // A text that was never set differs from an empty one.
    EXPECT_TRUE(PropertyString().IsValueDifferent(Text("")));
    EXPECT_FALSE(PropertyString(Text("a")).IsValueDifferent(Text("a")));
}

TEST_F(BindingsTest, TextsAndColoursFollowTheirValues) {
    Label& name = *Bind<TextBinding, Label>("Name", [](auto& b) { b.Format = "<{0}>"; }).template Get<Label>();
    // The label is bound before the pet gets any food, so this also checks that later changes
    // arrive. Numbers are shown without a thousands separator.
    Label& food = *Bind<TextBinding, Label>("Food").template Get<Label>();
    EXPECT_EQ(name.GetText(), "<Coco>");
    pet->Food = 1234;
    EXPECT_EQ(food.GetText(), "1234");

    ColorBinding& coat = Bind<ColorBinding>("Coat");
    // The widget shows the product of its two colours. The first is (1, 0.5, 1) and the coat (1,
    // 1, 0), which gives (1, 0.5, 0).
    ColorBinding& second = Bind<ColorBinding>("Coat", [](auto& b) {
        b.target = ColorTarget::Second;
        b.GetNode().template Add<VtUISpriteColors>().SetFirstColor({1, 0.5f, 1, 1});
    });
    pet->Coat = Color32(255, 255, 0, 255);
    EXPECT_EQ(coat.Get<UIWidget>()->GetColor(), Color(1, 1, 0, 1));
    EXPECT_EQ(second.Get<UIWidget>()->GetColor(), Color(1, 0.5f, 0, 1));
    ColorBinding& byName = Bind<ColorBinding>("Name");
    EXPECT_EQ(byName.Get<UIWidget>()->GetColor(), Color(1));  // the pet's name isn't a colour
    // A text is taken as a colour when it consists of hexadecimal digits, even without a leading
    // #.
    pet->Name = Text("00ff00");
    EXPECT_EQ(byName.Get<UIWidget>()->GetColor(), Color(0, 1, 0, 1));
}

TEST_F(BindingsTest, EnumerationsHaveColours) {
    VtWidgetEnumColorBinding& binding = Bind<VtWidgetEnumColorBinding, Sprite>("Kind", [](auto& b) {
        // Two rows share one name on purpose: the first one counts.
        b.EnumColorDatas = {{.EnumName = "ROOM", .TintColor = {1, 0, 0, 1}, .TopColor = {0, 0, 1, 1}},
                            {.EnumName = "ROOM", .TintColor = {0, 1, 0, 1}}};
    });
    Sprite& sprite = *binding.Get<Sprite>();
    EXPECT_EQ(sprite.GetColor(), Color(1));
    pet->Kind = Type_AtlasType::ROOM;
    EXPECT_EQ(sprite.GetColor(), Color(1, 0, 0, 1));
    EXPECT_EQ(sprite.GetTopColor(), Color(0, 0, 1, 1));
    // A value without a row leaves the sprite as it was.
    pet->Kind = Type_AtlasType::Max;
    EXPECT_EQ(sprite.GetColor(), Color(1, 0, 0, 1));
    VtWidgetEnumColorBinding::Rows rows;
    // The first call fills the empty rows from the list and reports a change. Written back, the
    // list has lost its second ROOM, so it agrees with the rows and the next call reports none.
    EXPECT_TRUE(binding.ListToDic(rows));
    binding.DicToList(rows);
    EXPECT_FALSE(binding.ListToDic(rows));
    EXPECT_EQ(binding.EnumColorDatas.size(), 1u);
}

TEST_F(BindingsTest, YesAndNoSwitchThings) {
    Node &shown = Node::Create("shown"), &hidden = Node::Create("hidden");
    Bind<VtWidgetActiveBinding>("Hungry", [&](auto& b) { b.Object = shown; });
    Bind<VtWidgetActiveBinding>("Hungry", [&](auto& b) { b.Object = hidden, b.Invert = true; });
    Node &yes = Node::Create("yes"), &no = Node::Create("no");
    const VtWidgetToggleBinding& toggle =
        Bind<VtWidgetToggleBinding>("Hungry", [&](auto& b) { b.activate = {yes, b.GetNode()}, b.deactivate = {no}; });
    VtWidgetButtonEnableBinding& button =
        Bind<VtWidgetButtonEnableBinding>("Hungry", [](auto& b) { b.GetNode().template Add<VtUIButton>(); });
    VtWidgetBoolColorBinding& color = Bind<VtWidgetBoolColorBinding>("Hungry", [](auto& b) { b.Color = {1, 0, 0, 1}; });
    VisibilityBinding& visible = Bind<VisibilityBinding>("Hungry");

    UIAtlas atlas, gray;
    // Sprites turn gray by changing to the gray atlas, which refers back to the original one as
    // its replacement.
    atlas.grayAtlas = gray;
    gray.SetReplacement(&atlas);
    VtWidgetGrayscaleBinding* grays[2];
    Sprite* sprites[2][2];
    for (int all = 0; all < 2; ++all) {
        grays[all] = &Bind<VtWidgetGrayscaleBinding, Sprite>("Hungry", [&](auto& b) {
            b.ApplyChildAll = all == 1;
            sprites[all][0] = b.GetNode().template Get<Sprite>();
            // The child is inactive, so it shows whether the binding reaches hidden sprites. It
            // does so without ApplyChildAll, but not with it.
            sprites[all][1] = &Node::CreateInactive("child", &b.GetNode()).template Add<Sprite>();
            for (Sprite* sprite : sprites[all]) sprite->SetAtlas(&atlas);
        });
    }
    // The third round matters most: it shows that what was switched off by false comes back.
    for (const bool hungry : {true, false, true}) {
        pet->Hungry = hungry;
        EXPECT_EQ(shown.IsActive(), hungry);
        EXPECT_EQ(hidden.IsActive(), !hungry);
        EXPECT_EQ(yes.IsActive(), hungry);
        EXPECT_EQ(no.IsActive(), !hungry);
        EXPECT_EQ(toggle.GetNode().IsActive(), hungry) << "itself, too";
        EXPECT_EQ(button.Get<Button>()->GetUsable(), hungry);
        EXPECT_EQ(visible.GetNode().IsActive(), hungry);
        EXPECT_EQ(VtUtil::IsGrayScale(sprites[0][0]), hungry);
        EXPECT_EQ(VtUtil::IsGrayScale(sprites[0][1]), hungry) << "also what is hidden below";
        EXPECT_EQ(VtUtil::IsGrayScale(sprites[1][0]), hungry);
        EXPECT_FALSE(VtUtil::IsGrayScale(sprites[1][1]));
    }
    // This is checked only here, after the last round has ended with true.
    EXPECT_EQ(color.Get<UIWidget>()->GetColor(), Color(1, 0, 0, 1));
    // The sprites point to atlases that live in this function, so they have to go before the
    // atlases do.
    for (VtWidgetGrayscaleBinding* binding : grays) binding->GetNode().DestroyNow();
}

TEST_F(BindingsTest, AnAlignerFollowsAFrameAfterItIsShown) {
    UIWidget& frame = Add("frame", {0, 0}, {10, 10});
    VtUIChildWidgetAlign& align = frame.GetNode().Add<VtUIChildWidgetAlign>();
    int told = 0;
    align.onReAlign = [&] { ++told; };
    VtWidgetAlignBinding& binding = Bind<VtWidgetAlignBinding>("Hungry", [&](auto& b) { b.Align = align; });
    for (const bool hungry : {false, true}) {
        pet->Hungry = hungry;
        // Hiding and showing the node starts the binding afresh. Even then it doesn't align at
        // once but some frames later, and only if the value is true.
        binding.GetNode().SetActive(false);
        binding.GetNode().SetActive(true);
        EXPECT_EQ(told, 0);
        Step(2);
        EXPECT_EQ(told, hungry);
    }
}

TEST_F(BindingsTest, TwoNumbersAreCalculated) {
    using eOperation = VtWidgetMathBinding::eOperation;
    using eOutput = VtWidgetMathTextBinding::eOutput;
    VtWidgetMathTextBinding& text = Bind<VtWidgetMathTextBinding, Label>({}, [](auto& b) {
        b.FirstPath = "Mood";
        b.SecondPath = "Price";
    });
    struct Case {
        double mood;
        int price;
        eOperation operation;
        eOutput output;
        const char* shown;
    };
    // Dividing by 0 gives back the first number. Round takes halves to the even neighbour, so 2.5
    // becomes 2 and 3.5 becomes 4. For -0.5, Floor gives -1 and Truncate gives 0, shown without a
    // minus sign.
    for (const Case& c : {Case{5, 2, eOperation::Plus, eOutput::None, "7"},
                          {5, 0, eOperation::Divide, eOutput::None, "5"},
                          {5, 2, eOperation::Divide, eOutput::Round, "2"},
                          {7, 2, eOperation::Divide, eOutput::Round, "4"},
                          {-1, 2, eOperation::Divide, eOutput::Floor, "-1"},
                          {-1, 2, eOperation::Divide, eOutput::Truncate, "0"},
                          {1, 2, eOperation::Divide, eOutput::Ceiling, "1"},
                          {5, 2, eOperation::Minus, eOutput::None, "3"},
                          {5, 2, eOperation::Multiply, eOutput::None, "10"},
                          {5, 2, eOperation::Max, eOutput::None, "5"},
                          {5, 2, eOperation::Min, eOutput::None, "2"}}) {
        text.Operation = c.operation;
        text.Output = c.output;
        pet->Mood = float(c.mood);
        pet->Price = c.price;
        // Several cases in a row use 5 and 2, so the properties don't change between them. The
        // binding has to be told to calculate again with the new operation.
        text.Rebind();
        EXPECT_EQ(text.Get<Label>()->GetText(), c.shown);
    }

    using Math = VtWidgetMathBoolBinding;
    Math& condition = Bind<Math>({}, [](auto& b) {
        // The greater of Food and Food is Food itself, so the condition depends on a single
        // number.
        b.FirstPath = b.SecondPath = "Food";
        b.Operation = eOperation::Max;
        // The flags make one result drive two things: whether the node is active and whether its
        // button can be used.
        b.ExecuteType = Math::eExecuteType(int(Math::eExecuteType::SelfTween) | int(Math::eExecuteType::ButtonEnable));
        b.GetNode().template Add<VtUIButton>();
    });
    EXPECT_FALSE(condition.GetNode().IsActive()) << "0 hides by default";
    pet->Food = 3;
    EXPECT_TRUE(condition.GetNode().IsActive());
    condition.CheckType = Math::CHECK_TYPE::RANGE_IN_REFERENCE;
    condition.Invert = false;
    condition.Reference = 1;
    condition.ReferenceMax = 3;
    // Both ends of the range belong to it. The values alternate between outside and inside, so
    // each step has to switch the node, starting from the active state that 3 left behind.
    for (const auto& [food, isInside] : {std::pair{4, false}, {1, true}, {0, false}, {3, true}}) {
        pet->Food = food;
        EXPECT_EQ(condition.GetNode().IsActive(), isInside) << food;
        EXPECT_EQ(condition.Get<Button>()->GetUsable(), isInside) << food;
    }
}

TEST_F(BindingsTest, ListsFollowTheirCollection) {
    Node& row = Node::Create("row");
    row.Add<Label>();
    row.Add<TextBinding>().Path = "Name";
    // This child exists before the list is bound and the next two come later, one at the end and
    // one in front, so both ways of filling the list are covered.
    pet->Children.Add(std::make_shared<Pet>("b"));
    ItemsBinding& list = Bind<ItemsBinding>("Children", [&](auto& b) {
        b.ItemPrefabObject = row;
        b.GetNode().template Add<WidgetGrid>().cellWidth = 50;
    });
    const auto shown = [&] {
        std::vector<std::string> texts;
        for (const auto& item : list.GetItemInstances()) texts.push_back(item->Get<Label>()->GetText());
        return texts;
    };
    pet->Children.Add(std::make_shared<Pet>("c"));
    pet->Children.Insert(0, std::make_shared<Pet>("a"));
    EXPECT_THAT(shown(), ElementsAre("a", "b", "c"));
    // Cells are 50 wide, so the item at index 2 stands at 2 * 50 = 100.
    EXPECT_EQ(list.GetItemInstances()[2]->GetNode().GetLocalPosition().x, 100);
    pet->Children.RemoveAt(1);
    EXPECT_THAT(shown(), ElementsAre("a", "c"));
    auto other = std::make_shared<Pet>("other");
    other->Children.Add(std::make_shared<Pet>("d"));
    panel->Get<ContextHolder>()->SetContext(other);
    EXPECT_THAT(shown(), ElementsAre("d"));
    // After the change of context, the list must no longer listen to the old collection. Otherwise
    // this would empty it.
    pet->Children.Clear();
    EXPECT_THAT(shown(), ElementsAre("d"));
}

TEST_F(BindingsTest, ButtonsRunOperationsOfContexts) {
    CommandBinding& feed = Bind<CommandBinding>("Feed", [](auto& b) {
        // The tap needs a collider to hit.
        b.GetNode().template Add<FlatBoxCollider>();
        b.GetNode().template Add<VtUIButton>();
    });
    pet->Hungry = true;
    TouchPlayer().Tap(feed.GetNode());
    EXPECT_FALSE(pet->Hungry);
    pet->Hungry = true;
    // The path is changed after binding, and the next tap already goes by the new one. A name that
    // leads to no operation does nothing.
    feed.Path = "Sell";  // the context has no such operation
    TouchPlayer().Tap(feed.GetNode());
    EXPECT_TRUE(pet->Hungry);
}

TEST_F(BindingsTest, LayoutsNameTheirParts) {
    // Indentation puts components and objects below their parent. References to objects are paths
    // from the object that holds the component: `Yes/Inner` leads down, while `../Row` leads from
    // List to the object next to it.
    const Ref<Template> layout = Template::Read("pet", R"(
VtUIChildWidgetAlign
  RepositionType TableLimitWidth
  m_CalculateOption CalculateDepth|MinWidth
VtWidgetToggleBinding
  Path Hungry
  activate Yes, Yes/Inner
object Yes
  VtWidgetEnumColorBinding
    Path Kind
    EnumColorDatas
      - EnumName ROOM
        TintColor #ff0000
  object Inner
    VtUIButton
      onClick VtUIChildWidgetAlign.ReAlign
      soundTypeName Buy
object List
  VtUIPopupList
    Path Children
    openOn Manual
    ItemPrefabObject ../Row
    ItemAttachTarget Group
  object Group
object Row
  VtUIPopupListItem
)");
    // Placed below the panel, the copy finds the fixture's pet as its context.
    Node& copy = layout->Copy(&panel->GetNode());
    // 17 is the number that the two flags joined by | in the text add up to.
    EXPECT_EQ(copy.Get<VtUIChildWidgetAlign>()->m_CalculateOption, VtUIChildWidgetAlign::eOption(17));
    EXPECT_THAT(copy.Get<VtWidgetToggleBinding>()->activate,
                ElementsAre(Ref<Node>(copy.Find("Yes")), Ref<Node>(copy.Find("Yes/Inner"))));
    // The toggle has already run: the pet isn't hungry, so `Yes` is off.
    EXPECT_FALSE(copy.Find("Yes")->IsActive());
    EXPECT_EQ(copy.Find("Yes")->Get<VtWidgetEnumColorBinding>()->EnumColorDatas[0].TintColor, Color(1, 0, 0, 1));
    int told = 0;
    copy.Get<VtUIChildWidgetAlign>()->onReAlign = [&] { ++told; };
    // The text names a component and its method. Inner has no such component, so it is the one on
    // the root, higher up, that gets called.
    copy.Find("Yes/Inner")->Get<VtUIButton>()->onClick();
    EXPECT_EQ(told, 1);
    pet->Children.Add(std::make_shared<Pet>("b"));
    // The popup list is found as an ItemsBinding and makes its items even though nothing has
    // opened it.
    EXPECT_EQ(copy.Find("List")->Get<ItemsBinding>()->GetItemInstances().size(), 1u);
    // A Ref doesn't keep its target alive or destroy it, so the template has to be removed by
    // hand.
    layout->Destroy();
}
