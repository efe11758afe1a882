#pragma once
#include "game/ui/lists/BasePoolList.h"

// A list of any length whose rows show their numbers.
class LongList : public BasePoolList {
public:
    // In a screen of its own.
    static LongList& Make(int count);

    using BasePoolList::ReturnAllPooledObj;
    void CreateAtIndex(int index) override;
    void Fill(int count);
    Object* Row(int index) const;
    // Those in the pool too.
    size_t RowsAlive() const;
    class ScrollView& View() const { return *scrollRect; }
};
