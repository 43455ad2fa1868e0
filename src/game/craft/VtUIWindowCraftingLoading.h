// The progress window for work that the server does at once, but that the player should see: a craft, a reform, a dye,
// the opening of a zone, the upgrade of a room. The full bar waits until the caller has the server's reply:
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
    // These four open the window, and do nothing for a null row. Only a craft can be hurried by tapping.
    void ShowCraftingLoadingWindow(Row<DBC_CraftingData> dbcCraftingData);
    void ShowZoneOpenLoadingWindow(Row<DBC_ZoneList> dbcZoneList);
    void ShowDyeItemLoadingWindow(Row<DBC_ItemData> dbcItemdata);
    void ShowRoomUpgradeLoadingWindow(Row<DBC_FieldList> dbcField);
    // Sets IsProcessEnd, and waits until the bar is complete or the window is closed.
    static Routine _Finish();
    // Closes the window, whether the bar is complete or not.
    static void Close();

    void InitCraftingTouch();
    void TouchAnimEvent();
    void AddPercentValue(float addValue);

    void OnAwakeUI() override;
    void OnUpdateUI() override;
    void OnHideAfter() override;

    bool IsProcessEnd = false;  // set by the caller, once it has the reply
    bool IsComplete = false;    // the caller has the reply, and the bar is full
    float PercentValue = 0;

    // Set by the layout; all but the first may be missing.
    Ref<VtUICommonItemInfo> m_MainGetItemSlot;
    Ref<VtObjectHandler> CharacterHandler, SummonNPCHandler;
    Ref<Picture> Outdoors;  // the scene while a zone is opened
    Ref<Node> TouchHint;
    Ref<VtUISubState> TouchSubState;
    Ref<VtUIEffectHandler> TouchEffectHandler;
    float TouchSubStateDuration = 0.5f;
    std::string SummonNPCAnimName = "happy01";
    std::string DyeAnimName = "craft_alchemy", DyeAnimAttachedSkin;
    int32_t DyeAnimTime = 5;

private:
    // Shows for a moment that the window was tapped.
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
    // In seconds: what a tap skips, what all taps may skip, and what they have skipped.
    float TouchBonus = 0, TouchMaxBonus = 0, CurrentTouchBonus = 0;
    float TouchBonusPercent = 0;
    bool EnableTouchBuff = false;
    bool isPressed = false;                               // the window was tapped since the last frame
    Row<DBC_CraftingData> CurrentCraftingData = nullptr;  // null unless the work is a craft
    Row<DBC_CraftingAnimData> CurrentCraftingAnimData = nullptr;
    CraftingLoadingTouchStateCtrl TouchStateCtrl;
    // Held while the window is shown, since the back key would ask whether to leave the game.
    std::optional<VtUIBackButtonHandler::BlockExecuteBackButtonHandler> noBackKey;
    std::optional<PacketWait> replyWait;  // set while the bar is full and the reply is still due
};
