#include "Prices.h"

#include "SourceJson.h"

#include <map>
#include <set>

namespace fs = std::filesystem;

namespace {
constexpr int Diamond = 1, Heart = 2, Item = 4; // kinds of rewards that packages and gifts can show
constexpr int DiscountedCode = 1000; // added to the code of the normal product
constexpr int Codes = 100; // the game finds the goods of a product by the last two digits

void RequirePositive(const SourceJson& file, const JsonPath& where, std::initializer_list<const char*> names)
{
    for (const char* name : names) {
        const Json& record = file.Value()[where];
        if (!record.contains(name) || !record[name].is_number() || record[name].get<double>() <= 0)
            file.Fail(
                record.contains(name) ? where / name : where, fmt::format("\"{}\" must be above 0", name));
    }
}

// The products by their codes.
class ProductList {
public:
    explicit ProductList(const fs::path& path)
        : file(path)
    {
        const JsonPath list("/GooglePlay");
        for (std::size_t i = 0; i < file.Value()[list].size(); ++i)
            Add(list / i);
        for (const auto& [code, where] : places)
            if (code > DiscountedCode)
                CheckDiscount(where, code - DiscountedCode);
    }
    bool Has(int code) const { return places.contains(code); }

private:
    void Add(const JsonPath& where)
    {
        const Json& product = file.Value()[where];
        RequirePositive(file, where, { "code", "price" });
        for (const char* name : { "purchaseId", "name" })
            if (product.value(name, "").empty())
                file.Fail(where, fmt::format("the product has no \"{}\"", name));
        if (product.value("priceStr", "") != fmt::format("${:.2f}", product["price"].get<double>()))
            file.Fail(where / "price", "\"priceStr\" says something else");
        if (product["code"].get<int>() % DiscountedCode >= Codes)
            file.Fail(where / "code", fmt::format("codes end at {}", Codes - 1));
        if (!places.emplace(product["code"], where).second)
            file.Fail(where / "code", "another product has this code");
        if (!ids.insert(product["purchaseId"]).second)
            file.Fail(where / "purchaseId", "another product has this id");
    }
    void CheckDiscount(const JsonPath& where, int normalCode) const
    {
        const auto normal = places.find(normalCode);
        if (normal == places.end())
            file.Fail(where / "code", fmt::format("there is no normal product {}", normalCode));
        if (file.Value()[where]["price"] >= file.Value()[normal->second]["price"])
            file.Fail(where / "price", "the discounted product is not cheaper");
    }

    SourceJson file;
    std::map<int, JsonPath> places;
    std::set<std::string> ids;
};

class Offers {
public:
    Offers(const fs::path& folder_, const ProductList& products_)
        : folder(folder_)
        , products(products_)
    {
    }

    void Check()
    {
        if (const auto shop = Open("ShopSettingData")) {
            Each(*shop, "/DiamondItems", [&](const JsonPath& row) {
                CheckProduct(*shop, row / "purchaseCode");
                RequirePositive(*shop, row, { "diamondCount" });
            });
            Each(*shop, "/CoinItems", [&](const JsonPath& row) {
                RequirePositive(*shop, row, { "coinCount", "diamondCount" });
            });
            Each(*shop, "/PackageItems", [&](const JsonPath& row) { CheckPackage(*shop, row, 5); });
            CheckPackage(*shop, JsonPath("/noviceGiftItem"), 6);
        }
        if (const auto bank = Open("PiggyBankSettingData"))
            Each(*bank, "/levelConfig", [&](const JsonPath& level) {
                CheckProduct(*bank, level / "purchaseCode");
                RequirePositive(*bank, level, { "showDiscount", "CdHour", "maxLimit" });
            });
        CheckGifts();
        if (const auto ladder = Open("InfiniteRewardSettingData"))
            Each(*ladder, "/purchaseConfigs",
                [&](const JsonPath& round) { CheckProduct(*ladder, round / "purchaseId"); });
        if (const auto sales = Open("FlashSalesSettingData"))
            RequirePositive(
                *sales, JsonPath(), { "refreshTime", "refreshCost", "valueTime", "diamondValueTime" });
    }

private:
    void CheckGifts()
    {
        if (const auto starter = Open("StartGiftSettingData")) {
            CheckProduct(*starter, JsonPath("/purchaseId"));
            CheckRewards(*starter, JsonPath("/rewards/mergeRewards"), 3);
            RequirePositive(*starter, JsonPath(), { "duration", "discountPercent" });
        }
        if (const auto energy = Open("EnergyGiftSettingData")) {
            CheckProduct(*energy, JsonPath("/purchaseId"));
            RequirePositive(*energy, JsonPath(), { "diamondCount", "energyCount", "perdayLimit" });
        }
        if (const auto weekdays = Open("WeeklyGiftSettingData"))
            Each(*weekdays, "/configs", [&](const JsonPath& gift) {
                CheckProduct(*weekdays, gift / "purchaseId");
                CheckRewards(*weekdays, gift / "rewards" / "mergeRewards", 4);
            });
    }

    std::optional<SourceJson> Open(const std::string& name) const
    {
        const fs::path path = folder / (name + ".json");
        return fs::exists(path) ? std::optional<SourceJson>(path) : std::nullopt;
    }
    template <class Check> static void Each(const SourceJson& file, const char* list, const Check& check)
    {
        const JsonPath where(list);
        const std::size_t count = file.Value().contains(where) ? file.Value()[where].size() : 0;
        for (std::size_t i = 0; i < count; ++i)
            check(where / i);
    }

    // What was paid for is found again by its product, so no two offers may have the same.
    void CheckProduct(const SourceJson& file, const JsonPath& where)
    {
        const Json& root = file.Value();
        const int code = root.contains(where) && root[where].is_number_integer() ? root[where].get<int>() : 0;
        if (!products.Has(code))
            file.Fail(where, fmt::format("there is no product {} in PurchaseSetting.json", code));
        if (!sold.insert(code).second)
            file.Fail(where, fmt::format("another offer sells the product {}", code));
    }
    void CheckPackage(const SourceJson& file, const JsonPath& where, std::size_t mostItems)
    {
        CheckProduct(file, where / "purchaseCode");
        CheckRewards(file, where / "contents" / "mergeRewards", mostItems);
    }
    static void CheckRewards(const SourceJson& file, const JsonPath& where, std::size_t mostItems)
    {
        if (!file.Value().contains(where) || file.Value()[where].empty())
            file.Fail(where, "nothing is sold here");
        std::size_t items = 0;
        Each(file, where.to_string().c_str(), [&](const JsonPath& reward) {
            RequirePositive(file, reward, { "count" });
            const int type = file.Value()[reward].value("type", Item);
            if (type != Diamond && type != Heart && type != Item)
                file.Fail(reward, "packages and gifts hold diamonds (1), energy (2) and items (4)");
            if (type == Item && ++items > mostItems)
                file.Fail(reward, fmt::format("there is room for {} items", mostItems));
        });
    }

    fs::path folder;
    const ProductList& products;
    std::set<int> sold;
};
}

void CheckPrices(const fs::path& content)
{
    const fs::path products = content / "resources/PurchaseSetting.json";
    if (fs::exists(products))
        Offers(content / "bundles/datas/gamedatas/texts/settings", ProductList(products)).Check();
}
