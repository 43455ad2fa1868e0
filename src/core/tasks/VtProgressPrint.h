// A progress reporter. It moves a progress bar within a range. Split makes reporters for parts of this range.
#pragma once

#include <functional>
#include <memory>

class VtProgressPrint {
public:
    // Moves the bar to `value`, which is between 0 and 1. With ignoreTip, the loading screen keeps its tip text.
    using _Func = std::function<void(float value, bool ignoreTip)>;

    explicit VtProgressPrint(_Func func, float min = 0, float max = 1)
        : m_Min(min), m_Max(max), m_Func(std::move(func)) {}

    float Min() const { return m_Min; }
    float Max() const { return m_Max; }

    // Attaches any data. Split passes the data on to the reporters that it makes. With `weak`, the data isn't kept
    // alive.
    void SetCustomData(bool weak, std::shared_ptr<void> data);
    // The attached data, or null. Prefers data that was attached with `weak`.
    std::shared_ptr<void> GetCustomData() const;

    // Makes a reporter for a part of the range: Split(1, 2, 3) is the second of three parts. Null if `splitMax` is 0.
    std::shared_ptr<VtProgressPrint> Split(float start, float end, float splitMax) const;
    // Reports progress within this reporter's range. An exception in the callback is logged and the work continues.
    void Output(float factor, bool ignoreTip = false) const;

private:
    float m_Min;
    float m_Max;
    _Func m_Func;
    std::weak_ptr<void> m_WeakData;
    std::shared_ptr<void> m_StrongData;
};
