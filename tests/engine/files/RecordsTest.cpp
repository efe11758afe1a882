#include "engine/files/Records.h"
#include "engine/core/Log.h"
#include "engine/core/time/DateTime.h"
#include "engine/files/Guid.h"
#include <cmath>
#include <gtest/gtest.h>

namespace {

enum class Shape { Round, Square = 5 };
ENUM_NAMES(Shape, Round, Square)

struct ObjectId {
    std::string Value;

    template <class V> void VisitFields(V& visit) { visit("$oid", Value); }
};

struct Stored {
    Ptr<ObjectId> Id;

    template <class V> void VisitFields(V& visit) { visit("_id", Id); }
};

struct Section {
    int size = 3;
    std::optional<int> build = 7;

    FIELDS(size, build)
};

struct Sample : Stored {
    int whole = 1;
    int64_t big = 2;
    float real = 0.5f;
    bool flag = true;
    std::string text = "default";
    Shape shape = Shape::Round;
    std::optional<int> maybe;
    Section section;
    Ptr<Section> shared = Make<Section>(Section{9, 8});
    std::vector<Section> sections;
    std::vector<Ptr<Section>> sharedSections;
    OrderedMap<std::string, int> map;
    Json free;
    Guid guid;
    std::optional<DateTime> time;

    FIELDS_AFTER(Stored, whole, big, real, flag, text, shape, maybe, section, shared, sections,
                 sharedSections, map, free, guid, time)
};

std::string Changes(const std::string& json) {
    auto parsed = Json::Parse(json);
    if (!parsed) return "not JSON";
    auto record = Records::FromJson<Sample>(*parsed);
    if (!record) return "unreadable";
    Json all = Records::ToJson(*record), changes = Json::MakeObject();
    const Json defaults = Records::ToJson(Sample());
    for (auto& [key, value] : all.Members())
        if (value != defaults[key]) changes[key] = value;
    return changes.ToText();
}

TEST(Records, ReadsWhatCanBeReadAndRefusesTheRest) {
    const std::pair<const char*, const char*> cases[] = {
        {R"({})", R"({})"},
        {R"({"unknown":{"a":[1]}})", R"({})"},
        // Names: the exact one wins over one of another letter case.
        {R"({"WHOLE":4})", R"({"whole":4})"},
        {R"({"WHOLE":4,"whole":5})", R"({"whole":5})"},
        // None keeps the default of what cannot be none.
        {R"({"whole":null,"real":null,"flag":null,"text":null,"shape":null,"section":null,"map":null})",
         R"({})"},
        {R"({"section":{"build":null},"shared":null})",
         R"({"section":{"size":3,"build":null},"shared":null})"},
        {R"({"section":{"size":4},"shared":{"size":4}})",
         R"({"section":{"size":4,"build":7},"shared":{"size":4,"build":8}})"},
        // Numbers
        {R"({"whole":3.0,"big":1.5E12,"maybe":0})", R"({"whole":3,"big":1500000000000,"maybe":0})"},
        {R"({"big":9007199254740993})", R"({"big":9007199254740993})"},
        {R"({"real":2})", R"({"real":2.0})"},
        {R"({"real":0.1})", R"({"real":0.1})"},
        {R"({"real":1000.00006})", R"({"real":1000.00006})"},
        {R"({"whole":3.5})", "unreadable"},
        {R"({"whole":2147483648})", "unreadable"},
        {R"({"whole":"3"})", "unreadable"},
        {R"({"flag":1})", "unreadable"},
        {R"({"text":5})", "unreadable"},
        {R"({"text":"a\r\n\tb\u0001"})", R"({"text":"a\r\n\tb\u0001"})"},
        // Enumerations
        {R"({"shape":"Square"})", R"({"shape":5})"},
        {R"({"shape":"square"})", R"({"shape":5})"},
        {R"({"shape":5})", R"({"shape":5})"},
        {R"({"shape":"Oval"})", "unreadable"},
        // One bad element is left out of its list, one bad member spoils its whole record.
        {R"({"sections":[{"size":1},{"size":"x"},{"size":2}]})",
         R"({"sections":[{"size":1,"build":7},{"size":2,"build":7}]})"},
        {R"({"sharedSections":[null,{"size":1}]})", R"({"sharedSections":[{"size":1,"build":7}]})"},
        {R"({"section":{"size":"x"}})", "unreadable"},
        {R"({"sections":{}})", "unreadable"},
        {R"({"map":{"b":1,"a":2,"3":3}})", R"({"map":{"b":1,"a":2,"3":3}})"},
        {R"({"free":{"z":[1,null,{"y":0.1}],"a":true}})", R"({"free":{"z":[1,null,{"y":0.1}],"a":true}})"},
        {R"({"_id":{"$oid":"abc"}})", R"({"_id":{"$oid":"abc"}})"},
        {R"({"guid":"7A3E61C0-52BF-4E9D-8C27-E06B9F4A1D38"})",
         R"({"guid":"7a3e61c0-52bf-4e9d-8c27-e06b9f4a1d38"})"},
        {R"({"guid":null,"time":null})", R"({})"},
        {R"({"guid":"7a3e"})", "unreadable"},
        {R"({"time":"2021-03-04T05:06:07+01:00"})", R"({"time":"2021-03-04T04:06:07Z"})"},
        {R"({"time":"yesterday"})", "unreadable"},
        {R"([])", "unreadable"},
        {R"({"whole":1)", "not JSON"},
        {R"()", "not JSON"},
    };
    for (auto& [json, expected] : cases) EXPECT_EQ(Changes(json), expected) << json;
}

TEST(Records, AFaultTakesOneLogLineThatKeepsSecrets) {
    std::vector<std::string> lines;
    Entity listener;
    Log::OnMessage().Add(&listener, [&](const Log::Message& message) { lines.push_back(message.text); });
    Changes(R"({"whole":5,"section":{"size":"hunter2"}})");
    Changes(R"({"sections":[{"size":1},{"size":"hunter2"}]})");
    EXPECT_EQ(lines,
              (std::vector<std::string>{
                  "a record could not be read: section.size: expected a whole number, found a text",
                  "an element of a list was passed over: size: expected a whole number, found a text"}));
}

struct Match {
    std::string color = "grey";

