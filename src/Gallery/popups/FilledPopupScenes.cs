/*
 * Opens popups whose content comes from code, a scene for each kind. Build shows a first state at
 * once and adds steps for the others, such as many goods, none, or another progress. Two scenes
 * share their opening code as internal static methods, which MessagesScene calls too.
 */
using cardGames;
using common;
using common.comm;
using common.ims.model;

namespace Gallery.popups;

// Popups whose templates are empty until the game fills them.

public sealed class DisconnectPopupScene : GalleryScene
{
    public override void Build(Stage stage)
    {
        var popups = PopupManager.Instance;
        popups.ShowForceDisconnectedPopup(Command.Reason.SocketDisconnected);
        // Takes the steps from the enum, so a new reason gets one by itself. For the label,
        // "S2SErrorDisconnected" becomes "ServerErrorDisconnected" before Words handles it.
        foreach (var reason in Enum.GetValues<Command.Reason>())
            stage.Step(Words(reason.ToString().Replace("SGD_", "").Replace("S2S", "Server")), () => popups.ShowForceDisconnectedPopup(reason));
    }
}

public sealed class QuestionWithGoodsPopupScene : GalleryScene
{
    public override void Build(Stage stage)
    {
        var popups = PopupManager.Instance;
        Ask(SampleGoods.Some());
        stage.Step("Many goods", () => Ask(SampleGoods.Many()));
        stage.Step("No goods", () => Ask(new()));

        // Both answers just hide the question, so the steps can ask again.
        void Ask(IMSGoodsList goods) => popups.ShowQuestionWithGoodsOverPopups("Leave your reward?", "It is lost if you go now.", "Stay", "Leave",
            popups.HideQuestionOverPopups, popups.HideQuestionOverPopups, goods, 1);
    }
}

public sealed class RewardPopupBaseScene : GalleryScene
{
    public override void Build(Stage stage)
    {
        Give(stage, SampleGoods.Some());
        stage.Step("Many goods", () => Give(stage, SampleGoods.Many()));
        // The goods are empty here, which leaves the 500 coins that Give adds in any case.
        stage.Step("Coins alone", () => Give(stage, new()));
    }

    /// <summary>
    /// Opens a new popup for each call. The sound and the goods are set before the popup manager
    /// gets it, so it is filled by the time it is shown.
    /// </summary>
    internal static void Give(Stage stage, IMSGoodsList goods)
    {
        var popup = stage.Open<RewardPopupBase>();
        popup.PlaySoundAction = CardGamesSoundsController.Instance.CollectBonus;
        popup.Init(goods, new() { CoinsValue = 500 });
        PopupManager.Instance.AddPopup(popup.Node, AddMode.ShowAndRemove);
    }
}

public sealed class LoadingAssetPopupScene : GalleryScene
{
    public override void Build(Stage stage)
    {
        // No address is given, so the progress is moved by hand in the steps below.
        var popup = CardGamesPopupManager.Instance.ShowLoadingAssetPopup(null, null, null, null);
        popup.UpdateProgress(.4567f);
        stage.Step("Nothing yet", () => popup.UpdateProgress(0));
        stage.Step("All of it", () => popup.UpdateProgress(1));
    }
}

public sealed class ErrorMessagePopupScene : GalleryScene
{
    public override void Build(Stage stage)
    {
        Show();
        stage.Step("Again", Show);
    }

    /// <summary>
    /// The trace is fixed sample text and nothing is thrown. Its indentation is cut at the closing
    /// quotes, so the first line starts at the margin and the others keep three spaces.
    /// </summary>
    internal static void Show() => CardGamesPopupManager.Instance.ShowErrorMessagePopup("The cards of this table can't be read.", """
        InvalidDataException: 11 cards where 10 belong
           at RummyTable.Deal(List<Card> cards)
           at TableController.Begin(Match match)
           at TableController.<OnDeal>b__12_0()
           at CommandsManager.Execute(Command command)
           at CommandsManager.OnUpdate()
           at Host.RunStep()
        """);
}

public sealed class SimplePopupScene : GalleryScene
{
    public override void Build(Stage stage)
    {
        // The template is handed over as a plain node, without a popup class to fill it, and each
        // call opens a new one.
        void Open() => PopupManager.Instance.AddPopup(stage.Open("AboutVouchers"), AddMode.ShowAndRemove);
        Open();
        // The step has no effect if no popup is open.
        stage.Step("Close", () => PopupManager.Instance.GetOpenPopup?.CloseButtonClicked());
        stage.Step("Open again", Open);
    }
}
