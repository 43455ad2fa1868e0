// Fills the wallet, bag and home of the test account Account::Rich. StartsWith objects add pets and mails.
#pragma once

struct RequestContext;

void MakeRich(RequestContext& context);
