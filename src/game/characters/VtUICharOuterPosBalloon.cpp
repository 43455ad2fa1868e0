#include "game/characters/VtUICharOuterPosBalloon.h"

#include "core/scene/VtCamera.h"
#include "core/settings/Constants.h"
#include "engine/asset/Fields.h"
#include "engine/ui/Sprite.h"
#include "game/field/camera/CameraCtrl.h"
#include "game/guild/chat/VtUIWindowGuildChat.h"
#include "game/guild/chat/VtUIWindowSquareChat.h"
#include "game/hud/VtUIWindowPanelhudGroupLT.h"
#include "game/server/IsLive.h"
#include "game/social/profile/VtUIFace.h"
#include "game/social/visit/VtUIWindowFriendRoomTop.h"
#include "game/timeline/images/VtUIUrlImageLoader.h"
#include "game/timeline/images/VtUtilPicture.h"
#include "generated/data/DBC_NpcData.h"
#include "ui/render/VtUIAtlasManager.h"
#include "ui/widgets/VtUtilUI.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(VtUICharOuterPosBalloon, Component, FIELD(IconGroup), FIELD(IconWidgetSprite), FIELD(Sprite_BG),
         FIELD(IconProfileSprite), FIELD(PhotoImageLoader), FIELD(BottomEdge), FIELD(Color_Character), FIELD(Color_NPC),
         FIELD(Color_SquareUser), FIELD(Color_GuildeUser))
HANDLERS(VtUICharOuterPosBalloon, HANDLER(OnClickItem))

using eDisplay = VtObjectHandler::eDisplay;

static constexpr float halfPointer = 46;  // of its width, with a margin

void VtUICharOuterPosBalloon::SetProfileIcon(const std::string& url, eDisplay displayType,
                                             OtherUserType otherUserType) {
    m_otherUserType = otherUserType;
    SetProfileIcon(url, displayType);
}

void VtUICharOuterPosBalloon::SetProfileIcon(const std::string& url, eDisplay displayType) {
    if (!IsLive()) return;
    currentUrl = url;
    if (const std::optional<Color> color = GetPlayerColor(displayType)) Sprite_BG->SetColor(*color);
    IconWidgetSprite->GetNode().SetActive(false);
    IconProfileSprite->SetActive(url.empty());
    PhotoImageLoader->GetNode().SetActive(!url.empty());
    if (!url.empty()) VtUtil::SetProfileImage(url, PhotoImageLoader.Get(), nullptr, true, true, {}, true);
}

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
    if (atlases && npc && !npc->NpcIcon.empty())
        atlases->SetSpriteInfo(IconWidgetSprite.Get(), npc->AtlasType, npc->NpcIcon);
}

