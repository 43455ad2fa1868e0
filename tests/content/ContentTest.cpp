// Loads every template of every bundle, so that a wrong name fails here and not in the running game. All classes are
// linked into this test.
#include <gmock/gmock.h>

#include <filesystem>
#include <fstream>
#include <regex>
#include <set>

#include "engine/asset/Template.h"
#include "engine/audio/Sound.h"
#include "engine/base/Log.h"
#include "engine/device/Files.h"
#include "engine/scene/Engine.h"
#include "engine/ui/Sprite.h"
#include "game/field/camera/VtUIWindowFieldPos.h"
#include "generated/enums/eVtUIMode.h"
#include "generated/enums/eVtUITweenButton.h"
#include "generated/enums/eVtUITweenSelf.h"
#include "generated/enums/eVtUITweenWidget.h"
#include "generated/enums/eVtWindowType.h"
#include "generated/enums/Ref_UIString.h"
#include "ui/render/Content.h"
#include "ui/tween/VtUITweenAnimPlayer.h"
#include "ui/widgets/VtUIButton.h"
#include "ui/widgets/WidgetBindings.h"
#include "ui/window/VtUIGlobalWindowMgr.h"
#include "ui/window/VtUIHandlers.h"
#include "ui/window/VtUIWindowFilterPopup.h"
#include "ui/window/VtUIWindowItemSelect.h"

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

namespace {

// Cuts the first part off the path and returns it. "Rows.Selected.Name" gives "Rows" and leaves
// "Selected.Name". For the last part there is no dot to remove, so the number of removed
// characters is limited to the path's length: "Name" leaves an empty path.
std::string_view TakePart(std::string_view& path) {
    const std::string_view part = path.substr(0, path.find('.'));
    path.remove_prefix(std::min(part.size() + 1, path.size()));
    return part;
}

// Whether a binding path such as "Rows.Selected.Name" leads to a member or command of the class or a derived class.
bool HasPath(const Type& contextClass, std::string_view path) {
    const std::string first(TakePart(path));
    for (const Type* derived : Type::AllOf(contextClass)) {
        // A command can only end a path, since nothing can follow it.
        if (path.empty() && ContextCommands::Find(*derived, first)) return true;
        // Walks up through the base classes, so that inherited members are found as well.
        for (const Type* type = derived; type; type = type->base)
            for (const Member& member : type->members) {
                // A member may carry the suffix "Property" that the path leaves out: the part
                // "Name" matches both "Name" and "NameProperty".
                if (member.name != first && member.name != first + "Property") continue;
                // A copy, because another member may match as well and must then start from the
                // same rest of the path.
                std::string_view rest = path;
                // The class in which the search goes on: the member's own type if it is a record,
                // otherwise the type of the elements it holds, which may be null.
                const Type* inside = member.type->kind == Kind::Record ? member.type : member.type->element;
                if (member.type->kind == Kind::Other) TakePart(rest);  // a collection: skips the item's index or key
                // Tests `path` and not `rest`, so a path may end at the collection itself. If Rows
                // is a collection, "Rows.Selected.Name" skips "Selected" and looks for "Name" in
                // the element's class. The search enters only classes derived from Context, so a
                // longer path through any other type fails.
                if (path.empty() || (inside && inside->Is(Context::type) && HasPath(*inside, rest))) return true;
            }
    }
    return false;
}

// The loader reads sprite names, binding paths and similar names in layouts as plain text. This class checks that they
// exist. The loader logs all other mistakes.
class NameCheck {
public:
    // Checks a copy of the layout component by component. The exact class of each component goes
    // into `usedClasses`, which ContentTest::CheckWindowClasses needs later.
    static void Run(const Template& layout, std::set<const Type*>& usedClasses) {
        Node& asleep = Node::CreateInactive("Asleep");  // inactive, so that the copied components don't start
        for (Component* component : layout.CopyAs(layout.name, &asleep).GetAllBelow<Component>(true)) {
            usedClasses.insert(&component->GetType());
            NameCheck(*component).Check();
        }
        asleep.DestroyNow();
    }

private:
    explicit NameCheck(Component& component) : component(component) {}

