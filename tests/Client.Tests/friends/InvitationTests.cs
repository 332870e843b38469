using System.Text.Json.Nodes;
using LocalServer;

namespace Client.Tests;

public sealed class InvitationTests
{
    [Fact]
    public void EveryNewPlayerCanUseOneCodeAndAnInviterIsPaidForFiveFriends()
    {
        using var world = new TestWorld();
        var backend = world.Backend;
        var (ann, annsCode) = LogIn("ann");
        var (ben, bensCode) = LogIn("ben");
        Assert.Null(Claim(ann, BonusType.Redeem, annsCode));
        Assert.Null(Claim(ann, BonusType.Redeem, "zzzzzz"));
        Assert.Null(Claim(ann, BonusType.Invite));
        backend.Visit(ben, visit => visit.Player.Level = 20);
        Assert.Null(Claim(ben, BonusType.Redeem, annsCode));

        for (var number = 1; number <= 6; number++)
        {
            var (friend, _) = LogIn($"friend {number}");
            Assert.Equal(5_000, Claim(friend, BonusType.Redeem, annsCode.ToUpperInvariant()));
            Assert.Null(Claim(friend, BonusType.Redeem, bensCode));
        }
        Assert.True(PromisesCoins(ann));
        Assert.Equal(25_000, Claim(ann, BonusType.Invite));
        Assert.False(PromisesCoins(ann));
        Assert.Equal(5_000, Claim(LogIn("late friend").Id, BonusType.Redeem, annsCode));
        Assert.Null(Claim(ann, BonusType.Invite));

        (int Id, string Code) LogIn(string device)
        {
            var player = backend.Get<Accounts>().LogIn(device)["plr"]!;
            return ((int)player["uId"]!, (string)player["iNTn"]!);
        }

        bool PromisesCoins(int player) => backend.Visit(player, visit => backend.Get<Invitations>().Describe(visit).Any(bonus => (int)bonus["bTe"]! == (int)BonusType.Invite));

        long? Claim(int player, BonusType type, string code = "") =>
            backend.Visit(player, visit => backend.Get<Invitations>().TryClaim(visit, type, new(new JsonObject { ["iCe"] = code }))?.Goods.Coins);
    }
}
