#include "game/field/balloons/VtUIOuterPointer.h"

#include "core/scene/VtCamera.h"
#include "engine/asset/Fields.h"
#include "engine/physics/Collider.h"
#include "engine/scene/Clock.h"
#include "engine/ui/UIWidget.h"
#include "game/channel/chat/VtUIWindowGuildChat.h"
#include "game/channel/chat/VtUIWindowSquareChat.h"
#include "game/field/balloons/VtUIPanelFieldBalloon.h"
#include "game/hud/VtUIWindowPanelhudGroupLT.h"
#include "game/social/profile/VtUIFace.h"
#include "game/social/visit/VtUIWindowFriendRoomTop.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(VtUIOuterPointer, Component, FIELD(Pointer))

namespace {

constexpr float HalfWidth = 32;                       // half a marker's width, with a margin
constexpr float BelowHud = 186, AboveMainMenu = 176;  // from the screen's upper and lower edge
constexpr float FromSide = 20;                        // a marker's distance from the left or right edge
constexpr float ScreensPerSecond = 1;                 // how fast a marker slides to another place

// Returns the free place that is nearest to `wanted`. A place is free if no stretch in `taken` contains it.
std::optional<float> FindFree(float wanted, glm::vec2 within, const std::vector<glm::vec2>& taken) {
    std::optional<float> nearest;
    const auto offer = [&](float place) {
        const bool isFree = place >= within.x && place <= within.y &&
                            std::ranges::none_of(taken, [&](glm::vec2 one) { return place > one.x && place < one.y; });
        if (isFree && (!nearest || std::abs(place - wanted) < std::abs(*nearest - wanted))) nearest = place;
    };
    offer(wanted);
    for (const glm::vec2& one : taken) offer(one.x), offer(one.y);
    return nearest;
}

// Like FindFree, but avoids small moves away from `present`.
std::optional<float> FindNearby(float wanted, float present, glm::vec2 within, const std::vector<glm::vec2>& taken) {
    // While the marker's present place is free, the marker moves only if that brings it closer to `wanted` by at least
    // this fraction of the screen.
    constexpr float Hardly = 0.05f;
    const std::optional<float> nearest = FindFree(wanted, within, taken), here = FindFree(present, within, taken);
    return here && std::abs(*here - wanted) < std::abs(*nearest - wanted) + Hardly ? here : nearest;
}

}  // namespace

void VtUIOuterPointer::OnCreated() {
    std::erase(all, nullptr);
    all.emplace_back(this);
}

glm::vec2 VtUIOuterPointer::PartOfScreen(glm::vec2 size) const {
    const Camera* camera = VtCamera::mHudCamera.Get();
    const Node* parent = GetNode().GetParent();
    if (!camera || !parent) return glm::vec2(0);
    return camera->WorldToViewport(parent->ToWorld({size, 0})) - camera->WorldToViewport(parent->ToWorld(glm::vec3(0)));
}

void VtUIOuterPointer::TakeTaps(bool wanted) {
    Collider* collider = Pointer ? Pointer->Get<Collider>() : nullptr;
    if (!collider || collider->IsEnabled() == wanted) return;
    collider->SetEnabled(wanted);
    Pointer->SetAlpha(wanted ? 1 : 0.5f);
}

// Returns a place for the marker along the screen's edge, where no older marker covers it. While the view stands still,
// the marker also avoids everything that the player may want to tap.
float VtUIOuterPointer::FindRoom(float wanted, float edge, glm::vec2 stretch) {
    const int along = outerSide == OuterSide::LEFT || outerSide == OuterSide::RIGHT ? 1 : 0, across = 1 - along;
    const glm::vec2 half = PartOfScreen(glm::vec2(HalfWidth)), reach = PartOfScreen(glm::vec2(Reach));
    middle[across] = edge < 0.5f ? edge + reach[across] : edge - reach[across];
    taken.clear();
    const auto keepOff = [&](glm::vec2 low, glm::vec2 high) {
        if (middle[across] > low[across] - half[across] && middle[across] < high[across] + half[across])
            taken.emplace_back(low[along] - half[along], high[along] + half[along]);
    };
    for (const Ref<VtUIOuterPointer>& other : all) {
        if (other == this) break;
        if (other && other->GetNode().IsActiveInScene()) keepOff(other->middle - half, other->middle + half);
    }
    const auto within = [&](float place) { return std::clamp(place, stretch.x, std::max(stretch.x, stretch.y)); };
    wanted = within(wanted);
    const bool wasHere = WasAtThisEdge();
    const float present = within(wasHere ? wanted + detour : wanted);
    VtUIPanelFieldBalloon* overlay = VtUIPanelFieldBalloon::instance.Get();
    if (wasHere && overlay && overlay->IsViewMoving()) {
        middle[along] = FindFree(present, stretch, taken).value_or(present);
    } else {
        const size_t pointers = taken.size();
        if (overlay)
            for (const Rect& area : overlay->GetTapAreas()) keepOff({area.x, area.y}, {area.Right(), area.Top()});
        const std::optional<float> free = FindNearby(wanted, present, stretch, taken);
        TakeTaps(free.has_value());
        // If there is no free place, FindFree searches again. It then avoids the other markers, but not the tap areas.
        taken.resize(pointers);
        middle[along] = free ? *free : FindFree(wanted, stretch, taken).value_or(wanted);
    }
    const float step = ScreensPerSecond * Clock::UnscaledFrameTime(), wantedDetour = middle[along] - wanted;
    detour = wasHere ? std::clamp(wantedDetour, detour - step, detour + step) : wantedDetour;
    return within(wanted + detour);
}

