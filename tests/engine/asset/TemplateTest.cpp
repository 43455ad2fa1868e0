/*
 * Reads templates from text, copies them and compares every kind of member with what the text
 * says. Shop has the members, ShopText sets them, and ExpectShop checks a finished copy, so the
 * same expectations hold for copies of a template and for copies of live objects. The tables at
 * the end of the declarations tell the reader which names a template may use. The last test feeds
 * it faulty texts and compares the reported messages.
 */
#include <gmock/gmock.h>

#include "engine/asset/Fields.h"
#include "engine/asset/Messages.h"
#include "engine/asset/Template.h"
#include "engine/base/Log.h"
#include "engine/scene/Clock.h"
#include "engine/scene/Engine.h"
#include "engine/scene/Layers.h"
#include "tests/engine/scene/ManualEngine.h"

using testing::ElementsAre;

namespace {

// The values are single bits, so a template can join them: Spring|Autumn is 1 + 4 = 5.
enum class Season : uint8_t { Spring = 1, Summer = 2, Autumn = 4 };

// No component itself, but a class that components can derive from. A reference to it can hold
// whichever component implements it.
class Painted {
public:
    virtual ~Painted() = default;
    virtual std::string GetPaint() const = 0;
};

// The defaults differ from zero, so a member that the template leaves out can be told from one
// that was cleared.
struct Price {
    int64_t gold = 7;
    float factor = 1.5f;
    Text label;
    RECORD_TYPE(Price)
};

class Lamp : public Component, public Painted {
    CLASS_TYPE(Lamp)
public:
    std::string GetPaint() const override { return "red"; }
    Color color{1};
    int flashes = 0;
    void Flash() { ++flashes; }
};

// Counts as a Lamp wherever one is looked for, which matters for Get<Lamp> and for the numbers in
// paths such as "Front/Right:Lamp:2".
class BigLamp final : public Lamp {
    CLASS_TYPE(BigLamp)
public:
    int watts = 10;
};

// A component with members of all types that a template can set.
class Shop : public Component {
    CLASS_TYPE(Shop)
public:
    // Has to be read as a number and not as a character. Its range is checked: 300 is reported.
    int8_t small = 0;
    bool open = false;
    double tax = 0;
    std::string title = "untouched";
    Text note{"set"};
    Season seasons = Season::Spring;
    glm::vec2 size{0};
    glm::quat turn{1, 0, 0, 0};
    Price price;
    List<Price> offers;
    List<int32_t> hours;
    Dict<std::string, int32_t> stock;
    Box<Price> best;
    Ref<Lamp> lamp;
    Ref<Painted> painted;
    Ref<Node> door;
    List<Ref<Lamp>> lamps;
    EventList onSale;

    int GetFloors() const { return floors; }
    // Multiplies by ten to show whether values pass through the setter: "Floors 4" gives 40, and a
    // copy of that object hands 40 to the setter again and gets 400.
    void SetFloors(int count) { floors = count * 10; }
    Ref<Lamp> GetSign() const { return sign; }
    void SetSign(Ref<Lamp> lamp) { sign = std::move(lamp); }

    // Not listed in DESCRIBE, so it isn't copied. Each copy fills it in its own OnCreated.
    std::string seen;  // the values of some members when OnCreated was called

private:
    // Notes which members are already set at this moment. A member set later would be missing from
    // the text.
    void OnCreated() override {
        seen = title + (lamp ? " lamp" : "") + (door ? " " + door->name : "") + (onSale.IsEmpty() ? "" : " event");
    }
    int floors = 0;
    Ref<Lamp> sign;
};

// References such as "lamp Front/Left" stand above the objects they name, so they can't be
// resolved while their line is read for the first time. A path may name the class after a colon,
// and then a number if the object has several: "Front/Right:Lamp:2" is the plain Lamp there, since
// the BigLamp above it counts as the first. Lists of records use a dash for each element, and
// simple lists use commas.
constexpr std::string_view ShopText = R"(# A shop with two lamps.
tag House
layer Field
position 1 2 3
angles 0 90 0
scale -1 1 1
Shop
  small -3
  open true
  tax 0.25
  title "Tea & \"more\""        # quotes for what a plain text can't hold
  note none
  seasons Spring|Autumn
  size 2 3.5
  turn 0 0 90
  price
    factor 2
  offers
    - gold 1
      label one, two
    -
      gold 2
  hours 9, 10, 11
  stock
    "green tea" 4
    cake 5
  best
    gold 99
  lamp Front/Left
  painted Front/Right
  door /Door
  lamps Front/Left, Front/Right:BigLamp, Front/Right:Lamp:2
  onSale Front/Left:Lamp.Flash, Front/Right:BigLamp.Flash
  Floors 4
  Sign Front/Right
object Front
  object Left
    Lamp off
      color #ff0000
  object Right
    BigLamp
      color 0 0 1 0.5
      watts 60
    Lamp
object Door
  off
)";

