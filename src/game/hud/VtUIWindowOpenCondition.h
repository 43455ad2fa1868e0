// A popup above a locked thing that was tapped. It lists the conditions for opening that thing:
//
//     const auto conditions = std::make_shared<CDUIOpenConditionRoot>();
//     if (!ContextUtills::IsCheckOpenCondition(row->OpenDataIdArray, row->OpenValueArray, conditions.get()))
//         popup->SetOpenCondition(GetNode().GetPosition(), conditions, Ref_OpenTooltipType::OPENCONDITION);
#pragma once

#include "ui/window/VtUIWindow.h"

class CDUIOpenConditionRoot;
class VtUIOpenConditionRoot;
enum class Ref_OpenTooltipType : int32_t;

// The part of the screen that the tapped spot lies in. With None, the popup works that out itself.
enum class OpenConditionPosition : int32_t { None = 0, Center = 1, Left = 2, Right = 3, RightSide = 4 };

class VtUIWindowOpenCondition final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowOpenCondition)

public:
    void SetOpenCondition(const glm::vec3& uiWorldPos, const std::shared_ptr<CDUIOpenConditionRoot>& conditions,
                          Ref_OpenTooltipType tooltipType,
                          OpenConditionPosition position = OpenConditionPosition::None);
    // The list of conditions for a part of the screen; null for None.
    VtUIOpenConditionRoot* GetOpenConditionRootByType(OpenConditionPosition position) const;

    void OnUpdateUI() override;

    Ref<VtUIOpenConditionRoot> Center, Left, Right, RightSide;

private:
    OpenConditionPosition ChoosePosition(const Panel& panel, const glm::vec3& uiWorldPos) const;
};
