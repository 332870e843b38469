/*
 * Shows a stage as passed, current or still ahead. The track calls Init with its index, kind and
 * model, and SetCurrentStage then compares the index with the current stage, whether the model's
 * event or the track calls it. The flags isDark and entered remember the last outcome, so that a
 * repeated call doesn't start the same animation again.
 */
using Engine;
using static Velmora.Bits.Minigame.MiniGameModel;

namespace Velmora.Bits.Minigame.View;

/// <summary>One stage on the track. The track gives it its place.</summary>
[Element]
public sealed class MiniGameStageView : Component
{
    public const string ANIM_STATE_DARKEN = "darken";
    public const string ANIM_STATE_IDLE = "idle";
    public const string ANIM_STATE_ENTRY = "entry";

    private MiniGameModel? _model;
    private int _idx;
    private bool isDark;
    private bool entered;

    /// <summary>One for each marker, because every colour needs its own.</summary>
    public List<Text> _number = [];
    public Node _safeStageObject = null!;
    public Node? _superStageObject;
    public Node _regularStageObject = null!;
    public Animator _anim = null!;

    public MiniGameStageView() => AtEnd(() => _model?.onCurrentStageChanged -= SetCurrentStage);

    public void Init(int idx, bool isSafeStage, bool isSuperStage, MiniGameModel model)
    {
        if (isSafeStage && isSuperStage)
        {
            Host.Log.Error($"MiniGame stage {idx} was configured as both safe and super - using regular stage as fallback");
            _regularStageObject.Active = true;
        }
        else
        {
            _safeStageObject.Active = isSafeStage;
            _superStageObject?.Active = isSuperStage;
            _regularStageObject.Active = !isSafeStage && !isSuperStage;
        }
        _idx = idx;
        // Init runs again at each refresh of the track. Without this line the handler would be
        // subscribed twice to the same model, or stay with an old one.
        _model?.onCurrentStageChanged -= SetCurrentStage;
        _model = model;
        model.onCurrentStageChanged += SetCurrentStage;
        _number.ForEach(text => text.Content = $"{idx + 1}");
        SetCurrentStage(model.CurrentStage);
    }

    public void SetCurrentStage(int stage)
    {
        // With stage 2 as the current one, indexes 0 and 1 are dark, 2 plays its entry, and 3
        // onwards are idle. While the state is pending, index 2 is idle too, and its entry plays
        // once the state changes.
        if (_idx < stage)
        {
            if (!isDark)
                Play(ANIM_STATE_DARKEN);
            isDark = true;
        }
        else if (_idx == stage && _model!.State != MINIGAME_STATE_PENDING)
        {
            if (!entered)
                Play(ANIM_STATE_ENTRY);
            (isDark, entered) = (false, true);
        }
        else
        {
            Play(ANIM_STATE_IDLE);
            isDark = entered = false;
        }
    }

    /// <summary>
    /// From here on the model's event no longer reaches this stage, until Init subscribes it again.
    /// </summary>
    protected override void OnDisabled() => _model?.onCurrentStageChanged -= SetCurrentStage;

    private void Play(string state)
    {
        // Idle is requested at every call for a stage ahead, and this comparison keeps it from
        // restarting.
        if (Node.IsActive && _anim.State != state)
            _anim.Play(state);
    }
}
