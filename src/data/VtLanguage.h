// The language whose texts are read from the tables. It must not change once a table has been read.
#pragma once

#include <cstdint>

class VtLanguage {
public:
    enum eDefine : int32_t { _Kor = 0, _Eng = 1, _Jpn = 2 };
    static inline eDefine CurrentLanguage = _Kor;
};
