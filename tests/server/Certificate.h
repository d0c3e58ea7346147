/// Creates a certificate for this machine, for tests of HTTPS.
#pragma once

#include <string>

struct x509_st;
struct evp_pkey_st;

namespace test {

class TestCertificate {
public:
    enum class Validity { Today, Expired };
    explicit TestCertificate(Validity validity = Validity::Today);
    ~TestCertificate();
    TestCertificate(const TestCertificate&) = delete;

    /// Returns the certificate in PEM format, which clients need to trust it.
    std::string Pem() const;

    evp_pkey_st* key;
    x509_st* certificate;
};

} // namespace test
