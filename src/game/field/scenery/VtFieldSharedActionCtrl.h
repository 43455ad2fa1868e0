// An action spot, such as a seat, that all players on the square or in the guild hall share. The channel's server has
// to admit the player's character first.
#pragma once

#include "game/field/objects/VtFieldActionCtrl.h"

class VtFieldSharedActionCtrl final : public VtFieldActionCtrl {
    CLASS_TYPE(VtFieldSharedActionCtrl)

public:
    // The spot with this index on the current field, or null.
    static VtFieldSharedActionCtrl* GetActionCtrl(int32_t index);

    bool IsAttachImmediate(VtObjectHandler& handler) override;

    int32_t Index = 0;  // the action spot's id on the channel's server; set in the .template file

private:
    void OnCreated() override;
    void OnDestroyed() override;

    static inline std::unordered_map<int32_t, Ref<VtFieldSharedActionCtrl>> IndexToObjectDic;
};
