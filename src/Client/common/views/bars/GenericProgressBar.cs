using System.Collections;
using Engine;

namespace common;

/// <summary>Shows points towards a goal on a bar with chests, and reports each chest that the fill passes. A chest lies where its value is.</summary>
[Element]
public class GenericProgressBar : Component
{
    /// <summary>Strict values are shares of the bar, from 0 to 1. Relative ones are points.</summary>
    public enum CalculationType { Strict = 0, Relative = 1 }

    public enum BarFillingAction { Add = 0, Set = 1 }

    /// <summary>Two places on the bar that differ by no more than this count as the same.</summary>
    protected const float Tolerance = .01f;

    private readonly SortedSet<ProgressBarCheckpoint> _instantiatedCheckpoints = new(new ProgressBarCheckpointComparer());

    /// <summary>Unlike the set, this also has the second of two checkpoints with the same value.</summary>
    private readonly List<Node> markers = [];

    private Stack<ProgressBarCheckpoint> _unclaimedCheckpointsStack = [];
    private ProgressBarCheckpoint? _closestUpcomingCheckpoint;
    private Routine? _fillAnimation;

    /// <summary>The progression of a full bar.</summary>
    public float _maxValue;

    /// <summary>Seconds of each fill.</summary>
    public float _fillTime;

    /// <summary>Null for the bar on the same node.</summary>
    public ProgressBar? _slider;

    /// <summary>Raised on every write of the progression, also with the same value.</summary>
    public event Action<float>? onProgressionValueChanged;

    /// <summary>Raised when a fill ends, with the share of the bar that is filled.</summary>
    public event Action<float>? onProgressbarSliderChanged;

    public event Action<ProgressBarCheckpoint>? onCheckpointReached;

    public float CurrentProgressionValue { get; private set; }

    public ProgressBarCheckpoint? LastCheckpointReached { get; private set; }

    /// <summary>The lowest value comes first.</summary>
    public IReadOnlyCollection<ProgressBarCheckpoint> Checkpoints => _instantiatedCheckpoints;

    private ProgressBar Slider =>
        _slider ??= Node.Get<ProgressBar>() ?? throw new InvalidOperationException($"{this} has no bar to fill: set _slider, or add a ProgressBar to its node.");

    // Not in OnStarted: a fill of no time changes the bar within the call that sets it up.
    protected override void OnCreated()
    {
        Slider.Changed += ValidateCheckPointAvailability;
        AtEnd(() => Slider.Changed -= ValidateCheckPointAvailability);
    }

    /// <param name="newMaxValue">0 for the value of the highest checkpoint.</param>
    public void InitSlider(float newMaxValue, float newCurrentProgression, float fillTime)
    {
        _maxValue = newMaxValue == 0 ? _instantiatedCheckpoints.Max.progressBarValue : newMaxValue;
        _fillTime = fillTime;
        StoreProgression(newCurrentProgression);
        // Without points the bar aims at the next chest, so that a free one is reached.
        if (newCurrentProgression == 0 && _closestUpcomingCheckpoint is { } upcoming)
            SetProgression(upcoming.normalizedProgressBarLocation, CalculationType.Strict, shouldUpdateSlider: true);
        else
            SetProgression(newCurrentProgression, CalculationType.Relative, shouldUpdateSlider: true);
    }

    public void SetProgression(float newValue, CalculationType calculationType, bool shouldUpdateSlider)
    {
        var end = CalculateNewSliderValue(newValue, calculationType, BarFillingAction.Set);
        StoreProgression(ToPoints(newValue, calculationType));
        if (shouldUpdateSlider)
            FillTo(end);
    }

    public void AddProgression(float valueToAdd, CalculationType calculationType, bool shouldUpdateSlider)
    {
        var end = CalculateNewSliderValue(valueToAdd, calculationType, BarFillingAction.Add);
        StoreProgression(CurrentProgressionValue + ToPoints(valueToAdd, calculationType));
        if (shouldUpdateSlider)
            FillTo(end);
    }

    /// <param name="resetProgression">True empties the bar slowly and takes the points away; false makes it jump to empty and keeps them.</param>
    public void ResetBar(bool resetProgression)
    {
        if (resetProgression)
            SetProgression(0, CalculationType.Strict, shouldUpdateSlider: true);
        else
            Slider.Amount = 0;
    }

    public virtual void SetCheckpoints(IReadOnlyList<ProgressBarCheckpoint> newCheckpoints)
    {
        _instantiatedCheckpoints.UnionWith(InstantiateCheckpointObjects(newCheckpoints, deleteAllExistingCheckpoints: true));
        StackUnreached();
        TakeUpcoming();
    }

    /// <summary>The chest that the fill is heading for stays the same.</summary>
    public void AddNewCheckpoint(ProgressBarCheckpoint checkpoint)
    {
        _instantiatedCheckpoints.UnionWith(InstantiateCheckpointObjects([checkpoint], deleteAllExistingCheckpoints: false));
        StackUnreached();
    }

    public void ClearAllCheckpoints()
    {
        markers.ForEach(marker => marker.Destroy());
        markers.Clear();
        _instantiatedCheckpoints.Clear();
    }

