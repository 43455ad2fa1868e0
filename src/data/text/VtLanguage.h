// The language whose texts are read from the tables. It must not change once a table has been read.
#pragma once

#include <cstdint>
#include <optional>
#include <string_view>

class VtLanguage {
public:
    enum eDefine : int32_t { _Kor = 0, _Eng = 1, _Jpn = 2 };
    static inline eDefine CurrentLanguage = _Kor;
    // The language that the game starts with. Developers can change it to test a translation.
    static inline eDefine StartLanguage = _Kor;

    static std::optional<eDefine> FromCode(std::string_view code) {
        if (code == "ko") return _Kor;
        if (code == "en") return _Eng;
        if (code == "ja") return _Jpn;
        return std::nullopt;
    }
};
