using System.Text.Json.Nodes;
using cardGames;
using cardGames.comm;
using cardGames.models;
using cardGames.views.popups;
using common;
using Engine;
using LocalServer;
using Velmora.Bits.Minigame;
using static cardGames.collectibles.controllers.CardGamesCollectiblesController;

namespace Client.Tests;

/// <summary>What answers and the end of a season change in an album.</summary>
public sealed class AlbumAnswerTests : AlbumRun
{
    [Theory]
    // A card that is missing, one that the player has, and one that no album knows.
    [InlineData("11 12 999", "", "11:1* 12:2", "I I I", "")]
    [InlineData("11 11", "", "11:2", "I I I", "")]
    // Sets pay in the answer's order, and the album after them.
    [InlineData("21 11", "1C 3C 2C album", "11:1* 21:1*", "C C C", "1 3 2 album")]
    // A set that is complete again has been paid in the meantime.
    [InlineData("11", "2C 2C", "11:1*", "I A I", "2")]
    public void APackBringsCardsStatesAndPrizes(string cards, string changes, string cardsAfter, string states, string prizes)
    {
        Game.ChangeAlbum((_, album) =>
        {
            album.Clear();
            album.Copies[12] = 1;
        });
        Game.OpenAlbum();
        var model = Screen.Model!;
        var answer = CardGamesCommManager.Parser.ParseOpenPack(model.id, 1, new JsonObject
        {
            ["aSe"] = changes.EndsWith("album") ? "C" : "I",
            ["ssLt"] = new JsonArray([.. changes.Split(' ').Where(change => change.EndsWith('C'))
                .Select(change => new JsonObject { ["sId"] = change[0] - '0', ["sts"] = "C" })]),
            ["ddLt"] = new JsonArray([.. cards.Split(' ').Select(int.Parse).Select(card => new JsonObject { ["cId"] = card, ["sId"] = 1 + (card - 1) / 10 })]),
        });
        Albums.Basecontroller.OnPackOpened(answer, isWild: false, wildDuplicates: false);
        Game.Host.TakeErrors();

        Assert.Equal(cardsAfter, string.Join(' ', model.sets.SelectMany(set => set.setCards).Where(card => cards.Split(' ').Contains($"{card.id}"))
            .Select(card => $"{card.id}:{card.counter}{(card.isNew ? "*" : "")}")));
        Assert.Equal(states, string.Join(' ', model.sets.Take(3).Select(set => set.state)));
        var shown = new List<string>();
        while (Screen.HasCompletedSetsEnqueued())
        {
            Screen.CloseCompletedView();
            shown.Add(Screen.completedAlbumView.Node.Active ? "album" : $"{Screen.setIconSpriteList.IndexOf(Screen.completedSetView.icon!.Art) + 1}");
        }
        Assert.Equal(prizes, string.Join(' ', shown));
    }

    [Fact]
    public void ASlowPackShowsTheWaitingSignUntilThePlayerLeavesTheAlbum()
    {
        bool IsWaiting() => CardGamesPopupManager.Instance.IsWaitingIndicationOn();
        World.Faults.Add(Fault.Delay(Target.Command("collectibles/openPack"), seconds: 4));
        foreach (var (leavesEarly, leavesUnderSign) in new[] { (false, false), (true, false), (false, true) })
        {
            Game.OpenAlbum(StartingPage.Inventory);
            Game.Do(() => Screen.packsView.OpenPack(Screen.Model!.packs.First(pack => !pack.isJoker).maxRarity));
            World.Run(.5);
            Assert.False(IsWaiting());
            if (leavesEarly)
                PopupManager.Instance.RemoveAllPopups();
            World.Run(1);
            Assert.Equal(!leavesEarly, IsWaiting());
            if (leavesUnderSign)
            {
                Game.Host.PressKey(KeyCode.Escape);
                World.Run(1);
                Assert.False(IsWaiting());
            }
            World.Run(4);
            Assert.False(IsWaiting());
            PopupManager.Instance.RemoveAllPopups();
        }
    }

