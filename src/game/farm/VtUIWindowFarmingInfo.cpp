/*
 * Fills a shared data object, places a small window and shows it. The seed, pet food and lock
 * tooltips and the seed's drag guide all write to the one CDFarmData, so the latest call decides
 * what it holds; the potion tooltip uses CDAmpouleData. The tooltips bind that data to their
 * widgets in OnShowAfter, once the window is open. VtUIHiddenByCardInfo checks these tooltips and
 * hides its own widgets while one covers them. The drag guide needs no context, because it only
 * moves an icon, a step further on each OnUpdateUI.
 */
#include "game/farm/VtUIWindowFarmingInfo.h"

#include "engine/asset/Fields.h"
#include "engine/scene/Clock.h"
#include "engine/ui/Sprite.h"
#include "game/farm/CDFarmData.h"
#include "game/player/CDUser.h"
#include "game/player/Me.h"
#include "generated/data/DBC_FarmData.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/data/DBC_PetFoodType.h"
#include "generated/enums/Type_FarmType.h"
#include "ui/render/VtUtilAtlas.h"
#include "ui/window/VtUIMode.h"

// These four have no fields for the layout to set. The drag guide lists its icon and its timing,
// so the layout can replace the defaults from the header.
DESCRIBE_EMPTY(VtUIWindowFarmingInfo, VtUIWindowToolTip)
DESCRIBE_EMPTY(VtUIWindowFarmingOpenCondition, VtUIWindowToolTip)
DESCRIBE_EMPTY(VtUIWindowAmpouleInfo, VtUIWindowToolTip)
DESCRIBE_EMPTY(VtUIHiddenByCardInfo, Component)
DESCRIBE(VtUIWindowFarmingDragGuide, VtUIWindow, FIELD(IconSprite), FIELD(DraggingDuration), FIELD(DraggingMethod),
         FIELD(DraggingCurve))

// Fills the window and then moves it onto the screen. The order matters, because the text changes the window's size.
static void ShowContext(VtUIWindow& window, std::shared_ptr<Context> context) {
    window.SetContext(std::move(context));
    window.EventExecuteUpdateInfo();
    window.SetRestrictInCamera(window.GetNode(), true);
}

void VtUIWindowFarmingInfo::ShowFarmingInfo(const DBC_FarmData& row, Node& target, eVtUITooltipOption option,
                                            Pivot pivot) {
    // The data has to be filled before ShowAt, which binds it at once if the window is already
    // open.
    CDFarmData::Get()->InitFarmData(row);
    ShowAt(target, option, pivot);
}

void VtUIWindowFarmingInfo::ShowPetFoodInfo(Row<DBC_ItemData> item, Node& target, eVtUITooltipOption option,
                                            Pivot pivot) {
    // The item's UseAloneValue is the key into the pet food table. A null item gives a null food,
    // so the next check covers both, and an early return leaves the shared data as it was.
    const Row<DBC_PetFoodType> food = item ? DBC_PetFoodType::GetData(item->UseAloneValue, false) : nullptr;
    if (!food || !CDUser::Mine()) return;
    CDFarmData::Get()->InitData(item->GetName(), item->GetDesc(), food->PetEatAddExp, food->PetEatCoolTime,
                                CDUser::Mine()->GetItemCurrentCount(item->ItemId));
    ShowAt(target, option, pivot);
}

void VtUIWindowFarmingInfo::ShowAt(Node& target, eVtUITooltipOption option, Pivot pivot) {
    SetFollowTrans(target, option, pivot);
    // An open window gets its new content here; one that is just opening gets it in OnShowAfter.
    if (IsShowWindow()) ShowContext(*this, CDFarmData::Get());
    ShowWindow();
}

void VtUIWindowFarmingInfo::OnShowAfter() {
    VtUIWindowToolTip::OnShowAfter();
    // Goes back to the anchor first, so that the shift onto the screen at the end of ShowContext
    // is the last move and is not undone.
    ReturnToAnchor();
    ShowContext(*this, CDFarmData::Get());
}

void VtUIWindowFarmingOpenCondition::ShowFarmingOpenCondition(const DBC_FarmData& row, const glm::vec3& position) {
    CDFarmData::Get()->InitFarmData(row);
    // This tooltip stands at a fixed position and follows no node, so its OnShowAfter has no
    // anchor to return to.
    MoveTo(position);
    if (IsShowWindow()) ShowContext(*this, CDFarmData::Get());
    ShowWindow();
}

void VtUIWindowFarmingOpenCondition::OnShowAfter() {
    VtUIWindowToolTip::OnShowAfter();
    ShowContext(*this, CDFarmData::Get());
}

