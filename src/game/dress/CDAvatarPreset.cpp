#include "game/dress/CDAvatarPreset.h"

#include "data/indexes/VtNetGameData.h"
#include "generated/data/DBC_AvatarInventoryExpandData.h"
#include "generated/net/dbplayer.h"
#include "generated/net/items.h"

DESCRIBE(CDAvatarPreset, Context, FIELD(mAvatarExpandId), OBSERVED(EnoughPrice))

template <class Record>
void CDAvatarPreset::Fill(const List<Record>& records) {
    mAvatarDic = {};
    for (const Record& record : records) AddAvatar(record);
    UpdateAvatarExpandId();
}

void CDAvatarPreset::SetList(const List<UserAvatar>& userAvatarList) { Fill(userAvatarList); }
void CDAvatarPreset::SetList(const List<VtDBAvatar>& userAvatarList) { Fill(userAvatarList); }

bool CDAvatarPreset::AddAvatar(const UserAvatar& userAvatar) {
    if (!mAvatarDic.Add(userAvatar.avatarId, std::make_shared<CDAvatar>())) return false;
    SetAvatar(userAvatar);
    return true;
}

bool CDAvatarPreset::AddAvatar(const VtDBAvatar& userAvatar) {
    if (!mAvatarDic.Add(userAvatar.AvatarId, std::make_shared<CDAvatar>())) return false;
    SetAvatar(userAvatar);
    return true;
}

void CDAvatarPreset::SetAvatar(const UserAvatar& userAvatar) {
    if (const Avatar avatar = GetAvatar(userAvatar.avatarId)) avatar->SetByDB(&userAvatar);
}

void CDAvatarPreset::SetAvatar(const VtDBAvatar& userAvatar) {
    if (const Avatar avatar = GetAvatar(userAvatar.AvatarId)) avatar->SetByDB(userAvatar);
}

void CDAvatarPreset::ClearAvartDic() {
    mAvatarDic = {};
    mAvatarExpandId = 1;
}

CDAvatarPreset::Avatar CDAvatarPreset::GetAvatar(int32_t avatarId) const {
    const Avatar* found = mAvatarDic.Find(avatarId);
    return found ? *found : nullptr;
}

std::vector<CDAvatarPreset::Avatar> CDAvatarPreset::GetListSortById() const {
    std::vector<Avatar> avatars;
    for (const auto& [id, avatar] : mAvatarDic) avatars.push_back(avatar);
    std::ranges::stable_sort(avatars, {}, &CDAvatar::AvatarId);
    return avatars;
}

void CDAvatarPreset::UpdateAvatarExpandId() {
    for (const Row<DBC_AvatarInventoryExpandData> step : DBC_AvatarInventoryExpandData::GetAll()) {
        if (step->MaxCnt != int32_t(mAvatarDic.size())) continue;
        mAvatarExpandId = std::max(mAvatarExpandId, step->AvatarId);
        return;
    }
}

Row<DBC_AvatarInventoryExpandData> CDAvatarPreset::GetNextExpandData() const {
    if (!VtNetGameData::Get().IsNextAvatarExpandData(mAvatarExpandId)) return nullptr;
    return DBC_AvatarInventoryExpandData::GetData(mAvatarExpandId + 1, true);
}
