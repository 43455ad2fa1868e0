/*
 * Creates a player's contexts, fills them from the server's records and refreshes what depends on
 * them. The two SetByDB overloads take different record formats but work alike: each record goes
 * to the context that stores it, and LateUpdateEffectBuff and LateUpdateInfo run at the end,
 * because they read several contexts at once. Some records go to objects outside CDUser, such as
 * CDFriend and CDMarket, which are reached through Get(). Where a record is tested for null first,
 * a missing one leaves the earlier data in place.
 */
#include "game/player/CDUser.h"

#include "game/characters/VtObjectHandler.h"
#include "game/devtools/VtRequestDeveloper.h"
#include "game/dress/CDAvatar.h"
#include "game/dress/CDChar.h"
#include "game/dress/CDPerfume.h"
#include "game/hud/CDLevelInfo.h"
#include "game/hud/CDLevelUpResult.h"
#include "game/items/CDInventory.h"
#include "game/mail/CDPostBox.h"
#include "game/pet/house/CDPetHouse.h"
#include "game/player/CDGFInfo.h"
#include "game/player/CDHome.h"
#include "game/player/CDLastGame.h"
#include "game/player/CDProfile.h"
#include "game/player/DecoSums.h"
#include "game/quest/achievements/CDAchievement.h"
#include "game/quest/board/CDInviteNPC.h"
#include "game/quest/board/CDRequest.h"
#include "game/quest/bonus/CDLoginBonus.h"
#include "game/quest/bonus/CDLoginBonusMonthly.h"
#include "game/quest/bonus/CDLoginBonusRetention.h"
#include "game/quest/book/CDQuest.h"
#include "game/server/IsLive.h"
#include "game/shop/market/CDMarket.h"
#include "game/shop/npc/CDShopNpc.h"
#include "game/shop/promotion/CDWelcomeEventPromotion.h"
#include "game/social/friends/CDFriend.h"
#include "game/social/profile/CDProfileGreeting.h"
#include "game/startup/VtGlobalUserMgr.h"
#include "game/tutorial/CDTutorial.h"
#include "generated/net/dbitems.h"
#include "generated/net/dbplayer.h"
#include "generated/net/dbprogress.h"
#include "generated/net/player.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(CDUser, Context, FIELD(IsInit), FIELD(Profile), FIELD(Char), FIELD(Home), FIELD(Inventory), FIELD(LevelInfo),
         FIELD(LastGame), FIELD(PostBox), FIELD(Quest), FIELD(GFInfo), FIELD(Achievement), FIELD(Tutorial),
         FIELD(LoginBonus), FIELD(LoginBonusMonthly), FIELD(LoginBonusRetention), FIELD(Greeting), FIELD(Perfume),
         FIELD(PetHouse), FIELD(Avatar), FIELD(WelComeEventPromotion), FIELD(CollectionProgressValues),
         FIELD(SocialReadTime), FIELD(MinigameStartUniqueKey), OBSERVED(CurrentPosName),
         OBSERVED(DailyMissionCountShow), OBSERVED(DailyMissionCount), OBSERVED(DailyMissionIconShow),
         OBSERVED(DailyMissionCompleteIconShow), OBSERVED(GuideBookNewIconShow), OBSERVED(GuideBookCountShow),
         OBSERVED(GuideBookCount), OBSERVED(CollectionNewIconShow))

namespace {

// Takes the class to create from each pointer's own type. The fold runs from left to right, so the
// contexts are created in the order of the arguments.
template <class... Contexts>
void MakeEach(std::shared_ptr<Contexts>&... contexts) {
    ((contexts = std::make_shared<Contexts>()), ...);
}

// The common part of SetByDB and SetByModifiedInfo. Sets the profile, character, level and bag.
void SetPlayerWideParts(CDUser& user, const UserInfo& info) {
    user.Profile->SetByDB(info);
    user.Char->SetByDB(info.profile.Get(), info.equipedDressroomItems, info.userAvatar.Get());
    if (info.gameData) user.LevelInfo->SetByDB(*info.gameData);
    // Runs even without gameData and then passes a null pointer, whereas the level above is
    // skipped.
    user.Inventory->SetByDB(info.stackItemInventory, info.dressroomItems, info.gameData.Get());
}

void SetProgress(CDUser& user, const UserInfo& info) {
    user.Tutorial->SetByNimbo(info);
    // A reply without quests keeps the current ones. Tutorial is set first here too, since Quest
    // reads it.
    if (!info.quests.IsNone()) user.Quest->SetByDB(info.quests);
}

}  // namespace

