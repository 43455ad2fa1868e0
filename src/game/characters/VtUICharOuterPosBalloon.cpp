/*
 * Fills the balloon with a player's picture or an NPC's icon, and turns it to point outwards from
 * the screen. The last url, NPC id and OtherUserType are kept, so that SetActive can fill the
 * balloon again when it is shown after being hidden. Which filler it then calls depends on the
 * DisplayType of targetHandler.
 */
#include "game/characters/VtUICharOuterPosBalloon.h"

#include "core/settings/Constants.h"
#include "engine/asset/Fields.h"
#include "engine/ui/Sprite.h"
#include "game/field/camera/CameraCtrl.h"
#include "game/pictures/VtUIUrlImageLoader.h"
#include "game/pictures/VtUtilPicture.h"
#include "game/server/IsLive.h"
#include "generated/data/DBC_NpcData.h"
#include "ui/render/VtUIAtlasManager.h"
#include "ui/widgets/VtUtilUI.h"

DESCRIBE(VtUICharOuterPosBalloon, VtUIOuterPointer, FIELD(IconGroup), FIELD(IconWidgetSprite), FIELD(Sprite_BG),
         FIELD(IconProfileSprite), FIELD(MyHead), FIELD(PhotoImageLoader), FIELD(Color_Character), FIELD(Color_NPC),
         FIELD(Color_SquareUser), FIELD(Color_GuildeUser))
HANDLERS(VtUICharOuterPosBalloon, HANDLER(OnClickItem))

using eDisplay = VtObjectHandler::eDisplay;

void VtUICharOuterPosBalloon::SetProfileIcon(const std::string& url, eDisplay displayType,
                                             OtherUserType otherUserType) {
    // Stored first, because GetPlayerColor reads it in the call below. Calls without this argument
    // keep the earlier value.
    m_otherUserType = otherUserType;
    SetProfileIcon(url, displayType);
}

void VtUICharOuterPosBalloon::SetProfileIcon(const std::string& url, eDisplay displayType) {
    if (!IsLive()) return;
    currentUrl = url;
    if (const std::optional<Color> color = GetPlayerColor(displayType)) Sprite_BG->SetColor(*color);
    IconWidgetSprite->GetNode().SetActive(false);
    const bool isMe = displayType == eDisplay::MyChar;
    // One of three pictures is chosen: the photo if there is a url, otherwise MyHead for the
    // player's own character and IconProfileSprite for others.
    VtUtil::SetActive(MyHead.Get(), url.empty() && isMe);
    IconProfileSprite->SetActive(url.empty() && !isMe);
    PhotoImageLoader->GetNode().SetActive(!url.empty());
    if (!url.empty()) VtUtil::SetProfileImage(url, PhotoImageLoader.Get(), nullptr, true, true, {}, true);
}

// For Both, Color_SquareUser wins in either display type. A SquareChar with None gets nullopt,
// which leaves the background's colour as it was.
std::optional<Color> VtUICharOuterPosBalloon::GetPlayerColor(eDisplay displayType) const {
    using enum OtherUserType;
    if (displayType == eDisplay::GuildChar) return m_otherUserType == Both ? Color_SquareUser : Color_GuildeUser;
    if (displayType != eDisplay::SquareChar) return Color_Character;
    if (m_otherUserType == None) return std::nullopt;
    return m_otherUserType == Guild ? Color_GuildeUser : Color_SquareUser;
}

void VtUICharOuterPosBalloon::SetProfileIcon_NPC(int32_t npcId) {
    currentNpcId = npcId;
    Sprite_BG->SetColor(Color_NPC);
    IconWidgetSprite->GetNode().SetActive(true);
    IconProfileSprite->SetActive(false);
    PhotoImageLoader->GetNode().SetActive(false);
    const Row<DBC_NpcData> npc = npcId != 0 ? DBC_NpcData::GetData(npcId, true) : nullptr;
    const VtUIAtlasManager* atlases = VtUIAtlasManager::Get();
    // Without a row or an icon name, the sprite keeps what it showed before.
    if (atlases && npc && !npc->NpcIcon.empty())
        atlases->SetSpriteInfo(IconWidgetSprite.Get(), npc->AtlasType, npc->NpcIcon);
}

void VtUICharOuterPosBalloon::SetActive(bool flag) {
    if (GetNode().IsActive() == flag) return;
    GetNode().SetActive(flag);
    if (!flag || !targetHandler) return;
    if (targetHandler->DisplayType == eDisplay::Npc)
        SetProfileIcon_NPC(currentNpcId);
    else
        SetProfileIcon(currentUrl, targetHandler->DisplayType);
}

void VtUICharOuterPosBalloon::SetRotation(const glm::vec3& target, OuterSide side) {
    const float degrees = MoveToEdge(target, side);
    // Stores the new angle and compares it with the old one, so an unchanged angle skips both
    // turns.
    if (std::exchange(shownDegrees, degrees) == degrees) return;
    // The two turns cancel out for the icon: at 90 degrees the balloon gets -90 and IconGroup 90.
    GetNode().SetLocalAngles({0, 0, -degrees});
    IconGroup->SetLocalAngles({0, 0, degrees});
}

void VtUICharOuterPosBalloon::OnClickItem() {
    if (!Constants::IsStartTutorial && targetHandler && CameraCtrl::instance)
        CameraCtrl::instance->FocusTarget(targetHandler->GetNode(), 0);
}
