/*
 * Plays one of two animation lists, depending on whether the music box's own music is on. While
 * enabled, the component listens to CDMusicBox. A change of state stops the old routine and starts
 * StartMusicboxAnimation, which goes through the list once. The routine waits for
 * isAnimationPlayComplete, which the skeleton's OnAniComplete sets.
 */
#include "game/field/objects/VtMusicboxAnimation.h"

#include "engine/scene/Node.h"
#include "game/field/objects/VtPlacementObject.h"
#include "game/field/skeletons/VtSkelAnimControl.h"
#include "game/sound/CDMusicBox.h"

DESCRIBE(VtMusicboxAnimation, Component, FIELD(m_BGMOff_AnimList), FIELD(m_BGMOn_AnimList))

void VtMusicboxAnimation::OnCreated() { m_placementObj = GetAbove<VtPlacementObject>(); }

// The music may have changed while a window covered the field, so CheckMusicBoxActive is called at once.
void VtMusicboxAnimation::OnEnabled() {
    CDMusicBox::Get()->AddBGMChangeEvent({this, &VtMusicboxAnimation::CheckMusicBoxActive});
    CheckMusicBoxActive();
}

void VtMusicboxAnimation::OnDisabled() {
    CDMusicBox::Get()->RemoveBGMChangeEvent({this, &VtMusicboxAnimation::CheckMusicBoxActive});
}

void VtMusicboxAnimation::CheckMusicBoxActive() {
    const CDMusicBox& music = *CDMusicBox::Get();
    // Without a record the box counts as inactive, whatever is playing.
    SetIsMyMusicBoxActive(m_placementObj && m_placementObj->contextData && !music.IsBGMOff() &&
                          music.GetCurrentMusicboxClientKey() == m_placementObj->FieldObject_ClientKey());
}

void VtMusicboxAnimation::SetIsMyMusicBoxActive(bool active) {
    // Repeated reports of the same state must not restart the animation.
    if (std::exchange(m_bCurrentActive, active) != active) OnActiveStateChange();
}

void VtMusicboxAnimation::OnActiveStateChange() {
    StopAniRoutine();
    VtSkelAnimControl* control =
        m_placementObj && m_placementObj->contextData ? m_placementObj->SkelAnimControl() : nullptr;
    if (!control) return;
    control->ResetSkeleton();
    // StopAniRoutine took the handler off, and without it the routine would keep waiting at its
    // first animation.
    control->OnAniComplete.AddOnce({this, &VtMusicboxAnimation::AnimationPlayComplete});
    if (m_placementObj->GetNode().IsActiveInScene()) aniRoutine = m_placementObj->Start(StartMusicboxAnimation());
}

Routine VtMusicboxAnimation::StartMusicboxAnimation() {
    const List<Ref_AnimationLists> animations = m_bCurrentActive ? m_BGMOn_AnimList : m_BGMOff_AnimList;
    for (const Ref_AnimationLists animation : animations) {
        m_placementObj->SetAniState(animation, ePlayType::AutoSetting, true);
        AnimationPlayStart();
        while (!isAnimationPlayComplete) co_await NextFrame();
    }
}

void VtMusicboxAnimation::StopAniRoutine() {
    aniRoutine.Stop();
    if (VtSkelAnimControl* control = m_placementObj ? m_placementObj->SkelAnimControl() : nullptr)
        control->OnAniComplete.Remove({this, &VtMusicboxAnimation::AnimationPlayComplete});
    // A routine that is stopped in the middle of an animation leaves the flag false, so it is set
    // here.
    AnimationPlayComplete();
}
