using cardGames;
using cardGames.models;
using cardGames.views.popups;
using common;
using common.models;
using Gallery.decks;
using LocalServer;
using rummy.controllers;

namespace Client.Tests;

public sealed class NewDeckTests : IDisposable
{
    private readonly TestWorld world = new();
    private readonly TestGame game;

    public NewDeckTests()
    {
        game = world.Join(SamplePlayer.Device);
        game.LogIn();
    }

    private static CardGamesPopupManager Popups => CardGamesPopupManager.Instance;

    private static DeckController Controller => DeckController.Instance;

    private static CardDeckModel Seaside => DeckPopupScene.ModelOf(DeckDesign.Seaside);

    private static CardDeckModel Midnight => DeckPopupScene.ModelOf(DeckDesign.Midnight);

    private static string FirstFace => TableGraphicsLoader.Instance.Deck_images[0];

    public void Dispose() => world.Dispose();

    [Fact]
    public void AnUnwrappedDeckIsChosenAndInstalledAtTheCloseAndComesWithTheNextLogin()
    {
        Controller.NewDeckAwarded(Seaside);
        foreach (var button in new[] { "ClickToOpen", "ClickToContinue", "CloseButton" })
        {
            world.Run(2.2);
            Assert.Equal("0", Controller.lastLoadedDeckID);
            game.Press(button);
            if (button != "ClickToContinue")
                continue;
            // The choice is heard when it is seen.
            world.RunUntil(() => game.Host.Sound.Sounds.Any(sound => sound.Clip.Name == "cues/deck-chosen"), gameSeconds: 2);
            Assert.True(PopupManager.Instance.GetOpenPopup is CardDeckSelectionPopup { Node.Scale.X: 1 });
        }
        world.Run(1);
        Assert.Contains("seaside", FirstFace);
        Assert.Equal(0, ModelManager.Instance.NewDecks);

        Controller.RefreshDeckOnSessionTimout();
        game.LogIn();
        world.Run(1);
        TableGraphicsLoader.Instance.LoadCardsGraphics();
        Assert.Contains("seaside", FirstFace);
    }

    // Each choice is lost twice before its tries have pauses between them: so at first only the former one, then both.
    [Theory]
    [InlineData(2)]
    [InlineData(5)]
    public void TheLastChoiceOfAnOutageIsSavedOnceTheLineIsBack(int losses)
    {
        world.Faults.Add(Fault.Cut(Target.Command("setPreferredDeck"), times: losses));
        Controller.LoadDeckCompleted(DeckDesign.Midnight.Id);
        world.Run(.5);
        Controller.LoadDeckCompleted(DeckDesign.Seaside.Id);
        world.Run(20);
        game.LogIn();
        Assert.Equal(DeckDesign.Seaside.Id, ModelManager.Instance.ActiveDeck?.ID);
    }

    // Seconds before the connection of the first request breaks.
    [Theory]
    [InlineData(2)]
    [InlineData(1000)]
    public void AChoiceThatWasLostIsNotSentAgainAfterANewerOne(double seconds)
    {
        var choice = Target.Command("setPreferredDeck");
        world.Faults.Add(Fault.Delay(choice, seconds, times: 1));
        world.Faults.Add(Fault.Cut(choice, times: 1));
        Controller.LoadDeckCompleted(DeckDesign.Seaside.Id);
        world.Run(1);
        Controller.LoadDeckCompleted(DeckDesign.Midnight.Id);
        world.Run(40);
        game.LogIn();
        Assert.Equal(DeckDesign.Midnight.Id, ModelManager.Instance.ActiveDeck?.ID);
    }

    [Fact]
    public void TheDeckAskedForLastWinsAndTheOthersGiveTheirBundlesBack()
    {
        world.Faults.Add(Fault.Delay(Target.Content("Decks/seaside*"), .5));
        var loaded = new List<string?>();
        Assert.Empty(game.Host.FindLeaks(() =>
        {
            loaded.Clear();
            Controller.LoadDeck(Seaside, loaded.Add);
            Controller.LoadDeck(Midnight, loaded.Add);
            world.Run(1);

            // As a login does it.
            ModelManager.Instance.SetActiveDeck(Seaside);
            Controller.LoadDeck(Seaside, loaded.Add);
            Controller.LoadDeck(Midnight, loaded.Add);
            world.Run(1);
            Assert.Equal([Midnight.ID, Midnight.ID], loaded);
            Assert.Equal(Midnight.ID, ModelManager.Instance.ActiveDeck!.ID);
            Assert.Contains("midnight", FirstFace);
            Assert.False(Popups.IsWaitingIndicationOn());
            Controller.RefreshDeckOnSessionTimout();
        }));
        // A second visit shares the bundles that the first has left.
        Assert.Equal(0, game.Host.TakeCensus().Bundles);
    }

    [Theory]
    [InlineData("Decks/short.bundle")]
    [InlineData("Decks/missing.bundle")]
    public void ABrokenDeckKeepsTheInstalledOneAndItsPackLeadsToTheSelection(string address)
    {
        var broken = new CardDeckModel { ID = "9", BundleAddress = address };
        Controller.LoadDeck(new() { ID = "1000" });
        Controller.LoadDeck(broken, deckId => Controller.LoadDeckCompleted(deckId));
        world.Run(1);
        Assert.Contains("four", FirstFace);
        Assert.StartsWith("There was an issue loading your deck", Assert.IsType<MessagePopup>(Popups.GetOpenPopup).Message);

        Popups.HidePopup();
        Controller.NewDeckAwarded(broken);
        world.Run(1.5);
        Assert.IsType<CardDeckSelectionPopup>(Popups.GetOpenPopup);
        Assert.False(Popups.IsWaitingIndicationOn());
        Assert.NotEmpty(game.Host.TakeErrors());
    }

    [Fact]
    public void AMissingPictureClosesTheSelectionButTheDeckStaysListed()
    {
        world.Faults.Add(Fault.Missing(Target.Content("Decks/seaside-view.svg")));
        Controller.RequestOwnedDecks();
        Popups.ShowCardDeckSelectionPopup(AddMode.ShowAndRemove, newDeck: null);
        world.Run(1.5);
        Assert.StartsWith("There was an error getting your decks", Assert.IsType<MessagePopup>(Popups.GetOpenPopup).Message);
        Assert.Equal(["0", "1000", "22", "23"], ModelManager.Instance.GetUser()!.DeckIDs);
        Assert.NotEmpty(game.Host.TakeErrors());
    }

    [Fact]
    public void ADeckThatWasChosenBeforeTheSessionEndedIsInstalledByTheNextLogin()
    {
        Popups.ShowCardDeckSelectionPopup(AddMode.ShowAndRemove, newDeck: Seaside);
        world.Run(1.5);
        game.Host.SetMinimised(true);
        world.Skip(TimeSpan.FromMinutes(6));
        game.Host.SetMinimised(false);
        world.Run(1.5);
        game.LogIn();
        Assert.Equal((0, Seaside.ID), (Popups.ActivePopupCount, ModelManager.Instance.ActiveDeck!.ID));
    }

    [Fact]
    public void TheServerRefusesADeckThatIsNotOwned()
    {
        Controller.LoadDeckCompleted(DeckDesign.Orchard.Id);
        world.Run(.5);
        game.LogIn();
        Assert.Equal("0", ModelManager.Instance.ActiveDeck!.ID);
    }
}