    /// <summary>The server pays once, and both presses get the answer.</summary>
    /// <param name="times">What is in a gift is drawn: two of three have a pack.</param>
    [Theory]
    [InlineData(StartingPage.Gift, 3)]
    [InlineData(StartingPage.Inventory, 1)]
    public void WhoeverLeavesTheAlbumAndPressesAgainGetsEverythingOnce(StartingPage page, int times)
    {
        World.Faults.Add(Fault.Delay(Target.Command("collectibles/open*"), seconds: 5) with { After = true });
        var unseenGems = UnseenGems();
        for (var time = 0; time < times; time++)
        {
            Game.ChangeAlbum((_, album) =>
            {
                album.Clear();
                album.Fill(album.Plan.Sets[0], cards: 5);
                album.Gifts = new() { Kavrels = AlbumGifts.Price };
            });
            Game.FetchAlbums();
            Albums.SetShouldRefreshAlbumDataTrue();
            Press();
            Game.Host.PressKey(KeyCode.Escape);
            World.Run(1);
            Press();
            World.Run(15);
            var cards = Screen.Model!.sets.Sum(set => set.setCards.Sum(card => card.counter));
            Game.ChangeAlbum((_, album) => Assert.Equal(album.Copies.Values.Sum(), cards));
            PopupManager.Instance.RemoveAllPopups();
            World.Run(1);
            Assert.Null(Game.DifferenceInBalances());
            Assert.Equal(unseenGems, UnseenGems());
        }

        // Nothing fetches the mini-game here, so the game knows only what the gifts have brought.
        long UnseenGems() =>
            World.Backend.Visit(ModelManager.Instance.GetUser()!.GetID(), visit => visit.Player.Belongings.Gems) - MiniGameModel.Instance.SecondaryItemCurrency.balance;

        void Press()
        {
            Game.OpenAlbum(page);
            if (page == StartingPage.Gift)
                Screen.giftView._giftItemViews[1].OpenGift();
            else
                Screen.packsView.OpenPack(Screen.Model!.packs.First(pack => !pack.isJoker).maxRarity);
            World.Run(1);
        }
    }

    [Fact]
    public void AWildCardIsOfferedExactlyWhereTheServerTakesIt()
    {
        Game.ChangeAlbum((_, album) => album.Clear());
        Game.OpenAlbum();
        foreach (var wildCard in Screen.Model!.packs.Where(pack => pack.isJoker).ToList())
        {
            Screen.OpenWildcardAlbumView(wildCard, index: 0);
            Screen.OpenSetView(Screen.Model.sets[11], wildCard, wildcardIndex: 0);
            foreach (var card in Screen.setView.cardViews)
            {
                var isTaken = Game.Ask<bool>(answer =>
                    CommManagerJava.Instance.GetUseJoker(card.Model!.id, setId: 12, wildCard.id, Screen.Model.id, (success, _, _) => answer(success)));
                Assert.Equal((wildCard.maxRarity, card.Model!.rarity, card.swapYourWild.Active), (wildCard.maxRarity, card.Model.rarity, isTaken));
                if (isTaken)
                {
                    Game.ChangeAlbum((visit, album) =>
                    {
                        visit.Give(new() { Packs = [new(Count: 1, wildCard.maxRarity, PackExtra.Wild)] });
                        album.Clear();
                    });
                }
            }
        }
    }

    [Fact]
    public void AWildCardThatExpiresDuringTheChoiceIsStillTaken()
    {
        Game.ChangeAlbum((visit, album) =>
        {
            album.Clear();
            visit.Player.Belongings.WildCards = [new(Rarity: 6, visit.Now.AddMinutes(1))];
        });
        Game.OpenAlbum();
        var wildCard = Assert.Single(Screen.Model!.packs, pack => pack.isJoker);
        Screen.OpenWildcardAlbumView(wildCard, index: 2);
        Screen.OpenSetView(Screen.Model.sets[11], wildCard, wildcardIndex: 2);
        var card = Screen.setView.cardViews.First(view => view.swapYourWild.Active).Model!;
        World.Skip(TimeSpan.FromMinutes(2));
        Assert.True(Game.Ask<bool>(answer => CommManagerJava.Instance.GetUseJoker(card.id, setId: 12, wildCard.id, Screen.Model.id, (success, _, _) => answer(success))));
    }

