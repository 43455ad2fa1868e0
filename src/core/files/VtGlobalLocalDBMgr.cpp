/*
 * Holds the records of the device's files in memory and writes them back. The search words,
 * invitations and shop records go through Stored, which calls Load on first use and Store to save.
 * The options, the local server's players and the banned words have their own functions. OnCreated
 * loads the options, while OnPause, OnQuit and OnDestroyed lead to SaveAll. SaveConfig writes
 * nothing until LoadConfig has succeeded once.
 */
#include "core/files/VtGlobalLocalDBMgr.h"

#include "core/diagnostics/VtDebug.h"
#include "core/diagnostics/VtUtilCrash.h"
#include "core/files/VtAESUtil.h"
#include "core/files/VtUtilPath.h"
#include "core/files/VtXmlFiles.h"
#include "core/settings/Constants.h"
#include "core/state/VtNetworkState.h"
#include "core/text/VtEnum.h"
#include "core/text/VtNGWordMgr.h"
#include "engine/base/JsonMapper.h"
#include "engine/device/Files.h"
#include "engine/device/Preferences.h"

DESCRIBE_EMPTY(VtGlobalLocalDBMgr, Component)

namespace {

constexpr std::string_view xmlLogFile = "LocalWriteXmlLog.xml";

bool IsLiveService() { return VtNetworkState::Kind == eVtNetworkKind::Nimbo; }

void ReportOnLiveService(const std::string& error) {
    if (IsLiveService()) VtUtil::Crash_ExceptionTrace(error, error, CallStack());
}

}  // namespace

// The false makes the guide book's words plain XML instead of JSON. Files already on devices have
// that form, so the flag must stay as it is.
VtGlobalLocalDBMgr::VtGlobalLocalDBMgr()
    : invites(Constants::FILE_INVITEINFO),
      marketKeywords(Constants::FILE_MARKETKEYWORDINFO),
      requestKeywords(Constants::FILE_REQUESTKEYWORDINFO),
      bookKeywords(Constants::FILE_BOOKKEYWORDINFO, false),
      shopTags(Constants::FILE_SHOPTAGCHECKINFO),
      shopNpc(Constants::FILE_SHOPNPCLOCALINFO) {}

void VtGlobalLocalDBMgr::OnCreated() {
    isLive = true;
    LoadOption();
    VtNGWordMgr::Get();
}

bool VtGlobalLocalDBMgr::Load(std::string_view fileName, bool asJson, const Type& type, void* record) {
    std::string path = VtUtil::pathForDocumentsFile(fileName);
    try {
        return asJson ? VtNetConstants::LoadJsonXml(path, type, record) : VtNetConstants::LoadXml(path, type, record);
    } catch (const JsonException& error) {
        // Invalid JSON counts as a failed load. Stored::Get then replaces the record, which may be
        // partly filled, with a fresh one.
        ReportOnLiveService(error.what());
        return false;
    }
}

void VtGlobalLocalDBMgr::Store(std::string_view fileName, bool asJson, const Type& type, const void* record) {
    std::string path = VtUtil::pathForDocumentsFile(fileName);
    if (asJson)
        VtNetConstants::SaveJsonXmlLater(path, type, record);
    else
        VtNetConstants::SaveXmlLater(path, type, record);
}

void VtGlobalLocalDBMgr::RemoveKeywordLocalInfo() {
    // The words in memory must go as well as the file. Otherwise SaveAll would write them back
    // when the game ends.
    bookKeywords.Forget();
    Files::Delete(VtUtil::pathForDocumentsFile(Constants::FILE_BOOKKEYWORDINFO));
}

void VtGlobalLocalDBMgr::SaveAll(bool isEnd) {
    SaveOption();
    if (isEnd) bookKeywords.SaveIfLoaded();
    if (IsLiveService()) return;
    SaveConfig();
    // Save would first read a record that nobody has used, so SaveIfLoaded skips it. The shop's
    // two records aren't saved here at all, only by their own Save functions.
    invites.SaveIfLoaded();
    marketKeywords.SaveIfLoaded();
    requestKeywords.SaveIfLoaded();
}

void VtGlobalLocalDBMgr::OnPause(bool) { SaveAll(false); }

void VtGlobalLocalDBMgr::OnQuit() {
    // OnDestroyed can follow OnQuit. Whichever comes first clears isLive, so the final save
    // happens once.
    if (std::exchange(isLive, false)) SaveAll(true);
    Preferences::Flush();
}

