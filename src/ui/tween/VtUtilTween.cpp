/*
 * Passes requests to show or hide a node on to its tween player, and fill amounts on to a gauge.
 * The functions accept null: the commands then do nothing, and the queries answer false or 0. A
 * node without a player is switched directly with SetActive, so callers needn't know whether it is
 * animated.
 */
#include "ui/tween/VtUtilTween.h"

#include "engine/scene/Node.h"
#include "ui/tween/VtUIGauge.h"
#include "ui/tween/VtUITweenAnimPlayer.h"

namespace VtUtil {

void SetActiveWithTweenPlayer(Node* object, bool active, bool instant, bool isSimulate) {
    if (!object) return;
    if (VtUITweenAnimPlayer* player = object->Get<VtUITweenAnimPlayer>())
        player->SetActiveWithTween(active, instant, isSimulate);
    else
        object->SetActive(active);
}

void SetActiveWithTweenPlayerInChildren(Node* object, bool active, bool instant) {
    if (!object) return;
    const std::vector<VtUITweenAnimPlayer*> players = object->GetAllBelow<VtUITweenAnimPlayer>(true);
    // The node itself is switched only if no player was found. Otherwise each player gets the
    // request, and the loop is the only thing that acts.
    if (players.empty()) object->SetActive(active);
    for (VtUITweenAnimPlayer* player : players) player->SetActiveWithTween(active, instant, false);
}

bool IsHaveTweenPlayer(const Node* object) { return object && object->Get<VtUITweenAnimPlayer>(); }

bool ApplyBeginValueTweenPlayer(const Node* object, eTweenSelfState state) {
    VtUITweenAnimPlayer* player = object ? object->Get<VtUITweenAnimPlayer>() : nullptr;
    return player && player->ApplyBeginValue(state);
}

float GetTweenSelfDuration(const Node* object, eTweenSelfState state) {
    const VtUITweenAnimPlayer* player = object ? object->Get<VtUITweenAnimPlayer>() : nullptr;
    return player ? player->GetTweenSelfDuration(state) : 0;
}

void SetGaugeAmount(VtUIGauge* gauge, float amount, bool force) {
    if (!gauge) return;
    if (force)
        gauge->SetFillAmountForce(amount);
    else
        gauge->SetFillAmount(amount);
}

void SetGaugeAmount(VtUIGauge* gauge, float start, float goal) {
    if (gauge) gauge->UpdateAmount(start, goal);
}

}  // namespace VtUtil
