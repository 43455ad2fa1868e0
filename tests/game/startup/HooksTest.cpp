/*
 * Installs the game's hooks, expects none left empty, then empties playSound to prove that
 * FindEmpty notices it.
 */
#include <gmock/gmock.h>

#include "core/HookOverride.h"
#include "game/InstallHooks.h"

TEST(HooksTest, TheGameInstallsEveryHook) {
    InstallHooks();
    EXPECT_THAT(HookBase::FindEmpty(), testing::IsEmpty()) << "at these lines of core/Hooks.h";

    const HookOverride forgotten(Hooks::playSound, nullptr);
    EXPECT_THAT(HookBase::FindEmpty(), testing::SizeIs(1));
}
