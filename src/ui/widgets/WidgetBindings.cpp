/*
 * Carries values from a data context to the widgets on a node, and button clicks back to the
 * context's commands. The value bindings read the property at their path, turn it into text or a
 * colour and hand it to the widget. CollectionBinding turns a collection's events into virtual
 * calls, with which ItemsBinding keeps a row of pooled nodes in the collection's order and then
 * lays them out. CommandBinding looks up its command at each click, in a table that
 * ContextCommands objects fill.
 */
#include "ui/widgets/WidgetBindings.h"

#include "data/text/VtString.h"
#include "engine/asset/Fields.h"
#include "engine/ui/Arrange.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "generated/enums/Ref_UIString.h"
#include "ui/widgets/VtUIChildWidgetAlign.h"
#include "ui/widgets/VtUISpriteColors.h"
#include "ui/widgets/VtUtilUI.h"

DESCRIBE(TextBinding, PathBinding, FIELD(Format))
DESCRIBE(SpriteBinding, PathBinding, FIELD(format), FIELD(makePixelPerfect))
ENUM_VALUES(ColorTarget, {"Widget", 0}, {"First", 1}, {"Second", 2})
DESCRIBE(ColorBinding, PathBinding, FIELD(target))
DESCRIBE_EMPTY(VisibilityBinding, BoolBinding)
DESCRIBE_EMPTY(CollectionBinding, PathBinding)
DESCRIBE(ItemsBinding, CollectionBinding, FIELD(ItemPrefabObject), FIELD(ItemAttachTarget), FIELD(ChildAlign))
DESCRIBE_EMPTY(CommandBinding, PathBinding)

std::string LocalizeFormat(const std::string& format) {
    // A brace marks a finished format, so "{0:N0}" skips the lookup. Text without braces is tried
    // as a string's name, and is shown as it stands if no row has that name.
    if (format.empty() || format.find('{') != std::string::npos) return format;
    const std::optional<int64_t> row = TypeOf<Ref_UIString>().ValueOf(format);
    return row ? std::string(VtString::Get(Ref_UIString(*row))) : format;
}

// Puts a property's value into the format. Numbers are passed as numbers, for formats such as "{0:N0}".
static std::string Fill(const std::string& format, const ObservableBase& property) {
    const Type& type = property.GetValueType();
    // Enums go in as text, because as numbers they would show their numeric value.
    const Value value = type.kind == Kind::Enum ? Value(property.ToText()) : Value::From(type, property.GetValue());
    return VtString::GetWithFormat(Text(LocalizeFormat(format)), std::span(&value, 1));
}

void TextBinding::OnCreated() { label = Get<Label>(); }
void TextBinding::OnChange() {
    PathBinding::OnChange();
    // Without a property the label keeps its last text.
    if (const Watched<ObservableBase>& property = GetProperty()) ApplyNewValue(Fill(Format, *property.Get()));
}
void TextBinding::ApplyNewValue(const std::string& newValue) {
    if (label) label->SetText(newValue);
}

void SpriteBinding::OnCreated() { sprite = Get<Sprite>(); }
void SpriteBinding::OnChange() {
    PathBinding::OnChange();
    if (const Watched<ObservableBase>& property = GetProperty()) SetSpriteName(Fill(format, *property.Get()));
}
void SpriteBinding::SetSpriteName(const std::string& name) {
    VtUtil::SetSpriteName(sprite.Get(), name, makePixelPerfect);
}

static std::optional<Color> ReadColor(const ObservableBase& property) {
    const Type& type = property.GetValueType();
    // Types are compared by address. The check must come before the cast, since GetValue returns
    // an untyped pointer.
    if (&type == &TypeOf<Color>()) return *static_cast<const Color*>(property.GetValue());
    if (&type == &TypeOf<Color32>()) return *static_cast<const Color32*>(property.GetValue());
    std::string text = property.ToText();
    // Both accepted spellings reach the reader in one form: "ff8800" becomes "#ff8800".
    if (!text.starts_with('#')) text.insert(0, 1, '#');
    Color color;
    // Text that can't be read as a colour gives nullopt, and OnChange then leaves the widget as it
    // is.
    return FieldForms::Find(TypeOf<Color>())->read(text, &color) ? std::optional(color) : std::nullopt;
}

