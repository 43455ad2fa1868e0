// Simulates a phone's line to the servers: slow, uneven, stalled, cut or half-open. It carries no data itself, but
// calls back when the data would have arrived. InProcessSockets use it within one program, in the game's time, and a
// LineProxy between two programs, in real time.
//
//     line.terms = {.roundTrip = 0.4, .rate = 30};
//     line.Befall({.kind = Line::Mishap::Cut, .seconds = 2});
//
// All of it must be used on one thread.
#pragma once

#include <array>
#include <cstdint>
#include <deque>
#include <functional>
#include <memory>
#include <random>
#include <string>
#include <string_view>
#include <vector>

class Line {
public:
    Line() = default;
    Line(const Line&) = delete;
    ~Line();  // data that is still on its way is lost

    enum class Way : uint8_t { Up, Down };  // Up leads to the servers, Down to the game

    // The normal speed and delay of the line.
    struct Terms {
        double roundTrip = 0;  // seconds
        double jitter = 0;     // a round trip takes up to this many seconds longer
        double rate = 0;       // kilobytes a second each way, shared by all connections; 0 means no limit
    };
    Terms terms;

    // A single failure of the line, which happens now or when a certain message is about to pass.
    struct Mishap {
        enum Kind : uint8_t {
            Stall,  // all data is held back for some seconds, and then delivered
            Cut,    // the connections end, and for some seconds there is no network
            Dead,   // existing connections lose all data without an error; new ones are stalled for a while
        };
        Kind kind = Cut;
        double seconds = 0;
        std::string address;  // the address of the request that triggers the mishap; if empty, it happens at once
        Way way = Way::Up;    // Up: the request triggers the mishap; Down: the reply does
    };
    void Befall(Mishap mishap);
    // Makes the line perfect, so that data arrives at once. Connections that have lost data stay dead.
    void Mend();

    // One connection.
    class Link;
    // Opens a connection, and calls `onCut` if the line is cut. Returns null while there is no network.
    std::shared_ptr<Link> Connect(std::function<void()> onCut);

    // Lets `seconds` pass, and delivers the messages that arrive in this time.
    void Pass(double seconds);

private:
    bool IsPerfect() const;
    double DrawDelay();
    void Transmit(Way way, double seconds);

    std::vector<std::shared_ptr<Link>> links;
    std::vector<Mishap> awaited;
    double stalledSeconds = 0, cutSeconds = 0;  // seconds until the current stall or cut ends
    std::minstd_rand chance;                    // has a fixed seed, so that the delays are the same in every run
};

class Line::Link {
public:
    Link(Line& line, std::function<void()> onCut) : line(line), onCut(std::move(onCut)) {}

    // Sends a message, and calls `arrive` when the whole message has arrived. `text` is the beginning of the message,
    // and may trigger a Mishap.
    void Send(Way way, size_t bytes, std::string_view text, std::function<void()> arrive);
    // The bytes that have not been sent yet.
    double CountWaiting(Way way) const;
    // Whether data arrives without any delay.
    bool IsPerfect() const { return !isLost && line.IsPerfect(); }
    // How long ago data last reached the game, in seconds.
    double Silence() const { return silence; }

private:
    friend class Line;
    struct Parcel {
        double bytes, delay;  // the bytes that are not sent yet; the seconds from sending to arrival
        std::function<void()> arrive;
    };
    using Lane = std::deque<Parcel>;
    // Sends at most `bytes` bytes, and returns how many bytes it has sent.
    double Transmit(Way way, double bytes);
    void Lose();

    Line& line;
    std::function<void()> onCut;
    std::array<Lane, 2> lanes;
    bool isLost = false;
    double silence = 0;
};
