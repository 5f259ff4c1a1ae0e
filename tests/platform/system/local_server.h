#pragma once

#include <httplib.h>
#include <sys/socket.h>

#include <memory>
#include <string>
#include <thread>

/// A server on this machine alone.
class LocalServer {
public:
    explicit LocalServer(
        std::unique_ptr<httplib::Server> server = std::make_unique<httplib::Server>())
        : server_(std::move(server)) {
        server_->new_task_queue = [] { return new httplib::ThreadPool(110); };
        server_->set_keep_alive_max_count(1);  // else it waits for its clients when it stops
        int socket = -1;
        server_->set_socket_options([&](int created) { socket = created; });
        port_ = server_->bind_to_any_port("127.0.0.1");
        listen(socket, 128);  // the library lets only five wait at its door
    }
    ~LocalServer() {
        server_->stop();
        if (thread_.joinable()) thread_.join();
    }

    httplib::Server* operator->() { return server_.get(); }
    void start() {
        thread_ = std::thread([this] { server_->listen_after_bind(); });
        while (!server_->is_running()) std::this_thread::yield();
    }
    std::string address(const std::string& scheme = "http") const {
        return scheme + "://127.0.0.1:" + std::to_string(port_) + "/";
    }

private:
    std::unique_ptr<httplib::Server> server_;
    int port_;
    std::thread thread_;
};