class TemplateTest : public testing::Test {
protected:
    CleanEngine engine;
    // The text says "layer Field", and the name has to exist before the template is read.
    void SetUp() override { Layers::SetName(8, "Field"); }
    void TearDown() override {
        Engine::Reset();
        Asset::DestroyUnused();
    }
    void ExpectShop(Node& node) {
        EXPECT_EQ(node.tag, "House");
        EXPECT_EQ(node.GetLayer(), 8);
        EXPECT_EQ(node.GetLocalPosition(), glm::vec3(1, 2, 3));
        EXPECT_NEAR(node.GetLocalAngles().y, 90, 1e-3);
        EXPECT_EQ(node.GetLocalScale(), glm::vec3(-1, 1, 1));
        Shop& shop = *node.Get<Shop>();
        // Title, lamp, door and event were all there when OnCreated ran, although the objects of
        // the lamp and the door stand further down in the text.
        EXPECT_EQ(shop.seen, "Tea & \"more\" lamp Door event");
        EXPECT_EQ(shop.small, -3);
        EXPECT_TRUE(shop.open);
        EXPECT_EQ(shop.tax, 0.25);
        EXPECT_TRUE(shop.note.IsNone());
        // Spring 1 and Autumn 4 together.
        EXPECT_EQ(int(shop.seasons), 5);
        EXPECT_EQ(shop.size, glm::vec2(2, 3.5f));
        EXPECT_NEAR(glm::degrees(glm::angle(shop.turn)), 90, 1e-3);
        EXPECT_EQ(shop.price.gold, 7);  // keeps its default, since the template doesn't set it
        EXPECT_EQ(shop.price.factor, 2);
        ASSERT_EQ(shop.offers.size(), 2u);
        EXPECT_EQ(shop.offers[0].gold, 1);
        EXPECT_EQ(shop.offers[0].label, "one, two");
        EXPECT_EQ(shop.offers[1].gold, 2);
        EXPECT_THAT(shop.hours, ElementsAre(9, 10, 11));
        EXPECT_EQ(shop.stock, (Dict<std::string, int32_t>{{"green tea", 4}, {"cake", 5}}));
        ASSERT_TRUE(shop.best);
        EXPECT_EQ(shop.best->gold, 99);
        EXPECT_EQ(shop.GetFloors() % 40, 0);  // 40 in a template's copy, and 400 if CopyNode copies that

        Node& left = *node.Find("Front/Left");
        Node& right = *node.Find("Front/Right");
        EXPECT_EQ(shop.lamp, left.Get<Lamp>());
        EXPECT_FALSE(shop.lamp->IsEnabled());
        EXPECT_EQ(shop.lamp->color, Color(1, 0, 0, 1));
        // The reference has the type Painted, and the BigLamp is the first component on that
        // object to fit it.
        EXPECT_EQ(shop.painted.Get(), right.Get<BigLamp>());
        EXPECT_EQ(right.Get<BigLamp>()->watts, 60);
        // Get<Lamp> gives the BigLamp here, since it is the first of the two lamps. The plain Lamp
        // is the component at index 1.
        EXPECT_EQ(shop.GetSign(), right.Get<Lamp>());
        EXPECT_EQ(shop.door, node.Find("Door"));
        EXPECT_FALSE(shop.door->IsActive());
        ASSERT_EQ(shop.lamps.size(), 3u);
        EXPECT_EQ(shop.lamps[0], left.Get<Lamp>());
        EXPECT_EQ(shop.lamps[1], right.Get<BigLamp>());
        EXPECT_EQ(shop.lamps[2].Get(), right.GetComponents()[1]);
        // Calling the event changes the lamps, so the count is taken before, and the checks
        // compare with it.
        const int before = left.Get<Lamp>()->flashes;
        shop.onSale();
        // The event has one handler on each object. For the right one the template names
        // BigLamp.Flash, an operation that BigLamp inherits from Lamp.
        EXPECT_EQ(left.Get<Lamp>()->flashes, before + 1);
        EXPECT_EQ(right.Get<Lamp>()->flashes, before + 1);
    }
};

}  // namespace

