using common;
using common.models;
using Engine;

namespace cardGames;

/// <summary>The boxes of coins and gems that flights aim at. They belong to a scene, so each reads as null once that scene is gone.</summary>
public abstract partial class CardGamesPopupManager
{
    /// <summary>What flies towards a box, one for each coin, gem and so on.</summary>
    public Template CoinTrail { get; set; } = null!;
    public Template GemTrail { get; set; } = null!;
    public Template XPTrail { get; set; } = null!;

    /// <summary>The scene's own box, to which <see cref="RevertCoinBox"/> returns.</summary>
    public Node? m_lobby_coins_box { get => Living(field); set; }

    /// <summary>The box in use.</summary>
    public Node? Lobby_coins_box { get => Living(field); private set; }

    public BalanceCoinTextbox? Lobby_coins_balance { get => Living(field); set; }

    public Animator? Lobby_coins_animator { get => Living(field); set; }

    public virtual Node? Lobby_flight_target { get => Living(field); set; }

    public Node? m_lobby_Gems { get => Living(field); set; }

    public BalanceCoinTextbox? Lobby_Gems_Balance { get => Living(field); set; }

    /// <param name="coinBox">Has a "CoinsText" and a "CoinsIconDummy" somewhere below it. Null changes nothing.</param>
    public virtual void SetCoinBox(Node? coinBox)
    {
        if (coinBox == null)
            return;
        Lobby_coins_box = coinBox;
        Lobby_flight_target = null;
        if (coinBox.Find("CoinsText") is not { } text)
        {
            Host.Log.Warning("lobby coins box not found but is expected to be here. null exceptions may occure.");
            return;
        }
        Lobby_coins_balance = text.Get<BalanceCoinTextbox>();
        Lobby_coins_animator = coinBox.Get<Animator>();
        Lobby_flight_target = coinBox.Find("CoinsIconDummy");
    }

    /// <summary>The box follows the player's coins by itself. Whoever lets some fly there holds them back until then, see <c>CoinHold</c>.</summary>
    protected override void OnLateUpdate()
    {
        if (Player is { } player)
            Lobby_coins_balance?.Amount = player.ShownCoins;
    }

    /// <summary>
    /// For coins that have just come and fly later: keeps them out of the box until then, or until their owner is gone.
    /// Those that another answer has brought before are in the box already, and stay there.
    /// </summary>
    public CoinHold? HoldCoins(TreeObject owner, long coins) => Player?.TakeUnseenCoins(owner, coins, shown: Lobby_coins_balance?.Amount ?? 0);

    public void RevertCoinBox() => SetCoinBox(m_lobby_coins_box);

    /// <summary>Lets go of the boxes of a header that is being destroyed, so that they don't keep their scene in memory, and returns to the scene's own.</summary>
    public void ReleaseBoxesOf(Node header)
    {
        bool IsGone(Node? part) => part == null || part.IsWithin(header);

        if (IsGone(m_lobby_coins_box))
            m_lobby_coins_box = null;
        if (IsGone(m_lobby_Gems))
        {
            m_lobby_Gems = null;
            Lobby_Gems_Balance = null;
        }
        if (!IsGone(Lobby_coins_box))
            return;
        Lobby_coins_box = Lobby_flight_target = null;
        Lobby_coins_balance = null;
        Lobby_coins_animator = null;
        RevertCoinBox();
    }

    /// <summary>Lifts the box of coins above the popups and their darkness, or puts it back.</summary>
    public virtual void SetCoinBoxOnTop(bool on_top) => Lift(Lobby_coins_box, on_top);

    /// <summary>The same for the gems, whose button does not react while they are lifted.</summary>
    public virtual void SetGemOnTop(bool on_top)
    {
        Lift(m_lobby_Gems, on_top);
        m_lobby_Gems?.GetBelow<Button>()?.Reacts = !on_top;
    }

    private static void Lift(Node? box, bool onTop)
    {
        if (box == null)
        {
            LoggerController.Warning("no lobby coins box canvas found, it might be an error");
            return;
        }
        var canvas = box.Get<Canvas>() ?? box.Add<Canvas>(added => added.Order = Depths.LiftedBox);
        canvas.Enabled = onTop;
        box.Get<Group>()?.IgnoresGroups = onTop;
    }

    private static T? Living<T>(T? part) where T : TreeObject => part.IsAlive() ? part : null;
}
