/*
 * Runs the game frame by frame and keeps the shared state of the scene in one World. A component
 * that starts to run comes in through Enlist: first into `fresh`, and after its first-frame hook
 * into the lists of the hooks that it overrides. Objects leave in two steps: tearing them down
 * puts them into `graves`, and RunDestruction later takes them off the lists and deletes them.
 * Delayed calls and scene loads wait in queues that Frame looks through once per frame. Exceptions
 * from steps and per-frame hooks are logged, and the frame goes on.
 */
#include "engine/scene/Engine.h"

#include "engine/base/Log.h"
#include "engine/scene/Clock.h"
#include "engine/scene/MainThread.h"

namespace {

// RunCalls shares ownership while it works through the due calls, so a cancelled call still exists
// there. A null owner marks it as cancelled.
struct Call {
    Component* owner;
    std::string name;
    double due;
    float interval;  // negative for a single call
    std::function<void()> function;
};

struct Scene {
    std::string name;
    double loadedAt = 0;
    Event<const std::string&> onLoaded;
};

struct World {
    std::vector<Node*> roots;
    std::vector<Component*> fresh;             // enabled, and waiting for their first-frame hook
    std::vector<Component*> hooked[4];         // a list per hook (physics, frame, late, draw); first enabled, first run
    std::vector<Object*> graves;               // already destroyed; freed when the frame ends
    // An object may be destroyed in another way before its turn comes. RunDestruction skips a Ref
    // that gives null.
    std::vector<Ref<Object>> condemned;        // to be destroyed when the frame ends
    std::vector<std::shared_ptr<Call>> calls;  // in the order in which they were asked for
    std::vector<std::shared_ptr<SceneLoad>> loads;
    Scene scene;
    // Frame time that no physics step has used up yet.
    float physicsTime = 0;
    bool paused = false;
    bool isInFrame = false, quitsAfterFrame = false;
    bool quitting = false;
};

World& Here() {
    static World* world = new World;  // never destroyed, because objects may still use it at exit
    return *world;
}

// Libraries add steps before main() begins. The steps are in a deque, so that a running step can safely add others.
std::deque<std::function<void()>>& Steps(Engine::Stage stage) {
    // Local to the function, so that the queues exist as soon as the first static initializer of
    // another file adds a step.
    static std::deque<std::function<void()>> steps[size_t(Engine::Stage::Count)];
    return steps[size_t(stage)];
}
std::map<std::string, std::function<void()>>& Scenes() {
    static std::map<std::string, std::function<void()>> scenes;
    return scenes;
}
std::function<Engine::SceneSource(const std::string&)> sceneProvider;
int targetFrameRate = 60;

void RunSteps(Engine::Stage stage) {
    const auto& all = Steps(stage);
    // Reads the size anew each time, so a step that is added during this stage still runs in the
    // same pass.
    for (size_t i = 0; i < all.size(); ++i) Engine::Guard("a step of the frame", all[i]);
}

}  // namespace

void Engine::Guard(const char* what, const std::function<void()>& call) {
    try {
        call();
    } catch (const std::exception& error) {
        WriteLog(LogLevel::Exception, std::string(what) + ": " + error.what());
    } catch (...) {
        WriteLog(LogLevel::Exception, std::string(what) + ": unknown error");
    }
}

void Engine::Frame(float seconds) {
    if (IsQuitting()) return;
    Here().isInFrame = true;
    Clock::BeginFrame(seconds);
    SwitchScenes();
    MainThread::Run();
    RunSteps(Stage::Input);
    RunFirstFrames();
    RunPhysics();
    RunHooks<1, [](Component& c) { c.OnFrame(); }>();
    RunCalls();
    Routines::Run(routine::Phase::Frame);
    RunFirstFrames();  // so that new objects are complete when they are drawn
    RunHooks<2, [](Component& c) { c.OnLateFrame(); }>();
    RunSteps(Stage::Depth);
    RunHooks<3, [](Component& c) { c.OnBeforeDraw(); }>();
    RunSteps(Stage::Draw);
    Routines::Run(routine::Phase::FrameEnd);
    RunDestruction();
    Here().isInFrame = false;
    // A Quit during the frame has only set the flag. Now that isInFrame is false, this call runs
    // the hooks.
    if (Here().quitsAfterFrame) Quit();
}

