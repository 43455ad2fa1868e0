// Applies a channel's messages about its players. Other players' games have written the messages, so invalid messages
// are ignored. The channel also sends back the local player's own actions. Those that are shown already are skipped.
#include "core/text/ForeignJson.h"
#include "core/text/ReadNumber.h"
#include "data/indexes/VtUtilTestData.h"
#include "data/text/VtString.h"
#include "engine/base/Random.h"
#include "engine/base/Utf16.h"
#include "game/analytics/VtTrackingMgr.h"
#include "game/channel/ChannelPlayerInfo.h"
#include "game/channel/chat/VtUIWindowChannelChat.h"
#include "game/channel/VtChannelMgr.h"
#include "game/characters/VtObjectChar.h"
#include "game/characters/VtObjectHandler.h"
#include "game/field/skeletons/VtSkelAnimControl.h"
#include "game/pet/catching/VtUIWindowPetAction.h"
#include "game/platform/VtPlatformMgr.h"
#include "game/social/friends/CDFriend.h"
#include "generated/data/DBC_EmotionChatData.h"
#include "generated/data/DBC_UserEmotion.h"
#include "generated/enums/eSummaryLog.h"
#include "generated/enums/FieldType.h"
#include "generated/net/player.h"
#include "ui/widgets/VtUtilForeignText.h"
#include "ui/window/VtUIMode.h"

using eDialogKind = VtObjectHandler::eDialogKind;
using eStatus = VtFieldDepthTrigger::eStatus;

namespace {

// The most messages that `waiting` can hold. No channel sends so many while the game loads the square or the hall.
constexpr size_t MostWaiting = 10'000;

bool IsStanding(const VtObjectHandler& avatar) {
    return avatar.mCharObject && avatar.mCharObject->CurrentStatus() == eStatus::Stand;
}

bool IsPlaying(const VtObjectHandler& avatar, const Text& animation) {
    const VtSkelAnimControl* control = avatar.SkelAnimControl();
    return control && control->CurrentAniStateName() == animation;
}

// The time depends on the whole message, not on the shortened text: a length of 20 gives 3
// seconds, 21 gives 4, and anything above 40 gives 5. The click handler holds only the id and
// looks the player up when clicked, since the player or the channel may be gone by then.
void Say(VtObjectHandler& avatar, const Text& message, const Text& playerId) {
    constexpr size_t longest = 60;
    const size_t length = Utf16Length(message);
    const float seconds = length <= 20 ? 3 : length <= 40 ? 4 : 5;
    const std::string shown = VtUtil::AsWritten(VtUtil::Beginning(message, longest));
    avatar.SetDialogText(eDialogKind::Normal, shown, seconds, [playerId] {
        const VtChannelMgr* channel = VtChannelMgr::Current();
        const ChannelPlayerInfo* speaker = channel ? channel->Players.GetChannelPlayer(playerId) : nullptr;
        if (speaker) speaker->OnBallonDialogClick();
    });
}

// Finds the animation for the last gesture word in a chat line. An empty word in the table matches any line.
Text FindGesture(const Text& message) {
    Text gesture = Random::Index(2) == 0 ? "talk01" : "talk02";
    std::optional<size_t> last;
    for (const Row<DBC_EmotionChatData> row : DBC_EmotionChatData::GetAll()) {
        // Only the first occurrence of each word counts, and the row with the greatest such place
        // wins. In "hello bye hello", hello counts as 0 and bye as 6, so bye wins. On a tie, the
        // earlier row stays. An empty word is found at 0, so it can replace the talk gesture but
        // no earlier match.
        const size_t place = message.find(row->ChatWord);
        if (place == std::string::npos || (last && place <= *last)) continue;
        // Checked before `last` is set, so that a row that isn't shown can't displace one that is.
        if (!VtUtil::IsDBCShow(row->isShow, row->IsTestData)) continue;
        last = place;
        gesture = row->Animname;
    }
    return gesture;
}

bool IsModefiedAvatar(const GameFeed_Avatar& lhs, const GameFeed_Avatar& rhs) {
    const auto body = [](const GameFeed_Avatar& look) {
        return std::tie(look.CI, look.EC, look.HS, look.HC, look.CS, look.BC, look.FS);
    };
    if (body(lhs) != body(rhs) || lhs.Equips.size() != rhs.Equips.size()) return true;
    // Looking in one direction is enough. The sizes are equal here, so if each key of `lhs` is
    // also in `rhs`, `rhs` has no extra key. Keys {1, 2} against {1, 3} differ at key 2.
    return std::ranges::any_of(lhs.Equips, [&](const auto& worn) {
        const GameFeed_Equip *before = &worn.second, *now = rhs.Equips.Find(worn.first);
        return !now || std::tie(before->ID, before->CA, before->CB) != std::tie(now->ID, now->CA, now->CB);
    });
}

}  // namespace

