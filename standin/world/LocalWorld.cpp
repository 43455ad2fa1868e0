/*
 * Sets up the platform's services and a game server for local play, and connects them through
 * callbacks and shared options. The constructor publishes the content, fills in this run's
 * addresses, and then lets the stored file override them; from then on, changes to the services
 * are saved. JoinServer switches the services to a server on another port and shuts the own one to
 * logins. LogIn creates a player's data if needed and makes that player current, and Change edits
 * a stored player with the game tables loaded.
 */
#include "standin/world/LocalWorld.h"

#include "core/diagnostics/VtUtilCrash.h"
#include "core/settings/VtBuildVersion.h"
#include "data/indexes/VtNetGameData.h"
#include "data/store/DataTable.h"
#include "data/store/DBC_SQL_Table_List.h"
#include "data/store/VtGameDataMgr.h"
#include "data/store/VtSqliteDBMgr.h"
#include "data/text/VtString.h"
#include "engine/asset/Assets.h"
#include "engine/base/JsonMapper.h"
#include "engine/base/Log.h"
#include "engine/device/Crypto.h"
#include "engine/device/FileWriting.h"
#include "generated/enums/Ref_FreeBundleString.h"
#include "standin/content/Publisher.h"
#include "standin/game/NotStored.h"
#include "standin/game/people/Neighbours.h"
#include "standin/game/Rules.h"
#include "standin/world/CouponPopup.h"
#include "ui/common/MessageBoxAnswers.h"

namespace {

// The content of platform.json.
struct PlatformRecord {
    Text playerId;  // who is logged in, if anybody is
    // Holds only the options that differ from the values in `own`.
    Dict<std::string, std::string> options = Dict<std::string, std::string>::Empty();
    bool pushes = true, nightPushes = false, messages = true;  // what the player allows
    RECORD_TYPE(PlatformRecord)
};

// Loads this build's game tables, and unloads them when this object is destroyed.
class Tables {
public:
    // If the bundle or its data is missing, nothing is loaded and m_IsDBCLoadComplete stays as it
    // was.
    explicit Tables(const std::string& packs) {
        const std::shared_ptr<Bundle> bundle = Bundle::Open(packs, "Singleton_GameData");
        const Ref<DataAsset> image = bundle ? bundle->Load<DataAsset>("GameData") : nullptr;
        if (image)
            VtGameDataMgr::m_IsDBCLoadComplete = VtSqliteDBMgr::Instance().MakeDefaultDBFile(false, image->content);
        if (bundle) bundle->Close(true);
    }
    ~Tables() {
        VtGameDataMgr::m_IsDBCLoadComplete = false;
        VtNetGameData::Clear();
        for (DataTable* table : DBC_SQL_Table_List::Tables()) table->Clear();
        VtSqliteDBMgr::Clear();
    }
};

// Some neighbours are also the player's friends in the messenger, where they have other names.
List<PzPlayer> MakeMessengerFriends() {
    List<PzPlayer> friends = List<PzPlayer>::Empty();
    // The numbers are indexes into GetNeighbours(), counted from 0, so it must have at least five
    // entries.
    for (const auto& [neighbour, nickname] : {std::pair(1, "June"), {3, "Marumaru"}, {4, "Nelly"}}) {
        auto profile = std::make_shared<PzOrrinProfile>();
        profile->idpCode = PzIdpCodeString::Orrin;
        profile->uuid = GetNeighbours()[size_t(neighbour)];
        profile->nickname = nickname;
        profile->isAllowedMessage = true;
        friends.push_back({GetNeighbours()[size_t(neighbour)], profile});
    }
    return friends;
}

}  // namespace
DESCRIBE(PlatformRecord, void, FIELD(playerId), FIELD(options), FIELD(pushes), FIELD(nightPushes), FIELD(messages))

LocalWorld::LocalWorld(std::string folder, const std::string& packs)
    : game(folder + "/players"), packs(packs), folder(std::move(folder)) {
    // Must come first, because it creates `content`, whose address is needed below.
    PublishContent();
    game.images.Offer(Files::Parent(packs) + "/images");
    services.configuration = {"velmora", "stand-in", VtBuildVersion::BuildVersion};
    // Remembers what this run provides by itself. Save compares the options with it, so that
    // addresses valid only for this run don't reach the file.
    own = {{"cdnAddr1", content->Address()},
           {"gameServerAddress", game.Address()},
           {"verRecent", VtBuildVersion::BuildVersion},
           {"imageServerAddr", game.images.Address()}};
    services.appOptions = own;
    // The services and the own server share this token. CloseOwnServer replaces only the server's
    // copy, and then the two no longer match.
    services.accessToken = game.accessToken = Crypto::ToHex(Crypto::RandomBytes(16));
    services.orrinProfile.isAllowedMessage = services.isMessageAllowed;
    services.friends = MakeMessengerFriends();
    // Looks up the player at each call, so the mails follow a change of account.
    services.getMessages = [this]() -> std::vector<PzMessage>& { return game.players.Get(services.playerId).mails; };
    game.platformPush = [this](const std::string& playerId, const Value& body) {
        if (playerId == services.playerId) services.SendOnlinePush(body);
    };
    services.offerExit = [] {
        VtString::MsgBox(Ref_FreeBundleString::Game_Quit_Ask, OnOkYes(VtUtil::ApplicationQuit));
    };
    services.couponPopup = [this](PzAnswer closed) {
        CouponPopup::Open(std::bind_front(&LocalWorld::RedeemCoupon, this), std::move(closed));
    };
    // The released game comes with services.json. For local play, writes the file if it is missing.
    const std::string settings = Files::Folders().application + "/services.json";
    if (!Files::Exists(settings)) Files::Write(settings, R"({"localPassword": "words of the standin"})");
    Load();
    // Has to follow Load, which may have replaced the address.
    if (services.appOptions["gameServerAddress"] != game.Address()) CloseOwnServer();
    // Set last, so that nothing is saved through it while the stored state is still being loaded.
    services.onChanged = [this] { Save(); };
}

