// Fills the wallet, bag and home of the test account Account::Rich. Other files add more things to this account with
// StartsWith objects.
#pragma once

struct RequestContext;

void MakeRich(RequestContext& context);
