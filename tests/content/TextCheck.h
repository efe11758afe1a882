#pragma once
#include "tests/content/ContentPart.h"

// Whether every text is there in all languages, and each one that is asked for.
class TextCheck : public ContentPart {
public:
    using ContentPart::ContentPart;
    void Run() const;

private:
    void Languages() const;
    void TextsAskedFor() const;
    void Messages() const;
    void Policies() const;
};
