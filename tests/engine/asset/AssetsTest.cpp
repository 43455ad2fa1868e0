/*
 * Writes a small tree of template and text files to a temp folder, packs it into bundles, and
 * checks what comes out when bundles are opened and assets loaded by name. The fixture's Pack
 * turns the source folder into packed files and sets the built-in bundle; Open then gives access
 * to one bundle by name. A test that wants other sources has to write them before it packs.
 * References between bundles resolve while an asset loads, so the bundles it depends on must be
 * open by then. The node tree and the asset registry are global, which is why TearDown empties
 * them after each test.
 */
#include <gmock/gmock.h>

#include <filesystem>
#include <fstream>

#include "engine/asset/Assets.h"
#include "engine/asset/Fields.h"
#include "engine/asset/Packer.h"
#include "engine/asset/Template.h"
#include "engine/base/Log.h"
#include "engine/device/Files.h"
#include "engine/device/TempFolder.h"
#include "engine/scene/Clock.h"
#include "engine/scene/Engine.h"
#include "tests/engine/scene/ManualEngine.h"

using testing::ElementsAre;

namespace {

// A component with one reference of each sort that a template can write: to a data asset, to
// another template and to a node. The tests read its members to see where a reference has led.
class Poster : public Component {
    CLASS_TYPE(Poster)
public:
    Ref<DataAsset> picture;
    Ref<Template> next;
    Ref<Node> frame;
    std::string title;
};

// The first folder of a path gives the bundle's name. In a template, "@bundle/name" refers to an
// asset of another bundle, and a name without "@" to one of the same bundle: Home's "from Wall"
// finds Field/Wall. "raw_icon.high" and "raw_icon.low" are variants with the same Star, so
// "@raw_icon/Star" gives "large" or "small", depending on which variant is open.
const std::map<std::string, std::string> Sources = {
    {"builtin/Prefabs/Star.template", "Poster\n  title star\n"},
    {"builtin/Scenes/Logo.template", "object Title\n"},
    {"UI/Poster.template",
     "Poster\n  title basic\n  picture Pictures/Blue\nobject Frame\n  object Nail\n    Poster\n      frame /Frame\n"},
    {"UI/Pictures/Blue.txt", "blue"},
    {"UI/Pictures/Red.txt", "red"},
    {"Field/Wall.template",
     "object Left\n  from @UI/Poster\n  Poster\n    title left\n  object Frame\n    off\n    object Hook\n"
     "object Right\n  from @ui/Poster\n  Poster\n    picture @raw_icon/Star\n    next @builtin/Prefabs/Star\n"},
    {"Field/Wall.txt", "a text of the same name"},
    {"Field/Scenes/Home.template", "object Wall\n  from Wall\n"},
    {"Field/Ring.template", "Poster\n  next Gnir\n"},
    {"Field/Gnir.template", "Poster\n  next Ring\n"},
    {"raw_icon.high/Star.txt", "large"},
    {"raw_icon.low/Star.txt", "small"},
};

// An ofstream makes no folders, so the parent has to exist first. An existing file is replaced,
// which the tests use to change or damage one. Binary mode keeps the bytes as given on every
// platform.
void Put(const std::string& path, std::string_view content) {
    std::filesystem::create_directories(Files::Parent(path));
    std::ofstream(path, std::ios::binary) << content;
}

class AssetsTest : public testing::Test {
protected:
    CleanEngine engine;
    void SetUp() override {
        for (auto& [path, content] : Sources) Put(folder + "source/" + path, content);
    }
    // The nodes go first, because their components hold references to assets, and DestroyUnused
    // destroys just what nobody refers to any longer.
    void TearDown() override {
        Engine::Reset();
        Assets::Reset();
        Asset::DestroyUnused();
    }
    // Gives null if there is no such bundle or if its file is refused. Capitals in the name don't
    // matter: "UI" opens packed/ui.
    std::shared_ptr<Bundle> Open(const char* name) { return Bundle::Open(folder + "packed", name); }
    // Pack returns the problems it found, so an empty list means success. A failed ASSERT leaves
    // this method but not the test that called it.
    void Pack() {
        ASSERT_THAT(Packer::Pack(folder + "source", folder + "packed", "Velmora"), ElementsAre());
        ASSERT_TRUE(Assets::UseBuiltIn(folder + "packed/builtin"));
    }
    // Stands before `folder`, which is initialised from it: members are made in the order of their
    // declaration.
    const TempFolder temp;
    const std::string folder = temp.path + "/";
};

}  // namespace

