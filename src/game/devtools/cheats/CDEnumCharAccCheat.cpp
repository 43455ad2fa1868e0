/*
 * Creates a separate list for each accessory slot, because the name accessors use these pointers
 * without a null check.
 */
#include "game/devtools/cheats/CDEnumCharAccCheat.h"

DESCRIBE(CDEnumCharAccCheat, Context, FIELD(m_accSlot01), FIELD(m_accSlot02), FIELD(m_accSlot03), FIELD(m_accSlot04))

CDEnumCharAccCheat::CDEnumCharAccCheat() {
    for (auto* slot : {&m_accSlot01, &m_accSlot02, &m_accSlot03, &m_accSlot04})
        *slot = std::make_shared<CDEnumCharAccList>();
}
