/// A certificate for this machine, made when it is needed.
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

    /// What a client needs to trust it.
    std::string Pem() const;

    evp_pkey_st* key;
    x509_st* certificate;
};

} // namespace test
