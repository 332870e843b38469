/*
 * Lets answers get lost, come late or never exist, and checks that the client still gets what it
 * needs or stops asking. A test puts faults into world.Faults, before the launch or during play,
 * lets time run and then looks at models, buttons and popups. A fault with a number of times is
 * used up by requests, while the others last until they are cleared or the world ends. Each world
 * has the same seed. Where a fault makes the client report errors, the test takes them from the
 * host at the end.
 */
using cardGames;
using cardGames.collectibles.controllers;
using cardGames.models;
using cardGames.piggy.controllers;
using cardGames.quests;
using cardGames.views.popups;
using common;
using common.ims.views;
using LocalServer;
using Velmora.Bits.Minigame;

namespace Client.Tests;

public sealed class LostAnswerTests
{
    /// <summary>
    /// Each target names the kind of traffic before the colon and a pattern after it, in which a
    /// star stands for any text.
    /// </summary>
    private static readonly string[] silent = ["command:multirequests/getMultiRequests", "command:collectibles/getAlbumsList", "content:*/banner-starter.bundle"];
    private static readonly string[] cut = ["command:multirequests/getMultiRequests", "command:minigame/getActivePlan", "web:/settings/*"];

    private static CardGamesPopupManager Popups => CardGamesPopupManager.Instance;

    /// <summary>Each of these is asked for only once. The run "lost-answers" goes through all requests.</summary>
    [Theory]
    [InlineData(FaultKind.Silence, 1)]
    [InlineData(FaultKind.Cut, 3)]
    public void WhatAStartBringsIsThereSoonAlsoIfItsAnswerWasLost(FaultKind kind, int times)
    {
        using var world = new TestWorld(seed: 7);
        // Silence swallows one answer of each target. Cut breaks three in a row, so a single
        // repetition wouldn't be enough.
        foreach (var target in kind == FaultKind.Silence ? silent : cut)
            world.Faults.Add(new(target, kind) { Times = times });
        var game = world.Launch(SamplePlayer.Device).RunToLobby();
        // Must be longer than the client waits for a silent answer before it asks again.
        world.Run(35);
        // A fault leaves the list when its times are used up. An empty list proves that each
        // target was really asked for, and again after a cut.
        Assert.Empty(world.Faults.All);
        Assert.NotNull(QuestsController.Instance.GetActiveQuest());
        Assert.False(ModelManager.Instance.GetPiggy()!.IsAsleep);
        Assert.NotNull(CardGamesCollectiblesController.Instance.Basecontroller.GetCurrentAlbum());
        Assert.NotNull(MiniGameModel.Instance.ActivePlan);
        Assert.NotNull(game.Host.FindButton("BannerStarter"));
        Assert.NotNull(game.Host.FindButton("Game Room"));
        game.Host.TakeErrors();
    }

    [Theory]
    [InlineData(8)]
    [InlineData(99)]
    public void TheButtonForQuestsWaitsForThemBeforeItSaysThatThereAreNone(double secondsOfAnswer)
    {
        using var world = new TestWorld(seed: 7);
        // Eight seconds is an answer in time, 99 is one that the button doesn't wait for.
        world.Faults.Add(Fault.Delay("command:multirequests/getMultiRequests", secondsOfAnswer));
        var game = world.Launch(SamplePlayer.Device).RunToLobby();
        world.Run(2);
        // Clears away what the start has opened, so that the check for no open popup below speaks
        // of the button alone.
        Popups.RemoveAllPopups();
        world.Run(1);
        game.Press("Quests");
        world.Run(1);
        Assert.Equal((true, null), (Popups.IsWaitingIndicationOn(), Popups.GetOpenPopup));
        // It opens above the waiting sign.
        var notice = Popups.ShowMessagePopup("Another device is connected", AddMode.ShowAndRemove);
        // The notice itself is an open popup, so the wait has to look for a different one.
        world.RunUntil(() => Popups.GetOpenPopup is { } open && open != notice, 20);
        Assert.False(Popups.IsWaitingIndicationOn());
        if (secondsOfAnswer < 20)
            Assert.IsAssignableFrom<QuestPopup>(Popups.GetOpenPopup);
        else
            Assert.StartsWith("Stay tuned", Assert.IsType<MessagePopup>(Popups.GetOpenPopup).Message);
        Popups.HidePopup();
        world.Run(1);
        // What the button opened lay over the notice and didn't replace it, so hiding it brings
        // the same object back.
        Assert.Same(notice, Popups.GetOpenPopup);
    }

