// Replaces a hook for as long as this object lives.
#pragma once

#include "core/Hooks.h"

class HookOverride {
public:
    template <class Signature>
    HookOverride(Hook<Signature>& hook, typename Hook<Signature>::Function function)
        : restore([&hook, before = hook.Get()] { hook = before; }) {
        hook = std::move(function);
    }
    HookOverride(const HookOverride&) = delete;
    ~HookOverride() { restore(); }

private:
    std::function<void()> restore;
};