void Engine::On(Stage stage, std::function<void()> step) { Steps(stage).push_back(std::move(step)); }

// Called when a component starts to run, and again by RunFirstFrames once its first-frame hook is
// done. The bits in `listed` prevent double entries: a component that is disabled and enabled
// again between two passes is still in its lists, and keeps its place there.
void Engine::Enlist(Component& component) {
    if (!component.started) {
        if (!(component.listed & Component::FirstHook)) Here().fresh.push_back(&component);
        component.listed |= Component::FirstHook;
        return;
    }
    for (int i = 0; i < 4; ++i) {
        // The bit and the list belong together: i = 2 gives 4, which is LateHook, and hooked[2],
        // which RunHooks<2> runs.
        uint8_t hook = uint8_t(1 << i);
        if (!(component.hooks & hook) || (component.listed & hook)) continue;
        component.listed |= hook;
        Here().hooked[i].push_back(&component);
    }
}

// Runs the first-frame hooks. If a hook creates objects, also runs their first-frame hooks.
void Engine::RunFirstFrames() {
    std::vector<Component*>& fresh = Here().fresh;
    // Uses an index, because a hook may append to `fresh` and move its memory.
    for (size_t i = 0; i < fresh.size(); ++i) {
        Component* component = fresh[i];
        // Cleared even if the component is skipped below. Otherwise Enlist would not add it again
        // when it is next enabled.
        component->listed &= ~Component::FirstHook;
        if (!component->running || component->started) continue;
        component->started = true;
        Guard("OnFirstFrame", [component] { component->OnFirstFrame(); });
        // The hook may have disabled its own component. It then enters the lists when it is
        // enabled again.
        if (component->running) Enlist(*component);
    }
    fresh.clear();
}

void Engine::RunPhysics() {
    World& world = Here();
    world.physicsTime += Clock::FrameTime();
    constexpr int mostSteps = 10;  // after a long pause the game doesn't catch up on all steps
    // With a step of 0.02 s, a frame of 0.05 s runs two steps and leaves 0.01 s for the next
    // frame. The small tolerance keeps a rounding error from putting off a step that is due.
    for (int i = 0; i < mostSteps && world.physicsTime >= Clock::FixedStep() - 1e-6f; ++i) {
        world.physicsTime -= Clock::FixedStep();
        RunHooks<0, [](Component& c) { c.OnPhysicsStep(); }>();
        // Looks for contacts only in the frame's last step: in a crowd, the search takes a third of the frame, and
        // nobody would notice the contacts of earlier steps.
        const bool isLast = world.physicsTime < Clock::FixedStep() - 1e-6f || i == mostSteps - 1;
        if (isLast) RunSteps(Stage::Physics);
        Routines::Run(routine::Phase::PhysicsStep);
    }
    // Drops what is left beyond one step. With steps of 0.02 s, a frame of 1 s runs ten steps,
    // which leaves 0.8 s, and only 0.02 s of this is kept.
    world.physicsTime = std::min(world.physicsTime, Clock::FixedStep());
}

// Calls one hook for each running component, and closes the gaps in the list on the way.
// Components that no longer run drop out and lose their bit, so that Enlist can add them again.
// Those that a hook adds lie behind `count` and wait for the next pass. After an exception, the
// outer loop goes on with the next component, so the inner loop needs no try block for each call.
template <int List, auto Call>
void Engine::RunHooks() {
    std::vector<Component*>& list = Here().hooked[List];
    size_t count = list.size(), kept = 0, i = 0;
    while (i < count) {
        Component* component = nullptr;
        try {
            while (i < count) {
                component = list[i++];
                if (component->running) {
                    list[kept++] = component;
                    Call(*component);
                } else {
                    component->listed &= uint8_t(~(1 << List));
                }
            }
        } catch (const std::exception& error) {
            WriteLog(LogLevel::Exception, std::string(component->GetType().name) + ": " + error.what(), component);
        } catch (...) {
            WriteLog(LogLevel::Exception, std::string(component->GetType().name) + ": unknown error", component);
        }
    }
    // If one of four components has stopped, `kept` is 3 and `count` is 4, so one slot goes.
    // Components added during the pass move up behind the kept ones.
    list.erase(list.begin() + ptrdiff_t(kept), list.begin() + ptrdiff_t(count));
}

