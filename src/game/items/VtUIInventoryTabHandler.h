// A component on a tab's toggle in the bag or in the guild's storage. It tells the window when the player chooses the
// tab.
#pragma once

#include "engine/scene/Component.h"
#include "generated/enums/Type_InvenTapType.h"

enum class UIFieldType : int32_t { Velmora = 0, Association = 1 };
ENUM_TYPE(UIFieldType)

class VtUIInventoryTabHandler final : public Component {
    CLASS_TYPE(VtUIInventoryTabHandler)

public:
    void UpdateTabByType();

    Type_InvenTapType m_TabType = Type_InvenTapType::Max;
    UIFieldType invenField = UIFieldType::Velmora;
};
