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
    ~Line();  // what is still on its way is lost

    enum class Way : uint8_t { Up, Down };  // to the servers, to the game

    // What the line is like all the time.
    struct Terms {
        double roundTrip = 0;  // seconds
        double jitter = 0;     // a round trip takes up to this many seconds longer
        double rate = 0;       // kilobytes a second each way, shared by all connections; 0 without a limit
    };
    Terms terms;

    // A single failure of the line, which happens now or when a certain message is about to pass.
    struct Mishap {
        enum Kind : uint8_t {
            Stall,  // all data is held back for some seconds, and then delivered
            Cut,    // the connections end, and for some seconds there is no network
            Dead,   // the connections are half-open: they lose everything, and neither side hears of it. New ones
                    // have to wait, as during a stall
        };
        Kind kind = Cut;
        double seconds = 0;
        std::string address;  // the address of the request that triggers the mishap; if empty, it happens at once
        Way way = Way::Up;    // with Way::Down, the reply to the request triggers the mishap
    };
    void Befall(Mishap mishap);
    // Makes the line perfect, so that everything arrives at once. What has been lost stays lost.
    void Mend();

    // One connection.
    class Link;
    // Opens a connection, and calls `onCut` if the line is cut. Returns null while there is no network.
    std::shared_ptr<Link> Connect(std::function<void()> onCut);

    // Lets time pass, and delivers what has arrived by then.
    void Pass(double seconds);

private:
    bool IsPerfect() const;
    double DrawDelay();
    void Transmit(Way way, double seconds);

    std::vector<std::shared_ptr<Link>> links;
    std::vector<Mishap> awaited;
    double stalledSeconds = 0, cutSeconds = 0;  // what is left of a stall or a cut
    std::minstd_rand chance;                    // has a fixed seed, so that each run draws the same delays
};

class Line::Link {
public:
    Link(Line& line, std::function<void()> onCut) : line(line), onCut(std::move(onCut)) {}

    // Calls `arrive` when all bytes have arrived: at once on a perfect line, never if they are lost. `text` is the
    // message, or at least its beginning.
    void Send(Way way, size_t bytes, std::string_view text, std::function<void()> arrive);
    // The bytes that have not been sent yet.
    double CountWaiting(Way way) const;
    // Whether data arrives without any delay.
    bool IsPerfect() const { return !isLost && line.IsPerfect(); }
    // For how many seconds not a single byte has reached the game.
    double Silence() const { return silence; }

private:
    friend class Line;
    struct Parcel {
        double bytes, delay;  // still to be sent, and the seconds of travel after that
        std::function<void()> arrive;
    };
    using Lane = std::deque<Parcel>;
    // Sends this many bytes at most, and returns how many.
    double Transmit(Way way, double bytes);
    void Lose();

    Line& line;
    std::function<void()> onCut;
    std::array<Lane, 2> lanes;
    bool isLost = false;
    double silence = 0;
};