void Component::CallLater(float seconds, std::function<void()> call, std::string_view name) {
    if (torn) return;
    Here().calls.push_back(
        std::make_shared<Call>(Call{this, std::string(name), Clock::GameTime() + seconds, -1, std::move(call)}));
}

void Component::CallRepeatedly(float seconds, float interval, std::function<void()> call, std::string_view name) {
    CallLater(seconds, std::move(call), name);
    // CallLater has just put the call at the back, unless the component is torn. A negative
    // interval would mean a single call, so it becomes 0, which repeats the call once per frame.
    if (!torn) Here().calls.back()->interval = std::max(interval, 0.0f);
}

void Component::CancelCalls() {
    // Removing the call from the queue is not enough: RunCalls may already have it in its list of
    // due calls, where only the null owner stops it.
    std::erase_if(Here().calls, [this](auto& call) { return call->owner == this && (call->owner = nullptr, true); });
}

void Component::CancelCalls(std::string_view name) {
    std::erase_if(Here().calls, [&](auto& call) {
        return call->owner == this && call->name == name && (call->owner = nullptr, true);
    });
}

bool Component::HasCall(std::string_view name) const {
    return std::any_of(Here().calls.begin(), Here().calls.end(),
                       [&](auto& call) { return call->owner == this && call->name == name; });
}

void Engine::RunCalls() {
    std::vector<std::shared_ptr<Call>>& calls = Here().calls;
    if (calls.empty()) return;
    // The small tolerance lets a call run in this frame if only rounding puts its time after the
    // present.
    double now = Clock::GameTime() + 1e-6;
    // A separate list, because the functions may add and cancel calls. Calls that they add wait
    // for the next frame at least.
    std::vector<std::shared_ptr<Call>> due;
    for (auto& call : calls)
        if (call->due <= now) due.push_back(call);
    // Calls that are due at the same time stay in the order in which they were asked for.
    std::stable_sort(due.begin(), due.end(), [](auto& a, auto& b) { return a->due < b->due; });
    for (auto& call : due) {
        if (!call->owner) continue;  // cancelled by an earlier call
        // Updates the queue before the function runs. After a long frame, a repeated call is at
        // most one interval behind: with an interval of 1, a due time of 3 and a present time of
        // 10, it is next due at 9 instead of 4.
        if (call->interval >= 0)
            call->due = std::max(call->due + call->interval, now - call->interval);
        else
            std::erase(calls, call);
        Guard("a delayed call", call->function);
    }
}

void Engine::DefineScene(std::string name, std::function<void()> fill) { Scenes()[std::move(name)] = std::move(fill); }
void Engine::SetSceneProvider(std::function<SceneSource(const std::string&)> provider) {
    sceneProvider = std::move(provider);
}
const std::string& Engine::GetScene() { return Here().scene.name; }
Event<const std::string&>& Engine::OnSceneLoaded() { return Here().scene.onLoaded; }
double Engine::TimeInScene() { return Clock::UnscaledTime() - Here().scene.loadedAt; }

// Only queues the load; SwitchScenes does the rest. A scene from DefineScene takes precedence over
// one with the same name from the provider.
std::shared_ptr<SceneLoad> Engine::LoadScene(const std::string& name, bool additive) {
    auto load = std::make_shared<SceneLoad>();
    load->scene = name;
    load->additive = additive;
    if (auto found = Scenes().find(name); found != Scenes().end()) {
        load->fill = found->second;
    } else if (sceneProvider) {
        SceneSource source = sceneProvider(name);
        load->fill = std::move(source.fill);
        load->loading = std::move(source.loading);
    }
    if (!load->fill) {
        LogError("There is no scene \"" + name + "\"");
        return nullptr;
    }
    Here().loads.push_back(load);
    return load;
}

bool Engine::LoadSceneNow(const std::string& name, bool additive) {
    std::shared_ptr<SceneLoad> load = LoadScene(name, additive);
    if (!load) return false;
    // Without `loading`, SwitchScenes doesn't wait and fills the scene in the call below. Other
    // loads in the queue that are ready are handled there too.
    load->loading = nullptr;
    SwitchScenes();
    return true;
}

