// Starts play when the home's scene is loaded: applies the player's data, sets up the home and shows the daily bonuses.
#include "core/diagnostics/VtUtilCrash.h"
#include "core/files/VtGlobalLocalDBMgr.h"
#include "core/settings/CDGameOption.h"
#include "core/settings/VtServerConstants.h"
#include "core/tasks/AsTask.h"
#include "core/tasks/VtTask.h"
#include "core/text/VtNGWordMgr.h"
#include "data/store/VtGameDataMgr.h"
#include "data/text/VtString.h"
#include "engine/gfx/Texture.h"
#include "engine/scene/Clock.h"
#include "game/channel/VtChannelMgr.h"
#include "game/characters/VtNPCManager.h"
#include "game/characters/VtObjectHandler.h"
#include "game/devtools/VtRequestDeveloper.h"
#include "game/dress/CDAvatarPreset.h"
#include "game/dress/CDPerfume.h"
#include "game/field/camera/CameraCtrl.h"
#include "game/field/camera/VtInputManager.h"
#include "game/field/model/CDField.h"
#include "game/field/objects/ObjectManager.h"
#include "game/field/setting/VtTask_SettingField.h"
#include "game/hud/VtUIWindowMainMenu.h"
#include "game/mail/VtLocalNotificationMgr.h"
#include "game/mail/VtNetNimboMsg_Post.h"
#include "game/pet/field/VtPetManager.h"
#include "game/platform/social/VtOrrinFriendInfo.h"
#include "game/platform/VtPlatformMgr.h"
#include "game/player/CDHome.h"
#include "game/player/CDProfile.h"
#include "game/player/CDUser.h"
#include "game/quest/achievements/CDAchievement.h"
#include "game/quest/achievements/VtRequestAchievement.h"
#include "game/quest/book/CDQuest.h"
#include "game/quest/missions/CDDailyMissionMain.h"
#include "game/server/IsLive.h"
#include "game/server/VtGameServerMessage.h"
#include "game/server/VtRequestEtcData.h"
#include "game/shop/CDShop.h"
#include "game/shop/market/CDMarket.h"
#include "game/shop/npc/CDShopNpc.h"
#include "game/shop/npc/VtRequestShopNpc.h"
#include "game/social/guestbook/CDGuestBook.h"
#include "game/social/guestbook/VtFriendAvatarManager.h"
#include "game/startup/content/VtUtilBundle.h"
#include "game/startup/VtGlobalGameStatusMgr.h"
#include "game/startup/VtGlobalUserMgr.h"
#include "game/startup/VtRequestLogin.h"
#include "game/startup/VtTask_HomeStart.h"
#include "game/startup/VtTask_PreLoadingGameData.h"
#include "game/tutorial/CDTutorial.h"
#include "game/tutorial/VtTutorialManager.h"
#include "generated/enums/eVtSettingFieldOption.h"
#include "generated/enums/eVtUIMode.h"
#include "generated/enums/eVtWindowGroup.h"
#include "generated/enums/FieldType.h"
#include "generated/enums/Ref_GameString.h"
#include "generated/enums/Type_AtlasType.h"
#include "generated/net/farming.h"
#include "generated/net/player.h"
#include "generated/net/session.h"
#include "net/VtGameServer.h"
#include "net/VtNetwork.h"
#include "net/VtNetworkEtcData.h"
#include "ui/common/MessageBoxAnswers.h"
#include "ui/render/UIAtlas.h"
#include "ui/render/VtUIAtlasManager.h"
#include "ui/render/VtUIAtlasMaterialMgr.h"
#include "ui/window/VtTask_Windows.h"
#include "ui/window/VtUIMode.h"