    [Fact]
    public void PacksWithOnlyDuplicatesDontGoOnForLong() => Game.ChangeAlbum((visit, album) =>
    {
        const int Longest = 20;
        album.Clear();
        album.Fill();
        var missing = album.Plan.Sets[^1].Cards.Where(card => card.Rarity <= 4).ToList();
        missing.ForEach(card => album.Copies.Remove(card.Id));
        for (var pack = 0; pack < missing.Count * Longest; pack++)
        {
            var drawn = AlbumDraw.Open(album, new(4), visit.Random);
            Assert.Equal(drawn.Count, drawn.DistinctBy(card => card.Card).Count());
        }
        Assert.True(album.IsComplete);
    });

    [Fact]
    public void AnOpeningThatWaitsForTheListEndsOnceWithIt()
    {
        World.Faults.Add(Fault.Error(Target.Command("collectibles/getAlbumsList"), 704, times: 1));
        Albums.Basecontroller.ClearAllAlbumsData();
        Albums.GetLiveAlbums(null);
        Albums.ShowAlbumPopup(AddMode.ShowAndRemove, StartingPage.Main);
        World.Run(3);
        Assert.Equal("Albums are not available right now. Please try again later.", Message);
        PopupManager.Instance.RemoveAllPopups();
        Game.FetchAlbums();
        World.Run(3);
        Assert.False(PopupManager.Instance.IsPopupShown);
    }

    /// <summary>The list of the session before waits for its next try while that of the new one is on its way.</summary>
    [Fact]
    public void AListThatWasLostBeforeALoginDoesNotAnswerForTheNewOne()
    {
        var list = Target.Command("collectibles/getAlbumsList");
        World.Faults.Add(Fault.Cut(list, times: 5));
        Albums.Basecontroller.ClearAllAlbumsData();
        Albums.GetLiveAlbums(null);
        World.Run(15);
        World.Faults.Clear();
        Game.LogIn();
        World.Faults.Add(Fault.Delay(list, seconds: 20));
        Albums.GetLiveAlbums(null);
        Albums.ShowAlbumPopup(AddMode.ShowAndRemove, StartingPage.Main);
        World.RunUntil(() => PopupManager.Instance.IsPopupShown);
        Assert.Null(Message);
        Game.Host.TakeErrors();
    }

    /// <summary>The notice of maintenance is for the main server: nothing closes it, and he may go on playing.</summary>
    [Fact]
    public void WhoeverPressesWhileTheFeaturesServerIsWorkedOnIsAnswered()
    {
        World.Faults.Add(Fault.Error(Target.Command("collectibles/getAlbumData"), 5002));
        Albums.ShowAlbumPopup(AddMode.ShowAndRemove, StartingPage.Main);
        World.Run(5);
        Assert.Equal("The album cannot be opened right now. Please try again later.", Message);
    }

    [Fact]
    public void AnAlbumThatEndsWhileItIsOpenSaysSoAndTheNextOneFollows()
    {
        var first = Game.OpenAlbum().Model!.id;
        PopupManager.Instance.RemoveAllPopups();
        Game.ChangeAlbum((visit, album) => album.Ends = visit.Now.AddMinutes(1));
        Game.FetchAlbums();
        Game.OpenAlbum();
        World.RunUntil(() => PopupManager.Instance.GetOpenPopup is GenericMessagePopup { m_title.Content: "WHOOPS!" }, gameSeconds: 70);
        Game.Press("OK");
        World.RunUntil(() => !PopupManager.Instance.IsPopupShown && Albums.Basecontroller.albumModel != null);
        Assert.Equal((first + 1, 0), (Game.OpenAlbum().Model!.id, Screen.Model!.collectedNumberOfCards));
    }