    [Fact]
    public void AGameRoomThatWasOpenedWithoutALineFillsWhenItIsBack()
    {
        using var world = new TestWorld(seed: 7);
        var game = world.Launch(SamplePlayer.Device).RunToLobby();
        world.Run(5);
        // No number of times is given, so all web requests fail until the faults are cleared.
        world.Faults.Add(Fault.Cut(Target.Web()));
        game.Press("Game Room");
        world.Run(12);
        Assert.Null(game.Host.FindButton("Button_1"));
        world.Faults.Clear();
        // The button isn't pressed again: the open room has to ask anew by itself, within six
        // seconds.
        world.Run(6);
        Assert.NotNull(game.Host.FindButton("Button_1"));
        game.Host.TakeErrors();
    }

    [Fact]
    public void AStoreThatWasOpenedWithoutALineGetsItsOfferWhenItIsBack()
    {
        using var world = new TestWorld(seed: 7);
        var game = world.Launch(SamplePlayer.Device).RunToLobby();
        world.Run(5);
        world.Faults.Add(Fault.Cut(Target.Web()));
        Popups.ShowCashierIMSPopup(AddMode.ShowAndRemove, false, false, OpenType.OTHER);
        world.Run(12);
        // The view is kept across the outage, so the offer must appear in this very strip. Single
        // throws unless exactly one banner has this location.
        var strip = PopupManager.Instance.GetOpenPopup!.Node.AllBelow<IMSBannerView_v2>().Single(banner => banner.Location == "SB");
        Assert.Null(strip.Node.Find("Item_1"));
        world.Faults.Clear();
        world.Run(10);
        Assert.NotNull(strip.Node.Find("Item_1"));
        game.Host.TakeErrors();
    }

    /// <summary>The free ticket's sign goes after five seconds, so that the player can go on.</summary>
    [Fact]
    public void AnAnswerLeavesTheWaitingSignToWhatWasPressedSince()
    {
        using var world = new TestWorld(seed: 7);
        var game = world.Launch(SamplePlayer.Device).RunToLobby();
        world.Run(3);
        // The delays make the answers overlap. The ticket's sign goes after about 5 seconds, and
        // then the album is asked for, whose answer comes at about 13. The ticket's answer at 8
        // and the piggy's at 9 both fall into that wait. At about 11 the sign must still be there
        // for the album.
        world.Faults.Add(Fault.Delay(Target.Command("claimDynamicBonus"), 8));
        world.Faults.Add(Fault.Delay(Target.Command("piggy/getPiggy"), 9));
        world.Faults.Add(Fault.Delay(Target.Command("collectibles/getAlbumData"), 8));
        PiggyController.Instance.RefreshPiggy();
        game.Press("ActionButton");
        world.RunUntil(() => Popups.IsWaitingIndicationOn());
        world.RunUntil(() => !Popups.IsWaitingIndicationOn());
        game.Press("Album");
        world.RunUntil(() => Popups.GetOpenPopup is GeneralBonusPopup);
        world.Run(3);
        Assert.True(Popups.IsWaitingIndicationOn());
    }

    [Fact]
    public void WhatTheContentHostNeverHasIsNotAskedForWithoutEnd()
    {
        using var world = new TestWorld(seed: 7);
        world.Faults.Add(Fault.Missing(Target.Content("*.bundle")));
        var game = world.Launch(SamplePlayer.Device).RunToLobby();
        Popups.ShowCashierIMSPopup(AddMode.ShowAndRemove, false, false, OpenType.OTHER);
        // Time enough for the client to report the missing bundles and give up. The five minutes
        // after it must bring no new error.
        LetMinutesPass(12);
        Assert.NotEmpty(game.Host.TakeErrors());
        LetMinutesPass(5);
        Assert.Empty(game.Host.TakeErrors());

        void LetMinutesPass(int minutes)
        {
            // Takes one step for each second, 720 for twelve minutes, which is enough for the
            // timers of repeated requests.
            for (var second = 0; second < 60 * minutes; second++)
                world.Step(1);
        }
    }
}
