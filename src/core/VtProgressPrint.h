// Reports the progress of long work over a part of the whole bar. A task divides its reporter among its steps.
#pragma once

#include <functional>
#include <memory>

class VtProgressPrint {
public:
    // Takes a place on the whole bar; ignoreTip asks the bar to leave its tip text alone.
    using _Func = std::function<void(float value, bool ignoreTip)>;

    explicit VtProgressPrint(_Func func, float min = 0, float max = 1)
        : m_Min(min), m_Max(max), m_Func(std::move(func)) {}

    float Min() const { return m_Min; }
    float Max() const { return m_Max; }

    // What the caller wants to find again in every part: held weakly, as by a window that may close, or strongly.
    void SetCustomData(bool weak, std::shared_ptr<void> data);
    // The weakly held data while it lives, else the other. The caller knows its type.
    std::shared_ptr<void> GetCustomData() const;

    // A reporter for the part from start to end of splitMax equal parts; none when there are no parts.
    std::shared_ptr<VtProgressPrint> Split(float start, float end, float splitMax) const;
    // Reports a place within this reporter's own range. An error of whoever shows it is logged: the work goes on.
    void Output(float factor, bool ignoreTip = false) const;

private:
    float m_Min;
    float m_Max;
    _Func m_Func;
    std::weak_ptr<void> m_WeakData;
    std::shared_ptr<void> m_StrongData;
};
