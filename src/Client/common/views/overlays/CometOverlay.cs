using System.Collections;
using System.Numerics;
using cardGames;
using cardGames.models;
using common.models;
using Engine;
using Velmora.Bits.Minigame;

namespace common;

/// <summary>One flight of coins, gems or experience to their box, whose number counts up as they land.</summary>
public sealed class CometOverlay : OverlayBase
{
    /// <summary>Seconds between the last landing and the end of the overlay, in which the trails die away.</summary>
    public const double COMET_TRAIL_DELAY = .5;

    private const double CountStepSeconds = .1;

    /// <summary>Flights that set off within this time are heard as one.</summary>
    private const double SecondsTogether = .1;

    private Action? m_comets_flight_done;
    private Func<bool>? m_block_adding_coins;
    private BalanceCoinTextbox? box;
    private CoinHold? hold;
    private long uncounted;
    private double? setOff;

    public override int Depth => Depths.OverlayOverPopups;

    /// <summary>For the layer: runs after the caller's own completion.</summary>
    public Action? Comets_flight_done2 { get; set; }

    /// <summary>Gems sound otherwise than coins.</summary>
    public bool FliesGems { get; set; }

    /// <summary>False if the caller plays another sound of the flight.</summary>
    public bool IsHeard { get; set; } = true;

    /// <summary>Popups take no presses until their coins have landed. A screen that must stay usable sets this to false.</summary>
    public bool BlocksInput { set => Node.Get<TouchArea>()!.Touchable = value; }

    /// <summary>For flights over the open lobby. What the player opens meanwhile covers the box, so the coins are in it at once.</summary>
    public void LeaveLobbyUsable()
    {
        BlocksInput = false;
        var popups = PopupManager.Instance;
        popups.OnPopupShown += EndFlight;
        AtEnd(() => popups.OnPopupShown -= EndFlight);

        void EndFlight(bool isShown)
        {
            if (isShown)
                m_manager?.HideOverlay(this);
        }
    }

    /// <param name="blockCoinsUpdate">While it returns true, the count adds nothing to the box.</param>
    public void SetCoinsBlocker(Func<bool>? blockCoinsUpdate) => m_block_adding_coins = blockCoinsUpdate;

    /// <param name="comet">One of the popup manager's trails, such as <see cref="CardGamesPopupManager.CoinTrail"/>.</param>
    /// <param name="text_object">Grows by <paramref name="amount"/> between the first landing and the last.</param>
    /// <param name="animation_controller">Gets the trigger "play" at each landing.</param>
    /// <param name="comet_scale_factor">How large each comet swells on its way; 1 for no pulse.</param>
    /// <param name="CometsFlightDone">
    /// Runs exactly once: at once for no comets, and also when the flight is cut off, as by a change of scene. The caller's nodes may be gone by then.
    /// </param>
    /// <param name="path_points">Points on the way, counted from the middle of the screen: x = 1 is its right edge, y = 1 its upper edge.</param>
    public void FlyComets(Template comet, int num_objects, Node start_object, Node target_object, double initial_delay = 0, double between_items_delay = .15,
        double flight_time = .75, BalanceCoinTextbox? text_object = null, long amount = 0, Animator? animation_controller = null,
        float comet_scale_factor = 2, double comet_scale_timing = .3, double comet_scale_delay = .3, Action? CometsFlightDone = null, params Vector2[] path_points)
    {
        m_comets_flight_done = CometsFlightDone;
        box = text_object;
        uncounted = amount;
        if (box != null && box == CardGamesPopupManager.Instance.Lobby_coins_balance)
        {
            hold = ModelManager.Instance.GetUser()?.TakeUnseenCoins(this, amount, box.Amount);
            hold?.IsFlying = true;
        }
        if (num_objects < 1)
        {
            m_manager?.HideOverlay(this);
            return;
        }
        var middle = Host.Root.Size / 2;
        var from = MiddleOf(start_object);
        Vector2[] way = [.. path_points.Select(point => middle + middle * new Vector2(point.X, -point.Y)), MiddleOf(target_object)];
        var lastLanding = initial_delay + (num_objects - 1) * between_items_delay + flight_time;
        Delay(initial_delay, PlayTrailSound);
        Delay(initial_delay + flight_time, () => Run(UpdateText(between_items_delay * (num_objects - 1))));
        for (var i = 0; i < num_objects; i++)
            Delay(initial_delay + i * between_items_delay, Launch);
        Delay(lastLanding + COMET_TRAIL_DELAY, () => m_manager?.HideOverlay(this));

        void Launch()
        {
            var flying = comet.Open(Node);
            flying.CanvasPosition = from;
            flying.FlyAlong(Route.Smooth(way), flight_time, Ease.In).Then(() => CometReachedEnd(flying, animation_controller));
            if (comet_scale_factor == 1 || flying.Find("Comet") is not { } head)
                return;
            head.Sequence(pulse =>
            {
                pulse.Insert(comet_scale_delay, head.ScaleTo(comet_scale_factor, comet_scale_timing / 2, Ease.Linear));
                pulse.Insert(comet_scale_delay + comet_scale_timing / 2, head.ScaleTo(1, comet_scale_timing / 2, Ease.Out));
            });
        }
    }

    public override void Close()
    {
        base.Close();
        ReportEnd();
    }

    // A change of scene destroys overlays without closing them.
    protected override void OnDestroyed()
    {
        if (!Host.IsEnding)
            ReportEnd();
    }

    /// <summary>The header shows new gems whenever a popup closes, so they may be in the box before they land.</summary>
    private long MostInBox => FliesGems && MiniGameModel.Instance is { ActivePlan: not null } game ? game.SecondaryItemCurrency.balance : long.MaxValue;

    private void PlayTrailSound()
    {
        setOff = Host.Time.Game;
        var flights = Node.Parent!.Children.Select(node => node.Get<CometOverlay>()).NotNull();
        if (!IsHeard || flights.Any(other => other != this && other.FliesGems == FliesGems && setOff - other.setOff < SecondsTogether))
            return;
        if (FliesGems)
            CardGamesSoundsController.Instance.GemWin();
        else
            CardGamesSoundsController.Instance.Coins_Trail();
    }

    private static Vector2 MiddleOf(Node node) => node.ToCanvas(node.Size / 2);

    private static void CometReachedEnd(Node comet, Animator? target)
    {
        if (target.IsAlive())
        {
            CardGamesSoundsController.Instance.Coins_Balance();
            target.SetTrigger("play");
        }
        comet.Destroy();
    }

    private IEnumerator UpdateText(double total_time)
    {
        var steps = Math.Max(1, (int)Math.Round(total_time / CountStepSeconds));
        var perStep = uncounted / steps;
        Count(uncounted - steps * perStep);
        for (var step = 0; step < steps; step++)
        {
            Count(perStep);
            yield return Wait.Seconds(CountStepSeconds);
        }
    }

    private void Count(long coins)
    {
        uncounted -= coins;
        if (m_block_adding_coins?.Invoke() == true)
            return;
        // The player's own box follows his coins. Gems, and coins without a player, are only added.
        if (hold != null)
            hold.Coins = Math.Max(0, hold.Coins - coins);
        else if (coins != 0 && box.IsAlive())
            box.Amount = Math.Min(box.Amount + coins, MostInBox);
    }

    private void ReportEnd()
    {
        StopRoutines();
        Count(uncounted);
        hold?.Coins = 0;
        var done = m_comets_flight_done + Comets_flight_done2;
        m_comets_flight_done = Comets_flight_done2 = null;
        Host.Raise(done);
    }
}
