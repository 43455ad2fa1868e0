// Draws a list of conditions. The root is bound to the collection of a CDUIOpenConditionRoot and gives each of the
// lines below it one condition; conditions beyond its lines are not shown.
#pragma once

#include "ui/widgets/WidgetBindings.h"

class VtObjectHandler;

// One line.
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
    Ref<VtUIChildWidgetAlign> OpenConditionItemAlign;  // if null, the one above the first line is used

private:
    void OnCreated() override;
    void Bind() override;
    void OnItemInsert(int, Context&) override { OnItemChanged(); }
    void OnItemRemove(int) override { OnItemChanged(); }
    void OnItemsClear() override { OnItemChanged(); }
    void OnItemChanged();

    std::vector<Ref<VtUIOpenConditionItem>> Items;
};
