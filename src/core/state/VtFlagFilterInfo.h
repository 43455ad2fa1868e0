// The options that the player has chosen in a filter popup. Derived classes decide which table rows match the options.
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
