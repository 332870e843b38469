using System.Runtime.CompilerServices;
using common;
using Engine;
using LocalServer;
using rummy;
using rummy.controllers;
using rummy.models;
using rummy.utils;

namespace Client.Tests;

public sealed class SceneLoadTests : IDisposable
{
    private readonly TestWorld world = new();
    private readonly List<string> trace = [];
    private TestGame game = null!;

    private static AsyncSceneLoader Loader => AsyncSceneLoader.Instance;

    private string Scenes => string.Join("+", game.Host.Scenes.All.Select(scene => scene.Name));

    public void Dispose() => world.Dispose();

    [Theory]
    [InlineData(true, "Transition+GinTable", .45, "Transition+Lobby", .9)]
    [InlineData(false, "Lobby+GinTable", 0, "GinTable+Lobby", 0)]
    public void TheWayToATableAndBackWaitsOnlyForTheCurtain(bool transition, string atTable, double there, string inLobby, double back)
    {
        Begin(transition);
        Assert.InRange(Time(() => Loader.LoadGameScene(() => trace.Add($"{Scenes} {Loader.CurrentScene}"))), there, there + .15);
        Assert.Equal(("GinTable", true), (Scenes, game.Host.SystemServices.KeepsAwake));
        Assert.InRange(Time(() => Loader.LoadLobbyScene(() => trace.Add($"{Scenes} {Loader.CurrentScene}"), false)), back, back + .15);
        Assert.Equal(("Lobby", false), (Scenes, game.Host.SystemServices.KeepsAwake));
        Assert.Equal([atTable + " Game", inLobby + " Lobby"], trace);
    }

    /// <summary>T asks for the table and L for the lobby, in one frame; after ">" from within the first completion.</summary>
    [Theory]
    [InlineData("TT", "load GinTable, T, T")]
    [InlineData("T>T", "load GinTable, T, T")]
    [InlineData("TL", "load GinTable, T, load Lobby, L")]
    [InlineData("T>L", "load GinTable, T, load Lobby, L")]
    [InlineData("L>T", "load Lobby, L, load GinTable, T")]
    [InlineData("TLLT", "load GinTable, T, load Lobby, L, L, load GinTable, T")]
    public void NoLoadIsLostDuringAnother(string calls, string expected)
    {
        Begin(transition: true);
        game.Host.Scenes.ActiveChanged += scene => trace.Add("load " + scene!.Name);
        var parts = calls.Split('>');
        Time(() => parts[0].Each(call => Ask(call, parts.ElementAtOrDefault(1))));
        Assert.Equal(expected, string.Join(", ", trace.Where(line => line != "load Transition")));
        Assert.Single(game.Host.Scenes.All);

        void Ask(char call, string? then)
        {
            void Completion()
            {
                trace.Add(call.ToString());
                then?.Each(next => Ask(next, null));
            }
            if (call == 'T')
                Loader.LoadGameScene(Completion);
            else
                Loader.LoadLobbyScene(Completion, false);
        }
    }

    [Fact]
    public void WhatStillMovesBehindTheClosingCurtainIsNotHeard()
    {
        Begin(transition: true);
        Time(() => Loader.LoadGameScene(null));
        game.Do(() => Loader.LoadLobbyScene(null, false));
        world.Run(.2);
        Assert.False(IsGinHeard());
        world.RunUntil(() => !Loader.IsLoading);
        Assert.True(IsGinHeard());

        bool IsGinHeard()
        {
            game.Do(RummySoundsController.Instance.PlayGin);
            return game.Host.Sound.Sounds.Any(sound => sound.Clip.Name == "cues/gin");
        }
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void PopupsAndOverlaysEndWithTheirSceneButThoseOfTheCompletionStay(bool transition)
    {
        Begin(transition);
        PopupManager.Instance.ShowMessagePopup("old", AddMode.ShowAndKeep, close_delegate: () => trace.Add("popup closed"));
        PopupManager.Instance.ShowWaitingIndication(true);
        OverlaysManager.Instance.ShowCometOverlay(() => trace.Add("overlay closed"));
        Time(() => Loader.LoadGameScene(() => PopupManager.Instance.ShowMessagePopup("new", AddMode.DontShowIfPopupShown, close_delegate: () => trace.Add("new"))));
        Assert.Equal((1, false), (PopupManager.Instance.ActivePopupCount, OverlaysManager.Instance.IsOverlayShown));
        world.Run(1);
        game.Press("OK");
        world.Run(1);
        Assert.Equal(["new"], trace);
    }

    [Fact]
    public void AReconnectionThatFailsDuringALoadEndsInTheLobbyWithItsMessage()
    {
        Begin(transition: true);
        Time(() =>
        {
            Loader.LoadGameScene(null);
            LobbyController.Instance.OnReconnectFailed("The game is over");
        });
        Assert.Equal("Lobby", Scenes);
        Assert.Contains(PopupManager.Instance.GetOpenPopup!.Node.AllBelow<Text>(), text => text.Content == "The game is over");
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void TheLobbyForgetsTheOldTableSoonButNotANewOne(bool returnsToGame)
    {
        Begin(transition: false);
        world.Run(1);
        var store = RummyModelManager.Instance;
        var old = NewTable();
        var next = returnsToGame ? NewTable() : null;
        store.SetTable(old);
        Time(() => Loader.LoadLobbyScene(null, false));
        world.Run(.5);
        Assert.Same(old, store.GetTable());
        store.SetTable(next ?? old);
        world.Run(.2);
        Assert.Same(next, store.GetTable());

        // Only its identity matters here.
        static RummyTable NewTable() => (RummyTable)RuntimeHelpers.GetUninitializedObject(typeof(RummyTable));
    }

    private void Begin(bool transition)
    {
        world.Backend.Get<Settings>().Set("TransitionSceneActive", transition);
        game = world.Join();
        game.LogIn();
        Time(() => Loader.LoadLobbyScene(null, false));
    }

    private double Time(Action ask)
    {
        var begin = game.Host.Time.Game;
        game.Do(ask);
        Assert.True(Loader.IsLoading);
        world.RunUntil(() => !Loader.IsLoading);
        return game.Host.Time.Game - begin;
    }
}
