// A popup above something locked, such as a shop. It lists the conditions that the player must meet:
//
//     const auto conditions = std::make_shared<CDUIOpenConditionRoot>();
//     if (!ContextUtills::IsCheckOpenCondition(row->OpenDataIdArray, row->OpenValueArray, conditions.get()))
//         popup->SetOpenCondition(GetNode().GetPosition(), conditions, Ref_OpenTooltipType::OPENCONDITION);
#pragma once

#include "ui/window/VtUIWindow.h"

class CDUIOpenConditionRoot;
class VtUIOpenConditionRoot;
enum class Ref_OpenTooltipType : int32_t;

// The popup has a version for each part of the screen. With None, SetOpenCondition chooses the version.
enum class OpenConditionPosition : int32_t { None = 0, Center = 1, Left = 2, Right = 3, RightSide = 4 };

class VtUIWindowOpenCondition final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowOpenCondition)

public:
    void SetOpenCondition(const glm::vec3& uiWorldPos, const std::shared_ptr<CDUIOpenConditionRoot>& conditions,
                          Ref_OpenTooltipType tooltipType,
                          OpenConditionPosition position = OpenConditionPosition::None);
    // Returns Center, Left, Right or RightSide, whichever belongs to `position`. Null for None.
    VtUIOpenConditionRoot* GetOpenConditionRootByType(OpenConditionPosition position) const;

    void OnUpdateUI() override;

    Ref<VtUIOpenConditionRoot> Center, Left, Right, RightSide;

private:
    OpenConditionPosition ChoosePosition(const Panel& panel, const glm::vec3& uiWorldPos) const;
};
