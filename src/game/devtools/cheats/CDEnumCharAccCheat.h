// The context of the character viewer: the kind of accessory that each of its four accessory slots shows.
#pragma once

#include "game/dress/CDEnumCharLists.h"

class CDEnumCharAccCheat final : public Context {
    CLASS_TYPE(CDEnumCharAccCheat)

public:
    CDEnumCharAccCheat();

    const Text& accSlot01CurrentName() const { return m_accSlot01->CurrSelectName(); }
    const Text& accSlot02CurrentName() const { return m_accSlot02->CurrSelectName(); }
    const Text& accSlot03CurrentName() const { return m_accSlot03->CurrSelectName(); }
    const Text& accSlot04CurrentName() const { return m_accSlot04->CurrSelectName(); }

    std::shared_ptr<CDEnumCharAccList> m_accSlot01, m_accSlot02, m_accSlot03, m_accSlot04;
};
