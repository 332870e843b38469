using System.Numerics;
using Engine;

namespace rummy.views;

/// <summary>A flight of the opponent's tile. The player may go on arranging his rack meanwhile.</summary>
public abstract class OppoTileFlight : TileFlight
{
    public double duration = .5;

    protected override bool IsPlayers => false;

    /// <summary>The tile shrinks away into the opponent's rack.</summary>
    protected override float EndScale => 0;

    protected override double SecondsFor(Vector2 way) => duration;
}

/// <summary>From the stock to the opponent's rack, face down.</summary>
public sealed class OppoDrawAnim : OppoTileFlight
{
    protected override void OnFlying(Tween flight)
    {
        OppoHandCardsInfo.Instance?.ShowTaking(flight);
        OppoDiscardAnim.CountAsPlaying(flight);
    }
}

/// <summary>From the pile to the opponent's rack.</summary>
public sealed class OppoPickUpAnim : OppoTileFlight
{
    protected override void OnFlying(Tween flight) => OppoHandCardsInfo.Instance?.ShowTaking(flight);
}

/// <summary>A joker from the board to the opponent's rack.</summary>
public sealed class OppoSwitchAnim : OppoTileFlight;

/// <summary>From the opponent's rack to the pile.</summary>
public sealed class OppoDiscardAnim : OppoTileFlight
{
    private static readonly PerHost<HashSet<object>> playing = new(() => []);

    /// <summary>Stands in <see cref="playing"/> for a discard that is known but not shown yet.</summary>
    private static readonly object ComingDiscard = new();

    /// <summary>True until every part of the opponent's move at the stock and the pile has ended. Both are closed meanwhile.</summary>
    public static bool IsPlaying => playing.Value.Count > 0;

    /// <summary>True while a part of that move can be seen.</summary>
    public static bool IsInSight => playing.Value.Any(part => part != ComingDiscard);

    protected override float EndScale => 1;

    /// <summary>Keeps <see cref="IsPlaying"/> true until the motion has finished or is cancelled.</summary>
    public static void CountAsPlaying(Motion motion)
    {
        var motions = playing.Value;
        motions.Add(motion);
        motion.WhenEnded(_ => motions.Remove(motion));
    }

    /// <summary>Keeps <see cref="IsPlaying"/> true between the opponent's draw and a discard that has come in the same message.</summary>
    public static void SetDiscardComing(bool isComing)
    {
        if (isComing)
            playing.Value.Add(ComingDiscard);
        else
            playing.Value.Remove(ComingDiscard);
    }

    public static void ResetIsPlaying() => playing.Value.Clear();

    protected override void OnFlying(Tween flight)
    {
        OppoHandCardsInfo.Instance?.ShowDiscarding();
        CountAsPlaying(flight);
    }
}
