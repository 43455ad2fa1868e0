/*
 * Keeps the furnishing of nine homes as text and finds the text for a player id. Each home is a
 * raw string with static lifetime, and GetHomePlan maps the id to a view of it, which FurnishHome
 * takes as its `plan`. Every raw string opens just before a line break, so a plan starts with an
 * empty line that a reader of the format has to accept. Signs hold for one zone only: in `bori`, B
 * is item 4754 in zone 1 but 4001 in zone 2. The dot has no item in any list of signs, so it marks
 * a tile that the map leaves free.
 */
#include "standin/game/homes/HomePlans.h"

#include <map>

namespace {

// The home of Bori, who spends the day outside with a dog.
constexpr std::string_view bori = R"(
zone 1
o...f.f.....
.......**.AA
HH.....**.AA
HH.K........
b......s..CC
b......cs.CC
b......s....
b........TT.
fMM......TT.
.MM..RR....B
.......f...B
wwwwl.lwwwmw
o=4760 f=4105 *=3002 A=2101 H=2301 K=4763 s=4111 C=2103 b=2106 c=4764 T=4769 M=4123 R=4122~ B=4754 w=4751 l=4102 m=4121
+ 4702@18,21 4706@21,17 4706@21,19 4706@21,21 4706@21,23 4706@21,25
zone 2 floor=4201 wall=4211
wwSSFF.BBB
.......BBB
.........n
p...C.....
....TT....
....TTc..l
.........s
.........s
.........s
p........p
w=4009~ S=4007~ F=4603~ B=4001 n=4601 p=4008 c=4003 T=4002 C=4003~ l=4005 s=4004
+ 4006@19,31 4701@20,30~ 4604@0,0@T 4401@1,1@T 4726@24,42 4221@28,33~
zone 5
............
.CC.....SS..
.CC..h..SS..
.....h......
..........f.
.f......EE..
.f..d...EE..
......o.....
..f......f..
wwwww..wwwww
C=2302 S=2303 E=2301 h=4759 f=4107 d=4758 o=4760 w=4751
)";

// The home of Juniper, who has berries everywhere: in the garden, on the table and even on the curtains.
constexpr std::string_view juniper = R"(
zone 1
t.t..t.t.f..
.......**.GG
b.b.b..**.GG
............
b.b.b.....CC
..........CC
......PP....
ss....PP....
ss.........B
......RR...B
.MM....f....
.MM.l.lhhhmh
t=4106 f=4105 *=3000 G=2105 b=2106 C=2103 s=2100:817 P=4768 B=4755 M=4123 R=4122~ l=4102 h=4752 m=4121
+ 4706@21,17 4706@21,19 4706@21,21 4706@21,23 4706@21,25
zone 2 floor=4201 wall=4212
rii.VV.BBB
.......BBB
.........l
...C......
...TTc...w
...TT....w
p.........
.........S
.........S
t........S
r=4624 i=4625~ V=4622~ B=4617 l=4626 c=4619 T=4618 C=4619~ w=4621 p=4623 S=4620 t=4627
+ 4006@20,31 4628@0,0@T 4405@1,1@T 4723@19,42 4725@21,43 4724@28,33~
zone 4
AA..LL..CC..
AA..LL..CC..
............
.e.......e..
............
PP..GG..AA..
PP..GG..AA..
............
...........B
bbbb....tttB
............
hhhhh..hhhhh
A=2101 L=2102 C=2103 P=2104 G=2105 e=2304 b=2106 t=4106 B=4755 h=4752
+ 4702@35,18
)";

// The home of Kiko, who sleeps by day and sits at the telescope by night.
constexpr std::string_view kiko = R"(
zone 1
v..v...v....
.......**.PP
.v.....**.PP
n...........
..HH......LL
..HH......LL
............
b.......SS..
b...........
.MM.......v.
vMM.....o...
ggggn.nggmgg
v=4108 *=3002 P=2104 H=2301 L=2102 n=4765 b=2106 S=4767~ M=4123 o=4756 g=4752 m=4121
+ 4706@21,17 4706@21,19 4706@21,21 4706@21,23 4706@21,25 4702@24,17
zone 2 floor=4202 wall=4212
SSPPc..BBB
.......BBB
.........k
t........F
.........F
..........
......A...
u........D
.........D
p.......Mg
S=4633~ P=4636~ c=4635 B=4629 k=4639 t=4637 F=4634 M=4124 A=4631 u=4632 D=4630 g=4638 p=4008
+ 4705@18,32 4731@22,41 4730@28,34~
zone 8
...p....p..p
............
..n......n..
.....TT.....
.....TT....p
............
...o....s...
.....c..s...
...s........
..n......n..
v..........v
ggggg..ggggg
p=4753 n=4765 T=4769 o=4637 s=4762 c=4764 v=4108 g=4752
)";

