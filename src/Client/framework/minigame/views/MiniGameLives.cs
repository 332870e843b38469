/*
 * Draws the hearts from RevivesTotal and RevivesLeft when the lives, the state or the model
 * change, and when the component is enabled. UpdateLives does all of this. It keeps no count of
 * its own: the state of each heart's animator tells what was shown before, so a heart breaks only
 * when it was on.
 */
using Engine;
using static Velmora.Bits.Minigame.MiniGameModel;

namespace Velmora.Bits.Minigame.View;

/// <summary>A heart for each revive of the run. The heart of a revive that has just been used breaks.</summary>
public sealed class MiniGameLives : MiniGamePart
{
    public const string ANIM_ON = "on";
    public const string ANIM_OFF = "off";
    public const string ANIM_BREAK = "break";

    public Node container = null!;
    public List<Animator> _icons = [];

    [Names(ContentKind.Cue)]
    public string? _clipLifeLost = "MiniGameLives._clipLifeLost";

    /// <summary>For the clip of a breaking heart.</summary>
    public void PlayLivesLostSound() => Play(_clipLifeLost);

    protected override void OnEnabled()
    {
        // The component can be enabled before it has a model, which UpdateLives needs.
        if (_model != null)
            UpdateLives();
    }

    protected override void Listen(MiniGameModel model, bool isOn)
    {
        Wire(ref model.onLivesChanged, UpdateLives, isOn);
        Wire(ref model.onRefreshModel, UpdateLives, isOn);
        Wire(ref model.onStateChanged, OnStateChanged, isOn);
    }

    protected override void OnModelSet(MiniGameModel model) => UpdateLives();

    private void OnStateChanged(string state) => UpdateLives();

    private void UpdateLives()
    {
        container.Active = _model!.State != MINIGAME_STATE_PENDING;
        if (!container.Active)
            return;
        foreach (var (i, heart) in _icons.Index())
        {
            // With RevivesTotal 3 and RevivesLeft 1, heart 0 is on, hearts 1 and 2 are spent, and
            // heart 3 is hidden.
            heart.Node.Active = i < _model.RevivesTotal;
            if (!heart.Node.IsActive)
                continue;
            // A spent heart whose break clip is still running is left alone. Otherwise a second
            // update, such as one from onStateChanged, would cut the clip short with ANIM_OFF.
            if (i < _model.RevivesLeft)
                heart.Play(ANIM_ON);
            else if (heart.State != ANIM_BREAK || !heart.Current!.IsRunning)
                heart.Play(heart.State == ANIM_ON ? ANIM_BREAK : ANIM_OFF);
        }
    }
}
