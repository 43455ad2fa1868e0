// The stand-in for a window that is not built yet: a popup that says "Coming soon!". Only development builds have it.
// A window class that is built needs a layout of its own.
#pragma once

#include "engine/base/Type.h"
#include "generated/enums/eVtWindowType.h"

class Node;

class VtUIPlainWindow {
public:
    // Null in players' builds. Also null, with an error, when the type's class or the wanted one is built.
    static Node* Make(eVtWindowType windowType, const Type& wanted);

    // The class that the list of windows gives a type, or null while there is none.
    static const Type* FindClass(eVtWindowType windowType);
    static bool IsNotBuilt(const Type& windowClass);
    static bool MarkNotBuilt(const Type& windowClass);
};

// Takes the place of DESCRIBE for a window class whose operations still call NotBuilt(). It needs no layout yet.
#define DESCRIBE_NOT_BUILT(NAME, BASE) \
    DESCRIBE_EMPTY(NAME, BASE)         \
    [[maybe_unused]] static const bool NAME##_notBuilt = VtUIPlainWindow::MarkNotBuilt(NAME::type);
