#include "support/CloudTest.h"

#include <gmock/gmock.h>

namespace {
using Clause = CloudClause;

class CloudQueryTest : public CloudTest { };

struct Cat {
    std::string name;
    int age = 0;
    JSON_FIELDS(Cat, name, age)
};

CloudObject MakeCat(const CloudBucket& bucket, const char* name, int age)
{
    CloudObject cat(bucket);
    cat.Set("name", name);
    cat.Set("age", age);
    return cat;
}

std::string Text(const CloudQuery& query)
{
    return query.ToJson().dump();
}
}

TEST_F(CloudQueryTest, EveryClauseFindsWhatItSays)
{
    LogIn("anna");
    const CloudBucket bucket("Cats");
    const std::pair<const char*, int> cats[] { { "Mia", 1 }, { "Mo", 3 }, { "Tom", 5 } };
    for (const auto& [name, age] : cats) {
        CloudObject cat = MakeCat(bucket, name, age);
        cat.Set("isOld", age > 4);
        Save(cat);
    }

    const std::pair<Clause, std::vector<std::string>> cases[] {
        { Clause::All(), { "Mia", "Mo", "Tom" } },
        { Clause::Equals("name", "Mo"), { "Mo" } },
        { Clause::Equals("isOld", true), { "Tom" } },
        { Clause::Equals("age", "3"), {} },
        { Clause::NotEquals("age", 3), { "Mia", "Tom" } },
        { Clause::GreaterThan("age", 3), { "Tom" } },
        { Clause::GreaterThanOrEqual("age", 3), { "Mo", "Tom" } },
        { Clause::LessThan("age", 3.5), { "Mia", "Mo" } },
        { Clause::LessThanOrEqual("name", "Mo"), { "Mia", "Mo" } },
        { Clause::In("age", { 1, 5, 9 }), { "Mia", "Tom" } },
        { Clause::StartsWith("name", "M"), { "Mia", "Mo" } },
        { Clause::And({ Clause::StartsWith("name", "M"), Clause::GreaterThan("age", 1) }), { "Mo" } },
        { Clause::Or({ Clause::Equals("age", 1), Clause::Equals("age", 5) }), { "Mia", "Tom" } },
        { Clause::LessThan("weight", 9), {} },
    };
    for (const auto& [clause, names] : cases) {
        std::vector<std::string> found;
        for (const CloudObject& cat : Find(bucket, CloudQuery(clause).SortByAsc("age")))
            found.push_back(cat.Get<std::string>("name"));
        EXPECT_EQ(found, names) << clause.ToJson();
    }

    const auto oldest = Find(bucket, CloudQuery().SortByDesc("age").Limit(1));
    EXPECT_THAT(oldest, testing::ElementsAre(testing::Truly([](auto& cat) { return cat["name"] == "Tom"; })));
    int count = 0;
    bucket.Count(Clause::LessThan("age", 5), [&](int found, const CloudRequestState&) { count = found; });
    Wait();
    EXPECT_EQ(count, 2);
}

TEST_F(CloudQueryTest, QueriesHaveTheServersForm)
{
    EXPECT_EQ(Text({}), R"({"bucketQuery":{"clause":{"type":"all"}}})");
    EXPECT_EQ(Text(CloudQuery(Clause::Equals("n", 5.0)).SortByDesc("score").Limit(1).NextPaginationKey("k")),
        R"({"bucketQuery":{"clause":{"type":"eq","field":"n","value":5.0},"orderBy":"score","descending":true},)"
        R"("paginationKey":"k","bestEffortLimit":1})");
    EXPECT_EQ(Clause::Or({ Clause::LessThan("count", 5) }).ToJson().dump(),
        R"({"type":"range","field":"count","upperLimit":5,"upperIncluded":false})");
    EXPECT_THROW(CloudQuery().Limit(0), std::invalid_argument);
    EXPECT_THROW(CloudQuery().SortByAsc("a").SortByDesc("b"), std::invalid_argument);
    EXPECT_THROW(Clause::And({}), std::invalid_argument);
    EXPECT_THROW(Clause::In("a", Json::array()), std::invalid_argument);
}