// While the scene loads, messages are queued in order for Listen. Once the queue is full, further
// ones are dropped. Without a channel, the whole batch is dropped.
void ChannelPlayers::Recv_ChatCsm(const List<ChatMessage2>& messages) {
    if (channelId == 0) return;
    for (const ChatMessage2& entry : messages)
        if (!isEntering)
            Apply(entry);
        else if (waiting.size() < MostWaiting)
            waiting.push_back(entry);
}

void ChannelPlayers::Apply(const ChatMessage2& entry) {
    // Deduces the entry type from the handler, so the JSON is read as exactly the type that the
    // handler takes. Messages that can't be read or that belong to another channel stop here, so
    // the handlers don't check for either.
    const auto read = [&]<class Entry>(void (ChannelPlayers::*apply)(const Entry&)) {
        const std::optional<Entry> res = ReadForeignJson<Entry>(entry.jsonCsm);
        if (res && res->channelId == channelId) (this->*apply)(*res);
    };
    switch (entry.type) {
        using enum ChatMessage2_MessageType;
        case Move:
            return read(&ChannelPlayers::Recv_Move2Csm);
        case Join:
            return read(&ChannelPlayers::Recv_Join2Csm);
        case Leave:
            return read(&ChannelPlayers::Recv_Leave2Csm);
        case Message:
            return read(&ChannelPlayers::Recv_Message2Csm);
        case PlayerNotice:
            return read(&ChannelPlayers::Recv_PlayerNotice2Csm);
        case Emotion:
            return read(&ChannelPlayers::Recv_Emotion2Csm);
        case CheckIn:
            return read(&ChannelPlayers::Recv_CheckIn2Csm);
        case CheckOut:
            return read(&ChannelPlayers::Recv_CheckOut2Csm);
        case ModifyPlayer:
            return read(&ChannelPlayers::Recv_ModifyPlayer2Csm);
    }
}

void ChannelPlayers::Recv_Join2Csm(const Join2Csm& res) {
    if (!res.player) return;
    if (ChannelPlayerInfo* player = GetChannelPlayer(res.senderId)) {  // the player has reconnected
        if (player->bMyChar) return;
        ChangeLook(*player, *res.player);
        if (res.player->location) player->PlayerInfo_.location = res.player->location;
        // A player on a seat stays there until a CheckOut or Move message frees the seat.
        if (player->seat < 0) player->Walk();
        return;
    }
    // Stored under the sender's id, not the id inside the player data, because the other handlers
    // look players up by senderId.
    Add(*res.player, res.senderId);
    ShowUserCount();
    MakeAvatars();
}

// The local player's own message has no effect, because DestroyPlayer keeps that record.
void ChannelPlayers::Recv_Leave2Csm(const Leave2Csm& res) { DestroyPlayer(res.senderId); }

void ChannelPlayers::Recv_Move2Csm(const Move2Csm& res) {
    ChannelPlayerInfo* player = GetChannelPlayer(res.senderId);
    if (!player || player->bMyChar || !res.location) return;
    // Stored before Walk, which works from the record. A move also means that the player has left
    // any seat. While the players are hidden, only the record changes, and SetShown later brings
    // the avatar to the latest location.
    player->PlayerInfo_.location = res.location;
    player->seat = -1;
    if (!isHidden) player->Walk();
}

