// The managers that live as long as the application: one object each, made when first asked for, kept across scenes,
// and never made again once the application has begun to quit.
#pragma once

#include "engine/asset/Assets.h"
#include "engine/asset/Template.h"
#include "engine/base/Log.h"
#include "engine/scene/Engine.h"

// Gives a manager class its one instance:
//
//     class VtGlobalTimeMgr : public VtSingleton<VtGlobalTimeMgr, VtManagerSingleton> { ... };
//     if (VtGlobalTimeMgr* manager = VtGlobalTimeMgr::Get()) ...
//
// The instance is a copy of the template "Singleton/<class>" where there is one, else an object of the class's name.
template <class Self, class Base = Component>
class VtSingleton : public Base {
public:
    // The manager, made if need be; null once the application quits.
    static Self* Get() {
        if (Engine::IsQuitting()) return nullptr;
        if (!m_Instance) Make();
        return m_Instance.Get();
    }
    // Whether there is one. For those who must not make it: clean-up, pauses.
    static bool IsInstancing() { return !Engine::IsQuitting() && m_Instance; }

protected:
    // An instance that a scene or template brought along; the first one counts.
    static bool Adopt(Self& instance) {
        if (m_Instance && !(m_Instance == &instance)) return false;
        m_Instance = instance;
        instance.GetNode().KeepAcrossScenes();
        return true;
    }

private:
    static void Make() {
        std::string name = Self::type.name;
        Ref<Template> stored = Assets::Load<Template>("Singleton/" + name);
        // Known before its creation hooks run: they may ask for it.
        auto introduce = [](Node& made) { m_Instance = made.GetOrAdd<Self>(); };
        if (stored) {
            stored->CopyAs(name, nullptr, introduce).KeepAcrossScenes();
            return;
        }
        Node& made = Node::CreateInactive(name);
        introduce(made);
        made.KeepAcrossScenes();
        made.SetActive(true);
    }

    static inline Ref<Self> m_Instance;
};

// When managers are removed by themselves.
enum class AutoRemove : int32_t { None = 0, InitEditor = 1, ScriptReload = 2, EditorToPlay = 4, PlayToEditor = 8 };
ENUM_TYPE(AutoRemove)

class VtManagerSingleton : public Component {
    CLASS_TYPE(VtManagerSingleton)

public:
    virtual bool Init() { return false; }
    // Whether the manager goes on all the occasions asked for.
    bool IsAutoRemove(AutoRemove removeType) const {
        return (int(mAutoRemoveType) & int(removeType)) == int(removeType);
    }
    // Removes at once the object of every living manager of a class that goes on these occasions.
    static void ExecuteAutoRemove(AutoRemove removeType, const Type& managers = VtManagerSingleton::type);

    AutoRemove mAutoRemoveType = AutoRemove::None;
};

// A single component that finds itself in the scene or makes itself, and then loads its default settings.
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
            GetNode().DestroyNow();  // a second one, brought by a later scene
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

// Keeps its object when another scene is loaded.
class VtKeepAcrossScenes : public Component {
    CLASS_TYPE(VtKeepAcrossScenes)
protected:
    void OnCreated() override { GetNode().KeepAcrossScenes(); }
};
