using System.Numerics;
using cardGames;
using cardGames.models;
using cardGames.views;
using common;
using Engine;
using LocalServer;
using rummy.views;
using static cardGames.collectibles.controllers.CardGamesCollectiblesController;

namespace Client.Tests;

/// <summary>The album's screen with the real server, also when something fails or the player leaves in the middle of it.</summary>
public sealed class AlbumScreenTests : AlbumRun
{
    /// <summary>Does one thing on the album's screen, from the tap to the request and to what the player does after its answer.</summary>
    private void Do(string what)
    {
        Game.ChangeAlbum((visit, album) => Prepare(what, visit, album));
        Albums.SetShouldRefreshAlbumDataTrue();
        Game.OpenAlbum(what == "gift" ? StartingPage.Gift : what == "pack" ? StartingPage.Inventory : StartingPage.Main);
        switch (what)
        {
            case "pack":
                Screen.packsView._packViews[0].OnClick();
                break;
            case "gift":
                Screen.giftView._giftItemViews[1].OpenGift();
                Screen.giftView.Delay(3, () => Screen.giftView.OnCollectClick());
                break;
            case "set":
                Screen.completedSetView.OnCollectClick();
                break;
            case "album":
                Screen.completedAlbumView.OnCollectClick();
                break;
            case "swap":
                Screen.OpenWildCardPopup(Screen.Model!);
                Screen.wildcardView.m_wildCardItem[0].ButtonClick();
                Screen.OpenSetView(Screen.Model!.sets[11], Screen.wildcard, Screen.wildcardIndex);
                Screen.setView.cardViews[0].OnSwapWithWildClick();
                Screen.setView.wildcardSwapConfirmPopup.Button_OnWildConfirmSwap();
                break;
            case "convert":
                Screen.OpenWildCardPopup(Screen.Model!);
                Screen.wildcardView.m_wildCardItem[0].ButtonClick();
                break;
        }
    }

    [Theory]
    [InlineData("set")]
    [InlineData("album")]
    public void ThePanelOfAPaidPrizeGoesAlsoIfAnotherPopupHasCoveredIt(string what)
    {
        Do(what);
        var panel = what == "set" ? Screen.completedSetView : Screen.completedAlbumView;
        World.Run(.5);
        Assert.True(panel.Node.Active);
        PopupManager.Instance.ShowMessagePopup("news", AddMode.ShowAndKeep);
        World.Run(1);
        Game.Press("OK");
        World.Run(4);
        Assert.False(panel.Node.Active);
    }

    [Fact]
    public void APackThatIsTappedWhileTheLastCardsFlyOpensAfterThem()
    {
        Do("pack");
        var packs = Screen.packsView._packViews[0];
        World.RunUntil(() => !packs.CanBeOpened);
        World.RunUntil(() => packs.CanBeOpened);
        Assert.True(Screen.packsView.InOpeningAnimation);
        var left = Screen.Model!.packs.Count;
        Game.Host.Click(packs.Node);
        World.RunUntil(() => Screen.Model!.packs.Count < left);
    }

    private static void Prepare(string what, Visit visit, PlayerAlbum album)
    {
        visit.Player.Belongings.WildCards.Clear();
        visit.Give(new() { Packs = [new(Count: 2, Rarity: 1), new(Count: 2, Rarity: 4, PackExtra.Wild)] });
        album.Clear();
        album.Fill(album.Plan.Sets[0], cards: 5);
        if (what == "gift")
            album.Gifts = new() { Kavrels = AlbumGifts.Price };
        else if (what == "set")
            album.Fill(album.Plan.Sets[0]);
        else if (what is "album" or "convert")
            album.Fill();
        if (what is "album" or "convert")
            album.PaidSets = [.. album.Plan.Sets.Select(set => set.Id)];
        album.IsPaid = what == "convert";
    }

