using LocalServer;

namespace Client.Tests;

public sealed class ServerStateTests : IDisposable
{
    private readonly string folder = Directory.CreateTempSubdirectory("rummy-").FullName;

    public void Dispose() => Directory.Delete(folder, true);

    private sealed class Purse
    {
        public int Coins { get; set; }
    }

    [Fact]
    public void WhatWasAnsweredSurvivesAndAChangeThatFailsLeavesNothing()
    {
        var coins = new StateStore(folder).Update<Purse, int>("player-1", purse => purse.Coins += 5);
        Assert.Throws<InvalidOperationException>(() => new StateStore(folder).Update<Purse>("player-1", purse =>
        {
            purse.Coins = 0;
            throw new InvalidOperationException();
        }));
        // A crash in the middle of a write leaves half a file beside the whole one.
        File.WriteAllText(Path.Combine(folder, "player-1.json.new"), "{");
        Assert.Equal(coins, new StateStore(folder).Read<Purse>("player-1").Coins);
        Assert.Throws<ArgumentException>(() => new StateStore(folder).Read<Purse>("../player-1"));
    }

    [Fact]
    public void TwoServersOnOneFolderLoseNothing()
    {
        StateStore[] servers = [new(folder), new(folder)];
        Parallel.For(0, 60, i => servers[i % 2].Update<Purse>("player-1", purse => purse.Coins++));
        Assert.Equal(60, servers[0].Read<Purse>("player-1").Coins);
    }
}