void VtUICharOuterPosBalloon::OnCreated() {
    std::erase(all, nullptr);
    all.emplace_back(this);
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

// Of the pointers that would cover one another, at one edge or around a corner, the earlier ones keep their places, and
// the others stand beside them.
float VtUICharOuterPosBalloon::FindRoom(float place, float edge, float least, float most) {
    constexpr glm::vec2 size(0.125f, 0.07f), fromTip(0.08f, 0.045f);  // of a pointer, as parts of the screen
    const int along = outerSide == OuterSide::LEFT || outerSide == OuterSide::RIGHT ? 1 : 0, across = 1 - along;
    place = std::clamp(place, least, most);
    middle[across] = edge < 0.5f ? edge + fromTip[across] : edge - fromTip[across];
    const float step = place + size[along] > most ? -size[along] : size[along];
    for (const Ref<VtUICharOuterPosBalloon>& other : all) {
        if (other == this) break;
        if (!other || !other->GetNode().IsActiveInScene()) continue;
        middle[along] = place;
        const glm::vec2 apart = glm::abs(other->middle - middle);
        if (apart.x < size.x && apart.y < size.y) place = other->middle[along] + step;
    }
    return middle[along] = std::clamp(place, least, most);
}

// The lowest place: above the main menu, and in a shared field above the chat, unless that covers the screen.
float VtUICharOuterPosBalloon::FindBottom(const Camera& camera) const {
    using Chat = VtUIWindowChannelChat;
    for (const Chat* chat : {static_cast<const Chat*>(VtUIMode::WindowSquareChatlist().IfShown()),
                             static_cast<const Chat*>(VtUIMode::WindowGuildChat().IfShown())})
        if (chat && chat->chatWidget && chat->mChatBGSize != Chat::eChatBgSize::Max) {
            const UIWidget& panel = *chat->chatWidget;
            const glm::vec3 above = panel.GetNode().ToWorld({0, float(panel.GetHeight()) / 2 + halfPointer, 0});
            return std::max(BottomEdge, camera.WorldToViewport(VtCamera::UIPos_To_FieldPos(above, true)).y);
        }
    return BottomEdge;
}

// The highest place at the left edge, and the leftmost at the upper one: beside the HUD's column of icons.
glm::vec2 VtUICharOuterPosBalloon::FindCorner(const Camera& camera, float top) const {
    const VtUIWindowPanelhudGroupLT* column = VtUIMode::WindowPanelhudGroupLT().IfShown();
    if (!column) return {0, top};
    constexpr float halfWidth = 46;
    const glm::vec3 corner = camera.WorldToViewport(VtCamera::UIPos_To_FieldPos(column->GetCorner(halfWidth), true));
    return {corner.x, std::clamp(corner.y, BottomEdge, top)};
}

// The lowest and the highest place at a side edge. In a visit, they leave out the button that leads on to a neighbour.
glm::vec2 VtUICharOuterPosBalloon::FindStretch(const Camera& camera, float place, float bottom, float top) const {
    const VtUIWindowFriendRoomTop* visit = VtUIMode::WindowFriendRoomTop().IfShown();
    const VtUIFace* neighbour = !visit                         ? nullptr
                                : outerSide == OuterSide::LEFT ? visit->PrevFace.Get()
                                                               : visit->NextFace.Get();
    if (!neighbour || !neighbour->GetNode().IsActiveInScene()) return {bottom, top};
    const auto heightAt = [&](float fromFace) {
        const glm::vec3 point = neighbour->GetNode().ToWorld({0, fromFace, 0});
        return camera.WorldToViewport(VtCamera::UIPos_To_FieldPos(point, true)).y;
    };
    const float below = heightAt(-72 - halfPointer), above = heightAt(62 + halfPointer);
    return place < (below + above) / 2 ? glm::vec2(bottom, below) : glm::vec2(above, top);
}

void VtUICharOuterPosBalloon::SetRotation(const glm::vec3& target, OuterSide side) {
    constexpr float top = 0.85f;  // below the HUD
    outerSide = side;
    float degrees = 0;  // clockwise, from pointing up
    if (const Camera* camera = side != OuterSide::None ? VtCamera::FieldCamera.Get() : nullptr) {
        glm::vec3 place = camera->WorldToViewport(target);
        const float bottom = FindBottom(*camera);
        const bool isByHud = side == OuterSide::TOP || side == OuterSide::LEFT;
        const glm::vec2 corner = isByHud ? FindCorner(*camera, top) : glm::vec2(0, top);
        if (side == OuterSide::TOP || side == OuterSide::BOTTOM) {
            degrees = side == OuterSide::TOP ? 0 : 180;
            place.y = side == OuterSide::TOP ? top : bottom;
            constexpr float halfWidth = 0.0625f;  // of a pointer, as a part of the screen
            place.x = FindRoom(place.x, place.y, std::max(corner.x, halfWidth), 1 - halfWidth);
        } else {
            const bool isAbove = place.y > 1.1f, isBelow = place.y < -0.1f, isLeft = side == OuterSide::LEFT;
            degrees = (isAbove ? 45.f : isBelow ? 135.f : 90.f) * (isLeft ? -1.f : 1.f);
            place.x = isLeft ? 0 : 1;
            place.y = isAbove ? corner.y : isBelow ? bottom : place.y;
            const glm::vec2 stretch = FindStretch(*camera, place.y, bottom, corner.y);
            place.y = FindRoom(place.y, place.x, stretch.x, stretch.y);
        }
        GetNode().SetPosition(VtCamera::FieldPos_To_UIPos(camera->ViewportToWorld(place), true));
    }
    if (std::exchange(shownDegrees, degrees) == degrees) return;
    GetNode().SetLocalAngles({0, 0, -degrees});
    IconGroup->SetLocalAngles({0, 0, degrees});
}

void VtUICharOuterPosBalloon::OnClickItem() {
    if (!Constants::IsStartTutorial && targetHandler && CameraCtrl::instance)
        CameraCtrl::instance->FocusTarget(targetHandler->GetNode(), 0);
}
