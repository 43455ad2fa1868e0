// The frame loop. Each frame runs these steps in order:
//
//     1  scenes that are loaded by now, calls from other threads (MainThread), input
//     2  first-frame hooks
//     3  physics steps: hooks, contacts of colliders (only in the last step), routines that wait for a step
//     4  per-frame hooks
//     5  delayed calls, then waiting routines
//     6  first-frame hooks of components that are new since step 2, then late hooks
//     7  the depth order of objects in the game's fields, and the UI's panels
//     8  before-draw hooks
//     9  drawing
//    10  routines that wait for the end of the frame
//    11  destruction
//
// The engine needs no window: a test steps it frame by frame. Other libraries add their steps with On.
#pragma once

#include "engine/scene/Node.h"

// A scene being loaded; a routine can await it.
class SceneLoad : public Operation {
public:
    std::string scene;
    bool additive = false;

private:
    friend class Engine;
    std::function<void()> fill;
    std::shared_ptr<Operation> loading;
};

class Engine {
public:
    enum class Stage : uint8_t { Input, Physics, Depth, Draw, Count };

    // Runs a frame that lasts this many seconds.
    static void Frame(float seconds);
    // Adds a step to every frame. Within a stage, steps run in the order in which they were added.
    static void On(Stage stage, std::function<void()> step);

    // A scene is a name and a function that creates its nodes.
    static void DefineScene(std::string name, std::function<void()> fill);
    // A provider supplies the scenes that DefineScene doesn't know. `fill` runs when `loading` is done.
    struct SceneSource {
        std::function<void()> fill;
        std::shared_ptr<Operation> loading;
    };
    static void SetSceneProvider(std::function<SceneSource(const std::string& name)> provider);
    // Switches to a scene at the start of a frame. The old nodes stay only with `additive` or KeepAcrossScenes.
    // Returns null if the scene is unknown.
    static std::shared_ptr<SceneLoad> LoadScene(const std::string& name, bool additive = false);
    // Loads a scene synchronously.
    static bool LoadSceneNow(const std::string& name, bool additive = false);
    static const std::string& GetScene();
    static Event<const std::string&>& OnSceneLoaded();
    // Seconds of unscaled time since the present scene was loaded.
    static double TimeInScene();

    // All components of class T on the active objects of the scene, in the order of the tree.
    template <class T>
    static std::vector<T*> FindAll(bool inactiveToo = false) {
        std::vector<T*> all;
        for (Node* root : std::vector(GetRoots()))
            for (T* found : root->GetAllBelow<T>(inactiveToo)) all.push_back(found);
        return all;
    }
    template <class T>
    static T* Find(bool inactiveToo = false) {
        for (Node* root : GetRoots())
            if (T* found = root->GetBelow<T>(inactiveToo)) return found;
        return nullptr;
    }
    static Node* FindNode(std::string_view name);  // active ones only
    static const std::vector<Node*>& GetRoots();

    // The application's life cycle.
    static void Pause(bool paused);
    static bool IsPaused();
    // Runs the quit hooks, now or at the end of a running frame. After that, no frame runs and no manager is created.
    static void Quit();
    static bool IsQuitting();
    // Whether this is a development build, with extra output and tools that players must not have.
    static bool IsDevelopmentBuild();
    static int GetTargetFrameRate();
    static void SetTargetFrameRate(int framesPerSecond);

    // Destroys every object and resets the engine. Called before and after each test, and when the game ends.
    static void Reset();

    // Runs `call`. If it throws, only logs the exception, with `what` as its source.
    static void Guard(const char* what, const std::function<void()>& call);

private:
    friend class Node;
    friend class Component;
    static void Enlist(Component& component);
    static void Condemn(Object& object);  // schedules destruction for the end of the frame
    static void Bury(Object& object);     // frees a destroyed object at the end of the frame
    static void RunFirstFrames();
    static void RunPhysics();
    template <int List, auto Call>
    static void RunHooks();
    static void RunCalls();
    static void SwitchScenes();
    static void RunDestruction();
};
