// Shows and hides objects with their animations where they have any, and moves gauges.
#pragma once

class Node;
class VtUIGauge;
enum class eTweenSelfState : int;

namespace VtUtil {

// Uses the node's tween player, or switches at once without one. See VtUITweenAnimPlayer::SetActiveWithTween.
void SetActiveWithTweenPlayer(Node* object, bool active, bool instant = false, bool isSimulate = false);
// Uses every player on the object and below it, inactive ones too.
void SetActiveWithTweenPlayerInChildren(Node* object, bool active, bool instant);
bool IsHaveTweenPlayer(const Node* object);
// Restores the node's state from before that animation began. False if there is none.
bool ApplyBeginValueTweenPlayer(const Node* object, eTweenSelfState state);
// Seconds, with the delay; 0 without a player.
float GetTweenSelfDuration(const Node* object, eTweenSelfState state);

void SetGaugeAmount(VtUIGauge* gauge, float amount, bool force);
void SetGaugeAmount(VtUIGauge* gauge, float start, float goal);

}  // namespace VtUtil
