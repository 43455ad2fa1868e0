// The selection of a filter popup. The inventory and the dress room each define what their flags mean for a table row.
#pragma once

struct DBC_Base;

template <class T>
class VtFlagFilterInfo {
public:
    explicit VtFlagFilterInfo(T flagFilter) : FlagFilterValue(flagFilter) {}
    virtual ~VtFlagFilterInfo() = default;

    virtual bool IsHaveFilter(T flagFilter) const = 0;
    virtual bool IsMatchFilterInGameData(const DBC_Base& dbcGameData) const = 0;
    virtual bool IsSourceHaveFilter(T sourceFlagFilter, T checkFlagFilter) const = 0;
    virtual T GetAllIncludeFilterOptions(const DBC_Base& dbcGameData) const = 0;

    T FlagFilterValue;
};