// The home of Maru, who has gone sailing for weeks. The garden looks after itself.
constexpr std::string_view maru = R"(
zone 1
g.b...g..p..
.......**.AA
p.g....**.AA
b...........
..GG.......p
..GG.....s..
b......s....
....w.......
.MM.....ww.g
.MM......w..
...g...b....
ff.fl..f.mff
g=4109 b=2106 *=3003 A=2101 p=2201 s=4111 G=2105 w=4759 M=4123 f=4751 l=4102 m=4121
+ 4706@21,17 4706@21,19 4706@21,23
zone 2 floor=4201 wall=4211
WW.QQ..BBB
.......BBB
c........n
...H......
...TTTh..l
...TTT....
..........
.........S
.........S
p........S
W=4609~ Q=4612~ B=4605 n=4610 c=4615 h=4607 T=4606~ H=4607~ l=4613 S=4608 p=4616
+ 4704@20,31 4614@0,0@T 4728@20,42 4728@22,42 4729@28,38~ 4724@28,32~
zone 7
p..........p
....TTT.....
....TTT.....
............
.s.......PP.
.........PP.
.......k....
...p........
............
............
p=4616 T=2702~ s=4607 P=4002 k=4615
+ 4702@31,6 4614@0,0@P
)";

// The home of Nell, who is always painting, sewing or moving something.
constexpr std::string_view nell = R"(
zone 1
tt.ff..v.y..
.......**.CC
y......**.CC
............
b.FFF.....PP
b.FFF.....PP
b.FFF.......
...........B
tMM.....R..B
fMM.....R...
v......XX...
hylhl.lhhhmh
t=4106 f=4105 v=4108 b=2106 y=4753 *=3001 C=2103 F=4770 P=2104 B=4755 R=4766 M=4123 h=4752 l=4102 m=4121 X=4761~
+ 4706@21,17 4706@21,19 4706@21,21 4706@21,23 4706@21,25
zone 2 floor=4202 wall=4211
SSnPP..BBB
SS.PP..BBB
.........v
...C......
...TTc...w
...TT....w
.........m
.........F
M........F
p........F
S=4521 n=4008 P=4541 B=4001 v=4601 c=4623 C=4623~ T=4618 w=4009 m=4005 F=4004 M=4124 p=4008
+ 4703@19,31 4628@0,0@T 4407@1,1@T 4628@0,0@v 4221@18,42 4221@20,42 4724@22,42 4221@28,38~ 4724@28,33~
)";

// The home of Tobi, a collector with full shelves.
constexpr std::string_view tobi = R"(
zone 1
oxo......x..
.......**.AA
kk.....**.AA
kk..........
.......e..HH
w.........HH
ww..........
........QQQ.
.MM.....QQQ.
.MMcc...QQQ.
...cc.......
ffffl.lfffmf
o=4760 x=4110 *=3000 A=2101 k=4503 e=2304 H=2301 w=4759 Q=2401 M=4123 c=2100:818 f=4751 l=4102 m=4121
+ 4706@21,17 4706@21,19 4706@21,21 4706@21,23 4706@21,25
zone 2 floor=4201 wall=4212
SSSScdQQZZ
..........
g........K
.........K
...TT....s
...TT....K
x........K
..........
o......BBB
p......BBB
S=4007~ c=4602 d=4635 Q=4612~ Z=4633~ g=4638 K=4007 T=4002 s=4613 x=4615 o=4637 B=4605 p=4616
+ 4704@20,33 4614@0,0@T 4604@1,1@T 4402@1,0@T 4722@22,43 4728@28,32~ 4729@28,34~
zone 3
hh......oo
..........
abcde.....
abcde..ss.
abcde.....
.....f....
..........
abcde..xx.
abcde..xx.
abcde.....
..........
wwwww..www
a=2100:811 b=2100:813 c=2100:815 d=2100:816 e=2100:817 f=4758 h=4759 o=4760 s=4754~ x=4103 w=4751
zone 35
+ 8008@43,22 4302@43,18
zone 41
p.........rp
............
............
..SS........
............
.......dd...
.......dd...
.c..........
.c..........
..........p.
b...........
b.....bb...b
p=4616 r=4613 S=4754~ d=4768 c=4755 b=4107
+ 4704@15,15 4702@13,11
)";

