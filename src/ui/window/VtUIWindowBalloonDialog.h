// The balloon over a character on the field: its name and title, what it says, and what it feels. The character takes
// one from VtUIGlobalDialogMgr, moves it along, and gives it back with CloseBalloon:
//
//     balloon->SetName(nickname, title, color);
//     balloon->SetDialogText(eVtUISubState::Dialog_Normal, "Good morning!", 3);
#pragma once

#include "ui/window/VtUIGlobalDialogMgr.h"
#include "ui/window/VtUIWindow.h"

class Collider;
class Label;
class Sprite;
class VtUIChildWidgetAlign;
enum class eVtUISubState : int32_t;

class VtUIWindowBalloonDialog final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowBalloonDialog)

public:
    using ePrefabKind = VtUIGlobalDialogMgr::ePrefabKind;
    // What the speech bubble does; the name stays whatever that is.
    enum class eDialogStatus : int32_t { None, ShowAction, Show, HideAction, Hide };
    static constexpr float Forever = std::numeric_limits<float>::max();

    VtUIWindowBalloonDialog() { ApplyShowHideBatchProcessing = false; }

    // Fresh from the pool: without name, words and feelings.
    void Init(ePrefabKind kind);
    // Empty ones are hidden, and all when the player wants no names above characters.
    void SetName(const std::string& charName, const std::string& title, const Color& NameColor, bool withAlign = true);
    // Says a line for so many seconds, or nothing more when it is empty. A bubble that is there already only changes
    // its words, unless its animation may begin anew. With a callback the balloon can be tapped; without one touches
    // pass. What players write comes as VtUtil::AsWritten.
    void SetDialogText(eVtUISubState subState, const std::string& msg, float duration = Forever,
                       Callback<> onClick = {}, bool allowOverlapTweenEnable = false,
                       bool allowOverlapTweenDisable = false);
    // Until CloseEmotion, or the next line.
    void SetDialogEmotion(eVtUISubState subState, const std::string& IconName);
    void CloseEmotion();
    // Goes back to the pool, at once or after its animation.
    void CloseBalloon(bool instant);
    void SettingCollider(bool enable);
    void OnClick_Dialog() { OnClickFunc(); }

    // Gives each of its panels the running depth, which rises by one with each.
    void SetPanelDepth(int& depth);
    eDialogStatus CurrentDialogStatus() const { return status; }
    ePrefabKind PrefabKind() const { return kind; }
    bool IsSpawned() const { return isSpawned; }

    // ---- What the layout gives
    Ref<Label> Label_Name, Label_Title, Label_Dialog;
    Ref<VtUIChildWidgetAlign> Align;
    List<Ref<VtUITweenAnimPlayer>> Dialog_TweenPlayerList;  // the pieces of the speech bubble
    Ref<VtUISubState> Dialog_SubState;
    Ref<Node> EmotionBalloon;
    Ref<Sprite> EmotionIcon;

    void OnAwakeUI() override;
    void OnUpdateUI() override;
    void OnHideAfter() override;
    // Told by the pool.
    void OnSpawned() { isSpawned = true; }
    void OnDespawned() { isSpawned = false; }

private:
    void ReAlign() const;
    void SetBubble(bool active, bool instant, bool isSimulate) const;
    void PlayBubble(bool shows);

    Callback<> OnClickFunc;
    ePrefabKind kind = ePrefabKind::Dialog01;
    eDialogStatus status = eDialogStatus::None;
    bool isSpawned = false;
    float AutoHideDialogDuration = Forever, ElapsedDailogSeconds = 0;
    std::vector<Ref<Panel>> PanelList;  // from back to front
    std::vector<Ref<Collider>> MyColliders;
};
