// While a request waits in the queue, VtTask::Request drops new requests from the same function. The player's next
// change could be lost, so VtNetwork locks the screen as soon as a request waits behind another one.
#pragma once

// Whether a request waits while another runs. Requests with allowSameName or an addName don't count as waiting.
bool IsRequestWaitingForAnother();
