// Exchanges what lies in the exchange machine. The developer mode has no machine, so nothing is sent there.
#pragma once

#include "engine/base/Containers.h"
#include "engine/scene/Routine.h"

struct ExchangeItemReq;

namespace VtRequest {

Routine RequestExchangeItemList(List<ExchangeItemReq> items);

}  // namespace VtRequest
