using cardGames.collectibles.controllers;
using cardGames.models;
using cardGames.quests;
using LocalServer;

namespace Client.Tests;

public sealed class LostAnswerTests
{
    /// <summary>Each of these is asked for only once. The run "lost-answers" goes through all requests.</summary>
    [Theory]
    [InlineData("command:multirequests/getMultiRequests", FaultKind.Silence, 1)]
    [InlineData("command:multirequests/getMultiRequests", FaultKind.Cut, 3)]
    [InlineData("command:collectibles/getAlbumsList", FaultKind.Silence, 1)]
    [InlineData("content:*/banner-starter.bundle", FaultKind.Silence, 1)]
    [InlineData("web:/settings/*", FaultKind.Cut, 1)]
    public void WhatAStartBringsIsThereSoonAlsoIfItsAnswerWasLost(string target, FaultKind kind, int times)
    {
        using var world = new TestWorld(seed: 7) { IsUnseen = true };
        world.Faults.Add(new(target, kind) { Times = times });
        var game = world.Launch(SamplePlayer.Device).RunToLobby();
        world.Run(35);
        Assert.Empty(world.Faults.All);
        Assert.NotNull(QuestsController.Instance.GetActiveQuest());
        Assert.False(ModelManager.Instance.GetPiggy()!.IsAsleep);
        Assert.NotNull(CardGamesCollectiblesController.Instance.Basecontroller.GetCurrentAlbum());
        Assert.NotNull(game.Host.FindButton("BannerStarter"));
        Assert.NotNull(game.Host.FindButton("Game Room"));
        game.Host.TakeErrors();
    }
}