DESCRIBE(Poster, Component, FIELD(picture), FIELD(next), FIELD(frame), FIELD(title))

TEST_F(AssetsTest, TemplatesIncludeOthersAndReferToAssetsOfOtherBundles) {
    Pack();
    std::shared_ptr<Bundle> manifestBundle = Open("velmora");
    Ref<BundleManifest> manifest = manifestBundle->Load<BundleManifest>("AssetBundleManifest");
    // Field's templates also refer to builtin, but the built-in bundle isn't listed as a
    // dependency. For a reference to raw_icon the manifest names the high variant.
    EXPECT_THAT(manifest->GetDependencies("field"), ElementsAre("raw_icon.high", "ui"));
    EXPECT_THAT(manifest->GetDependencies("ui"), ElementsAre());
    EXPECT_THAT(manifest->GetNamesWithVariant(), ElementsAre("raw_icon.high", "raw_icon.low"));

    // The low variant is opened although the manifest names the high one. Either can serve the
    // reference, and the picture "small" below shows that the open one is taken.
    std::shared_ptr<Bundle> ui = Open("UI"), icons = Open("raw_icon.low"), field = Open("Field");
    Ref<Template> wall = field->Load<Template>("wall");
    field->Close();
    ui->Close();
    icons->Close();  // loaded assets stay when their bundles are closed

    Node& copy = wall->Copy();
    Poster& left = *copy.Find("Left")->Get<Poster>();
    Poster& right = *copy.Find("Right")->Get<Poster>();
    // Field/Wall sets just the title of Left, so the picture still comes from the included
    // UI/Poster. Right does the reverse: it keeps the title "basic" and replaces the picture.
    EXPECT_EQ(left.title, "left");
    EXPECT_EQ(left.picture->content, "blue");
    EXPECT_EQ(right.title, "basic");
    EXPECT_EQ(right.picture->content, "small");
    EXPECT_EQ(right.next->name, "Star");
    EXPECT_FALSE(copy.Find("Left/Frame")->IsActive());
    // Left's Frame has the Nail of the included template and the Hook added by Wall. Naming an
    // object that the include already has extends it and doesn't make a second one.
    EXPECT_EQ(copy.Find("Left/Frame")->GetChildren().size(), 2u);
    EXPECT_EQ(copy.Find("Right/Frame")->GetChildren().size(), 1u);
    // Likewise, "Poster" below "from @UI/Poster" changes the included component and adds none.
    EXPECT_EQ(copy.Find("Left")->GetComponents().size(), 1u);
    // "/Frame" in UI/Poster starts at the root of that template, not at the root of the wall that
    // includes it. So the Nail in Right refers to Right's own Frame.
    EXPECT_EQ(copy.Find("Right/Frame/Nail")->Get<Poster>()->frame, copy.Find("Right/Frame"));
}

