/*
 * Answers the cloud's HTTP requests. Serve ties path patterns to handlers; Answer runs the chosen
 * handler under a lock and makes the response from the JSON it returns or from the exception it
 * throws. A handler gets a Call, which reads names, token and content out of the request when
 * asked, and passes the work on to the accounts, the buckets or the races. These share one
 * database, so steps that must succeed or fail as one run inside Database::Together.
 */
#include "local_services/cloud/CloudServer.h"

#include "engine/core/ParseJson.h"
#include "engine/files/Files.h"
#include "framework/tools/ZipHelper.h"
#include "local_services/cloud/Portrait.h"
#include "local_services/cloud/Refusal.h"

#include <fmt/format.h>
#include <httplib.h>

namespace {
// 16 MiB; httplib turns away a larger body before a handler sees it.
constexpr std::size_t LargestRequest = 16 << 20;

std::string TimeText(Ticks time)
{
    const DateTime t = DateTime::FromTicks(time);
    return fmt::format(
        "{:04}-{:02}-{:02}T{:02}:{:02}:{:02}Z", t.year, t.month, t.day, t.hour, t.minute, t.second);
}

std::string TokenOf(const httplib::Request& request)
{
    // An Authorization header that starts with "Bearer " takes precedence over the other header.
    // With neither, the token is an empty text.
    constexpr std::string_view Bearer = "Bearer ";
    const std::string authorization = request.get_header_value("Authorization");
    return authorization.starts_with(Bearer) ? authorization.substr(Bearer.size())
                                             : request.get_header_value("quillvane-token");
}
}

// A request on its way. The names in its path are numbered from 1.
struct CloudServer::Call {
    // These are references to what Answer was given, so a Call must not outlive the handler's run.
    const httplib::Request& request;
    httplib::Response& response;
    const Accounts& accounts;

    bool Is(const char* method) const { return request.method == method; }
    // Number 0 would be the whole path. An optional group that took no part in the match gives "",
    // on which Table relies.
    std::string Name(std::size_t number) const { return request.matches[number]; }
    Json Content() const { return ParseJson(request.body); }
    std::string UserId() const { return accounts.WhoIs(TokenOf(request)); }
    Asker Who() const
    {
        const std::string id = UserId();
        return { id, accounts.LetterNameOf(id) };
    }
    // For paths built from the bucket pattern in Serve: ".../buckets/saves/objects" gives "saves",
    // and ".../users/me/buckets/saves/objects" gives "<id>/saves", with the id of the account to
    // which the token belongs.
    std::string Table() const { return Name(1).empty() ? Name(2) : UserId() + "/" + Name(2); }
    std::string ObjectId() const { return Name(3); }
    Json Send(const std::string& bytes) const
    {
        // The null tells Answer that the response has its content already.
        response.set_content(bytes, "application/octet-stream");
        return nullptr;
    }
};

// The database is declared ahead of the members that refer to it, so it is opened before they are
// built and closed after they are gone.
CloudServer::CloudServer(const std::string& databaseFile)
    : database(databaseFile)
{
}

void CloudServer::Serve(httplib::Server& server)
{
    server.set_payload_max_length(LargestRequest);
    // The bucket pattern holds two groups, the optional "/users/me" and the bucket's name, so an
    // object's id is number 3. Another group in either text would shift the numbers that Table,
    // ObjectId and the handlers use.
    const std::string app = "/api/apps/[^/]+", bucket = app + "(/users/me)?/buckets/([^/]+)";
    const std::pair<std::string, Handler> routes[] {
        { "/platforms/([a-z]+)/sign-in", &CloudServer::SignInAtPlatform },
        { "/platforms/[a-z]+/pictures/([^/]+)", &CloudServer::PlatformPicture },
        { "/platforms/([a-z]+)/friends", &CloudServer::PlatformFriends },
        { "/api/oauth2/token", &CloudServer::Login },
        { app + "/users", &CloudServer::Register },
        { app + "/users/([^/]+)", &CloudServer::User },
        { bucket + "/objects", &CloudServer::Create },
        { bucket + "/objects/([^/]+)", &CloudServer::Object },
        { bucket + "/objects/([^/]+)/body", &CloudServer::Body },
        { bucket + "/objects/([^/]+)/body/publish", &CloudServer::Publish },
        { bucket + "/query", &CloudServer::Query },
        { "/published/([^/]+)", &CloudServer::Published },
        { app + "/server-code/versions/current/([^/]+)", &CloudServer::ServerCode },
    };
    for (const auto& [path, handler] : routes) {
        // The handler is copied into the lambda because routes ends with Serve. The lambda also
        // keeps this, so the CloudServer must outlive the server's use of it. Each path takes all
        // four methods, and handlers for which the method matters ask Call::Is.
        const auto answer = [this, handler = handler](
                                const auto& request, auto& response) { Answer(request, response, handler); };
        server.Get(path, answer).Post(path, answer).Put(path, answer).Delete(path, answer);
    }
}

