// Opens a lucky box. Shows the prizes in turn, and then the result window. This can take minutes, so it doesn't run in
// the queue of VtTask, where other tasks would have to wait.
#pragma once

#include "data/store/Row.h"
#include "game/shop/lucky/LuckyBoxSound.h"
#include "ui/window/VtUIWindow.h"

class Label;
class Sprite;
class VtUIEffectHandler;
class VtUILayoutLBResult;
struct DBC_LBGoods;

class VtUIWindowLuckyBoxLoading final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowLuckyBoxLoading)

public:
    void OnShowBefore() override;
    void OnShowAfter() override;
    void OnHideBefore() override;

    // The window's layout calls these two functions when the window has appeared.
    void OnShowLuckyBoxOpen();
    void OnShowGoodFeelingEffect();
    void OnButton_Skip() { m_bSkip = true; }
    void OnButton_Next() { m_bNext = true; }
    void ShowLuckyBoxResult();
    void StopSoundAll();

    // In seconds. Taps are ignored during ForceWait. After AutoNext, the window goes on without a tap.
    float WaitStarting = 4;
    float OpenForceWait = 1.4f, OpenAutoNext = 60;
    float ShowForceWait = 0.8f, ShowAutoNext = 2.5f;
    List<Ref<VtUIEffectHandler>> m_Eff_Good_feelings;  // announce a super rare prize
    Ref<Node> m_IntroRootObj, m_CountRootObj;
    Ref<Label> m_CountLabel;
    List<LuckyBoxSound> m_LuckyBoxBGMSounds;

private:
    using Self = Ref<VtUIWindowLuckyBoxLoading>;
    static Routine _PlaySequence(Self self);
    static Routine _WaitStep(Self self, float forceWait, float autoNext);
    static bool IsPlaying(const Self& self) { return self && self->IsShowWindow() && !self->m_bSkip; }
    Routine _PlaySound(size_t index);
    void ShowCount(size_t left);

    RoutineHandle sequence;
    bool m_bSkip = false, m_bNext = false;
};

// Shows a closed capsule in the colour of its grade.
class VtUIWindowLuckyBoxOpen final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowLuckyBoxOpen)

public:
    void SetCapsule(Row<DBC_LBGoods> goods);
    void OnShowAfter() override;

    Ref<Sprite> m_CapsuleSprite;
};

// Shows the prize that has come out of a capsule.
class VtUIWindowLuckyBoxShow final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowLuckyBoxShow)

public:
    void ShowWindowLuckyboxShow(Row<DBC_LBGoods> goods);
    void OnShowAfter() override;
    void OnHideAfter() override;

    Ref<VtUILayoutLBResult> m_LBResult;
    Ref<Label> m_ItemNameLabel;

private:
    Row<DBC_LBGoods> m_dbc = nullptr;
};
