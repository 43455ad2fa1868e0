// The buffs that a player gets from the clothes and perfumes they are wearing, and from the pet that follows them.
#pragma once

#include <cstdint>
#include <vector>

struct RequestContext;
enum class Ref_BuffDesc : int32_t;

struct Buff {
    Ref_BuffDesc kind;
    int32_t value;  // an amount or, for some kinds, an item's id
};

std::vector<Buff> GetBuffs(const RequestContext& context);
int32_t SumOf(const std::vector<Buff>& buffs, Ref_BuffDesc kind);
