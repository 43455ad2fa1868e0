#include "script/GlobalState.h"

#include "core/VtGameReset.h"
#include "data/DataTable.h"
#include "data/VtGameDataMgr.h"
#include "data/VtSqliteDBMgr.h"
#include "engine/asset/Assets.h"
#include "engine/scene/Engine.h"
#include "engine/ui/Touch.h"
#include "game/server/VtGameServerMessage.h"
#include "game/startup/content/VtAssetBundlesMgr.h"
#include "net/VtGameServer.h"
#include "net/VtNetwork.h"

void ResetGlobalState() {
    Engine::Reset();
    for (int stage = 0; stage < VtGameReset::StageCount; ++stage) VtGameReset::Clear(VtGameReset::Stage(stage));
    VtGameServer::Reset();
    VtGameServerMessage::Reset();
    VtNetwork::Kind = eVtNetworkKind::None;
    VtNetwork::IsCanRequestNimbo = false;
    VtAssetBundlesMgr::DestroyAllAssetBundle();
    Assets::Reset();
    for (DataTable* table : DataTable::All()) table->Clear();
    VtSqliteDBMgr::Clear();
    VtGameDataMgr::m_IsDBCLoadComplete = false;
    Engine::Reset();
    Touch::Reset();
}