TEST_F(CloudQueryTest, RecordsAreReadInOnesOwnForm)
{
    LogIn("anna");
    const CloudBucket bucket("Cats");
    Save(MakeCat(bucket, "Mia", 3));
    std::vector<Cat> cats;
    CloudRequestState end;
    const auto read = [&] {
        bucket.Query<Cat>({}, [&](const std::vector<Cat>& found, const auto& objects, const auto& state) {
            cats = found;
            end = state;
            EXPECT_EQ(objects.size(), found.size());
        });
        Wait();
    };
    read();
    ASSERT_EQ(cats.size(), 1u);
    EXPECT_EQ(cats[0].name, "Mia");
    EXPECT_EQ(cats[0].age, 3);

    CloudObject odd(bucket);
    odd.Set("age", "three");
    Save(odd);
    read();
    EXPECT_TRUE(cats.empty());
    EXPECT_EQ(end.result, WebRequestResult::ProtocolError);
}

TEST_F(CloudQueryTest, ASafeSaveOfWhatIsFoundOverwritesNobody)
{
    LogIn("anna");
    const CloudBucket bucket("Cats");
    std::map<std::size_t, int> answers;
    // Whatever happens between the query and the save.
    const auto grow = [&](const Action& meanwhile) {
        answers.clear();
        bucket.SafeSave(
            {},
            [&](std::vector<CloudObject> cats, const CloudRequestState&) {
                if (cats.empty())
                    return std::vector { MakeCat(bucket, "Mia", 1), MakeCat(bucket, "Mo", 1) };
                meanwhile();
                for (CloudObject& cat : cats)
                    cat.Set("age", cat.Get<int>("age") + 1);
                return cats;
            },
            [&](const CloudObject&, const CloudRequestState& state, std::size_t place) {
                answers[place] = state.responseCode;
            });
        Wait();
    };
    using Answers = std::map<std::size_t, int>;
    grow({});
    EXPECT_EQ(answers, (Answers { { 0, 200 }, { 1, 200 } }));
    grow({});
    EXPECT_EQ(answers, (Answers { { 0, 200 }, { 1, 200 } }));
    const std::string mia = Find(bucket, CloudClause::Equals("name", "Mia")).at(0).Id();
    grow([&] {
        httplib::Client other(server.Url());
        other.Post("/api/apps/test/buckets/Cats/objects/" + mia,
            { { "quillvane-token", CloudInitializing::Current().token } }, R"({"age":9})",
            "application/json");
    });
    EXPECT_THAT(answers,
        testing::UnorderedElementsAre(testing::Pair(testing::_, 409), testing::Pair(testing::_, 200)));
    EXPECT_EQ(Find(bucket, CloudClause::Equals("name", "Mia")).at(0).Get<int>("age"), 9);
    EXPECT_EQ(Find(bucket, CloudClause::Equals("name", "Mo")).at(0).Get<int>("age"), 3);
}

// Mail is read by those to whom it is addressed.
TEST_F(CloudQueryTest, TheMakersMailReachesItsPlayers)
{
    Files::Write(folder / "makers.json",
        R"({ "GameMailTable": { "all": { "Account": "0" }, "anna": { "Account": "anna" } },
        "LocalizationMailTable": { "1": { "MailID": "all" }, "2": { "MailID": "anna" } } })");
    cloud.Provide(folder / "makers.json");
    for (const auto& [name, mails] : { std::pair("anna", 2u), std::pair("bea", 1u) }) {
        LogIn(name);
        EXPECT_EQ(Find(CloudBucket("GameMailTable")).size(), mails) << name;
        EXPECT_EQ(Find(CloudBucket("LocalizationMailTable")).size(), mails) << name;
    }
}
