using cardGames;
using common;
using common.comm;
using common.ims.model;
using common.models;
using Engine;

namespace Gallery.popups;

/// <summary>Every popup that features fill with words of their own.</summary>
public sealed class MessagesScene : GalleryScene
{
    private const string News = "The sea album has closed, and a new one opens tonight. Packs that you have not opened yet stay with you; "
        + "their cards go into the new album. Double cards have been changed into stars, and each full set has paid its prize. "
        + "Look into the album to see which cards you begin with.";

    private static CardGamesPopupManager Popups => CardGamesPopupManager.Instance!;

    public override void Build(Stage stage)
    {
        stage.Open("Lobby");
        Popups.ShowMessagePopup("The table is full.", AddMode.ShowAndRemove);
        stage.Step("Question", () => Popups.ShowQuestionPopup(AddMode.ShowAndRemove, "Leave the table?", "Your entry of 2,500 coins is lost if you go now.", "Stay", "Leave", null, null));
        stage.Step("Question with goods", () => Popups.ShowQuestionWithGoodsOverPopups("Leave your reward?", "It is lost if you go now.", "Stay", "Leave",
            Popups.HideQuestionOverPopups, Popups.HideQuestionOverPopups, Goods(), 1));
        stage.Step("The same without", () => Popups.ShowQuestionWithGoodsOverPopups("Leave your reward?", "There is nothing to lose.", "Stay", "Leave",
            Popups.HideQuestionOverPopups, Popups.HideQuestionOverPopups, new(), 1));
        stage.Step("Answer it", Popups.HideQuestionOverPopups);
        stage.Step("Three buttons", () => Popups.ShowGenericPopup(AddMode.ShowAndRemove, "A new season", "A new album opens tonight.", "Albums start again", "Read more", null, "Look", null, "Later", null));
        stage.Step("A long text", () => Popups.ShowGenericPopup(AddMode.ShowAndRemove, "A new season", News, "Albums start again", null, null, "Look", null, "Later", null));
        stage.Step("Without a title", () => Popups.ShowGenericPopup(AddMode.ShowAndRemove, null, "A new album opens tonight.", null, "OK", null, null, null, null, null));
        stage.Step("Disconnected", () => Popups.ShowForceDisconnectedPopup(Command.Reason.SocketDisconnected));
        stage.Step("The connection is back", PopupPorts.Current.TellReconnected);
        stage.Step("Something went wrong", () => Popups.ShowForceDisconnectedPopup(Command.Reason.S2SErrorDisconnected));
        stage.Step("Other device", () => Popups.ShowForceDisconnectedPopup(Command.Reason.ConnectedFromAnotherDevice));
        stage.Step("Reward", Reward);
        stage.Step("Purchase under way", () => Popups.ShowPurchaseAutoMessagePopup("Wait for it...\nSomething exciting is coming right up!", 4, AddMode.ShowAndRemove));
        stage.Step("Message that goes", () => Popups.ShowAutoMessagePopup("Log Sent", 1, AddMode.ShowAndKeep));
        stage.Step("Wait", () => Popups.ShowWaitingIndication(true, 3));
        stage.Step("Next round", () =>
        {
            var popup = stage.Open<BetweenRoundsPopup>();
            popup.Init(5);
            Popups.AddPopup(popup.Node, AddMode.ShowAndRemove);
        });
        stage.Step("Error", () => Popups.ShowErrorMessagePopup("The cards of this table can't be read.", "RummyTable.Deal: 11 cards where 10 belong\nTableController.Begin\nCommandsManager.Execute"));
        stage.Step("Close the error", () => stage.Host.Click(Popups.m_error_message.Node.Find("OK")!));
        stage.Step("Maintenance", Popups.ShowMaintenancePopup);

        void Reward()
        {
            var popup = stage.Open<RewardPopupBase>();
            popup.PlaySoundAction = () => stage.Host.SoundCues.Play("CollectBonus");
            popup.Init(Goods(), new() { CoinsValue = 500 });
            Popups.AddPopup(popup.Node, AddMode.ShowAndRemove);
        }
    }

    private static IMSGoodsList Goods() => new()
    {
        CoinsValue = 5000,
        Packs = { new(quantity: 2) },
        Vouchers = { Voucher(500) },
        MiniGameGems = { new(1, 15) },
        InventoryItems = { 7 },
    };

    private static VouchersGroup Voucher(int value)
    {
        var group = new VouchersGroup();
        group.AddVoucher(new(value));
        return group;
    }
}
