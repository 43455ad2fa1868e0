/*
 * Tests the order in which the engine calls components, routines and callbacks, and what happens
 * to nodes that are made, moved or destroyed on the way. Recorder, Fill and the callbacks add
 * words to the list "told", and Told joins them into one line and empties the list. A test
 * therefore does something, runs a frame and compares the line. Other tests cover scenes, threads
 * and events.
 */
#include <gtest/gtest.h>

#include "engine/base/Log.h"
#include "engine/scene/Clock.h"
#include "engine/scene/Engine.h"
#include "engine/scene/MainThread.h"
#include "tests/engine/scene/ManualEngine.h"

namespace {

std::vector<std::string> told;

class Recorder : public Component {
    CLASS_TYPE(Recorder)
public:
    std::string label;
    bool failing = false;

protected:
    // The label comes first. A component that gets its label after Add has already told "created"
    // and "enabled" without it.
    void Tell(const char* what) { told.push_back(label + what); }
    void OnCreated() override { Tell("created"); }
    void OnEnabled() override { Tell("enabled"); }
    void OnFirstFrame() override { Tell("first"); }
    void OnPhysicsStep() override { Tell("physics"); }
    void OnFrame() override {
        Tell("frame");
        // The word is recorded before the exception, so a test can see that the hook was reached.
        if (failing) throw std::runtime_error("broken on purpose");
    }
    void OnLateFrame() override { Tell("late"); }
    void OnBeforeDraw() override { Tell("draw"); }
    void OnDisabled() override { Tell("disabled"); }
    void OnDestroyed() override { Tell("destroyed"); }
};

// A component that overrides no hooks (OnFrame and so on).
class Silent : public Component {
    CLASS_TYPE(Silent)
public:
    int value = 3;
};

class EngineTest : public testing::Test {
protected:
    CleanEngine engine;
    void SetUp() override { told.clear(); }
    static std::string Told() {
        std::string all;
        // Takes the words out of the list, so the next call returns only what has happened since.
        for (auto& word : std::exchange(told, {})) all += (all.empty() ? "" : " ") + word;
        return all;
    }
};

// The label is taken by value, because the routine goes on after its caller's argument is gone.
// The first part runs at once in Start, and the later parts run in the frames that follow.
Routine Fill(std::string label) {
    told.push_back(label + "routine");
    co_await NextFrame();
    told.push_back(label + "routine");
    co_await EndOfFrame();
    told.push_back(label + "end");
    co_await PhysicsStep();
    told.push_back(label + "step");
}

}  // namespace

DESCRIBE(Recorder, Component, FIELD(label), FIELD(failing))
DESCRIBE(Silent, Component, FIELD(value))

TEST_F(EngineTest, FrameHasOneOrder) {
    // Callbacks can't be removed from the engine, so a repeated test must not add them again.
    static bool once = [] {
        // These callbacks stay for the rest of the program and also write in later tests, so other
        // tests clear the list, filter it or search in it.
        Engine::On(Engine::Stage::Input, [] { told.push_back("input"); });
        Engine::On(Engine::Stage::Depth, [] { told.push_back("depth"); });
        Engine::On(Engine::Stage::Draw, [] { told.push_back("drawing"); });
        return true;
    }();
    (void)once;
    // The step is as long as the frames below, so each frame has exactly one physics step.
    Clock::SetFixedStep(0.5f);
    Node& node = Node::Create("a");
    Recorder& recorder = node.Add<Recorder>();
    EXPECT_EQ(Told(), "created enabled");
    recorder.Start(Fill(""));
    recorder.CallLater(0.5f, [] { told.push_back("call"); });
    EXPECT_EQ(Told(), "routine");
    Engine::Frame(0.5f);
    EXPECT_EQ(Told(), "input first physics frame call routine late depth draw drawing end");
    // Destroy waits for the end of the frame. The node still gets all its hooks in the next frame,
    // and then "disabled" and "destroyed" come last.
    node.Destroy();
    Engine::Frame(0.5f);
    // The routine's last part runs after the physics hook. "first" doesn't come again.
    EXPECT_EQ(Told(), "input physics step frame late depth draw drawing disabled destroyed");
    Engine::Frame(0.5f);
    EXPECT_EQ(Told(), "input depth drawing");
}

TEST_F(EngineTest, WhatIsMadeDuringAFrameHasItsFirstHooksBeforeItIsDrawn) {
    // The call runs when the frame hooks are already under way. The new node therefore gets no
    // OnFrame in this frame, but it does get its first, late and draw hooks.
    Node::Create("maker").Add<Silent>().CallLater(0, [] { Node::Create("made").Add<Recorder>().label = "made "; });
    Engine::Frame(0.5f);
    // Drops the words of the engine's own callbacks, and "created" and "enabled", which were told
    // before the label was set.
    std::erase_if(told, [](const std::string& word) { return !word.starts_with("made "); });
    EXPECT_EQ(Told(), "made first made late made draw");
}

