/*
 * Stores the remembered accounts as one JSON object in the writable folder. writeAccount and
 * readAccount mirror each other, so a key or value type changed in one must change in the other.
 * Passwords go through sealSecret on the way out and openSecret on the way in. Reading is lenient:
 * what is absent or of the wrong type is skipped, so a damaged file yields fewer accounts instead
 * of an error.
 */
#include "Classes/login/accounts/AccountFile.h"

#include <rapidjson/stringbuffer.h>
#include <rapidjson/writer.h>

#include "Classes/login/accounts/CredentialStore.h"
#include "engine/base/Log.h"
#include "engine/files/Files.h"
#include "engine/files/Json.h"

using namespace engine;

using Writer = rapidjson::Writer<rapidjson::StringBuffer>;

static std::string path() { return files().writablePath() + "Kov_Account.json"; }

static KovLoginData readAccount(const rapidjson::Value& entry) {
    // Null for an absent member, so that each field can be tested for presence and type before it
    // is read; a field that fails the test keeps its default.
    const auto find = [&](const char* name) {
        const auto member = entry.FindMember(name);
        return member == entry.MemberEnd() ? nullptr : &member->value;
    };
    KovLoginData account;
    if (const auto* name = find("Account"); name && name->IsString()) account.setsAccount(name->GetString());
    if (const auto* password = find("PSWD"); password && password->IsString())
        account.setsPassword(openSecret(password->GetString()));
    if (const auto* server = find("ServerID"); server && server->IsInt()) account.setnServerID(server->GetInt());
    // Any value but a JSON true counts as false.
    if (const auto* remember = find("Remember")) account.setbRememberPSWD(remember->IsTrue());
    return account;
}

std::vector<KovLoginData> readAccountList() {
    std::vector<KovLoginData> accounts;
    const std::string content = files().read(path());
    if (content.empty()) {
        logInfo("readAccountList ---> no file [%s]", path().c_str());
        return accounts;
    }
    rapidjson::Document document;
    if (const std::string problem = readJson(content, document); !problem.empty())
        logWarning("readAccountList ---> GetParseError %s", problem.c_str());
    // Parsing problems are only logged above; this check is what ends the reading when no object
    // came out.
    if (!document.IsObject()) return accounts;
    const auto list = document.FindMember("AccountList");
    if (list == document.MemberEnd() || !list->value.IsArray()) return accounts;
    for (const rapidjson::Value& entry : list->value.GetArray()) {
        // FindMember in readAccount may only be called on an object.
        if (entry.IsObject()) accounts.push_back(readAccount(entry));
    }
    return accounts;
}

static void writeAccount(Writer& writer, const KovLoginData& account) {
    writer.StartObject();
    writer.Key("Account");
    writer.String(account.getsAccount().c_str());
    writer.Key("PSWD");
    // The sealed string is a temporary that lives until the end of this statement, long enough for
    // the writer to copy it.
    writer.String(account.getbRememberPSWD() ? sealSecret(account.getsPassword()).c_str() : "");
    writer.Key("ServerID");
    writer.Int(account.getnServerID());
    writer.Key("Remember");
    writer.Bool(account.getbRememberPSWD());
    writer.EndObject();
}

bool writeAccountList(const std::vector<KovLoginData>& accounts, const KovLoginData& current) {
    rapidjson::StringBuffer content;
    Writer writer(content);
    writer.StartObject();
    writer.Key("AccountList");
    writer.StartArray();
    for (const KovLoginData& account : accounts) writeAccount(writer, account);
    writer.EndArray();
    // With nobody logged in, the key is left out altogether.
    if (!current.getsAccount().empty()) {
        writer.Key("LastAccount");
        writeAccount(writer, current);
    }
    writer.EndObject();
    return writeFile(path(), content.GetString(), 0600);
}
