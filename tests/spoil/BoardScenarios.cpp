/*
 * Plays the request board and the inviting of an NPC to a dish as two short scenarios. Each
 * ShortScenario ties a list of request names to a function that drives a Spoiler. In these
 * functions, Play runs script steps, ChangePlayer edits the player through a RequestContext, and
 * Do runs client code that sends a request. The steps build on one another: the board is opened
 * before its items are used, and the dish is placed before an NPC is invited to it.
 */
#include "core/tasks/VtTask.h"
#include "game/field/objects/ObjectManager.h"
#include "game/player/CDHome.h"
#include "game/player/CDUser.h"
#include "game/quest/board/CDRequest.h"
#include "game/quest/board/VtRequestBoard.h"
#include "game/social/food/VtRequestFood.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/net/field.h"
#include "spoil/ShortScenario.h"
#include "spoil/Spoiler.h"
#include "standin/game/Rules.h"

namespace {

void RequestBoard(Spoiler& spoiler) {
    // Sends the request that `make` builds for the first item that is ready or waiting, and sends
    // nothing if there is none. The list is searched when the step's function is called, so it
    // shows what earlier steps have changed. The capture by value keeps `type` and `make` usable
    // in the step.
    const auto askAbout = [&](eRequestType type, auto make) {
        spoiler.Do([=] {
            for (const CDRequest::Item& item : CDRequest::Get()->GetRequests(type))
                if (item->IsReady() || item->RequestState == eOtherRequestState::Wait)
                    return void(VtTask::Request(make(item)));
        });
    };
    // Fixes the second argument, as askAbout calls `make` with the item alone.
    const auto endWait = [](const CDRequest::Item& item) { return VtRequest::_Reset_Request(item, true); };
    spoiler.Play("open Request_main");
    for (const eRequestType type : {eRequestType::Friend, eRequestType::Npc}) {
        // The two steps search the list separately, so giving up may pick another item than
        // accepting did.
        askAbout(type, VtRequest::_Accept_Request);
        askAbout(type, VtRequest::_GiveUp_Request);
    }
    spoiler.Do([] { VtTask::Request(VtRequest::_GiveUpAllRequest_Nimbo()); });
    askAbout(eRequestType::Friend, endWait);
    askAbout(eRequestType::Npc, endWait);
    spoiler.Do([] { VtTask::Request(VtRequest::_SetShareTimeUserPlayerRequest("1")); });
    spoiler.Do([] { VtTask::Request(VtRequest::_GetRequestBoardHotTime()); });
    spoiler.Do([] {
        // On the square, the request board has the requests of the players there.
        ObjectManager::instance->SetCurFieldType(FieldType::Square);
        VtTask::Request(VtRequest::_Get_Request_List(true));
        // Puts the field type back in the same step, so that later steps don't run with Square.
        ObjectManager::instance->SetCurFieldType(FieldType::Velmora);
    });
}

void Guests(Spoiler& spoiler) {
    static constexpr int32_t Bread = 4401, Mira = 3;
    static constexpr int64_t DishKey = 990'001;
    spoiler.ChangePlayer([](RequestContext& context) {
        context.player.info->npcGoodFeelExps[Mira] = {.npcId = Mira, .gfExp = 5'000, .haveGotten = true};
        UserFieldObject& dish = context.player.fields->velmoraFieldObjects.emplace_back();
        dish.zoneSeq = 1;
        dish.id = DishKey;
        dish.itemId = Bread;
        dish.posX = dish.posY = 21;
        // Bread must be in the item data, as the result is dereferenced at once.
        dish.remainedCount = DBC_ItemData::GetData(Bread, true)->EatableCnt;
    });
    spoiler.Do([] {
        // Finds the dish by the key that was stored in dish.id above, so the client must have the
        // changed player by now.
        const auto dish = CDUser::Mine()->Home->GetFieldObjectByFieldObjectUniqueKey(DishKey);
        VtTask::Request(VtRequest::_InviteNpcFood(Mira, dish));
    });
    spoiler.Do([] { VtTask::Request(VtRequest::_BuyInviteNpcFoodCoolTime()); });
}

const ShortScenario scenarios[] = {
    {"request_board",
     {"AccomplishUserPlayerRequest", "AccomplishUserNpcRequest", "GiveUpUserPlayerRequest", "GiveUpUserNpcRequest",
      "GiveUpAllRequest", "ResetUserPlayerRequest", "ResetUserNpcRequest", "SetShareTimeUserPlayerRequest",
      "GetRequestBoardHotTime", "GetSquareRequests"},
     RequestBoard},
    {"guests", {"InviteNpcFood", "BuyInviteNpcFoodCoolTime"}, Guests},
};

}  // namespace
