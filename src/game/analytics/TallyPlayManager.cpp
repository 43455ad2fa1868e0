// Reports logins and new characters. Also has functions that all reports use, such as those for the player's ids.
#include "game/analytics/TallyPlayManager.h"

#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/device/Services.h"
#include "engine/scene/Engine.h"
#include "game/dress/CDAvatar.h"
#include "game/player/CDUser.h"
#include "game/player/Me.h"
#include "generated/data/DBC_AvatarInventoryExpandData.h"
#include "generated/data/DBC_ShopInfo.h"
#include "generated/data/DBC_UIString.h"
#include "generated/enums/TPEntity.h"
#include "generated/enums/TPOperation.h"
#include "net/VtNetwork.h"

namespace {

// The first two are keys of rows in DBC_UIString, the tabs are keys in DBC_ShopInfo. They have to
// match the data tables.
constexpr int32_t InventoryString = 2001, DecoPointString = 1500, FarmTab = 101, CraftTab = 103;

// Logs a line, but only in developers' builds, because the line can contain the player's data.
void Trace(const std::string& line) {
    if (Engine::IsDevelopmentBuild()) LogInfo(line);
}

std::string TabName(int32_t tabId) {
    const Row<DBC_ShopInfo> tab = DBC_ShopInfo::GetData(tabId, false);
    return tab ? tab->GetTabName() : "";
}

}  // namespace

// The event is stashed before the upload, because the service holds events until then. LoginApp
// and GetCharacter keep the same order, so their events go out at once too.
void TallyPlayManager::Join() {
    Trace("TallyPlay:Join");
    myStashEvent.Stash(TPOperation::Join, player_uuid());
    UploadData();
}

void TallyPlayManager::LoginApp() {
    Trace("TallyPlay:LoginApp");
    myStashEvent.Stash(TPOperation::LoginApp, player_uuid(), app_version());
    UploadData();
}

void TallyPlayManager::GetCharacter(int32_t avatarId, const std::string& from_category_slug) {
    Trace(Format("TALLY : GetCharacter : {0} : {1}", avatarId, from_category_slug));
    const Row<DBC_AvatarInventoryExpandData> slot = DBC_AvatarInventoryExpandData::GetData(avatarId, false);
    // The avatar's id is also the key of its inventory slot, whose default name serves as the
    // archetype. If there is no such row, a fixed name is sent, so the event still goes out.
    const std::string archetype = slot ? std::string(slot->SlotDefaultName) : "DUMMY_CHARACTER";
    Trace("TallyPlay:LoginAsCharacter");
    myStashEvent.Stash(TPOperation::GetCharacter, player_uuid(), std::to_string(avatarId), archetype,
                       TPEntity::GetCharacter, from_category_slug, archetype);
    UploadData();
}

void TallyPlayManager::UploadData() {
    // Guarded for the same reason as sending an event: a failing service must not interrupt a
    // login.
    Engine::Guard("an analytics upload", [] { Services::Get().analytics->Upload(true); });
}

void TallyPlayManager::AddTallyDictionary(const std::string& remName, const std::string& remValue) {
    Trace("TALLY : AddTallyDictionary : " + remName + " : " + remValue);
    // A name that is still in use is logged as an error, yet the new value replaces the old one.
    if (m_tallyDict.Contains(remName)) LogError("TallyData Dictionary has already that value : " + remName);
    m_tallyDict[remName] = remValue;
}

// A missing name and a stored empty text give the same result, so a caller can't tell them apart.
std::string TallyPlayManager::GetTallyDictionary(const std::string& remName) const {
    Trace("TALLY : GetTallyDictionary : " + remName);
    const std::string* value = m_tallyDict.Find(remName);
    return value ? *value : std::string();
}

// Remove a name before adding it again, or AddTallyDictionary logs an error.
void TallyPlayManager::RemoveTallyDictionary(const std::string& remName) {
    Trace("TALLY : RemoveTallyDictionary : " + remName);
    m_tallyDict.Remove(remName);
}

std::string TallyPlayManager::player_uuid() { return VtNetwork::m_userID; }

// Gives the text "0" when there is no player, so reports can be built before the user's data
// exists.
std::string TallyPlayManager::character_uuid() {
    const CDUser* me = CDUser::Mine();
    return std::to_string(me ? me->Avatar->AvatarId : 0);
}

std::string TallyPlayManager::app_version() { return Services::Get().application->GetConfiguration().appVersion; }

int32_t TallyPlayManager::character_level() { return MyLevel(); }

// Takes the name from the table of interface texts, as deco_currency_slug does. The craft and farm
// slugs come from the shop's tabs instead, and are empty if the tab has no row.
std::string TallyPlayManager::inventory_category_slug() {
    return GetTPGameDataName(DBC_UIString::GetData(InventoryString, false));
}
std::string TallyPlayManager::craft_category_slug() { return TabName(CraftTab); }
std::string TallyPlayManager::farm_category_slug() { return TabName(FarmTab); }
std::string TallyPlayManager::deco_currency_slug() {
    return GetTPGameDataName(DBC_UIString::GetData(DecoPointString, false));
}
