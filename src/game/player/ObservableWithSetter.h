// Like OBSERVABLE, for a member whose setter does more than store the value. The class's source file defines
// void Set<NAME>(const TYPE& value).
#pragma once

#include "engine/bind/Observable.h"

#define OBSERVABLE_WITH_SETTER(TYPE, NAME, VALUE)             \
    Observable<TYPE> NAME##Property{VALUE};                   \
    const TYPE& NAME() const { return NAME##Property.Get(); } \
    void Set##NAME(const TYPE& value);