TEST_F(EngineTest, QuittingWaitsForTheEndOfTheFrame) {
    Recorder& recorder = Node::Create("a").Add<Recorder>();
    recorder.CallLater(0, Engine::Quit);
    // This call runs after Quit in the same frame and must still find the engine running.
    recorder.CallLater(0, [] { told.push_back(Engine::IsQuitting() ? "quitting" : "running"); });
    Engine::Frame(0.1f);
    EXPECT_EQ(std::ranges::count(told, "running"), 1);
    EXPECT_TRUE(Engine::IsQuitting());
    told.clear();
    Engine::Frame(0.1f);
    // Once the engine is quitting, a frame calls nothing at all.
    EXPECT_TRUE(told.empty());
}

TEST_F(EngineTest, ActivityIsOwnAndInherited) {
    Node& parent = Node::CreateInactive("parent");
    Node& child = Node::Create("child", &parent);
    child.Add<Recorder>().label = "c:";
    parent.Add<Recorder>().label = "p:";
    // In an inactive parent, even "created" has to wait.
    EXPECT_EQ(Told(), "");
    EXPECT_TRUE(child.IsActive());
    EXPECT_FALSE(child.IsActiveInScene());
    parent.SetActive(true);
    // Activating the parent creates all components before it enables the first one. The parent
    // comes before its child, although the child's component was added earlier.
    EXPECT_EQ(Told(), "p:created c:created p:enabled c:enabled");
    child.Get<Recorder>()->SetEnabled(false);
    // The child leaves before the parent is switched off, so it stays active. Its own component
    // was already disabled and isn't told again.
    child.SetParent(nullptr);
    parent.SetActive(false);
    EXPECT_EQ(Told(), "c:disabled p:disabled");
    EXPECT_TRUE(child.IsActiveInScene());
}

TEST_F(EngineTest, AFailingComponentStopsNobodyElse) {
    int errors = 0;
    LogReceiver receiver([&](const LogLine& line) { errors += line.level == LogLevel::Exception; });
    for (const char* label : {"1", "2", "3"}) Node::Create(label).Add<Recorder>().label = label;
    Engine::FindNode("2")->Get<Recorder>()->failing = true;
    Engine::Frame(0);
    // Throws away the words of the first frame, which also hold the hooks that run only once.
    Told();
    Engine::Frame(0);
    std::string all = Told();
    EXPECT_NE(all.find("1frame 2frame 3frame"), std::string::npos) << all;
    // One error for each frame: the failing component isn't switched off after its first
    // exception.
    EXPECT_EQ(errors, 2);
}

TEST_F(EngineTest, ReferencesReadNoneOnceTheObjectIsGone) {
    Node& node = Node::Create("a");
    Ref<Node> ref = node;
    Ref<Component> part = node.Add<Silent>();
    node.Destroy();
    // The node is only marked until the frame ends, so references to it and to its component still
    // work.
    EXPECT_TRUE(ref && part);
    Engine::Frame(0);
    EXPECT_FALSE(ref || part);
    EXPECT_EQ(ref.Get(), nullptr);

    Node& pooled = Node::Create("pooled");
    Ref<Node> old = pooled;
    // The node lives on to be used again, but references from before must read as empty. Otherwise
    // an old owner could change the node's next use.
    pooled.Retire();
    Ref<Node> next = pooled;
    EXPECT_FALSE(old);
    EXPECT_TRUE(next);
}

TEST_F(EngineTest, AnObjectMayDestroyItselfAnywhere) {
    class Ender : public Component {
    protected:
        void OnFrame() override {
            GetNode().DestroyNow();
            // The component asks about itself after its node was destroyed. Its memory must
            // therefore last until the hook has returned.
            told.push_back(IsRunning() ? "running" : "ended");
        }
    };
    for (int i = 0; i < 3; ++i) Node::Create("a").Add<Ender>();
    Engine::Frame(0);
    EXPECT_EQ(Told().find("running"), std::string::npos);
    EXPECT_TRUE(Engine::GetRoots().empty());
}

TEST_F(EngineTest, PosesKeepTheirPlaceAndTheirMirroring) {
    Node& parent = Node::Create("parent");
    parent.SetLocalPosition({10, 0, 0});
    parent.SetLocalScale({-2, 2, 2});
    Node& child = Node::Create("child", &parent);
    child.SetLocalPosition({1, 1, 0});
    // The parent mirrors x and doubles the size: 10 + 1 * -2 = 8 and 1 * 2 = 2.
    EXPECT_EQ(child.GetPosition(), glm::vec3(8, 2, 0));
    child.SetParent(nullptr);
    EXPECT_EQ(child.GetPosition(), glm::vec3(8, 2, 0));
    // Without a parent, the child has to take over the scale, including the minus sign, to look
    // the same as before.
    EXPECT_EQ(child.GetLocalScale(), glm::vec3(-2, 2, 2));
    child.SetLocalAngles({20, 30, 40});
    glm::vec3 angles = child.GetLocalAngles();
    // The angles must also come back unchanged from a mirrored node.
    for (int i = 0; i < 3; ++i) EXPECT_NEAR(angles[i], 20 + 10 * i, 1e-3);
}

