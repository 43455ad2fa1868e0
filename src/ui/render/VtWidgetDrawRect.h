// Fits objects from the game world into rectangles of the UI. An object has a box for each kind of rectangle. The
// object is moved and scaled so that this box is centred on the rectangle and fills the rectangle's longer side.
#pragma once

#include "engine/ui/UIRect.h"

class Renderer;
enum class eWidgetRectKind : int32_t;

struct VtWidgetDrawRectInfo {
    Text KindName;                   // a name of eWidgetRectKind
    glm::vec3 minPos{0}, maxPos{0};  // the box, in the object's space
    float xRatio = 1, yRatio = 1;    // the aspect ratio of the box from minPos to maxPos
    glm::vec2 OffsetRatio{0};        // how far the box is shifted; 1 is half the object's smaller side
    float SizeMultiply = 1;          // 1: the smallest box with this aspect ratio that holds the object
    RECORD_TYPE(VtWidgetDrawRectInfo)

    eWidgetRectKind KindValue() const;
    // Copies the box and its aspect ratio, but not KindName, OffsetRatio and SizeMultiply.
    void CopyValue(const VtWidgetDrawRectInfo& other);
    bool Equals(const VtWidgetDrawRectInfo& other) const;

    // The bounds that these renderers would have if the object were at the origin.
    static Bounds BoundsAtOrigin(Node& object, std::span<Renderer* const> renderers);
    // Fits the box around these renderers of an object.
    void FitToObject(Node& object, std::span<Renderer* const> renderers);
    // Fits the object's box to the rectangle (see Figures::Fit). isSaveScaleX keeps a mirrored object mirrored.
    void FitObject(Node& object, const UIRect& rect, bool isSaveScaleX) const;
};

// A component that stores an object's boxes, one for each kind of rectangle.
class VtDrawRectOwner {
public:
    virtual ~VtDrawRectOwner() = default;
    virtual Component& GetDrawRectComponent() = 0;
    // Returns the object's box for this kind of rectangle, or null. If `make` is true, creates a missing box.
    virtual VtWidgetDrawRectInfo* GetWidgetDrawRectInfo(eWidgetRectKind kind, bool make) = 0;
    virtual void SetPreviewDepth(const std::string& sortinglayerName, int depth) = 0;
};

// A rectangle in which WidgetDrawRectSettingMgr previews boxes of one kind. xRatio and yRatio are ignored unless
// UseRatio is set.
struct VtWidgetDrawRectPreviewData {
    Text KindName = "Max";
    Ref<UIRect> TargetRect;
    bool UseRatio = false;
    float xRatio = 0, yRatio = 0;
    RECORD_TYPE(VtWidgetDrawRectPreviewData)

    eWidgetRectKind Kind() const;
};

// An authoring tool that previews how objects are framed in the UI. It shows a copy of each registered object in a
// rectangle, and updates the copy when the box of the original changes.
class WidgetDrawRectSettingMgr final : public Component {
    CLASS_TYPE(WidgetDrawRectSettingMgr)

public:
    static WidgetDrawRectSettingMgr* Get() { return Instance.Get(); }

    List<VtWidgetDrawRectPreviewData> PreviewDataList;

    // Shows a copy of an object in the first preview rectangle.
    void Register(VtDrawRectOwner* fieldDepthChecker);
    // Moves an object's copy to a preview rectangle for `kind`. If there are several such rectangles, chooses the one
    // with the closest aspect ratio. Returns false if there is none.
    bool SetPreviewData(VtDrawRectOwner* checker, eWidgetRectKind kind, float xRatio, float yRatio);
    Ref<Node> GetClone(const VtDrawRectOwner* checker) const;

protected:
    void OnCreated() override;
    void OnFrame() override;
    void OnDestroyed() override;

private:
    struct ObjectPair {
        Ref<VtDrawRectOwner> Original, Clone;
        int CurrentPreviewData = -1;  // index in PreviewDataList
    };
    const VtWidgetDrawRectPreviewData* GetPreviewData(const ObjectPair& pair) const;
    void UpdateRect(ObjectPair& pair, bool onlyChanged);
    void AutoPanelToggle(const Ref<UIRect>& currentTargetRect);

    static Ref<WidgetDrawRectSettingMgr> Instance;
    bool IsRegisterDoing = false;  // set during CopyNode, so that the copy isn't registered
    Ref<Node> MyCamera;
    std::map<int32_t, ObjectPair> CloneDic;  // by the original's node id
};
