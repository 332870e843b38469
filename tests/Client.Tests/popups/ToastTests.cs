/*
 * Checks how long the ToastManager's toasts last, when a new one is refused and which events it
 * raises. The constructor adds a word to told for each event, so a test can compare the whole
 * sequence as one string. Tests let game time pass with run.Host.Run between the calls.
 */
using common;

namespace Client.Tests;

public sealed class ToastTests : IDisposable
{
    private readonly PopupRun run = new();
    private string told = "";

    public ToastTests()
    {
        run.Host.Do(() =>
        {
            ToastManager.ToastOpen += () => told += "open ";
            ToastManager.ToastDenied += () => told += "denied ";
            ToastManager.ToastClose += () => told += "close ";
        });
    }

    private static ToastManager Toasts => ToastManager.Instance;

    public void Dispose() => run.Dispose();

    [Fact]
    public void OneToastAtATimeAndNoneShortlyAfter()
    {
        Toasts.ShowOneLinerToast("ten chars.");
        Assert.Equal(369, Toasts.Node.GetBelow<ToastBase>()!.Node.Width, .01f);
        Toasts.ShowOneLinerToast("second");
        run.Host.Run(1.8);
        Assert.False(Toasts.IsToastShown);
        run.Host.Run(1);
        // At 2.8 seconds no toast is visible, yet this one is still denied; 1.2 seconds later the
        // fourth may open.
        Toasts.ShowOneLinerToast("third");
        run.Host.Run(1.2);
        Toasts.ShowOneLinerToast("fourth", 2.5f);
        run.Host.Run(2.4);
        Assert.True(Toasts.IsToastShown);
        Assert.Equal("open denied close denied open ", told);
    }

    [Fact]
    public void AnInstantToastOutlivesTheTimesOfTheOneBefore()
    {
        Toasts.ShowOneLinerToast("first");
        run.Host.Run(1);
        Toasts.ShowInstantToast("second", 3);
        // Now at 3.5 seconds, past the end of the first toast; the second lasts until 4.
        run.Host.Run(2.5);
        Assert.Equal("second", Toasts.Node.GetBelow<ToastBase>()!.Text);
        run.Host.Run(1);
        Assert.False(Toasts.IsToastShown);
        Assert.Equal("open open close close ", told);
    }

    [Fact]
    public void AToastThatWasClearedAwayLeavesTheNextAlone()
    {
        Toasts.ShowInstantToast("first", 3, forceCleanUp: true);
        run.Host.Run(2);
        Toasts.ShowOneLinerToast("second", 3);
        // Reaches 4 seconds: the first toast's end at 3 has passed, and the second runs until 5.
        run.Host.Run(2);
        Assert.Equal(("second", "open open "), (Toasts.Node.GetBelow<ToastBase>()!.Text, told));
    }

    [Fact]
    public void GoingToTheBackgroundEndsItAndFreesTheNext()
    {
        Toasts.ShowOneLinerToastWithImage("No meld", "card-classic-hearts-7", 100, 225);
        var shown = Toasts.Node.GetBelow<ToastBase>()!.Node;
        Assert.Equal((202, 225 + 217), (shown.Width, shown.Height));
        run.Host.SetMinimised(true);
        run.Host.SetMinimised(false);
        Assert.False(Toasts.IsToastShown);
        // Opens at once, without the pause that follows a normal close.
        Toasts.ShowOneLinerToast("next");
        Assert.Equal("open open ", told);
    }
}
