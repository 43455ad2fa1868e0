// The tile grid of the loaded field, on the root object of its template: the tilted plane, the status of each tile, the
// areas and zones, and what stands where.
#pragma once

#include "engine/scene/Component.h"

class VtFieldTileMgr final : public Component {
    CLASS_TYPE(VtFieldTileMgr)

public:
    // Null while no field is loaded.
    static VtFieldTileMgr* Get() { return current.Get(); }

    int32_t FieldID = 0;  // the row of the field list

private:
    void OnCreated() override { current = this; }

    static inline Ref<VtFieldTileMgr> current;
};
