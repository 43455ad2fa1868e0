// The player's files on the device: options, search words, invitations, the shop's state, the developer mode's players.
// A file is read when it is first needed, and written when a feature calls its Save function.
//
// When the game ends or goes to the background, SaveAll writes most files, too. On the live service, the server stores
// most of the data. There, SaveAll writes only the options, and the guide book's search words when the game ends.
#pragma once

#include "core/files/LocalRecords.h"
#include "core/settings/CDGameOption.h"
#include "core/state/Singleton.h"
#include "engine/base/Members.h"

enum class eVtDebug : uint64_t;
struct FileWriting;
struct VtDBTimeline;
struct VtDBUser;
template <class T>
struct VtLocalFileDB;

class VtGlobalLocalDBMgr final : public VtSingleton<VtGlobalLocalDBMgr> {
    CLASS_TYPE(VtGlobalLocalDBMgr)

public:
    VtGlobalLocalDBMgr();

    // The options. They are loaded when this manager is made.
    CDGameOption& GameOption();
    void LoadOption();
    std::shared_ptr<FileWriting> SaveOption();
    static inline bool IsOptionXmlExist = false;  // whether a player's options have been saved

    // These records are read on first use. They start empty if no file can be read. Saving writes them in the
    // background.
    InviteInfo& InviteInfos() { return invites.Get(); }
    KeywordLocalInfo& MarketKeywordLocal() { return marketKeywords.Get(); }
    KeywordLocalInfo& RequestKeywordLocal() { return requestKeywords.Get(); }
    BookKeywordLocalInfo& BookKeywordLocal() { return bookKeywords.Get(); }
    ShopTagCheckInfo& ShopTagCheck() { return shopTags.Get(); }
    ShopNpcLocalInfo& ShopNpcLocal() { return shopNpc.Get(); }
    bool IsInviteInfosLoaded() const { return invites.IsLoaded(); }
    bool IsMarketKeywordLocalInfoLoaded() const { return marketKeywords.IsLoaded(); }
    bool IsRequestKeywordLocalInfoLoaded() const { return requestKeywords.IsLoaded(); }
    bool IsBookKeywordLocalLoaded() const { return bookKeywords.IsLoaded(); }
    void SaveInviteInfo() { invites.Save(); }
    void SaveMarketKeywordLocalInfo() { marketKeywords.Save(); }
    void SaveRequestKeywordLocalInfo() { requestKeywords.Save(); }
    void SaveBookKeywordLocalInfo() { bookKeywords.Save(); }
    void SaveShopTagCheckInfo() { shopTags.Save(); }
    void SaveShopNpcLocalInfo() { shopNpc.Save(); }
    // Deletes the guide book's search words. Called when the player logs out or deletes the account.
    void RemoveKeywordLocalInfo();

    // Loads the players of the developer mode's local server. If their file is damaged, LoadConfig uses the spare copy,
    // or else the players that are still readable. If no player is readable and the JSON is invalid, LoadConfig throws
    // a JsonException.
    void LoadConfig();
    void SaveConfig();
    // Saves the players' records a few seconds later. Called after each change, so that little is lost if the game is
    // killed.
    void SaveConfigSoon();
    VtLocalFileDB<VtDBUser>* UserDB();  // null when no LocalUsers object exists
    static inline const Type* UserDBType = nullptr;
    static inline std::string_view UserDBFile;  // the name of the players' file; empty in release builds
    static inline bool IsLocalDbAvailable = false;
    bool IsLoadedConfig = false;
    // Loads the developer mode's timeline. This is a template because the record is declared in a higher layer.
    template <class Timeline = VtDBTimeline>
    Timeline LoadTimeline() {
        Timeline timeline;
        return Load(timelineFile, true, TypeOf<Timeline>(), &timeline) ? timeline : Timeline();
    }
    template <class Timeline>
    void SaveTimeline(const Timeline& timeline) {
        Store(timelineFile, true, TypeOf<Timeline>(), &timeline);
    }

    // Saves the banned words in an encrypted file.
    bool SaveNGWords(const std::string& text);
    // Gives the saved words to VtNGWordMgr. False if there are none, or the file can't be read.
    bool LoadNGWords();

    // Diagnostic lines of this run, in a file that testers can send.
    VtWriteXmlLog& LocalXmlLog() { return xmlLog; }
    void WriteXmlLog(const std::string& line);
    void SaveXmlLog();

    // Load and save the log categories that were last chosen in the developers' log window.
    static void LoadDebugLogOption();
    static void SaveDebugLogOption(eVtDebug baseMask, eVtDebug forceMask);
    static inline std::string DebugLogOptionFileName = "DebugLogOption.xml";

private:
    // A record and its file.
    template <class T>
    class Stored {
    public:
        explicit Stored(std::string_view fileName, bool asJson = true) : fileName(fileName), asJson(asJson) {}
        T& Get() {
            if (record) return *record;
            record = Fresh();
            if (!Load(fileName, asJson, TypeOf<T>(), &*record)) record = Fresh();
            return *record;
        }
        bool IsLoaded() const { return record.has_value(); }
        void Save() { Store(fileName, asJson, TypeOf<T>(), &Get()); }
        void SaveIfLoaded() {
            if (record) Save();
        }
        void Forget() { record.reset(); }

    private:
        static T Fresh() {
            if constexpr (requires { T::Empty(); })
                return T::Empty();
            else
                return T();
        }
        std::string_view fileName;
        bool asJson;
        std::optional<T> record;
    };
    static constexpr std::string_view timelineFile = "LocalTimeline.xml";
    static bool Load(std::string_view fileName, bool asJson, const Type& type, void* record);
    static void Store(std::string_view fileName, bool asJson, const Type& type, const void* record);
    Routine _SaveConfigLater();

    void OnCreated() override;
    void OnPause(bool paused) override;
    void OnQuit() override;
    void OnDestroyed() override;
    void SaveAll(bool isEnd);

    std::shared_ptr<CDGameOption> options;
    Stored<InviteInfo> invites;
    Stored<KeywordLocalInfo> marketKeywords, requestKeywords;
    Stored<BookKeywordLocalInfo> bookKeywords;
    Stored<ShopTagCheckInfo> shopTags;
    Stored<ShopNpcLocalInfo> shopNpc;
    std::unique_ptr<Temporary> users;
    RoutineHandle savingUsers;
    VtWriteXmlLog xmlLog;
    bool isLive = false;  // true from OnCreated until OnQuit or OnDestroyed saves the files
};
