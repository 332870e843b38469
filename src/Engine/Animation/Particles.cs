using System.Numerics;
using SkiaSharp;

namespace Engine;

/// <summary>
/// Sparks, comets, confetti: many small things that are born somewhere in the node's rectangle, fly, and fade. The same
/// <see cref="Seed"/> gives the same picture. A <see cref="Canvas"/> beside it gives it a drawing order of its own.
/// </summary>
[Element]
public sealed partial class Particles : Visual
{
    private const float Degree = MathF.PI / 180;
    private const int MostAtOnce = 20_000;

    private Particle[] living = new Particle[16];
    private int count;
    private Random random = new(1);
    private double time;
    private double born;
    private Vector2 lastPlace;

    /// <summary>The step in which it began to play.</summary>
    private long since;
    private bool isEmitting;

    public Particles()
    {
        Touchable = false;
        AtEnd(() =>
        {
            DropPictures();
            paint.Dispose();
        });
    }

    /// <summary>Births per second.</summary>
    public float Rate { get; set; }

    /// <summary>How many are born at the start.</summary>
    public int Burst { get; set; }

    /// <summary>Seconds in which new ones are born; 0 is for ever.</summary>
    public double Duration { get; set; }

    /// <summary>Begins as if it had run for so many seconds already.</summary>
    public double Prewarm { get; set; }

    /// <summary>Begins whenever it is shown.</summary>
    public bool PlaysWhenShown { get; set; } = true;

    /// <summary>Seconds that each one lives.</summary>
    public Varied Life { get; set; } = 1;

    /// <summary>Degrees clockwise, 0 is to the right.</summary>
    public float Direction { get; set; } = -90;

    /// <summary>The angle over which they fan out around the direction.</summary>
    public float Spread { get; set; } = 360;

    /// <summary>Units per second.</summary>
    public Varied Speed { get; set; } = new(100, 200);

    public Vector2 Gravity { get; set; }

    /// <summary>How much of its speed each loses per second to the air; fast ones fall to a steady speed.</summary>
    public float Drag { get; set; }

    /// <summary>Of the longer side.</summary>
    public Varied PieceSize { get; set; } = new(8, 16);

    /// <summary>Multiplies the size over a life from 0 to 1.</summary>
    public Ease? Growth { get; set; }

    /// <summary>Degrees at birth.</summary>
    public Varied PieceTurn { get; set; }

    /// <summary>Degrees per second.</summary>
    public Varied Spin { get; set; }

    /// <summary>Turns them into the direction of their flight.</summary>
    public bool LooksAhead { get; set; }

    /// <summary>Each takes one of these.</summary>
    public IReadOnlyList<SKColorF> Colors { get; set; } = [new(1, 1, 1)];

    /// <summary>Each goes through these in its life, on top of its own colour.</summary>
    public IReadOnlyList<SKColorF> Aging { get; set; } = [new(1, 1, 1), new(1, 1, 1), new(1, 1, 1, 0)];

    public ParticleShape Shape { get; set; }

    /// <summary>Pictures instead of the shape; each takes one of them.</summary>
    [Names(ContentKind.Picture)]
    public IReadOnlyList<string> Art { get; set { field = value; DropPictures(); } } = [];

    /// <summary>Adds its light to what lies behind.</summary>
    public bool Glows { get; set; }

    /// <summary>Seconds of flight that stay visible behind each one.</summary>
    public float Trail { get; set; }

    /// <summary>Those that were born stay on their way when the node moves.</summary>
    public bool StaysBehind { get; set; }

    public int Seed { get; set; } = 1;

    public Clock Clock { get; set; }

    /// <summary>New ones are born or old ones still fly.</summary>
    public bool IsPlaying => isEmitting || count > 0;

    /// <summary>The last one has gone and no new one will come.</summary>
    public event Action? Ended;

    /// <summary>Begins anew.</summary>
    public void Play()
    {
        Clear();
        random = new(Seed);
        time = born = 0;
        lastPlace = Place;
        since = Host.Time.Step;
        isEmitting = Rate > 0;
        Emit(Burst);
        if (Prewarm > 0)
            Advance(Prewarm);
    }

    /// <summary>Lets no new ones come; the others fly on.</summary>
    public void Stop() => isEmitting = false;

    public void Clear()
    {
        count = 0;
        isEmitting = false;
        Measure();
    }

    /// <summary>Lets some more be born at once.</summary>
    public void Emit(int number)
    {
        for (var i = 0; i < number && HasRoom(); i++)
            Add(time, Place);
        Measure();
    }

    protected internal override void OnEnabled()
    {
        if (PlaysWhenShown)
            Play();
    }

    protected internal override void OnLateUpdate()
    {
        // Whoever has opened it in this step has only put it in its place afterwards.
        if (since == Host.Time.Step)
            lastPlace = Place;
        else if (IsPlaying)
            Advance(Host.Time.StepOf(Clock));
    }

    private Vector2 Place => StaysBehind ? Node.ToCanvas(Vector2.Zero) : Vector2.Zero;

    private void Advance(double elapsed)
    {
        var before = time;
        time += elapsed;
        var place = Place;
        if (isEmitting && Rate > 0)
        {
            var end = Duration > 0 ? Math.Min(time, Duration) : time;
            // After a stall nobody misses those that would be gone again.
            born = Math.Max(born, time - Life.Most);
            // Each has its own moment within the step, and the place where a moving node was then.
            for (; born + 1 / Rate <= end && HasRoom(); born += 1 / Rate)
                Add(born + 1 / Rate, Vector2.Lerp(lastPlace, place, elapsed > 0 ? (float)((born + 1 / Rate - before) / elapsed) : 1));
        }
        lastPlace = place;
        isEmitting &= Duration <= 0 || time < Duration;
        var left = 0;
        for (var i = 0; i < count; i++)
        {
            if (time - living[i].Born < living[i].Life)
                living[left++] = living[i];
        }
        count = left;
        Measure();
        if (!IsPlaying)
            Host.Raise(Ended);
    }

    /// <summary>At the limit it logs an error and stops emitting.</summary>
    private bool HasRoom()
    {
        if (count < MostAtOnce)
            return true;
        Host.Log.Error($"{this}: more than {MostAtOnce} particles would live at once. Lower the rate, the burst or the life.");
        Stop();
        return false;
    }

    private void Add(double birth, Vector2 place)
    {
        var size = Node.Size;
        var angle = (Direction + (random.NextSingle() - .5f) * Spread) * Degree;
        var origin = new Vector2(random.NextSingle(), random.NextSingle()) * size;
        var speed = new Vector2(MathF.Cos(angle), MathF.Sin(angle)) * Speed.Draw(random);
        var scale = 1f;
        if (StaysBehind)
        {
            var seen = Node.ToCanvas(origin);
            speed = Node.ToCanvas(origin + speed) - seen;
            scale = PixelGrid.ScaleAt(Node.WorldMatrix.Seen(), origin.X, origin.Y);
            origin = seen + place - Place;
        }
        if (count == living.Length)
            Array.Resize(ref living, 2 * count);
        living[count++] = new()
        {
            Born = birth,
            Life = Life.Draw(random),
            Origin = origin,
            Speed = speed,
            Size = PieceSize.Draw(random) * scale,
            Turn = PieceTurn.Draw(random),
            Spin = Spin.Draw(random),
            Color = Colors.Count > 0 ? Colors[random.Next(Colors.Count)] : new(1, 1, 1),
            Picture = Art.Count > 0 ? random.Next(Art.Count) : 0,
        };
    }
}