namespace {

// Stores the data of the live server's login reply in the player, the shop and the market.
void TakeLivePlayer(const Login2Res& reply) {
    // These codes are replaced before the player's data is read in, so that the data is taken up
    // with the constants of this login.
    VtServerConstants::Get().Replace(reply.gmAdminCode);
    CDShopNpc::Get()->LoginResDailyReset = reply.dailyReset;
    // The player's base data goes in before the quests and achievements below, which are added to
    // the same player.
    if (CDUser* me = CDUser::Mine()) me->SetByDB(reply.userInfo, reply.userFieldData, {});
    // Both userInfo and the gameData inside it can be missing. The market keeps its present values
    // for whatever is not sent.
    if (reply.userInfo) {
        CDMarket::Get()->SetTodayMarketPurchaseCount(reply.userInfo->marketUseLimitCount, true);
        if (reply.userInfo->gameData) CDMarket::Get()->SetMyMarketSlotInfo(reply.userInfo->gameData->userMarketId);
    }
    // An empty list means that nothing was sent, so the present quests are kept and not replaced
    // by nothing. The achievements below follow the same rule.
    if (!reply.periodicQuests.empty()) CDUser::Mine()->Quest->SetByDB(reply.periodicQuests);
    if (!reply.periodicAchievements.empty())
        CDUser::Mine()->Achievement->SetLimitTimes_Nimbo(reply.periodicAchievements);
}

// A developer's record holds the player's data in one piece, so the separate steps of
// TakeLivePlayer are not needed.
void TakeDeveloperPlayer(const VtDBUser& record) {
    if (CDUser* me = CDUser::Mine()) me->SetByDB(record);
}

// Sets the home's current field to the main field, since play starts there. Also shows the field's name in the HUD.
void ChooseMainField() {
    CDUser* me = CDUser::Mine();
    if (!me) return;
    me->Home->SettingCurrentField(Type_FieldType::Field, false);
    // Without a current field there is no name to show, and the HUD's text is left as it was.
    if (const CDHome::Field& field = me->Home->CurrentField())
        me->SetCurrentPosName(VtString::Get(Ref_GameString::Room_Name, me->Profile->NickName(), field->FieldName));
}

}  // namespace

// Queues what must be ready before play: the game data, the preloaded resources, a group of
// windows and finally _PlayingStart, which relies on the tasks ahead of it. The icons are started
// outside the queue, so they do not delay it.
void VtGlobalGameStatusMgr::EnterPlayingStart() {
    if (VtInputManager::instance) VtInputManager::instance->ClearLastTouchCount();
    Start(_LoadIcons());
    VtTask::AddTaskAtNext(std::make_shared<VtTask_PreLoadingGameData>(10000));
    if (VtPlatformMgr::Option().UsePreLoading) VtTask::AddTaskAtNext(AsTask(_WaitPreLoadingAsync(), 10));
    // Windows are built ahead of time only where their prefabs are to be kept. If the option is
    // on, this step is left out.
    if (!VtPlatformMgr::Option().UseDestroyUIPrefab)
        VtTask::AddTaskAtNext(std::make_shared<VtTask_MakeWindowGroup>(1000, std::vector{eVtWindowGroup::Farming}));
    VtTask::AddTaskAtNext(AsTask(_PlayingStart(), 1000, 10000));
}

// Lets worker threads decode the items' icons during the loading, so that the bag and the wardrobe open without a wait.
// Does nothing on devices where unused icons are soon unloaded.
Routine VtGlobalGameStatusMgr::_LoadIcons() {
    const VtUIAtlasManager* atlases = VtUIAtlasManager::Get();
    const Ref<UIAtlas> icons = atlases ? atlases->GetAtlas(Type_AtlasType::ICONATLAS) : nullptr;
    // The wait comes from AddGameServerConnectTask. A base of 5 seconds is stored as 7 and ends
    // the routine here, while a base of 0 stays 0 and lets the icons load.
    if (!icons || VtUIAtlasMaterialMgr::UnLoadWaitSeconds > 0) co_return;
    // The loop runs over a copy of the list, because the routine is suspended inside it and the
    // atlas's own list may change in the meantime.
    for (const Ref<UIAtlas>& atlas : std::vector(icons->GetChildAtlasList())) {
        if (!atlas || atlas->UIAtlasMaterialInfo().LoadedMaterial) continue;
        // This object lives until the end of the loop's pass, so the bundle stays marked as in use
        // during the wait and while the material is made.
        const VtUtil::AssetBundleUse bundleUse(atlas->UIAtlasMaterialInfo().MaterialAssetBundleName);
        const std::shared_ptr<AssetRequest> picture =
            VtUtil::RawLoadAsync(atlas->UIAtlasMaterialInfo().MaterialResourcesPath,
                                 atlas->UIAtlasMaterialInfo().MaterialAssetBundleName, Texture::type);
        // The result itself is not used. The wait brings the texture into memory, so that
        // LoadMaterial below does not have to stop for it. Without a request, LoadMaterial is
        // called directly.
        if (picture) co_await picture;
        // The atlas may have been destroyed during the wait, so it is tested again.
        if (atlas) VtUIAtlasMaterialMgr::LoadMaterial(atlas->UIAtlasMaterialInfo());
    }
}

