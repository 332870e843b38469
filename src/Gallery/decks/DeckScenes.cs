/*
 * Opens the popups for choosing, first getting and unpacking card decks, as the sample player. Two
 * scenes ask the popup manager directly, while the third awards a deck through DeckController and
 * waits for the popup that follows.
 */
using cardGames;
using cardGames.comm;
using cardGames.views.popups;
using common;
using common.models;
using LocalServer;

namespace Gallery.decks;

public abstract class DeckPopupScene : GalleryScene
{
    public override string Player => SamplePlayer.Device;

    protected static CardGamesPopupManager Popups => CardGamesPopupManager.Instance;

    /// <summary>The deck as the client reads it from the server's record.</summary>
    public static CardDeckModel ModelOf(DeckDesign design) => CardGamesCommManager.Parser.ParseCardDeckModelData(DeckDesign.Describe(design.Id));
}

public sealed class CardDeckSelectionPopupScene : DeckPopupScene
{
    public override void Build(Stage stage)
    {
        var popup = Popups.ShowCardDeckSelectionPopup(AddMode.ShowAndRemove, newDeck: null)!;
        // The popup exists before its content is on show, so the scene is complete only once the
        // container is active.
        stage.IsComplete = () => popup.m_container.Active;
        stage.Step("Next page", popup.Button_NextPage);
    }
}

public sealed class ShowInitialDeckPopupScene : DeckPopupScene
{
    public override void Build(Stage stage) => Popups.ShowInitialCardDecksPopup(AddMode.ShowAndRemove);
}

public sealed class NewDeckOpeningPopupScene : DeckPopupScene
{
    public override void Build(Stage stage)
    {
        DeckController.Instance.NewDeckAwarded(ModelOf(DeckDesign.Seaside));
        stage.IsComplete = () => Popups.IsPopupShown;
        // The open popup is looked up at each press; if it is of another kind, or there is none,
        // nothing happens.
        stage.Step("Open", () => (Popups.GetOpenPopup as NewDeckOpeningPopup)?.OpenDeckClicked());
        stage.Step("Continue", () => (Popups.GetOpenPopup as NewDeckOpeningPopup)?.ContinueClicked());
    }
}
