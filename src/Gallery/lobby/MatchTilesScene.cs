/*
 * Lays out a shelf with one captioned tile for each kind of match, and rebuilds it for every step.
 * ShowAll takes new matches from Kinds, lets a step change them, opens the prefab that MatchLook
 * picks, and decorates the finished tile. The limits used in the steps are chosen against the
 * player from SampleLobby.AddPlayer, who has level 16 and 212,480 coins. World, buy-in, place and
 * features all follow from the index of a kind, so moving an entry in Kinds changes how its tile
 * looks.
 */
using common.models;
using Engine;
using rummy.models;
using rummy.views;

namespace Gallery.lobby;

/// <summary>Every kind of table, in each of a tile's states.</summary>
public sealed class MatchTilesScene : GalleryScene
{
    /// <summary>
    /// ShowAll indexes this with index % 7, so it needs at least seven entries.
    /// </summary>
    private static readonly int[] buyIns = [500, 1_000, 2_500, 5_000, 10_000, 250_000, 7_500_000];

    public override void Build(Stage stage)
    {
        SampleLobby.AddPlayer();
        var shelf = stage.Open("TileShelf");
        ShowAll();
        stage.Step("With all features", () => ShowAll(decorate: AddFeatures));
        // The sample player has level 16, so a minimum of 40 is out of reach.
        stage.Step("Level too low", () => ShowAll(match => match.Min_level = 40));
        stage.Step("Not open yet", () => ShowAll(match => match.Min_level = -1));
        // The player's 212,480 coins exceed this limit of 100,000.
        stage.Step("Balance too high", () => ShowAll(match => match.Max_Balance = 100_000));
        stage.Step("Open", () => ShowAll());

        // Runs change before the tile is initialised, since Init reads the match, and decorate
        // after it, since that works on the tile's own views. Kinds creates new matches on each
        // call, so a change made for one step doesn't reach the next.
        void ShowAll(Action<RummySitAndGoMatch>? change = null, Action<MatchView, int>? decorate = null)
        {
            shelf.DestroyChildren();
            foreach (var (index, (caption, match)) in Kinds().Index())
            {
                // With 14 kinds, each world and buy-in occurs twice. Index 9, for example, gets
                // world "3" and a buy-in of 2,500.
                match.World_id = $"{index % 7 + 1}";
                match.Buy_in = buyIns[index % 7];
                change?.Invoke(match);
                var cell = stage.Host.Templates.Open("TileShelfCell", shelf);
                cell.Find("Caption")!.Get<Text>()!.Content = caption;
                var tile = WorldViewManager.Instance.TilePrefab(MatchLook.Of(match)).Open<MatchView>(cell.Find("Place")!);
                tile.Init(match, place: index % 5);
                // Asked only after change has run, so the limits set by a step count.
                if (match.IsLocked())
                    tile.LockMatch();
                decorate?.Invoke(tile, index);
            }
        }
    }

    private static (string Caption, RummySitAndGoMatch Match)[] Kinds() =>
    [
        ("by points", Table(target: 20, top: 2)),
        ("by rounds", Table(rounds: 3, top: 1.5f)),
        ("one round", Table(target: 1, rounds: 1, top: 3)),
        ("coins for points", Table(target: 20, kind: SubVariant.C4P)),
        ("wilder", Table(target: 20, kind: SubVariant.C4P_2)),
        ("wild, kavrels", Table(target: 40, kind: SubVariant.C4P, top: 4)),
        ("wild, jokers", Table(target: 100, kind: SubVariant.C4P, variant: Variant.Jokers, top: 5)),
        ("turbo", Table(target: 1, kind: SubVariant.Turbo, top: 3)),
        ("a Gin variant", Table(target: 50, variant: Variant.Oklahoma, top: 2)),
        ("Contract", Table(GameType.Contract, rounds: 5, variant: Variant.KalookiClassic)),
        ("a Contract variant", Table(GameType.Contract, target: 100, variant: Variant.Kalooki51, top: 2)),
        ("tiles", Table(GameType.Tessora, rounds: 3, variant: Variant.KalookiClassic)),
        ("tiles, one round", Table(GameType.Tessora, rounds: 1, variant: Variant.KalookiClassic, top: 2)),
        ("tiles, wild", Table(GameType.Tessora, rounds: 3, kind: SubVariant.C4P, variant: Variant.KalookiClassicJokers8)),
    ];

    /// <summary>
    /// A positive number of rounds decides the win type, even if a target is given too: "one round"
    /// has both and is won by rounds. A top above 1 adds two kavrel steps, so top 2 gives
    /// thresholds 10 and 30 with multipliers 1 and 2; the default of 1 leaves both lists empty.
    /// Only the two C4P kinds get a factor for points.
    /// </summary>
    private static RummySitAndGoMatch Table(
        GameType game = GameType.Gin, int target = 0, int rounds = 0, SubVariant kind = SubVariant.Regular, Variant variant = Variant.Regular, float top = 1) => new()
        {
            GameType = game,
            Variant = variant,
            SubVariant = kind,
            WinType = rounds > 0 ? WinType.Rounds : WinType.Points,
            Target = target,
            NumOfRounds = rounds,
            KavrelsThresholds = top > 1 ? [10, 30] : [],
            KavrelsMultipliers = top > 1 ? [1, top] : [],
            Coins4PointsFactor = kind is SubVariant.C4P or SubVariant.C4P_2 ? 2_500 : 0,
        };

    /// <summary>Sets by hand what the features' controllers would.</summary>
    private static void AddFeatures(MatchView tile, int index)
    {
        var rewards = tile.m_matchRewardsView;
        // The second argument of Range is a count, not an end: index 0 gives [2], and index 3
        // gives [2, 3, 4, 5].
        var packs = new CollectiblesConfigModelDefliterEdition
        {
            Rarity = [.. Enumerable.Range(2, index % 4 + 1)],
            NumberOfGuaranteedPacks = index % 5,
            HasCardsBonus = index == 4,
            HasKavrelsBoost = index == 5,
            RarityBoostType = 5,
            RarityMania = index == 6 ? 1 : 0,
        };
        rewards.m_collectibleTableView.SetPacksView(packs, isLocked: false);
        rewards.ShowBadge(rewards.m_collectibleTableView, true);
        rewards.m_questLobbyRewardView.text.Content = "3x";
        // The remainder by 3 deals out three features, so each tile has exactly one of them: the
        // daily mission icon at 0, the quest badge at 1, the topical badge at 2.
        rewards.ShowBadge(rewards.m_questLobbyRewardView, index % 3 == 1);
        rewards.topicalLobbyRewardView.quantityText.Content = "1.5x";
        rewards.ShowBadge(rewards.topicalLobbyRewardView, index % 3 == 2);
        tile.ContestIcon.Active = index % 2 == 1;
        tile.dailyMissionIcon.Active = index % 3 == 0;
        // Only indexes 0, 4, 8 and 12 go on to get vouchers.
        if (index % 4 != 0)
            return;
        var vouchers = new VouchersGroup();
        // Both vouchers carry the tile's own buy-in, for example 10,000 at index 4.
        vouchers.AddVoucher(new("first", DateTime.MaxValue, tile.RummyMatch.Buy_in));
        vouchers.AddVoucher(new("second", DateTime.MaxValue, tile.RummyMatch.Buy_in));
        tile.ShowVouchers(vouchers);
    }
}