CDUser::CDUser() {
    // A new context must be added to this list, or its pointer stays null and breaks the header's
    // promise.
    MakeEach(Profile, Char, Home, Inventory, LevelInfo, LastGame, PostBox, Quest, GFInfo, Achievement, Tutorial,
             LoginBonus, LoginBonusMonthly, LoginBonusRetention, Greeting, Perfume, PetHouse, Avatar,
             WelComeEventPromotion);
    CheatConsole = MakeCheatConsole();
}

// Tests for the instance first, so Get() isn't called while there is no manager.
CDUser* CDUser::Mine() { return VtGlobalUserMgr::IsInstancing() ? VtGlobalUserMgr::Get()->MyData() : nullptr; }

std::string CDUser::MyNickName() {
    const CDUser* me = Mine();
    // Returns a copy, so the name stays valid after another login has replaced the CDUser.
    return me ? std::string(me->Profile->NickName()) : std::string();
}

void CDUser::SetByDB(const Box<UserInfo>& userInfo, const Box<UserFieldData>& userFieldData,
                     const List<UserFoodTableEx>& foodInfos) {
    // Set before the contexts are filled, and also when both records are null.
    IsInit = true;
    if (userInfo) SetPlayerWideParts(*this, *userInfo);
    // Stays 0 if the reply has field data but no gameData.
    const int32_t mainFieldId = userInfo && userInfo->gameData ? userInfo->gameData->mainFieldId : 0;
    if (userFieldData) Home->SetByDB(*userFieldData, foodInfos, false, mainFieldId);
    if (userInfo) {
        const UserInfo& info = *userInfo;
        GFInfo->SetByNimbo(info.npcGoodFeelExps);
        SetProgress(*this, info);
        Greeting->SetByDB(info);
        if (!info.itemConsumingBuffs.IsNone()) Perfume->SetByDB(info.itemConsumingBuffs);
        if (info.gameData) PetHouse->SetByDB(info, *info.gameData);
        Avatar->SetByDB(info.userAvatar.Get());
        SetLevelUpResult();
        // Without gameData, the earlier table stays. With it, even an empty table replaces the old
        // one.
        if (info.gameData) SetUserFoodTable(info.todayEatenFoods);
        SetInviteNPCFood(info.userInviteNpcFood);
    }
    CheckItemLimitCount();
    LateUpdateEffectBuff();
    LateUpdateInfo();
}

void CDUser::SetByDB(const VtDBUser& dbUser) {
    IsInit = true;
    Profile->SetByDB(dbUser.Profile);
    Profile->SetByDB(dbUser.VoySeasonRecord);
    Profile->SetByDB(dbUser.VoyExpedition);
    if (dbUser.Char) Char->SetByDB(*dbUser.Char);
    Inventory->SetByDB(dbUser.Inventory.Get());
    // Takes the main field's key from Profile, so the profile must be filled before this line.
    if (dbUser.Home) Home->SetByDB(*dbUser.Home, Profile->MainHomeFieldUniqueKey());
    if (dbUser.LevelInfo) LevelInfo->SetByDB(*dbUser.LevelInfo);
    if (dbUser.LastGame) LastGame->SetByDB(*dbUser.LastGame);
    if (dbUser.PostBox) PostBox->SetByDB(*dbUser.PostBox);
    // The six calls from here to SetShopNpcByDB each run LateUpdateInfo, at a time when Perfume,
    // PetHouse, Tutorial and Quest don't have their new data yet. LateUpdateInfo must therefore
    // cope with a partly filled player, and only the call at the end sees everything.
    SetGFInfoByDB(dbUser.GFInfo);
    SetAchieveByDB(dbUser.Achievement);
    SetFriendByDB(dbUser.Friend);
    SetMarketByDB(dbUser.Market);
    SetRequestByDB(dbUser.Request);
    SetShopNpcByDB(dbUser.ShopNpc);
    SetLevelUpResult();
    SetInviteNPCFoodByDB(dbUser.InviteNPCFood);
    SetPerfumeByDB(dbUser.Perfume);
    if (dbUser.PetHouse) PetHouse->SetByDB(*dbUser.PetHouse);
    // If CurAvatarId isn't in AvatarDic, the avatar keeps its earlier state.
    if (const Box<VtDBAvatarStorage>& storage = dbUser.AvatarStorage)
        if (const VtDBAvatar* current = storage->AvatarDic.Find(storage->CurAvatarId)) Avatar->SetByDB(*current);
    if (dbUser.Tutorial) Tutorial->SetByDB(*dbUser.Tutorial);
    if (dbUser.Quest) Quest->SetByDB(*dbUser.Quest);  // must come after Tutorial, because Quest reads Tutorial
    LateUpdateEffectBuff();
    LateUpdateInfo();
}

