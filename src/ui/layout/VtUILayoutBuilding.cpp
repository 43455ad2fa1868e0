// The functions of VtUILayoutScrollView that arrange cells in lines: equal cells, or cells of different sizes.
#include "engine/ui/HastyTaps.h"
#include "engine/ui/Panel.h"
#include "ui/layout/VtUILayoutScrollView.h"

using Item = VtUILayout::Item;
using Group = VtUILayout::Group;
using Data = VtUILayout::Data;

// Takes the entry of SizeList at index ResizeGroupCount and gives the panel's clip region that
// size. A count past the end uses the last entry: with 3 sizes and a count of 5, entry 2 is taken.
// Nothing changes without a panel, without sizes or with a negative count.
void VtUILayoutScrollView::ProcessResizeByGroup() {
    const List<glm::vec2>& sizes = ResizeByGroupSizeList.SizeList;
    if (!mPanel() || sizes.empty() || ResizeGroupCount < 0) return;
    const glm::vec2 size = sizes[std::min(size_t(ResizeGroupCount), sizes.size() - 1)];
    const glm::vec4 region = mPanel()->GetBaseClipRegion();
    const glm::vec2 center(region.x, region.y), old(region.z, region.w),
        fixed = UIWidget::PivotOffset(ResizePivot) - 0.5f;
    // The region is stored as center and size, so a new size alone would move the edges on both
    // sides. Shifting the center by this share of the difference keeps the pivot point still. With
    // `fixed` (0, 0.5), a height that goes from 400 to 300 moves the center by 50, and the edge at
    // center + 200 stays where it was.
    mPanel()->SetBaseClipRegion({center + (old - size) * fixed, size.x, size.y});
}

// Returns the data object for an index. `known` keeps the objects for the next time the list is built.
template <class T>
static std::shared_ptr<T> DataFor(std::vector<std::shared_ptr<T>>& known, int index) {
    while (int(known.size()) <= index) known.push_back(std::make_shared<T>(int(known.size())));
    // The loop has made the missing entries up to this index, so the same index gives the same
    // object on a later call. The index must not be negative.
    return known[size_t(index)];
}

