// Fills the wallet, bag and home of Account::Rich, a ready-made test account. Features add more (StartsWith).
#pragma once

struct RequestContext;

void MakeRich(RequestContext& context);
