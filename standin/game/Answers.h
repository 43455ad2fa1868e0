// The latest answers to a player. If an answer is lost, the game repeats the request. The server then sends the saved
// answer again, with the current time, and doesn't handle the request a second time.
#pragma once

#include <cstdint>
#include <deque>
#include <string>
#include <utility>
#include <vector>

class Answers {
public:
    struct Answer {
        int64_t key = 0;                                          // of the request; two devices may use the same key
        std::string deviceId;                                     // the device that sent the request
        std::string content;                                      // the reply, without the time at which it is sent
        std::vector<std::pair<std::string, std::string>> pushes;  // URI and body of each push sent with this answer

        size_t CountBytes() const;
    };
    // Returns the answer to a request, or null if there is none yet. Answers to requests with the key 0 are not kept.
    const Answer* Find(int64_t key, const std::string& deviceId) const;
    void Add(Answer answer);

private:
    std::deque<Answer> latest;  // the oldest first
    size_t bytes = 0;
};
