// Bakes the game's sounds and music from their scores.
//
//   soundbaker VOICES SCORES FOLDER   writes each score's clip and templates into the bundles' folders in FOLDER
//   --table before these arguments    also writes the table of the interface's sounds

#include <vorbis/vorbisenc.h>

#include <algorithm>
#include <cstdio>
#include <filesystem>
#include <fstream>
#include <stdexcept>

#include "Synth.h"

namespace {

// Packs the packets of one sound into the pages of an Ogg stream and writes them to a file. It
// can't be copied, because the file member can't be, so the stream's buffers are freed only once.
class OggFile {
public:
    explicit OggFile(const std::string& path) : path(path), file(path, std::ios::binary | std::ios::trunc) {
        ogg_stream_init(&stream, 1);
    }
    ~OggFile() { ogg_stream_clear(&stream); }

    // The stream keeps its own copy of the packet's data, so the caller can reuse the packet at
    // once.
    void Write(ogg_packet& packet) { ogg_stream_packetin(&stream, &packet); }

    // Writes all full pages. If isAll is true, also writes the last page, which isn't full.
    void WritePages(bool isAll) {
        ogg_page page;
        // Each page points into the stream's own buffers and is valid only until the next call, so
        // it is written before the loop asks for another.
        while (isAll ? ogg_stream_flush(&stream, &page) : ogg_stream_pageout(&stream, &page)) {
            file.write(reinterpret_cast<const char*>(page.header), page.header_len);
            file.write(reinterpret_cast<const char*>(page.body), page.body_len);
        }
        // A stream's error state persists, so this check also catches a file that didn't open.
        if (!file) throw std::runtime_error("cannot write " + path);
    }

private:
    std::string path;
    std::ofstream file;
    ogg_stream_state stream{};
};

// Both sides of the samples must have the same length, and the path's folder must exist.
void WriteOgg(const Samples& samples, const std::string& path, float quality) {
    vorbis_info info;
    vorbis_info_init(&info);
    if (vorbis_encode_init_vbr(&info, 2, SAMPLE_RATE, quality))
        throw std::runtime_error("the sound encoder does not start");
    vorbis_comment comment;
    vorbis_comment_init(&comment);
    vorbis_dsp_state state;
    vorbis_analysis_init(&state, &info);
    vorbis_block block;
    vorbis_block_init(&state, &block);

    OggFile file(path);
    ogg_packet header, comments, codebook, packet;
    vorbis_analysis_headerout(&state, &comment, &header, &comments, &codebook);
    for (ogg_packet* part : {&header, &comments, &codebook}) file.Write(*part);
    // Vorbis requires the sound to begin on a new page, so the headers' last page is written out
    // early.
    file.WritePages(true);
    // Starts at 1 only to enter the loop. 10000 samples go in as 4096, 4096, 1808 and finally 0,
    // and that last pass drains the encoder. Empty samples go straight to the 0.
    for (size_t at = 0, count = 1; count;) {
        count = std::min<size_t>(4096, samples.left.size() - at);
        if (count) {
            float** buffer = vorbis_analysis_buffer(&state, int(count));
            std::copy_n(samples.left.begin() + long(at), count, buffer[0]);
            std::copy_n(samples.right.begin() + long(at), count, buffer[1]);
        }
        vorbis_analysis_wrote(&state, int(count));  // 0 marks the end
        at += count;
        while (vorbis_analysis_blockout(&state, &block) == 1) {
            vorbis_analysis(&block, nullptr);
            vorbis_bitrate_addblock(&block);
            while (vorbis_bitrate_flushpacket(&state, &packet)) file.Write(packet);
            file.WritePages(false);
        }
    }
    file.WritePages(true);
    // The block and the state refer to what was set up before them, so they are cleared in reverse
    // order.
    vorbis_block_clear(&block);
    vorbis_dsp_clear(&state);
    vorbis_comment_clear(&comment);
    vorbis_info_clear(&info);
}

void WriteText(const std::filesystem::path& path, const std::string& text) {
    std::filesystem::create_directories(path.parent_path());
    std::ofstream file(path, std::ios::trunc);
    // Flushes here so that a failed write throws, as the file's destructor would hide it.
    if (!(file << text).flush()) throw std::runtime_error("cannot write " + path.string());
}

// The text names the clip by the score's main name, so templates for its other names share that
// one clip.
std::string TemplateOf(const Score& score) {
    const std::string clip = "sound @AudioClip/" + score.name + "\n";
    if (!score.isMusic) return "SoundSource\n  " + clip;
    return "VtBGMPlay\n  AudioSourceList Clip\nobject Clip\n  off\n  SoundSource\n    " + clip;
}

// Writes a clip for each score, and a template for each of the score's names. A looped noise gets only a clip.
void Bake(const std::string& voices, const std::string& scores, const std::filesystem::path& out, bool withTable) {
    std::string table = "VtUISoundManager\n  UISoundDatas\n";
    for (const Score& score : ScoreBook(voices, scores).scores) {
        const bool hasTemplates = score.isMusic || !score.isLoop;
        // A looped noise's first other name is its folder. Without one, `at` throws.
        const std::filesystem::path folder = out / (hasTemplates ? "AudioClip" : score.otherNames.at(0));
        std::filesystem::create_directories(folder);
        WriteOgg(Perform(score), folder / (score.name + ".ogg"), score.isLoop ? 0.3f : 0.4f);
        if (!hasTemplates) continue;
        std::vector<std::string> names{score.name};
        names.insert(names.end(), score.otherNames.begin(), score.otherNames.end());
        for (const std::string& name : names) {
            WriteText(out / (score.isMusic ? "BGM" : "Sound") / (name + ".template"), TemplateOf(score));
            if (!score.isMusic) table += "    - SoundName " + name + "\n      Prefab @Sound/" + name + "\n";
        }
    }
    // Written last, so a score that fails leaves no new table, though earlier clips and templates
    // remain.
    if (withTable) WriteText(out / "Singleton_UISound/Singleton/VtUISoundManager.template", table);
}

}  // namespace

int main(int count, char** words) {
    const bool withTable = count == 5 && words[1] == std::string("--table");
    if (count != 4 && !withTable) {
        std::fprintf(stderr, "soundbaker [--table] VOICES SCORES FOLDER\n");
        return 2;
    }
    try {
        // Counts from the end, so the same indexes work with and without "--table": 1 to 3, or 2
        // to 4.
        Bake(words[count - 3], words[count - 2], words[count - 1], withTable);
        return 0;
    } catch (const std::exception& problem) {
        std::fprintf(stderr, "soundbaker: %s\n", problem.what());
        return 1;
    }
}
