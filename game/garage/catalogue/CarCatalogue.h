#pragma once
#include "game/ui/lists/BasePoolList.h"

class MVCarlist;
class Text;
struct UniCar;

// The garage's page with all car types, by the workshop levels that open them.
class CarCatalogue : public BasePoolList {
public:
    void CreateAtIndex(int index) override;

    void OnStarted() override;

private:
    void SetUpCanvas();
    void AddWorkshopIcon(Object& placeholder, int level);
    void AddWorkshopBar(Object& lastOfRow);
    static void Bttn_ShowCarLevel(int level, Object& icon);
    void OnGetPlayerCatalogue();
    void FillCell(size_t index);

    Ref<MVCarlist> _carlist;
    AssetPtr<Template> _carCatalogueInstanceTemplate, _emptyTemplate, _workshopIconTemplate,
        _workshopBarTemplate;
    Ref<Text> _catalogueText;
    float _catalogueObjWidth = 250;

    int _catalogueWidth = 1; // cells in a row
    std::vector<Ptr<UniCar>> unicars;

    SCENE_FIELDS(_carlist, _carCatalogueInstanceTemplate, _emptyTemplate, _workshopIconTemplate,
                 _workshopBarTemplate, _catalogueText, _catalogueObjWidth)
};
