// VtTask::Request drops a request if one of the same function is already in the queue. So VtNetwork locks the screen
// while a request waits there. Otherwise, the player could make a change whose request would be dropped.
#pragma once

// Whether a queued request waits for the running request. Ignores requests that may be queued more than once.
bool IsRequestWaitingForAnother();
