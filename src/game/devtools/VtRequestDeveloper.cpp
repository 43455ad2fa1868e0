/*
 * Answers requests on the device and keeps the player's record in the local database. Functions
 * that change a player load a record or build a new one, change this copy, and save or register
 * it; without that last step the change would be lost. Login and creation then report through
 * their OnRes functions, with a result code and a shared copy. The bonus, promotion and voyage
 * routines instead send ordinary requests and apply the replies to the game's objects.
 */
#include "game/devtools/VtRequestDeveloper.h"

#include "core/files/VtLocalFileDB.h"
#include "data/rules/KnownItems.h"
#include "engine/base/Format.h"
#include "engine/base/JsonMapper.h"
#include "engine/base/Log.h"
#include "game/devtools/localdb/LocalAchievements.h"
#include "game/devtools/localdb/LocalAvatars.h"
#include "game/devtools/localdb/LocalHome.h"
#include "game/devtools/localdb/LocalPlayer.h"
#include "game/devtools/localdb/LocalQuests.h"
#include "game/devtools/localdb/LocalTutorial.h"
#include "game/devtools/localserver/LocalAnswer.h"
#include "game/devtools/localserver/LocalRules.h"
#include "game/devtools/localserver/LocalUsers.h"
#include "game/mail/CDPostBox.h"
#include "game/pet/expedition/CDVoyage.h"
#include "game/quest/bonus/CDLoginBonus.h"
#include "game/quest/bonus/CDLoginBonusMonthly.h"
#include "game/server/OnSuccess.h"
#include "game/shop/promotion/VtCashPromotionMgr.h"
#include "game/startup/VtRequestAccount.h"
#include "game/startup/VtRequestLogin.h"
#include "game/tutorial/VtTutorialManager.h"
#include "generated/enums/Ref_StepType.h"
#include "generated/net/dbplayer.h"
#include "generated/net/dbprogress.h"
#include "generated/net/items.h"
#include "generated/net/localitems.h"
#include "generated/net/localprogress.h"
#include "generated/net/mailbox.h"
#include "generated/net/player.h"
#include "generated/net/session.h"
#include "net/VtCommandFunction.h"

// Passes the reply to `func` as JSON, so that the game can't change objects of the local database.
Routine VtRequest::_AnswerLocally(std::shared_ptr<Req_Base> packet, std::shared_ptr<VtCommandFunction> func,
                                  double waitForSeconds) {
    if (waitForSeconds > 0) co_await RealSeconds(waitForSeconds);
    // Even with no wait, the routine gives up one frame before it answers, so the callback doesn't
    // run in the same step as the start of the routine.
    co_await NextFrame();
    VtNetwork& network = *VtNetwork::Get();
    // The rules must be installed before Dispatch, which looks for one by the name of the
    // request's type.
    LocalRules::Install(network);
    // The current player's id is written into the packet before it becomes JSON, so the rule
    // receives the id along with the request.
    packet->userId = VtNetwork::m_userID;
    const Type& type = packet->GetType();
    const VtCmdResult result = network.Dispatch(type.name, JsonMapper::ToJson(type, packet.get()));
    if (result.m_cmdResult != Ref_CmdResult::SUCCESS)
        LogWarning(Format(result.m_cmdResult == Ref_CmdResult::UNDEFINED_REQUEST
                              ? "The local server has no rule for {0}."
                              : "The local server refuses {0} with {1}.",
                          type.name, int32_t(result.m_cmdResult)));
    // The callback runs after a failure too. The warning is only for the log, and the caller
    // learns of the refusal from the result code.
    func->Execute(result.m_cmdResult, result.m_datajsonString);
}

// Moves the record into shared ownership. An empty optional becomes a null pointer, which the
// callers use to mean that no player was found.
static std::shared_ptr<VtDBUser> Share(std::optional<VtDBUser> user) {
    return user ? std::make_shared<VtDBUser>(std::move(*user)) : nullptr;
}

// Opens quests and achievements that have become available since the last login, for example because their period has
// begun.
static void BeginDay(VtDBUser& user) {
    LocalDB::FindEnableQuest(user);
    LocalDB::FindEnableAchievement(user);
    VtNetFunction::SaveUserInfo(user, true);
}