// Hands the login's result to the player's data and returns false if it does not fit the server in
// use. A live reply needs the live server, and a developer's record needs developer mode. Without
// either, only a direct start with no network chosen yet is accepted.
bool VtGlobalGameStatusMgr::SettingPlayerInfo() {
    // Both results are taken out and cleared, so that a later start cannot apply the data of an
    // old login again.
    const auto reply = std::exchange(VtRequest::LoginRes_Nimbo, nullptr);
    std::shared_ptr<VtDBUser> developer = std::exchange(VtRequest::LoginDBUser, nullptr);
    if (reply || developer) {
        IsStartFromLogin = true;
        if (IsLive() && reply)
            TakeLivePlayer(*reply);
        else if (IsDeveloperMode() && developer)
            TakeDeveloperPlayer(*developer);
        else
            return false;
    } else {
        // A developer has started the home's scene directly.
        if (VtNetwork::Kind != eVtNetworkKind::None) return false;
        // With this flag off, _WaitMainTutorial does not wait for the tutorial. The network kind
        // is set before the local user is opened.
        IsStartFromLogin = false;
        VtNetwork::Kind = eVtNetworkKind::Client;
        developer = VtRequest::OpenLocalUser();
        if (developer) TakeDeveloperPlayer(*developer);
    }
    // The context is set after the player's data is in place, on both the login path and the
    // direct start.
    if (VtGlobalUserMgr* users = VtGlobalUserMgr::Get()) users->SettingContext();
    return true;
}

// The value -1 is turned into Deny, and other values are cast as they are. For example, 1 becomes
// ALLOW_GIFT(1) without a check of its range.
void VtGlobalGameStatusMgr::SetAllowGift(int32_t type) {
    VtGlobalLocalDBMgr::Get()->GameOption().SetAllow_Gift(type == -1 ? ALLOW_GIFT::Deny : ALLOW_GIFT(type));
}

// Runs after SettingPlayerInfo, because it copies the player's gift setting into the options. If
// the files or the platform are missing, it leaves at once and nothing is saved.
void VtGlobalGameStatusMgr::SaveLoginOptions() {
    VtGlobalLocalDBMgr* files = VtGlobalLocalDBMgr::Get();
    const VtPlatformMgr* platform = VtPlatformMgr::Get();
    if (!files || !platform) return;
    CDGameOption& option = files->GameOption();
    option.LastUserID = VtNetwork::m_userID;
    option.IsLastServerNetwork = !IsDeveloperMode();
    option.SetPush_Alarm_ON(platform->IsPushOptionPlayer());
    option.SetPush_Night_ON(platform->IsPushOptionNight());
    if (IsLive()) option.SetAllowedMessage(platform->IsAllowedMessage());
    if (const CDUser* me = CDUser::Mine()) SetAllowGift(me->Profile->PresentAllowType());
    // Saving comes after the last change, so that the file holds the user, the push settings and
    // the gift setting together.
    files->SaveOption();
    // The lock is the opposite of the frame rate option: with High_Spec_ON false, the LowSpec lock
    // is set, and with true it is released.
    if (ObjectManager::instance)
        ObjectManager::instance->SetWanderingLock(eVtWanderingLock::LowSpec, !option.High_Spec_ON());
    VtLocalNotificationMgr::Get().SetPushAlarm();
}