// Builds a list of equal cells, AutoLayoutItemCountForLine to a line. Returns the items in index
// order: an empty list for no items, but null if the templates or settings don't allow a layout.
List<Item> VtUILayoutScrollView::AutoSettingLayoutArray(bool keepPosition, int itemCount,
                                                        const std::vector<Data>* drawData) {
    // The position is noted or cleared before the rebuild, and ApplyStartPosition uses the result
    // at the end.
    if (keepPosition) {
        ShowPositionToStartPosition();
    } else {
        ClearStartPosition();
        if (!mPressed) ForgetPress();  // so that the list doesn't glide on after a swipe
    }
    InitBasePrefab(false);
    // A negative number, or the number of the cell's own template, means that no line or frame
    // template is wanted.
    const auto isFrame = [&](int number) { return number >= 0 && number != AutolayoutItemPrefabNum; };
    const VtUILayoutBasePrefab *cell = GetBasePrefab(AutolayoutItemPrefabNum),
                               *line = isFrame(AutolayoutGroupPrefabNum) ? GetBasePrefab(AutolayoutGroupPrefabNum)
                                                                         : nullptr,
                               *frame = isFrame(AutolayoutFramePrefabNum) ? GetBasePrefab(AutolayoutFramePrefabNum)
                                                                          : nullptr;
    const bool down = AutoLayoutDirection == eVtLayoutDir::Vertical;
    // Checked before m_RealItemCount changes and before BeginLayout, so a refused call doesn't
    // start a new layout. The count per line must be at least 1 because it is a divisor below.
    if (!cell || (isFrame(AutolayoutGroupPrefabNum) && !line) || (isFrame(AutolayoutFramePrefabNum) && !frame) ||
        AutoLayoutItemCountForLine < 1 || movement == (down ? Movement::Horizontal : Movement::Vertical))
        return nullptr;
    const Type &cellType = *cell->PrefabType, *lineType = line ? line->PrefabType : nullptr,
               *frameType = frame ? frame->PrefabType : nullptr;
    // Needed only for the spaces that stand in for missing cells. Fractions are cut off: 100.6
    // becomes 100.
    const glm::vec2 cellSize =
        glm::floor(glm::vec2(cell->Width + cell->AdjustWidth, cell->Height + cell->AdjustHeight));

    // If a row is removed under the finger, the tap must not click the row that takes its place.
    if (itemCount < m_RealItemCount) Touch::ForgetClickBelow(GetNode());
    // Stored only now, because the check above compares with the old count. A negative count
    // becomes 0.
    m_RealItemCount = std::max(itemCount, 0);
    // Rounds up, so that a partly filled line counts: 10 items at 4 per line give (10 + 3) / 4 = 3
    // lines, and 0 items give 0 lines.
    const int perLine = AutoLayoutItemCountForLine, lines = (m_RealItemCount + perLine - 1) / perLine;
    SetEnabled(true);
    BeginLayout(AutoLayoutDirection);
    // The number of lines serves as the index in the size list, so entry 0 is the size for an
    // empty list.
    if (ResizeKind == eResizeKind::AutoGroup) {
        ResizeGroupCount = lines;
        ProcessResizeByGroup();
    }
    // Add a space of this length along the list, or across it.
    const auto addAlong = [&](float length) {
        if (length > 0) down ? AddSpace(1, length) : AddSpace(length, 1);
    };
    const auto addAcross = [&](float length) {
        if (length > 0) down ? AddSpace(length, 1) : AddSpace(1, length);
    };

    // If `drawData` has fewer entries than there are items, the remaining items are still made,
    // with null data.
    const auto dataOf = [&](int index) -> Data {
        if (!drawData) return DataFor(AutoDrawItemDataDic, index);
        return size_t(index) < drawData->size() ? (*drawData)[size_t(index)] : nullptr;
    };

    List<Item> items = List<Item>::Empty();
    items.reserve(size_t(m_RealItemCount));
    // The frame opens before the first margin and closes after the last one, so the margins lie
    // inside it.
    if (frameType)
        down ? BeginVertical("Frame", eVtLayoutAlign::Center, -1, frameType)
             : BeginHorizontal("Frame", eVtLayoutAlign::Center, -1, frameType);
    addAlong(down ? MainTopSpace() : MainLeftSpace());
    for (int number = 0; number < lines; ++number) {
        const std::string name = (down ? "Auto row =" : "Auto col =") + std::to_string(number);
        const Data lineData = lineType ? DataFor(AutoDrawGroupDataDic, number) : nullptr;
        // A line runs across the list: a vertical list has horizontal lines. Each Begin call needs
        // the matching End call below.
        down ? BeginHorizontal(name, align, -1, lineType, lineData)
             : BeginVertical(name, align, -1, lineType, lineData);
        addAcross(down ? MainLeftSpace() : MainTopSpace());
        // Goes through all places of the line, even those past the last item. With 10 items at 4
        // per line, the third line covers indexes 8 to 11, and in fix mode 10 and 11 become
        // spaces, so that line is as long as the others.
        for (int index = number * perLine; index < (number + 1) * perLine; ++index) {
            if (index < m_RealItemCount)
                items.push_back(AddItem(cellType, dataOf(index)));
            else if (AutoLayoutGroupSizeFixMode)
                AddSpace(cellSize.x, cellSize.y);
        }
        addAcross(down ? MainRightSpace() : MainBottomSpace());
        down ? EndHorizontal() : EndVertical();
        // Spacing goes only between lines: 3 lines get 2 spacings.
        if (number + 1 < lines) addAlong(float(AutoLayoutGroupSpacing));
    }
    addAlong(down ? MainBottomSpace() : MainRightSpace());
    if (frameType) down ? EndVertical() : EndHorizontal();
    EndLayout();
    ApplyStartPosition();
    return items;
}

namespace {

// Arranges blocks of different sizes in lines. Later blocks fill the gaps in earlier lines.
class BlockLines {
public:
    // The lines run across the direction of the list, so `lineDir` is the opposite of `dir`.
    // `view` and `itemType` are kept as references and must outlive this object.
    BlockLines(VtUILayoutScrollView& view, const Type& itemType, glm::vec2 cell, int cellsPerLine, eVtLayoutDir dir,
               eVtLayoutAlign align, int insertPosition)
        : view(view),
          itemType(itemType),
          cell(cell),
          cellsPerLine(cellsPerLine),
          lineDir(dir == eVtLayoutDir::Vertical ? eVtLayoutDir::Horizontal : eVtLayoutDir::Vertical),
          align(align),
          insertPosition(insertPosition) {}

    // `span.x` must be from 1 to `cellsPerLine`. A wider block would fit in no line, and Fill
    // would go on making empty lines forever.
    struct Block {
        Data data;
        glm::ivec2 span;  // in cells: x is along the line, and y is across it
    };

