// The number under a reward's icon. An amount of money also shows its currency.
#pragma once

#include "engine/scene/Component.h"

class Label;
class Sprite;
enum class Ref_RewardType : int32_t;

class VtUIItemAmount : public Component {
    CLASS_TYPE(VtUIItemAmount)

public:
    // A count below 2 is not shown.
    void SetAmount(int32_t itemId, int32_t count);
    void SetAmount(Ref_RewardType type, int32_t count);
    // Lines up the children of an object that has an aligner.
    static void ReAlign(Node* object);

    Ref<Node> m_PriceRootObj;
    Ref<Sprite> m_PriceIcon;
    Ref<Label> m_PriceLabel;
    Ref<Node> m_AmountRootObj;
    Ref<Label> m_AmountLabel;

protected:
    static bool IsMoney(Ref_RewardType type);
    static void ShowNumber(Node* root, Label* label, bool isShown, int32_t number);
};