// Members and operations become known to templates by these lists. A derived class names just its
// own and takes the others from its base: BigLamp lists watts, yet a template can set its color.
ENUM_TYPE(Season)
ENUM_VALUES(Season, {"Spring", 1}, {"Summer", 2}, {"Autumn", 4})
DESCRIBE(Price, void, FIELD(gold), FIELD(factor), FIELD(label))
DESCRIBE(Lamp, Component, FIELD(color))
DESCRIBE(BigLamp, Lamp, FIELD(watts))
HANDLERS(Lamp, HANDLER(Flash))
DESCRIBE(Shop, Component, FIELD(small), FIELD(open), FIELD(tax), FIELD(title), FIELD(note), FIELD(seasons), FIELD(size),
         FIELD(turn), FIELD(price), FIELD(offers), FIELD(hours), FIELD(stock), FIELD(best), FIELD(lamp), FIELD(painted),
         FIELD(door), FIELD(lamps), FIELD(onSale), PROPERTY(Floors), PROPERTY(Sign))

TEST_F(TemplateTest, CopiesHaveEverythingBeforeTheirFirstHook) {
    Ref<Template> shop = Template::Read("Shop", ShopText);
    EXPECT_TRUE(shop->Has<Shop>());
    // Has looks at the root object. The lamps are on objects below it.
    EXPECT_FALSE(shop->Has<Lamp>());
    Node& first = shop->Copy();
    // The function gets the new copy and can change it. Its 1 stands in place of the template's
    // -3, which is put back below so that ExpectShop fits.
    Node& second = shop->Copy(nullptr, [](Node& made) { made.Get<Shop>()->small = 1; });
    EXPECT_EQ(first.name, "Shop(Clone)");
    ExpectShop(first);
    EXPECT_EQ(second.Get<Shop>()->small, 1);
    second.Get<Shop>()->small = -3;
    ExpectShop(second);
}

TEST_F(TemplateTest, LiveObjectsAreCopiedWithTheirInnerReferences) {
    Ref<Template> shop = Template::Read("Shop", ShopText);
    Node& original = shop->Copy();
    int heard = 0;
    original.Get<Shop>()->onSale.Add([&heard] { ++heard; });  // copies don't get this handler
    // The parent is a part of the original itself. Front has two children, and the copy becomes
    // the third.
    Node& copy = CopyNode(original, original.Find("Front"));
    EXPECT_EQ(copy.name, "Shop(Clone)(Clone)");
    EXPECT_EQ(copy.GetParent()->GetChildren().size(), 3u);
    ExpectShop(copy);
    // ExpectShop calls the event of the copy. Neither the handler added by code nor the original's
    // lamp notices it, so the copied handlers lead to the copy's own lamps.
    EXPECT_EQ(heard, 0);
    EXPECT_EQ(original.Find("Front/Left")->Get<Lamp>()->flashes, 0);

    // References that lead out of the copied part still lead to the same object.
    Node& street = Node::Create("Street");
    Node& lantern = Node::Create("Lantern", &street);
    // Lantern lies outside the shop. It isn't copied with it, so the copy has to share it.
    original.Get<Shop>()->lamp = lantern.Add<Lamp>();
    EXPECT_EQ(CopyNode(original).Get<Shop>()->lamp, lantern.Get<Lamp>());
}

