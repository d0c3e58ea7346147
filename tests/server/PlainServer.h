/// A server that also reads the body of GET requests. httplib's own server ignores it, but some services of the game
/// need it.
#pragma once

#include <httplib.h>

namespace test {

class PlainServer : public httplib::Server {
private:
    /// Handles one request for each connection.
    bool process_and_close_socket(socket_t socket) override;
};

} // namespace test