void VtGlobalLocalDBMgr::OnDestroyed() {
    if (std::exchange(isLive, false)) SaveAll(true);
}

CDGameOption& VtGlobalLocalDBMgr::GameOption() {
    if (!options) options = std::make_shared<CDGameOption>();
    return *options;
}

void VtGlobalLocalDBMgr::LoadOption() {
    std::string path = VtUtil::pathForDocumentsFileNew(Constants::FILE_GAMEOPTION);
    IsOptionXmlExist = Files::Exists(path);
    auto stored = std::make_shared<CDGameOption>();
    if (!VtNetConstants::LoadXml(path, CDGameOption::type, stored.get())) return;
    // If the game ends before anybody has logged in, it still saves this file. Such a file doesn't contain any player's
    // choices.
    if (stored->LastUserID == CDGameOption().LastUserID) IsOptionXmlExist = false;
    // The values are used even if IsOptionXmlExist has just become false. This replaces the whole
    // object, so don't keep a reference from GameOption across a call to LoadOption.
    options = stored;
}

std::shared_ptr<FileWriting> VtGlobalLocalDBMgr::SaveOption() {
    return VtNetConstants::SaveXmlLater(VtUtil::pathForDocumentsFileNew(Constants::FILE_GAMEOPTION), GameOption());
}

// Reads the players that a damaged file still holds. The next save keeps the damaged file under another name.
static bool RecoverUsers(const std::string& path, const Type& type, void* users) {
    Value::Members players;
    const Value left = VtNetConstants::RecoverJsonXml(path, type);
    for (const auto& [userId, player] : left["Datas"].GetMembers())
        if (!player.GetMembers().empty()) players.Set(userId, player);
    if (players.empty()) return false;
    VtDebug::LogError(eVtDebug::Error, "{0} is damaged. {1} players can be read in it.", VtGlobalLocalDBMgr::UserDBFile,
                      players.size());
    // The mapper expects the layout of the whole file, so the players that were found are wrapped
    // in "Datas" again.
    Value::Members database;
    database.Set("Datas", Value(std::move(players)));
    return JsonMapper::ReadValueByObject(type, users, {}, Value(std::move(database)));
}

void VtGlobalLocalDBMgr::LoadConfig() {
    if (!UserDBType) return;
    const std::string path = VtUtil::pathForDocumentsFile(UserDBFile);
    std::unique_ptr<Temporary> stored;
    std::exception_ptr damage;
    // Each attempt gets a new object, because a read that fails halfway may leave some players in
    // the old one.
    const auto read = [&](const std::string& from) {
        stored = std::make_unique<Temporary>(*UserDBType);
        try {
            return VtNetConstants::LoadJsonXml(from, *UserDBType, stored->Get());
        } catch (const JsonException&) {
            damage = std::current_exception();
            return false;
        }
    };
    if (!read(path) && !read(path + std::string(VtNetConstants::SpareEnding))) {
        stored = std::make_unique<Temporary>(*UserDBType);
        // The exception from the last invalid file is thrown only if no player could be recovered.
        // If neither read threw, nothing was damaged, and the empty database is kept.
        if (!RecoverUsers(path, *UserDBType, stored->Get()) && damage) std::rethrow_exception(damage);
    }
    // These members are set only after success. If the first load throws, IsLoadedConfig stays
    // false, and SaveConfig can't overwrite the damaged file with an empty database.
    users = std::move(stored);
    IsLoadedConfig = true;
}

void VtGlobalLocalDBMgr::SaveConfig() {
    // This save covers the changes that a waiting _SaveConfigLater would have written, so the wait
    // is ended.
    savingUsers.Stop();
    if (!IsLoadedConfig) return;
    // UserDB returns null while IsLocalDbAvailable is false. The flag is raised just for this
    // call, so that loaded players can be saved even when the local server is off.
    const bool wasAvailable = std::exchange(IsLocalDbAvailable, true);
    VtNetConstants::SaveJsonXmlLater(VtUtil::pathForDocumentsFile(UserDBFile), *UserDBType, UserDB(),
                                     VtNetConstants::SpareCopy::Keep);
    IsLocalDbAvailable = wasAvailable;
}