    [Fact]
    public void AListThatComesLateTakesNoOpenAlbumAway()
    {
        Game.ChangeAlbum((_, album) => album.Fill());
        Game.OpenAlbum();
        World.Faults.Add(Fault.Delay(Target.Command("collectibles/getAlbumsList"), seconds: 4, times: 1));
        Albums.CloseView();
        World.Run(1);
        var open = Game.OpenAlbum().Model;
        World.Run(4);
        Assert.Same(open, Albums.Basecontroller.LastOpenedAlbumModel);
    }

    [Fact]
    public void TheSeasonsAlbumBringsADeckThatIsOpenedAfterIt()
    {
        Game.ChangeAlbum((visit, album) =>
        {
            visit.Player.Belongings.Decks.Remove(DeckDesign.Seaside.Id);
            album.Fill();
            album.PaidSets = [.. album.Plan.Sets.Select(set => set.Id)];
            album.IsPaid = false;
        });
        Game.OpenAlbum();
        var screen = PopupManager.Instance.GetOpenPopup;
        Screen.completedAlbumView.OnCollectClick();
        World.Run(5);
        Assert.Same(screen, PopupManager.Instance.GetOpenPopup);
        Albums.CloseView();
        World.RunUntil(() => PopupManager.Instance.GetOpenPopup is NewDeckOpeningPopup);
        Game.ChangeAlbum((visit, album) =>
        {
            Assert.Single(visit.Player.Belongings.Decks, DeckDesign.Seaside.Id);
            Assert.Empty(album.Plan.PrizeFor(visit).Decks);
        });
    }

    [Fact]
    public void TheOfferOfAnotherAlbumWaitsUntilThePacksAreClosed()
    {
        FinishAlbum();
        Game.OpenAlbum(StartingPage.Inventory);
        Assert.False(Screen.reactivation!.Node.Active);
        Game.Host.Click(Screen.packsView._closeBtn.Node);
        World.Run(1);
        Assert.True(Game.Host.CanClick(Screen.reactivation.m_albumItems[0].m_button.Node));
    }

    [Theory]
    [InlineData(null)]
    [InlineData("late")]
    [InlineData("lost")]
    public void WhoeverFinishesEarlyMayTakeUpAnEarlierAlbum(string? trouble)
    {
        FinishAlbum();
        var finished = Game.OpenAlbum().Model!;
        var list = Target.Command("collectibles/getAlbumsList");
        if (trouble != null)
            World.Faults.Add(trouble == "late" ? Fault.Delay(list, seconds: 8, times: 1) : Fault.Cut(list, times: 2));
        Screen.reactivation!.m_albumItems[0].m_button.Click();
        World.Run(trouble == "late" ? 6 : 0);
        // Until then the other albums are still on offer, and must not be chosen too.
        Assert.True(CardGamesPopupManager.Instance.IsWaitingIndicationOn());
        World.RunUntil(() => SampleAlbums.Screen is { Model: { } model } && model.id != finished.id, gameSeconds: 20);
        Assert.Equal((finished.id + 1, 4, 2), (Screen.Model!.id, Screen.Model.numberOfSets, Screen.Model.clientAsset));
        // The gifts that wait go with the player.
        Assert.Equal((95, 5), (Screen.Model.disposedKavrels, Screen.Model.giftLevel));
    }

    private void FinishAlbum()
    {
        Game.ChangeAlbum((_, album) =>
        {
            album.Fill();
            album.PaidSets = [.. album.Plan.Sets.Select(set => set.Id)];
            album.IsPaid = true;
            (album.Gifts.Kavrels, album.Gifts.Level) = (95, 5);
        });
        Game.FetchAlbums();
    }
}
