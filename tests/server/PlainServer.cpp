/*
 * Lets httplib process a request over a custom stream, so that a reader for the bodies of GET
 * requests can be put in. process_and_close_socket wraps the socket in a Connection, whose
 * destructor closes it on every way out. httplib calls readBody when the headers are parsed,
 * before it looks for a route.
 */
#include "tests/server/PlainServer.h"

#include <sys/socket.h>
#include <unistd.h>

namespace test {

namespace {

class Connection : public httplib::Stream {
public:
    explicit Connection(socket_t connected) : connected(connected)
    {
        // A read that gets nothing for five seconds fails, which ends the loop in readBody.
        const timeval patience{5, 0};
        setsockopt(connected, SOL_SOCKET, SO_RCVTIMEO, &patience, sizeof patience);
    }
    ~Connection() override
    {
        shutdown(connected, SHUT_RDWR);
        close(connected);
    }

    bool is_readable() const override { return true; }
    bool is_writable() const override { return true; }
    ssize_t read(char* bytes, size_t size) override { return recv(connected, bytes, size, 0); }
    ssize_t write(const char* bytes, size_t size) override { return send(connected, bytes, size, MSG_NOSIGNAL); }
    void get_remote_ip_and_port(std::string&, int&) const override {}
    void get_local_ip_and_port(std::string&, int&) const override {}
    socket_t socket() const override { return connected; }

private:
    socket_t connected;
};

} // namespace

bool PlainServer::process_and_close_socket(socket_t socket)
{
    Connection connection(socket);
    auto readBody = [&](httplib::Request& request) {
        if (request.method != "GET")
            return;
        // Without a Content-Length the body stays empty; at most 1 MiB (1 << 20) is read.
        request.body.resize(std::min<size_t>(request.get_header_value<uint64_t>("Content-Length"), 1 << 20));
        // recv may return fewer bytes than asked for, so this reads on until the body is full.
        for (size_t at = 0; at < request.body.size();) {
            ssize_t count = connection.read(request.body.data() + at, request.body.size() - at);
            if (count <= 0)
                return;
            at += size_t(count);
        }
    };
    bool isClosed = false;
    return process_request(connection, true, isClosed, readBody);
}

} // namespace test
