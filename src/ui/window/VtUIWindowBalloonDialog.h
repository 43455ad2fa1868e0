// The balloon over a character's head, with the name, title, speech and emotion. The character takes a balloon from
// VtUIGlobalDialogMgr, moves it along, and returns it with CloseBalloon:
//
//     balloon->SetName(nickname, title, color);
//     balloon->SetDialogText(eVtUISubState::Dialog_Normal, "Good morning!", 3);
#pragma once

#include "ui/window/VtUIGlobalDialogMgr.h"
#include "ui/window/VtUIWindow.h"

class Collider;
class Label;
class Sprite;
class UIWidget;
class VtUIChildWidgetAlign;
enum class eVtUISubState : int32_t;

class VtUIWindowBalloonDialog final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowBalloonDialog)

public:
    using ePrefabKind = VtUIGlobalDialogMgr::ePrefabKind;
    // The speech balloon's state.
    enum class eDialogStatus : int32_t { None, ShowAction, Show, HideAction, Hide };
    static constexpr float Forever = std::numeric_limits<float>::max();
    static constexpr float TailRoom = 36;  // the least distance between the tail's middle and the balloon's sides

    VtUIWindowBalloonDialog() { ApplyShowHideBatchProcessing = false; }

    // Resets a pooled balloon: no name, text or emotion.
    void Init(ePrefabKind kind);
    // Sets the name and the title. Empty texts are hidden. If the player has turned names off, both texts are hidden.
    void SetName(const std::string& charName, const std::string& title, const Color& NameColor, bool withAlign = true);
    // Shows a message for `duration` seconds. An empty message hides the speech balloon. Without `onClick`, touches
    // pass through the speech balloon. With allowOverlapTweenEnable, the opening animation plays even if the speech
    // balloon is visible. Escape players' text with VtUtil::AsWritten.
    void SetDialogText(eVtUISubState subState, const std::string& msg, float duration = Forever,
                       Callback<> onClick = {}, bool allowOverlapTweenEnable = false,
                       bool allowOverlapTweenDisable = false);
    // Shows an emotion until CloseEmotion or SetDialogText is called.
    void SetDialogEmotion(eVtUISubState subState, const std::string& IconName);
    void CloseEmotion();
    // Returns the whole balloon to the pool, at once or after the closing animation.
    void CloseBalloon(bool instant);
    void SettingCollider(bool enable);
    void OnClick_Dialog();

    // The area of the speech balloon in a node's space, without the offset of ShiftBubble. Returns nullopt while the
    // speech balloon is hidden.
    std::optional<Rect> GetBubbleArea(const Node& space) const;
    // Moves the speech balloon by an offset from its place above the head. If takesTail is false, the tail still points
    // at the head.
    void ShiftBubble(glm::vec2 offset, bool takesTail = false);
    // Returns how far to lift the speech balloon in this frame, so that it glides to the wanted height. Otherwise
    // speech balloons would leap when characters pass each other. A new speech balloon starts at the wanted height.
    float GlideTo(float wantedLift);
    // The area of the name, or of the title, in a node's space. Returns nullopt while that text is hidden.
    std::optional<Rect> GetLineArea(bool ofTitle, const Node& space) const;
    // Fades in the name or the title if its place is free, and fades it out if not. Called in every frame.
    void ShowLine(bool ofTitle, bool isFree);

    // Gives the balloon's panels consecutive depths from `depth` on. Sets `depth` to the next free depth.
    void SetPanelDepth(int& depth);
    eDialogStatus CurrentDialogStatus() const { return status; }
    ePrefabKind PrefabKind() const { return kind; }
    bool IsSpawned() const { return isSpawned; }
    bool IsPlayer = false;  // whether the balloon belongs to the player's own avatar

    // Set by the layout.
    Ref<Label> Label_Name, Label_Title, Label_Dialog;
    Ref<VtUIChildWidgetAlign> Align;
    List<Ref<VtUITweenAnimPlayer>> Dialog_TweenPlayerList;  // the pieces of the speech balloon
    Ref<VtUISubState> Dialog_SubState;
    Ref<Node> EmotionBalloon;
    Ref<Sprite> EmotionIcon;

    void OnAwakeUI() override;
    void OnEnabled() override;
    void OnUpdateUI() override;
    void OnHideAfter() override;
    // Called by the pool.
    void OnSpawned() { isSpawned = true; }
    void OnDespawned() { isSpawned = false; }

private:
    void ReAlign();
    UIWidget* GetBubble() const;
    void SetBubble(bool active, bool instant, bool isSimulate) const;
    void PlayBubble(bool shows);

    Callback<> OnClickFunc;
    ePrefabKind kind = ePrefabKind::Dialog01;
    eDialogStatus status = eDialogStatus::None;
    bool isSpawned = false;
    bool isNameNew = false, isTitleNew = false;  // true for a new text, which appears without a fade
    glm::vec2 bubbleShift{0};
    float tailShift = 0;  // how far the tail has moved within the speech balloon
    int tailGrowth = 0;   // how much longer the tail is than in the layout
    float lift = 0;
    int64_t lastGlide = 0;  // the number of the frame in which GlideTo was last called
    float AutoHideDialogDuration = Forever, ElapsedDailogSeconds = 0;
    std::vector<Ref<Panel>> PanelList;  // from back to front
    std::vector<Ref<Collider>> MyColliders;
};
