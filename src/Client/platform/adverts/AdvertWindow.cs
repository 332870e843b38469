using Engine;

namespace platform;

/// <summary>Plays an advert above all of the game, on real time, with the seconds that are left and a way out.</summary>
[Element]
public sealed class AdvertWindow : Component
{
    public Node m_stage = null!;
    public Node m_waiting = null!;
    public Node m_failure = null!;
    public Node m_countdown = null!;
    public Text m_timeLeft = null!;
    public Text m_note = null!;
    public Shape m_ring = null!;

    private Action<bool>? onEnd;
    private double length;
    private double played;

    public bool IsPaused { get; set; }

    /// <summary>The window waits until it gets its advert.</summary>
    /// <param name="ended">Runs once, with true if the advert was watched to its end.</param>
    public void Begin(Action<bool> ended)
    {
        onEnd = ended;
        Host.Input.HandleBack(this, () =>
        {
            Leave();
            return true;
        });
        // Otherwise Enter would press a button below the advert.
        Host.Input.Select(Node.Find("Leave"));
    }

    /// <exception cref="ContentException">The advert's template has mistakes.</exception>
    public void Play(Template advert, double seconds, bool isRewarded)
    {
        advert.Open(m_stage);
        length = seconds;
        m_waiting.Active = false;
        m_countdown.Active = true;
        m_note.Content = isRewarded ? "Watch to the end for your reward" : "Advertisement";
        ShowTime();
    }

    /// <summary>Tells the player, who has asked for a video, that there is none. The window stays until he leaves it.</summary>
    public void ShowFailure()
    {
        m_waiting.Active = false;
        m_failure.Active = true;
    }

    public void Leave() => End(wasWatched: false);

    protected override void OnUpdate()
    {
        if (!m_countdown.Active || IsPaused)
            return;
        played += Host.Time.RealStep;
        ShowTime();
        if (played >= length)
            End(wasWatched: true);
    }

    private void ShowTime()
    {
        m_timeLeft.Content = $"{Math.Max(0, Math.Ceiling(length - played)):0}";
        m_ring.Arc = (float)(1 - played / length);
    }

    private void End(bool wasWatched)
    {
        var ended = onEnd;
        onEnd = null;
        ended?.Invoke(wasWatched);
    }
}
