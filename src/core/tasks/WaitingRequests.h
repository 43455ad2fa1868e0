// The queue (VtTask::Request) drops a request if one from the same function is waiting already, which would lose the
// player's second change. So VtNetwork locks the screen as soon as a request waits behind another one.
#pragma once

// Whether a request waits while another runs. Requests with allowSameName or an addName don't count as waiting.
bool IsRequestWaitingForAnother();