// Loads the player's stored record, and adds what it lacks: default places such as the home, and quests that are now
// open. Null for a new player.
static std::shared_ptr<VtDBUser> OpenStoredUser() {
    std::optional<VtDBUser> stored = VtNetFunction::GetUserInfo(VtNetwork::m_userID, true);
    if (!stored) return nullptr;
    if (stored->Profile->StarTreeID == 0)
        stored->Profile->StarTreeID = VtNetConstants::StarTree_Red;  // older records lack it
    LocalDB::AllDefaultFieldOpen(*stored);
    // BeginDay comes last because it saves the record, and so also stores the star tree and the
    // default places that were added above.
    BeginDay(*stored);
    return Share(std::move(stored));
}

Routine VtRequest::_Login_Client() {
    // The time is copied before OpenStoredUser changes and saves the record, so the reply carries
    // the value from before this login. It keeps its default if the player has no stored profile.
    Date lastPlayTime;
    if (const VtDBUser* stored = LocalUsers()->GetDataAll().Find(VtNetwork::m_userID); stored && stored->Profile)
        lastPlayTime = stored->Profile->LastPlayTime;
    const std::shared_ptr<VtDBUser> user = OpenStoredUser();
    const Text nickname = user ? user->Profile->NickName : Text();
    // A missing record is reported as DB_USER_FIND_FAILED, with a null user and an empty nickname.
    OnRes_Login_Client(user ? Ref_CmdResult::SUCCESS : Ref_CmdResult::DB_USER_FIND_FAILED, user, nickname,
                       lastPlayTime);
    co_return;
}

// Marks the main tutorial as complete. The developer mode can't run this tutorial, but villagers come only after it.
static void SkipMainTutorial(VtDBUser& user) {
    user.Tutorial->isTutorialComplete_MainRoom = true;
    LocalDB::AddTutorialBaseComplete(*user.Tutorial, VtTutorialManager::MainTutorialBaseID);
}

// Builds the whole record in memory first: identity, looks, avatars, tutorial and quests. The
// looks are filled in before InitAvatars, which works on the same record.
Routine VtRequest::_CreateUser_Client(std::shared_ptr<CreateUserReq> looks) {
    VtDBUser user = LocalDB::MakeUser(VtNetwork::m_userID, looks->starTree, looks->characterId);
    user.Profile->NickName = looks->nickname;
    user.Profile->Gender = looks->gender;
    VtDBChar& look = *user.Char;
    look.EyeColorDataID = looks->eyeColorId;
    look.HairSkinDataID = looks->hairSkinId;
    look.HairColorDataID = looks->hairColorId;
    look.ClothSkinDataID = looks->clothSkinId;
    look.BodyColorDataID = looks->bodyColorId;
    look.FaceSkinDataID = looks->faceSkinId;
    LocalDB::InitAvatars(user);
    SkipMainTutorial(user);
    LocalDB::FindEnableQuest(user);
    // Registration must follow all the changes above, since nothing is saved afterwards. It must
    // also come before the next line, which moves the record away. The reply contains the record
    // even if registration fails, so only the result code tells the two cases apart.
    const bool isNew = VtNetFunction::RegisterUserInfo(VtNetwork::m_userID, user);
    OnRes_CreateUser_Client(isNew ? Ref_CmdResult::SUCCESS : Ref_CmdResult::DUP_USER_NICKNAME, Share(std::move(user)));
    co_return;
}

// A stored player is returned as OpenStoredUser leaves it. Otherwise a player with the red star
// tree and default looks is made and registered, and only then does BeginDay open the quests and
// achievements and save the record again.
std::shared_ptr<VtDBUser> VtRequest::OpenLocalUser() {
    if (std::shared_ptr<VtDBUser> stored = OpenStoredUser()) return stored;
    VtDBUser user = LocalDB::MakeUser(VtNetwork::m_userID, VtNetConstants::StarTree_Red);
    SkipMainTutorial(user);
    VtNetFunction::RegisterUserInfo(VtNetwork::m_userID, user);
    BeginDay(user);
    return Share(std::move(user));
}

