#include "standin/content/Publisher.h"

#include <lzma.h>

#include <filesystem>

#include "core/files/LocalRecords.h"
#include "engine/base/JsonMapper.h"
#include "engine/base/XmlRecord.h"
#include "engine/device/Crypto.h"
#include "engine/device/FolderLock.h"
#include "engine/device/SharedFiles.h"

namespace {

void Check(FileResult result, const std::string& path) {
    if (result != FileResult::Done) throw std::runtime_error("The file " + path + " can't be read or written");
}

std::string Read(const std::string& path) {
    std::string content;
    Check(Files::Read(path, content), path);
    return content;
}

// Reads the list of a patch folder's bundles. Returns an empty list if Patch.xml is missing or damaged.
List<PatchInfo> ReadList(const std::string& folder) try {
    const std::string document = Read(folder + "/Patch.xml");
    const auto list = JsonMapper::ToObject<List<PatchInfo>>(FromXml<VtLocalUserConfigData>(document).userInfoDB_json);
    return list.value_or(List<PatchInfo>());
} catch (const std::runtime_error&) {
    return {};
}

void Write(const std::string& path, const std::string& content) { Check(Files::WriteShared(path, content), path); }

void WriteList(const std::string& folder, const List<PatchInfo>& list) {
    Write(folder + "/Patch.xml", ToXml(VtLocalUserConfigData{JsonMapper::ToJson(list)}));
}

// Whether a published bundle is all there. A power cut may have left half of it.
bool IsWhole(const std::string& path, const PatchInfo& info) {
    std::string packed;
    return Files::Read(path, packed) == FileResult::Done && info.LzmaMD5 == Crypto::ToHex(Crypto::Md5(packed));
}

// Calls `work` with each number below `count`, on all processors. If `work` throws, this function throws the same
// exception at the end.
void InParallel(size_t count, const std::function<void(size_t)>& work) {
    std::atomic<size_t> next = 0;
    std::mutex lock;
    std::exception_ptr error;
    std::vector<std::thread> threads;
    for (unsigned i = 0; i < std::max(std::thread::hardware_concurrency(), 1u); ++i)
        threads.emplace_back([&] {
            try {
                for (size_t at = next++; at < count; at = next++) work(at);
            } catch (...) {
                const std::lock_guard guard(lock);
                error = std::current_exception();
            }
        });
    for (std::thread& thread : threads) thread.join();
    if (error) std::rethrow_exception(error);
}

}  // namespace

std::string Publisher::PackLzma(const std::string& data) {
    constexpr uint32_t quick = 1;
    lzma_options_lzma options;
    lzma_lzma_preset(&options, quick);
    lzma_stream stream = LZMA_STREAM_INIT;
    if (lzma_alone_encoder(&stream, &options) != LZMA_OK) throw std::bad_alloc();
    std::string packed(data.size() + data.size() / 2 + 1024, '\0');
    stream.next_in = reinterpret_cast<const uint8_t*>(data.data());
    stream.avail_in = data.size();
    stream.next_out = reinterpret_cast<uint8_t*>(packed.data());
    stream.avail_out = packed.size();
    const lzma_ret result = lzma_code(&stream, LZMA_FINISH);
    packed.resize(stream.total_out);
    lzma_end(&stream);
    if (result != LZMA_STREAM_END) throw std::runtime_error("The data can't be compressed");
    for (size_t i = 0; i < 8; ++i) packed[5 + i] = char(uint64_t(data.size()) >> (8 * i));  // the header's length field
    return packed;
}

int Publisher::NumberOfNow() {
    using namespace std::chrono;
    return std::max(int(floor<minutes>(system_clock::now() - sys_days(2026y / January / 1)).count()), 1);
}

std::string Publisher::Publish(const std::string& packs, const std::string& target, const std::string& version,
                               int leastNumber) {
    // Only one program may publish at a time. The lock is on a subfolder that other users can't open. If it were on
    // `target` itself, other users could hold the lock and keep this program waiting.
    const std::string locked = target + "/.lock";
    const FolderLock lock(locked, true);
    const std::string index = target + "/" + version + ".index";
    std::string lastFolder;
    Files::Read(index, lastFolder);
    const List<PatchInfo> last = lastFolder.empty() ? List<PatchInfo>() : ReadList(target + "/" + lastFolder);

    std::vector<std::string> names = Files::List(packs);
    std::erase(names, "builtin");  // comes with the game itself
    List<PatchInfo> list(names.size());
    std::vector<char> isKnown(names.size());  // not vector<bool>, which isn't safe to write from several threads
    InParallel(names.size(), [&](size_t i) {
        const std::string sum = Crypto::ToHex(Crypto::Md5(Read(packs + "/" + names[i])));
        const auto known = std::find_if(last.begin(), last.end(), [&](const PatchInfo& info) {
            return info.FileName == names[i] && info.ABMD5 == sum;
        });
        isKnown[i] = known != last.end() && IsWhole(target + "/" + lastFolder + "/" + names[i] + ".lzma", *known);
        if (isKnown[i]) list[i] = *known;
    });
    const bool isSame =
        names.size() == last.size() && std::find(isKnown.begin(), isKnown.end(), false) == isKnown.end();
    if (isSame && !lastFolder.empty()) return lastFolder;

    constexpr std::string_view start = "Patch_";
    const int lastNumber = lastFolder.starts_with(start) ? std::atoi(lastFolder.c_str() + start.size()) : 0;
    const int number = std::max(lastNumber + 1, leastNumber);
    const std::string folder = std::string(start) + std::to_string(number);
    InParallel(names.size(), [&](size_t i) {
        const std::string to = target + "/" + folder + "/" + names[i] + ".lzma";
        if (isKnown[i]) {
            Write(to, Read(target + "/" + lastFolder + "/" + names[i] + ".lzma"));
            return;
        }
        const std::string content = Read(packs + "/" + names[i]), packed = PackLzma(content);
        Write(to, packed);
        list[i] = {.Version = std::to_string(number),
                   .FileName = names[i],
                   .ABMD5 = Crypto::ToHex(Crypto::Md5(content)),
                   .LzmaMD5 = Crypto::ToHex(Crypto::Md5(packed)),
                   .lzmaFileSize = int64_t(content.size()),
                   .FileSize = float(double(packed.size()) / (1 << 20))};
    });
    WriteList(target + "/" + folder, list);
    Write(index, folder);
    // A game that is downloading may still need the previous folder, but no older one.
    std::vector<std::filesystem::path> old;
    for (const std::filesystem::path& path : std::filesystem::directory_iterator(target))
        if (const std::string name = path.filename(); name.starts_with(start) && name != folder && name != lastFolder)
            old.push_back(path);
    for (const std::filesystem::path& path : old) Files::DeleteFolder(path);
    return folder;
}
