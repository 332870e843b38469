/*
 * Shows the rule books of the brands and the rules popup for several variants. HowToPlayScene
 * forms the template's name from the brand and makes its steps from the book's length.
 * GameRulesPopupScene puts a match and its table into the model first, as ShowGameRules receives
 * only an add mode and no match.
 */
using common;
using rummy;
using rummy.models;
using rummy.views.popups;

namespace Gallery.lobby;

/// <summary>A game's book, page by page.</summary>
public abstract class HowToPlayScene(string brand) : GalleryScene
{
    public override void Build(Stage stage)
    {
        RummyModelManager.Instance.HasKavrelMatches = true;
        var popup = stage.Open($"HowToPlay{brand}Popup");
        PopupManager.Instance.AddPopup(popup, AddMode.ShowAndRemove);
        // The first page is open already, so a book of four pages gets three steps, named 2 to 4.
        for (var page = 2; page <= popup.Get<HowToPlayPopup>()!.book.Children.Count; page++)
            stage.Step($"Page {page}", () => stage.Host.PressButton("NextArrow"));
    }
}

public sealed class HowToPlayKavrelsPopupScene() : HowToPlayScene("Kavrels");

public sealed class HowToPlayBriskoPopupScene() : HowToPlayScene("Brisko");

public sealed class HowToPlayTessoraPopupScene() : HowToPlayScene("Tessora");

public sealed class GameRulesPopupScene : GalleryScene
{
    /// <summary>Shows the rules as at a table of this kind, which has no first card yet.</summary>
    public static GameRulesPopup Show(GameType game, Variant variant, int maxDeadwood = 7, string? firstCard = null)
    {
        var match = new RummySitAndGoMatch { GameType = game, Variant = variant };
        // A null firstCard leaves the round without a faced-up card; otherwise the string is
        // turned into a card.
        var table = new RummyTable(RummyTable.GIN_NUM_OF_PLAYERS, match) { FirstFacedUpCardInRound = firstCard == null ? null : new(firstCard) };
        table.SetMaximumDeadwood(maxDeadwood);
        RummyModelManager.Instance.SetRummyMatch(match);
        RummyModelManager.Instance.SetTable(table);
        return RummyPopupManager.Instance.ShowGameRules(AddMode.ShowAndRemove);
    }

    public override void Build(Stage stage)
    {
        Show(GameType.Gin, Variant.Oklahoma);
        foreach (var variant in new[] { Variant.GinOnly, Variant.Faceless, Variant.Go7, Variant.Jokers, Variant.JokersGinOnly })
            stage.Step(Words($"{variant}"), () => Show(GameType.Gin, variant));
        stage.Step("Rummy 51", () => Show(GameType.Contract, Variant.Kalooki51));
        // These pages turn the book that the step before opened, the one for Rummy 51.
        for (var page = 2; page <= 4; page++)
            stage.Step($"Page {page}", () => stage.Host.PressButton("NextArrow"));
    }
}
