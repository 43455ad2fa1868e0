/*
 * Owns the root of the player's data and passes frames, pauses and quitting on to the systems that
 * need them. Init must come before SettingContext, which hands the current root to the window
 * manager and the common overlay. Clear empties the root but keeps the same object, so those
 * bindings still point to it.
 */
#include "startup/VtGlobalUserMgr.h"

#include "core/VtUtilTemplate.h"
#include "engine/ui/Binding.h"
#include "generated/data/DBC_CharData.h"
#include "generated/enums/eBundleNameType.h"
#include "platform/mail/VtLocalNotificationMgr.h"
#include "startup/content/VtUtilBundle.h"
#include "ui/common/VtUIGlobalCommon.h"
#include "ui/window/VtUIGlobalWindowMgr.h"

DESCRIBE_EMPTY(VtGlobalUserMgr, VtManagerSingleton)

bool VtGlobalUserMgr::Init() {
    if (m_GameData) return false;
    // Without a maker, a plain ClientData stands in, and its accessors return null.
    m_GameData = ClientData::make ? ClientData::make() : std::make_shared<ClientData>();
    return true;
}

void VtGlobalUserMgr::Clear() {
    if (m_GameData) m_GameData->Clear();
}

void VtGlobalUserMgr::SettingContext() {
    const auto bind = [this](Component* root) {
        if (root) root->GetNode().GetOrAdd<ContextHolder>().SetContext(m_GameData);
    };
    bind(VtUIGlobalWindowMgr::Get());
    bind(VtUIGlobalCommon::Get());
}

Routine VtGlobalUserMgr::ResourcesCashingProcess() {
    // This lives in the coroutine's frame, so it lasts until the final wait is over.
    VtUtil::AssetBundleUse use(eBundleNameType::Character);
    const Rows<DBC_CharData> rows = DBC_CharData::GetAll();
    for (size_t i = 0; i < rows.size(); ++i) {
        VtUtil::ResourcesCashing(rows[i]->ResName, eBundleNameType::Character);
        co_await NextFrame();
    }
    co_await NextFrame();
}

void VtGlobalUserMgr::OnFrame() {
    if (m_GameData) m_GameData->UpdateHudDisplay();
    FieldRoom::despawnProcess();
}

// While nobody plays, the device reminds the player of what is ready.
void VtGlobalUserMgr::OnPause(bool paused) {
    if (paused)
        VtLocalNotificationMgr::Get().SetNotificationAll();
    else
        VtLocalNotificationMgr::Get().RemoveNotificationAll();
}

void VtGlobalUserMgr::OnQuit() { VtLocalNotificationMgr::Get().SetNotificationAll(); }
