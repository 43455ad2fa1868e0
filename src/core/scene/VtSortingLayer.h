// The names of the sorting layers. The enumeration SortingLayer defines the order in which they are drawn.
#pragma once

struct VtSortingLayer {
    static constexpr const char* Default = "Default";
    static constexpr const char* Background = "Background";
    static constexpr const char* CarpetShadow = "CarpetShadow";
    static constexpr const char* Carpet = "Carpet";
    static constexpr const char* Shadow = "Shadow";
    static constexpr const char* FieldFlat = "FieldFlat";
    static constexpr const char* Field = "Field";
    static constexpr const char* FieldOver = "FieldOver";
    static constexpr const char* Balloon = "Balloon";
    static constexpr const char* UI = "UI";
};
