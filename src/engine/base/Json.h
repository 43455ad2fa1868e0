// Streaming JSON. JsonReader reads tokens without building a tree and JsonWriter writes them. JsonMapper uses both for
// records; ParseJson reads a text of unknown shape into a Value.
//
// The reader also accepts comments, single-quoted strings and raw control characters, since stored files and other
// players' devices produce them. Any syntax error fails the whole text.
#pragma once

#include <stdexcept>

#include "engine/base/Value.h"

// Thrown when a text cannot be read, or when a value cannot be written or does not fit its target.
class JsonException : public std::runtime_error {
public:
    explicit JsonException(const std::string& message, size_t position = npos)
        : std::runtime_error(message), position(position) {}
    static constexpr size_t npos = size_t(-1);
    // The byte offset of the error; npos if it has no position in a text.
    size_t GetPosition() const { return position; }

private:
    size_t position;
};

enum class JsonToken : uint8_t {
    None = 0,
    ObjectStart = 1,
    PropertyName = 2,
    ObjectEnd = 3,
    ArrayStart = 4,
    ArrayEnd = 5,
    Int = 6,   // a 32-bit integer
    Long = 7,  // an integer that needs 64 bits
    Double = 8,
    Single = 9,
    String = 10,
    Boolean = 11,
    Null = 12
};

// Texts can have this many levels of nested values. The top value is the first level.
inline constexpr int maxJsonDepth = 101;

class JsonReader {
public:
    // The text must outlive the reader.
    explicit JsonReader(std::string_view text) : begin(text.data()), at(begin), end(begin + text.size()) {}

    bool AllowComments = true;
    bool AllowSingleQuotedStrings = true;
    bool SkipNonMembers = true;  // if false, JsonMapper throws when the C++ record has no member for a JSON value

    // Steps to the next token. Returns false at the end of the text.
    // The text may contain several values, one after another.
    bool Read();
    JsonToken GetToken() const { return token; }

    // The token's value. A text or a name stays valid until the next Read.
    int64_t GetInt() const { return whole; }
    double GetDouble() const { return fraction; }
    bool GetBool() const { return whole != 0; }
    std::string_view GetText() const { return text; }
    // Returns the token's number, text or bool as a Value. For any other token, the Value is of the kind None.
    Value GetValue() const;

    // Skips the current value or the current member. Returns the raw text of the value.
    std::string_view Skip();
    // The nesting depth. LeaveTo skips ahead to an outer depth.
    int GetDepth() const { return depth; }
    void LeaveTo(int outerDepth) {
        while (depth > outerDepth) Read();
    }

    bool EndOfInput() const { return at == end; }
    // Whether the last Read completed an outermost value.
    bool EndOfJson() const { return depth == 0 && token != JsonToken::None; }
    size_t GetPosition() const { return size_t(at - begin); }

private:
    // What may come next inside the open list or map.
    enum class Expect : uint8_t { Value, FirstElement, FirstName, ElementEnd, MemberEnd };

    char SkipBlanks();
    void SkipComment();
    void ReadName(char quote);
    void ReadText(char quote);
    void ReadEscapedText(const char* from, char quote);
    uint32_t ReadHex();
    void ReadNumber();
    void ReadWord(std::string_view word);
    void Open(JsonToken start, Expect next);
    void Close(JsonToken close);
    [[noreturn]] void FailCharacter();
    [[noreturn]] void FailToken();
    [[noreturn]] void FailEnd();

    const char* begin;
    const char* at;
    const char* end;
    const char* tokenStart = nullptr;
    std::string_view text;
    union {
        int64_t whole = 0;
        double fraction;
    };
    JsonToken token = JsonToken::None;
    Expect expect = Expect::Value;
    int depth = 0;
    std::array<bool, maxJsonDepth + 1> inObject{};
    std::string unescaped;
};

// Reads a text's first value. An empty text gives Value(). If a map repeats a name, the last value counts.
Value ParseJson(std::string_view text);
// Reads the value that begins at the reader's current token.
Value ReadJsonValue(JsonReader& reader);

class JsonWriter {
public:
    JsonWriter() = default;
    JsonWriter(const JsonWriter&) = delete;
    JsonWriter& operator=(const JsonWriter&) = delete;

    bool PrettyPrint = false;  // a line for each value, for people to read
    int IndentValue = 4;
    bool Validate = true;  // throw a JsonException when a value or a name is written in the wrong place

    void Write(bool value);
    void Write(int32_t value) { Write(int64_t(value)); }
    void Write(int64_t value);
    void Write(uint64_t value);
    void Write(float value);   // 7 digits: 3, 0.1
    void Write(double value);  // 15 digits, and always a fraction or an exponent: 3.0, 0.1
    void Write(std::string_view value);
    void Write(const std::string& value) { Write(std::string_view(value)); }
    void Write(const char* value) { value ? Write(std::string_view(value)) : WriteNull(); }
    void WriteNull();
    // Writes a value that is already JSON text.
    void WriteRaw(std::string_view json);
    // Writes a number in the server's form: all its digits, and always a fraction or an exponent.
    void WriteExact(float value);
    void WriteExact(double value);

    void WriteArrayStart();
    void WriteArrayEnd();
    void WriteObjectStart();
    void WriteObjectEnd();
    void WritePropertyName(std::string_view name);
    // Writes a member name that already has its quotes and colon.
    void WriteMemberName(std::string_view quoted);

    // The text written so far; valid until more is written.
    std::string_view ToString() const { return {buffer.get(), size_t(at - buffer.get())}; }
    // Clears the writer but keeps its buffer.
    void Reset();

private:
    struct Context {
        int Count = 0;
        bool InArray = false;
        bool InObject = false;
        bool ExpectingValue = false;
        int Padding = 0;
    };
    struct Release {
        void operator()(char* memory) const;
    };

    void BeforeValue(const char* misplaced);
    void AfterValue() { complete = outer.empty(); }
    void Open(char bracket);
    void Close(char bracket);
    void NewLine();
    void Quote(std::string_view text);
    void Reserve(size_t more) {
        if (size_t(limit - at) < more) Grow(more);
    }
    void Grow(size_t more);

    std::unique_ptr<char, Release> buffer;
    char* at = nullptr;
    char* limit = nullptr;
    Context context;             // of the innermost open list or map
    std::vector<Context> outer;  // the contexts of the enclosing lists and maps, the outermost first
    bool complete = false;
};
