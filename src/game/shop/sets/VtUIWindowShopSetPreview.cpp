/*
 * Shows one picture over the whole screen and lets the player move and enlarge it. Each way of
 * opening the window puts the picture's node back to the centre at scale 1 and hands the picture
 * to m_UrlLoader. A home's picture also leaves its size in pictureSize, from which the widget is
 * fitted to the screen on each update. VtUIShopSetPreviewCtrl turns drags, the wheel and pinches
 * into calls to the window above it, which clamps the position and the scale.
 */
#include "game/shop/sets/VtUIWindowShopSetPreview.h"

#include "engine/asset/Fields.h"
#include "engine/gfx/Texture.h"
#include "engine/ui/Panel.h"
#include "engine/ui/UIWidget.h"
#include "game/pictures/VtUIUrlImageLoader.h"
#include "game/pictures/VtUtilPicture.h"

DESCRIBE(VtUIWindowShopSetPreview, VtUIWindow, FIELD(m_UrlLoader), FIELD(Widget), FIELD(SCALE_MIN_VALUE),
         FIELD(SCALE_MAX_VALUE), FIELD(MOVE_RANGE_X_VALUE), FIELD(MOVE_RANGE_Y_VALUE))
DESCRIBE(VtUIShopSetPreviewCtrl, Component, FIELD(scrollWheelValue), FIELD(scrollWheelFactor))

void VtUIWindowShopSetPreview::SetPreviewWindow(const std::string& PreviewResUrlName) {
    if (!m_UrlLoader) return;
    ShowWhole();
    ShowWindow();
    VtUtil::SetProfileImage(PreviewResUrlName, m_UrlLoader.Get(), nullptr, false);
}

void VtUIWindowShopSetPreview::SetFieldImage(Ref<Texture> texture) {
    if (!m_UrlLoader || !texture) return;
    TakeProportions(texture);
    ShowWhole();
    ShowWindow();
    m_UrlLoader->SetProfileTexture(texture, false);
}

void VtUIWindowShopSetPreview::SetFieldImage(const std::string& address) {
    if (!m_UrlLoader) return;
    ShowWhole();
    ShowWindow();
    // The size isn't known until the picture has been loaded, so TakeProportions is passed along
    // as the callback.
    VtUtil::SetProfileImage(address, m_UrlLoader.Get(), nullptr, false, true,
                            {this, &VtUIWindowShopSetPreview::TakeProportions});
}

void VtUIWindowShopSetPreview::TakeProportions(Ref<Texture> picture) {
    if (!picture) return;
    pictureSize = {picture->GetWidth(), picture->GetHeight()};
    FitToScreen();
}

void VtUIWindowShopSetPreview::FitToScreen() {
    // The size stays zero until a home's picture has been measured. Leaving here also avoids a
    // division by zero below.
    if (!Widget || !basePanel() || pictureSize.x <= 0 || pictureSize.y <= 0) return;
    constexpr float margins = 40;
    const glm::vec2 room = basePanel()->GetAnchorArea().Size() - margins;
    // The smaller ratio makes both sides fit. In a panel of 1920 by 1080 the room is 1880 by 1040,
    // so a picture of 520 by 520 is doubled to 1040 by 1040.
    Widget->SetSize(glm::ivec2(pictureSize * std::min(room.x / pictureSize.x, room.y / pictureSize.y)));
}

void VtUIWindowShopSetPreview::OnUpdateUI() {
    VtUIWindow::OnUpdateUI();
    FitToScreen();
}

void VtUIWindowShopSetPreview::ShowWhole() {
    m_UrlLoader->GetNode().SetLocalPosition(glm::vec3(0));
    m_UrlLoader->GetNode().SetLocalScale(glm::vec3(1));
}

void VtUIWindowShopSetPreview::OnMovePreview(float dx, float dy) {
    if (!m_UrlLoader) return;
    Node& picture = m_UrlLoader->GetNode();
    // The range grows in whole steps of the scale: with a value of 500 it is still 500 at scale
    // 1.9 and becomes 1000 at scale 2.
    const glm::vec2 range = glm::vec2(MOVE_RANGE_X_VALUE, MOVE_RANGE_Y_VALUE) * std::trunc(picture.GetLocalScale().x);
    picture.SetLocalPosition({glm::clamp(glm::vec2(picture.GetLocalPosition()) + glm::vec2(dx, dy), -range, range), 1});
}

void VtUIWindowShopSetPreview::OnScalePreview(float delta) {
    if (!m_UrlLoader) return;
    Node& picture = m_UrlLoader->GetNode();
    const glm::vec2 scale = glm::vec2(picture.GetLocalScale()) + delta;
    // The clamp stops a step at the limit: with a maximum of 5, a scale of 4.95 plus 0.1 gives 5.
    picture.SetLocalScale({glm::clamp(scale, float(SCALE_MIN_VALUE), float(SCALE_MAX_VALUE)), 1});
}

void VtUIWindowShopSetPreview::OnHideAfter() {
    VtUIWindow::OnHideAfter();
    if (m_UrlLoader) m_UrlLoader->ReleaseLoadedTexture();
}

void VtUIShopSetPreviewCtrl::OnDrag(glm::vec2 delta) {
    if (auto* window = GetAbove<VtUIWindowShopSetPreview>()) window->OnMovePreview(delta.x, delta.y);
}

void VtUIShopSetPreviewCtrl::OnScroll(float delta) {
    if (auto* window = GetAbove<VtUIWindowShopSetPreview>()) window->OnScalePreview(scrollWheelFactor * delta);
}

void VtUIShopSetPreviewCtrl::OnFrame() {
    std::vector<glm::vec2> fingers;
    // The comparison relies on the order of the Phase values, in which the phases of a finger
    // still on the screen come before Ended.
    for (const auto& touch : Touch::GetAll())
        if (touch->id >= 0 && touch->phase < TouchPoint::Phase::Ended) fingers.push_back(touch->position);
    if (fingers.size() < 2) return;
    const float before = std::exchange(touchDist, glm::distance(fingers[0], fingers[1]));
    // Only the direction of the change counts, not its size: going from 300 to 301 enlarges the
    // picture as much as going from 300 to 340.
    if (touchDist != before) OnScroll((touchDist > before ? scrollWheelValue : -scrollWheelValue) * scrollWheelFactor);
}