    // For developers, to call from a template or a debugger.
    public void Test_AddProgression2() => AddProgression(2, CalculationType.Relative, true);
    public void Test_AddProgression5() => AddProgression(5, CalculationType.Relative, true);
    public void Test_AddProgression10() => AddProgression(10, CalculationType.Relative, true);
    public void Test_SetProgression10() => SetProgression(10, CalculationType.Relative, true);
    public void Test_SetProgression20() => SetProgression(200, CalculationType.Relative, true);
    public void Test_SetProgression60() => SetProgression(60, CalculationType.Relative, true);
    public void Test_SetProgression90() => SetProgression(90, CalculationType.Relative, true);

    /// <returns>The checkpoints with their markers. This bar counts them all as unreached.</returns>
    protected virtual List<ProgressBarCheckpoint> InstantiateCheckpointObjects(IReadOnlyList<ProgressBarCheckpoint> newCheckpoints, bool deleteAllExistingCheckpoints)
    {
        if (deleteAllExistingCheckpoints)
            ClearAllCheckpoints();
        // Before InitSlider there is no maximum yet; it will be the highest chest.
        var max = _maxValue != 0 ? _maxValue : newCheckpoints.Concat(_instantiatedCheckpoints).DefaultIfEmpty().Max(each => each.progressBarValue);
        return [.. newCheckpoints.Select(each => WithMarker(each with { state = ProgressBarCheckpointState.Unreached }, ShareOf(each.progressBarValue, max)))];
    }

    /// <summary>Runs after every change of the bar, and reports one checkpoint at most.</summary>
    protected virtual void ValidateCheckPointAvailability(float progressBarValue)
    {
        if (_closestUpcomingCheckpoint is not { } reached || !IsReached(reached, progressBarValue))
            return;
        LastCheckpointReached = reached;
        if (TakeUpcoming() is { } next)
            OnNewUpcomingCheckpoint(next);
        Host.Raise(onCheckpointReached, reached);
    }

    /// <summary>Less than a whole point short of it is near enough.</summary>
    protected virtual bool IsReached(ProgressBarCheckpoint checkpoint, float share) => (double)_maxValue * share + .9 > checkpoint.progressBarValue;

    protected virtual void OnNewUpcomingCheckpoint(ProgressBarCheckpoint checkpoint) { }

    /// <returns>The share of the bar that is to be filled.</returns>
    protected virtual float CalculateNewSliderValue(float fillAmount, CalculationType calculationType, BarFillingAction action)
    {
        var share = calculationType == CalculationType.Strict
            ? fillAmount + (action == BarFillingAction.Add ? Slider.Amount : 0)
            : ShareOf(ProgressionAfter(fillAmount, action), _maxValue);
        return Math.Clamp(share, 0, 1);
    }

    protected float ProgressionAfter(float amount, BarFillingAction action) => action == BarFillingAction.Add ? CurrentProgressionValue + amount : amount;

    protected ProgressBarCheckpoint WithMarker(ProgressBarCheckpoint checkpoint, float share)
    {
        var marker = checkpoint.checkpointTemplate.Open(Node);
        var fromMiddle = (Math.Clamp(share, 0, 1) - .5f) * Slider.Node.Width;
        marker.Position = new(Host.RightToLeft ? -fromMiddle : fromMiddle, 0);
        markers.Add(marker);
        return checkpoint with { checkpointGo = marker };
    }

    // A bar whose only chest is free has the maximum 0.
    private static float ShareOf(float points, float max) => max != 0 ? points / max : Math.Sign(points);

    private float ToPoints(float value, CalculationType calculationType) => calculationType == CalculationType.Strict ? _maxValue * value : value;

    private void StoreProgression(float value)
    {
        CurrentProgressionValue = value;
        Host.Raise(onProgressionValueChanged, value);
    }

    private void StackUnreached() =>
        _unclaimedCheckpointsStack = new(_instantiatedCheckpoints.Reverse().Where(checkpoint => checkpoint.state == ProgressBarCheckpointState.Unreached));

    private ProgressBarCheckpoint? TakeUpcoming() => _closestUpcomingCheckpoint = _unclaimedCheckpointsStack.TryPop(out var next) ? next : null;

    private void FillTo(float end)
    {
        _fillAnimation?.Stop();
        _fillAnimation = Run(Fill(end, _fillTime));
    }

    private IEnumerator Fill(float end, float seconds)
    {
        var start = Slider.Amount;
        if (seconds <= 0)
            Slider.Amount = end;
        for (var elapsed = 0f; seconds > 0 && (elapsed < seconds || Math.Abs(Slider.Amount - end) > Tolerance);)
        {
            Slider.Amount = float.Lerp(start, end, Math.Min(elapsed / seconds, 1));
            elapsed += (float)Host.Time.GameStep;
            yield return null;
        }
        if (1 - Slider.Amount < Tolerance)
            Slider.Amount = 1;
        Host.Raise(onProgressbarSliderChanged, Slider.Amount);
    }
}
