// The musical scores for the game's sounds and music, as content/sounds/README.md describes them.
#pragma once

#include <map>
#include <string>
#include <vector>

// How a voice sounds: a sum of pure tones that die away, or stay while the note is held.
struct Voice {
    struct Tone {
        // `ratio` multiplies the note's frequency. `decay` multiplies the voice's decay.
        double ratio, level, decay;
    };
    std::vector<Tone> tones;
    double attack = 0.004, decay = 1, release = 0.08;
    bool isHeld = false;
    double vibrato = 0;             // depth in semitones
    double breath = 0, colour = 1;  // the loudness of the added noise, and the noise's pitch relative to the note's
    double glide = 0;               // the note starts this many semitones above its pitch
    double knock = 0;               // the loudness of a short knock at the start
};

struct Note {
    const Voice* voice = nullptr;
    double pitch = 0;              // in semitones; 69 is the A at 440 Hz
    double start = 0, length = 0;  // seconds
    double loudness = 1, pan = 0;
};

struct Score {
    std::string name;
    std::vector<std::string> otherNames;
    bool isMusic = false;
    bool isLoop = false;  // loops without a seam, as all music does
    double length = 0;    // seconds until the last beat ends; notes can ring on longer
    double room = 0.12, volume = 1;
    std::vector<Note> notes;
};

class ScoreBook {
public:
    // Reads a file of voices, then a file of scores. If a line is invalid, throws a std::runtime_error with the line's
    // number.
    ScoreBook(const std::string& voices, const std::string& scores);

    std::vector<Score> scores;

private:
    void ReadVoices(const std::string& path);

    std::map<std::string, Voice> voices;
};
