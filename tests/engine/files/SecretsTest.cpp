#include "engine/files/secrets/Secrets.h"
#include "engine/files/Json.h"
#include <gtest/gtest.h>

TEST(Secrets, AreMaskedAtAnyDepth) {
    Json answer =
        *Json::Parse(R"({"a": [{"password": "KSTW-1", "name": "Nora"}], "Code": 7, "apiKey": null})");
    EXPECT_EQ(MaskedText(answer), R"({"a":[{"password":"***","name":"Nora"}],"Code":"***","apiKey":null})");
}
