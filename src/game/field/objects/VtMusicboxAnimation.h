// Animates a music box according to whether its own music is playing. It follows CDMusicBox, and plays no music itself.
#pragma once

#include "engine/scene/Component.h"
#include "generated/enums/Ref_AnimationLists.h"

class VtPlacementObject;

class VtMusicboxAnimation final : public Component {
    CLASS_TYPE(VtMusicboxAnimation)

public:
    // Finds out whether this box's music is playing.
    void CheckMusicBoxActive();
    // Whether the box is shown as playing.
    bool IsMyMusicBoxActive() const { return m_bCurrentActive; }
    void SetIsMyMusicBoxActive(bool active);  // if the state changes, plays m_BGMOn_AnimList or m_BGMOff_AnimList
    void StopAniRoutine();
    bool IsAnimationPlayComplete() const { return isAnimationPlayComplete; }

    List<Ref_AnimationLists> m_BGMOff_AnimList, m_BGMOn_AnimList;  // set in the .template file

private:
    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;

    void OnActiveStateChange();
    Routine StartMusicboxAnimation();
    void AnimationPlayStart() { isAnimationPlayComplete = false; }
    void AnimationPlayComplete() { isAnimationPlayComplete = true; }

    Ref<VtPlacementObject> m_placementObj;
    bool m_bCurrentActive = false;
    RoutineHandle aniRoutine;
    bool isAnimationPlayComplete = true;
};
