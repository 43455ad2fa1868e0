// The texts and message boxes that must work before any content has been downloaded. Their small database comes with
// the application, in the template "Singleton/VtFreeBundleDataManager". The database is read on first use.
#pragma once

#include "core/state/Singleton.h"
#include "data/store/Row.h"

struct DBC_FreeBundleString;
enum class Ref_FreeBundleString : int32_t;

class VtFreeBundleDataManager final : public VtSingleton<VtFreeBundleDataManager, VtManagerSingleton> {
    CLASS_TYPE(VtFreeBundleDataManager)

public:
    // The manager, if it exists.
    static VtFreeBundleDataManager* Inst() { return IsInstancing() ? Get() : nullptr; }
    // The row of a text, or null.
    static Row<DBC_FreeBundleString> GetStringData(Ref_FreeBundleString stringID);
    // Registers the database and reads its table. Each login clears the database registry and calls this again.
    void InitData();
    // True while the table is being read. No text is available during this time.
    bool IsInitDataDoing() const { return bInitData; }

    Ref<DataAsset> m_Ref_FreeBundleString;  // the database file's bytes

private:
    void OnCreated() override { InitData(); }

    bool bInitData = false;
};