TEST_F(AssetsTest, AClosedBundleKeepsOrDestroysWhatItHasLoaded) {
    Pack();
    EXPECT_FALSE(Open("missing"));
    // The path leads to an existing file, but a bundle's name can't climb out of the folder.
    EXPECT_FALSE(Open("../packed/ui"));
    std::shared_ptr<Bundle> ui = Open("UI");
    ASSERT_TRUE(ui);
    Ref<DataAsset> blue = ui->Load<DataAsset>("BLUE");
    ASSERT_TRUE(blue);
    // The search ignores case, while the asset keeps the spelling of its file.
    EXPECT_EQ(blue->name, "Blue");
    // A name may carry its folder. It then has to be the right one, and it gives the same object
    // as the short name.
    EXPECT_EQ(ui->Load("Pictures/blue"), blue.Get());
    EXPECT_FALSE(ui->Load("Other/blue"));
    // Blue exists, but it is a DataAsset, and a load with a type gives null for an asset of
    // another type.
    EXPECT_FALSE(ui->Load<Template>("blue"));
    EXPECT_EQ(ui->LoadAll().size(), 3u);
    ui->Load("Red");

    // Unreferenced assets are destroyed, and made anew when they are wanted again.
    EXPECT_EQ(Asset::DestroyUnused(), 2);
    EXPECT_EQ(ui->Load<DataAsset>("Red")->content, "red");

    ui->Close();
    EXPECT_FALSE(ui->IsOpen());
    EXPECT_FALSE(ui->Load("Blue"));
    EXPECT_EQ(blue->content, "blue");

    ui = Open("UI");
    Ref<Asset> again = ui->Load("Blue");
    // The first Blue is still alive, but it belongs to the closed bundle. A bundle opened anew
    // makes its own objects, so Close(true) below destroys `again` and leaves `blue` untouched.
    EXPECT_NE(again, blue.Get());
    ui->Close(true);
    EXPECT_FALSE(again);
    EXPECT_TRUE(blue);

    // Two templates can refer to each other. Loading one of them also loads the other one.
    std::shared_ptr<Bundle> field = Open("Field");
    Ref<Template> ring = field->Load<Template>("Ring");
    // A copy of Ring refers to the template Gnir, and a copy of that refers back to the very Ring
    // that was loaded. Templates hold references to templates and not copies of them, so the
    // circle ends.
    EXPECT_EQ(ring->Copy().Get<Poster>()->next->Copy().Get<Poster>()->next, ring);
    field->Close(true);
}

TEST_F(AssetsTest, RequestsSurviveTheReleaseOfTheirBundle) {
    Pack();
    std::shared_ptr<Bundle> ui = Open("UI");
    // A name that isn't in the bundle still gives a request. It finishes like the others, with a
    // null asset.
    std::shared_ptr<AssetRequest> one = ui->LoadLater("Poster"), all = ui->LoadAllLater(DataAsset::type),
                                  none = ui->LoadLater("Nothing");
    std::shared_ptr<Bundle> field = Open("Field"), icons = Open("raw_icon.high");
    std::shared_ptr<AssetRequest> wall = field->LoadLater("Wall");  // needs assets of the other two bundles
    // Closing and dropping the bundles before the first frame leaves the requests alone with the
    // work, so they have to hold on to whatever they still need, including the other bundles that
    // Wall refers to.
    for (auto* bundle : {&ui, &field, &icons}) {
        (*bundle)->Close();
        bundle->reset();
    }
    EXPECT_FALSE(one->IsDone());
    Engine::Frame(0.1f);
    ASSERT_TRUE(one->IsDone() && all->IsDone() && none->IsDone());
    EXPECT_EQ(one->Get<Template>()->Copy().Get<Poster>()->picture->content, "blue");
    // Blue and Red. The Poster template is in the bundle too, but the request asked for
    // DataAssets.
    EXPECT_EQ(all->GetAll().size(), 2u);
    EXPECT_FALSE(none->GetAsset());
    EXPECT_EQ(wall->Get<Template>()->Copy().Find("Right")->Get<Poster>()->picture->content, "large");
}

TEST_F(AssetsTest, ScenesAreTemplates) {
    ASSERT_TRUE(Assets::UseBuiltIn(folder + "source/builtin"));  // a plain folder can replace a packed bundle
    Assets::ProvideScenes();
    ASSERT_TRUE(Engine::LoadSceneNow("Logo"));
    EXPECT_TRUE(Engine::FindNode("Logo")->Find("Title"));
    // Home lies in Field, which isn't open yet, so there is nothing to load. Logo comes from the
    // built-in folder.
    EXPECT_FALSE(Engine::LoadScene("Home"));

    Pack();
    std::shared_ptr<Bundle> field = Open("Field"), ui = Open("UI"), icons = Open("raw_icon.high");
    std::shared_ptr<SceneLoad> load = Engine::LoadScene("Home");
    ASSERT_TRUE(load);
    // Loading a scene takes several frames. The scene's root bears the template's name, and the
    // old root, Logo, goes away.
    for (int i = 0; i < 3; ++i) Engine::Frame(0.1f);
    EXPECT_TRUE(load->IsDone());
    EXPECT_FALSE(Engine::FindNode("Logo"));
    EXPECT_TRUE(Engine::FindNode("Home")->Find("Wall/Left"));
    // Leaves no provider behind for later tests, which run in the same process.
    Engine::SetSceneProvider({});
}

