// VtTask::Request drops a request if the queue already contains a request of the same function. So VtNetwork locks the
// screen while a request waits in the queue. Otherwise, the player could make a change whose request would be dropped.
#pragma once

// Whether a queued request waits for the running request. Ignores requests that may be queued more than once.
bool IsRequestWaitingForAnother();