void CloudServer::Answer(const httplib::Request& request, httplib::Response& response, Handler handler)
{
    // httplib calls this from several threads, but there is one database connection. Without the
    // lock, one request's statements could land in a transaction that another has begun and be
    // rolled back with it.
    const std::lock_guard lock(oneAtATime);
    Json answer;
    try {
        answer = (this->*handler)({ request, response, accounts });
    } catch (const Refusal& refusal) {
        response.status = refusal.status;
        answer = { { "error", refusal.what() } };
    } catch (const Json::exception& e) {
        // A field that is missing or has the wrong type ends up here, as at() throws a
        // Json::exception. Other exceptions, such as the database's runtime_error, pass on to
        // httplib.
        response.status = 400;
        answer = { { "error", e.what() } };
    }
    // An answer of null must not be written, or it would replace the bytes that Call::Send has
    // set.
    if (!answer.is_null())
        response.set_content(answer.dump(), "application/json");
}

// --- Accounts ---

Json CloudServer::SignInAtPlatform(const Call& call)
{
    return accounts.platforms.SignIn(call.Name(1), call.Content().at("player"));
}

Json CloudServer::PlatformPicture(const Call& call)
{
    return call.Send(PortraitOf(call.Name(1)));
}

Json CloudServer::PlatformFriends(const Call& call)
{
    return accounts.platforms.Friends(call.Name(1), call.Content().at("proof"));
}

Json CloudServer::Login(const Call& call)
{
    Json answer = accounts.Login(call.Content());
    answer["_time"] = TimeText(Clock::UtcNow());
    return answer;
}

Json CloudServer::Register(const Call& call)
{
    return accounts.Register(call.Content());
}

// By id, by the number that players tell each other, and himself by his login name, too.
std::string CloudServer::WhoIsMeant(const std::string& who, const std::string& asker) const
{
    // "EMAIL:123" gives the account with the number 123. "me" and the asker's own login name after
    // "LOGIN_NAME:" give the asker. Somebody else's login name is not looked up: the whole text,
    // prefix included, is then taken for an id.
    constexpr std::string_view Number = "EMAIL:", Name = "LOGIN_NAME:";
    if (who.starts_with(Number))
        return accounts.WithNumber(who.substr(Number.size()));
    return who == "me" || who == std::string(Name) + accounts.NameOf(asker) ? asker : who;
}

Json CloudServer::User(const Call& call)
{
    // The name is resolved before the check below, so that a player may change his account under
    // any of the names he has for himself.
    const std::string asker = call.UserId(), id = WhoIsMeant(call.Name(1), asker);
    if (!call.Is("GET") && id != asker)
        throw Refusal(403, "It is somebody else's account");
    if (call.Is("DELETE"))
        return DeleteAccount(call.Who());
    // PUT and POST both change the account and then answer as GET does, with the account as it is
    // after the change.
    if (!call.Is("GET"))
        accounts.Change(id, call.Content());
    Json answer = accounts.Read(id, asker);
    answer["_time"] = TimeText(Clock::UtcNow());
    return answer;
}

Json CloudServer::DeleteAccount(const Asker& user)
{
    // If one step throws, the steps before it are undone and the account stays whole. SQLite does
    // not nest such transactions, so what is called in here must not use Together itself.
    database.Together([&] {
        races.Leave(user);
        buckets.DeleteAllOf(user);
        accounts.Delete(user.id);
    });
    return Json::object();
}

Json CloudServer::JoinRace(const Call& call)
{
    Json seat;
    // Whatever Join wrote is undone if it throws. Together returns nothing, hence the variable
    // outside.
    database.Together([&] { seat = races.Join(call.Content(), call.Who()); });
    return seat;
}