bool VtUIOuterPointer::WasAtThisEdge() {
    const bool wasShown = std::exchange(lastMove, Clock::FrameNumber()) >= Clock::FrameNumber() - 1;
    return std::exchange(lastSide, outerSide) == outerSide && wasShown;
}

// Returns the lowest y for a marker's icon at the screen's edge. The icon stays above the main menu and the chat, but
// may cover a chat that fills the screen.
float VtUIOuterPointer::FindBottom(const Camera& camera) const {
    using Chat = VtUIWindowChannelChat;
    const float menu = PartOfScreen({0, AboveMainMenu}).y;
    for (const Chat* chat : {static_cast<const Chat*>(VtUIMode::WindowSquareChatlist().IfShown()),
                             static_cast<const Chat*>(VtUIMode::WindowGuildChat().IfShown())})
        if (chat && chat->chatWidget && chat->mChatBGSize != Chat::eChatBgSize::Max) {
            const UIWidget& panel = *chat->chatWidget;
            const glm::vec3 above = panel.GetNode().ToWorld({0, float(panel.GetHeight()) / 2 + HalfWidth, 0});
            return std::max(menu, camera.WorldToViewport(VtCamera::UIPos_To_FieldPos(above, true)).y);
        }
    return menu;
}

// A marker's icon must not cover the HUD's icons at the upper left. Returns the smallest x for a marker at the upper
// edge, and the greatest y for a marker at the left edge.
glm::vec2 VtUIOuterPointer::FindCorner(const Camera& camera, float top, float bottom) const {
    const VtUIWindowPanelhudGroupLT* column = VtUIMode::WindowPanelhudGroupLT().IfShown();
    if (!column) return {0, top};
    const glm::vec3 corner = camera.WorldToViewport(VtCamera::UIPos_To_FieldPos(column->GetCorner(HalfWidth), true));
    return {corner.x, std::clamp(corner.y, bottom, top)};
}

// Returns the lowest and the highest place for a marker at the left or right edge. On a visit, this edge can have a
// button that leads to another friend. The marker then stays above or below the button.
glm::vec2 VtUIOuterPointer::FindStretch(const Camera& camera, float place, float bottom, float top) const {
    const VtUIWindowFriendRoomTop* visit = VtUIMode::WindowFriendRoomTop().IfShown();
    const VtUIFace* neighbour = !visit                         ? nullptr
                                : outerSide == OuterSide::LEFT ? visit->PrevFace.Get()
                                                               : visit->NextFace.Get();
    if (!neighbour || !neighbour->GetNode().IsActiveInScene()) return {bottom, top};
    const auto heightAt = [&](float fromFace) {
        const glm::vec3 point = neighbour->GetNode().ToWorld({0, fromFace, 0});
        return camera.WorldToViewport(VtCamera::UIPos_To_FieldPos(point, true)).y;
    };
    const float below = heightAt(-72 - HalfWidth), above = heightAt(62 + HalfWidth);
    return place < (below + above) / 2 ? glm::vec2(bottom, below) : glm::vec2(above, top);
}

// Shows the marker after its target has been out of view for a moment. Without this delay, markers would flash up when
// a window closes, because the camera often looks elsewhere for some frames.
void VtUIOuterPointer::ShowAfterDelay() {
    constexpr float DelaySeconds = 0.15f;
    if (!Pointer || !GetNode().IsActiveInScene()) return;
    const bool wasSeen = std::exchange(lastSeen, Clock::FrameNumber()) >= Clock::FrameNumber() - 1;
    seenSeconds = wasSeen ? seenSeconds + Clock::UnscaledFrameTime() : 0;
    Pointer->GetNode().SetActive(seenSeconds >= DelaySeconds);
}

float VtUIOuterPointer::MoveToEdge(const glm::vec3& target, OuterSide side) {
    ShowAfterDelay();
    outerSide = side;
    const Camera* camera = VtCamera::FieldCamera.Get();
    if (!camera || side == OuterSide::None) return 0;
    float degrees = 0;
    glm::vec3 place = camera->WorldToViewport(target);
    const float top = 1 - PartOfScreen({0, BelowHud}).y, bottom = FindBottom(*camera);
    const bool isByHud = side == OuterSide::TOP || side == OuterSide::LEFT;
    const glm::vec2 corner = isByHud ? FindCorner(*camera, top, bottom) : glm::vec2(0, top);
    if (side == OuterSide::TOP || side == OuterSide::BOTTOM) {
        degrees = side == OuterSide::TOP ? 0 : 180;
        place.y = side == OuterSide::TOP ? top : bottom;
        const float half = PartOfScreen({HalfWidth, 0}).x;
        place.x = FindRoom(place.x, place.y, {std::max(corner.x, half), 1 - half});
    } else {
        const bool isAbove = place.y > 1.1f, isBelow = place.y < -0.1f, isLeft = side == OuterSide::LEFT;
        degrees = (isAbove ? 45.f : isBelow ? 135.f : 90.f) * (isLeft ? -1.f : 1.f);
        place.x = isLeft ? PartOfScreen({FromSide, 0}).x : 1 - PartOfScreen({FromSide, 0}).x;
        place.y = isAbove ? corner.y : isBelow ? bottom : place.y;
        place.y = FindRoom(place.y, place.x, FindStretch(*camera, place.y, bottom, corner.y));
    }
    GetNode().SetPosition(VtCamera::FieldPos_To_UIPos(camera->ViewportToWorld(place), true));
    return degrees;
}
