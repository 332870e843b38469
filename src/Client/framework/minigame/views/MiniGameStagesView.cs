/*
 * Keeps the avatar and the flag in step with the model on one track of stages. Refresh checks
 * whether the track fits the plan, and only then sets up the stages, places both figures at once
 * and subscribes to the model through FollowStages. Later events move them with animation. The
 * avatar's index is kept in _lastStage, from which the next walk starts.
 */
using Engine;

namespace Velmora.Bits.Minigame.View;

/// <summary>A track of stages, with the player on it and a flag on the best stage. A screen may have several: the one with the plan's number of stages is shown.</summary>
public sealed class MiniGameStagesView : MiniGamePart
{
    private const int NoStage = -1;

    private int _lastStage = NoStage;
    private bool _isOn;

    /// <summary>In their order on the track.</summary>
    public List<MiniGameStageView> _stages = [];
    public MiniGameAvatar? _avatar;
    public MiniGameFlagView? _flag;

    private MiniGameAvatar Avatar => _avatar ??= OnScreen<MiniGameAvatar>();

    private MiniGameFlagView Flag => _flag ??= OnScreen<MiniGameFlagView>();

    public override void OnClose()
    {
        base.OnClose();
        if (_model != null)
            FollowStages(_model, isOn: false);
    }

    public void SetFlagPosition() => PlaceFlag(animate: false);

    protected override void Listen(MiniGameModel model, bool isOn) => Wire(ref model.onRefreshModel, Refresh, isOn);

    protected override void OnModelSet(MiniGameModel model) => Refresh();

    /// <summary>
    /// Kept apart from Listen, because only a track that fits may follow these events, while each
    /// track must hear of a refresh to find out whether it fits now.
    /// </summary>
    private void FollowStages(MiniGameModel model, bool isOn)
    {
        Wire(ref model.onCurrentStageChanged, OnCurrentStageChanged, isOn);
        Wire(ref model.onMaxStageUpdated, OnMaxStageUpdated, isOn);
        Wire(ref model.onStateChanged, OnStateChanged, isOn);
    }

    private void Refresh()
    {
        var model = _model!;
        Node.Active = _isOn = model.StagesAmount == _stages.Count;
        // Unsubscribing first keeps a second refresh from wiring the handlers twice, and makes a
        // track that no longer fits stop following.
        FollowStages(model, isOn: false);
        Host.Log.Info("MiniGameStagesView.SetModel: _isOn: " + _isOn);
        if (!_isOn)
            return;
        // SafeStages and SuperStages count from 1 but the list from 0, so the stage at index 4 is
        // safe if SafeStages contains 5.
        foreach (var (i, stage) in _stages.Index())
            stage.Init(i, model.SafeStages.Contains(i + 1), model.SuperStages?.Contains(i + 1) == true, model);
        PlaceAvatar(animate: false);
        PlaceFlag(animate: false);
        FollowStages(model, isOn: true);
    }

    private void OnCurrentStageChanged(int stage) => PlaceAvatar(animate: true);

    private void OnMaxStageUpdated() => PlaceFlag(animate: true);

    private void OnStateChanged(string state)
    {
        // The first stage is entered by a payment, not by a walk.
        _stages.ForEach(stage => stage.SetCurrentStage(_model!.CurrentStage));
        PlaceFlag(animate: true);
    }

    private void PlaceAvatar(bool animate)
    {
        // On a track of 10 stages, a CurrentStage of 10 is held at index 9, the last one.
        var target = Math.Clamp(_model!.CurrentStage, 0, _stages.Count - 1);
        // From _lastStage 2 to target 5, 3 stages are skipped and 3 taken: indexes 3, 4 and 5. If
        // the target isn't ahead, Take gets 0 or less and the path is empty.
        if (animate)
            Avatar.SlideAlong(_stages.Skip(_lastStage + 1).Take(target - _lastStage).Select(stage => stage.Node));
        else
            Avatar.StandOn(_stages[target].Node);
        _lastStage = target;
    }

    private void PlaceFlag(bool animate)
    {
        var best = Math.Clamp(_model!.MaxStageReached, 0, _stages.Count - 1);
        // The flag appears only for a best stage above minRecordStage. It stands at the clamped
        // index, and is enlarged on the last stage.
        Flag.Node.Active = _model.minRecordStage < _model.MaxStageReached;
        if (Flag.Node.Active)
            Flag.SetPosition(_stages[best].Node.Middle, animate, enlarge: best == _stages.Count - 1);
    }
}
