// Reports progress within a range of a progress bar. A task splits its reporter among its steps.
#pragma once

#include <functional>
#include <memory>

class VtProgressPrint {
public:
    // Receives the position on the whole bar; ignoreTip asks the bar to leave its tip text alone.
    using _Func = std::function<void(float value, bool ignoreTip)>;

    explicit VtProgressPrint(_Func func, float min = 0, float max = 1)
        : m_Min(min), m_Max(max), m_Func(std::move(func)) {}

    float Min() const { return m_Min; }
    float Max() const { return m_Max; }

    // User data, which reporters made by Split inherit. Held weakly (for a window that may close) or strongly.
    void SetCustomData(bool weak, std::shared_ptr<void> data);
    // The weakly held data if it is alive, else the strongly held data. The caller knows its type.
    std::shared_ptr<void> GetCustomData() const;

    // Divides this range into `splitMax` units, and makes a reporter for those from `start` to `end`. Null for 0 units.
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