    /// <summary>What the player has: packs by their kinds, wild cards, cards, kavrels, prizes paid and coins.</summary>
    /// <param name="hasAnswer">False if the answer was lost: only the next opening brings the balance then.</param>
    private void AssertAgrees(string what, bool hasAnswer = true)
    {
        World.Run(12);
        PopupManager.Instance.RemoveAllPopups();
        World.Run(1);
        if (hasAnswer)
            AssertBalance(what);
        Game.OpenAlbum();
        AssertBalance(what);
        string server = "", client = "";
        Game.ChangeAlbum((visit, album) => server = Describe(
            visit.Player.Belongings.Packs.SelectMany(packs => Enumerable.Repeat(packs.Key, packs.Value)), visit.Player.Belongings.WildCards.Count,
            album.Copies.Values.Sum(), album.Gifts.Kavrels, album.PaidSets.Count, album.IsPaid));
        var model = Screen.Model!;
        client = Describe(
            model.packs.Where(pack => !pack.isJoker).Select(pack => pack.id), model.CountJokers(),
            model.sets.Sum(set => set.setCards.Sum(card => card.counter)), model.disposedKavrels, model.sets.Count(set => set.state == "A"), model.state == "A");
        Assert.Equal((what, server), (what, client));
        PopupManager.Instance.RemoveAllPopups();
        World.Run(1);

        static string Describe(IEnumerable<int> packs, params object[] others) => $"{string.Join(' ', packs.Order())} | {string.Join(' ', others)}";
    }

    /// <summary>Shows another popup for a moment, after which the album fetches its data.</summary>
    private void CoverAlbum()
    {
        var cover = PopupManager.Instance.ShowMessagePopup("In between", AddMode.ShowAndKeep);
        World.Run(1);
        PopupManager.Instance.HidePopup(cover);
        World.Run(1);
    }

    private void AssertBalance(string what)
    {
        var user = ModelManager.Instance.GetUser()!;
        Assert.Equal(World.Backend.Visit(user.GetID(), visit => (what, visit.Player.Coins)), (what, user.GetCoins()));
    }

    [Fact]
    public void TheHintAtThePacksGoesOnceTheyAreOpened()
    {
        Game.OpenAlbum();
        Screen.SetFTUEToolTip();
        Assert.True(Screen.packsBtnView.m_tooltip.Active);
        Game.Host.Click(Screen.packsBtnView.Btn.Node);
        World.Run(1);
        Screen.ClosePacksView();
        Assert.False(Screen.packsBtnView.m_tooltip.Active);
    }

    [Fact]
    public void AfterAnotherPopupHasCoveredTheAlbumBothItsPagesShowNewCards()
    {
        Game.OpenAlbum();
        Game.ChangeAlbum((_, album) => album.Clear());
        CoverAlbum();
        string[] Tiles() => [.. Screen.albumView.setViews.Select(tile => tile.progressBarText.Content).Distinct()];
        Assert.Equal(["0/10"], Tiles());
        Screen.OpenSetView(Screen.Model!.sets[2], wildcard: null, wildcardIndex: 0);
        Game.ChangeAlbum((_, album) => album.Fill(album.Plan.Sets[2], cards: 5));
        CoverAlbum();
        Assert.Equal(5, Screen.setView.cardViews.Count(card => card.cardIsOn));
        Screen.CloseSetView();
        Assert.Equal(["0/10", "5/10"], Tiles());
    }

    [Fact]
    public void TheGiftsPageShowsKavrelsThatHaveComeWhileItWasOpen()
    {
        Game.ChangeAlbum((_, album) => album.Gifts.Kavrels = AlbumGifts.Price - 1);
        Game.OpenAlbum(StartingPage.Gift);
        Game.ChangeAlbum((_, album) => album.Gifts.Kavrels = AlbumGifts.Price);
        CoverAlbum();
        Assert.Equal(("40/40", true), (Screen.giftView._thresholdTxt.Content, Screen.giftView._giftItemViews[0]._btn.Reacts));
    }

    [Fact]
    public void TheButtonOfThePacksCountsThoseThatWereInGifts()
    {
        Game.ChangeAlbum((_, album) => album.Gifts = new() { Kavrels = 3 * AlbumGifts.Price });
        Game.OpenAlbum(StartingPage.Gift);
        var counts = new List<string>();
        for (var gift = 0; gift < 3; gift++)
        {
            Game.ChangeAlbum((_, album) => album.Gifts.Next = null);
            CoverAlbum();
            Screen.giftView._giftItemViews[gift].OpenGift();
            World.Run(3);
            Screen.giftView.OnCollectClick();
            World.Run(3);
            counts.Add(Screen.packsBtnView.Indicator.Text);
            Game.ChangeAlbum((visit, _) => Assert.Equal($"{visit.Player.Belongings.Packs.Values.Sum()}", counts[^1]));
        }
        Assert.NotEqual(counts[0], counts[2]);
    }

    [Fact]
    public void ASetThatIsTappedJustBeforeThePacksDoesntTakeTheirPlace()
    {
        Game.OpenAlbum();
        Game.Host.Click(Screen.albumView.setViews[1].Node);
        World.Run(.2);
        Game.Host.Click(Screen.packsBtnView.Btn.Node);
        World.Run(1);
        Assert.Equal((true, false), (Screen.packsView.Node.IsActive, Screen.setView.Node.IsActive));
    }

