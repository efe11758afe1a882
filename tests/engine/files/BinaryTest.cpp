#include "engine/files/BinaryReader.h"
#include <gtest/gtest.h>

TEST(Binary, ReadsBackWhatWasWrittenAndNothingElse) {
    BinaryWriter writer;
    writer.PutList(std::vector<float>{1.5f, -2}, [&](float value) { writer.Put(value); });
    writer.PutText("ø");
    auto read = [](std::string_view bytes) {
        BinaryReader reader(bytes);
        auto list = reader.TakeList([&] { return reader.Take<float>(); });
        EXPECT_EQ(list, (std::vector<float>{1.5f, -2}));
        EXPECT_EQ(reader.TakeText(), "ø");
        return reader.IsAtEnd();
    };
    const std::string bytes = writer.Bytes();
    EXPECT_EQ(bytes.substr(0, 8), std::string("\2\0\0\0\0\0\xC0\x3F", 8));
    EXPECT_TRUE(read(bytes));
    EXPECT_FALSE(read(bytes + "x"));
    for (size_t size = 0; size < bytes.size(); ++size)
        EXPECT_THROW(read(bytes.substr(0, size)), Error) << size;

    for (const char* length : {"\xFF\xFF\xFF\xFF", "\xFF\xFF\xFF\x7F"}) {
        BinaryReader list(length), text(length);
        EXPECT_THROW(list.TakeList([&] { return list.Take<float>(); }), Error);
        EXPECT_THROW(text.TakeText(), Error);
    }
}