    // Tries each block in the open lines first and starts a new line only if none has room. The
    // items come out in the order of the blocks, wherever they are placed. With 4 cells per line
    // and widths 2, 1, 3, the first line takes 2 and 1, and the 3 starts a second line.
    void Fill(const std::vector<Block>& blocks, List<Item>& items) {
        for (size_t next = 0; next < blocks.size();) {
            if (const Item item = PutIntoOpenLine(blocks[next])) {
                items.push_back(item);
                ++next;
                continue;
            }
            // The line is named after the index of its first block, so the numbers in the names
            // can have jumps.
            const Group line = NewLine(next);
            for (int used = 0; next < blocks.size() && used + blocks[next].span.x <= cellsPerLine;) {
                used += blocks[next].span.x;
                items.push_back(Attach(*line, itemType, blocks[next]));
                ++next;
                if (!open.empty()) break;  // an earlier line may have room for the next block
            }
            Close(line);
        }
    }

    // Fills the gaps in all lines with filler cells.
    void FillUp(const Type& fillerType) {
        // One cell in size, so it can go into the smallest gap. All fillers share this one data
        // object.
        const Block filler{std::make_shared<VtUILayoutItem::DrawData>(), {1, 1}};
        while (!open.empty()) {
            // A copy, because the erase below destroys the entry in `open`. Each round either adds
            // a filler or drops the line, so the loop ends even if a gap can't be filled.
            const Group line = open.front();
            if (!Put(line, fillerType, filler) || IsFull(*line)) std::erase(open, line);
        }
    }

    const Group& GetFirst() const { return first; }

private:
    static glm::ivec2 Whole(glm::vec2 size) { return glm::ivec2(size); }
    // Turns a size so that x is along the group's direction and y across it.
    static glm::vec2 SeenFrom(const VtUILayoutGroup& group, glm::vec2 size) {
        return group.mDir == eVtLayoutDir::Horizontal ? size : glm::vec2(size.y, size.x);
    }
    // Turns a span in cells back into width and height. With cells of 100 x 50, a span of (2, 1)
    // is 200 x 50 in a horizontal line and 100 x 100 in a vertical one.
    glm::vec2 SizeOf(const Block& block) const {
        const glm::vec2 span(block.span);
        return (lineDir == eVtLayoutDir::Horizontal ? span : glm::vec2(span.y, span.x)) * cell;
    }

    Group NewLine(size_t number) {
        const std::string name = "Line" + std::to_string(number);
        VtUILayoutRect* main = view.MainLayoutGroup().get();
        const Group line = lineDir == eVtLayoutDir::Horizontal ? view.AttachHorizontal(main, name, align)
                                                               : view.AttachVertical(main, name, align);
        if (!first) first = line;
        return line;
    }

    // The size comes from the block's span and not from the template. Slots are out of date after
    // this call until CalculateRelativeRect runs, which Put and Close take care of.
    Item Attach(VtUILayoutGroup& group, const Type& type, const Block& block) {
        const glm::vec2 size = SizeOf(block);
        const Item item = std::make_shared<VtUILayoutItem>(&view, &type, block.data, align);
        item->mViewRect.width = size.x;
        item->mViewRect.height = size.y;
        group.AttachChild(item, insertPosition);
        return item;
    }

    Item PutIntoOpenLine(const Block& block) {
        // Goes through a copy, because Close may erase the line from `open`.
        for (const Group& line : std::vector(open))
            if (const Item item = Put(line, itemType, block)) {
                Close(line);
                return item;
            }
        return nullptr;
    }

    // Puts a block at the end of the line if there is room, else into a gap. Null if it fits nowhere.
    Item Put(const Group& line, const Type& type, const Block& block) {
        const glm::vec2 size = SeenFrom(*line, SizeOf(block));
        int used = 0;
        for (const auto& child : line->mChildRect()) used += Whole(SeenFrom(*line, child->mViewRect.Size())).x;
        const int room = cellsPerLine * Whole(SeenFrom(*line, cell)).x - used;
        Item item;
        // The end of the line is used only if the block is no larger across than the line, so a
        // block two cells high doesn't go to the end of a line one cell high. With 4 cells of 100
        // and children of 200 and 100, `room` is 100.
        if (room >= Whole(size).x && size.y <= SeenFrom(*line, line->mViewRect.Size()).y)
            item = Attach(*line, type, block);
        else
            item = PutIntoGap(*line, type, block);
        if (item) line->CalculateRelativeRect();
        return item;
    }