void ColorBinding::OnChange() {
    PathBinding::OnChange();
    const std::optional<Color> color = GetProperty() ? ReadColor(*GetProperty().Get()) : std::nullopt;
    if (!color) return;
    UIWidget* widget = Get<UIWidget>();
    if (target == ColorTarget::Widget) {
        if (widget) widget->SetColor(*color);
    } else if (VtUISpriteColors* colors = Get<VtUISpriteColors>()) {
        // First and Second need a VtUISpriteColors on this node. Without one, nothing is coloured.
        target == ColorTarget::First ? colors->SetFirstColor(*color) : colors->SetSecondColor(*color);
    }
}

void VisibilityBinding::ApplyNewValue(bool value) {
    // Stops here if nothing changes, which also spares the parent a new layout.
    if (GetNode().IsActive() == value) return;
    GetNode().SetActive(value);
    const Node* parent = GetNode().GetParent();
    // Runs after SetActive, so that the aligner sees the node's new state. The parent must have
    // both a WidgetTable and an aligner.
    if (VtUIChildWidgetAlign* row =
            parent && parent->Get<WidgetTable>() ? parent->Get<VtUIChildWidgetAlign>() : nullptr)
        row->ReAlign();
}

void CollectionBinding::Bind() {
    PathBinding::Bind();
    collection = FindOwnCollection();
    // Remembers that items may have been announced. `collection` can become null before Unbind,
    // which must still clear the subclass's items.
    follows = bool(collection);
    if (!follows) return;
    // Each handler added here needs its counterpart in Unbind, with the same object and method.
    collection->inserted.Add({this, &CollectionBinding::TellInsert});
    collection->removed.Add({this, &CollectionBinding::TellRemove});
    collection->cleared.Add({this, &CollectionBinding::TellClear});
    collection->selectionChanged.Add({this, &CollectionBinding::TellSelection});
    // Announces the existing items as if they were just inserted: three items give positions 0, 1
    // and 2, then one selection call. The collection and its count are read again in each round,
    // because OnItemInsert runs subclass code.
    for (int i = 0; collection && i < collection->GetCount(); ++i) OnItemInsert(i, *collection->GetContext(i));
    if (collection) OnCollectionSelectionChange();
}

void CollectionBinding::Unbind() {
    PathBinding::Unbind();
    if (collection) {
        collection->inserted.Remove({this, &CollectionBinding::TellInsert});
        collection->removed.Remove({this, &CollectionBinding::TellRemove});
        collection->cleared.Remove({this, &CollectionBinding::TellClear});
        collection->selectionChanged.Remove({this, &CollectionBinding::TellSelection});
    }
    // Reset before OnItemsClear, so GetCollection() is null during that call. When the collection
    // itself reports a clear, this reset hasn't happened.
    collection = {};
    // The exchange also resets the flag, so a second Unbind doesn't clear the items again.
    if (std::exchange(follows, false)) OnItemsClear();
}

static constexpr int ItemKind = 0;  // the `kind` of the only template in ItemPool

void ItemsBinding::OnCreated() {
    if (!ItemAttachTarget) ItemAttachTarget = GetNode();
    if (!ChildAlign) ChildAlign = Get<VtUIChildWidgetAlign>();
    ItemPool.m_ItemUseNode = ItemPool.m_ItemUnUnseNode = ItemAttachTarget;
    if (!ItemPrefabObject) return;
    mItemBaseName = ItemPrefabObject->name;
    // The template stays in the scene as the source of the copies, and must not show up as an item
    // itself.
    ItemPrefabObject->SetActive(false);
    // Added to the template, so that its copies have the ContextHolder that OnItemInsert asks the
    // pool for.
    ItemPrefabObject->GetOrAdd<ContextHolder>();
}

void ItemsBinding::OnItemInsert(int position, Context&) {
    if (ContextHolder* item = ItemPool.UseItem<ContextHolder>(ItemPrefabObject.Get(), glm::vec3(0), ItemKind)) {
        item->SetCollection(GetCollection());
        item->SetContext(GetCollection()->GetItem(position));
        // The clamp keeps the iterator valid: with three entries, position 5 inserts at index 3,
        // and position -1 at index 0.
        ItemInstances.insert(ItemInstances.begin() + std::clamp(position, 0, int(ItemInstances.size())), item);
    }
    ItemsChanged();
}

