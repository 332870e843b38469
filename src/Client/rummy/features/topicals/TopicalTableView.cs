using cardGames;
using cardGames.models;
using common.ims;
using Engine;
using rummy.comm;
using rummy.models;

namespace rummy.views;

/// <summary>A table that counts for the timed event, in the event's popup.</summary>
[Element]
public sealed class TopicalTableView : Component
{
    private int imsIndexForButtonClick;
    private Action<int>? openTable;

    public Node collectiblesPlaceholder = null!;
    public Node content = null!;
    public Node felt = null!;
    public Text title = null!;
    public Text betAmount = null!;
    public Picture? logo;
    public Node targetPointsKavrels = null!;
    public Text targetPointsKavrelsTarget = null!;
    public Text targetPointsKavrelsMulti = null!;
    public Node targetPointsNonKavrels = null!;
    public Text targetPointsNonKavrelsTarget = null!;
    public TopicalLobbyRewardView topicalLobbyRewardView = null!;

    /// <summary>Holds the reward's view.</summary>
    public Node tag = null!;

    /// <summary>Fills the tiles with the tables that the event's message offers. Those left over stay empty.</summary>
    /// <param name="openTable">Gets the place of the table that the player chooses.</param>
    public static void Offer(TopicalTableView[] tiles, Action<int> openTable)
    {
        if (IMSController.Instance.GetTopicalZone() is not { } zone)
            return;
        foreach (var (index, (tile, match)) in tiles.Zip(RummyCommManager.Instance.GetRummyModelParser().ParseOfferedTables(zone)).Index())
        {
            tile.openTable = openTable;
            tile.Setup(match, index);
        }
    }

    /// <param name="imsIndex">The table's place in the message that offers it.</param>
    public void Setup(RummySitAndGoMatch? match, int imsIndex)
    {
        if (match == null)
            return;
        imsIndexForButtonClick = imsIndex;
        content.Active = true;
        felt.DestroyChildren();
        Host.Templates.Find("TopicalTableFelt", MatchLook.Of(match).Colors).Open(felt);
        title.Content = ModelManager.Instance.GetWorldById(match.World_id)?.GetName() ?? MatchLook.TitleOf(match);
        betAmount.Content = TableTerms.BuyInOf(match);
        targetPointsKavrels.Active = match.IsKavrelsMatch;
        targetPointsNonKavrels.Active = !match.IsKavrelsMatch;
        targetPointsKavrelsTarget.Content = targetPointsNonKavrelsTarget.Content = TableTerms.TargetOf(match);
        targetPointsKavrelsMulti.Content = $"{match.MaxMultiplier}x";
        collectiblesPlaceholder.DestroyChildren();
        collectiblesPlaceholder.Active = WorldViewManager.Instance.CollectibleTablePrefab.Open<CollectibleTableView>(collectiblesPlaceholder).UpdateDisplay(match);
        TableTerms.ShowVariantLogo(logo?.Node, match);
        tag.Active = topicalLobbyRewardView.UpdateDisplay(match);
    }

    public void OpenTableFromButton()
    {
        if (!NewTopicalsController.instance.isCurrentlyCollecting)
            openTable?.Invoke(imsIndexForButtonClick);
    }
}
