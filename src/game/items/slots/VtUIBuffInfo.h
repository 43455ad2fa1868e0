// The lines in which windows show a buff. The record that they show, BuffValueInfo, is in data/rules/VtUtilBuff.h.
#pragma once

#include "ui/layout/VtUILayoutDrawItem.h"
#include "ui/layout/VtUIListView.h"

class Label;
class Sprite;
struct BuffValueInfo;
struct DBC_BuffDesc;
enum class Type_AtlasType : int32_t;

// The name, the value and the icon of a buff. If the name already contains the value, `value` is empty.
struct BuffWords {
    BuffWords(const DBC_BuffDesc& buff, const Text& description, int32_t amount);
    std::string name, value, icon;
    Type_AtlasType iconAtlas;
};

// A tooltip's line about a buff, with the buff's icon.
class VtUIBuffInfo final : public Component {
    CLASS_TYPE(VtUIBuffInfo)

public:
    // Shows a buff. Does nothing if the buff is unknown.
    void SettingBuffInfo(const BuffValueInfo& buff);
    void Empty();

    Ref<Sprite> m_BuffIcon;
    Ref<Label> m_BuffName, m_BuffValue;
};

// A line that also shows how other clothes or another perfume would change the buff.
class VtUIListViewItemBuff final : public VtUIListViewItem {
    CLASS_TYPE(VtUIListViewItemBuff)

public:
    // Shows a buff. Does nothing if the buff is unknown.
    void SetBuffInfo(const BuffValueInfo& buff);
    void Empty();
    // A time in its largest unit, rounded down: "23 hours".
    static std::string BuffChangeTime(int32_t seconds);

    Ref<Label> BuffName, BuffValue, ChangeValue;
    Ref<Sprite> ChangeBg;

private:
    void PutChangeBesideWords();
};

// A cell with an icon, a title and a value.
class VtUILayoutBuffSlot final : public VtUILayoutDrawItem {
    CLASS_TYPE(VtUILayoutBuffSlot)

public:
    struct ItemSlotData : VtUILayoutItem::DrawData {
        explicit ItemSlotData(const BuffWords& buff)
            : BuffTitle(buff.name), BuffValue(buff.value), icon(buff.icon), iconAtlas(buff.iconAtlas) {}
        void Clear() { BuffTitle.clear(), BuffValue.clear(); }
        std::string BuffTitle, BuffValue, icon;
        Type_AtlasType iconAtlas;
    };

    eVtLayoutSpawnResult OnSpawnedDrawItem(VtUILayoutItem& ownerItem) override;
    ItemSlotData* MyItemSlotData() const { return GetDrawData<ItemSlotData>(); }

    Ref<Sprite> m_BuffIcon;
    Ref<Label> m_BuffTitle, m_BuffValue;
};

// A line of the item information window, bound to a CDItemInfoBuffSlot.
class VtUIItemBuffSlot final : public VtUIListViewItem {
    CLASS_TYPE(VtUIItemBuffSlot)
};
