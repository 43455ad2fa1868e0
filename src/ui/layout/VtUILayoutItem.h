// One entry of a list. A draw item is the cell that shows a visible entry.
#pragma once

#include "ui/layout/VtUILayoutRect.h"

class VtUILayoutDrawItem;

class VtUILayoutItem : public VtUILayoutRect {
public:
    // The base class for what an item shows. Most lists derive their own data from it.
    struct DrawData {
        virtual ~DrawData() = default;
        virtual int64_t UniqueKey() const { return -1; }  // the key for VtUILayout::GetLayoutItem; 0 or less for none
        virtual int32_t RealIndex() const { return -1; }  // the item's index in its list; -1 for none
        int32_t wCount = 0, hCount = 0;                   // the item's span in cells, for SetBlockLayoutView
        // Sets the span in cells. Each number is clamped to between 1 and its limit.
        void SetLengthCount(int w, int h, int wMax, int hMax);
    };

    // `baseItemType` is the class of the entry's draw item, or null if the entry never has one.
    VtUILayoutItem(VtUILayout* layout, const Type* baseItemType, std::shared_ptr<DrawData> drawData,
                   eVtLayoutAlign align);

    const std::shared_ptr<DrawData>& mDrawData() const { return m_DrawData; }
    template <class T>
    T* GetDrawData() const {
        return dynamic_cast<T*>(m_DrawData.get());
    }
    const Type* GetBasePrefabType() const { return mBasePrefabType; }

    // The cell that shows the item now, or null.
    VtUILayoutDrawItem* GetDrawItem() const { return mInstObject.Get(); }
    template <class T>
    T* GetDrawItem() const {
        return dynamic_cast<T*>(GetDrawItemObject());
    }
    // Set this when the cell's size has changed. The next RefreshScrollView then measures the cell.
    bool IsDirtyViewRect = false;

    void CalculateRelativeRect() override;
    void Forget() override;
    VtUILayoutItem* AsItem() override { return this; }

protected:
    void SetDrawData(std::shared_ptr<DrawData> drawData) { m_DrawData = std::move(drawData); }
    void CalculateItemPos() override { SettingItemPos(); }
    void OnChangedClippingRectIn(bool rectIn) override;
    void OnChangedVisible(bool visible) override;
    // Centres the cell's widget in the item's rectangle.
    virtual void SettingItemPos();

private:
    Object* GetDrawItemObject() const;
    void Spawn();
    void Despawn();

    const Type* mBasePrefabType;
    Ref<VtUILayoutDrawItem> mInstObject;
    std::shared_ptr<DrawData> m_DrawData;
};

// A group that stacks its children downwards or to the right. The group is just large enough for the children. If
// baseItemType is set, a frame is shown behind them.
class VtUILayoutGroup : public VtUILayoutItem {
public:
    VtUILayoutGroup(VtUILayout* layout, eVtLayoutDir dir, std::string name, eVtLayoutAlign align,
                    const Type* baseItemType, std::shared_ptr<DrawData> drawData);

    eVtLayoutDir mDir;
    std::string mName;
    bool IsCalculateRect = true;  // false if the children are positioned by other code
    // The distances between the group's edges and the frame inside. Despite the names, Top is the distance at the lower
    // edge, and Bottom the distance at the upper edge.
    float ItemSpacingLeft = 0, ItemSpacingRight = 0, ItemSpacingTop = 0, ItemSpacingBottom = 0;
    void SetSpacing(float left, float right, float top, float bottom);

    void CalculateRelativeRect() override;
    VtUILayoutGroup* AsGroup() override { return this; }

protected:
    Span FindChildren(glm::vec2 offset, const Rect& clipRect) const override;
    void SettingItemPos() override;

private:
    bool isInOrder = false;  // each child begins where the previous child ends
};

// The root of a list's tree.
class VtUILayoutMain final : public VtUILayoutGroup {
public:
    VtUILayoutMain(VtUILayout* layout, eVtLayoutDir dir);
    void CalculateRelativeRect() override;
    void CalculateViewPos() override;
};
