using cardGames;
using cardGames.topicals.models;
using common;
using Engine;
using static cardGames.topicals.models.TopicalProgressCheckpoint;

namespace rummy.views;

/// <summary>
/// The bar of hearts, with a prize at the end of each section. It remembers on the server what it has shown last and fills on from
/// there, so that the player sees the hearts that he has earned since. All sections are equally long, whatever they ask for.
/// </summary>
public sealed class TopicalProgressBar : SlidingMaskProgressBar
{
    private const string ShownFlag = "TopicalProgressShown";
    private const float StartDelay = 1;
    private const float SectionTime = 1;

    /// <summary>Keeps rounding from hiding the last heart.</summary>
    private const double Nudge = .001;

    private readonly List<TopicalProgressCheckpointView> checkpointViewsList = [];
    private Topical data = new();
    private int[] threasholdValues = [];
    private int shownSectionIndex;

    public Node m_checkpointContainer = null!;
    public Template checkpointPrefab = null!;
    public Template finalCheckpointPrefab = null!;
    public Text pointsText = null!;
    public Animator? heartAnimator;

    /// <summary>The hearts from which the bar has set out.</summary>
    public long LastShownValue { get; private set; }

    private static ServerPlayerStateController Flags => ServerPlayerStateController.Instance;

    /// <summary>Builds the bar anew, also when its popup comes back from under another one.</summary>
    public void Show(Topical topical)
    {
        data = topical;
        LastShownValue = Flags.GetInt(ShownFlag, 0);
        if (topical.ProgressCheckpoints.Count == 0)
            return;
        threasholdValues = [.. topical.ProgressCheckpoints.Select(point => point.Threshold)];
        var hearts = topical.TopicalProgressBarBalance;
        // A new event begins anew.
        LastShownValue = Math.Min(LastShownValue, hearts);
        Remember(hearts);
        var reveals = PlaceCheckpoints();
        var start = GetProportionalEndValue(LastShownValue);
        Setup(start, reveals);
        UpdatePoints(start);
        Fill(hearts, StartDelay, hasNewHearts: LastShownValue != hearts);
        var isFinished = hearts >= threasholdValues[^1] && topical.ProgressCheckpoints.TrueForAll(point => point.Status == CheckpointStatus.Awarded);
        Node.Get<TopicalHeartBarDisappear>()?.DisappearHeartsBar(isFinished);
    }

    /// <summary>Moves on to what a claim has brought.</summary>
    public void progressTo(long hearts, Action? onDone)
    {
        Remember(hearts);
        Fill(hearts, delay: 0, hasNewHearts: true, onDone);
    }

    public void UpdatePoints(float progress)
    {
        if (threasholdValues.Length > 0)
            pointsText.Content = $"{GetProportionalPointsAtValue(progress)}/{threasholdValues[^1]}";
    }

    /// <summary>The share of the bar that these hearts fill.</summary>
    public float GetProportionalEndValue(long hearts)
    {
        var section = Array.FindIndex(threasholdValues, threshold => hearts < threshold);
        if (section < 0)
            return 1;
        var (from, to) = SectionAt(section);
        return (section + (float)(hearts - from) / (to - from)) / threasholdValues.Length;
    }

    /// <summary>The hearts that fill this share of the bar.</summary>
    public int GetProportionalPointsAtValue(float progress)
    {
        if (threasholdValues.Length == 0)
            throw new ArgumentException("bad parameters passed to find proportional points at progress value");
        var place = Math.Clamp(progress, 0, 1) * (double)threasholdValues.Length;
        var section = Math.Clamp((int)Math.Ceiling(place) - 1, 0, threasholdValues.Length - 1);
        var (from, to) = SectionAt(section);
        return (int)(from + (to - from) * (place - section) + Nudge);
    }

    private static void Remember(long hearts) => Flags.Set(ShownFlag, (float)hearts);

    private (int From, int To) SectionAt(int section) => (section == 0 ? 0 : threasholdValues[section - 1], threasholdValues[section]);

    private void Fill(long hearts, float delay, bool hasNewHearts, Action? onDone = null)
    {
        if (hasNewHearts)
            heartAnimator?.SetTrigger("HeartAnimation");
        StartProgress(GetProportionalEndValue(hearts), UpdatePoints, delay, minFill: 0, segmentFillTime: SectionTime, endEase: Ease.Linear, onDone: onDone);
    }

    /// <summary>Returns what reveals each checkpoint that the bar has not reached yet.</summary>
    private List<ProgressPoint> PlaceCheckpoints()
    {
        checkpointViewsList.ForEach(view => view.Node.DestroyNow());
        checkpointViewsList.Clear();
        shownSectionIndex = 0;
        var reveals = new List<ProgressPoint>();
        var count = data.ProgressCheckpoints.Count;
        foreach (var (index, point) in data.ProgressCheckpoints.Index())
        {
            var isLast = index == count - 1;
            var view = (isLast ? finalCheckpointPrefab : checkpointPrefab).Open<TopicalProgressCheckpointView>(m_checkpointContainer);
            view.Node.X = Node.Width / count * (index + 1);
            view.Init(point with { Status = CheckpointStatus.Progress });
            checkpointViewsList.Add(view);
            if (LastShownValue < point.Threshold)
                reveals.Add(new((index + 1f) / count, RevealNext));
            else
                RevealNext();
        }
        return reveals;
    }

    private void RevealNext()
    {
        var next = shownSectionIndex++;
        checkpointViewsList[next].ChangeState(data.ProgressCheckpoints[next].Status);
    }
}

/// <summary>Gives way to a text once the bar beside it is finished.</summary>
[Element]
public sealed class TopicalHeartBarDisappear : Component
{
    public Node text = null!;

    public void DisappearHeartsBar(bool isFinished)
    {
        text.Active = isFinished;
        Node.Active = !isFinished;
    }
}
