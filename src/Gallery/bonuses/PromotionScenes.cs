/*
 * Three scenes built on MessageScene, which takes the names of the messages to show. The first
 * passes an empty name and reaches its popups by running the actions of banner zones; the others
 * list their samples in the constructor call, and one also prepares the inventory.
 */
using cardGames;
using cardGames.models;
using common;
using common.ims;
using Gallery.messaging;
using LocalServer;

namespace Gallery.bonuses;

/// <summary>The popups behind the carousel's pages, the jokers' tab and the challenge button, and the variant room.</summary>
public sealed class PromotionsScene() : MessageScene("")
{
    public override void Build(Stage stage)
    {
        base.Build(stage);
        // The zone's id is the name with "-banner" added, "tip-banner" for example; a step needs
        // that zone to exist when it runs.
        foreach (var zone in new[] { "tip", "welcome-gift", "table-of-the-day", "jokers", "challenge" })
            stage.Step(zone, () => IMSController.Instance.ExecuteAction(IMSController.Instance.FindIZoneById(zone + "-banner")!));
        stage.Step("Variant room", () => CardGamesPopupManager.Instance.ShowVariantRoom(AddMode.ShowAndRemove, close_delegate: null));
    }
}

public sealed class PromotionSamplesScene() : MessageScene(
    "bonus-version-3", "bonus-version-1", "open-cashier", "avatar-items", "tables-version-1", "tables-version-2", "plain-bundle")
{
    public override void Build(Stage stage)
    {
        // The item is added before the base method builds the messages, so that they meet a player
        // who already owns it.
        ModelManager.Instance.Inventory.AddItem($"{PromotionShowcase.OwnedItem}");
        base.Build(stage);
    }
}

public sealed class PromotionPicturesScene() : MessageScene(
    "picture-simple", "picture-simple-2", "picture-simple-3", "picture-single-line-1", "picture-single-line-2", "picture-two-lines", "picture-offers-1",
    "picture-offers-2", "picture-offers-3", "picture-offers-4", "picture-bonus", "picture-item", "picture-close-l", "picture-close-w", "picture-close-n");
