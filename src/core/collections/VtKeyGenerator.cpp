#include "core/collections/VtKeyGenerator.h"

#include <charconv>

#include "core/state/VtGameReset.h"
#include "engine/device/FileWriting.h"
#include "engine/scene/Clock.h"

static const VtGameReset reset(VtGameReset::Application, [] { VtGameReset::Renew(VtKeyGenerator::Instance()); });

VtKeyGenerator& VtKeyGenerator::Instance() {
    static VtKeyGenerator generator;
    return generator;
}

int64_t VtKeyGenerator::NewKey(std::string_view, std::string_view) {
    std::lock_guard lock(m_mutex);
    if (reservedUntil == 0) Begin();
    int64_t second = (Clock::UtcTicks() + Clock::LocalOffsetTicks()) / Clock::TicksPerSecond;
    ++m_orderCount;
    if (second > m_LastDateTime) {
        m_LastDateTime = second;
        m_orderCount = 0;
    } else if (m_orderCount >= m_maxOrderCount) {
        // The current second has no keys left. So the generator already uses the keys of the next second.
        ++m_LastDateTime;
        m_orderCount = 0;
    }
    if (m_LastDateTime >= reservedUntil) Reserve();
    return 101'000'000'000'000'000 + m_LastDateTime * m_maxOrderCount + m_orderCount;
}

void VtKeyGenerator::Begin() {
    constexpr int64_t lastSecond = 99'999'999'999;  // a key has 11 digits for the time in seconds
    std::string note;
    if (!noteFile.empty()) Files::Read(noteFile, note);
    int64_t noted = 0;
    std::from_chars(note.data(), note.data() + note.size(), noted);
    if (noted > 0 && noted < lastSecond) m_LastDateTime = noted;
}

void VtKeyGenerator::Reserve() {
    constexpr int64_t seconds = 600;  // how often noteFile is written
    reservedUntil = m_LastDateTime + seconds;
    if (!noteFile.empty()) Files::WriteLater(noteFile, std::to_string(reservedUntil));
}
