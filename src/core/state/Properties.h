// The observable property types of data contexts. Widgets bind to them by name.
#pragma once

#include "engine/bind/Observable.h"

using PropertyBool = Observable<bool>;
using PropertyInt = Observable<int32_t>;
using PropertyInt64 = Observable<int64_t>;
using PropertyFloat = Observable<float>;
using PropertyString = Observable<Text>;