    // These casts aren't alternatives. A component that matches several of them gets each of the
    // checks.
    void Check() const {
        if (const auto* sprite = dynamic_cast<Sprite*>(&component)) CheckSprite(sprite, sprite->GetSpriteName());
        // The button's other sprites are shown by its tweenTarget, or by its own node if it has
        // none. They must therefore be in the atlas of that node's sprite.
        if (const auto* button = dynamic_cast<Button*>(&component))
            for (const std::string& name : {button->hoverSprite, button->pressedSprite, button->disabledSprite})
                CheckSprite((button->tweenTarget ? *button->tweenTarget : button->GetNode()).Get<Sprite>(), name);
        if (const auto* binding = dynamic_cast<Binding*>(&component)) CheckPaths(*binding);
        // A format with a brace is used as text and needs no check. Without one, it has to be a
        // name of Ref_UIString.
        if (const auto* text = dynamic_cast<TextBinding*>(&component);
            text && text->Format.find('{') == text->Format.npos)
            CheckName<Ref_UIString>(text->Format);
        if (const auto* handler = dynamic_cast<VtUIModeHandler*>(&component)) CheckName<eVtUIMode>(handler->modeName);
        if (const auto* button = dynamic_cast<VtUIButton*>(&component))
            CheckName<eVtUITweenButton>(button->buttonTypeName);
        if (const auto* player = dynamic_cast<VtUITweenAnimPlayer*>(&component)) {
            CheckName<eVtUITweenWidget>(player->widgetTypeName);
            CheckName<eVtUITweenSelf>(player->selfTypeName);
        }
    }

    // An empty name means that no sprite is set, which is fine. If there is a name but no sprite
    // component or no atlas, the name is reported as missing.
    void CheckSprite(const Sprite* sprite, const std::string& name) const {
        if (name.empty()) return;
        const Ref<SpriteSource> holder = sprite && sprite->GetAtlas() ? sprite->GetAtlas()->FindHolder(name) : nullptr;
        if (!holder || !holder->GetSprite(name)) Report("its atlas has no sprite", name);
    }

    // Reports the paths that no context class has. If the binding names a class, only that class is searched.
    void CheckPaths(const Binding& binding) const {
        const auto* single = dynamic_cast<const PathBinding*>(&binding);
        for (const std::string& path : binding.ReferencedPaths()) {
            // The named class applies only to the binding's main Path. Other paths that the
            // binding refers to are searched in all context classes, because HasPath also covers
            // the classes derived from Context.
            const bool namesClass = single && path == single->Path && !single->EditorSelectContextType.empty();
            const Type* contextClass = namesClass ? Type::ByName(single->EditorSelectContextType) : &Context::type;
            if (!contextClass)
                Report("there is no context class", single->EditorSelectContextType);
            else if (!path.empty() && !HasPath(*contextClass, path))
                Report("no context has the path", path);
        }
    }

    template <class Enum>
    void CheckName(const std::string& name) const {
        // The name of the enum begins the message, as in: Ref_UIString has no "Dsc_Nothing".
        if (!name.empty() && !TypeOf<Enum>().ValueOf(name)) Report(std::string(TypeOf<Enum>().name) + " has no", name);
    }

    // Builds the place from the component's node upwards, so object A in the layout Bad is
    // reported with "Bad/A". The topmost node has no parent and is left out. The message goes
    // through the log, where the test's LogReceiver picks it up together with the loader's own
    // messages.
    void Report(const std::string& problem, const std::string& name) const {
        std::string place;
        for (const Node* node = &component.GetNode(); node->GetParent(); node = node->GetParent())
            place = node->name + (place.empty() ? "" : "/" + place);
        LogError(place + ": " + problem + " \"" + name + "\"");
    }

