/*
 * Sends an edited layout to the server and applies an accepted reply to the real home before the
 * edit ends. Each save routine owns a LayoutSave and waits for its request, whose response handler
 * updates the player's data. After a success, the LayoutSave moves through EndSavedEdit into a
 * task for later, so that input stays blocked while the edit window is left. After a failure, it
 * is released at once. The guild's routines also load the hall from the server and compare it with
 * the local one, to find changes by other members.
 */
#include "game/edit/VtRequestEdit.h"

#include "core/diagnostics/VtDebug.h"
#include "core/tasks/AsTask.h"
#include "core/tasks/VtTask.h"
#include "data/text/VtString.h"
#include "game/analytics/TallyPlayManager.h"
#include "game/analytics/TPRecords.h"
#include "game/characters/VtNPCManager.h"
#include "game/edit/CDSkinItem.h"
#include "game/edit/rooms/VtUIWindowRoomList.h"
#include "game/edit/skins/VtFieldSkinManager.h"
#include "game/edit/VtUIWindowRoomBottomEdit.h"
#include "game/field/model/CDField.h"
#include "game/field/model/CDFieldObject.h"
#include "game/field/model/CDZone.h"
#include "game/guild/office/CDGuild.h"
#include "game/guild/office/CDGuildOffince.h"
#include "game/guild/office/VtRequestGuild.h"
#include "game/hud/RewardFlight.h"
#include "game/hud/VtUIWindowRoomTop.h"
#include "game/items/CDInventory.h"
#include "game/player/CDHome.h"
#include "game/player/CDProfile.h"
#include "game/server/IsLive.h"
#include "game/server/OnSuccess.h"
#include "game/sound/CDMusicBox.h"
#include "generated/enums/Ref_CmdResult.h"
#include "generated/enums/Type_SummonNpcActionType.h"
#include "generated/net/dbplayer.h"
#include "generated/net/field.h"
#include "generated/net/guild.h"
#include "generated/net/localhome.h"
#include "generated/net/player.h"
#include "ui/window/VtUIMode.h"

bool VtRequest::m_isAddInventoryEditMode = false;

// The flag is shared by all instances, so two saves must not overlap: the end of the first would
// clear the flag for the second, too.
LayoutSave::LayoutSave(eVtLock lock) : wait(lock) { isUnderWay = true; }

// Runs after a success and a failure alike. The flag is cleared first, so ReopenSkinEdit finds no
// save under way. `wait` is a member and is therefore destroyed only after this body, so input is
// still blocked while the skin edit reopens.
LayoutSave::~LayoutSave() {
    isUnderWay = false;
    if (VtFieldSkinManager::instance) VtFieldSkinManager::instance->ReopenSkinEdit();
}

