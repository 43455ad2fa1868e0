/*
 * Builds the type description from the constant list, so that Replace can copy the server's values
 * by member name.
 */
#include "core/settings/VtServerConstants.h"

#include "engine/base/Members.h"

#define CONSTANT(TYPE, NAME, VALUE) OBSERVED(NAME),
#define CONSTANT_AS(TYPE, NAME, PROPERTY, VALUE) OBSERVED_AS(NAME, PROPERTY),
DESCRIBE(VtServerConstants, Context, VT_SERVER_CONSTANTS(CONSTANT, CONSTANT_AS))

VtServerConstants* VtServerConstants::m_Instance = nullptr;

VtServerConstants& VtServerConstants::Get() {
    static VtServerConstants constants;
    // Set on each call, so IsInstancing is false until the first Get.
    m_Instance = &constants;
    return constants;
}

void VtServerConstants::Replace(const Type& type, const void* fromServer) {
    CopyTo(TypeOf<VtServerConstants>(), this, type, fromServer);
}
