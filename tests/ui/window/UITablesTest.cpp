// The tables of the windows and modes that players get.
#include "ui/render/Content.h"
#include "WindowScreen.h"

namespace {
struct UITablesTest : testing::Test {
    void SetUp() override {
        Clock::Manual::Begin();
        Engine::Reset();
        Screen::SetSize({720, 1280});
        VtUIMode::Init(eVtUIMode::None);
        content.emplace();
        told.clear();
    }
    void TearDown() override {
        Engine::Reset();
        content.reset();
    }
    // Layouts of windows from the rooms above name classes that this program doesn't have.
    bool IsClassHere(eVtWindowType type) {
        const std::string& path =
            VtUIGlobalWindowMgr::Get()->GetWindowData(TypeOf<eVtWindowType>().NameOf(int(type)))->PrefabName;
        const Ref<Template> layout = content->Open("UI")->Load<Template>(path);
        return !layout || layout->Has<VtUIWindow>();
    }

    std::optional<Content> content;
};
}  // namespace

TEST_F(UITablesTest, EveryWindowAndModeIsThere) {
    VtUIGlobalWindowMgr* windows = VtUIGlobalWindowMgr::Get();
    ASSERT_TRUE(windows);
    for (const EnumValue& type : TypeOf<eVtWindowType>().values) {
        if (type.value == 0) continue;
        const VtUIWindowData* data = windows->GetWindowData(type.name);
        ASSERT_TRUE(data) << type.name;
        EXPECT_EQ(int(data->WindowType), type.value) << type.name;
        EXPECT_FALSE(data->PrefabName.empty()) << type.name;
    }
    for (const EnumValue& mode : TypeOf<eVtUIMode>().values)
        if (mode.value != 0) EXPECT_TRUE(windows->GetModeData(eVtUIMode(mode.value))) << mode.name;
    EXPECT_FALSE(windows->Mode_Have_WindowType_None());
    for (const eVtUIMode home : {eVtUIMode::Room, eVtUIMode::Friend_home, eVtUIMode::Guild_Joined, eVtUIMode::Square,
                                 eVtUIMode::SubRoom_Edit_Menu, eVtUIMode::AccountCreate})
        EXPECT_TRUE(windows->GetModeData(home)->HaveWindowType());
}

TEST_F(UITablesTest, AWindowWithoutALayoutCanBeUsed) {
    PartsWindow* window = VtUIGlobalWindowMgr::Get()->GetWindow<PartsWindow>(eVtWindowType::Room_object_flip);
    ASSERT_TRUE(window && window->name && window->turn && window->place);
    EXPECT_EQ(window->name->GetText(), "name");
    window->ShowWindow();
    for (int i = 0; i < 30; ++i) Engine::Frame(0.05f);
    const auto tap = [](const Node& part) {
        TouchPlayer().Tap(part);
        for (int i = 0; i < 30; ++i) Engine::Frame(0.05f);
    };
    tap(*window->GetNode().FindDeep("OnTurn"));
    EXPECT_EQ(window->turned, 1);
    tap(*window->GetNode().FindDeep("Close"));
    EXPECT_FALSE(window->IsShowWindow());
    EXPECT_FALSE(VtUIGlobalWindowMgr::Get()->GetWindow<NotingWindow>(eVtWindowType::Room_object_flip));
}

TEST_F(UITablesTest, AllModesOpenAndLeaveNothingBehind) {
    VtUIGlobalWindowMgr* windows = VtUIGlobalWindowMgr::Get();
    ASSERT_TRUE(windows);
    const auto visitAll = [&] {
        VtUIMode::Init(eVtUIMode::Room);
        VtUIMode::Begin(eVtUIMode::Room);
        for (const EnumValue& mode : TypeOf<eVtUIMode>().values) {
            if (mode.value < 2) continue;
            EXPECT_TRUE(VtUIMode::Begin(eVtUIMode(mode.value))) << mode.name;
            for (int i = 0;
                 i < 60 && (i < 3 || VtUIWindow::mUICompleteBatchingNumber + 1 < VtUIWindow::mUIStartBatchingNumber);
                 ++i)
                Engine::Frame(0.05f);
            for (const VtUIModeWindowInfo& info : windows->GetModeData(eVtUIMode(mode.value))->ShowWindowInfos)
                if (IsClassHere(info.WindowType))
                    EXPECT_EQ(windows->IsShowWindow(info.WindowType), info.IsDefaultShow) << mode.name;
            VtUIMode::End(eVtUIMode(mode.value));
        }
        for (int i = 0; i < 60; ++i) Engine::Frame(0.05f);
        return Object::CountAlive();
    };
    const size_t afterOnce = visitAll();
    EXPECT_EQ(visitAll(), afterOnce);
}