void VtRequest::DrawLuckyBox_Client(int32_t luckyBoxId, int32_t draws, int64_t mileage) {
    std::optional<VtDBUser> user = VtNetFunction::GetUserInfo(VtNetwork::m_userID, true);
    // Without a stored player, neither the mileage nor the progress is recorded.
    if (!user) return;
    user->Profile->MPoint += mileage;
    // Both deeds add their progress to this one reply. After the save, it goes through the common
    // response steps, so that the running game learns of the same progress as the database.
    Res_Base res;
    for (const Ref_StepType deed : {Ref_StepType::USE_LUKCYBOX, Ref_StepType::USE_LUKCYBOX_COUNT})
        LocalDB::NoteDeed(*user, res, deed, luckyBoxId, draws);
    VtNetFunction::SaveUserInfo(*user, true);
    VtNetwork::ExecuteBasePreCommonResponse(&res, nullptr, false);
    VtNetwork::ExecuteBasePostCommonResponse(&res, nullptr, false);
}

GetUserCollectionBookItemRes VtRequest::GetCollections_Client() {
    GetUserCollectionBookItemRes res;
    if (const std::optional<VtDBUser> user = VtNetFunction::GetUserInfo(VtNetwork::m_userID, true))
        for (const int32_t itemId : user->Inventory->CollectedItemIDList)
            res.userCollectionBookItems[itemId].itemId = itemId;
    return res;
}

static void Res_LoginBonux_Client(CDUser& me, const RES_LOGINBONUS& res) {
    me.LoginBonus->SetByClient(res);
    // The old mails are removed first, so that those missing from the reply don't stay in the box.
    me.PostBox->PostDict.clear();
    me.PostBox->SetByDB(res.PostDict);
}

Routine VtRequest::_LoginBonus_Client() {
    co_await VtNetwork::Request(REQ_LOGINBONUS(), OnSuccess(Res_LoginBonux_Client));
}

static void Res_LoginBonus_Client(CDUser& me, const RES_LOGINBONUSMONTHLY& res) {
    me.LoginBonusMonthly->SetByClient(res);
    // Unlike the daily bonus, this one leaves the stored mails alone and only refreshes the post
    // box.
    me.PostBox->RefreshPostBoxObject();
}

Routine VtRequest::_LoginBonusMonthly_Client() {
    co_await VtNetwork::Request(REQ_LOGINBONUSMONTHLY(), OnSuccess(Res_LoginBonus_Client));
}

static void Res_CashPromotionLogin_Client(CDUser&, const RES_CASHPROMOTION_LOGIN& res) {
    // The reply is dropped if there is no promotion manager.
    if (VtCashPromotionMgr* promotions = VtCashPromotionMgr::Get()) promotions->SetLogin_Client(res);
}

Routine VtRequest::_CashPromotionLogin_Client() {
    co_await VtNetwork::Request(REQ_CASHPROMOTION_LOGIN(), OnSuccess(Res_CashPromotionLogin_Client));
}

static void Res_CashPromotionLvUp_Client(CDUser&, const RES_CASHPROMOTION_LVUP& res) {
    if (VtCashPromotionMgr* promotions = VtCashPromotionMgr::Get()) promotions->SetLvUp_Client(res);
}

Routine VtRequest::_CashPromotionLvUp_Client() {
    co_await VtNetwork::Request(REQ_CASHPROMOTION_LVUP(), OnSuccess(Res_CashPromotionLvUp_Client));
}

static void Res_VoyageSeason_Client(CDUser&, const RES_GET_GM_VOY_SEASON_RECORD& res) {
    // The season record must be set before Refresh, so that the refresh works with the new season.
    CDVoyage::Get()->SetGMVoySeasonRecord(res.gmVoySeasonRecord);
    CDVoyage::Get()->Refresh();
}

Routine VtRequest::_VoyageSeason_Client() {
    co_await VtNetwork::Request(REQ_GET_GM_VOY_SEASON_RECORD(), OnSuccess(Res_VoyageSeason_Client));
}
