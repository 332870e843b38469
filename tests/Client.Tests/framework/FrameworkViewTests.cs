using System.Collections;
using System.Numerics;
using System.Text;
using Engine;
using Velmora.Bits.SharedAssets;
using Velmora.Bits.SharedAssets.Utilities;
using Velmora.Bits.SharedAssets.Views;

namespace Client.Tests;

public sealed class FrameworkViewTests : IDisposable
{
    private readonly GameRun run = new();

    private HeadlessHost Host => run.Host;

    public void Dispose() => run.Dispose();

    private Node Open(string template)
    {
        Host.Templates.Elements.Add(typeof(CallRecorder).Assembly);
        Host.Templates.Add("test", [KeyValuePair.Create("Tested.xml", () => (Stream)new MemoryStream(Encoding.UTF8.GetBytes(template)))]);
        var node = Host.Templates.Open("Tested", Host.Root);
        Host.Run(.1);
        return node;
    }

    [Theory]
    [InlineData("ButtonsOverView")]
    [InlineData("ButtonDoubleClickProtection")]
    [InlineData("ButtonsOverViewRummy")]
    public void AClickLockEndsInTimeOrWhenHiddenAndLeavesTheButtonsSwitchAlone(string protection)
    {
        var button = Open($"""<Node size="200" view="Button" {protection}.enabled="true"/>""").Get<Button>()!;
        button.Click();
        Host.Run(1.4);
        Assert.False(button.CanBeUsed);
        button.Reacts = false;
        Host.Run(.2);
        Assert.False(button.CanBeUsed);
        button.Reacts = true;
        Assert.True(button.CanBeUsed);

        button.Click();
        Host.Run(1);
        button.Node.Active = false;
        button.Node.Active = true;
        Assert.True(button.CanBeUsed);
        // The end of the first lock must not end the second.
        button.Click();
        Host.Run(1);
        Assert.False(button.CanBeUsed);
    }

    [Fact]
    public void AButtonSwellsAndShrinksWithThePointerUnlessDisabled()
    {
        var node = Open("""
            <Node size="200" view="Button" ButtonsOverView.enable_scaling="true" ButtonsOverView.clickProtectionDelay="0"
                  PointerDownHandler.onPress="OnPointerClick" PointerUpHandler.onUp="OnPointerClickUp"/>
            """);
        Assert.Equal([1.02f, .98f, 1, 1], Visit());
        node.Get<ButtonsOverView>()!.Disabled = true;
        Assert.Equal([1, 1, 1, 1], Visit());

        float[] Visit() => [ScaleAfter(Host.MoveTo), ScaleAfter(Host.Press), ScaleAfter(Host.Release), ScaleAfter(_ => Host.MoveTo(Vector2.One))];

        float ScaleAfter(Action<Vector2> gesture)
        {
            gesture(node.CanvasPosition);
            return node.Scale.X;
        }
    }

    [Theory]
    [InlineData(0, 0, 1)]
    [InlineData(-960, 0, .5)]
    [InlineData(960, 540, .25)]
    [InlineData(-2000, -2000, 0)]
    public void ANodeKnowsHowMuchOfItIsOnTheScreen(float x, float y, double fraction)
    {
        var visible = Open("""<VisibleOnScreen size="300 200"/>""").Get<VisibleOnScreen>()!;
        visible.Node.Position = new(x, y);
        Host.Run(.1);
        Assert.Equal((fraction, fraction == 1), (visible.visibilityOnScreen, visible.IsVisible));
    }

    [Fact]
    public void ATriggererMakesTheCallsThatItsTemplateNames()
    {
        var node = Open("""
            <Node>
              <Node name="Hidden" active="false" EditorSpacer.note="Why" EventTriggerer.onAwakeEvents="Record(created)" EventTriggerer.onStartEvents="Record(started)"
                    EventTriggerer.onEnableEvents="Record(on) Record(again)" EventTriggerer.onDisableEvents="Record(off)" CallRecorder.enabled="true"/>
            </Node>
            """).Find("Hidden")!;
        node.Active = true;
        Host.Run(.1);
        node.Active = false;
        Assert.Equal(["created", "on", "again", "started", "off"], node.Get<CallRecorder>()!.Calls);
        Assert.Null(node.Get<EditorSpacer>());
    }

    [Fact]
    public void ARoutineWaitsForAsManyStatesAsItIsTold()
    {
        var animator = new Node(Host.Root, "Box").Add<Animator>(made => made.Clips = new([new("Open", 1), new("Shine", .5), new("Idle", 2, Loops: true)])
        {
            Changes = [new("Shine", "Open", AtEnd: true), new("Idle", "Shine", AtEnd: true)],
        });
        Assert.Equal(1.0 / 60, SecondsOf(AnimatorExtensions.WaitForAnimation(0)), .001);
        Assert.Equal(0, SecondsOf(animator.PlayStates("Open", 0)));
        Assert.Equal(1, SecondsOf(animator.PlaySingleState("Open")), .05);
        Assert.Equal(1.5, SecondsOf(animator.PlayStates("Open", 2)), .05);
        Assert.Equal(2, SecondsOf(animator.PlaySingleState("Idle")), .05);
        animator.Delay(.5, animator.Cancel);
        Assert.Equal(1, SecondsOf(animator.PlaySingleState("Open")), .05);
        Assert.Equal(0, SecondsOf(animator.PlaySingleState("Close")));
        Assert.Equal(.25, SecondsOf(animator.TryPlayAnimation("Open", 0, () => animator.Play("Idle"))), .001);
        Assert.Equal(
            [
                "could not find a state matching the string Close on layer 0 in animator Box",
                "time to wait for animation to play timed out with animation Open on layer 0 in animator Box",
            ],
            Host.TakeErrors().Select(line => line.Text));

        double SecondsOf(IEnumerator body)
        {
            var start = Host.Time.Game;
            var routine = animator.Run(body);
            while (routine.IsRunning && Host.Time.Game < start + 10)
                Host.Step(1.0 / 60);
            return Host.Time.Game - start;
        }
    }

    [Fact]
    public void ACountdownKeepsItsDaysUpToDateAndEndsOnce()
    {
        var text = new Node(Host.Root).Add<Text>();
        var ends = 0;
        text.Run(FormatUtilsExtension.RunTimerDaysFormat(TimeSpan.FromDays(6), 2, text, "in ", () => ends++));
        Assert.Equal(["in 6 Days", "in 3 Days", "in 48:00:00", "in 00:00:00"], new[] { 0, 3, 1, 2 }.Select(days =>
        {
            Host.Step(TimeSpan.FromDays(days).TotalSeconds);
            return text.Content;
        }));
        Assert.Equal(0, ends);
        Host.Run(3);
        Assert.Equal(1, ends);
    }
}

[Element]
public sealed class CallRecorder : Component
{
    public List<string> Calls { get; } = [];

    public void Record(string call) => Calls.Add(call);
}
