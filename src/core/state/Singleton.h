// Singleton managers. They are created on first use and kept across scenes. None is created while the game quits.
#pragma once

#include "engine/asset/Assets.h"
#include "engine/asset/Template.h"
#include "engine/base/Log.h"
#include "engine/scene/Engine.h"

// Creates a manager. `introduce` stores the manager before OnCreated runs, because OnCreated may already call Get.
void MakeSingleton(const Type& manager, void (*introduce)(Component& made));

// Gives a manager class its one instance:
//
//     class VtGlobalTimeMgr : public VtSingleton<VtGlobalTimeMgr, VtManagerSingleton> { ... };
//     if (VtGlobalTimeMgr* manager = VtGlobalTimeMgr::Get()) ...
//
// The instance is a copy of the node template "Singleton/<class>". If there is no such template, it is a new node.
template <class Self, class Base = Component>
class VtSingleton : public Base {
public:
    // The manager. It is created on first use. Returns null while the game quits.
    static Self* Get() {
        if (Engine::IsQuitting()) return nullptr;
        if (!m_Instance) Make();
        return m_Instance.Get();
    }
    // Whether the instance exists. Unlike Get, this doesn't create it. For clean-up and pause handlers.
    static bool IsInstancing() { return !Engine::IsQuitting() && m_Instance; }

protected:
    // Registers an instance that came with a scene or template. The first one wins.
    static bool Adopt(Self& instance) {
        if (m_Instance && !(m_Instance == &instance)) return false;
        m_Instance = instance;
        instance.GetNode().KeepAcrossScenes();
        return true;
    }

private:
    static void Make() {
        MakeSingleton(Self::type, [](Component& made) { m_Instance = static_cast<Self&>(made); });
    }

    static inline Ref<Self> m_Instance;
};

// The occasions on which a manager is removed automatically.
enum class AutoRemove : int32_t { None = 0, InitEditor = 1, ScriptReload = 2, EditorToPlay = 4, PlayToEditor = 8 };
ENUM_TYPE(AutoRemove)

class VtManagerSingleton : public Component {
    CLASS_TYPE(VtManagerSingleton)

public:
    virtual bool Init() { return false; }
    // Whether the manager is removed on all of the given occasions.
    bool IsAutoRemove(AutoRemove removeType) const {
        return (int(mAutoRemoveType) & int(removeType)) == int(removeType);
    }
    // Destroys all managers for which IsAutoRemove(removeType) is true. `managers` can limit this to one class.
    static void ExecuteAutoRemove(AutoRemove removeType, const Type& managers = VtManagerSingleton::type);

    AutoRemove mAutoRemoveType = AutoRemove::None;
};

// A singleton component. Get looks for it in the scene. If there is none, Get creates it with its default settings.
template <class Self>
class VtSingletonComponent : public Component {
public:
    static Self* Get() {
        if (Engine::IsQuitting()) return nullptr;
        if (!_instance) _instance = Engine::Find<Self>();
        if (!_instance) {
            Node& made = Node::CreateInactive("T");
            Self& component = made.template Add<Self>();
            component._isNeedInitInstance = true;
            _instance = component;
            made.SetActive(true);
        }
        if (_instance) _instance->GetNode().KeepAcrossScenes();
        return _instance.Get();
    }

protected:
    virtual void InitDefaultInstance() = 0;
    void OnCreated() override {
        if (std::exchange(_isNeedInitInstance, false)) InitDefaultInstance();
        if (!_instance) {
            _instance = static_cast<Self*>(this);
            GetNode().KeepAcrossScenes();
        } else if (!(_instance == static_cast<Self*>(this))) {
            GetNode().DestroyNow();  // a duplicate from a later scene
        }
    }

private:
    static inline Ref<Self> _instance;
    bool _isNeedInitInstance = false;
};

// Finds a component that a scene already holds, and never makes one.
template <class Self>
class ComponentSingleton : public Component {
public:
    static Self* Instance() {
        if (!instance) instance = Engine::Find<Self>();
        if (!instance) LogError("Error :: Instance typeof " + std::string(Self::type.name) + " wasn't found");
        return instance.Get();
    }

private:
    static inline Ref<Self> instance;
};

// Keeps this component's node when another scene is loaded.
class VtKeepAcrossScenes : public Component {
    CLASS_TYPE(VtKeepAcrossScenes)
protected:
    void OnCreated() override { GetNode().KeepAcrossScenes(); }
};
