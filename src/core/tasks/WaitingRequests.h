// VtNetwork locks the screen while a request waits in the queue. Otherwise, VtTask::Request could drop the request for
// the player's next change.
#pragma once

// Whether a queued request waits for the running request. Ignores requests that may be queued more than once.
bool IsRequestWaitingForAnother();
