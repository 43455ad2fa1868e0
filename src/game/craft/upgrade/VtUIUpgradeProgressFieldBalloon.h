// The balloon over a workbench that is being upgraded. It shows the remaining time. The player can pay to finish the
// upgrade at once. A touch outside the balloon closes it.
#pragma once

#include "data/store/Row.h"
#include "engine/base/Geometry.h"
#include "game/field/balloons/VtUIFieldBalloon.h"

class CDFieldObject;
class Label;
class ProgressBar;
class VtFieldDepthChecker;
class VtUIMessageBox;
enum class eVtInputEvent : int32_t;
struct DBC_ItemData;

class VtUIUpgradeProgressFieldBalloon final : public VtUIFieldBalloon {
    CLASS_TYPE(VtUIUpgradeProgressFieldBalloon)

public:
    void OnSpawned() override;
    void Prepare(Ref_BalloonIconType, int64_t key) override { SetUpgradeProgressInfo(key); }
    void SetUpgradeProgressInfo(int64_t clientKey);
    // Asks whether to pay to finish the upgrade now.
    void OnClick() override;
    void CloseBalllon();
    void OnDespawned() override;

    // Set in the balloon's template file; each may be missing.
    Ref<::ProgressBar> ProgressBar;
    Ref<Label> RemainTimeLabel, ItemNameLabel, PassPriceLabel;
    Ref<Sprite> PassPriceSprite;
    Ref<Node> Box;

private:
    void OnCreated() override;
    void OnFrame() override;
    void OnDestroyed() override { StopListening(); }
    void OnClickEvent(Node& clicked);
    void OnInputEvent(eVtInputEvent kind, VtFieldDepthChecker* target);
    void StopListening();

    float GetRemainSeconds() const;
    int32_t GetPassPrice() const;
    void ShowProgress();
    // Moves the balloon's box into view if the workbench stands at an edge of the screen. The player can't scroll it
    // into view, since a drag closes the balloon.
    void KeepInView();
    void Pay();

    std::shared_ptr<CDFieldObject> FieldObject;  // null while there is nothing to show
    Row<DBC_ItemData> nextItem = nullptr;
    int64_t shownSeconds = -1;
    glm::vec3 boxPlace{0};
    Bounds boxBounds;  // relative to the balloon's tip
    Ref<VtUIMessageBox> MsgBox_CasyPayAsk;
};
