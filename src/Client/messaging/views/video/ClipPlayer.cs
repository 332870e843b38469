using Engine;

namespace common.ims.views;

/// <summary>
/// Plays a clip from the content host: the animated template in "Videos/ID.bundle", drawn for 16:9 at the height
/// <see cref="Resolution"/> and scaled to this node.
/// </summary>
[Element]
public sealed class ClipPlayer : Component
{
    private MessageBundle? bundle;
    private Node? clip;
    private bool isSignedIn;
    private bool isPaused;

    public int Resolution { get; set; } = 720;

    public string VideoId { get; set; } = "";

    public event Action? VideoStarted;

    /// <summary>Raised with the reason if the clip can't be played.</summary>
    public event Action<string>? VideoFailed;

    /// <summary>The content host is open to all, so any token will do. Without one the player plays nothing.</summary>
    public void SignIn(string token) => isSignedIn = token != "";

    /// <summary>Loads the clip the first time, and goes on with it later.</summary>
    public void Play()
    {
        SetPaused(false);
        if (bundle != null)
            return;
        if (!isSignedIn || VideoId == "")
        {
            Host.Raise(VideoFailed, isSignedIn ? "no video is named" : "the player has no access token");
            return;
        }
        bundle = new($"Videos/{Uri.EscapeDataString(VideoId)}.bundle");
        bundle.Load(OnLoaded);
    }

    public void Pause() => SetPaused(true);

    protected override void OnDestroyed() => bundle?.Dispose();

    private void SetPaused(bool paused)
    {
        isPaused = paused;
        clip?.AllBelow<Animator>().Each(animator => animator.Speed = paused ? 0 : 1);
    }

    private void OnLoaded(Template? template, string? error)
    {
        clip = template == null ? null : MessageBundle.TryOpen(template, Node, out error);
        if (clip == null)
        {
            Host.Raise(VideoFailed, error ?? "");
            return;
        }
        clip.Scale = new(Node.Height / Resolution);
        SetPaused(isPaused);
        Host.Raise(VideoStarted);
    }
}
