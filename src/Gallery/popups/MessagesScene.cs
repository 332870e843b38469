/*
 * Shows the game's message popups one after another above a sample lobby. Build opens the first
 * message and adds a step for each further case: questions, generic popups with fewer buttons or a
 * long text, disconnections, rewards, messages that go by themselves, and errors. Most steps call
 * the popup manager directly, while the reward and the error reuse the code of their own scenes.
 * Some steps rely on the one before, so their order matters.
 */
using cardGames;
using common;
using common.comm;

namespace Gallery.popups;

/// <summary>Every popup that features fill with words of their own.</summary>
public sealed class MessagesScene : GalleryScene
{
    /// <summary>
    /// Long enough to wrap over many lines, with a line break of its own in the middle, to try the
    /// layout.
    /// </summary>
    private const string News = "The sea album has closed, and a new one opens tonight. Packs that you have not opened yet stay with you; "
        + "their cards go into the new album. Double cards have been changed into stars, and each full set has paid its prize. "
        + "Look into the album to see which cards you begin with.\nWhoever fills it before the season ends wins a deck of cards "
        + "that can't be had in any other way, and a frame for the portrait.";

    private static CardGamesPopupManager Popups => CardGamesPopupManager.Instance;

    public override void Build(Stage stage)
    {
        SampleLobby.Open(stage);
        Popups.ShowMessagePopup("The table is full.", AddMode.ShowAndRemove);
        stage.Step("Without a button", () => Popups.ShowMessagePopup("Looking for your table.", AddMode.ShowAndRemove, show_ok: false));
        // No actions are given for the two answers.
        stage.Step("Question", () => Popups.ShowQuestionPopup(
            AddMode.ShowAndRemove, "Leave the table?", "Your entry of 2,500 coins is lost if you go now.", "Stay", "Leave", null, null));
        // This question lies over the other popups, and both of its buttons get the method that
        // hides it.
        stage.Step("Question with goods", () => Popups.ShowQuestionWithGoodsOverPopups("Leave your reward?", "It is lost if you go now.", "Stay", "Leave",
            Popups.HideQuestionOverPopups, Popups.HideQuestionOverPopups, SampleGoods.Some(), 1));
        // Empty goods in the same popup show how it looks without a reward.
        stage.Step("The same without", () => Popups.ShowQuestionWithGoodsOverPopups("Leave your reward?", "There is nothing to lose.", "Stay", "Leave",
            Popups.HideQuestionOverPopups, Popups.HideQuestionOverPopups, new(), 1));
        // Calls what both buttons were given, so the question goes away without a click. It
        // belongs after the steps that ask.
        stage.Step("Answer it", Popups.HideQuestionOverPopups);
        // After the texts come three pairs of label and action. The actions are null here, and the
        // next two steps pass null for a label to leave a button out.
        stage.Step("Three buttons", () => Popups.ShowGenericPopup(
            AddMode.ShowAndRemove, "A new season", "A new album opens tonight.", "Albums start again", "Read more", null, "Look", null, "Later", null));
        stage.Step("A long text", () => Popups.ShowGenericPopup(AddMode.ShowAndRemove, "A new season", News, "Albums start again", null, null, "Look", null, "Later", null));
        // The title and the line beside it are null too, which leaves one text and one button.
        stage.Step("Without a title", () => Popups.ShowGenericPopup(AddMode.ShowAndRemove, null, "A new album opens tonight.", null, "OK", null, null, null, null, null));
        stage.Step("Disconnected", () => Popups.ShowForceDisconnectedPopup(Command.Reason.SocketDisconnected));
        stage.Step("Something went wrong", () => Popups.ShowForceDisconnectedPopup(Command.Reason.S2SErrorDisconnected));
        stage.Step("Other device", () => Popups.ShowForceDisconnectedPopup(Command.Reason.ConnectedFromAnotherDevice));
        stage.Step("Reward", () => RewardPopupBaseScene.Give(stage, SampleGoods.Some()));
        stage.Step("Purchase under way", () => Popups.ShowPurchaseAutoMessagePopup("Wait for it...\nSomething exciting is coming right up!", 4, AddMode.ShowAndRemove));
        // The one message here that is added with ShowAndKeep; the others that take a mode use
        // ShowAndRemove.
        stage.Step("Message that goes", () => Popups.ShowAutoMessagePopup("Log Sent", 1, AddMode.ShowAndKeep));
        stage.Step("Wait", () => Popups.ShowWaitingIndication(true, 3));
        stage.Step("Next round", () =>
        {
            // Opened and initialised by hand, then given to the manager, as the reward popup is.
            var popup = stage.Open<BetweenRoundsPopup>();
            popup.Init(5);
            Popups.AddPopup(popup.Node, AddMode.ShowAndRemove);
        });
        stage.Step("Error", ErrorMessagePopupScene.Show);
        // Must follow the error step directly, because it clicks the button of the popup opened
        // there and clears the way for the last one.
        stage.Click("OK", "Close the error");
        stage.Step("Maintenance", Popups.ShowMaintenancePopup);
    }
}
