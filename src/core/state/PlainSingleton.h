// The base class of singletons that aren't components. For managers and other components see Singleton.h.
//
//     class Recipes final : public Singleton<Recipes> { void Init() override; };
//     Recipes::Instance()->Find(itemId);
#pragma once

#include "core/state/VtGameReset.h"

template <class Self>
class Singleton {
public:
    virtual ~Singleton() = default;

    // Returns the instance. If there is none, creates and initialises it.
    static const std::shared_ptr<Self>& Instance() {
        (void)reset;  // a template's static member exists only if it is used
        if (!instance) {
            instance = std::make_shared<Self>();
            Singleton& made = *instance;
            made.Init();
        }
        return instance;
    }
    // Replaces the instance. If it is set to null, the next use creates a new one.
    static void SetInstance(std::shared_ptr<Self> other) { instance = std::move(other); }

    // Sets the object up. Init may call Instance, because the object is already stored.
    virtual void Init() = 0;

private:
    static inline std::shared_ptr<Self> instance;
    static inline const VtGameReset reset{VtGameReset::Application, [] { instance.reset(); }};
};