void VtUIWindowAmpouleInfo::ShowAmpouleInfo(const DBC_ItemData& potion, Node& target, eVtUITooltipOption option,
                                            Pivot pivot) {
    // Stored first, because the count below is looked up by it and later calls of UpdateInfo rely
    // on it.
    AmpouleItemId = potion.ItemId;
    SetFollowTrans(target, option, pivot);
    CDAmpouleData::Get()->InitAmpouleData(potion, CountMine(AmpouleItemId, true, true));
    ShowWindow();
}

void VtUIWindowAmpouleInfo::SetCount(int32_t count) {
    // An id of 0 means that no potion has been shown yet, so there is no count to change.
    if (AmpouleItemId > 0) CDAmpouleData::Get()->SetItemCurrentCount(count);
}

void VtUIWindowAmpouleInfo::UpdateInfo() {
    if (AmpouleItemId > 0) SetCount(CountMine(AmpouleItemId, true, true));
}

void VtUIWindowAmpouleInfo::OnShowAfter() {
    VtUIWindowToolTip::OnShowAfter();
    ReturnToAnchor();
    ShowContext(*this, CDAmpouleData::Get());
}

void VtUIHiddenByCardInfo::OnLateFrame() {
    UIRect* area = Get<UIRect>();
    // Acts only when the state changes: covered with no stored alpha, or uncovered with one.
    if (!area || IsCovered() == alphaBefore.has_value()) return;
    // Read before alphaBefore is overwritten. With an alpha of 0.8, covering stores 0.8 and sets
    // 0; uncovering reads 0.8 back, clears the store and sets 0.8. A change made to the alpha in
    // between is lost.
    const float alpha = alphaBefore.value_or(0);
    alphaBefore = alphaBefore ? std::nullopt : std::optional(area->GetAlpha());
    area->SetAlpha(alpha);
}

bool VtUIHiddenByCardInfo::IsCovered() const {
    const VtUIWindowToolTip* const windows[] = {VtUIMode::WindowFarmingInfo().IfShown(),
                                                VtUIMode::WindowAmpouleInfo().IfShown(),
                                                VtUIMode::WindowFarmingOpenCondition().IfShown()};
    return std::ranges::any_of(windows,
                               [this](const VtUIWindowToolTip* window) { return window && window->Covers(GetNode()); });
}

void VtUIWindowFarmingDragGuide::ShowFarmingDragGuide(Row<DBC_FarmData> row, const glm::vec3& start,
                                                      const glm::vec3& end) {
    if (!row) return;
    CDFarmData::Get()->InitFarmData(*row);
    // A seed of this type shows the icon of the item it uses. If that item has no row, the seed's
    // own icon is used below.
    const bool usesItem = row->FarmType == Type_FarmType::USEITEMTYPE;
    if (const Row<DBC_ItemData> item = usesItem ? DBC_ItemData::GetData(row->UseItemId, true) : nullptr)
        return ShowItemDragGuide(item, start, end);
    Glide(row->AtlasType, row->IconId, start, end);
}

void VtUIWindowFarmingDragGuide::ShowItemDragGuide(Row<DBC_ItemData> item, const glm::vec3& start,
                                                   const glm::vec3& end) {
    if (item) Glide(item->AtlasType, item->IconId, start, end);
}

void VtUIWindowFarmingDragGuide::Glide(Type_AtlasType atlas, const std::string& icon, const glm::vec3& start,
                                       const glm::vec3& end) {
    VtUtil::SetAtlasSprite(IconSprite.Get(), atlas, icon);
    // Both ends take the node's own z, so the glide stays in the window's plane whatever depth the
    // caller passes.
    const float z = GetNode().GetPosition().z;
    StartUIWorldPos = {start.x, start.y, z};
    EndUIWorldPos = {end.x, end.y, z};
    // Starts the glide over, even if one is still running. The node is moved to the start before
    // the window is shown, so the icon does not appear where the last glide ended.
    ElapsedSeconds = 0;
    GetNode().SetPosition(StartUIWorldPos);
    ShowWindow();
}

void VtUIWindowFarmingDragGuide::OnUpdateUI() {
    VtUIWindow::OnUpdateUI();
    ElapsedSeconds += Clock::FrameTime();
    // Also guards the division below: a duration of 0 is over at once and uses 1 instead.
    const bool isOver = ElapsedSeconds >= DraggingDuration;
    float part = UITweener::Ease(DraggingMethod, isOver ? 1 : ElapsedSeconds / DraggingDuration);
    // The curve takes the eased value, not the time. With a linear method and curve and a duration
    // of 1, 0.25 seconds put the icon a quarter of the way along.
    if (!DraggingCurve.IsEmpty()) part = DraggingCurve.At(part);
    GetNode().SetPosition(glm::mix(StartUIWorldPos, EndUIWorldPos, std::clamp(part, 0.0f, 1.0f)));
    // The icon has already been put at its end point for this frame. The IsShowWindow test keeps a
    // window that is no longer shown from being closed again.
    if (isOver && IsShowWindow()) CloseWindow();
}
