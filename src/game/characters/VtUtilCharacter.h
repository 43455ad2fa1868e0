// Functions that show a character in a window's VtObjectHandler. They do nothing if the handler is null.
#pragma once

#include "engine/base/Containers.h"

class CDChar;
class VtObjectHandler;
struct GameFeed_Avatar;
struct UserDressroomItem;
struct UserProfile;
struct VtDBChar;
enum class eVtCharKind : int32_t;

namespace VtUtil {

// Shows an NPC, a pet or a bare body in its default look, with an animation.
void SetCharacterAnim(VtObjectHandler* handler, eVtCharKind kind, int32_t charId, const std::string& animName,
                      const std::string& attachedSkin = {});
// Shows another player.
void SetFriendChar(VtObjectHandler* handler, const UserProfile* profile, const List<UserDressroomItem>& equipItems);
void SetFriendChar(VtObjectHandler* handler, const VtDBChar& dbChar);
// The look that was saved with a timeline post or a guestbook entry.
std::shared_ptr<CDChar> GetSavedAvatar(const GameFeed_Avatar* avatar);
// The number of the villager in a player id such as "npc.003"; nullopt for the id of a real player.
std::optional<int32_t> ReadNpcId(std::string_view playerId);

}  // namespace VtUtil