    // Finds a child whose slot has enough free space for the block. Puts the child and the block into a new group,
    // which takes the child's place.
    Item PutIntoGap(VtUILayoutGroup& group, const Type& type, const Block& block) {
        const glm::ivec2 size = Whole(SeenFrom(group, SizeOf(block)));
        for (size_t i = 0; i < group.mChildRect().size(); ++i) {
            // A copy of the pointer, which stays valid while the child moves from this group to
            // the new one.
            const std::shared_ptr<VtUILayoutRect> child = group.mChildRect()[i];
            const glm::ivec2 own = Whole(SeenFrom(group, child->mViewRect.Size())),
                             slot = Whole(SeenFrom(group, child->mRelativeRect.Size()));
            // The free space lies beside the child, across the group. In a horizontal line, a
            // child of 200 x 50 in a slot 100 high leaves 50, so a block of 100 x 50 goes into a
            // vertical group with it.
            if (slot.y - own.y >= size.y && own.x >= size.x) {
                const bool across = group.mDir == eVtLayoutDir::Horizontal;
                const Group both = across ? view.AttachVertical(&group, "Line", align, int(i))
                                          : view.AttachHorizontal(&group, "Line", align, int(i));
                both->AttachChild(child, insertPosition);
                const Item item = Attach(*both, type, block);
                group.CalculateRelativeRect();
                return item;
            }
            // An inner group may run in the other direction, so the call measures the block again
            // from that group's view.
            if (VtUILayoutGroup* inner = child->AsGroup())
                if (const Item item = PutIntoGap(*inner, type, block)) return item;
        }
        return nullptr;
    }

    // Adds the line to `open` if the line has gaps. Removes the line from `open` if it is full.
    void Close(const Group& line) {
        line->CalculateRelativeRect();
        const auto found = std::find(open.begin(), open.end(), line);
        // Nothing to do if a full line is absent from `open`, or a line with gaps is already in
        // it.
        if (IsFull(*line) == (found == open.end())) return;
        if (found != open.end())
            open.erase(found);
        else
            open.push_back(line);
    }

    // Both tests are needed: a line can have no gap beside its children and still have room at its
    // end. An empty line passes the first test but not the second.
    bool IsFull(const VtUILayoutGroup& line) const {
        float length = 0;
        for (const auto& child : line.mChildRect()) length += SeenFrom(line, child->mViewRect.Size()).x;
        return HasNoGap(line) && length >= float(cellsPerLine * Whole(SeenFrom(line, cell)).x);
    }
    static bool HasNoGap(const VtUILayoutRect& rect) {
        return std::all_of(rect.mChildRect().begin(), rect.mChildRect().end(), [](const auto& child) {
            return child->mViewRect.Size() == child->mRelativeRect.Size() && HasNoGap(*child);
        });
    }

    VtUILayoutScrollView& view;
    const Type& itemType;
    const glm::vec2 cell;
    const int cellsPerLine;
    const eVtLayoutDir lineDir;
    const eVtLayoutAlign align;
    const int insertPosition;
    Group first;
    std::vector<Group> open;  // lines that still have gaps, the oldest first
};

}  // namespace

List<Item> VtUILayoutScrollView::PackBlocks(const Type& itemType, const Type* fillerType, std::vector<Data> drawData,
                                            int cellsPerLine, eVtLayoutDir dir, eVtLayoutAlign lineAlign,
                                            int insertPosition) {
    SetEnabled(true);
    BeginLayoutScroll(dir, true);
    const VtUILayoutBasePrefab* kind = GetBasePrefab(itemType);
    const glm::vec2 cell =
        kind ? glm::vec2(kind->Width + kind->AdjustWidth, kind->Height + kind->AdjustHeight) : glm::vec2(0);
    if (cell.x < 1 || cell.y < 1) return nullptr;

    // Must be at least 1, because it is the upper bound of the clamp below and the lower bound is
    // 1.
    cellsPerLine = std::max(cellsPerLine, 1);
    std::vector<BlockLines::Block> blocks;
    for (Data& data : drawData) {
        // An item without data takes one cell. In a horizontal list the lines are vertical, so
        // width and height change places: 2 wide and 1 high becomes a span of (1, 2).
        glm::ivec2 span = data ? glm::ivec2(data->wCount, data->hCount) : glm::ivec2(1);
        if (dir == eVtLayoutDir::Horizontal) std::swap(span.x, span.y);
        blocks.push_back({std::move(data), {std::clamp(span.x, 1, cellsPerLine), std::max(span.y, 1)}});
    }
    List<Item> items = List<Item>::Empty();
    BlockLines lines(*this, itemType, cell, cellsPerLine, dir, lineAlign, insertPosition);
    lines.Fill(blocks, items);
    // Fillers come after all blocks, so they take only what the blocks left free. They are not
    // among the returned items.
    if (fillerType && GetBasePrefab(*fillerType)) lines.FillUp(*fillerType);
    if (dir == eVtLayoutDir::Vertical && MainBottomSpace() > 0) AddSpace(1, MainBottomSpace());
    EndLayoutScroll();
    RefreshScrollView(true);
    FocusLayoutRect(lines.GetFirst().get(), eVtLayoutAlign::Top, 0);
    return items;
}