    [Fact]
    public void ADragToTheSideTurnsThePageAndOneUpOrDownDoesNot()
    {
        Game.OpenAlbum();
        Game.Host.Click(Screen.albumView.setViews[1].Node);
        World.Run(1.5);
        var middle = Game.Host.Root.Size / 2;
        Game.Host.Drag(middle, middle + new Vector2(40, 300));
        World.Run(1);
        Assert.Equal(1, Screen.Model!.page);
        Game.Host.Drag(middle, middle + new Vector2(-300, 40));
        World.Run(1);
        Assert.Equal(2, Screen.Model!.page);
    }

    [Fact]
    public void APressThatSlipsByLessThanAFlickIsAClick()
    {
        Game.OpenAlbum();
        void Slip(Node node, float way)
        {
            Game.Host.Drag(node, node.Middle + new Vector2(way, 0));
            World.Run(1.5);
        }
        Slip(Screen.albumView.setViews[1].Node, 15);
        Assert.True(Screen.setView.Node.IsActive);
        Slip(Screen.backBtn.Node, 15);
        Assert.False(Screen.setView.Node.IsActive);
    }

    [Fact]
    public void TheNoteOfAConvertedWildCardLiesOverTheBookUntilItIsClicked()
    {
        Game.OpenAlbum();
        Screen.giftsBtnView.ShowTooltip();
        World.Run(.1);
        var note = Screen.giftsBtnView._tooltip;
        Assert.True(Game.Host.CanClick(note));
        Game.Host.Click(note);
        Assert.False(note.Active);
    }

    [Fact]
    public void TheOpenPageOfWildCardsCountsThoseThatALatePaymentBrings()
    {
        Game.OpenAlbum();
        Screen.OpenWildCardPopup(Screen.Model!);
        string Count() => Screen.wildcardView.m_wildCardItem[1].m_norificationText.Text;
        Assert.Equal("1", Count());
        Game.ChangeAlbum((visit, _) => visit.Give(new() { Packs = [new(Count: 2, Rarity: 5, PackExtra.Wild)] }));
        Albums.NewPacksAdded(2);
        // The payment's result.
        PopupManager.Instance.ShowMessagePopup("Thank you!", AddMode.ShowAndKeep);
        World.Run(2);
        PopupManager.Instance.HidePopup();
        World.Run(2);
        Assert.Equal("3", Count());
    }

    [Fact]
    public void WhoeverClosesTheWildCardsGivesUpTheChoiceOfAPlace()
    {
        Game.ChangeAlbum((visit, album) => Prepare("swap", visit, album));
        Albums.SetShouldRefreshAlbumDataTrue();
        Game.OpenAlbum();
        Screen.OpenWildCardPopup(Screen.Model!);
        Screen.wildcardView.m_wildCardItem[0].ButtonClick();
        Screen.OpenSetView(Screen.Model!.sets[11], Screen.wildcard, Screen.wildcardIndex);
        var sounds = CardGamesSoundsController.Instance;
        (bool Mark, bool Music, bool LobbyMusic) State() =>
            (Screen.setView.cardViews[0].swapYourWild.Active, sounds.m_Slot_Loop_Source1.IsPlaying, sounds.m_BG_Music_Source.IsPlaying);
        Assert.Equal((true, true, false), State());
        Game.Host.Click(Screen.wildCardBtnView!.Btn.Node);
        World.Run(1);
        Game.Host.Click(Screen.wildcardView.m_closeButton.Node);
        World.Run(1);
        Assert.Equal((false, false, true), State());
    }

    [Fact]
    public void APackThatIsWonWhileTheAlbumIsOpenStillCountsAfterAnotherIsOpened()
    {
        Game.ChangeAlbum((visit, album) => Prepare("pack", visit, album));
        Albums.SetShouldRefreshAlbumDataTrue();
        Game.OpenAlbum(StartingPage.Inventory);
        var model = Screen.Model!;
        var before = model.numberOfPacks;
        Game.ChangeAlbum((visit, _) => visit.Give(new() { Packs = [new(Count: 2, Rarity: 1)] }));
        Albums.NewPacksAdded(2);

        Screen.packsView._packViews[0].OnClick();
        World.Run(12);
        PopupManager.Instance.RemoveAllPopups();
        World.Run(1);

        Assert.Equal((before + 1, null), (model.numberOfPacks, Game.DifferenceInBalances()));
    }