void ItemsBinding::OnItemRemove(int position) {
    if (position >= 0 && position < int(ItemInstances.size())) {
        // Copies the reference first, because erasing moves the following entries into this slot.
        const Ref<ContextHolder> item = ItemInstances[size_t(position)];
        ItemInstances.erase(ItemInstances.begin() + position);
        if (item) ItemPool.UnUseItem(*item, ItemKind);
        // Detaches the removed item's context, so that the unused copy no longer shows or holds
        // it.
        if (item) item->SetContext(nullptr);
    }
    ItemsChanged();
}

void ItemsBinding::OnItemsClear() {
    ItemPool.UnUseItemAll<ContextHolder>(ItemKind);
    // Empties the list before the contexts are detached, so that code that reacts to SetContext
    // already finds no instances.
    for (const Ref<ContextHolder>& item : std::exchange(ItemInstances, {}))
        if (item) item->SetContext(nullptr);
    ItemsChanged();
}

// Numbers the items' nodes in the collection's order, because aligners sort nodes by name or index.
void ItemsBinding::ItemsChanged() {
    for (size_t i = 0; i < ItemInstances.size(); ++i) {
        if (!ItemInstances[i]) continue;
        Node& node = ItemInstances[i]->GetNode();
        node.name = mItemBaseName + "_" + std::to_string(i);
        // Moves each node behind its siblings in turn. After the last one, the items stand in
        // collection order, behind the parent's other children.
        if (node.GetParent()) node.SetIndex(int(node.GetParent()->GetChildren().size()));
    }
    ReAlign();
}

void ItemsBinding::ReAlign() {
    // An explicit or default ChildAlign comes first. An Arranger on this node is the fallback, and
    // with neither the nodes aren't laid out.
    if (ChildAlign)
        ChildAlign->ReAlign();
    else if (Arranger* arranger = Get<Arranger>())
        arranger->Reposition();
}

// A static inside a function is created at its first use. The registrations run during static
// initialization, whose order across source files isn't fixed, so a global map might not exist
// yet.
static std::map<std::pair<const Type*, std::string>, const ContextCommand*>& Registered() {
    static std::map<std::pair<const Type*, std::string>, const ContextCommand*> commands;
    return commands;
}

ContextCommands::ContextCommands(const Type& contextType, std::span<const ContextCommand> commands) {
    // Stores pointers into the caller's array, which must therefore outlive the table. COMMANDS
    // meets this with a static array.
    for (const ContextCommand& command : commands) Registered()[{&contextType, command.name}] = &command;
}

const ContextCommand* ContextCommands::Find(const Type& contextType, std::string_view name) {
    for (const Type* type = &contextType; type; type = type->base)
        if (const auto found = Registered().find({type, std::string(name)}); found != Registered().end())
            return found->second;
    return nullptr;
}

void CommandBinding::Bind() {
    PathBinding::Bind();
    button = Get<Button>();
    if (button) button->onClick.Add({this, &CommandBinding::Run});
}

void CommandBinding::Unbind() {
    PathBinding::Unbind();
    if (button) button->onClick.Remove({this, &CommandBinding::Run});
}

void CommandBinding::Run() {
    // Splits at the last dot: "Shop.Buy" gives the context path "Shop" and the command "Buy". A
    // plain "Buy" gives an empty context path.
    const size_t dot = Path.rfind('.');
    const std::string_view above =
        dot == std::string::npos ? std::string_view() : std::string_view(Path).substr(0, dot);
    const std::string_view name = std::string_view(Path).substr(dot == std::string::npos ? 0 : dot + 1);
    // Looks for the command in the data contexts of this node and of the nodes above it, beginning with the nearest
    // context.
    for (const Node* node = &GetNode(); node; node = node->GetParent()) {
        // If EditorSelectDataContext is set, it replaces the holder of every node on the way up.
        const ContextHolder* holder =
            EditorSelectDataContext ? EditorSelectDataContext.Get() : node->Get<ContextHolder>();
        // Shares ownership during the call, so the context survives even if its own command makes
        // the holder drop it.
        const std::shared_ptr<Context> held = holder ? holder->GetContext() : nullptr;
        Context* context = held ? held->FindContext(above) : nullptr;
        // A context without this command doesn't end the search, which goes on at the parent node.
        // The first match runs, and no other.
        if (const ContextCommand* command = context ? ContextCommands::Find(context->GetType(), name) : nullptr)
            return command->run(*context);
    }
}
