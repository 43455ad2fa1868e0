// One step of the prologue: a moving picture. PrologueManager.template lists all steps.
#pragma once

#include "engine/asset/Template.h"
#include "game/tutorial/prologue/VtPrologueAnim.h"

// Flags for the events that end a step.
enum class VtPrologueStep_eNextEvent : int32_t { None = 0, AnimationEnd = 1, Touch = 2 };
ENUM_TYPE(VtPrologueStep_eNextEvent)

// The earliest moment when a touch can end a step. None: at once. AnimationEnd: after the animation. CustomTime: after
// m_CustomTouchBlockTime.
enum class VtPrologueStep_eTouchBlock : int32_t { None = 0, AnimationEnd = 1, CustomTime = 2 };
ENUM_TYPE(VtPrologueStep_eTouchBlock)

struct VtPrologueStep {
    using eNextEvent = VtPrologueStep_eNextEvent;
    using eTouchBlock = VtPrologueStep_eTouchBlock;

    bool EndsWith(eNextEvent event) const { return int32_t(m_NextType) & int32_t(event); }

    Ref<Template> m_PrologueAnim;
    std::string m_AnimName;
    eNextEvent m_NextType = eNextEvent::AnimationEnd;
    eTouchBlock m_TouchBlockType = eTouchBlock::None;
    float m_CustomTouchBlockTime = 0;  // seconds of game time
    bool m_isLoading = false;          // the home is loaded during this step
    int32_t m_NpcID = 3;               // the villager who talks during the loading

    RECORD_TYPE(VtPrologueStep)
};
