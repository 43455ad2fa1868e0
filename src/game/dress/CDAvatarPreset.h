// The list of the player's avatars. The list is loaded when a window first needs it. CDUser::Avatar is a copy of the
// avatar in use.
#pragma once

#include "data/store/Row.h"
#include "game/dress/CDAvatar.h"
#include "game/player/SharedContext.h"

struct DBC_AvatarInventoryExpandData;

class CDAvatarPreset final : public Context, public SharedContext<CDAvatarPreset> {
    CLASS_TYPE(CDAvatarPreset)

public:
    using Avatar = std::shared_ptr<CDAvatar>;

    // Replace the avatars. If two records have the same id, the second is skipped.
    void SetList(const List<UserAvatar>& userAvatarList);
    void SetList(const List<VtDBAvatar>& userAvatarList);
    // Add an avatar. False if there is one with the record's id already.
    bool AddAvatar(const UserAvatar& userAvatar);
    bool AddAvatar(const VtDBAvatar& userAvatar);
    // Updates the avatar that has the record's id, if there is one.
    void SetAvatar(const UserAvatar& userAvatar);
    void SetAvatar(const VtDBAvatar& userAvatar);
    // Forgets the avatars, so that the preset window asks the server again.
    void ClearAvartDic();

    Avatar GetAvatar(int32_t avatarId) const;  // or null
    std::vector<Avatar> GetListSortById() const;
    const Dict<int32_t, Avatar>& AvatarDic() const { return mAvatarDic; }

    // The id of the player's latest storage expansion. For a new player, the id is 1.
    int32_t AvatarExpandId() const { return mAvatarExpandId; }
    void UpdateAvatarExpandId();
    // The storage expansion that can be bought next, or null.
    Row<DBC_AvatarInventoryExpandData> GetNextExpandData() const;
    OBSERVABLE(bool, EnoughPrice, true)  // whether the player can pay for the next expansion

private:
    template <class Record>
    void Fill(const List<Record>& records);

    int32_t mAvatarExpandId = 1;
    Dict<int32_t, Avatar> mAvatarDic;
};
