// Fills the wallet, bag and home of the test account Account::Rich. Other files add more with StartsWith.
#pragma once

struct RequestContext;

void MakeRich(RequestContext& context);