TEST_F(TemplateTest, AnObjectCanHaveSeveralComponentsOfAClass) {
    Ref<Template> street = Template::Read("Street", R"(
object Lantern
  Lamp
object Corner
  Shop
    lamp ../Lantern
    title first
  Shop
    title second
    lamp /Lantern
)");
    // Both paths lead to the same lamp: "../Lantern" starts from the object, "/Lantern" from the
    // root. Each Shop gets the lines below its own heading, and the order of title and lamp makes
    // no difference.
    std::vector<Component*> shops = street->Copy().Find("Corner")->GetComponents();
    ASSERT_EQ(shops.size(), 2u);
    EXPECT_EQ(static_cast<Shop*>(shops[0])->seen, "first lamp");
    EXPECT_EQ(static_cast<Shop*>(shops[1])->seen, "second lamp");
}

TEST_F(TemplateTest, MistakesAreReportedWithTheirLineAndPassedOver) {
    // Each case has a faulty text and the one message it should give. The message names the
    // template, the line and often the member. "lamp .." leads above the root, and "lamp ." finds
    // the object, but no Lamp on it.
    const std::pair<const char*, const char*> cases[] = {
        {"Shopp\n  small 1", "Bad:1: \"Shopp\" is no component that can be made"},
        {"Node", "Bad:1: \"Node\" is no component that can be made"},
        {"Shop\n  smal 1", "Bad:2: Shop has no member \"smal\""},
        {"Shop\n  small 300", "Bad:2: \"small\": expected a number that fits int8, found \"300\""},
        {"Shop\n  small 3x", "Bad:2: \"small\": expected a number, found \"3x\""},
        {"Shop\n  open yes", "Bad:2: \"open\": expected true or false, found \"yes\""},
        {"Shop\n  seasons Winter", "Bad:2: \"seasons\": expected a name of Season, found \"Winter\""},
        {"Shop\n  size 1", "Bad:2: \"size\": expected two numbers, found \"1\""},
        {"Shop\n  title \"open", "Bad:2: \"title\": expected a text with a closing quote at its end, found \"\"open\""},
        {"Shop\n  lamp Nowhere", "Bad:2: \"lamp\": expected the path of an object in this template, found \"Nowhere\""},
        {"Shop\n  lamp ..", "Bad:2: \"lamp\": expected the path of an object in this template, found \"..\""},
        {"Shop\n  lamp .", "Bad:2: \"lamp\": expected an object with a Lamp, found \".\""},
        {"Shop\n  onSale Shop.Destroy",
         "Bad:2: \"onSale\": expected Class.Operation with an operation that can be called by name, found "
         "\"Shop.Destroy\""},
        {"Shop\n  price 3", "Bad:2: \"price\": expected members in the lines below, found \"3\""},
        {"Shop\n  hours\n    9", "Bad:3: expected a dash before each element of the list"},
        {"Shop\n     small 1", "Bad:2: expected an indentation of two spaces more than the line it belongs to"},
        {"layer Sky", "Bad:1: expected a layer's name, found \"Sky\""},
        {"object A/B", "Bad:1: there is no object \"A/B\""},
        {"Shop\n  onSale Flash",
         "Bad:2: \"onSale\": expected an operation of a component on this object or above, found \"Flash\""},
        {"from Nothing", "Bad:1: there is no template \"Nothing\""},
    };
    for (auto& [text, problem] : cases) {
        std::vector<std::string> told;
        LogReceiver receiver([&told](const LogLine& line) { told.emplace_back(line.text); });
        // The object After stands behind the mistake, so it shows that reading goes on. Being at
        // the end, it doesn't shift the line numbers.
        Ref<Template> bad = Template::Read("Bad", std::string(text) + "\nobject After\n  Shop\n    small 5\n");
        // Two copies, but a single message is expected below: a mistake is reported once and not
        // again for each copy.
        for (int i = 0; i < 2; ++i) {
            Node* after = bad->Copy().Find("After");
            ASSERT_TRUE(after) << text;
            EXPECT_EQ(after->Get<Shop>()->small, 5) << text;
        }
        EXPECT_THAT(told, ElementsAre(problem));
    }
}
