/*
 * Keeps one list of installers, created on first use so that rule objects can fill it in any order
 * during startup, and runs it for a network.
 */
#include "game/devtools/localserver/LocalRules.h"

std::vector<std::function<void(VtNetwork&)>>& LocalRules::All() {
    static std::vector<std::function<void(VtNetwork&)>> all;
    return all;
}

void LocalRules::Install(VtNetwork& network) {
    static Ref<VtNetwork> installed;
    if (installed.Get() == &network) return;
    installed = &network;
    for (const auto& install : All()) install(network);
}
