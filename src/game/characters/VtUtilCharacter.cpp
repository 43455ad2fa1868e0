/*
 * Builds a look and hands it to a handler's InitCustomObject. SetCharacterAnim makes a default
 * look from a kind and an id, while both SetFriendChar functions fill a CDChar from a player's
 * data and share ShowPlayer. ReadNpcId and GetSavedAvatar work without a handler.
 */
#include "game/characters/VtUtilCharacter.h"

#include "core/text/ReadNumber.h"
#include "core/text/VtUtilText.h"
#include "game/characters/VtObjectHandler.h"
#include "game/dress/CDChar.h"
#include "game/dress/VtCharLookDefault.h"

namespace {

void ShowPlayer(VtObjectHandler& handler, std::shared_ptr<CDChar> look) {
    constexpr auto custom = VtObjectHandler::eDisplay::CustomCharWithID;
    // The display type is set only if it differs, and before the look goes in.
    if (handler.DisplayType != custom) handler.SetDisplayType(custom);
    handler.InitCustomObject(std::move(look));
}

}  // namespace

void VtUtil::SetCharacterAnim(VtObjectHandler* handler, eVtCharKind kind, int32_t charId, const std::string& animName,
                              const std::string& attachedSkin) {
    if (!handler) return;
    handler->InitCustomObject(std::make_shared<VtCharLookDefault>(kind, charId, 0, 0));
    handler->SettingStartAnimInfo(animName, attachedSkin);
}

void VtUtil::SetFriendChar(VtObjectHandler* handler, const UserProfile* profile,
                           const List<UserDressroomItem>& equipItems) {
    if (!handler) return;
    const auto look = std::make_shared<CDChar>();
    look->SetByDB(profile, equipItems);
    ShowPlayer(*handler, look);
}

void VtUtil::SetFriendChar(VtObjectHandler* handler, const VtDBChar& dbChar) {
    if (!handler) return;
    const auto look = std::make_shared<CDChar>();
    look->SetByDB(dbChar);
    ShowPlayer(*handler, look);
}

std::optional<int32_t> VtUtil::ReadNpcId(std::string_view playerId) {
    std::vector<std::string> pieces = GetSplitListByString(playerId, '.');
    // Empty pieces are dropped, so "npc..003" reads like "npc.003". Pieces after the second are
    // ignored, and an id with fewer than two gives nullopt.
    std::erase(pieces, "");
    return pieces.size() >= 2 && pieces[0] == "npc" ? ReadNumber<int32_t>(pieces[1]) : std::nullopt;
}

std::shared_ptr<CDChar> VtUtil::GetSavedAvatar(const GameFeed_Avatar* avatar) {
    const auto look = std::make_shared<CDChar>();
    look->SetByDB(avatar);
    return look;
}
