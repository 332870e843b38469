using System.Text.Json.Nodes;
using cardGames.models;
using common;
using common.controllers.purchase;
using common.ims;
using common.ims.views;
using Engine;
using LocalServer;

namespace Gallery;

/// <summary>Gives messages to a game that is logged in, without another login.</summary>
public static class SampleMessages
{
    /// <summary>Replaces the game's messages by those of a login that has got this sample of the server.</summary>
    /// <param name="sample">Empty for the usual messages.</param>
    public static void GiveSample(this TestGame game, string sample)
    {
        var backend = game.World.Backend;
        var answer = new JsonObject();
        backend.Visit(ModelManager.Instance.GetUser()!.GetID(), visit =>
        {
            var messages = backend.Get<Messages>();
            messages.Sample = sample;
            messages.AtLogin(visit, answer);
        });
        IMSController.Instance.ClearEvents();
        Deliver(answer["ims"]!.ToJsonString());
        PurchaseController.Instance.UpdatePurchaser(ModelManager.Instance.GetCashier());
    }

    public static void Deliver(string json) => IMSController.Instance.ParseIMSData(JsonNode.Parse(json)!.AsObject(), fireChangeEvent: true);

    /// <summary>For a player without a game: he goes to the lobby, and sees what this delivery opens there.</summary>
    public static void SeeAll(this TestWorld world, Visit visit, JsonNode delivery)
    {
        var decisions = delivery["evs"]!.AsObject().SelectMany(entry => entry.Value!["des"]!.AsArray());
        foreach (var zone in decisions.SelectMany(decision => decision!["iZs"]!.AsArray()))
            world.Backend.Get<MessageTracking>().See(visit, $"{zone}");
    }

    public static PopupBase? OpenStore(OpenType openType = OpenType.OTHER, bool onGemPage = false) =>
        PopupManager.Instance.ShowCashierIMSPopup(AddMode.ShowAndRemove, onGemPage, openGemsStoreFromMiniGame: false, openType);

    /// <summary>False while a popup or a banner below this node shows its loading sign.</summary>
    public static bool HasLoadedMessages(this Node root) =>
        root.GetBelow<IMSLoader>(onlyActive: true) == null
        && root.AllBelow<IMSTemplatePopup>(onlyActive: true).All(popup => !popup.m_loader.Active)
        && root.AllBelow<IMSBannerViewBase>().All(view => view.m_loader is not { IsActive: true });
}
