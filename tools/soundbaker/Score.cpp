#include "Score.h"

#include <algorithm>
#include <cmath>
#include <fstream>
#include <functional>
#include <sstream>
#include <stdexcept>

namespace {

using Words = std::vector<std::string>;

struct Chord {
    int bass = 0;
    std::vector<int> tones;  // semitones above C, in ascending order
};

struct Line {
    std::string voice;
    std::map<std::string, double> settings;
    Words notes;
};

struct Section {
    std::vector<Chord> chords;
    std::vector<Line> lines;
};

// Calls `read` with the words of each line. An indented (inner) line belongs to the line above it.
void ForLines(const std::string& path, const std::function<void(const Words&, bool isInner)>& read) {
    std::ifstream file(path);
    if (!file) throw std::runtime_error("cannot read " + path);
    int number = 0;
    for (std::string line; std::getline(file, line);) {
        number++;
        // A "#" opens a comment at the start of a line or between blanks. Within a word, it is a sharp.
        size_t comment = line.rfind("#", 0) == 0 ? 0 : line.find(" # ");
        std::istringstream stream(line.substr(0, comment));
        Words words;
        for (std::string word; stream >> word;) words.push_back(word);
        if (words.empty()) continue;
        try {
            read(words, line[0] == ' ');
        } catch (const std::exception& problem) {
            throw std::runtime_error(path + ":" + std::to_string(number) + ": " + problem.what());
        }
    }
}

// Takes "name=value" words out of a line.
std::map<std::string, double> TakeSettings(Words& words) {
    std::map<std::string, double> settings;
    std::erase_if(words, [&](const std::string& word) {
        size_t equals = word.find('=');
        if (equals == std::string::npos) return false;
        settings[word.substr(0, equals)] = std::stod(word.substr(equals + 1));
        return true;
    });
    return settings;
}

double Setting(const std::map<std::string, double>& settings, const char* name, double standard) {
    auto found = settings.find(name);
    return found == settings.end() ? standard : found->second;
}

// Reads a note name such as "c", "f#" or "Bb" from a text, and moves `at` past the name.
int ToneOf(const std::string& text, size_t& at) {
    static const int tones[] = {9, 11, 0, 2, 4, 5, 7};
    int letter = at < text.size() ? std::tolower(text[at]) - 'a' : -1;
    if (letter < 0 || letter > 6) throw std::runtime_error("no note: " + text);
    int tone = tones[letter];
    for (at++; at < text.size() && (text[at] == '#' || text[at] == 'b'); at++) tone += text[at] == '#' ? 1 : -1;
    return tone;
}

Chord ReadChord(const std::string& text) {
    static const std::map<std::string, std::vector<int>> kinds{
        {"", {0, 4, 7}},         {"m", {0, 3, 7}},    {"7", {0, 4, 7, 10}}, {"m7", {0, 3, 7, 10}},
        {"maj7", {0, 4, 7, 11}}, {"6", {0, 4, 7, 9}}, {"m6", {0, 3, 7, 9}}, {"sus", {0, 5, 7}},
        {"add9", {0, 4, 7, 14}}, {"dim", {0, 3, 6}},  {"aug", {0, 4, 8}}};
    size_t at = 0, slash = text.find('/');
    int root = ToneOf(text, at);
    auto kind = kinds.find(text.substr(at, slash == std::string::npos ? slash : slash - at));
    if (kind == kinds.end()) throw std::runtime_error("no chord: " + text);
    Chord chord;
    for (int step : kind->second) chord.tones.push_back(root + step);
    chord.bass = root;
    if (slash != std::string::npos) chord.bass = ToneOf(text, ++slash);
    return chord;
}

// Adds the notes of one line to the score. Each word lasts one step. "c5+e5" plays two notes together. A digit plays a
// tone of the section's chord, and 0 plays the bass. "x" is a beat without pitch, "-" prolongs the previous note, and
// "." is silence. If the line has fewer beats than `beats`, its notes repeat.
void Play(const Line& line, const Voice& voice, const Section& section, double start, double beats, double barBeats,
          double beat, double transpose, Score& score) {
    double step = Setting(line.settings, "step", 0.5), octave = Setting(line.settings, "octave", 4);
    double swing = Setting(line.settings, "swing", 0) * step;
    int steps = int(std::lround(beats / step));
    for (int i = 0; i < steps; i++) {
        std::string word = line.notes[size_t(i) % line.notes.size()];
        if (word == "-" || word == ".") continue;
        int held = 1;
        while (i + held < steps && line.notes[size_t(i + held) % line.notes.size()] == "-") held++;
        double loudness = Setting(line.settings, "volume", 0.5);
        if (word.back() == '!') loudness *= 1.35, word.pop_back();
        if (word.back() == '?') loudness *= 0.65, word.pop_back();
        std::istringstream together(word);
        for (std::string tone; std::getline(together, tone, '+');) {
            Note note;
            note.voice = &voice;
            if (tone == "x") {
                note.pitch = 60;
            } else if (std::isdigit(tone[0])) {
                if (section.chords.empty()) throw std::runtime_error("no chords for " + tone);
                const Chord& chord = section.chords[size_t(i * step / barBeats + 1e-6) % section.chords.size()];
                int index = std::stoi(tone) - 1, count = int(chord.tones.size());
                note.pitch =
                    12 + octave * 12 + (index < 0 ? chord.bass : chord.tones[index % count] + index / count * 12);
                // Keeps the note close to the octave that was asked for, whatever the chord's root is.
                if ((index < 0 ? chord.bass : chord.tones[0]) > 7) note.pitch -= 12;
            } else {
                size_t at = 0;
                note.pitch = 12 + ToneOf(tone, at);
                note.pitch += 12 * (at < tone.size() ? std::stod(tone.substr(at)) : octave);
            }
            note.pitch += transpose;
            note.start = start + (i * step + (i % 2 ? swing : 0)) * beat;
            note.length = held * step * beat;
            note.loudness = loudness;
            note.pan = Setting(line.settings, "pan", 0);
            score.notes.push_back(note);
        }
    }
}

// The parsed text of a score: its settings, its sections, and the order in which the sections are played.
struct Sheet {
    std::map<std::string, double> settings;
    std::map<std::string, Section> sections;
    Words order;
    std::string current;  // the section that the next lines belong to
};

void ReadInner(Words words, Sheet& sheet) {
    if (words[0] == "section") {
        sheet.current = words.at(1);
    } else if (words[0] == "play") {
        sheet.order.assign(words.begin() + 1, words.end());
    } else if (words[0] == "chords") {
        for (size_t i = 1; i < words.size(); i++) sheet.sections[sheet.current].chords.push_back(ReadChord(words[i]));
    } else {
        auto& lines = sheet.sections[sheet.current].lines;
        if (words[0] != "|") {  // a line that begins with "|" continues the notes above it
            lines.push_back({words[0], TakeSettings(words), {}});
            words.erase(words.begin());
        }
        if (lines.empty()) throw std::runtime_error("no voice above this line");
        std::copy_if(words.begin(), words.end(), std::back_inserter(lines.back().notes),
                     [](auto& word) { return word != "|"; });
    }
}

// Adds sections to the score, one after another, in the order that `sheet.order` gives.
void Play(const Sheet& sheet, const std::map<std::string, Voice>& voices, Score& score) {
    const double beat = 60 / Setting(sheet.settings, "tempo", 120), bar = Setting(sheet.settings, "beats", 4);
    score.room = Setting(sheet.settings, "room", score.isLoop ? 0.2 : 0.1);
    score.volume = Setting(sheet.settings, "volume", 1);
    for (const std::string& name : sheet.order.empty() ? Words{""} : sheet.order) {
        const auto found = sheet.sections.find(name);
        if (found == sheet.sections.end()) throw std::runtime_error(score.name + " has no section " + name);
        const Section& section = found->second;
        // Without chords, the section is as long as its longest line, and shorter lines don't repeat.
        const auto beatsOf = [](const Line& line) {
            return double(line.notes.size()) * Setting(line.settings, "step", 0.5);
        };
        double beats = double(section.chords.size()) * bar;
        if (section.chords.empty())
            for (const Line& line : section.lines) beats = std::max(beats, beatsOf(line));
        for (const Line& line : section.lines) {
            const auto voice = voices.find(line.voice);
            if (voice == voices.end() || line.notes.empty())
                throw std::runtime_error(score.name + ": no voice or notes: " + line.voice);
            Play(line, voice->second, section, score.length, section.chords.empty() ? beatsOf(line) : beats, bar, beat,
                 Setting(sheet.settings, "up", 0), score);
        }
        score.length += beats * beat;
    }
}

}  // namespace

