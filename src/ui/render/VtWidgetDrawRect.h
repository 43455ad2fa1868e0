// How objects of the field are framed by the interface: each has a box in its own space for every kind of rectangle in
// which windows show it, and is scaled and moved so that the box fills the rectangle.
#pragma once

#include "engine/ui/UIRect.h"

class Renderer;
enum class eWidgetRectKind : int32_t;

struct VtWidgetDrawRectInfo {
    Text KindName;                   // of eWidgetRectKind
    glm::vec3 minPos{0}, maxPos{0};  // the box, in the object's space
    float xRatio = 1, yRatio = 1;    // its proportions
    glm::vec2 OffsetRatio{0};        // of its centre from the object's, in halves of the object's smaller side
    float SizeMultiply = 1;          // 1: the smallest box of these proportions that holds the object
    RECORD_TYPE(VtWidgetDrawRectInfo)

    eWidgetRectKind KindValue() const;
    // The box and its proportions, without what they were made from.
    void CopyValue(const VtWidgetDrawRectInfo& other);
    bool Equals(const VtWidgetDrawRectInfo& other) const;

    // What these renderers of an object cover while it stands at the origin.
    static Bounds BoundsAtOrigin(Node& object, std::span<Renderer* const> renderers);
    // Puts the box around an object as these renderers show it.
    void FitToObject(Node& object, std::span<Renderer* const> renderers);
    // Brings an object into a rectangle by its box. A mirrored object stays so if wanted.
    void FitObject(Node& object, const UIRect& rect, bool isSaveScaleX) const;
};

// What the preview below needs of an object of the field; the component that knows the object's boxes implements it.
class VtDrawRectOwner {
public:
    virtual ~VtDrawRectOwner() = default;
    virtual Component& GetDrawRectComponent() = 0;
    // The object's box for a kind; null for none. With make, a missing one is made around the object.
    virtual VtWidgetDrawRectInfo* GetWidgetDrawRectInfo(eWidgetRectKind kind, bool make) = 0;
    virtual void SetPreviewDepth(const std::string& sortinglayerName, int depth) = 0;
};

// One rectangle of the preview, for a kind and perhaps for boxes of certain proportions.
struct VtWidgetDrawRectPreviewData {
    Text KindName = "Max";
    Ref<UIRect> TargetRect;
    bool UseRatio = false;
    float xRatio = 0, yRatio = 0;
    RECORD_TYPE(VtWidgetDrawRectPreviewData)

    eWidgetRectKind Kind() const;
};

// For those who set up the boxes: shows copies of registered objects in rectangles of the interface, and follows every
// change of the originals' boxes. A copy lives as long as its original.
class WidgetDrawRectSettingMgr final : public Component {
    CLASS_TYPE(WidgetDrawRectSettingMgr)

public:
    static WidgetDrawRectSettingMgr* Get() { return Instance.Get(); }

    List<VtWidgetDrawRectPreviewData> PreviewDataList;

    // Makes a copy of an object, shown in the first rectangle.
    void Register(VtDrawRectOwner* fieldDepthChecker);
    // Shows an object's copy in the rectangle of a kind whose proportions are nearest. False when there is none.
    bool SetPreviewData(VtDrawRectOwner* checker, eWidgetRectKind kind, float xRatio, float yRatio);
    Ref<Node> GetClone(const VtDrawRectOwner* checker) const;

protected:
    void OnCreated() override;
    void OnFrame() override;
    void OnDestroyed() override;

private:
    struct ObjectPair {
        Ref<VtDrawRectOwner> Original, Clone;
        int CurrentPreviewData = -1;  // in the list
    };
    const VtWidgetDrawRectPreviewData* GetPreviewData(const ObjectPair& pair) const;
    void UpdateRect(ObjectPair& pair, bool onlyChanged);
    void AutoPanelToggle(const Ref<UIRect>& currentTargetRect);

    static inline Ref<WidgetDrawRectSettingMgr> Instance;
    bool IsRegisterDoing = false;  // a copy may register itself when it is made
    Ref<Node> MyCamera;
    std::map<int32_t, ObjectPair> CloneDic;  // by the number of the original's object
};