    [Fact]
    public void APackThatIsWonWhileTheAlbumIsFetchedIsInTheCount()
    {
        Game.OpenAlbum();
        PopupManager.Instance.RemoveAllPopups();
        World.Faults.Add(Fault.Delay(Target.Command("collectibles/getAlbumData"), 2, times: 1) with { After = true });
        Albums.SetShouldRefreshAlbumDataTrue();
        Albums.ShowAlbumPopup(AddMode.ShowAndRemove, StartingPage.Main);
        World.Run(1);
        Game.ChangeAlbum((visit, _) => visit.Give(new() { Packs = [new(Count: 2, Rarity: 1)] }));
        Albums.NewPacksAdded(2);
        World.Run(5);
        Assert.Null(Game.DifferenceInBalances());
    }

    [Theory]
    [InlineData("getAlbumsList")]
    [InlineData("getAlbumsList", false, true)]
    [InlineData("getAlbumData")]
    [InlineData("getAlbumData", true)]
    public void AnAlbumThatIsAskedForWhileItsDataAreOnTheirWaySaysSoAndOpens(string command, bool forOpenAlbum = false, bool isLost = false)
    {
        Game.Host.Templates.Find("LobbyFooter").Open<LobbyFooterView>(Game.Host.Scenes.Open("Lobby", SceneContent.From(_ => { })).Root);
        if (forOpenAlbum)
        {
            Game.OpenAlbum();
            PopupManager.Instance.ShowMessagePopup("In between", AddMode.ShowAndKeep);
            World.Run(1);
        }
        World.Faults.Add(isLost ? Fault.Cut(Target.Command("collectibles/" + command), times: 2) : Fault.Delay(Target.Command("collectibles/" + command), 3, times: 1));
        if (command == "getAlbumsList")
        {
            Albums.Basecontroller.ClearAllAlbumsData();
            Albums.GetLiveAlbums(null);
        }
        while (PopupManager.Instance.IsPopupShown)
        {
            PopupManager.Instance.HidePopup();
            World.Run(.5);
        }
        Game.Press("Album");
        World.Run(.5);
        Assert.Equal((true, false), (CardGamesPopupManager.Instance.IsWaitingIndicationOn(), PopupManager.Instance.IsPopupShown));
        Assert.Empty(Game.Host.FindReachable());
        World.Run(5);
        Assert.IsType<CollectiblesPopup>(PopupManager.Instance.GetOpenPopup);
        Assert.False(CardGamesPopupManager.Instance.IsWaitingIndicationOn());
    }

    [Fact]
    public void AnAlbumOfTheArchiveThatCouldNotBeLoadedCanBePressedAgain()
    {
        // Its screen is there already, so the message lies over the archive and leads back to it.
        Game.OpenAlbum();
        Game.Host.Bundles.Forget("1/android_album1.bundle");
        World.Faults.Add(Fault.Missing(Target.Content("*android_album1.bundle"), times: 1));
        CardGamesPopupManager.Instance.ShowAlbumsArchive();
        World.Run(2);
        Press();
        Game.Press("OK");
        World.Run(1);
        Press();
        Assert.IsType<CollectiblesPopup>(PopupManager.Instance.GetOpenPopup);
        Assert.NotEmpty(Game.Host.TakeErrors());

        void Press()
        {
            Game.Host.Click(PopupManager.Instance.GetOpenPopup!.Node.GetBelow<AlbumsArchiveItem>()!.Node);
            World.Run(2);
        }
    }

    [Fact]
    public void TheBackKeyLeavesAPageBeforeTheAlbum()
    {
        Game.OpenAlbum();
        foreach (var page in new[] { "Info", "Wild", "Set2", "" })
        {
            if (page != "")
                Game.Press(page);
            World.Run(2);
            Game.Host.PressKey(KeyCode.Escape);
            World.Run(1);
            Assert.Equal((page, page != ""), (page, PopupManager.Instance.IsPopupShown));
        }
    }

    [Theory]
    [InlineData("pack")]
    [InlineData("gift")]
    [InlineData("set")]
    [InlineData("album")]
    [InlineData("swap")]
    [InlineData("convert")]
    public void WhateverIsCutOffByTheBackKeyEndsWithTheServersPacksAndBalance(string what)
    {
        foreach (var seconds in new[] { 0, .3, 2, 4, 7 })
        {
            Do(what);
            World.Run(seconds);
            // Once all is shown, each press leaves one page.
            for (var presses = 0; presses < 5 && PopupManager.Instance.IsPopupShown; presses++)
            {
                Game.Host.PressKey(KeyCode.Escape);
                World.Run(.5);
            }
            Assert.False(PopupManager.Instance.IsPopupShown);
            AssertAgrees($"{what} after {seconds} s");
        }
        Do(what);
        AssertAgrees(what);
    }