namespace {

constexpr float NpcReactionDelay = 0.5f;

// Sets the flag for one scope, so that every way out of the scope clears it. The end of the scope
// sets it to false, not to its earlier value, so these scopes must not be nested.
struct WithoutNewMarks {
    WithoutNewMarks() { VtRequest::m_isAddInventoryEditMode = true; }
    ~WithoutNewMarks() { VtRequest::m_isAddInventoryEditMode = false; }
};

// Lists what the edit adds to the field and removes from it, and counts sales by item id. Items
// sold from the inventory only raise the counts, because they never stood in the field. If one
// placed object with item id 7 and two such items from the inventory are sold, remove_ItemIdList
// gets 7 once, and sellItemID_CountDic[7] becomes 1 + 2 = 3.
TPFieldEditInfo DescribeForAnalytics(const FieldEditReq& req, const CDHome& home) {
    TPFieldEditInfo info;
    for (const UserFieldObjectEx& entry : req.deployNewFieldObjects)
        info.add_ItemIdList.push_back(entry.fieldObject->itemId);
    for (const ZoneSkinInfo& skin : req.changeSkin) info.add_ItemIdList.push_back(skin.skinItemId);

    for (const int64_t id : req.sellFieldObjectIds) {
        const CDHome::FieldObject object = home.GetFieldObjectByFieldObjectUniqueKey(id);
        if (!object) continue;
        info.remove_ItemIdList.push_back(object->Item_ID());
        ++info.sellItemID_CountDic[object->Item_ID()];
    }
    for (const int64_t id : req.storeFieldObjectIds)
        if (const CDHome::FieldObject object = home.GetFieldObjectByFieldObjectUniqueKey(id))
            info.remove_ItemIdList.push_back(object->Item_ID());
    for (const ZoneSkinInfo& skin : req.storeSkin) info.remove_ItemIdList.push_back(skin.skinItemId);
    for (const auto& [itemId, count] : req.sellInventoryStackItems) info.sellItemID_CountDic[itemId] += count;
    for (const ZoneSkinInfo& skin : req.sellSkin) {
        info.remove_ItemIdList.push_back(skin.skinItemId);
        ++info.sellItemID_CountDic[skin.skinItemId];
    }
    return info;
}

template <class Reply>
void ApplyToHome(CDUser& me, const Reply& reply, const UserMoney& gained) {
    RewardFlight proceeds;
    proceeds.Add(gained);
    {
        // The block limits the flag to the update itself. It is cleared again before the windows
        // are refreshed and the rewards fly.
        const WithoutNewMarks quietly;
        me.UpdateByFieldEdit(reply);
    }
    me.UpdateRoomDeconInfo();
    if (VtUIWindowRoomList* rooms = VtUIMode::WindowRoomList().IfShown()) rooms->RefreshHavInfos();
    const VtUIWindowRoomTop* bar = VtUIMode::WindowRoomTop();
    // Each currency starts from the place that the top bar gives for its type. Without the bar,
    // the positions stay as they are.
    for (RewardActionInfo& currency : proceeds.rewards)
        if (bar) currency.Obj_position = bar->GetMoneyStart(currency.rewardType);
    proceeds.Fly(bar ? bar->GetNode().GetPosition() : glm::vec3(0));
}

// Also called when there is no user, so the logged result can be SUCCESS.
eCommonResponse LogFailure(Ref_CmdResult cmdResult) {
    VtDebug::LogError(eVtDebug::Field, "The layout was not saved: {0}", int32_t(cmdResult));
    return eCommonResponse::NextExecute;
}

eCommonResponse OnRes_FieldEdit_Nimbo(Ref_CmdResult cmdResult, FieldEditRes& data, const TPFieldEditInfo& edit) {
    CDUser* me = CDUser::Mine();
    if (cmdResult != Ref_CmdResult::SUCCESS || !me) return LogFailure(cmdResult);
    // GetAdjustValue is evaluated before ApplyToHome runs, so it still works with the profile from
    // before the reply. After the update, the old amounts would be gone.
    ApplyToHome(*me, data, me->Profile->GetAdjustValue(data.money));
    TallyPlayManager::Instance().TPStash_FieldEdit(edit);
    return eCommonResponse::PassThrough;
}

eCommonResponse OnRes_GuildEdit_Nimbo(Ref_CmdResult cmdResult, GuildFieldEditRes& data) {
    CDUser* me = CDUser::Mine();
    // This edit conflicts with another member's changes to the hall, or the player has lost the right to furnish.
    if (cmdResult == Ref_CmdResult::GUILD_INVALID_STATE || cmdResult == Ref_CmdResult::GUILD_MEMBER_INVALID_AUTHORITY) {
        // The player gets a message instead of a log entry. _Guild_Edit_Nimbo later tells the two
        // results apart: after a conflict the edit stays open, and after the loss of the right it
        // ends.
        VtString::MsgBox(cmdResult);
        return eCommonResponse::PassThrough;
    }
    if (cmdResult != Ref_CmdResult::SUCCESS || !me) return LogFailure(cmdResult);
    // Lives until the end of the function, so it covers the guild's inventory as well as the
    // update of the user.
    const WithoutNewMarks quietly;
    me->UpdateByFieldEdit(data);
    CDGuild::Get()->guildInventory->SetByModifiedInfo(data.stackItemInventory.Get());
    return eCommonResponse::PassThrough;
}

bool IsUpToDate(const CDField& hall, const EnterGuildLoungeRes& res) {
    const auto standsThere = [&](const auto& entry) {
        const CDFieldObject& object = *entry.second;
        const GuildFieldObject* record = res.guildFieldObjectMap.Find(object.FieldObject_UniqueKey());
        return record && record->parentId == object.Parent_UniqueKey && record->isFlip == object.isFlip &&
               TileCoord{record->posX, record->posY} == object.GetBaseTileCoord();
    };
    // A zone that the local hall doesn't have counts as a difference.
    const auto hasSkins = [&](const GuildZone& record) {
        const CDField::Zone zone = hall.GetZoneByUniqueKey(record.zoneSeq);
        return zone && zone->Skin_Floor->Item_ID == record.floorSkinItemId &&
               zone->Skin_Wall->Item_ID == record.wallSkinItemId;
    };
    // The sizes must be compared, because standsThere only looks from the local hall to the reply.
    // With 3 local objects and 4 in the reply, all 3 could match although another member has added
    // the fourth.
    return hall.FieldObjectDic().size() == res.guildFieldObjectMap.size() &&
           std::ranges::all_of(hall.FieldObjectDic(), standsThere) && std::ranges::all_of(res.guildZoneList, hasSkins);
}

void OnRes_CheckGuildHall(CDUser& me, const EnterGuildLoungeRes& res) {
    // The reply may come after the edit window has closed or a save has begun. It is dropped then,
    // because it no longer concerns the beginning of an edit.
    const bool isBeginning = VtUIMode::WindowRoomBottomEdit().IsShown() && !LayoutSave::IsDoing_OnEditComplete();
    if (!isBeginning || !me.Home->isInAssociation() || res.guildFieldObjectMap.IsNone() || !res.guildGameData) return;
    if (IsUpToDate(*me.Home->CurrentField(), res))
        CDGuildOffince::Get()->SetGuildGameData(*res.guildGameData);
    else
        VtTask::Request(VtRequest::_RefreshGuildHall());
}

// Applies the changes that other members made to the hall during the edit. The reply to the save request doesn't
// contain them.
void OnRes_CompareSavedHall(CDUser& me, const EnterGuildLoungeRes& res) {
    if (!me.Home->isInAssociation() || res.guildFieldObjectMap.IsNone() || IsUpToDate(*me.Home->CurrentField(), res))
        return;
    me.Home->SetByGuildDB(res);
    CDGuild::Get()->RequestItemList(CDGuild::RequestItemListCommand::Join);
}

void OnRes_RefreshGuildHall(CDUser& me, const EnterGuildLoungeRes& res) {
    me.Home->SetByGuildDB(res);
    if (res.guildGameData) CDGuildOffince::Get()->SetGuildGameData(*res.guildGameData);
    CDGuild::Get()->RequestItemList(CDGuild::RequestItemListCommand::Edit);
}

eCommonResponse OnRes_FieldEdit_Client(Ref_CmdResult cmdResult, RES_FIELD_EDIT& data) {
    CDUser* me = CDUser::Mine();
    if (cmdResult != Ref_CmdResult::SUCCESS || !me) return LogFailure(cmdResult);
    UserMoney gained = data.Profile ? me->Profile->GetAdjustValue(*data.Profile) : UserMoney();
    // Keeps this currency out of the rewards that fly to the top bar. The reply itself is still
    // applied in full.
    gained.starJewel = 0;
    ApplyToHome(*me, data, gained);
    return eCommonResponse::PassThrough;
}

// Releases `save`, which unblocks input. This runs after the tasks that show the field again.
Routine _Room_Edit_Nimbo_Finish(std::unique_ptr<LayoutSave> save, bool doesVillagerReact) {
    // A coroutine's parameters live until its frame is destroyed, which can be later than the end
    // of its body. The explicit reset ends the save now, before the villager reacts.
    save.reset();
    if (doesVillagerReact && VtNPCManager::IsInstancing())
        VtNPCManager::Get()->SetRandomSummonNPCAction(Type_SummonNpcActionType::FURNITURE, NpcReactionDelay);
    co_return;
}

// The music stops when the player puts away or sells the playing music box. After the edit, this function plays the
// music again if the box is back in the field. Otherwise, it tells the server that no music box plays any more.
void EndMusicOfRemovedBox() {
    CDMusicBox& music = *CDMusicBox::Get();
    const CDUser* me = CDUser::Mine();
    if (!me || !music.IsMyBGMOffByEditmode()) return;
    me->Home->CurrentField()->GetFieldObjectByFieldObjectUniqueKey(me->Profile->MusicObjectKey())
        ? music.RollbackMyBGM()
        : music.ConfirmEditMyBGMOff();
}

void EndSavedEdit(std::unique_ptr<LayoutSave> save, bool doesVillagerReact) {
    // Needs the reply to be applied already, because it looks for the music box in the home's
    // current field.
    EndMusicOfRemovedBox();
    if (VtUIWindowRoomBottomEdit* window = VtUIMode::WindowRoomBottomEdit()) window->LeaveEdit(true);
    // The task takes over `save`, which leaves the pointer of the calling routine empty.
    VtTask::AddTaskAtNext(AsTask(_Room_Edit_Nimbo_Finish(std::move(save), doesVillagerReact)));
}

}  // namespace