void CDUser::SetByModifiedInfo(const UserInfo& userInfo) {
    SetPlayerWideParts(*this, userInfo);
    SetProgress(*this, userInfo);
    LateUpdateEffectBuff();
    LateUpdateInfo();
}

void CDUser::SetGFInfoByDB(const Box<VtDBGFInfo>& record) {
    // Passes the box on without a null test, so GFInfo has to deal with a missing record itself.
    GFInfo->SetByDB(record);
    LateUpdateInfo();
}

void CDUser::SetAchieveByDB(const Box<VtDBAchievement>& record) {
    if (record) {
        Achievement->SetByDB(*record);
        // The title arrives with the achievements but is kept in the profile.
        Profile->TitleID = record->CurrentAchiveTitieID;
    }
    LateUpdateInfo();
}

void CDUser::SetFriendByDB(const Box<VtDBFriend>& record) {
    if (record) CDFriend::Get()->SetByDB(*record);
    LateUpdateInfo();
}

void CDUser::SetMarketByDB(const Box<VtDBMarket>& record) {
    if (record) CDMarket::Get()->SetByDB(*record);
    LateUpdateInfo();
}

void CDUser::SetRequestByDB(const Box<VtDBRequest>& record) {
    if (record) CDRequest::Get()->SetByDB(*record);
    LateUpdateInfo();
}

void CDUser::SetShopNpcByDB(const Box<VtDBShopNpc>& record) {
    if (record) CDShopNpc::Get()->SetByDB(*record);
    LateUpdateInfo();
}

void CDUser::SetInventoryByDB(const Box<VtDBInventory>& record) {
    Inventory->SetByDB(record.Get());
    LateUpdateInfo();
}

void CDUser::SetPerfumeByDB(const Box<VtDBPerfume>& record) {
    // Doesn't refresh anything. After a separate call, the caller must run LateUpdateEffectBuff to
    // show the new perfumes on the character.
    if (record) Perfume->SetByDB(*record);
}

void CDUser::SetInviteNPCFoodByDB(const Box<VtDBInviteNPCFood>& record) {
    if (record) CDInviteNPC::Get()->SetByDB(*record);
}

void CDUser::SetInviteNPCFood(const Box<UserInviteNpcFood>& record) {
    if (record) CDInviteNPC::Get()->SetByDB(*record);
}

void CDUser::SetUserFoodTable(const Dict<Text, List<UserFoodTable>>& todayEatenFoods) {
    // Replaces the whole table, so foods missing from the new one are gone.
    CDFriend::Get()->todayEatenFoods = todayEatenFoods;
}

// Passes no data, so whatever it needs from the player must be set before. Both SetByDB overloads
// call it after the level.
void CDUser::SetLevelUpResult() { CDLevelUpResult::Get()->InitLevelUpResult(); }

void CDUser::LateUpdateInfo() {
    // Comes first, so that the steps below don't work with sums from before the change.
    DecoSums::Forget();
    Home->LateUpdateOpenCondition();
    if (IsLive()) Quest->UpdateStepTypeGiveItem();
    Inventory->UpdateUniqueSlotCountInfo();
    // The animated objects of these two windows are updated only if the window has been made.
    if (VtUIMode::WindowRequestMain().IsMade()) CDRequest::Get()->ChangeAnimObject();
    if (VtUIMode::WindowMarketMain().IsMade()) CDMarket::Get()->CheckChangeAnimObject(nullptr);
}

void CDUser::LateUpdateEffectBuff() {
    const Ref<VtObjectHandler> character = VtObjectHandler::UniqueRoomCharHandler;
    // Without a room character there is nothing to show the effects on. They need another call
    // once it exists.
    if (!character) return;
    List<int32_t> itemIds, petPresetIds;
    // Char and Perfume fill the same list, so each must append to it: two ids from Char and one
    // from Perfume reach the character as three. Pet presets have their own list because their ids
    // aren't item ids.
    Char->GetEffectBuffItemIDList(itemIds);
    Perfume->GetEffectBuffItemIDList(itemIds);
    PetHouse->GetEffectBuffPresetDataIDList(petPresetIds);
    // Also called with empty lists, so the character learns that the last buff has ended.
    character->UpdateEffectBuff(itemIds, petPresetIds);
}