    template <class V> void VisitFields(V& visit) {
        visit("color", color);
        visit.WriteOnly("ColorHex", std::string(color == "grey" ? "808080" : "FFFFFF"));
    }
};

TEST(Records, WritesInOrderWithNullsAndReadsItAllBack) {
    EXPECT_EQ(Records::ToJson(Match()).ToText(), R"({"color":"grey","ColorHex":"808080"})");
    EXPECT_EQ(Records::FromJson<Match>({{"color", "white"}, {"ColorHex", 5}})->color, "white");

    Sample sample;
    sample.big = INT64_MIN;
    sample.real = 0.1f;
    sample.text = "\"\\ \n\x01 å";
    sample.sections = {{1, {}}, {2, 3}};
    sample.map["b"] = 1;
    sample.free = Json{{"double", 0.1 + 0.2}, {"list", Json::MakeList()}, {"object", Json::MakeObject()}};
    sample.time = DateTime::Of(2021, 3, 4) + TimeSpan{1};
    std::string text = Records::ToJson(sample).ToText();
    const std::string start =
        R"({"_id":null,"whole":1,"big":-9223372036854775808,"real":0.1,"flag":true,"text":"\"\\ \n\u0001 å")";
    EXPECT_EQ(text.substr(0, start.size()), start);
    EXPECT_EQ(Records::ToJson(*Records::FromJson<Sample>(*Json::Parse(text))).ToText(), text);
}

TEST(Json, WrittenTextCanBeReadUnlessItIsTooDeep) {
    EXPECT_EQ(Json("a\xC3").ToText(), "\"a\uFFFD\"");
    const std::string marks("å\x7F\0", 4);
    EXPECT_EQ(Json::Parse(Json(marks).ToText()), Json(marks));
    EXPECT_EQ(Json(std::nan("")).ToText(), "null");
    std::string deep(300, '[');
    EXPECT_FALSE(Json::Parse(deep + std::string(300, ']')));
}

}
