/*
 * Draws one guest who has eaten from a dish, as an entry of a list. On spawning, the slot reads
 * the guest from its draw data and fills in the name, the friend mark and the face; on despawning,
 * it clears the face. A guest is either a villager or a player. A hidden player keeps the name but
 * gets another face, no photo, no friend mark and no profile to open.
 */
#include "game/social/food/VtUILayoutFoodEatFriendSlot.h"

#include "engine/asset/Fields.h"
#include "engine/asset/Messages.h"
#include "engine/ui/Label.h"
#include "game/characters/VtUtilCharacter.h"
#include "game/platform/social/VtOrrinFriendInfo.h"
#include "game/social/friends/VtUtilFriend.h"
#include "game/social/profile/CDProfileImageSlot.h"
#include "game/social/profile/VtUIFace.h"
#include "generated/data/DBC_NpcData.h"
#include "ui/widgets/VtUtilUI.h"

DESCRIBE(VtUILayoutFoodEatFriendSlot, VtUILayoutDrawItem, FIELD(m_Face), FIELD(m_friendNameLabel),
         FIELD(m_OrrinFriendWidget))
HANDLERS(VtUILayoutFoodEatFriendSlot, HANDLER(OnClick_ShowProfile))

namespace {

// The villager whose face is shown in place of a player who is blocked or whose account is gone.
constexpr const char* Nobody = "npc.003";

bool IsHidden(const CDProfileImageSlot& eater) {
    // Villagers are never hidden, so the checks meant for players are not made for them.
    return !eater.IsNpc() && (eater.IsInvalidUser() || VtUtil::IsBlockOrBlocker(eater.PlayerID()));
}

Text NameOf(const CDProfileImageSlot& eater) {
    if (!eater.IsNpc()) return eater.PlayerNickName();
    // A villager's number is read out of the player id. If that fails, or the number has no row,
    // the name is empty.
    const std::optional<int32_t> npcId = VtUtil::ReadNpcId(eater.PlayerID());
    const Row<DBC_NpcData> npc = npcId ? DBC_NpcData::GetData(*npcId, false) : nullptr;
    return npc ? npc->GetNpcName() : "";
}

}  // namespace

eVtLayoutSpawnResult VtUILayoutFoodEatFriendSlot::OnSpawnedDrawItem(VtUILayoutItem& ownerItem) {
    VtUILayoutDrawItem::OnSpawnedDrawItem(ownerItem);
    UpdateSlotState();
    return eVtLayoutSpawnResult::None;
}

void VtUILayoutFoodEatFriendSlot::OnDespawnedDrawItem() {
    VtUILayoutDrawItem::OnDespawnedDrawItem();
    ReleaseLoadedTexture();
}

void VtUILayoutFoodEatFriendSlot::UpdateSlotState() {
    const SlotData* data = GetDrawData<SlotData>();
    if (!data) return;
    const CDProfileImageSlot& eater = *data->eater;
    const bool isHidden = IsHidden(eater);
    VtUtil::SetLabelText(m_friendNameLabel.Get(), NameOf(eater));
    VtUtil::SetActive(m_OrrinFriendWidget.Get(),
                      !isHidden && !eater.IsNpc() && VtOrrinFriendInfo::Get().IsOrrinFriend(eater.PlayerID()));
    // A villager's face is shown by the id alone, without a photo. A hidden player's id and photo
    // are both replaced, so neither reaches the face.
    if (m_Face)
        m_Face->Show({.playerId = isHidden ? Nobody : eater.PlayerID(),
                      .nickname = eater.PlayerNickName(),
                      .photo = isHidden || eater.IsNpc() ? "" : eater.ProfileUrl()});
}

Text VtUILayoutFoodEatFriendSlot::playerID() const {
    const SlotData* data = GetDrawData<SlotData>();
    return data ? data->eater->PlayerID() : "";
}

void VtUILayoutFoodEatFriendSlot::OnClick_ShowProfile() {
    const SlotData* data = GetDrawData<SlotData>();
    // Checked again at the click, because the player may have been blocked since the slot was
    // drawn.
    if (data && !data->eater->IsNpc() && !IsHidden(*data->eater))
        VtUIFace::ShowProfile(data->eater->PlayerID(), data->eater->PlayerNickName());
}

void VtUILayoutFoodEatFriendSlot::ReleaseLoadedTexture() {
    if (m_Face) m_Face->Clear();
}
