/*
 * Describes CDRequest as a Context with no observed members; its methods call NotBuilt.
 */
#include "game/quest/CDRequest.h"

#include "game/NotBuilt.h"

DESCRIBE_EMPTY(CDRequest, Context)

void CDRequest::SetByDB(const VtDBRequest& dbRequest) { NotBuilt(); }

void CDRequest::ChangeAnimObject() { NotBuilt(); }
