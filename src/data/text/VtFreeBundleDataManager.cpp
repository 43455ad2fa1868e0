/*
 * Hands the bundled database to VtSqliteDBMgr and then reads its table at once. A failure in
 * either step is logged, and InitData() still runs to its end.
 */
#include "data/text/VtFreeBundleDataManager.h"

#include "data/store/VtSqliteDBMgr.h"
#include "engine/asset/Fields.h"
#include "engine/base/Log.h"
#include "generated/data/DBC_FreeBundleString.h"
#include "generated/enums/Ref_FreeBundleString.h"

DESCRIBE(VtFreeBundleDataManager, VtManagerSingleton, FIELD(m_Ref_FreeBundleString))

Row<DBC_FreeBundleString> VtFreeBundleDataManager::GetStringData(Ref_FreeBundleString stringID) {
    // Called for its effect, not its result: creating the manager runs InitData(), which must
    // register the database before the lookup.
    Get();
    return DBC_FreeBundleString::GetData(stringID, true);
}

void VtFreeBundleDataManager::InitData() {
    bInitData = true;
    const auto image =
        m_Ref_FreeBundleString ? std::make_shared<const std::string>(m_Ref_FreeBundleString->content) : nullptr;
    if (!VtSqliteDBMgr::Instance().ResisterDBFile(DBC_FreeBundleString::Table().GetName(), image))
        LogError("DBC_Ref_FreeBundleString ResisterDB Failed!!!");
    try {
        DBC_FreeBundleString::GetAll();
    } catch (const DataError& error) {
        LogError(std::string("The start-up texts can't be read: ") + error.what());
    }
    bInitData = false;
}
