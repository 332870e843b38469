using System.Numerics;
using common;
using Engine;
using Gallery;
using rummy.views;

namespace Benchmarks;

/// <summary>
/// Listens to a game in every step, and notes what no ear should meet: a sound that begins twice at once, one that is cut off by another, a piece that
/// lands at another time than its sound, and whatever is heard while the player has switched the sounds off.
/// </summary>
internal sealed class SoundWatch(Host host)
{
    /// <summary>In seconds. Eyes and ears take what is closer together for one event.</summary>
    private const double Near = .1;

    /// <summary>Seconds in which pieces that follow each other land as one meld, with one sound.</summary>
    private const double OneMeld = .5;

    /// <summary>In canvas units: a piece that has gone less far has only been put straight, and one that moves less in a step rests.</summary>
    private const float ShortestFlight = 200;
    private const float Rest = 2;

    /// <summary>The beginnings of what is heard when a piece lands.</summary>
    private static readonly string[] landings =
        ["card-place", "tile-place", "meld-", "tile-add", "tiles-laid", "tile-joker", "loose-card-down", "tile-counts", "tile-title"];

    /// <summary>The beginnings of what is heard for the whole way of the pieces, up to a second.</summary>
    private static readonly string[] ways = ["card-deal", "tile-deal", "tiles-top-row", "tiles-bottom-row", "cards-fold", "tiles-fold"];

    private sealed class Flight(Vector2 at)
    {
        public Vector2 At { get; set; } = at;
        public float Way { get; set; }
        public double LastMove { get; set; }
    }

    private readonly List<(double Time, PlayingSound Sound)> begun = [];
    private readonly HashSet<PlayingSound> playing = [];
    private readonly Dictionary<SoundSource, PlayingSound?> sources = [];
    private readonly Dictionary<GamePieceView, Flight> pieces = [];
    private readonly Queue<(double Time, string Piece)> landed = [];
    private double lastLanding = double.NegativeInfinity;

    /// <summary>Gets the time of what was heard, in seconds of the game, and what it was.</summary>
    public event Action<double, string>? Heard;

    /// <summary>Gets the time and the name of each sound that can be heard.</summary>
    public event Action<double, string>? Begun;

    public int Count { get; private set; }

    public double Time => host.Time.Real;

    private static BaseTableAnimationView? Table => BaseTableAnimationView.Instance;

    /// <summary>Call it between two steps.</summary>
    public void Listen()
    {
        foreach (var sound in host.Sound.Sounds.Where(sound => sound.Volume > 0 && playing.Add(sound)))
            Begin(sound);
        playing.RemoveWhere(static sound => !sound.IsPlaying);
        begun.RemoveAll(sound => Time - sound.Time > 1);
        if (Singles.Find<SoundsController>() is not { } sounds)
            return;
        foreach (var source in sounds.EffectSources)
            Follow(source);
        FollowPieces();
        while (landed.TryPeek(out var landing) && Time - landing.Time > 2 * Near)
            Judge(landed.Dequeue());
    }

    private static string NameOf(PlayingSound sound) => Path.GetFileName(sound.Clip.Name);

    private void Begin(PlayingSound sound)
    {
        Count++;
        Begun?.Invoke(Time, NameOf(sound));
        var isOff = sound.Group == SoundGroup.Music ? StateController.Instance.GetMusicSetting() == 0 : StateController.Instance.GetSFXSetting() == 0;
        if (isOff)
            Heard?.Invoke(Time, $"{NameOf(sound)} is heard, though it is switched off");
        if (begun.Exists(other => other.Sound.Clip == sound.Clip && Time - other.Time < 1.5 * TestWorld.Frame))
            Heard?.Invoke(Time, $"{NameOf(sound)} begins twice at once");
        begun.Add((Time, sound));
    }

    private void Follow(SoundSource source)
    {
        var before = sources.GetValueOrDefault(source);
        sources[source] = source.Playing;
        if (before is { IsPlaying: false, HasFinished: false, Loop: false } && source.Playing is { } now && now != before)
            Heard?.Invoke(Time, $"{NameOf(now)} cuts off {NameOf(before)} after {before.Position:0.00} of {before.Clip.Length:0.00} s");
    }

    /// <summary>Pieces that fly to a hand are heard when they set off.</summary>
    private void FollowPieces()
    {
        var inHand = Table?.HandView.Pieces.ToHashSet() ?? [];
        var seen = Table == null ? [] : host.Root.AllBelow<GamePieceView>(onlyActive: true).Where(piece => !inHand.Contains(piece)).ToHashSet();
        foreach (var piece in seen)
        {
            var at = piece.Node.Middle;
            if (!pieces.TryGetValue(piece, out var flight))
                pieces[piece] = flight = new(at);
            var step = Vector2.Distance(at, flight.At);
            flight.At = at;
            if (step > Rest)
            {
                flight.Way += step;
                flight.LastMove = Time;
            }
            else
            {
                Land(piece, flight);
            }
        }
        foreach (var (piece, flight) in pieces.Where(each => !seen.Contains(each.Key)).ToList())
        {
            // The opponent's card gives way to the real one, which lies on the pile.
            if (!inHand.Contains(piece) && seen.Any(other => Vector2.Distance(other.Node.Middle, flight.At) < ShortestFlight / 4))
                Land(piece, flight);
            pieces.Remove(piece);
        }
    }

    /// <summary>A piece can also rest in the air, as the winner's last card and melds do at the end of a round.</summary>
    private void Land(GamePieceView piece, Flight flight)
    {
        if (piece.IsAloft || piece.Node.Name == "KnockerCard" || piece.Node.GetAbove<MeldView>() != null)
            return;
        if (flight.Way > ShortestFlight && Time - flight.LastMove < Near)
            landed.Enqueue((flight.LastMove, piece.Node.Name));
        flight.Way = 0;
    }

    private void Judge((double Time, string Piece) landing)
    {
        var isOfMeld = landing.Time - lastLanding < OneMeld;
        lastLanding = landing.Time;
        var isOff = StateController.Instance.GetSFXSetting() == 0;
        if (isOff || isOfMeld || begun.Exists(sound => sound.Time <= landing.Time && ways.Any(NameOf(sound.Sound).StartsWith)))
            return;
        var sounds = begun.FindAll(sound => landings.Any(NameOf(sound.Sound).StartsWith));
        if (sounds.Count == 0)
        {
            Heard?.Invoke(landing.Time, $"{landing.Piece} lands without a sound");
            return;
        }
        var nearest = sounds.MinBy(sound => Math.Abs(sound.Time - landing.Time));
        var late = nearest.Time - landing.Time;
        if (Math.Abs(late) > Near)
            Heard?.Invoke(landing.Time, $"{landing.Piece} lands {Math.Abs(late):0.00} s {(late > 0 ? "before" : "after")} {NameOf(nearest.Sound)}");
    }
}