    Component& component;
};

// The class that VtUIWindowList.inc gives for a type of window; null for types that aren't in that list.
const Type* FindClass(eVtWindowType windowType) {
    // Each VT_WINDOW entry of the included list becomes one case that looks the class up by its
    // name as text. A window added to the list therefore needs no change here.
    switch (windowType) {
#define VT_WINDOW(ACCESSOR, CLASS, TYPE) \
    case eVtWindowType::TYPE:            \
        return Type::ByName(#CLASS);
#include "ui/window/VtUIWindowList.inc"
#undef VT_WINDOW
        default:
            return nullptr;
    }
}

// Keeps all bundles open during a test and gathers everything that is wrong in `problems`:
// warnings and errors from the log as well as the findings of the Check methods. The tests then
// only look at that list.
class ContentTest : public testing::Test {
protected:
    void SetUp() override {
        Engine::Reset();
        Audio::Open(true);
        content.emplace();
        for (const std::string& name : Files::List(CONTENT_PACKS))
            if (!name.ends_with(".low")) bundles.push_back(content->Open(name));
    }
    // Releases things in the order of their dependence: first the engine's objects, then the
    // bundles, and last the Content that opened them.
    void TearDown() override {
        Engine::Reset();
        bundles.clear();
        content.reset();
    }

    // Checks that each window class is used in some layout. Base classes need none.
    void CheckWindowClasses() {
        // AllOf includes the class itself, so more than one result means that other classes derive
        // from it. The three classes named here are exempt although they may have no derived
        // class. Run NameCheck on all layouts first, because `usedClasses` is empty until then.
        for (const Type* type : Type::AllOf(VtUIWindow::type)) {
            const bool isBase = Type::AllOf(*type).size() > 1 || type == &VtUIWindowFilterPopupBase::type ||
                                type == &VtUIWindowItemSelectBase::type || type == &VtUIWindowFieldPos::type;
            if (!isBase && !usedClasses.contains(type))
                problems.push_back(std::string(type->name) + " is in no layout");
        }
    }

    // Checks that UI_Windows.template lists every layout, and that each layout's root node has a component of the
    // window's class.
    void CheckWindowTable() {
        for (const std::filesystem::path file : Files::List("content/assets/UI/Windows"))
            if (VtUIGlobalWindowMgr::Get()->GetWindowDatasByPrefabName("Windows/" + file.stem().string()).empty())
                problems.push_back("UI_Windows.template has no window with the layout " + file.string());
        for (const VtUIWindowData& window : VtUIGlobalWindowMgr::Get()->WindowDatas) {
            const Type* windowClass = FindClass(window.WindowType);
            const Ref<Template> layout = content->Open("UI")->Load<Template>(window.PrefabName);
            // A layout that loads must have the listed class, or at least some VtUIWindow if the
            // type has no class. A layout that can't be loaded is a problem only if the window's
            // type has a class, so the table may contain windows that aren't implemented.
            if (layout ? !layout->Has(windowClass ? *windowClass : VtUIWindow::type) : bool(windowClass))
                problems.push_back(window.PrefabName + " is no layout for the class of " + window.WindowName);
        }
    }

    // Checks that each mode is in UI_Modes.template. A mode that isn't listed there would show nothing.
    void CheckModes() {
        // The value 0 is skipped, as it needs no entry in the table.
        for (const auto& [name, value] : TypeOf<eVtUIMode>().values)
            if (value && !VtUIGlobalWindowMgr::Get()->GetModeData(eVtUIMode(value)))
                problems.push_back("UI_Modes.template has no mode " + std::string(name));
    }

    std::optional<Content> content;
    std::vector<std::shared_ptr<Bundle>> bundles;
    std::set<const Type*> usedClasses;
    std::vector<std::string> problems;
    // Must stay below `problems`. Members are created in order and destroyed in reverse, so the
    // receiver never writes to a list that doesn't exist.
    LogReceiver receiver{[this](const LogLine& line) {
        if (line.level != LogLevel::Log) problems.emplace_back(line.text);
    }};
};

TEST_F(ContentTest, EveryTemplateIsRightAndEveryWindowHasOne) {
    for (const std::shared_ptr<Bundle>& bundle : bundles)
        for (const Ref<Asset>& asset : bundle->LoadAll(Template::type))
            if (const auto& layout = static_cast<const Template&>(*asset); !layout.IsPart())
                NameCheck::Run(layout, usedClasses);
    CheckWindowClasses();
    CheckWindowTable();
    CheckModes();
    // Each problem becomes a failure of its own, so one run shows all mistakes and not just the
    // first.
    for (const std::string& problem : problems) ADD_FAILURE() << problem;
}

TEST_F(ContentTest, PlantedMistakesAreFound) {
    const std::pair<const char*, const char*> cases[] = {
        {"VtUIWindowPostBx", "Bad:3: \"VtUIWindowPostBx\" is no component"},
        {"Panel\n  Dept 3", "Bad:4: Panel has no member \"Dept\""},
        {"VtUIWindowPostBox\n  PostSlotLayout Body/Lst", "Bad:4: \"PostSlotLayout\": expected the path of an object"},
        {"object A from Kit/Button click=OnClickNothing", "found \"OnClickNothing\""},
        {"object A from Kit/Buton", "Bad:3: there is no template \"Kit/Buton\""},
        {"object A from Kit/Button colour=red", "Bad:3: \"Kit/Button\" has no parameter \"colour\""},
        {"object A from Kit/List cell=@ui/PostSlt", "expected the path of a Template"},
        {"object A from Kit/Text text=Btn_Nothing", "expected a name of Ref_UIString"},
        {"object A from Kit/Text bind=PostCurCount format=Dsc_Nothing", "Bad/A: Ref_UIString has no \"Dsc_Nothing\""},
        {"object A from Kit/Image sprite=icon_nothing", "Bad/A: its atlas has no sprite \"icon_nothing\""},
        {"object A from Kit/ItemSlot icon=btn_honey", "Bad/A/Icon: its atlas has no sprite \"btn_honey\""},
        {"object A from Kit/Button\n  VtUIButton\n    pressedSprite btn_sour", "has no sprite \"btn_sour\""},
        {"object A from Kit/Text bind=PostCurCont", "Bad/A: no context has the path \"PostCurCont\""},
        {"object A from Kit/Box show=Rows.Selected.Taps", "no context has the path \"Rows.Selected.Taps\""},
        {"object A from Kit/CloseButton mode=Post_man", "Bad/A: eVtUIMode has no \"Post_man\""},
    };
    const std::string correct = "from Kit/Window bind=Rows.Selected.Name\nVtUIWindow\n";
    // The correct part has to pass alone. Otherwise, its own problems would be mixed into each of
    // the cases below.
    NameCheck::Run(*Template::Read("Good", correct), usedClasses);
    EXPECT_THAT(problems, IsEmpty());
    for (const auto& [mistake, problem] : cases) {
        problems.clear();
        NameCheck::Run(*Template::Read("Bad", correct + mistake), usedClasses);
        // ElementsAre with one matcher demands exactly one problem, so a mistake must not cause
        // further messages either.
        EXPECT_THAT(problems, ElementsAre(HasSubstr(problem))) << mistake;
    }
}

TEST_F(ContentTest, AWindowClassWithoutALayoutIsFound) {
    // One wrong name breaks the table in both directions: the file Postbox_main.template loses its
    // window, and the window points to a layout that doesn't exist.
    VtUIGlobalWindowMgr::Get()->GetWindowData("Postbox_main")->PrefabName = "Windows/Missing";
    CheckWindowTable();
    EXPECT_THAT(problems, ElementsAre("UI_Windows.template has no window with the layout Postbox_main.template",
                                      "Windows/Missing is no layout for the class of Postbox_main"));
    CheckWindowClasses();  // no layout has been checked yet, so no class counts as used
    EXPECT_THAT(problems, testing::Contains("VtUIWindowPostBox is in no layout"));
}

// The names by which the code and the layouts play sounds.
std::set<std::string> FindPlayedSounds() {
    // The group at the end captures the sound's name after any of the known ways to refer to one.
    // PlaySound("Click") gives "Click". A new way to play sounds has to be added here, or its
    // effects count as unplayed.
    const std::regex played(
        R"re((?:sound=|param sound |[sS]oundTypeName |@Sound/|eVtUISound::|PlaySound\("|playSound\(")(\w+))re");
    std::set<std::string> names;
    // The folders are relative, so the test must run in the project's root folder. The iterator
    // throws if a folder is missing.
    for (const char* folder : {"src", "content/assets"})
        for (const auto& file : std::filesystem::recursive_directory_iterator(folder)) {
            if (!file.is_regular_file()) continue;
            std::ifstream text(file.path());
            for (std::string line; std::getline(text, line);) {
                // Skips most lines without the slow regular expression. This works because each
                // alternative of the pattern contains "ound", whether the word starts with a
                // capital or not.
                if (line.find("ound") == line.npos) continue;
                // One line may play several sounds, so all matches are taken.
                for (std::sregex_iterator use(line.begin(), line.end(), played), end; use != end; ++use)
                    names.insert((*use)[1]);
            }
        }
    return names;
}

TEST(SoundTest, EveryEffectIsPlayed) {
    const std::set<std::string> played = FindPlayedSounds();
    std::ifstream effects("content/sounds/effects.txt");
    size_t count = 0;
    for (std::string line; std::getline(effects, line);) {
        if (!line.starts_with("sound ")) continue;
        ++count;
        // Skips the six characters of "sound ". The remaining words are the names of the effect.
        std::istringstream words(line.substr(6));
        // An effect may have several names, and it is enough if one of them is played. The empty
        // braces stand for the end of the stream.
        const bool isPlayed = std::any_of(std::istream_iterator<std::string>(words), {},
                                          [&](const std::string& name) { return played.contains(name); });
        EXPECT_TRUE(isPlayed) << "Nothing plays this effect: " << line;
    }
    // A file that can't be opened gives no lines, and the loop would pass without checking
    // anything.
    EXPECT_GT(count, 0u);
}

}  // namespace
