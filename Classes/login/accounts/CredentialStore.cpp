/*
 * Seals secrets with libsodium's secretbox under a random key that lies in a file of its own. A
 * sealed text is the mark, followed by base64 of the nonce and the box, and the box holds the
 * authentication tag and the encrypted bytes. openSecret takes these parts off again in the same
 * layout, so the two functions have to change together.
 */
#include "Classes/login/accounts/CredentialStore.h"

#include <sodium.h>

#include "engine/base/Log.h"
#include "engine/files/Files.h"

using namespace engine;

constexpr const char* kKeyFile = "Kov_Account.key";
constexpr const char* kSealed = "sealed:";  // before what was; older files hold plain text
constexpr int kLetters = sodium_base64_VARIANT_ORIGINAL;

static std::string randomBytes(size_t count) {
    std::string bytes(count, '\0');
    randombytes_buf(bytes.data(), count);
    return bytes;
}

static const unsigned char* bytesOf(const std::string& text) {
    return reinterpret_cast<const unsigned char*>(text.data());
}
static unsigned char* bytesOf(std::string& text) { return reinterpret_cast<unsigned char*>(text.data()); }

static std::string keyPath() { return files().writablePath() + kKeyFile; }

static std::string readKey() {
    const std::string key = files().read(keyPath());
    // sodium_init may be called again and again: it gives 1 when it has already run, and only a
    // negative result is a failure. A key file of the wrong length counts as no key.
    return sodium_init() >= 0 && key.size() == crypto_secretbox_KEYBYTES ? key : "";
}

static std::string makeKey() {
    if (sodium_init() < 0) return {};
    const std::string key = randomBytes(crypto_secretbox_KEYBYTES);
    // A key that couldn't be written is dropped, for whatever it sealed could never be opened
    // after a restart.
    return writeFile(keyPath(), key, 0600) ? key : "";
}

std::string sealSecret(const std::string& secret) {
    if (secret.empty()) return {};
    std::string key = readKey();
    // Only when there is no usable key, since a new one can't open what an earlier one sealed.
    if (key.empty()) key = makeKey();
    if (key.empty()) return {};

    // A nonce must not repeat under one key, so each call draws a new one, and the same secret
    // sealed twice gives different texts.
    const std::string nonce = randomBytes(crypto_secretbox_NONCEBYTES);
    std::string box(crypto_secretbox_MACBYTES + secret.size(), '\0');
    crypto_secretbox_easy(bytesOf(box), bytesOf(secret), secret.size(), bytesOf(nonce), bytesOf(key));

    const std::string sealed = nonce + box;
    // A secret of 8 bytes makes 24 + 16 + 8 = 48 bytes, thus 64 letters; the length asked for here
    // is 65, with the terminator.
    std::string letters(sodium_base64_encoded_len(sealed.size(), kLetters), '\0');
    sodium_bin2base64(letters.data(), letters.size(), bytesOf(sealed), sealed.size(), kLetters);
    letters.pop_back();  // the terminator
    return kSealed + letters;
}

std::string openSecret(const std::string& content) {
    const std::string mark = kSealed;
    if (content.compare(0, mark.size(), mark) != 0) return content;

    // Decoded base64 is shorter than its letters, so the content's size is always enough.
    std::string sealed(content.size(), '\0');
    size_t size = 0;
    const int isDamaged = sodium_base642bin(bytesOf(sealed), sealed.size(), content.data() + mark.size(),
                                            content.size() - mark.size(), nullptr, &size, nullptr, kLetters);
    constexpr size_t kAround = crypto_secretbox_NONCEBYTES + crypto_secretbox_MACBYTES;
    const std::string key = readKey();
    // Empty secrets are never sealed, so there must be at least one byte beyond nonce and tag.
    if (!isDamaged && size > kAround && !key.empty()) {
        std::string secret(size - kAround, '\0');
        const unsigned char* const box = bytesOf(sealed) + crypto_secretbox_NONCEBYTES;
        // Gives 0 only if the tag matches; another key or a single changed byte ends in the
        // warning below.
        if (!crypto_secretbox_open_easy(bytesOf(secret), box, size - crypto_secretbox_NONCEBYTES, bytesOf(sealed),
                                        bytesOf(key))) {
            return secret;
        }
    }
    logWarning("a kept password can't be read any more");
    return {};
}