void VtGlobalLocalDBMgr::SaveConfigSoon() {
    // A further call doesn't restart the wait. With changes at 0 s and 7 s, both are saved at
    // about 10 s, so frequent changes can't put off the save.
    if (!savingUsers.IsRunning()) savingUsers = Start(_SaveConfigLater());
}

Routine VtGlobalLocalDBMgr::_SaveConfigLater() {
    constexpr double seconds = 10;
    co_await RealSeconds(seconds);
    SaveConfig();
}

// Before LoadConfig, this makes an empty database. The cast isn't checked, so UserDBType must
// describe VtLocalFileDB<VtDBUser>.
VtLocalFileDB<VtDBUser>* VtGlobalLocalDBMgr::UserDB() {
    if (!IsLocalDbAvailable || !UserDBType) return nullptr;
    if (!users) users = std::make_unique<Temporary>(*UserDBType);
    return static_cast<VtLocalFileDB<VtDBUser>*>(users->Get());
}

bool VtGlobalLocalDBMgr::SaveNGWords(const std::string& text) {
    // If enciphering fails, nothing is written and the earlier file stays.
    std::optional<std::string> enciphered = VtAESUtil().Encrypt(text);
    if (!enciphered) ReportOnLiveService("NGwords.txt can't be enciphered");
    return enciphered &&
           VtNetConstants::StringToFile(VtUtil::pathForDocumentsFile(Constants::FILE_NGWORD), *enciphered);
}

bool VtGlobalLocalDBMgr::LoadNGWords() {
    std::string path = VtUtil::pathForDocumentsFile(Constants::FILE_NGWORD);
    VtNGWordMgr* words = VtNGWordMgr::Get();
    if (!words || !Files::Exists(path)) return false;
    std::optional<std::string> text = VtAESUtil().Decrypt(VtNetConstants::FileToString(path));
    if (!text)
        ReportOnLiveService("NGwords.txt can't be deciphered");
    else if (!text->empty())
        words->SetNGWord(*text, false);
    // An empty text and a failed decryption both give false, but only the failure is reported.
    return text && !text->empty();
}

void VtGlobalLocalDBMgr::WriteXmlLog(const std::string& line) {
    xmlLog.WriteXmlLog(line);
    // The whole log is stored again after each line, so the file doesn't depend on SaveAll.
    SaveXmlLog();
}

void VtGlobalLocalDBMgr::SaveXmlLog() { Store(xmlLogFile, false, VtWriteXmlLog::type, &xmlLog); }

void VtGlobalLocalDBMgr::LoadDebugLogOption() {
    std::string path = VtUtil::pathForDocumentsFile(DebugLogOptionFileName);
    if (!Files::Exists(path))
        return VtDebug::LogWarning(eVtDebug::Normal, "VtGlobalLocalDBMgr.LoadDebugLogOption.File not exist");
    std::optional<VtDebugLogOption> stored = VtNetConstants::LoadXml<VtDebugLogOption>(path);
    if (!stored) return;
    auto read = [](const List<Text>& names, eVtDebug& mask, std::string_view line) {
        // The mask starts from zero, so a category that the file doesn't name is switched off. If
        // the file can't be read, the masks keep their values.
        mask = eVtDebug(0);
        for (const Text& name : names) {
            mask = mask | VtEnum::eVtDebug_GetValue(name);
            VtDebug::Log(eVtDebug::Normal, line, name);
        }
    };
    read(stored->BaseDrawMask, VtDebug::BaseDrawMask, "VtGlobalLocalDBMgr.LoadDebugLogOption.BaseMask = {0}");
    read(stored->ForceDrawMask, VtDebug::ForceDrawMask, "VtGlobalLocalDBMgr.LoadDebugLogOption.ForceMask = {0}");
}

void VtGlobalLocalDBMgr::SaveDebugLogOption(eVtDebug baseMask, eVtDebug forceMask) {
    VtDebugLogOption option;
    for (const EnumValue& category : TypeOf<eVtDebug>().values) {
        eVtDebug bits = eVtDebug(category.value);
        // A category with several bits is listed only if all of them are set. For example, a
        // category of value 6 is left out for mask 2, because 6 & 2 is 2, but is listed for mask
        // 7.
        if ((bits & baseMask) == bits) option.BaseDrawMask.push_back(category.name);
        if ((bits & forceMask) == bits) option.ForceDrawMask.push_back(category.name);
    }
    VtNetConstants::SaveXml(VtUtil::pathForDocumentsFile(DebugLogOptionFileName), option);
}
