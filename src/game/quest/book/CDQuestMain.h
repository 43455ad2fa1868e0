// The data for a page of the quest book: the villager who asks, the title, the rewards and up to three steps. The
// book's window and the result window share one object. The subclass CDQuestRetention is for the quests of returning
// players.
#pragma once

#include "engine/base/Geometry.h"
#include "engine/bind/Context.h"
#include "game/player/SharedContext.h"
#include "generated/enums/Type_AtlasType.h"

class CDQuestStep final : public Context {
    CLASS_TYPE(CDQuestStep)

public:
    void InitItemIcon();

    OBSERVABLE(bool, IsVisible, false)
    OBSERVABLE(Text, IconName, "")
    OBSERVABLE(Text, IconSkinA, "")
    OBSERVABLE(Text, IconSkinB, "")
    OBSERVABLE(Color, SkinColorA, Color(1))
    OBSERVABLE(Color, SkinColorB, Color(1))
    OBSERVABLE(Text, NpcIconName, "")
    OBSERVABLE(Type_AtlasType, AtlasType, Type_AtlasType{})
    OBSERVABLE(int32_t, ProgressValue, 0)
    OBSERVABLE(int32_t, ComplateValue, 0)
    OBSERVABLE(Text, Desc, "")
    OBSERVABLE(bool, IsPass, false)  // can be finished at once, for a price
    OBSERVABLE(int32_t, PassPriceValue, 0)
    OBSERVABLE(bool, IsGoFindItem, false)  // shows the button that takes the player to the task
    OBSERVABLE(bool, IsClear, false)
};

class CDQuestMain : public Context, public SharedContext<CDQuestMain> {
    CLASS_TYPE(CDQuestMain)

public:
    // Clears the steps' icons, and sets the buffs' bonuses to 0. The texts stay until they are set again.
    void DataInit();
    void SetBuffs(int32_t gold, int32_t exp);
    // The step with this index, from 0 to 2. Null for any other index.
    CDQuestStep* GetQuestStep(int32_t index) const;

    OBSERVABLE(int32_t, PrevQuestID, 0)
    OBSERVABLE(int32_t, NextQuestID, 0)
    OBSERVABLE(Text, QuestTitle, "")
    OBSERVABLE(Text, NpcName, "")
    OBSERVABLE(Text, NpcIconName, "")
    OBSERVABLE(Text, QuestScript, "")
    OBSERVABLE(bool, IsCutScene, false)
    OBSERVABLE(bool, IsEnableComplate, false)
    OBSERVABLE(bool, IsLimitTime, false)
    OBSERVABLE(Text, RemainTime, "")
    OBSERVABLE(bool, IsTypeMain, false)
    // The gold and experience that buffs have added to the rewards of a finished quest.
    OBSERVABLE(int32_t, RewBuffGold, 0)
    OBSERVABLE(bool, IsShowRewBuffGold, false)
    OBSERVABLE(int32_t, RewBuffExp, 0)
    OBSERVABLE(bool, IsShowRewBuffExp, false)
    OBSERVABLE(Text, RewDesc, "")

    std::shared_ptr<CDQuestStep> Step1 = std::make_shared<CDQuestStep>(), Step2 = std::make_shared<CDQuestStep>(),
                                 Step3 = std::make_shared<CDQuestStep>();
};