// The try block encloses the whole routine, so an exception from any step, even after a wait, ends
// in FailStartUp. The player's data must be in place first, since each later step reads it.
Routine VtGlobalGameStatusMgr::_PlayingStart() try {
    if (!SettingPlayerInfo()) {
        VtString::MsgBoxOk("PlayerInfo Failed !!", OnOkYes([] { VtGameStatus::Set(eVtGameStatus::ReLogin); }));
        co_return;
    }
    if (IsLive()) {
        // The pushes are applied after the wait, so that as many as possible have arrived by then.
        co_await _WaitExtraData();
        VtGameServerMessage::ApplyLoginPushes();
        VtNetNimboMsg_Post::LoadUnreadMessage();
    }
    // Started without being awaited, so it runs beside the steps below. It sets loadingAfterLogin
    // before its first wait, and _WaitMainTutorial awaits that later.
    Start(_SettingMyCharacter());
    SaveLoginOptions();
    // The field must be chosen before AddFieldTasks, which passes the current field to its tasks.
    ChooseMainField();
    VtUIMode::Init(eVtUIMode::Room);
    VtUIMode::Begin(eVtUIMode::Room);
    // This must come before the group starts. It sets IsPlayingStartEndTask back to false, and the
    // group would otherwise read the true left over from an earlier start.
    AddFieldTasks();
    PlayPlayingStartGroup();
    CDAvatarPreset::Get()->ClearAvartDic();
} catch (const std::exception& error) {
    FailStartUp("VtGlobalGameStatusMgr._PlayingStart", "PlayingStart", error);
}

// Waits for the player data that the server pushes after the login. Data that comes too late is applied during play.
Routine VtGlobalGameStatusMgr::_WaitExtraData() {
    std::vector<std::string> missing = VtGameServerMessage::MissingLoginPushes();
    // There are two rounds, and the data is requested again before the second. With a limit of 10
    // seconds, the wait lasts up to about 20. If nothing is missing, both loops are skipped and no
    // request is made.
    for (const bool isAskedAgain : {false, true}) {
        if (isAskedAgain && !missing.empty()) VtRequest::Do_LoginExtra();
        for (float waited = 0; !missing.empty() && waited <= VtRequest::WaitExtraData_MaxDuration;) {
            co_await NextFrame();
            // Time spent waiting for the connection does not count towards the limit, so a broken
            // line does not use up the server's time to answer.
            if (!VtGameServer::IsWaitingForLine()) waited += Clock::UnscaledFrameTime();
            missing = VtGameServerMessage::MissingLoginPushes();
        }
    }
    if (missing.empty()) co_return;
    std::string reason = "Login Extra Data Recv Failed !!";
    // The report lists the name of each missing push on its own line.
    for (const std::string& name : missing) reason += "\n" + name;
    VtUtil::Crash_Exception("Login Extra Data Recv Failed !!", reason, 2);
}

// Queues the tasks that set up the field and then begin play.
void VtGlobalGameStatusMgr::AddFieldTasks() {
    using enum eVtSettingFieldOption;
    const CDUser* me = CDUser::Mine();
    if (!me) return;
    // The shared pointer is taken once, so both tasks below get the same field even if the home's
    // current field changes later.
    const std::shared_ptr<CDField> field = me->Home->CurrentField();
    VtTask::AddTaskAtNext(std::make_shared<VtTask_SettingFieldEnviroment>(field, false, None));
    VtTask::AddTaskAtNext(
        std::make_shared<VtTask_SettingField>(field, CharIsShow | CharIsFirstSet | DynamicIsFirstSet | CallGC));
    VtTask::AddTaskAtNext(AsTask(_MainTutorialStart(), 1000));
    // One of the two requests is sent: the achievement map if the achievements are not loaded yet,
    // otherwise the items of the collection book.
    VtTask::Request(me->Achievement->IsLoaded() ? VtRequest::GetUserCollectionBookItems(true)
                                                : VtRequest::GetAchievementMap(true));
    CDDailyMissionMain::Get()->CheckMissionOpenLevel();
    if (VtPetManager* pets = VtPetManager::Get()) VtTask::AddTaskAtNext(AsTask(pets->initVelmora()));
    VtTask::AddTaskAtNext(std::make_shared<VtTask_NPCManagerInit>());
    VtTask::AddTaskAtNext(AsTask(SpawnFriendVisitManager()));
    // The flag is cleared before the task that sets it goes to the end of the queue. It therefore
    // becomes true only when the field's tasks have had their turn, and _WaitMainTutorial holds
    // the bonuses back until then.
    IsPlayingStartEndTask = false;
    VtTask::AddTaskAtLast(AsTask(_PlayingStartEndTask(), 0));
}

