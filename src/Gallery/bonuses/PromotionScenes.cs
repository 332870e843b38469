using cardGames;
using common;
using common.ims;
using Gallery.messaging;

namespace Gallery.bonuses;

/// <summary>The popups behind the carousel's pages, the jokers' tab and the challenge button, and the variant room.</summary>
public sealed class PromotionsScene() : MessageScene("")
{
    public override void Build(Stage stage)
    {
        base.Build(stage);
        foreach (var zone in new[] { "tip", "table-of-the-day", "jokers", "challenge" })
            stage.Step(zone, () => IMSController.Instance.ExecuteAction(IMSController.Instance.FindIZoneById(zone + "-banner")!));
        stage.Step("Variant room", () => CardGamesPopupManager.Instance.ShowVariantRoom(AddMode.ShowAndRemove, close_delegate: null));
    }
}
