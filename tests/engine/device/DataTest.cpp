/*
 * Checks hashes, AES, Base64, LZMA and LZF with known values and by packing data and unpacking it
 * again. Most bad input is expected to give std::nullopt instead of partial data. The unpacking
 * functions also take the largest length allowed for the result, so each format is tried with a
 * limit that fits exactly and one that is a byte too small.
 */
#include <gtest/gtest.h>
#include <lzma.h>

#include "engine/device/Compress.h"
#include "engine/device/Crypto.h"

TEST(Crypto, AgreesWithKnownValues) {
    EXPECT_EQ(Crypto::ToHex(Crypto::Sha1("abc")), "a9993e364706816aba3e25717850c26c9cd0d89d");
    EXPECT_EQ(Crypto::ToHex(Crypto::Md5("abc")), "900150983cd24fb0d6963f7d28e17f72");

    // NIST SP 800-38A, F.2.5, first block. EncryptAes adds a padding block.
    auto bytes = [](std::initializer_list<int> list) { return std::string(list.begin(), list.end()); };
    std::string key =
        bytes({0x60, 0x3d, 0xeb, 0x10, 0x15, 0xca, 0x71, 0xbe, 0x2b, 0x73, 0xae, 0xf0, 0x85, 0x7d, 0x77, 0x81,
               0x1f, 0x35, 0x2c, 0x07, 0x3b, 0x61, 0x08, 0xd7, 0x2d, 0x98, 0x10, 0xa3, 0x09, 0x14, 0xdf, 0xf4});
    std::string start = bytes({0, 1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12, 13, 14, 15});
    std::string plain =
        bytes({0x6b, 0xc1, 0xbe, 0xe2, 0x2e, 0x40, 0x9f, 0x96, 0xe9, 0x3d, 0x7e, 0x11, 0x73, 0x93, 0x17, 0x2a});
    // The plain text fills one block of 16 bytes, so the padding takes a whole second block and
    // the result has 32.
    std::string secret = Crypto::EncryptAes(plain, key, start).value();
    EXPECT_EQ(Crypto::ToHex(secret.substr(0, 16)), "f553c79a34da3cb5493954418e8de90d");
    EXPECT_EQ(secret.size(), 32);
    EXPECT_EQ(Crypto::DecryptAes(secret, key, start), plain);
    // 31 bytes are no whole number of blocks, so decrypting must fail.
    secret.pop_back();
    EXPECT_EQ(Crypto::DecryptAes(secret, key, start), std::nullopt);
    EXPECT_EQ(Crypto::EncryptAes(plain, "short", start), std::nullopt);

    for (auto& [data, text] : std::vector<std::pair<std::string, std::string>>{
             {"", ""}, {"f", "Zg=="}, {"fo", "Zm8="}, {"foo", "Zm9v"}, {std::string("\0\xff\xfe", 3), "AP/+"}}) {
        EXPECT_EQ(Crypto::ToBase64(data), text);
        EXPECT_EQ(Crypto::FromBase64(text), data);
    }
    // Line breaks and spaces between the digits are skipped.
    EXPECT_EQ(Crypto::FromBase64("Zm\r\n9v "), "foo");
    // These have too little padding, a single digit that can't make a byte, padding at the front,
    // a foreign character, and text after the padding.
    for (const char* wrong : {"Zg=", "Z===", "=Zm8", "Zm9*", "Zg==Zg=="})
        EXPECT_EQ(Crypto::FromBase64(wrong), std::nullopt) << wrong;
    EXPECT_NE(Crypto::RandomBytes(16), Crypto::RandomBytes(16));
}

namespace {

std::string PackLzma(const std::string& data, bool lengthKnown) {
    lzma_options_lzma options;
    lzma_lzma_preset(&options, 6);
    lzma_stream stream = LZMA_STREAM_INIT;
    EXPECT_EQ(lzma_alone_encoder(&stream, &options), LZMA_OK);
    // The spare 1000 bytes hold the header and the end marker even for empty data, so a single
    // call to lzma_code can finish.
    std::string packed(data.size() + 1000, '\0');
    stream.next_in = reinterpret_cast<const uint8_t*>(data.data());
    stream.avail_in = data.size();
    stream.next_out = reinterpret_cast<uint8_t*>(packed.data());
    stream.avail_out = packed.size();
    EXPECT_EQ(lzma_code(&stream, LZMA_FINISH), LZMA_STREAM_END);
    packed.resize(stream.total_out);
    lzma_end(&stream);
    // The encoder marks the length as unknown. In this format the length takes 8 bytes from offset
    // 5, lowest byte first, so writing it there makes the other kind of header.
    for (size_t i = 0; lengthKnown && i < 8; i++) packed[5 + i] = char(uint64_t(data.size()) >> (8 * i));
    return packed;
}

}  // namespace

TEST(Compress, UnpacksWhatIsWholeAndFits) {
    std::string data;
    // The numbers repeat after 1000 rows, so the data packs well.
    for (int i = 0; i < 20000; i++) data += "row " + std::to_string(i * 7919 % 1000) + ";";
    int64_t length = int64_t(data.size());
    for (bool lengthKnown : {true, false}) {
        std::string packed = PackLzma(data, lengthKnown);
        EXPECT_EQ(Compress::UnpackLzma(packed, length), data);
        EXPECT_EQ(Compress::UnpackLzma(packed, length - 1), std::nullopt) << "longer than allowed";
        EXPECT_EQ(Compress::UnpackLzma(packed.substr(0, packed.size() / 2), length), std::nullopt) << "cut off";
        // The format has no checksum, so damage may go unnoticed by the decoder. The test
        // therefore only asks that the original data doesn't come out.
        packed[packed.size() / 3] ^= 0x55;
        EXPECT_NE(Compress::UnpackLzma(packed, length), data);
    }
    EXPECT_EQ(Compress::UnpackLzma(PackLzma("", true), 0), "");
    EXPECT_EQ(Compress::UnpackLzma("<html>Not found</html>", 1 << 20), std::nullopt);

    // Random bytes hardly pack at all, so this covers output that doesn't get smaller.
    std::string noise = Crypto::RandomBytes(5000);
    for (const std::string& text : {data, noise, std::string("x"), std::string()}) {
        std::string packed = Compress::PackLzf(text);
        EXPECT_EQ(Compress::UnpackLzf(packed, int64_t(text.size())), text);
        // Empty text is left out because its limit would be -1.
        if (!text.empty()) EXPECT_EQ(Compress::UnpackLzf(packed, int64_t(text.size()) - 1), std::nullopt);
    }
    EXPECT_LT(Compress::PackLzf(data).size(), data.size() / 2);
}