    [Theory]
    [InlineData("pack", "openPack")]
    [InlineData("gift", "openGift")]
    [InlineData("set", "claimSetGoods")]
    [InlineData("album", "claimAlbumGoods")]
    [InlineData("swap", "useJoker")]
    [InlineData("convert", "useJoker")]
    public void AnAnswerThatFindsTheAlbumOpenedAgainCountsOnce(string what, string command)
    {
        foreach (var (isDoneAtOnce, isFetchedAgain) in new[] { (true, true), (true, false), (false, true), (false, false) })
        {
            World.Faults.Add(Fault.Delay(Target.Command("collectibles/" + command), 5, times: 1) with { After = isDoneAtOnce });
            Do(what);
            World.Run(.3);
            Game.Host.PressKey(KeyCode.Escape);
            World.Run(.5);
            if (isFetchedAgain)
                Albums.SetShouldRefreshAlbumDataTrue();
            Game.OpenAlbum();
            Assert.False(Screen.HasCompletedSetsEnqueued() || Screen.completedSetView.Node.IsActive || Screen.completedAlbumView.Node.IsActive);
            World.Run(5);
            AssertAgrees($"{what}, done at once: {isDoneAtOnce}, fetched again: {isFetchedAgain}");
        }
    }

    [Theory]
    [InlineData("set", "claimSetGoods")]
    [InlineData("album", "claimAlbumGoods")]
    public void APrizeWhoseAnswerIsLateShowsThatItComes(string what, string command)
    {
        World.Faults.Add(Fault.Delay(Target.Command("collectibles/" + command), 5, times: 1));
        Do(what);
        World.Run(2);
        Assert.True(CardGamesPopupManager.Instance.IsWaitingIndicationOn());
        World.Run(4);
        Assert.False(CardGamesPopupManager.Instance.IsWaitingIndicationOn());
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void APackThatIsTappedAgainBeforeItsAnswerShowsWhatWasInIt(bool isFetchedAgain)
    {
        Game.ChangeAlbum((visit, album) =>
        {
            Prepare("pack", visit, album);
            visit.Player.Belongings.Packs.Clear();
            visit.Give(new() { Packs = [new(Count: 1, Rarity: 1)] });
        });
        Albums.SetShouldRefreshAlbumDataTrue();
        World.Faults.Add(Fault.Delay(Target.Command("collectibles/openPack"), 4, times: 1));
        Game.OpenAlbum(StartingPage.Inventory);
        Screen.packsView._packViews[0].OnClick();
        World.Run(.3);
        Game.Host.PressKey(KeyCode.Escape);
        World.Run(.5);
        if (isFetchedAgain)
            Albums.SetShouldRefreshAlbumDataTrue();
        Game.OpenAlbum(StartingPage.Inventory);
        Screen.packsView._packViews[0].OnClick();
        World.Run(2);
        Assert.Equal((true, null), (Screen.packsView._cardsCounter.Node.Active, Message));
        AssertAgrees("the pack");
    }

    [Theory]
    [InlineData("pack", "openPack", "This pack cannot be opened right now. Please try again later.")]
    [InlineData("gift", "openGift", "The gift cannot be opened right now, please try again later!")]
    [InlineData("set", "claimSetGoods", "Reward cannot be claimed!")]
    [InlineData("album", "claimAlbumGoods", "Reward cannot be claimed!")]
    [InlineData("swap", "useJoker", "The wild card cannot be opened right now. Please try again later.")]
    [InlineData("convert", "useJoker", "The wild card cannot be converted to duplicates right now. Please try again later.")]
    public void AfterARefusalOrALostAnswerTheNextOpeningIsUpToDate(string what, string command, string message)
    {
        var target = Target.Command("collectibles/" + command);
        foreach (var fault in new[] { Fault.Error(target, 704), Fault.CutAfter(target), Fault.Damage(target) })
        {
            World.Faults.Add(fault);
            Do(what);
            World.RunUntil(
                () => Message == message || PopupManager.Instance.GetOpenPopup is not (null or CollectiblesPopup),
                gameSeconds: 90, $"the end of {command} after {fault.Kind}");
            Assert.False(CardGamesPopupManager.Instance.IsWaitingIndicationOn());
            World.Faults.Clear();
            Game.Host.TakeErrors();
            AssertAgrees($"{what}, {fault.Kind}", hasAnswer: fault.Kind == FaultKind.Error);
        }
    }
}
