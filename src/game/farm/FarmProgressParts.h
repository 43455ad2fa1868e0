// Code shared by the two windows that show a crop's progress. Asks for confirmation before the player pays to finish
// the crop, and closes the window when the player touches something else.
#pragma once

#include "engine/scene/Callback.h"

class CDFarm;
class Node;
class VtFieldDepthChecker;
class VtUIMessageBox;
class VtUIWindow;
enum class eVtInputEvent : int32_t;

class FarmProgressParts {
public:
    explicit FarmProgressParts(VtUIWindow& window) : window(window) {}

    // Calls `finish` when the player agrees to pay. If finishing the crop costs nothing, calls `finish` at once.
    void AskToFinish(CDFarm* farm, Callback<> finish);
    void CloseQuestion();
    void ListenToTouches(bool listens);

    bool staysBesidePotions = false;  // taps on the interface don't close `window` while the potion list is shown

private:
    void OnClickUI(Node& target);
    void OnInputEvent(eVtInputEvent event, VtFieldDepthChecker*);

    VtUIWindow& window;
    Ref<VtUIMessageBox> MsgBox_CasyPayAsk;
};
