using common;
using common.utils;
using Engine;

namespace rummy.views;

/// <summary>The picture, caption and marks of one footer button. All buttons of the footer draw themselves with it; it reads no model.</summary>
[Element]
public sealed class LobbyButtonFace : Component
{
    private const int HighestCount = 99;
    private const float DimOpacity = .5f;

    private Countdown? countdown;
    private Routine? timerRoutine;

    public Button button = null!;
    public Picture buttonRegIcon = null!;
    public Text bottomText = null!;
    public Node newIndicationImage = null!;
    public Badge counter = null!;
    public Node momentumHolder = null!;
    public Text momentumText = null!;

    /// <summary>The marks at the picture's foot. If several are shown, they lie above each other.</summary>
    public Node marks = null!;

    public Node lockedImage = null!;
    public Text lockedImageText = null!;
    public Node comingSoonImage = null!;
    public Node closedImaged = null!;
    public Node endedImage = null!;
    public Node collectImage = null!;
    public Node progressBarHolder = null!;
    public ProgressBar progressBarFill = null!;
    public Text progressBarText = null!;
    public Node endsInImage = null!;
    public Text endsInText = null!;
    public Node note = null!;
    public Text textOnIcon = null!;

    /// <summary>Holds the picture, and rises by <see cref="riseForMarks"/> while a mark is shown.</summary>
    public Node iconPlace = null!;

    public float riseForMarks;

    /// <summary>The button's sound, and the one that it has instead while its feature can't be opened.</summary>
    [Names(ContentKind.Cue)]
    public string? openSound, lockedSound;

    private sealed record Countdown(DateTimeOffset End, string Prefix, Action? Ended);

    public bool IsCountingDown => countdown != null;

    public static string LevelText(int level) => $"LVL {level}";

    /// <param name="text">Null hides the lock.</param>
    public void ShowLock(string? text) => ShowText(lockedImage, lockedImageText, text);

    /// <param name="text">Null or empty hides the note.</param>
    public void ShowNote(string? text) => ShowText(note, textOnIcon, text);

    /// <summary>A count below 1 hides the counter.</summary>
    public void ShowCount(int count) => counter.Text = count switch
    {
        < 1 => "",
        > HighestCount => $"+{HighestCount}",
        _ => $"{count}",
    };

    public void ShowProgress(float fill, string text)
    {
        progressBarHolder.Active = true;
        progressBarFill.Amount = fill;
        progressBarText.Content = text;
    }

    public void HideProgress() => progressBarHolder.Active = false;

    /// <summary>Replaces a running countdown, whose callback is dropped, and the bar: both together would cover the picture.</summary>
    public void StartCountdown(long seconds, string prefix, Action? ended)
    {
        HideProgress();
        countdown = new(Host.Time.Now.AddSeconds(seconds), prefix, ended);
        endsInImage.Active = true;
        RunCountdown();
    }

    public void StopCountdown()
    {
        timerRoutine?.Stop();
        countdown = null;
        endsInImage.Active = false;
    }

    /// <summary>Leaves the picture and the caption.</summary>
    public void Clear()
    {
        StopCountdown();
        marks.Children.Each(mark => mark.Active = false);
        newIndicationImage.Active = false;
        momentumHolder.Active = false;
        ShowCount(0);
    }

    // A routine ends when its button is hidden, and the footer hides its buttons whenever it sorts them.
    protected override void OnEnabled() => RunCountdown();

    protected override void OnLateUpdate()
    {
        var isDim = lockedImage.Active || comingSoonImage.Active || closedImaged.Active || endedImage.Active;
        var opacity = isDim ? DimOpacity : 1;
        if (buttonRegIcon.Opacity != opacity)
            buttonRegIcon.Opacity = opacity;
        button.Sound = isDim ? lockedSound : openSound;
        var isMarked = isDim || collectImage.Active || progressBarHolder.Active || endsInImage.Active || note.Active;
        iconPlace.Y = isMarked ? -riseForMarks : 0;
    }

    private static void ShowText(Node mark, Text label, string? text)
    {
        mark.Active = !string.IsNullOrEmpty(text);
        label.Content = text ?? "";
    }

    private void RunCountdown()
    {
        timerRoutine?.Stop();
        if (countdown is not { } running)
            return;
        var left = TimeSpan.FromSeconds(Math.Max(0, (running.End - Host.Time.Now).TotalSeconds));
        timerRoutine = Run(DateUtils.RunTimer72Format(left, endsInText, running.Prefix, () =>
        {
            countdown = null;
            running.Ended?.Invoke();
        }));
    }
}