void ChannelPlayers::Recv_Message2Csm(const Message2Csm& res) {
    ChannelPlayerInfo* player = GetChannelPlayer(res.senderId);
    if (!player || !player->PlayerData) return;
    if (VtObjectHandler* avatar = player->ObjectHandler.Get(); avatar && !isHidden) {
        Say(*avatar, res.message, res.senderId);
        // An avatar that is walking or sitting gets no gesture, so that it isn't interrupted. The
        // chat line below is added even if there is no avatar to speak it.
        if (IsStanding(*avatar)) avatar->SettingStartAnimInfo(FindGesture(res.message), {}, ePlayType::AutoSetting);
    }
    AddChatLine(res, *player, false);
}

// Reads the entries itself instead of calling Apply, so that old lines reach the chat windows
// without speech bubbles or gestures. Lines from players who have no record any more are left out.
void ChannelPlayers::AddMessage(const List<ChatMessage2>& messages) {
    for (const ChatMessage2& entry : messages) {
        if (entry.type != ChatMessage2_MessageType::Message) continue;
        const std::optional<Message2Csm> res = ReadForeignJson<Message2Csm>(entry.jsonCsm);
        ChannelPlayerInfo* player = res && res->channelId == channelId ? GetChannelPlayer(res->senderId) : nullptr;
        if (player && player->PlayerData) AddChatLine(*res, *player, true);
    }
}

void ChannelPlayers::AddChatLine(const Message2Csm& res, ChannelPlayerInfo& player, bool isHistory) {
    player.lastmessageId = std::max(player.lastmessageId, res.messageId);
    if (player.bMyChar) TakeUnheard(res.message);
    if (VtUIWindowChannelChat* chat = manager.ChatWindow()) chat->AddChatMessage_New(res, player, isHistory);
    if (VtUIWindowPetAction* window = VtUIMode::WindowPetAction().IfShown())
        window->chat.AddChatMessage_New(res, player, isHistory);
    // The order of the two tests matters. Another player's line returns before the exchange, so
    // the flag stays set for the local player's next line. That line clears it, and later lines
    // aren't logged until the flag is set again.
    if (!player.bMyChar || !std::exchange(manager.bSummaryLogChat, false)) return;
    const bool isSquare = manager.GetFieldType() == FieldType::Square;
    VtPlatformMgr::Write_SummaryLog(isSquare ? eSummaryLog::square_chat : eSummaryLog::guild_chat);
}

void ChannelPlayers::Recv_PlayerNotice2Csm(const PlayerNotice2Csm& res) {
    const bool isSquare = manager.GetFieldType() == FieldType::Square;
    // In the square, notices from blocked players are shown too. The sender needs no record in
    // `players`.
    if (!isSquare && CDFriend::Get()->IsBlockNimboFriend(res.senderId)) return;
    if (VtUIWindowChannelChat* chat = manager.ChatWindow()) chat->AddWrittenNotice(res.message);
    if (!res.toast) return;
    VtString::Notice("{0}", res.message);
    if (isSquare) VtTrackingMgr::GetBonusTicket();
}

