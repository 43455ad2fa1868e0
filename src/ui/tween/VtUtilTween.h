// Shows and hides objects with their tween animations, and moves gauges.
#pragma once

class Node;
class VtUIGauge;
enum class eTweenSelfState : int;

namespace VtUtil {

// Shows or hides a node through its tween player (VtUITweenAnimPlayer::SetActiveWithTween), or at once if it has none.
void SetActiveWithTweenPlayer(Node* object, bool active, bool instant = false, bool isSimulate = false);
// Shows or hides all tween players on the node and below it. If there are none, shows or hides the node itself at once.
void SetActiveWithTweenPlayerInChildren(Node* object, bool active, bool instant);
bool IsHaveTweenPlayer(const Node* object);
// Puts the node back to how it was before its animation for `state` began. False if there is no such animation.
bool ApplyBeginValueTweenPlayer(const Node* object, eTweenSelfState state);
// The length of the animation in seconds, with its delay; 0 if the object has no tween player.
float GetTweenSelfDuration(const Node* object, eTweenSelfState state);

void SetGaugeAmount(VtUIGauge* gauge, float amount, bool force);
void SetGaugeAmount(VtUIGauge* gauge, float start, float goal);

}  // namespace VtUtil