// Publishes the build's content beside the build. If the build belongs to another user, nothing can be written there,
// and the content goes into the player's own folder.
void LocalWorld::PublishContent() {
    const std::string version = std::string("android.") + VtBuildVersion::BuildVersion;
    std::string given = packs + "-published";
    try {
        // If Publish throws, `patchFolder` isn't assigned here. A failure of the second attempt
        // isn't caught and ends the construction.
        patchFolder = given + "/" + Publisher::Publish(packs, given, version);
    } catch (const std::runtime_error&) {
        given = folder + "/content";
        patchFolder = given + "/" + Publisher::Publish(packs, given, version);
    }
    content.emplace(given);
}

LocalWorld::~LocalWorld() {
    Save();
    try {
        for (const auto& [playerId, player] : game.players.All())
            game.players.Save(game.players.Get(playerId));  // stores which mails were read
    } catch (const NotStored&) {                            // already logged
    }
}

// Loads the file that Save writes. This file can name another game server.
void LocalWorld::Load() {
    const std::string path = folder + "/platform.json";
    std::string text;
    if (Files::Read(path, text) != FileResult::Done) return;
    try {
        // Parsing comes before the first assignment, so an unreadable file leaves the defaults in
        // place.
        const PlatformRecord record = JsonMapper::ToObject<PlatformRecord>(text).value_or(PlatformRecord());
        for (const auto& [key, value] : record.options) services.appOptions[key] = value;
        services.pushOptions = {{PzPushOption::Player, record.pushes}, {PzPushOption::Night, record.nightPushes}};
        // Comes before RememberAccount, which copies the profile into the player.
        services.orrinProfile.isAllowedMessage = services.isMessageAllowed = record.messages;
        if (!record.playerId.IsNone()) RememberAccount(record.playerId);
    } catch (const JsonException& error) {
        LogError("The platform's file can't be read and is put aside: " + path + ": " + error.what());
        // Moves the file out of the way, because the next Save would overwrite it.
        Files::Rename(path, path + ".broken");
    }
}

void LocalWorld::Save() const {
    PlatformRecord record;
    // If nobody is logged in, the id stays none, and Load then restores no account.
    if (services.player) record.playerId = services.player->playerId;
    for (const auto& [key, value] : services.appOptions)
        if (!own.contains(key) || own.at(key) != value) record.options[key] = value;
    record.pushes = services.pushOptions.at(PzPushOption::Player);
    record.nightPushes = services.pushOptions.at(PzPushOption::Night);
    record.messages = services.isMessageAllowed;
    Files::WriteLater(folder + "/platform.json", JsonMapper::ToJson(record));
}

// Gives the server a new access token that nobody knows, so the server refuses all logins.
void LocalWorld::CloseOwnServer() { game.accessToken = Crypto::ToHex(Crypto::RandomBytes(16)); }

void LocalWorld::JoinServer(uint16_t port) {
    services.deviceId = folder;  // tells the server which of the player's devices this is
    CloseOwnServer();
    const std::string host = "://127.0.0.1:" + std::to_string(port);
    // Changes `own` together with the options. Save therefore sees no difference and doesn't store
    // the joined server's address, so the next start uses its own server again unless told
    // otherwise.
    own["gameServerAddress"] = services.appOptions["gameServerAddress"] = "ws" + host + "/game";
    own["imageServerAddr"] = services.appOptions["imageServerAddr"] = "http" + host + "/images/";
    link.emplace(services, port);
    if (services.player) link->Follow(services.player->playerId);
}

void LocalWorld::RedeemCoupon(const std::string& code, PzAnswer answer) {
    if (link)
        link->RedeemCoupon(code, std::move(answer));
    else
        game.TakeCoupon(services.playerId, code, std::move(answer));
}

// An empty id logs the player out: `services.player` stays null and the link is told, but
// `services.playerId` keeps the last id.
void LocalWorld::RememberAccount(const std::string& playerId) {
    services.player = nullptr;
    if (link) link->Follow(playerId);
    if (playerId.empty()) return;
    services.playerId = playerId;
    auto player = std::make_shared<PzPlayer>();
    player->playerId = playerId;
    player->idpProfile = std::make_shared<PzOrrinProfile>(services.orrinProfile);
    services.player = player;
}

void LocalWorld::LogIn(Account account) {
    const auto [playerId, nickname] = HolderOf(account);
    // Relies on the order of Account: values below Settled log in without an account being made
    // here.
    if (account >= Account::Settled) MakeHome(playerId, account, nickname);
    RememberAccount(playerId);
    Save();
}

void LocalWorld::MakeHome(const std::string& playerId, Account account, const std::string& nickname) {
    // Missing `info` means that the player has no account yet. An existing one is left as it is,
    // so logging in again doesn't reset it.
    if (!game.players.Get(playerId).info)
        Change(playerId, [&](RequestContext& context) { MakeAccount(context, account, nickname); });
}

void LocalWorld::Change(const std::string& playerId, const std::function<void(RequestContext&)>& change) {
    // Loads the tables only if the game hasn't, since their destructor would otherwise unload the
    // game's own. Declared before `context`, they are unloaded after it is gone, even if `change`
    // throws; in that case the save is skipped.
    std::optional<Tables> borrowed;
    if (!VtGameDataMgr::m_IsDBCLoadComplete) borrowed.emplace(packs);
    RequestContext context{game, game.players, game.players.Get(playerId), game.Now()};
    change(context);
    game.players.Save(context.player);
}