void Engine::SwitchScenes() {
    World& world = Here();
    for (size_t i = 0; i < world.loads.size();) {
        // Holds the load after it leaves the queue. The erase moves the next load to index i, so
        // `i` only advances past loads that are still waiting.
        std::shared_ptr<SceneLoad> load = world.loads[i];
        if (load->loading && !load->loading->IsDone()) {
            // Keeps the last tenth for the switch itself: a load that is half done shows 0.45.
            load->SetProgress(load->loading->GetProgress() * 0.9f);
            ++i;
            continue;
        }
        world.loads.erase(world.loads.begin() + ptrdiff_t(i));
        if (!load->additive) {
            // Goes through a copy, because DestroyNow changes the list of roots. If a hook has
            // already destroyed a later root, its memory still exists, and DestroyNow does
            // nothing.
            for (Node* root : std::vector(world.roots))
                if (!root->IsKeptAcrossScenes()) root->DestroyNow();
            world.scene.name = load->scene;
            world.scene.loadedAt = Clock::UnscaledTime();
        }
        Guard("filling a scene", load->fill);
        load->Finish();
        world.scene.onLoaded(load->scene);
    }
}

const std::vector<Node*>& Engine::GetRoots() { return Here().roots; }

// Searches depth first, and a node comes before its children. An inactive node is skipped together
// with everything below it.
Node* Engine::FindNode(std::string_view name) {
    auto find = [name](auto& self, const std::vector<Node*>& nodes) -> Node* {
        for (Node* node : nodes) {
            if (!node->IsActiveInScene()) continue;
            if (node->name == name) return node;
            if (Node* found = self(self, node->GetChildren())) return found;
        }
        return nullptr;
    };
    return find(find, GetRoots());
}

void Engine::Pause(bool paused) {
    Here().paused = paused;
    // Goes through a copy, because a hook may create or destroy roots.
    for (Node* root : std::vector(GetRoots()))
        root->ForEachBelow([paused](Component& c) {
            if (c.created && !c.torn) Guard("OnPause", [&] { c.OnPause(paused); });
        });
}

bool Engine::IsPaused() { return Here().paused; }

void Engine::Quit() {
    if (Here().quitting) return;
    Here().quitsAfterFrame = Here().isInFrame;  // the rest of the frame needs managers that OnQuit clears
    if (Here().quitsAfterFrame) return;
    // Set before the hooks run, so that a hook that calls Quit returns at once.
    Here().quitting = true;
    for (Node* root : std::vector(GetRoots()))
        root->ForEachBelow([](Component& c) {
            if (c.created && !c.torn) Guard("OnQuit", [&] { c.OnQuit(); });
        });
}

bool Engine::IsQuitting() { return Here().quitting; }
int Engine::GetTargetFrameRate() { return targetFrameRate; }
void Engine::SetTargetFrameRate(int framesPerSecond) { targetFrameRate = std::max(framesPerSecond, 1); }

void Engine::Condemn(Object& object) { Here().condemned.emplace_back(object); }
void Engine::Bury(Object& object) { Here().graves.push_back(&object); }

void Engine::RunDestruction() {
    World& world = Here();
    // Destroying an object may condemn others. They are appended and handled in the same loop.
    for (size_t i = 0; i < world.condemned.size(); ++i) {
        Object* object = world.condemned[i].Get();
        if (!object) continue;
        if (object->GetType().Is(Node::type))
            static_cast<Node*>(object)->DestroyNow();
        else
            Node::DestroyNow(*static_cast<Component*>(object));
    }
    world.condemned.clear();
    if (world.graves.empty()) return;
    auto isTorn = [](Component* component) { return component->torn; };
    // These lists hold plain pointers, so torn components must leave them before their memory is
    // freed.
    std::erase_if(world.fresh, isTorn);
    for (auto& list : world.hooked) std::erase_if(list, isTorn);
    // Takes the list out of the world first, so that a destructor that buries another object can't
    // change the list while the loop walks it.
    for (Object* object : std::exchange(world.graves, {})) delete object;
}

// Works in this order because the hooks of the destroyed nodes still use the world, and because a
// new World would forget the graves without deleting them. Steps, defined scenes and the scene
// provider are not part of World, so they stay.
void Engine::Reset() {
    World& world = Here();
    while (!world.roots.empty()) world.roots.back()->DestroyNow();
    RunDestruction();
    Routines::Reset();
    MainThread::Clear();
    world = World();
    Clock::Reset();
}
