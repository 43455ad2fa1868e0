/*
 * Simulates the timing of data on a network line without carrying the data. Each link has a queue
 * of parcels for each direction: a parcel first sends its bytes at the line's rate, then waits out
 * its delay, and then its callback runs. Pass moves this forward by a span of time, while Send
 * skips the queue if it is empty and the line is perfect. Befall starts failures, whose remaining
 * seconds Pass counts down.
 */
#include "standin/web/Line.h"

#include <algorithm>

// A connection and its callbacks may own each other. Lose() deletes the callbacks, so that the memory is freed.
Line::~Line() {
    for (const std::shared_ptr<Link>& link : links) link->Lose();
}

void Line::Befall(Mishap mishap) {
    // Waits in `awaited` until Link::Send sees a matching message.
    if (!mishap.address.empty()) return awaited.push_back(std::move(mishap));
    if (mishap.kind == Mishap::Cut)
        cutSeconds = std::max(cutSeconds, mishap.seconds);
    else
        stalledSeconds = std::max(stalledSeconds, mishap.seconds);
    if (mishap.kind == Mishap::Stall) return;
    // Walks a copy, because Lose frees callbacks, and the objects that die with them might use the
    // line.
    for (const std::shared_ptr<Link>& link : std::vector(links)) link->Lose();
    if (mishap.kind == Mishap::Dead) return;
    // All links are lost before the first onCut runs, and the list is emptied first, because onCut
    // may open a new connection.
    for (const std::shared_ptr<Link>& link : std::exchange(links, {})) link->onCut();
}

void Line::Mend() {
    terms = {};
    awaited.clear();
    stalledSeconds = cutSeconds = 0;
}

bool Line::IsPerfect() const {
    return terms.roundTrip <= 0 && terms.jitter <= 0 && terms.rate <= 0 && stalledSeconds <= 0;
}

std::shared_ptr<Line::Link> Line::Connect(std::function<void()> onCut) {
    if (cutSeconds > 0) return nullptr;
    // The line shares ownership, so data on its way still arrives if the caller drops the link.
    // Pass removes the link later.
    return links.emplace_back(std::make_shared<Link>(*this, std::move(onCut)));
}

double Line::DrawDelay() {
    // Half a round trip, for one direction. A roundTrip of 0.4 and a jitter of 0.2 give 0.2 to 0.3
    // seconds.
    return (terms.roundTrip + terms.jitter * std::uniform_real_distribution(0.0, 1.0)(chance)) / 2;
}

void Line::Pass(double seconds) {
    for (const std::shared_ptr<Link>& link : links) link->silence += seconds;
    cutSeconds = std::max(cutSeconds - seconds, 0.0);
    // Only the rest of the time moves data. If a stall has 0.01 seconds left and 0.016 pass, the
    // parcels get 0.006.
    const double stalled = std::min(stalledSeconds, seconds);
    stalledSeconds -= stalled;
    if (stalledSeconds > 0) return;

    // A link goes when nobody else holds it and both its lanes are empty, as nothing can happen on
    // it any more.
    std::erase_if(links, [](const std::shared_ptr<Link>& link) {
        return link.use_count() == 1 && std::ranges::all_of(link->lanes, &Link::Lane::empty);
    });
    std::vector<std::function<void()>> arrived;  // called after the loop, because they may change `links`
    for (const Way way : {Way::Up, Way::Down}) {
        // Delays run before Transmit, so a parcel whose last byte leaves during this call starts
        // its delay in the next one.
        for (const std::shared_ptr<Link>& link : links)
            for (Link::Parcel& parcel : link->lanes[size_t(way)])
                if (parcel.bytes <= 0) parcel.delay -= seconds - stalled;
        Transmit(way, seconds - stalled);
        for (const std::shared_ptr<Link>& link : links) {
            Link::Lane& lane = link->lanes[size_t(way)];
            const size_t length = lane.size();
            // Stops at the first parcel that isn't due, so a later one with a shorter delay can't
            // overtake it.
            for (; !lane.empty() && lane.front().bytes <= 0 && lane.front().delay <= 0; lane.pop_front())
                arrived.push_back(std::move(lane.front().arrive));
            if (way == Way::Down && lane.size() < length) link->silence = 0;
        }
    }
    for (const std::function<void()>& arrive : arrived) arrive();
}

// Sends as much as the line can carry in `seconds`. Each connection gets an equal share, unless it has nothing to send.
void Line::Transmit(Way way, double seconds) {
    std::vector<Link*> busy;
    for (const std::shared_ptr<Link>& link : links)
        if (link->CountWaiting(way) > 0) busy.push_back(link.get());
    // A rate of 30 for 0.02 seconds allows 600 bytes. Without a limit the amount is practically
    // endless, which clears parcels queued under an earlier rate.
    double bytes = terms.rate > 0 ? terms.rate * 1000 * seconds : 1e15;
    while (!busy.empty() && bytes > 0.1) {
        // What one link doesn't need is shared out again in the next round. Of 600 bytes, links
        // with 100 and 900 waiting are offered 300 each; the first uses 100, and the second gets
        // the other 200 as well.
        const double share = bytes / double(busy.size());
        for (Link* link : busy) bytes -= link->Transmit(way, share);
        std::erase_if(busy, [way](const Link* link) { return link->CountWaiting(way) <= 0; });
    }
}

void Line::Link::Send(Way way, size_t bytes, std::string_view text, std::function<void()> arrive) {
    if (isLost) return;  // after ~Line(), isLost is set and `line` must not be used
    const auto isAwaited = [&](const Mishap& mishap) {
        // The closing quote makes the whole address match, so "Shop" isn't triggered by
        // "ShopList". An empty text matches nothing.
        return mishap.way == way && text.starts_with("[\"" + mishap.address + "\"");
    };
    if (const auto found = std::ranges::find_if(line.awaited, isAwaited); found != line.awaited.end()) {
        Mishap mishap = std::move(*found);
        line.awaited.erase(found);
        // With its address left in place, Befall would only put the mishap back into `awaited`.
        mishap.address.clear();
        line.Befall(std::move(mishap));
    }
    // Checked again, because the mishap may just have cut this link. The message that triggered it
    // is then lost too.
    if (isLost) return;
    Lane& lane = lanes[size_t(way)];
    // The lane must be empty as well, or this message would overtake those still queued after the
    // line was mended.
    if (lane.empty() && line.IsPerfect()) {
        silence = 0;
        return arrive();
    }
    lane.push_back({line.terms.rate > 0 ? double(bytes) : 0, line.DrawDelay(), std::move(arrive)});
}

double Line::Link::CountWaiting(Way way) const {
    double bytes = 0;
    for (const Parcel& parcel : lanes[size_t(way)]) bytes += std::max(parcel.bytes, 0.0);
    return bytes;
}

double Line::Link::Transmit(Way way, double bytes) {
    double sent = 0;
    for (Parcel& parcel : lanes[size_t(way)]) {
        const double part = std::min(parcel.bytes, bytes - sent);
        parcel.bytes -= part;
        sent += part;
    }
    // Even part of a message counts as a sign of life, so a long download doesn't look like
    // silence.
    if (way == Way::Down && sent > 0) silence = 0;
    return sent;
}

void Line::Link::Lose() {
    // Set before the lanes are cleared, so that a Send from an object freed there is ignored.
    isLost = true;
    lanes = {};  // may free objects that only the callbacks in `lanes` kept alive
}