TEST_F(EngineTest, ScenesReplaceAllButWhatIsKept) {
    Engine::DefineScene("home", [] { Node::Create("bed"); });
    Engine::DefineScene("square", [] { Node::Create("fountain"); });
    Node::Create("manager").KeepAcrossScenes();
    // An unknown name gives no load to wait for.
    EXPECT_EQ(Engine::LoadScene("nowhere"), nullptr);
    std::shared_ptr<SceneLoad> load = Engine::LoadScene("home");
    // LoadScene only asks for the scene, which is built in the next frame. LoadSceneNow does it
    // before it returns.
    EXPECT_FALSE(load->IsDone());
    Engine::Frame(0);
    EXPECT_TRUE(load->IsDone() && Engine::FindNode("bed") && Engine::FindNode("manager"));
    Engine::LoadSceneNow("square");
    EXPECT_FALSE(Engine::FindNode("bed"));
    EXPECT_TRUE(Engine::FindNode("fountain") && Engine::FindNode("manager"));
    EXPECT_EQ(Engine::GetScene(), "square");
}

TEST_F(EngineTest, ComponentsAreMadeByTheirName) {
    Node& node = Node::Create("a");
    Component* made = node.Add(*Type::ByName("Recorder"));
    ASSERT_TRUE(made);
    EXPECT_EQ(made, node.Get<Recorder>());
    // The base class itself can't be added by its name.
    EXPECT_EQ(node.Add(*Type::ByName("Component")), nullptr);
    Engine::Frame(0);
    EXPECT_NE(Told().find("frame"), std::string::npos);
}

TEST_F(EngineTest, CallsFromOtherThreadsRunInOrderEvenIfOneFails) {
    std::vector<int> order;
    MainThread::Post([&] { order.push_back(1); });
    MainThread::Post([&] { throw std::runtime_error("broken on purpose"); });
    MainThread::Post([&] {
        order.push_back(2);
        // A call that is posted during a call waits for the next frame. Otherwise, calls that post
        // themselves again would keep a frame from ending.
        MainThread::Post([&] { order.push_back(3); });
    });
    Engine::Frame(0);
    EXPECT_EQ(order, (std::vector{1, 2}));
    Engine::Frame(0);
    EXPECT_EQ(order, (std::vector{1, 2, 3}));
}

TEST(Workers, EndlessWorkKeepsNoProgramFromEnding) {
    // This style starts the program anew for the test, because a copy of a process that already
    // has threads can hang.
    GTEST_FLAG_SET(death_test_style, "threadsafe");
    const auto end = [] {
        std::atomic<bool> isAtWork = false;
        Workers::Run([&] {
            isAtWork = true;
            isAtWork.notify_all();
            std::this_thread::sleep_for(std::chrono::minutes(2));
        });
        // Waits until the work has really begun, so that the program ends while the worker is
        // busy. The worker may refer to the local variable, because std::exit doesn't leave this
        // function.
        isAtWork.wait(false);
        std::exit(3);
    };
    const auto begun = std::chrono::steady_clock::now();
    EXPECT_EXIT(end(), testing::ExitedWithCode(3), "");
    // The work takes two minutes. A program that waited for it at its end would exceed this limit.
    EXPECT_LT(std::chrono::steady_clock::now() - begun, std::chrono::minutes(1));
}

TEST_F(EngineTest, ListenersAreToldFromACopy) {
    struct Shop : Object {
        Event<int> sold;
        int sum = 0;
        void Count(int price) {
            sum += price;
            sold.Remove({this, &Shop::Count});
        }
    } shop;
    shop.sold.Add({&shop, &Shop::Count});
    shop.sold.Add({&shop, &Shop::Count});
    // The first call removes the listener while the event is still going through its list. The
    // second entry is called all the same, so the sum is 5 + 5.
    shop.sold(5);
    EXPECT_EQ(shop.sum, 10);
    EXPECT_TRUE(shop.sold.IsEmpty());
    {
        Shop other;
        shop.sold.Add({&other, &Shop::Count});
    }
    shop.sold(1);  // the event's only listener has been destroyed
    EXPECT_EQ(shop.sum, 10);

    // A new listener at the address of a destroyed one is a different listener.
    std::optional<Shop> visitor(std::in_place);
    shop.sold.AddOnce({&*visitor, &Shop::Count});
    // Destroys the first visitor and makes a new one in the same place.
    visitor.emplace();
    shop.sold.AddOnce({&*visitor, &Shop::Count});
    shop.sold(3);
    // The sum would be 6 if the old listener were called too, and 0 if the new one had been taken
    // for the old one and left out.
    EXPECT_EQ(visitor->sum, 3);
}
