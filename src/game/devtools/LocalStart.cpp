/*
 * Points the bundle manager at a folder, selects the user ID of a default profile, and enters the
 * game state directly. All this comes before the scene is loaded, so that the scene starts with
 * the bundles and the player chosen.
 */
#include "game/devtools/LocalStart.h"

#include "core/state/VtGameStatus.h"
#include "engine/scene/Engine.h"
#include "game/startup/content/VtAssetBundlesMgr.h"
#include "game/startup/content/VtUtilBundle.h"
#include "generated/enums/eVtGameStatus.h"
#include "generated/net/dbplayer.h"
#include "net/VtNetwork.h"
#include "ui/common/VtUIGlobalCommon.h"

bool StartLocally(const std::string& bundleFolder) {
    VtAssetBundlesMgr::BaseDownloadingURL = bundleFolder;
    VtAssetBundlesMgr::Initialize(VtAssetBundlesMgr::ManifestName);
    VtNetwork::m_userID = VtDBProfile().UserID;
    VtGameStatus::Set(eVtGameStatus::InitGame);  // from here on, the bundles can be read
    VtUtil::BeginAssetBundleAll(false);
    VtUIGlobalCommon::Get()->SetResourceLoadingProgressValue(1, true);
    return Engine::LoadSceneNow("MainRoom");
}