Routine VtRequest::_Room_Edit_Nimbo(FieldEditReq req, std::unique_ptr<LayoutSave> save) {
    if (!CDUser::Mine()) co_return;
    // The description is made before the request is sent, while the home still has the objects
    // that are being sold or put away. Later, their ids could no longer be turned into item ids.
    const VtNimboEvent<FieldEditRes> handler{OnRes_FieldEdit_Nimbo, DescribeForAnalytics(req, *CDUser::Mine()->Home)};
    const auto request = VtNetwork::RequestNimbo(req, KeepIfUnsent(handler));
    co_await request;
    if (request.IsSuccess()) EndSavedEdit(std::move(save), true);
    // Does nothing after a success, because EndSavedEdit has taken the object. After a failure, it
    // unblocks input, and the edit goes on.
    save.reset();
}

Routine VtRequest::_Guild_Edit_Nimbo(GuildFieldEditReq req, std::unique_ptr<LayoutSave> save) {
    const auto request = VtNetwork::RequestNimbo(req, KeepIfUnsent<GuildFieldEditRes>(OnRes_GuildEdit_Nimbo));
    co_await request;
    if (request.IsSuccess()) {
        EnterGuildLoungeReq hall;
        hall.reload = true;
        // Waits for the comparison before the edit ends, so that the field is shown with the other
        // members' changes.
        co_await VtNetwork::RequestNimbo(hall, OnSuccessOrOffline(OnRes_CompareSavedHall));
        VtTask::Request(_RequestGuildGameData(false));
        EndSavedEdit(std::move(save), false);
    }
    save.reset();
    // The player has lost the right to furnish the hall, so the edit ends unsaved.
    if (request.GetResult() == Ref_CmdResult::GUILD_MEMBER_INVALID_AUTHORITY && CDUser::Mine()) {
        if (VtUIWindowRoomBottomEdit* window = VtUIMode::WindowRoomBottomEdit()) window->LeaveEdit(false);
        VtTask::Request(_RequestGuildProfile(CDUser::Mine()->Profile->GuildID()));
    }
}

// Doesn't block input, because the player may already be moving an object.
Routine VtRequest::_CheckGuildHall() {
    EnterGuildLoungeReq req;
    req.reload = true;
    if (IsLive()) co_await VtNetwork::RequestNimbo(req, OnSuccessOrOffline(OnRes_CheckGuildHall));
}

Routine VtRequest::_RefreshGuildHall() {
    // Belongs to the coroutine's frame, so it blocks input during the whole wait for the reply.
    const PacketWait wait(eVtLock::_GuildFIeldEdit);
    EnterGuildLoungeReq req;
    req.reload = true;
    if (IsLive()) co_await VtNetwork::RequestNimbo(req, OnSuccess(OnRes_RefreshGuildHall));
}

Routine VtRequest::_Room_Edit_Client(REQ_FIELD_EDIT req, std::unique_ptr<LayoutSave> save) {
    const auto request = VtNetwork::Request(req, OnRes_FieldEdit_Client);
    co_await request;
    if (request.IsSuccess()) EndSavedEdit(std::move(save), false);
    save.reset();
}
