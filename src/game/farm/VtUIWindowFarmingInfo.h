// The small windows over the farming lists: what a seed or a potion does, why a seed is locked, and which way to drag.
#pragma once

#include "data/store/Row.h"
#include "engine/ui/Tween.h"
#include "ui/common/VtUIWindowToolTip.h"

class Sprite;
enum class Type_AtlasType : int32_t;
struct DBC_FarmData;
struct DBC_ItemData;

class VtUIWindowFarmingInfo final : public VtUIWindowToolTip {
    CLASS_TYPE(VtUIWindowFarmingInfo)

public:
    void ShowFarmingInfo(const DBC_FarmData& row, Node& target, eVtUITooltipOption option, Pivot pivot);
    // Shows what a pet food does. Does nothing for other items.
    void ShowPetFoodInfo(Row<DBC_ItemData> item, Node& target, eVtUITooltipOption option, Pivot pivot);

    void OnShowAfter() override;

private:
    void ShowAt(Node& target, eVtUITooltipOption option, Pivot pivot);
};

class VtUIWindowFarmingOpenCondition final : public VtUIWindowToolTip {
    CLASS_TYPE(VtUIWindowFarmingOpenCondition)

public:
    void ShowFarmingOpenCondition(const DBC_FarmData& row, const glm::vec3& position);

    void OnShowAfter() override;
};

class VtUIWindowAmpouleInfo final : public VtUIWindowToolTip {
    CLASS_TYPE(VtUIWindowAmpouleInfo)

public:
    void ShowAmpouleInfo(const DBC_ItemData& potion, Node& target, eVtUITooltipOption option, Pivot pivot);
    // During a drag, SetCount shows how many potions are left. UpdateInfo shows how many the player has.
    void SetCount(int32_t count);
    void UpdateInfo();

    void OnShowAfter() override;

    int32_t AmpouleItemId = 0;
};

// Makes the node's widgets invisible while a tooltip overlaps them. Otherwise, parts of words would show beside the
// tooltip.
class VtUIHiddenByCardInfo final : public Component {
    CLASS_TYPE(VtUIHiddenByCardInfo)

protected:
    void OnLateFrame() override;

private:
    bool IsCovered() const;

    std::optional<float> alphaBefore;  // the alpha from before the widgets were hidden; nullopt while they are visible
};

// An icon that glides once from a slot towards the field.
class VtUIWindowFarmingDragGuide final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowFarmingDragGuide)

public:
    // Move the icon of a seed or an item from start to end, in the UI's world space. Do nothing if the row is null.
    void ShowFarmingDragGuide(Row<DBC_FarmData> row, const glm::vec3& start, const glm::vec3& end);
    void ShowItemDragGuide(Row<DBC_ItemData> item, const glm::vec3& start, const glm::vec3& end);

    void OnUpdateUI() override;

    // Set by the layout.
    Ref<Sprite> IconSprite;
    float DraggingDuration = 1;
    TweenMethod DraggingMethod = TweenMethod::Linear;
    Curve DraggingCurve = Curve::Linear();

private:
    void Glide(Type_AtlasType atlas, const std::string& icon, const glm::vec3& start, const glm::vec3& end);

    glm::vec3 StartUIWorldPos{0}, EndUIWorldPos{0};
    float ElapsedSeconds = 0;
};
