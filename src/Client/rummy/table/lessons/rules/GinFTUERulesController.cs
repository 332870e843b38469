using cardGames;
using cardGames.models;
using common;
using Engine;
using rummy.models;
using rummy.rules;
using rummy.views;

namespace rummy.controllers;

/// <summary>
/// Hides the features around the Gin table from a beginner, and later shows three tooltips once each. Those belong to the newer arms
/// of the experiment on the first games.
/// </summary>
[Element]
public sealed class GinFTUERulesController : Component
{
    private const int LastGameOfBeginner = 5;
    private const int LastGameWithTooltips = 20;
    private const int FullHand = 11;

    public Template firstGinTooltip = null!;
    public Template secondRoundTooltip = null!;
    public Template bestSortTooltip = null!;
    public Template maxRoundsTooltip = null!;

    /// <summary>The ring around <see cref="header_target_points"/>.</summary>
    public Template circle = null!;

    public Node header_target_points = null!;

    /// <summary>What a beginner is spared. The table's strip asks <see cref="IsForBeginner"/>, because the end of the match shows it again.</summary>
    public List<Node> metas = [];

    private bool didSortRuleRun;
    private bool killSwitch;
    private bool withinGamesPlayedRange;

    /// <summary>Null while no Gin table is on screen.</summary>
    public static GinFTUERulesController? Instance => Singles.Find<GinFTUERulesController>();

    public bool IsForBeginner { get; private set; }

    /// <summary>How many cards of the hand are marked as parts of melds.</summary>
    public int cardsInMeld { get; set; }

    private static ServerPlayerStateController Flags => ServerPlayerStateController.Instance;

    /// <summary>Called at the deal of every round but the first.</summary>
    public void SecondRound()
    {
        cardsInMeld = 0;
        if (!IsDue("FTUE2ndRound") || RummyModelManager.Instance.ActiveRummyMatch?.WinType == WinType.Rounds)
            return;
        Show(secondRoundTooltip, "FTUE2ndRound");
        circle.Open(header_target_points);
    }

    public void MaxRounds()
    {
        if (IsDue("FTUEMaxRounds"))
            Show(maxRoundsTooltip, "FTUEMaxRounds");
    }

    public void BestSort(Card card, bool fromDeck)
    {
        if (IsDue("FTUEBestSort") && !didSortRuleRun && !IsBestSort())
            PriorityManager(bestSortTooltip);
    }

    /// <summary>True if sorting would put no more cards into melds.</summary>
    public bool IsBestSort() => HandView.Instance is not { } hand
        || RummyHandToolsGin.ArrangeOptimalHand(hand.GetCardsInHand(updateModel: false), isDiscarding: false).Leftovers.Count >= FullHand - cardsInMeld;

    /// <summary>The tooltip of a first gin sends the others away. That of the sort button waits for a quiet moment instead.</summary>
    public void PriorityManager(Template template)
    {
        if (template == firstGinTooltip)
        {
            Node.Children.Each(tooltip => tooltip.Get<Animator>()?.SetTrigger("Exit"));
            firstGinTooltip.Open(Node);
        }
        else if (!Node.Children.Any(tooltip => tooltip.Active))
        {
            didSortRuleRun = true;
            Show(bestSortTooltip, "FTUEBestSort");
        }
    }

    protected override void OnCreated()
    {
        Singles.Newest(this);
        var gamesPlayed = GameController.GamesPlayedOf(GameType.Gin);
        withinGamesPlayedRange = gamesPlayed is > LastGameOfBeginner and <= LastGameWithTooltips;
        IsForBeginner = gamesPlayed <= LastGameOfBeginner;
        if (IsForBeginner)
            metas.ForEach(Hide);
        var game = GameController.Instance;
        var hasTooltips = game.HasNewLessons;
        killSwitch = !hasTooltips || LocalDataController.instance.GetSettingAsBool("FTUERulesKillSwitch", false);
        if (!withinGamesPlayedRange || !hasTooltips || game.currentTable?.GetPlayer(GameController.CLIENT) is not { } player)
            return;
        player.OnCardAddedToHand += BestSort;
        AtEnd(() => player.OnCardAddedToHand -= BestSort);
    }

    private static void Hide(Node meta)
    {
        var group = meta.GetOrAdd<Group>();
        group.Opacity = 0;
        group.Reacts = group.Blocks = false;
        meta.Active = false;
    }

    private bool IsDue(string flag) => !killSwitch && withinGamesPlayedRange && Flags.GetInt(flag, 0) == 0;

    private void Show(Template tooltip, string flag)
    {
        Flags.Set(flag, Flags.GetInt(flag, 0) + 1);
        tooltip.Open(Node);
    }
}