// The home of Mira, the postwoman: a bench for every tired walker.
constexpr std::string_view mira = R"(
zone 1
f.f..f.f....
.......**.AA
.......**.AA
t...........
t.YY......EE
..YY......EE
t...........
t......e....
...........B
b..XX......B
b......f....
wwmwl.lwwmww
f=4105 *=3001 A=2101 t=4106 Y=4322 E=2102 e=2304 B=4754 X=4754~ b=2106 w=4751 m=4121 l=4102
+ 4706@21,17 4706@21,19 4706@21,21 4706@21,23 4706@21,25
zone 2 floor=4201 wall=4211
WWSSFF.BBB
.......BBB
o........n
o.........
...TTc....
...TT....l
.........Z
.........Z
o........Z
p.........
W=4009~ S=4007~ F=4603~ B=4001 n=4601 o=4615 c=4003 T=4002 l=4005 p=4008 Z=4004
+ 4006@20,31 4628@0,0@T 4404@1,1@T 4721@21,41 4724@28,35~
)";

// The home of Otto, carpenter and farmer.
constexpr std::string_view otto = R"(
zone 1
p..p...p....
.......**.AA
BB.....**.AA
BB..........
.......e..CC
s.........CC
s......i....
cccc....WW..
dddd....WW.h
rrrr......hh
............
wwwwl.lwwwmw
p=2201 *=3003 A=2101 B=4503 e=4111 i=2304 C=2302 s=4111 c=2100:813 d=2100:816 r=2100:818 W=4103 h=4759 w=4751 l=4102 m=4121
+ 4706@21,17 4706@21,19 4706@21,21 4706@21,23 4706@21,25
zone 2 floor=4201 wall=4211
OO.SSF.BBB
OO.....BBB
.........n
...C......
...TTc....
...TT....l
..........
o........Z
o........Z
p........Z
O=4512 S=4007~ F=4602 B=4001 n=4601 c=4003 T=4002 C=4003~ l=4005 o=4615 p=4008 Z=4004
+ 4703@20,31 4604@0,0@T 4723@21,42
)";

// The home of Mimi, who studies books and scents.
constexpr std::string_view mimi = R"(
zone 1
f.f.f..v.v..
.......**.PP
gg.....**.PP
............
..RR......EE
..RR......EE
v..qq.......
v..qq..e....
ff......gg..
ff......gg.B
...........B
hhhhn.nhhhmh
f=4105 v=4108 *=3002 P=2104 g=2002:827 R=4321 E=2102 e=2304 B=4755 h=4752 n=4765 m=4121 q=4582
+ 4706@21,17 4706@21,19 4706@21,21 4706@21,23 4706@21,25
zone 2 floor=4202 wall=4212
SSZZSS.BBB
.......BBB
.........k
AA.......K
AA.......K
..........
....DD...K
....DD...K
u........c
p........g
S=4007~ Z=4633~ B=4629 k=4639 A=4551 K=4633 D=4002 u=4632 c=4631 g=4638 p=4008
+ 4705@19,32 4628@0,0@D 4639@1,1@D
)";

}  // namespace

// Compares the whole id, including upper and lower case, and doesn't trim or convert it: "npc.003"
// gives `mira`, while "npc.3" or "NPC.003" gives an empty view. The returned view has the text of
// a string literal behind it, so it stays valid until the program ends, and callers needn't copy
// it. `playerId` is only read during the call, so a view of a temporary string is fine there. An
// empty result means that the player has no plan here, and isn't reported as an error.
std::string_view GetHomePlan(std::string_view playerId) {
    // Built on the first call and shared by later ones. C++ makes this initialization happen once
    // even if several threads call at the same time, and the const map is only read afterwards.
    // The keys and values are views of literals and own no text, so an entry made from a temporary
    // string would dangle. To add a home, write its plan above and add a pair here. Each id must
    // be unique, because a std::map keeps just one of two pairs with the same key and gives no
    // error.
    static const std::map<std::string_view, std::string_view> plans = {
        {"2000001.standin", bori}, {"2000002.standin", juniper}, {"2000003.standin", kiko}, {"2000004.standin", maru},
        {"2000005.standin", nell}, {"2000006.standin", tobi},    {"npc.003", mira},         {"npc.004", otto},
        {"npc.010", mimi}};
    // Uses find because the map is const, which rules out operator[]; that operator would also add
    // an entry for an unknown id. The search compares the text and not the pointers, so the
    // caller's string may lie anywhere in memory.
    const auto found = plans.find(playerId);
    // Copies a pointer and a length, not the plan. A default string_view has length 0 and a null
    // data(), so callers should test it with empty() before they read from it. None of the nine
    // plans is empty, so the two outcomes can't be confused: for "npc.010" the result starts with
    // the line break before "zone 1".
    return found != plans.end() ? found->second : std::string_view();
}
