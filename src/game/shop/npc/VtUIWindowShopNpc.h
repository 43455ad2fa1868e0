// The NPC shop's window. It shows the shopkeeper, the goods of CDShopNpc, and a button for ordering new goods.
#pragma once

#include "ui/window/VtUIWindow.h"

class ProgressBar;
class VtObjectHandler;
class VtPlacementObject;
class VtUILayoutScrollView;
enum class eVtIndicatorOption : int32_t;
enum class Ref_AnimationLists : int32_t;

class VtUIWindowShopNpc final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowShopNpc)

public:
    static constexpr float StockProgressTime = 2;  // seconds that a delivery takes

    void OnAwakeUI() override;
    void OnShowBefore() override;
    void OnShowAfter() override;
    void OnShowActionFinish() override;
    void OnHideAfter() override;

    // Lists the goods again, and lets the shopkeeper say another line. With `indicator`, points at the focused goods.
    void UpdateShopNpcWindow(bool indicator);
    void UpdateLayoutScroll(bool indicator);
    // The next time the list is filled, it scrolls to these goods.
    void FocusSlotByShopGoodsId(int32_t ShopID, eVtIndicatorOption option);

    void OnButton_ForceUpdateGoods();
    // Shows a progress bar for the delivery, and then the new goods.
    void UpdateStockProcess();

    // These call the functions of CDShopNpc with the same names.
    static void SetNewGoodsStocked(bool isNew);
    static void SetShopNpcAnimObject(VtPlacementObject* object);
    static void ChangeAnimObject(Ref_AnimationLists animation);

    // Set by the layout.
    Ref<VtUILayoutScrollView> ShopItemLayout;
    Ref<VtObjectHandler> m_ObjectHandler;
    Ref<VtUISubState> StockSubState;
    Ref<ProgressBar> m_StockProgressbar;

private:
    void WindowOpenProcess();
    void UpdateShopNpcScript();
    void SetNpcCharacter();
    Routine _UpdateStockProcess();
    void SetStockSubState(bool active);

    bool FirstOpen = true;
    int32_t FocusShopID = 0;
    eVtIndicatorOption FocusIndicatorOption{};
    RoutineHandle delivery;
};
