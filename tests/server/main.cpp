/// Starts the test server by hand: stand-in [--port N] [--tls] [FOLDER]. It runs until it is stopped.
#include "tests/server/TestServer.h"

#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <unistd.h>

// Turns the arguments into options, starts the server, prints its address and then sleeps while
// other threads answer. It returns 2 for wrong arguments, such as "--port" without a number or a
// second folder, and 1 for an exception, such as a port in use.
int main(int count, char** arguments)
try {
    test::TestServer::Options options{.port = 8088, .folder = "", .certificate = nullptr};
    test::TestCertificate certificate;
    for (int i = 1; i < count; ++i) {
        if (!std::strcmp(arguments[i], "--port") && i + 1 < count) {
            options.port = std::atoi(arguments[++i]);
        } else if (!std::strcmp(arguments[i], "--tls")) {
            options.certificate = &certificate;
        } else if (arguments[i][0] != '-' && options.folder.empty()) {
            options.folder = arguments[i];
        } else {
            std::fprintf(stderr, "usage: stand-in [--port N] [--tls] [FOLDER]\n");
            return 2;
        }
    }
    test::TestServer server(options);
    std::printf("%s\n", server.Address().c_str());
    // Output to a pipe is buffered, and the loop below never ends, so a script would otherwise
    // wait in vain for the address.
    std::fflush(stdout);
    while (true)
        pause();
} catch (const std::exception& error) {
    std::fprintf(stderr, "stand-in: %s\n", error.what());
    return 1;
}
