#include "standin/game/Answers.h"

#include <algorithm>

namespace {

// The maximum total size, in bytes, of the answers that are kept for one player. After a long disconnection, the game
// may repeat hundreds of small requests, or a login. The answer to a login can take a megabyte.
constexpr size_t mostBytes = 8 << 20;

}  // namespace

size_t Answers::Answer::CountBytes() const {
    size_t bytes = sizeof(Answer) + deviceId.size() + content.size();
    for (const auto& [uri, text] : pushes) bytes += uri.size() + text.size();
    return bytes;
}

const Answers::Answer* Answers::Find(int64_t key, const std::string& deviceId) const {
    if (key == 0) return nullptr;
    const auto found = std::find_if(latest.rbegin(), latest.rend(), [&](const Answer& answer) {
        return answer.key == key && answer.deviceId == deviceId;
    });
    return found == latest.rend() ? nullptr : &*found;
}

void Answers::Add(Answer answer) {
    if (answer.key == 0) return;
    bytes += answer.CountBytes();
    latest.push_back(std::move(answer));
    for (; bytes > mostBytes && latest.size() > 1; latest.pop_front()) bytes -= latest.front().CountBytes();
}
