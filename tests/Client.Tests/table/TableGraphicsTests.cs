using cardGames;
using cardGames.models;
using common.models;
using LocalServer;
using rummy;
using rummy.controllers;
using rummy.models;
using rummy.views;
using static rummy.models.SubVariant;

namespace Client.Tests;

public sealed class TableGraphicsTests : IDisposable
{
    private readonly TestWorld world = new();
    private readonly TestGame game;

    public TableGraphicsTests()
    {
        game = world.Join(SamplePlayer.Device);
        game.LogIn();
    }

    private static TableGraphicsLoader Loader => TableGraphicsLoader.Instance;

    public void Dispose() => world.Dispose();

    [Theory]
    [InlineData(Variant.Regular, C4P, "room5", "Wild")]
    [InlineData(Variant.Regular, C4P_3, "goWildest", "Wildest")]
    [InlineData(Variant.Regular, Turbo, "turbo", "Gin Rummy")]
    [InlineData(Variant.Go7, C4P_2, "7go", "7 Go")]
    [InlineData(Variant.Jokers, C4PQ, "jokersWild", "Wild Jokers")]
    [InlineData(Variant.Jokers, GinOnly, "jokers_ginOnly", "Gin Only")]
    [InlineData(Variant.Kalooki51, Regular, "rummy51", "Rummy 51")]
    [InlineData(Variant.KalookiClassic, Regular, "room5", "Classic")]
    [InlineData(Variant.Kalooki30, C4P_2, "goWilder", "Go Wilder")]
    [InlineData(Variant.KalookiClassicJokers4, Regular, "8jokers", "8 Jokers")]
    [InlineData(Variant.KalookiClassicJokers6, C4P_3, "8jokersWildest", "Wildest JKR")]
    public void AKindOfTableHasItsNameItsHostedFeltAndItsColours(Variant variant, SubVariant sub, string key, string name)
    {
        Loader.LoadTableSprites(new RummySitAndGoMatch { Variant = variant, SubVariant = sub, World_id = "5" });
        world.RunUntil(() => Loader.Loaded_table != null);
        Assert.EndsWith($"/{key}.jpg", Loader.Loaded_table);
        Assert.Contains(TablePictures.ArtNameOf(key), game.Host.Templates.Theme.VariantNames);
        Assert.Equal(name, TableNames.Of(variant, sub));
    }

    [Fact]
    public void AContractTableThatTheHeaderHasNoNameForIsLoggedAndStillNamed()
    {
        Assert.Equal("Go Wildest", TableNames.Of(Variant.Kalooki51, C4P_3));
        Assert.Contains("unimplemented sub variant", Assert.Single(game.Host.TakeErrors()).Text);
        Assert.Throws<ArgumentException>(() => TablePictures.KeyOf(new RummySitAndGoMatch { Variant = Variant.Kalooki51, SubVariant = Turbo }));
    }

    [Fact]
    public void TheBrandsFeltLiesThereUntilTheMatchsOwnArrivesAndAfterAFailure()
    {
        var screen = game.Host.Templates.Open("GinTableScreen", game.Host.Root);
        string Felt() => screen.GetBelow<TableGraphicsManager>()!.GetTableBG()!;
        var reports = 0;
        Loader.OnGraphicsLoaded += (loaded, _) => reports += loaded ? 1 : 0;
        world.Faults.Add(Fault.Delay(Target.Content("*oklahoma*"), 2));
        world.Faults.Add(Fault.Delay(Target.Content("*7go*"), 2));
        world.Faults.Add(Fault.Missing(Target.Content("*faceless*")));

        Load(Variant.Oklahoma);
        Assert.Equal(1, reports);
        world.Run(1);
        Assert.Equal(("table-kavrels", "oklahoma"), (Felt(), GameScenes.TableColors(game.Host)));
        world.RunUntil(() => Felt().EndsWith("oklahoma.jpg"));

        // Neither the last match's felt nor the late one of a search that was given up takes the place of the missing one.
        Load(Variant.Go7);
        Load(Variant.Faceless);
        world.Run(4);
        Assert.Equal(("table-kavrels", null, 3), (Felt(), GameScenes.TableColors(game.Host), reports));
        Assert.NotEmpty(game.Host.TakeErrors());

        static void Load(Variant variant)
        {
            var match = new RummySitAndGoMatch { Variant = variant };
            RummyModelManager.Instance.SetRummyMatch(match);
            Loader.LoadTableSprites(match);
        }
    }

    [Theory]
    [InlineData(Variant.Oklahoma, "", "Oklahoma")]
    [InlineData(Variant.Oklahoma, "quest.jpg", null)]
    [InlineData(Variant.Regular, "", null)]
    public void ATableWithSpecialRulesHasItsNameOnTheFeltUnlessAQuestBringsTheFelt(Variant variant, string feltOfQuest, string? name)
    {
        RummyModelManager.Instance.SetRummyMatch(new() { GameType = GameType.Gin, Variant = variant, OverideTableGraphic = feltOfQuest });
        var sign = game.Host.Templates.Open("GinTableScreen", game.Host.Root).GetBelow<TableGraphicsManager>()!.Sign!;
        Assert.Equal(name, sign.Active ? sign.GetBelow<Engine.Text>()!.Content : null);
    }

    [Fact]
    public void TheChosenDeckSurvivesTheWayToATableAndASheetThatLacksAPicture()
    {
        Assert.Equal("card-classic-spades-10 card-classic-diamonds-ace card-classic-clubs-2 card-joker-2 card-back-1", Faces());
        var changes = 0;
        DeckController.Instance.OnDeckChanged += () => changes++;
        DeckController.Instance.LoadDeck(new CardDeckModel { ID = "1000" });
        DeckController.Instance.LoadDeck(new CardDeckModel { ID = "1000" }, _ => Assert.Fail("The deck is installed already."));
        Loader.SetUseAltCards(true);
        Loader.LoadCardsGraphics();
        var broken = DeckSheet.BuiltIn("classic", back: "card-back-1");
        broken.Remove("Cards_51");
        Assert.False(DeckController.Instance.SetManagerViewSprites(broken));
        Assert.Single(game.Host.TakeErrors());
        Assert.Equal(("card-four-spades-10 card-four-diamonds-ace card-four-clubs-2 card-joker-2 card-back-2", 1), (Faces(), changes));
        Assert.All(Loader.Deck_images, art => Assert.True(game.Host.Pictures.Has(art)));

        static string Faces() => string.Join(' ', new CardsList("0SAD2C$J").Select(Loader.CardModelToSprite).Append(Loader.CardBack));
    }
}
