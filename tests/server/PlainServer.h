/// httplib's server leaves out what a GET request has in its body. Some of the servers that the game asks want one.
#pragma once

#include <httplib.h>

namespace test {

class PlainServer : public httplib::Server {
private:
    /// One request for each connection.
    bool process_and_close_socket(socket_t socket) override;
};

} // namespace test
