/*
 * Builds the manager when it is first asked for and bundles are available, keeps it across scenes,
 * and destroys it on a content reset, so that the next request builds it again.
 */
#include "game/startup/screens/VtUICustomLoadingWindowMgr.h"

#include "core/scene/VtUtilTemplate.h"
#include "core/state/VtGameReset.h"
#include "core/state/VtGameStatus.h"
#include "generated/enums/eBundleNameType.h"

DESCRIBE(VtUICustomLoadingWindowMgr, VtManagerSingleton, FIELD(CustomLoadingWindowList))

static const VtGameReset reset(VtGameReset::Content, [] {
    // IsInstancing is asked first because Get would create a manager only for it to be destroyed.
    if (VtUICustomLoadingWindowMgr::IsInstancing()) VtUICustomLoadingWindowMgr::Get()->GetNode().Destroy();
});

VtUICustomLoadingWindowMgr* VtUICustomLoadingWindowMgr::Get() {
    if (Engine::IsQuitting()) return nullptr;
    if (s_instance || !VtGameStatus::IsAssetBundleAfter()) return s_instance.Get();
    constexpr const char* Name = "VtUICustomLoadingWindowMgr";
    Node* made =
        VtUtil::InstantiateTemplate(std::string("Singleton/") + Name, eBundleNameType::Singleton_CustomLoadingWindow);
    // Without the template the manager sits on a bare node, with a window list that starts empty.
    if (!made) made = &Node::Create(Name);
    made->KeepAcrossScenes();
    s_instance = made->GetOrAdd<VtUICustomLoadingWindowMgr>();
    return s_instance.Get();
}
