/*
 * Builds a certificate for localhost that is signed with its own key. The constructor creates the
 * key, fills in all fields and signs last, because the signature covers everything set before. Pem
 * gives clients the text to trust, and the destructor frees both objects.
 */
#include "tests/server/Certificate.h"

#include <openssl/evp.h>
#include <openssl/pem.h>
#include <openssl/x509v3.h>

namespace test {

static void AddExtension(X509* certificate, int kind, const char* value)
{
    X509V3_CTX context;
    X509V3_set_ctx(&context, certificate, certificate, nullptr, nullptr, 0);
    X509_EXTENSION* extension = X509V3_EXT_conf_nid(nullptr, &context, kind, value);
    // Adds a copy at the end, so the extension still has to be freed here.
    X509_add_ext(certificate, extension, -1);
    X509_EXTENSION_free(extension);
}

TestCertificate::TestCertificate(Validity validity) : key(EVP_EC_gen("P-256")), certificate(X509_new())
{
    constexpr long Day = 24 * 60 * 60;
    X509_set_version(certificate, X509_VERSION_3);
    ASN1_INTEGER_set(X509_get_serialNumber(certificate), 1);
    // Starting two days back leaves an expired certificate a valid span of one day, which ended
    // yesterday.
    X509_gmtime_adj(X509_getm_notBefore(certificate), -2 * Day);
    X509_gmtime_adj(X509_getm_notAfter(certificate), validity == Validity::Today ? Day : -Day);
    X509_set_pubkey(certificate, key);
    X509_NAME* name = X509_get_subject_name(certificate);
    X509_NAME_add_entry_by_txt(name, "CN", MBSTRING_ASC, reinterpret_cast<const unsigned char*>("localhost"), -1, -1,
                               0);
    X509_set_issuer_name(certificate, name);
    AddExtension(certificate, NID_basic_constraints, "critical,CA:TRUE");
    AddExtension(certificate, NID_subject_alt_name, "DNS:localhost,DNS:*.live.localhost,IP:127.0.0.1");
    X509_sign(certificate, key, EVP_sha256());
}

TestCertificate::~TestCertificate()
{
    X509_free(certificate);
    EVP_PKEY_free(key);
}

std::string TestCertificate::Pem() const
{
    BIO* memory = BIO_new(BIO_s_mem());
    PEM_write_bio_X509(memory, certificate);
    char* text = nullptr;
    long length = BIO_get_mem_data(memory, &text);
    // Copies the text, which belongs to `memory` and goes away with it.
    std::string pem(text, size_t(length));
    BIO_free(memory);
    return pem;
}

} // namespace test
