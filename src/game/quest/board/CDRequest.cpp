#include "game/quest/board/CDRequest.h"

#include "game/NotBuilt.h"

DESCRIBE_EMPTY(CDRequest, Context)

void CDRequest::SetByDB(const VtDBRequest& dbRequest) { NotBuilt(); }

void CDRequest::ChangeAnimObject() { NotBuilt(); }

void CDRequest::SetNimboMyRequests(const List<UserPlayerRequest>& myRequests,
                                   const List<UserPlayerRequest>& friendRequests,
                                   const List<UserNpcRequest>& npcRequests) {
    NotBuilt();
}

void CDRequest::SetNimboEvent(const Box<RequestBoardHotTime>& currentHotTime) { NotBuilt(); }

void CDRequest::CheckChangeAnimObject(VtPlacementObject* PlacementObject) { NotBuilt(); }

bool CDRequest::EnableEvent() const { return NotBuilt(false); }

float CDRequest::EventRemainTime() const { return NotBuilt(0.f); }

float CDRequest::EventTotalTime() const { return NotBuilt(0.f); }

bool CDRequest::IsPossibleRequestSignUp() const { return NotBuilt(false); }