void ChannelPlayers::Recv_Emotion2Csm(const Emotion2Csm& res) {
    const ChannelPlayerInfo* player = GetChannelPlayer(res.senderId);
    // An id that isn't a number becomes -1. Without a row for the emotion, the message is ignored.
    const auto emotionId = Ref_UserEmotion(ReadNumber<int32_t>(res.emotionId).value_or(-1));
    const Row<DBC_UserEmotion> emotion = DBC_UserEmotion::GetData(emotionId, false);
    if (!player || !player->PlayerData || !emotion) return;
    if (VtObjectHandler* avatar = player->ObjectHandler.Get(); avatar && !isHidden) {
        if (!player->bMyChar) {
            // Read before StopMove, which ends the walk that this test looks for. An avatar
            // stopped on its way is then put on the tile that it was walking to, and plays the
            // emotion there.
            const bool isWalking = avatar->mCharObject && avatar->mCharObject->CurrentStatus() == eStatus::Move;
            avatar->StopMove();
            // On the sender's device, the player had already arrived. Here, the avatar may still be on its way if the
            // connection is slow.
            if (isWalking) avatar->mCharObject->SetPositionByTileCoord(player->tile, false);
            avatar->SettingStartAnimInfo(emotion->AnimName, {}, ePlayType::AutoSetting, true);
        }
        // The local player may have started something else after sending the emotion.
        if (IsPlaying(*avatar, emotion->AnimName)) avatar->SetDialogEmotion(eDialogKind::Emotion, emotion->MediumIcon);
    }
    const Text& name = player->PlayerInfo_.nickname;
    if (VtUIWindowChannelChat* chat = manager.ChatWindow()) chat->AddChatMessage_New(res, *emotion, name);
    if (VtUIWindowPetAction* window = VtUIMode::WindowPetAction().IfShown())
        window->chat.AddChatMessage_New(res, *emotion, name);
}

void ChannelPlayers::Recv_CheckIn2Csm(const CheckIn2Csm& res) {
    ChannelPlayerInfo* player = GetChannelPlayer(res.senderId);
    const std::optional<int32_t> index = ReadNumber<int32_t>(res.objectId);
    if (!player || !index) return;
    // The local player may have left the seat before the channel confirmed it.
    if (player->bMyChar && manager.FieldActionCtrlIndex != *index) return;
    // Set before the call, because Sit takes the shared object from `seat`.
    player->seat = *index;
    player->Sit(ePlayType::AutoSetting);
}

void ChannelPlayers::Recv_CheckOut2Csm(const CheckOut2Csm& res) {
    ChannelPlayerInfo* player = GetChannelPlayer(res.senderId);
    if (!player || player->bMyChar) return;
    player->seat = -1;
    VtObjectHandler* avatar = player->ObjectHandler.Get();
    // A Move message may have made the avatar walk off already, so only one that is still using
    // the furniture gets up.
    if (avatar && avatar->mCharObject && avatar->mCharObject->CurrentStatus() == eStatus::FurnitureAction)
        avatar->GetUp();
}

void ChannelPlayers::Recv_ModifyPlayer2Csm(const ModifyPlayer2Csm& res) {
    ChannelPlayerInfo* player = GetChannelPlayer(res.senderId);
    if (player && res.player) ChangeLook(*player, *res.player);
}

void ChannelPlayers::ChangeLook(ChannelPlayerInfo& player, const PlayerInfo2& member) {
    if (!member.nickname.empty()) player.SetNickname(member.nickname);  // the chat needs it even for the local player
    if (player.bMyChar) return;
    Box<Guild_PlayerData> look = ChannelPlayerInfo::ReadLook(member, player.PlayerInfo_.playerId);
    // Invalid data leaves the old look, pet and effects as they are. A new nickname has been
    // applied by then.
    if (!look) return;
    const Box<Guild_PlayerData> before = std::exchange(player.PlayerData, std::move(look));
    // Without valid data, _MakeAvatars drops the player's id, so the id is queued again now that
    // there is a look. If the old entry is still waiting, the avatar is made from the first of the
    // two and the second is skipped. With earlier data, Dress runs only if body or equipment
    // differ.
    if (!before) {
        withoutAvatar.push_back(player.PlayerInfo_.playerId);
        MakeAvatars();
    } else if (IsModefiedAvatar(*before->avatar, *player.PlayerData->avatar)) {
        player.Dress();
    }
    // These run even if the avatar looks the same, because the title can change without it.
    player.ShowRelation();
    player.ShowPet();
    player.ShowEffects();
    if (isHidden) player.SetShown(false);  // a new figure or pet starts out visible
}
