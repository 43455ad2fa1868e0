// A spot on the square or in the guild field that all players there share. The channel admits the player's character
// before it is attached.
#pragma once

#include "game/field/objects/VtFieldActionCtrl.h"

class VtFieldSharedActionCtrl final : public VtFieldActionCtrl {
    CLASS_TYPE(VtFieldSharedActionCtrl)

public:
    // The spot of the field on screen that has this index, or null.
    static VtFieldSharedActionCtrl* GetActionCtrl(int32_t index);

    bool IsAttachImmediate(VtObjectHandler& handler) override;

    int32_t Index = 0;  // set by the template; the spot's name in the channel

private:
    void OnCreated() override;
    void OnDestroyed() override;

    static inline std::unordered_map<int32_t, Ref<VtFieldSharedActionCtrl>> IndexToObjectDic;
};
