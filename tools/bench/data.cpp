// How long it takes to turn the data files of a grown game into records and texts.

#include <algorithm>

#include "bench.h"
#include "datafiles/model/text/text_library.h"
#include "platform/core/injector.h"
#include "utils/text/format.h"

namespace {

class Item final : public assets::AssetItem {
public:
    // Reads all the properties at once, numbers included, so that this work falls within the
    // measured time.
    Item(assets::IAssetsContainer& container, XmlElement& element)
        : AssetItem(container, element),
          price(getFirstInt("price")),
          chance(getFirstNumber("chance")),
          picture(getFirst("picture")),
          tags(getPropertyList("tag")) {}

    const int price;
    const double chance;
    const std::string picture;
    const std::vector<std::string> tags;
};

class Items final : public assets::AssetStorage<Item> {
public:
    Items(assets::IAssetsContainer& container, XmlElement& document)
        : AssetStorage(container, document, "item") {}
};

std::string documentOf(int count, const char* element) {
    std::string text = "<data>\n";
    // The one number may be used several times in an element: the item with 7 has the name item_7,
    // the price 7 and the picture items_7.png.
    for (int i = 0; i < count; ++i) text += utils::format(element, i);
    return text + "</data>\n";
}

const Benchmark data("data", [](const Benchmark::Options&) {
    // The documents are written before the clock starts: only parsing them and making records of
    // them is measured.
    const std::string items =
        documentOf(1000,
                   "<item name='item_%0$d'><price>%0$d</price><chance>0.25</chance>"
                   "<picture>items_%0$d.png</picture><tag>food</tag><tag>fruit</tag></item>\n");
    const std::string texts = documentOf(
        5000, "<key name='text:quest:%d'>Feed the pet {. count} apples, then play!</key>\n");
    const auto injector = make<Injector>();
    const auto root = make<assets::AssetEnvironmentRoot>(*injector);

    std::vector<double> times;
    // Every round reads the same two documents, so the counts of the last one stand for all.
    int records = 0, keys = 0;
    for (int round = 0; round < 9; ++round) {
        const Turn turn;
        const double start = threadMs();
        records = root->read<Items>("items.xml", *XmlElement::parse(items))->size();
        keys = root->read<model::text::KeyAssetsList>("ui.xml", *XmlElement::parse(texts))->size();
        times.push_back(threadMs() - start);
    }
    // The median, the fifth of nine times, keeps a single slow round from spoiling the figure.
    std::ranges::sort(times);
    return Benchmark::Figures{
        {"records", records}, {"texts", keys}, {"load_ms", times[times.size() / 2]}};
});

}  // namespace
