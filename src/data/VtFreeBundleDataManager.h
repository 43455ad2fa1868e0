// The texts and message boxes that must work before any content has been downloaded. Their small database comes with
// the application, in the template "Singleton/VtFreeBundleDataManager", and is read at the splash.
#pragma once

#include "core/Singleton.h"
#include "data/Row.h"

struct DBC_FreeBundleString;
enum class Ref_FreeBundleString : int32_t;

class VtFreeBundleDataManager final : public VtSingleton<VtFreeBundleDataManager, VtManagerSingleton> {
    CLASS_TYPE(VtFreeBundleDataManager)

public:
    // The manager if there is one already.
    static VtFreeBundleDataManager* Inst() { return IsInstancing() ? Get() : nullptr; }
    // The row of a text, or none.
    static Row<DBC_FreeBundleString> GetStringData(Ref_FreeBundleString stringID);
    // Registers the database and reads its table; at each login again, since the registry of databases is new then.
    void InitData();

    Ref<DataAsset> m_Ref_FreeBundleString;  // the database file's bytes

private:
    void OnCreated() override { InitData(); }
};
