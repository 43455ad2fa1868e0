/*
 * Maps progress onto a reporter's range and gives parts of that range, with the same callback, to
 * new reporters.
 */
#include "core/tasks/VtProgressPrint.h"

#include "engine/base/Log.h"

void VtProgressPrint::SetCustomData(bool weak, std::shared_ptr<void> data) {
    if (weak)
        m_WeakData = data;
    else
        m_StrongData = std::move(data);
}

std::shared_ptr<void> VtProgressPrint::GetCustomData() const {
    std::shared_ptr<void> data = m_WeakData.lock();
    return data ? data : m_StrongData;
}

std::shared_ptr<VtProgressPrint> VtProgressPrint::Split(float start, float end, float splitMax) const {
    // Written as a negation so that NaN is refused too.
    if (!(splitMax > 0)) return nullptr;
    // For a range of 0.2 to 0.8, Split(1, 2, 3) gives a unit of 0.2 and the part 0.4 to 0.6.
    float unit = (m_Max - m_Min) / splitMax;
    auto part = std::make_shared<VtProgressPrint>(m_Func, m_Min + unit * start, m_Min + unit * end);
    // Strong data is passed on only if no weak data is alive.
    if (std::shared_ptr<void> data = m_WeakData.lock())
        part->m_WeakData = data;
    else
        part->m_StrongData = m_StrongData;
    return part;
}

void VtProgressPrint::Output(float factor, bool ignoreTip) const {
    if (!m_Func) return;
    try {
        m_Func(m_Min + std::clamp(factor, 0.0f, 1.0f) * (m_Max - m_Min), ignoreTip);
    } catch (const std::exception& error) {
        WriteLog(LogLevel::Exception, std::string("The progress can't be shown: ") + error.what());
    }
}
