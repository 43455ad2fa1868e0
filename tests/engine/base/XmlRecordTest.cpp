/*
 * Writes records to XML documents and reads them back, comparing the whole text as well as single
 * members. The DESCRIBE lines decide which members take part and what their elements are called.
 * One test goes from record to document to record and to the same document again. The other feeds
 * in handwritten XML, where unknown elements are skipped and unusable values must throw
 * XmlException.
 */
#include <gtest/gtest.h>

#include "engine/base/Date.h"
#include "engine/base/XmlRecord.h"

namespace {

enum class Allow : int32_t { All = 0, Friend = 1 };

struct Notice {
    Text articleid;
    int64_t regTime = 0;
    RECORD_TYPE(Notice)
};

struct Options {
    bool GetSound() const { return sound; }
    void SetSound(bool on) { sound = on; }

    Text user;
    List<Text> words = List<Text>::Empty();
    List<Notice> notices;
    Allow gifts = Allow::Friend;
    float volume = 0.1f;
    int32_t count = 3;
    Date visit;
    RECORD_TYPE(Options)

private:
    bool sound = true;
};

struct Keyed {
    Dict<int32_t, int32_t> map;
    RECORD_TYPE(Keyed)
};

}  // namespace

ENUM_TYPE(Allow)
ENUM_VALUES(Allow, {"All", 0}, {"Friend", 1})
DESCRIBE(Notice, void, FIELD(articleid), FIELD(regTime))
DESCRIBE(Options, void, PROPERTY(Sound), FIELD(user), FIELD(words), FIELD(notices), FIELD(gifts), FIELD(volume),
         FIELD(count), FIELD(visit))
DESCRIBE(Keyed, void, FIELD(map))

TEST(XmlRecord, KeepsRecordsAsDocuments) {
    Options options;
    options.words = {" a <b> & \"c\"\n", "", "  "};
    // The number needs more than 32 bits. The user stays none, so the expected document has no
    // element for it, while the empty string in words keeps its own. Sound is described first but
    // comes last, after the fields.
    options.notices = {{"n1", 5'000'000'000}};
    options.visit = Date(2026, 12, 26, 8, 53, 37);
    options.SetSound(false);
    const std::string document = ToXml(options);
    EXPECT_EQ(document, R"(<?xml version="1.0" encoding="utf-8"?>
<Options>
  <words>
    <string> a &lt;b&gt; &amp; "c"
</string>
    <string></string>
    <string>  </string>
  </words>
  <notices>
    <Notice>
      <articleid>n1</articleid>
      <regTime>5000000000</regTime>
    </Notice>
  </notices>
  <gifts>Friend</gifts>
  <volume>0.1</volume>
  <count>3</count>
  <visit>2026-12-26T08:53:37.0000000Z</visit>
  <Sound>false</Sound>
</Options>
)");
    const Options read = FromXml<Options>(document);
    EXPECT_EQ(read.words, options.words);
    EXPECT_EQ(read.visit, options.visit);
    EXPECT_TRUE(read.user.IsNone() && !read.GetSound());
    EXPECT_EQ(ToXml(read), document);
}

TEST(XmlRecord, ReadsWhatItKnows) {
    // The unknown element is skipped with its content, "0" reads as false, and the CDATA part
    // joins the plain text after it to "ab". There is no count element, so the record keeps its
    // initial 3.
    const Options options = FromXml<Options>(
        "<Options><Unknown><x/></Unknown><Sound>0</Sound><gifts>All</gifts><user><![CDATA[a]]>b</user></Options>");
    EXPECT_FALSE(options.GetSound());
    EXPECT_EQ(options.gifts, Allow::All);
    EXPECT_EQ(options.user, "ab");
    EXPECT_EQ(options.count, 3);

    // An external entity isn't resolved. The text keeps the reference to it, "&x;".
    EXPECT_EQ(
        FromXml<Options>("<!DOCTYPE a [<!ENTITY x SYSTEM \"file:///etc/passwd\">]><Options><user>&x;</user></Options>")
            .user,
        "&x;");
    // In order: no document, an unclosed element, another root, a count that is no number, one
    // above the int32_t limit of 2147483647, a word that is no bool, and a name Allow doesn't
    // have.
    for (const char* wrong : {"", "<Options>", "<Other/>", "<Options><count>a</count></Options>",
                              "<Options><count>3000000000</count></Options>", "<Options><Sound>yes</Sound></Options>",
                              "<Options><gifts>Deny</gifts></Options>"})
        EXPECT_THROW(FromXml<Options>(wrong), XmlException) << wrong;
    // A Dict member can't be written as XML, even here, where nothing was put into it.
    EXPECT_THROW(ToXml(Keyed()), XmlException);
}
