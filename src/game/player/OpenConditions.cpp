// The conditions that unlock recipes, zones, goods and upgrades, tested against the player.
#include "data/indexes/VtNetGameData.h"
#include "data/text/VtString.h"
#include "game/hud/CDLevelInfo.h"
#include "game/hud/CDUIOpenConditionRoot.h"
#include "game/player/CDGFInfo.h"
#include "game/player/CDHome.h"
#include "game/player/CDProfile.h"
#include "game/player/CDUser.h"
#include "game/player/ContextUtills.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/data/DBC_LimitShareGroup.h"
#include "generated/data/DBC_OpenData.h"
#include "generated/enums/Ref_GameString.h"
#include "generated/enums/Ref_OpenType.h"

namespace {

// Whether the player meets a condition. A TOTALDECO condition compares `value` with `decoPoint`.
bool IsMet(const CDUser& user, const DBC_OpenData& condition, int32_t value, int32_t decoPoint) {
    // Most types compare a number with `value`. HAVEITEMGRADE hands it to the home as part of the
    // question, and ZONEOPEN ignores it. A type without a case is never met, so whatever depends
    // on it stays locked.
    switch (condition.OpenType) {
        case Ref_OpenType::USERLEVEL:
            return user.LevelInfo->UserLevel() >= value;
        case Ref_OpenType::HAVEROOM:
            return user.Home->FieldCount() >= value;
        case Ref_OpenType::HAVEITEM:
            return user.GetItemCurrentCount(condition.ItemId) >= value;
        case Ref_OpenType::HAVEITEMGRADE:
            return user.Home->IsCheckPlacementObject(condition.ItemGroupId, value);
        case Ref_OpenType::ZONEOPEN:
            return user.Home->IsCheckZoneOpen(condition.ZoneId);
        case Ref_OpenType::TOTALDECO:
            return decoPoint >= value;
        case Ref_OpenType::NPCGFLEVEL:
            return user.GFInfo->GetGFLevelByNPCId(condition.NpcId) >= value;
        default:
            return false;
    }
}

// The defaults are for lines that don't come from a DBC_OpenData row, such as the purchase limits.
void AddLine(CDUIOpenConditionRoot& list, bool isOk, const Text& text, Row<DBC_OpenData> condition = nullptr,
             int32_t value = 0) {
    list.OpenConditionItemCollection.Add(std::make_shared<CDUIOpenConditionItem>(isOk, text, condition, value));
}

}  // namespace

bool CDUser::IsOpenCondition(int32_t openId, int32_t openValue) const {
    const Row<DBC_OpenData> condition = DBC_OpenData::GetData(openId, false);
    // An id without a row counts as not met here, while IsCheckOpenCondition skips such an id. The
    // decoration points compared here are PlusDecoPoint, not DisplayDecoPoint.
    return condition && IsMet(*this, *condition, openValue, Profile->PlusDecoPoint());
}

bool ContextUtills::IsCheckOpenCondition(const List<int32_t>& openDataIds, const List<int32_t>& openValues,
                                         CDUIOpenConditionRoot* openCondition, bool isOpenLevel) {
    // Removes the lines of an earlier check, because a window can use the same list again.
    if (openCondition) openCondition->OpenConditionItemCollection.Clear();
    const CDUser* me = CDUser::Mine();
    // Starts as true, so content without conditions is open to everyone.
    bool areAllMet = true;
    // Ids and values belong together by position, and the shorter list sets the count. Three ids
    // with two values give two conditions.
    for (size_t i = 0; i < std::min(openDataIds.size(), openValues.size()); ++i) {
        const Row<DBC_OpenData> condition = DBC_OpenData::GetData(openDataIds[i], false);
        if (!condition) continue;
        const int32_t value = openValues[i];
        // The exception for grades comes first, so it holds even if nobody is logged in. All other
        // conditions fail without a player.
        const bool isMet = (isOpenLevel && condition->OpenType == Ref_OpenType::HAVEITEMGRADE) ||
                           (me && IsMet(*me, *condition, value, me->Profile->DisplayDecoPoint()));
        // The first failure settles the answer, but a caller with a list still needs a line for
        // each remaining condition.
        if (!isMet && !openCondition) return false;
        areAllMet = areAllMet && isMet;
        if (openCondition)
            AddLine(*openCondition, isMet, VtString::GetWithFormat(condition->GetDesc(), value), condition, value);
    }
    if (openCondition) openCondition->SetIsOpenConditionOk(areAllMet);
    return areAllMet;
}

bool ContextUtills::IsCheckBuyCondition(Row<DBC_ItemData> itemData, int32_t currentCount, int32_t addCount,
                                        int32_t limitCount, int32_t decoPoint, int32_t buyMethodType,
                                        CDUIOpenConditionRoot* openCondition) {
    const CDUser* me = CDUser::Mine();
    // Reaching the limit exactly is allowed. With a limit of 5 and 3 already bought, adding 2
    // passes (5 >= 5) and adding 3 fails (5 < 6). The sum is 64-bit, so large counts can't wrap
    // around and pass.
    const bool isLimitOk = limitCount >= int64_t(currentCount) + addCount;
    // Any other buyMethodType passes without a look at the decoration points, even if nobody is
    // logged in.
    const bool isDecoOk = buyMethodType != 0 || (me && me->Profile->IsRangeDecoPoint(decoPoint));
    if (!openCondition) return isLimitOk && isDecoOk;

    openCondition->OpenConditionItemCollection.Clear();
    AddLine(*openCondition, isLimitOk, VtString::Get(Ref_GameString::Shop_Limit_Count, currentCount, limitCount));
    // This line only informs the player that the limit is shared with other items. It is always
    // shown as met and has no part in the result.
    if (itemData && itemData->LimitShareGroupId != 0)
        if (const auto share =
                VtNetGameData::Get().GetLimitShareGroupData(itemData->LimitShareGroupId, itemData->ItemId))
            AddLine(*openCondition, true, share->GetTooltipDesc());
    // A requirement of 0 gets no line. The text shows the amount without its sign, so -300 appears
    // as 300. Widening comes first, because the absolute value of INT32_MIN doesn't fit into 32
    // bits.
    if (decoPoint != 0)
        AddLine(*openCondition, isDecoOk, VtString::Get(Ref_GameString::Shop_Limit_Deco, std::abs(int64_t(decoPoint))));
    openCondition->SetIsOpenConditionOk(isLimitOk && isDecoOk);
    return isLimitOk && isDecoOk;
}