Json CloudServer::ServerCode(const Call& call)
{
    if (call.Name(1) == "join_race")
        return JoinRace(call);
    const Asker asker = call.Who();
    const Json parameters = call.Content();
    if (call.Name(1) == "del_friend") {
        buckets.DeleteFriend(parameters.at("id"), asker);
        return Json::object();
    }
    // Both functions delete the asker's own account and differ in how he names it: clear_user1 by
    // "loginName", clear_user by "userid". A name that isn't his is refused.
    const bool isByName = call.Name(1) == "clear_user1";
    if (!isByName && call.Name(1) != "clear_user")
        throw Refusal(404, "There is no such function");
    if (isByName ? parameters.at("loginName") != accounts.NameOf(asker.id)
                 : parameters.at("userid") != asker.id)
        throw Refusal(403, "It is somebody else's account");
    return DeleteAccount(asker);
}

// --- Records ---

Json CloudServer::Create(const Call& call)
{
    if (Races::Keeps(call.Table()))
        throw Refusal(403, "Seats are given by join_race");
    return buckets.Create(call.Table(), call.Content(), call.Who());
}

Json CloudServer::Object(const Call& call)
{
    const std::string table = call.Table(), id = call.ObjectId();
    // Reading comes before the test for race tables, so those are read like others, while changes
    // to them go through ChangeRace.
    if (call.Is("GET"))
        return buckets.Read(table, id, call.Who());
    if (Races::Keeps(table))
        return ChangeRace(call, table, id);
    if (!call.Is("DELETE"))
        return buckets.Change(table, id, call.Content(), call.Who());
    buckets.Delete(table, id, call.Who());
    return Json::object();
}

Json CloudServer::ChangeRace(const Call& call, const std::string& table, const std::string& id)
{
    if (call.Is("DELETE"))
        throw Refusal(403, "Others race there, too");
    Json answer;
    // A change to a race is written completely or, when Change throws, not at all.
    database.Together([&] { answer = races.Change(table, id, call.Content(), call.Who()); });
    return answer;
}

Json CloudServer::Query(const Call& call)
{
    // DELETE on the query path clears the asker's records out of the table without reading a
    // query. Race tables refuse that but can be queried.
    if (call.Is("DELETE")) {
        if (Races::Keeps(call.Table()))
            throw Refusal(403, "Others race there, too");
        buckets.DeleteAll(call.Table(), call.Who());
        return Json::object();
    }
    return buckets.Query(call.Table(), call.Content(), call.Who());
}

Json CloudServer::Body(const Call& call)
{
    // Bodies come and go as raw bytes and aren't parsed as JSON.
    if (call.Is("GET"))
        return call.Send(buckets.Body(call.Table(), call.ObjectId(), call.Who()));
    buckets.SetBody(call.Table(), call.ObjectId(), call.request.body, call.Who());
    return Json::object();
}

Json CloudServer::Publish(const Call& call)
{
    const std::string name
        = buckets.Publish(call.Table(), call.ObjectId(), call.Content().at("expiresAt"), call.Who());
    // The address is built from the Host header, so it names the server just as the client reached
    // it.
    return { { "url", "http://" + call.request.get_header_value("Host") + "/published/" + name } };
}

Json CloudServer::Published(const Call& call)
{
    // No token is looked at: whoever has the name gets the body.
    return call.Send(buckets.PublishedBody(call.Name(1)));
}

// --- What the game's makers give ---

void CloudServer::Provide(const std::string& file)
{
    // A file that can't be read counts as an empty text. The content is a table of tables: table
    // name, then record id, then the record's fields.
    const Json tables = ParseJson(Files::Read(file).value_or(""), true, true);
    for (const auto& [table, records] : tables.items())
        for (const auto& [id, record] : records.items()) {
            Json fields = record;
            // The body is kept apart from the fields, so it is taken out of them and passed on as
            // compressed JSON text. A record without one gets the compressed form of an empty
            // text.
            const std::string body = fields.contains("body") ? fields["body"].dump() : "";
            fields.erase("body");
            // ExtraData is stored as text: { "coins": 5 } becomes the string {"coins":5}, while a
            // string stays as it is.
            if (fields.contains("ExtraData") && !fields["ExtraData"].is_string())
                fields["ExtraData"] = fields["ExtraData"].dump();
            buckets.Provide(table, id, fields, ZipHelper::GZipCompressString(body));
        }
}
