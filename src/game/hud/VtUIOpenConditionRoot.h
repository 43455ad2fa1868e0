// Draws the conditions of a CDUIOpenConditionRoot. The layout has a fixed number of lines for them; further conditions
// are not shown.
#pragma once

#include "ui/widgets/WidgetBindings.h"

class VtObjectHandler;

// One line of the list of conditions.
class VtUIOpenConditionItem final : public ContextHolder {
    CLASS_TYPE(VtUIOpenConditionItem)

public:
    // Shows a condition, with the item that it is about.
    void SetContext(std::shared_ptr<Context> wanted) override;

    Ref<Sprite> IconSprite;
    Ref<VtObjectHandler> ObjectHandler;
};

class VtUIOpenConditionRoot final : public CollectionBinding {
    CLASS_TYPE(VtUIOpenConditionRoot)

public:
    Ref<VtUIChildWidgetAlign> OpenConditionItemAlign;  // arranges the lines; if null, OnCreated looks for it

private:
    void OnCreated() override;
    void Bind() override;
    void OnItemInsert(int, Context&) override { OnItemChanged(); }
    void OnItemRemove(int) override { OnItemChanged(); }
    void OnItemsClear() override { OnItemChanged(); }
    void OnItemChanged();

    std::vector<Ref<VtUIOpenConditionItem>> Items;
};
