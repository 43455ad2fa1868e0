/*
 * Checks that a singleton is made on first use, can be exchanged for another object, and is made
 * anew after an Application reset.
 */
#include <gtest/gtest.h>

#include "core/state/PlainSingleton.h"

namespace {

class Counters final : public Singleton<Counters> {
public:
    int made = 0;

private:
    void Init() override { ++Instance()->made; }
};

}  // namespace

TEST(Singleton, IsMadeOnceUntilTheGameRestarts) {
    const std::shared_ptr<Counters> first = Counters::Instance();
    EXPECT_EQ(Counters::Instance(), first);
    EXPECT_EQ(first->made, 1);
    const auto other = std::make_shared<Counters>();
    Counters::SetInstance(other);
    EXPECT_EQ(Counters::Instance(), other);
    // An object handed in through SetInstance gets no Init call, so its count stays 0.
    EXPECT_EQ(other->made, 0);
    VtGameReset::Clear(VtGameReset::Application);
    EXPECT_NE(Counters::Instance(), other);
    EXPECT_EQ(Counters::Instance()->made, 1);
}
