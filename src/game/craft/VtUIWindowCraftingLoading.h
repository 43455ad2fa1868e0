// The window with a progress bar for crafting, reforming, dyeing, opening a zone and upgrading a room. The server does
// the work at once, and the bar is only for show. A full bar waits until the caller has the server's reply:
//
//     window->ShowZoneOpenLoadingWindow(zone);
//     co_await VtNetwork::RequestNimbo(req, handler);
//     if (isRefused) co_return VtUIWindowCraftingLoading::Close();
//     co_await VtUIWindowCraftingLoading::_Finish();
//     VtUIWindowCraftingLoading::Close();
#pragma once

#include <deque>

#include "data/store/Row.h"
#include "generated/data/fwd.h"
#include "net/PacketWait.h"
#include "ui/common/VtUIBackButtonHandler.h"
#include "ui/window/VtUIWindow.h"

class Picture;
class VtObjectHandler;
class VtUICommonItemInfo;
class VtUIEffectHandler;
enum class eVtUISubState : int32_t;

class VtUIWindowCraftingLoading final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowCraftingLoading)

public:
    // These functions open the window. They do nothing if the row is null.
    void ShowCraftingLoadingWindow(Row<DBC_CraftingData> dbcCraftingData);  // tapping makes the bar fill faster
    void ShowZoneOpenLoadingWindow(Row<DBC_ZoneList> dbcZoneList);
    void ShowDyeItemLoadingWindow(Row<DBC_ItemData> dbcItemdata);
    void ShowRoomUpgradeLoadingWindow(Row<DBC_FieldList> dbcField);
    // Tells the window that the server has replied. Waits until the bar is complete or the window is closed.
    static Routine _Finish();
    // Closes the window, whether the bar is complete or not.
    static void Close();

    void InitCraftingTouch();
    void TouchAnimEvent();
    void AddPercentValue(float addValue);

    void OnAwakeUI() override;
    void OnUpdateUI() override;
    void OnHideAfter() override;

    bool IsProcessEnd = false;  // the server has replied
    bool IsComplete = false;    // the server has replied, and the bar is full
    float PercentValue = 0;

    // Set by the layout; all but the first may be missing.
    Ref<VtUICommonItemInfo> m_MainGetItemSlot;
    Ref<VtObjectHandler> CharacterHandler, SummonNPCHandler;
    Ref<Picture> Outdoors;  // the background picture while the player opens a zone
    Ref<Node> TouchHint;
    Ref<VtUISubState> TouchSubState;
    Ref<VtUIEffectHandler> TouchEffectHandler;
    float TouchSubStateDuration = 0.5f;
    std::string SummonNPCAnimName = "happy01";
    std::string DyeAnimName = "craft_alchemy", DyeAnimAttachedSkin;
    int32_t DyeAnimTime = 5;

private:
    // Briefly shows that the window was tapped.
    class CraftingLoadingTouchStateCtrl {
    public:
        void Init(float duration, VtUISubState* subState);
        void Reset();
        void UpdateCtrl(bool isMouseDown);

    private:
        void Pop();

        double PopTime = 0;
        float Duration = 0;
        Ref<VtUISubState> SubState;
        std::deque<eVtUISubState> SubStateList;
    };

    void OnEnabled() override;
    void OnDisabled() override;
    void OnPress() { isPressed = true; }

    void Begin(int32_t seconds, Row<DBC_CraftingData> recipe = nullptr);
    void Play(const std::string& animName, const std::string& attachedSkin, bool isRestart = false);
    std::string GetCraftingSkin() const;
    void ShowCheeringNpc();

    float AnimTime = 1;  // seconds
    // The seconds that one tap saves, the most that all taps can save, and the seconds saved so far.
    float TouchBonus = 0, TouchMaxBonus = 0, CurrentTouchBonus = 0;
    float TouchBonusPercent = 0;
    bool EnableTouchBuff = false;
    bool isPressed = false;                               // the window was tapped since the last frame
    Row<DBC_CraftingData> CurrentCraftingData = nullptr;  // the recipe; null for other work, such as dyeing
    Row<DBC_CraftingAnimData> CurrentCraftingAnimData = nullptr;
    CraftingLoadingTouchStateCtrl TouchStateCtrl;
    // Disables the back key while the window is open. Otherwise, the key would ask whether to leave the game.
    std::optional<VtUIBackButtonHandler::BlockExecuteBackButtonHandler> noBackKey;
    std::optional<PacketWait> replyWait;  // set while the bar is full and the reply is still due
};
