// Fills the wallet, bag and home of the test account Account::Rich. Other files use StartsWith to give more things to
// this account.
#pragma once

struct RequestContext;

void MakeRich(RequestContext& context);