TEST_F(AssetsTest, DamagedPacksAreRefused) {
    Pack();
    std::string whole, again;
    ASSERT_EQ(Files::Read(folder + "packed/ui", whole), FileResult::Done);
    // Packing the same sources twice has to give the same bytes.
    ASSERT_THAT(Packer::Pack(folder + "source", folder + "packed", "Velmora"), ElementsAre());
    Files::Read(folder + "packed/ui", again);
    EXPECT_EQ(whole, again);

    // Takes the messages about the damaged files, which are expected here.
    LogReceiver quiet([](const LogLine&) {});
    // From an empty file up to one that lacks just its last byte: opening has to notice each of
    // these lengths.
    for (size_t length : {size_t(0), size_t(10), size_t(16), size_t(40), whole.size() - 1}) {
        Put(folder + "packed/ui", whole.substr(0, length));
        EXPECT_FALSE(Open("ui")) << length;
    }
    // There is no expectation about the result, since a bundle may open in spite of a changed
    // byte. The loop passes if opening and loading come to an end without a crash.
    for (size_t at = 0; at < 60; ++at) {  // damages one byte each time; some of these bytes store lengths
        std::string broken = whole;
        broken[at] = '\xff';
        Put(folder + "packed/ui", broken);
        if (std::shared_ptr<Bundle> ui = Open("ui")) ui->LoadAll();
    }
}

TEST_F(AssetsTest, PartsBringWhatTheyNeedAndFindWhatTheirIncluderHas) {
    // Kit/Ad has parameters for two of its references and a fixed text for the third, so the test
    // sees both ways of resolving a name.
    Put(folder + "source/builtin/Kit/Ad.template",
        "param next\nparam frame\nPoster\n  picture @raw_icon/Star\n  next {next}\n  frame {frame}\n");
    Put(folder + "source/Town/Other.template", "Poster\n");
    // Values given by the includer are looked up from the includer: "Other" is found in Town, and
    // "/Edge" starts at the root of Wall, although both end up in lines of Kit/Ad.
    Put(folder + "source/Town/Wall.template", "object Edge\nobject Left from Kit/Ad next=Other frame=/Edge\n");
    Pack();
    ASSERT_TRUE(Assets::UseBuiltIn(folder + "packed/builtin"));
    // No file of Town mentions raw_icon. The dependency comes with the included Kit/Ad.
    EXPECT_THAT(Open("Velmora")->Load<BundleManifest>("AssetBundleManifest")->GetDependencies("town"),
                ElementsAre("raw_icon.high"));
    const std::shared_ptr<Bundle> icons = Open("raw_icon.high"), town = Open("Town");
    const Node& wall = town->Load<Template>("Wall")->Copy();
    const Poster& poster = *wall.Find("Left")->Get<Poster>();
    EXPECT_EQ(poster.picture->content, "large");
    EXPECT_EQ(poster.next, town->Load<Template>("Other"));
    EXPECT_EQ(poster.frame, wall.Find("Edge"));

    Put(folder + "source/Town/Wall.template", "\nfrom Kit/Ad next=Other frame=. size=2\n");
    EXPECT_THAT(Packer::Pack(folder + "source", folder + "packed", "Velmora"),
                ElementsAre(testing::EndsWith("Wall.template:2: \"Kit/Ad\" has no parameter \"size\"")));
}

TEST_F(AssetsTest, ThePackerFindsWhatIsMissing) {
    // Green isn't among the files of UI, and no folder gives a bundle named sky. The folder "ui"
    // written next differs from "UI" just in case, which bundle names ignore.
    Put(folder + "source/Field/Bad.template", "Poster\n  picture @ui/Green\n  next @sky/Cloud\n");
    Put(folder + "source/ui/Second.txt", "");
    EXPECT_EQ(Packer::Pack(folder + "source", folder + "packed", "Velmora").size(), 3u);
    // Nothing was packed before in this test, so a file here could come just from the failed run.
    EXPECT_FALSE(Files::Exists(folder + "packed/field"));
}
