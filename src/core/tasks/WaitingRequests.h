// While a request waits in the queue, VtTask::Request drops new ones of the same kind. VtNetwork then locks the screen,
// so that the player can't make a change that would be lost.
#pragma once

// Whether a request in the queue waits for another to end. Ignores those that may be queued several times.
bool IsRequestWaitingForAnother();