// Starts a task group that runs in parallel with the task queue. The group waits for the field and the tutorial, shows
// bonuses and promotions, and then sets the status Playing.
void VtGlobalGameStatusMgr::PlayPlayingStartGroup() {
    // The group is made once and used again at later starts.
    if (!PlayingStartTaskGroup) PlayingStartTaskGroup = VtTaskGroup::MakeTaskGroup("PlayingStartGroup", nullptr, false);
    VtTaskGroup* group = PlayingStartTaskGroup.Get();
    // If Begin refuses, no tasks are added and the notice bar is not started either.
    if (!group || !group->Begin("PlayingStart", nullptr)) return;
    // This task stands ahead of the wait for the tutorial, so it does not depend on the tutorial's
    // end. The promotions and bonuses are added after the wait.
    group->AddTaskAtNext(std::make_shared<VtTask_TallyGetOffer>());
    group->AddTaskAtNext(AsTask(_WaitMainTutorial()));
    if (VtPlatformMgr* platform = VtPlatformMgr::Get())
        group->AddTaskAtNext(AsTask(platform->_StartingPromotion(PlayingStartTaskGroup)));
    group->AddTaskAtNext(std::make_shared<VtTask_LoginBonus>());
    group->AddTaskAtNext(std::make_shared<VtTask_LoginBonusMonthly>());
    group->AddTaskAtNext(std::make_shared<VtTask_LoginBonusRetention>());
    // A retention type of 0 adds no welcome promotion, while 1 or more adds it.
    if (const CDUser* me = CDUser::Mine(); me && me->Profile->RetentionType() > 0)
        group->AddTaskAtNext(std::make_shared<VtTask_WelcomeEventPromotion>());
    group->AddTaskAtNext(std::make_shared<VtTask_CashPromotionLogin>());
    group->AddTaskAtNext(AsTask(InitTempPetTooltip()));
    group->AddTaskAtNext(AsTask(InitPerfumeNotice()));
    group->AddTaskAtNext(AsTask(CheckGuestBookAlarm()));
    // This is the last task, so the status changes to Playing after the bonuses and notices have
    // had their turn.
    group->AddTaskAtNext(std::make_shared<VtTask_GameStatus>(eVtGameStatus::Playing, 1, 1000));
    group->Play("PlayingStart");
    if (!m_InitNoticeBar && IsLive()) SettingNoticeBarProcess(true);
}

// Shows the player's character and starts the requests that follow a login. It does not wait for
// their answers: loadingAfterLogin keeps the one that _WaitMainTutorial has to await.
Routine VtGlobalGameStatusMgr::_SettingMyCharacter() {
    if (VtObjectHandler* myChar = VtObjectHandler::GetUniqueRoomChar(VtObjectHandler::eDisplay::MyChar))
        myChar->SpawnObject();
    VtPlatformMgr* platform = VtPlatformMgr::Get();
    if (IsLive() && platform) {
        // The old friend data is cleared before the new request. _WaitMainTutorial later checks
        // IsResponseDone on this same object.
        VtOrrinFriendInfo::Get().Clear();
        platform->Start(platform->SetOrrinFriendInfosWhenStartProcess());
        loadingAfterLogin = Start(VtRequestEtcData::_RequestEtcData_Login());
        platform->Start(platform->GetTodayOrrinSharePromotions());
        platform->CheckOrrinChannelFriend();
    } else {
        // This branch also serves a live game without a platform. In that case the steps in this
        // block are skipped and only the NPC shop's goods are requested.
        if (!IsLive()) {
            CDShopNpc::Get()->SetShopNpcObject(CDShopNpc::Get()->LoginResDailyReset);
            VtNetworkEtcData::RequestGetEtcData({eEtcDataType::FavoriteItem, eEtcDataType::FavoriteCraft});
            Start(VtRequest::_VoyageSeason_Client());
            CDShop::Get()->UpdateMainMenuBadge();
        }
        loadingAfterLogin = Start(VtRequest::_GetShopNpc_GoodsList(false, false, false));
    }
    co_await NextFrame();
}