ScoreBook::ScoreBook(const std::string& voicePath, const std::string& scorePath) {
    ReadVoices(voicePath);
    Sheet sheet;
    const auto finish = [&] {
        if (!scores.empty() && !sheet.sections.empty()) Play(sheet, voices, scores.back());
    };
    ForLines(scorePath, [&](const Words& line, bool isInner) {
        if (isInner) return ReadInner(line, sheet);
        finish();
        Words words = line;
        sheet = {.settings = TakeSettings(words)};
        if (words.size() < 2 || (words[0] != "sound" && words[0] != "music" && words[0] != "loop"))
            throw std::runtime_error("no sound, music or loop");
        Score& score = scores.emplace_back();
        score.name = words[1];
        score.otherNames.assign(words.begin() + 2, words.end());
        score.isMusic = words[0] == "music";
        score.isLoop = words[0] != "sound";
    });
    finish();
}

void ScoreBook::ReadVoices(const std::string& path) {
    ForLines(path, [&](const Words& line, bool) {
        Words words = line;
        auto settings = TakeSettings(words);
        Voice& voice = voices[words[0]];
        voice.attack = Setting(settings, "attack", voice.attack);
        voice.decay = Setting(settings, "decay", voice.decay);
        voice.release = Setting(settings, "release", voice.release);
        voice.isHeld = Setting(settings, "held", 0) != 0;
        voice.vibrato = Setting(settings, "vibrato", 0);
        voice.breath = Setting(settings, "breath", 0);
        voice.colour = Setting(settings, "colour", 1);
        voice.glide = Setting(settings, "glide", 0);
        voice.knock = Setting(settings, "knock", 0);
        // The tones: "ratio:level:decay".
        for (size_t i = 1; i < words.size(); i++) {
            Voice::Tone tone{1, 1, 1};
            if (std::sscanf(words[i].c_str(), "%lf:%lf:%lf", &tone.ratio, &tone.level, &tone.decay) < 2)
                throw std::runtime_error("no tone: " + words[i]);
            voice.tones.push_back(tone);
        }
    });
}
