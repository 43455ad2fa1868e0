// A manager that is copied from the downloaded template "Singleton/<class>". If there is no such template, the manager
// has default values. Every login unloads the manager's assets, and therefore destroys the manager.
#pragma once

#include "core/scene/VtUtilTemplate.h"
#include "core/state/Singleton.h"
#include "core/state/VtGameReset.h"
#include "generated/enums/eBundleNameType.h"

template <class Self, eBundleNameType Bundle>
class BundledSingleton : public VtSingleton<Self> {
    using Base = VtSingleton<Self>;

public:
    // The manager, made on first use. Null once the application quits.
    static Self* Get() {
        (void)reset;  // a class template's static member exists only if it is used
        if (Base::IsInstancing() || Engine::IsQuitting() || !VtUtil::CanUseBundles()) return Base::Get();
        const std::string name = Self::type.name;
        if (const Ref<Template> stored = VtUtil::ResourcesLoad<Template>("Singleton/" + name, Bundle))
            stored->CopyAs(name, nullptr, [](Node& made) { Base::Adopt(made.GetOrAdd<Self>()); });
        return Base::Get();
    }

private:
    static void DestroyInstance() {
        if (Base::IsInstancing()) Base::Get()->GetNode().DestroyNow();
    }
    static inline const VtGameReset reset{VtGameReset::Content, DestroyInstance};
};
