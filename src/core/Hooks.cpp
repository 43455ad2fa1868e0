// The hooks are constructed before all other static objects, since a static object in InstallHooks.cpp assigns to them.
#define HOOK [[gnu::init_priority(101)]]
#include "core/Hooks.h"

HookBase::HookBase(std::source_location declaration) : previous(std::exchange(last, this)), line(declaration.line()) {}

std::vector<uint32_t> HookBase::FindEmpty() {
    std::vector<uint32_t> lines;
    for (const HookBase* hook = last; hook; hook = hook->previous)
        if (!*hook) lines.push_back(hook->line);
    return lines;
}