// Prepares the camera, the word filter and the frame rate before the tutorial begins, since the
// player can act from then on.
Routine VtGlobalGameStatusMgr::_MainTutorialStart() {
    if (CameraCtrl* camera = CameraCtrl::instance.Get()) {
        camera->init();
        camera->initGridMaker();
    }
    co_await InitNGWordMgr();
    SetFrame();
    // The status is set before the tutorial starts. It changes to Playing later, through the last
    // task of the group.
    SetCurrentStatus(eVtGameStatus::PlayingTutorial);
    // InitTutorial follows only if Init returns true. Otherwise no tutorial is started and the
    // queue goes on.
    if (VtTutorialManager* tutorial = VtTutorialManager::GET(); tutorial && tutorial->Init()) tutorial->InitTutorial();
}

// Marks the end of the field's setup. It works only because AddFieldTasks puts it behind the other
// tasks.
Routine VtGlobalGameStatusMgr::_PlayingStartEndTask() {
    IsPlayingStartEndTask = true;
    co_return;
}

// Waits until the player has finished the main tutorial and closed its reward window. Otherwise, the daily bonuses
// would cover that window.
Routine VtGlobalGameStatusMgr::_WaitMainTutorial() {
    // Without a tutorial manager, no tutorial counts as running, and the reward window alone
    // decides.
    const auto isRewarded = [] {
        const VtTutorialManager* tutorials = VtTutorialManager::GET();
        return !(tutorials && tutorials->IsRunGoingOn()) && !VtUIMode::WindowTutorialReward().IsShown();
    };
    // The conditions must hold in the same frame: the tutorial complete, the mode Room, the
    // field's tasks done and the reward window closed. If the player opens another mode, the wait
    // simply goes on.
    const auto isAtHome = [this, isRewarded] {
        const CDUser* me = CDUser::Mine();
        const bool isComplete = me && me->Tutorial->isTutorialComplete_MainRoom();
        return isComplete && VtUIMode::Current() == eVtUIMode::Room && IsPlayingStartEndTask && isRewarded();
    };
    while (IsLive() && IsStartFromLogin && !isAtHome()) co_await NextFrame();
    // Developers and direct starts skip the loop above but still wait here, so the login's data is
    // loaded before the bonuses appear.
    co_await loadingAfterLogin;
    while (IsLive() && !VtOrrinFriendInfo::Get().IsResponseDone()) co_await NextFrame();
}

// Like the short routines below, this wraps a plain call so that it can be queued as a task. It
// finishes without waiting for a frame.
Routine VtGlobalGameStatusMgr::SpawnFriendVisitManager() {
    if (VtFriendAvatarManager* visitors = VtFriendAvatarManager::Get()) visitors->init();
    co_return;
}
Routine VtGlobalGameStatusMgr::ResetTutorialManager() {
    if (VtTutorialManager* tutorial = VtTutorialManager::GET()) tutorial->ResetByReconnect();
    co_return;
}
// Takes the player out of a shared field, as the server does at each login.
Routine VtGlobalGameStatusMgr::LeaveChannel() {
    // The channel and the field are looked up separately, so either can be left even if the other
    // does not exist.
    if (VtChannelMgr* channel = VtChannelMgr::InChannel()) channel->OnChannelLeft();
    if (VtChannelMgr* field = VtChannelMgr::Current()) field->OnFieldLeft(FieldType::Velmora);
    co_return;
}
// Used when connecting again. A normal start queues VtTask_NPCManagerInit instead.
Routine VtGlobalGameStatusMgr::ResetNPCManager() {
    if (VtNPCManager* npcs = VtNPCManager::Get()) npcs->DespawnEveryNPC();
    co_return;
}
Routine VtGlobalGameStatusMgr::InitPerfumeNotice() {
    if (CDUser* me = CDUser::Mine()) me->Perfume->Init();
    co_return;
}
// Awaited directly by _MainTutorialStart and not queued, so the words are set up before the
// tutorial starts.
Routine VtGlobalGameStatusMgr::InitNGWordMgr() {
    if (VtNGWordMgr* words = VtNGWordMgr::Get()) words->init();
    co_return;
}
Routine VtGlobalGameStatusMgr::InitTempPetTooltip() {
    // IfShown gives null while the main menu is hidden, and the tooltip is then left out for this
    // start.
    if (VtUIWindowMainMenu* window = VtUIMode::WindowMainMenu().IfShown()) window->ShowTempPetEventTooltip();
    co_return;
}
Routine VtGlobalGameStatusMgr::CheckGuestBookAlarm() {
    CDGuestBook::Get()->CheckGuestBookAlarm();
    co_return;
}
