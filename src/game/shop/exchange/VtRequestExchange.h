// Exchanges what lies in the exchange machine. In the developer mode there is no machine, and nothing is sent.
#pragma once

#include "engine/base/Containers.h"
#include "engine/scene/Routine.h"

struct ExchangeItemReq;

namespace VtRequest {

Routine RequestExchangeItemList(List<ExchangeItemReq> items);

}  // namespace VtRequest
