// Lets the icons of a reward fly to the HUD, from a place in the field or on the screen. The index counts the icons of
// one reward, so that they start one after another.
#pragma once

#include "engine/scene/Component.h"

enum class Ref_PriceType : int32_t;
enum class Ref_RewardType : int32_t;

class VtUIPanelResultObjMgr final : public Component {
    CLASS_TYPE(VtUIPanelResultObjMgr)

public:
    // Null while the HUD has no panel for them.
    static VtUIPanelResultObjMgr* Get() { return current.Get(); }

    void AddPrice(Ref_PriceType priceType, int64_t priceValue, int64_t totalValue, int32_t& createIndex,
                  bool isFieldWorldPos, const glm::vec3& worldPos);
    void AddItem(int32_t itemID, int32_t itemCount, int32_t& createIndex, bool isFieldWorldPos,
                 const glm::vec3& worldPos);
    void AddExp(int64_t exp, int64_t totalExp, int32_t& createIndex, bool isFieldWorldPos, const glm::vec3& worldPos);
    int32_t GetResultObjectCount(Ref_RewardType rewardType) const;

private:
    void OnCreated() override { current = this; }

    static inline Ref<VtUIPanelResultObjMgr> current;
};
