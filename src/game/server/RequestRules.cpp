#include "game/server/RequestRules.h"

#include <algorithm>
#include <string_view>

#include "generated/data/DBC_CmdResult.h"
#include "generated/enums/Ref_CmdResult.h"
#include "generated/enums/Type_CmdResultAction.h"

bool VtRequest::IsConnectionFailure(Ref_CmdResult cmdResult) {
    return cmdResult == Ref_CmdResult::SERVER_TIMEOUT || cmdResult == Ref_CmdResult::CONNECT_ERROR ||
           cmdResult == Ref_CmdResult::SERVER_CONNECT_FAILED;
}

bool VtRequest::IsSessionFailure(Ref_CmdResult cmdResult) {
    const Row<DBC_CmdResult> row = DBC_CmdResult::GetData(cmdResult, false);
    return row &&
           (row->ResultAction == Type_CmdResultAction::ReLogin || row->ResultAction == Type_CmdResultAction::ReConnect);
}

bool VtRequest::IsOutcomeUnknown(Ref_CmdResult cmdResult) {
    if (cmdResult == Ref_CmdResult::GAMESERVER_CALLBACK_TIMEOUT || cmdResult == Ref_CmdResult::NIMBO_CLIENTEXCEPTION)
        return true;
    const Row<DBC_CmdResult> row = DBC_CmdResult::GetData(cmdResult, false);
    return row && row->ResultAction == Type_CmdResultAction::Retry;
}

bool VtRequest::IsPaidReply(const Type& replyType) {
    // Every "Buy..." is paid, and so are these.
    static constexpr std::string_view others[] = {"AccomplishUserNpcRequestRes",
                                                  "AccomplishUserPlayerRequestRes",
                                                  "AvatarNameChangeRes",
                                                  "AvatarSlotExpandRes",
                                                  "BeginUpgradeFieldObjectRes",
                                                  "CancelMySaleRes",
                                                  "ChangeGuildInfoRes",
                                                  "ChangeNicknameRes",
                                                  "ChangePetNameRes",
                                                  "CharChangeEquipRes",
                                                  "CharChangePartRes",
                                                  "CharChangeRes",
                                                  "CompleteFarmingObjectRes",
                                                  "CompleteQuestStepUsingMoneyRes",
                                                  "CompleteReservedFarmingObjectRes",
                                                  "CompleteSaleRes",
                                                  "CompleteUpgradeFieldObjectRes",
                                                  "CompleteHabExpeditionRes",
                                                  "CompleteVoyExpeditionRes",
                                                  "ContinuousBuyGoodsRes",
                                                  "ContributeToGuildRes",
                                                  "CraftItemRes",
                                                  "CraftItemVisitedRes",
                                                  "CreateGuildRes",
                                                  "CreateUserRes",
                                                  "DonateItemRes",
                                                  "EvolvePetRes",
                                                  "ExchangeItemRes",
                                                  "ExpandDressroomRes",
                                                  "ExpandFarmSlotSizeRes",
                                                  "ExpandSaleTableRes",
                                                  "ExpandStackItemInventoryRes",
                                                  "ExpendPetHouseRes",
                                                  "FieldEditRes",
                                                  "FieldNameChangeRes",
                                                  "FieldUpgradeRes",
                                                  "GetAttachedBenefitRes",
                                                  "GetAttachedBenefitsRes",
                                                  "GiveFoodRes",
                                                  "GiveFoodsRes",
                                                  "GoHabExpeditionRes",
                                                  "GoVoyExpeditionRes",
                                                  "GuildFieldEditRes",
                                                  "HarvestFarmedObjectRes",
                                                  "HarvestFarmedObjectWithReservationRes",
                                                  "HarvestHeartRes",
                                                  "ItemChangeColorRes",
                                                  "OpenRandomBoxRes",
                                                  "OpenZoneRes",
                                                  "PassPetFoodCoolTimeRes",
                                                  "PutFoodRes",
                                                  "RecoverContributionRes",
                                                  "ReformItemRes",
                                                  "RegisterSaleRes",
                                                  "RegisterUserPlayerRequestRes",
                                                  "RemoveItemBuffRes",
                                                  "ResetUserNpcRequestRes",
                                                  "ResetUserPlayerRequestRes",
                                                  "SelectBoxRes",
                                                  "SelectFarmObjectRes",
                                                  "SelectFarmObjectWithReservationRes",
                                                  "SellItemRes",
                                                  "SetStockTimeOfNpcShopRes",
                                                  "SwapZoneRes",
                                                  "UnequipAllAvatarEquipedItemRes",
                                                  "UseAmpouleFarmObjectRes",
                                                  "UseAmpouleFarmObjectWithReservationRes",
                                                  "UseItemBuffRes"};
    const std::string_view name = replyType.name;
    return name.starts_with("Buy") || std::ranges::count(others, name) > 0;
}
