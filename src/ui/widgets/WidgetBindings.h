// General bindings, which apply a context's value to the widget on their node. VtWidgetBindings.h has bindings for
// special purposes, and VtWidgetProgressBindings.h has bindings for bars and animations.
#pragma once

#include "engine/asset/Messages.h"
#include "engine/ui/Binding.h"
#include "ui/widgets/VtUIPool.h"

class Button;
class Label;
class Sprite;
class VtUIChildWidgetAlign;

// If the format is the name of a UI string (Ref_UIString), returns this string in the player's language. Returns other
// formats unchanged.
std::string LocalizeFormat(const std::string& format);

// Writes the value on the label.
class TextBinding : public PathBinding {
    CLASS_TYPE(TextBinding)

public:
    std::string Format = "{0}";

protected:
    void OnCreated() override;
    void OnChange() override;
    virtual void ApplyNewValue(const std::string& newValue);

private:
    Ref<Label> label;
};

// Shows a sprite. The value is the sprite's name.
class SpriteBinding : public PathBinding {
    CLASS_TYPE(SpriteBinding)

public:
    std::string format = "{0}";
    bool makePixelPerfect = false;

protected:
    void OnCreated() override;
    void OnChange() override;
    virtual void SetSpriteName(const std::string& name);
    Sprite* GetSprite() const { return sprite.Get(); }

private:
    Ref<Sprite> sprite;
};

enum class ColorTarget : int32_t { Widget, First, Second };  // the widget itself, or a colour of its VtUISpriteColors
ENUM_TYPE(ColorTarget)

// Colours the widget. The value is a colour, or a text such as "ff8800" or "#ff8800".
class ColorBinding final : public PathBinding {
    CLASS_TYPE(ColorBinding)

public:
    ColorTarget target = ColorTarget::Widget;

protected:
    void OnChange() override;
};

// Activates its node while the value is true. In a table with a VtUIChildWidgetAlign, a hidden node leaves no gap.
class VisibilityBinding : public BoolBinding {
    CLASS_TYPE(VisibilityBinding)

protected:
    void ApplyNewValue(bool value) override;
    bool ListensWhileOff() const override { return true; }
};

// Observes a collection. Subclasses are notified of the initial items and of every change.
class CollectionBinding : public PathBinding {
    CLASS_TYPE(CollectionBinding)

protected:
    void Bind() override;
    void Unbind() override;
    const Watched<CollectionBase>& GetCollection() const { return collection; }

    virtual void OnItemInsert(int position, Context& itemContext) {}
    virtual void OnItemRemove(int position) {}
    virtual void OnItemsClear() {}
    virtual void OnCollectionSelectionChange() {}

private:
    void TellInsert(int position, Context& itemContext) { OnItemInsert(position, itemContext); }
    void TellRemove(int position) { OnItemRemove(position); }
    void TellClear() { OnItemsClear(); }
    void TellSelection() { OnCollectionSelectionChange(); }

    Watched<CollectionBase> collection;
    bool follows = false;
};

// Copies a node for each item of a collection, and binds the copy to the item. Reuses the copies of removed items.
class ItemsBinding : public CollectionBinding {
    CLASS_TYPE(ItemsBinding)

public:
    Ref<Node> ItemPrefabObject;  // the hidden node that is copied for each item
    Ref<Node> ItemAttachTarget;  // the parent of the items' nodes; defaults to the binding's node
    // Lays out the items' nodes. Defaults to the aligner, grid or table on the binding's node.
    Ref<VtUIChildWidgetAlign> ChildAlign;

    // The nodes made for the collection's items, in the same order.
    const std::vector<Ref<ContextHolder>>& GetItemInstances() const { return ItemInstances; }

protected:
    void OnCreated() override;
    void OnItemInsert(int position, Context& itemContext) override;
    void OnItemRemove(int position) override;
    void OnItemsClear() override;
    void ReAlign();

private:
    void ItemsChanged();

    VtUIPool ItemPool;
    std::vector<Ref<ContextHolder>> ItemInstances;
    std::string mItemBaseName;
};

// Runs a command of a data context ("Shop.Buy") when its node's button is clicked. Contexts list their commands:
//
//     COMMANDS(CDShop, COMMAND(Buy), COMMAND(Close))
class CommandBinding final : public PathBinding {
    CLASS_TYPE(CommandBinding)

public:
    void Run();

protected:
    void Bind() override;
    void Unbind() override;

private:
    Ref<Button> button;
};

struct ContextCommand {
    const char* name;
    void (*run)(Context& context);
};
struct ContextCommands {
    ContextCommands(const Type& contextType, std::span<const ContextCommand> commands);
    // Finds a command by name in a class, or else in its base classes, the nearest first. Null if there is none.
    static const ContextCommand* Find(const Type& contextType, std::string_view name);

    template <class Self, auto Method>
    static constexpr ContextCommand Make(const char* name) {
        return {name, [](Context& context) { (static_cast<Self&>(context).*Method)(); }};
    }
};
#define COMMANDS(NAME, ...)                                  \
    static constexpr auto NAME##_commands = [] {             \
        using Self = NAME;                                   \
        return std::to_array<ContextCommand>({__VA_ARGS__}); \
    }();                                                     \
    static const ContextCommands NAME##_commandRegistration(NAME::type, NAME##_commands);
#define COMMAND(METHOD) ContextCommands::Make<Self, &Self::METHOD>(#METHOD)
