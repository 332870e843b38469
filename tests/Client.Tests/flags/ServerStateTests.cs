using Engine;
using LocalServer;

namespace Client.Tests;

public sealed class ServerStateTests : IDisposable
{
    private readonly TemporaryFolder folder = new();

    public void Dispose() => folder.Dispose();

    private sealed class Purse
    {
        public int Coins { get; set; }
    }

    [Fact]
    public void WhatWasAnsweredSurvivesAndAChangeThatFailsLeavesNothing()
    {
        var coins = new StateStore(folder.Path).Update<Purse, int>("player-1", purse => purse.Coins += 5);
        Assert.Throws<InvalidOperationException>(() => new StateStore(folder.Path).Update<Purse>("player-1", purse =>
        {
            purse.Coins = 0;
            throw new InvalidOperationException();
        }));
        // A crash in the middle of a write leaves half a file beside the whole one.
        File.WriteAllText(Path.Combine(folder.Path, "player-1.json.new"), "{");
        Assert.Equal(coins, new StateStore(folder.Path).Read<Purse>("player-1").Coins);
        Assert.Throws<ArgumentException>(() => new StateStore(folder.Path).Read<Purse>("../player-1"));
    }

    [Fact]
    public void TwoServersOnOneFolderLoseNothing()
    {
        StateStore[] servers = [new(folder.Path), new(folder.Path)];
        Parallel.For(0, 60, i => servers[i % 2].Update<Purse>("player-1", purse => purse.Coins++));
        Assert.Equal(60, servers[0].Read<Purse>("player-1").Coins);
    }
}
