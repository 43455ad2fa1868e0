// Two tooltips for an avatar in the ship's window. VtUIWindowVoyageTooltip has a button for changing the avatar's
// clothes. VtUIWindowVoyageTooltipBuff lists the avatar's clothes that suit the season.
#pragma once

#include "ui/common/VtUIWindowToolTip.h"

class CDAvatar;
class Label;
class Panel;

class VtUIWindowVoyageTooltip final : public VtUIWindowToolTip {
    CLASS_TYPE(VtUIWindowVoyageTooltip)

public:
    void ShowTooltipInfo(std::shared_ptr<CDAvatar> avatar, Node& target);
    void OnButton_Info();

    void OnShowAfter() override;
    void OnHideBefore() override;

    Ref<Label> m_name;  // set by the layout

private:
    std::shared_ptr<CDAvatar> mPet;  // the sailor that the hint is about; null while the hint is hidden
    Ref<Panel> list;
};

class VtUIWindowVoyageTooltipBuff final : public VtUIWindowToolTip {
    CLASS_TYPE(VtUIWindowVoyageTooltipBuff)

public:
    void ShowTooltipInfo(Node& target, const std::vector<Text>& names);

    void OnShowAfter() override;

    // Set by the layout.
    Ref<Node> noBuff;
    List<Ref<Label>> buffLabels;

private:
    Ref<Panel> list;
};
