// Shows and hides objects with their animations where they have any, and moves gauges.
#pragma once

class Node;
class VtUIGauge;
enum class eTweenSelfState : int;

namespace VtUtil {

// Uses the node's tween player, or switches at once without one. See VtUITweenAnimPlayer::SetActiveWithTween.
void SetActiveWithTweenPlayer(Node* object, bool active, bool instant = false, bool isSimulate = false);
// Uses every tween player on the object and below it, also on inactive nodes. Without any, it switches the object.
void SetActiveWithTweenPlayerInChildren(Node* object, bool active, bool instant);
bool IsHaveTweenPlayer(const Node* object);
// Restores the node's state from before its animation for `state` began. False if there is no such animation.
bool ApplyBeginValueTweenPlayer(const Node* object, eTweenSelfState state);
// The length of the animation in seconds, with its delay; 0 if the object has no tween player.
float GetTweenSelfDuration(const Node* object, eTweenSelfState state);

void SetGaugeAmount(VtUIGauge* gauge, float amount, bool force);
void SetGaugeAmount(VtUIGauge* gauge, float start, float goal);

}  // namespace VtUtil
