#include "engine/files/secrets/Crypto.h"
#include "engine/files/Guid.h"
#include <gtest/gtest.h>
#include <set>

static std::string Hex(std::string_view bytes) {
    std::string text;
    for (unsigned char byte : bytes) {
        text += "0123456789abcdef"[byte >> 4];
        text += "0123456789abcdef"[byte & 15];
    }
    return text;
}

TEST(Crypto, EncryptsAsStockToolsDo) {
    const std::string key = "7a3e61c0-52bf-4e";
    // printf %s 'Blåbærgrød' | openssl enc -aes-128-cbc -K "$(printf %s 7a3e61c0-52bf-4e | od -An -tx1 | tr
    // -d ' ')" -iv 0 -a
    EXPECT_EQ(Crypto::ToBase64(Crypto::Encrypt("Blåbærgrød", key)), "MdSyuG3xtYte5j297lZ5HQ==");
    for (size_t size : {0, 1, 15, 16, 17, 1000}) {
        std::string plain(size, 'x'), cipher = Crypto::Encrypt(plain, key);
        EXPECT_EQ(cipher.size(), (size / 16 + 1) * 16);
        EXPECT_EQ(Crypto::Decrypt(cipher, key), plain);
        EXPECT_NE(Crypto::Decrypt(cipher, "another key 1234"), plain);
        EXPECT_FALSE(Crypto::Decrypt(cipher.substr(1), key));
    }
}

TEST(Crypto, Hashes) {
    EXPECT_EQ(Hex(Crypto::Sha256("abc")), "ba7816bf8f01cfea414140de5dae2223b00361a396177a9cb410ff61f20015ad");
    EXPECT_EQ(Hex(Crypto::HmacSha256("Jefe", "what do ya want for nothing?")),
              "5bdcc146bf60754e6a042426089575c75a003f089d2739839dec58b964ec3843");
    EXPECT_EQ(Hex(Crypto::HmacSha256("", "")),
              "b613679a0814d9ec772f95d778c35fc5ff1697c493715653c6c712144292c5ad");
}

TEST(Crypto, Base64) {
    const std::pair<std::string, const char*> cases[] = {
        {"", ""}, {"f", "Zg=="}, {"fo", "Zm8="}, {"foo", "Zm9v"}, {std::string("\0\xFF\xFE", 3), "AP/+"}};
    for (auto& [bytes, text] : cases) {
        EXPECT_EQ(Crypto::ToBase64(bytes), text);
        EXPECT_EQ(Crypto::FromBase64(text), bytes);
    }
    EXPECT_EQ(Crypto::FromBase64("Zm\n9v\r\n"), "foo");
    for (const char* text : {"Z", "Zg=", "Zg=a", "Z===", "Zm9v=", "Zm-v", "Zm9v===="})
        EXPECT_FALSE(Crypto::FromBase64(text)) << text;
}

TEST(Guid, IsRandomAndChecked) {
    std::set<Guid> guids;
    for (int i = 0; i < 100; ++i) guids.insert(Guid::Random());
    EXPECT_EQ(guids.size(), 100u);
    for (const Guid& guid : guids) EXPECT_EQ(Guid::Parse(guid.ToText()), guid);
    EXPECT_EQ(Guid::Parse("7A3E61C0-52bf-4e9d-8c27-e06b9f4a1d38")->ToText(),
              "7a3e61c0-52bf-4e9d-8c27-e06b9f4a1d38");
    for (const char* text : {"", "7a3e61c052bf-4e9d-8c27-e06b9f4a1d38-",
                             "7a3e61c0-52bf-4e9d-8c27-e06b9f4a1d3g", "7a3e61c0-52bf-4e9d-8c27-e06b9f4a1d381"})
        EXPECT_FALSE(Guid::Parse(text)) << text;
}
