// Lists the lucky boxes of one group. VtLuckyBoxMgr::ShowLuckyBoxGroup holds the group's id.
#pragma once

#include "ui/window/VtUIWindow.h"

class VtUILayoutScrollView;
enum class eVtIndicatorOption : int32_t;

class VtUIWindowLuckyBox final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowLuckyBox)

public:
    // The next time the list is filled, it scrolls to the box with the id `lbid` and points at it.
    void FocusIndicatorByLuckyBoxID(int32_t lbid, eVtIndicatorOption option);
    void UpdateLayoutScroll();
    void UpdateLayoutTagInfo();

    void OnShowBefore() override;
    void OnShowAfter() override;
    void OnHideBefore() override;
    void OnHideAfter() override;
    void OnButton_ItemGuide();

    Ref<VtUILayoutScrollView> ShopItemLayout;
    Ref<Node> m_EmptyRootObj;

private:
    void SettingIndicator();

    int32_t FocusIndicatorId = 0;
    eVtIndicatorOption FocusIndicatorOption{};
};
