using common;
using Engine;

namespace Gallery.bars;

/// <summary>The bars that fill from point to point, and the loading bar that slides. Each badge lights up as its segment begins.</summary>
public sealed class MaskBarsScene : GalleryScene
{
    public override void Build(Stage stage)
    {
        Node? page = null;
        Fill(.62f);
        stage.Step("To 62%", () => Fill(.62f));
        stage.Step("Slowly past a badge", () => Fill(.77f, slowAt: .7f));
        stage.Step("Less than the minimum", () => Fill(.02f));
        stage.Step("To the end", () => Fill(1));
        stage.Step("Skip", () => page!.AllBelow<SegmentedProgressBar>().ToList().ForEach(bar => bar.FillSequence!.Finish()));

        // A bar remembers how far it has come, so each run gets a new one.
        void Fill(float end, float slowAt = SlidingMaskProgressBar.NeverSlow)
        {
            page?.DestroyNow();
            page = stage.Open("MaskBars");
            var badges = page.Find("Badges")!.Children;
            var reported = page.Find("Reported")!.Get<Text>()!;
            var widening = page.GetBelow<SlidingMaskProgressBar>()!;
            widening.Setup(0, [.. badges.Select((badge, index) => new ProgressPoint((float)index / badges.Count, () => LightUp(badge)))], slowAt);
            widening.StartProgress(end, share => reported.Content = $"{share:0%}", segmentFillTime: .35f);
            var sliding = page.GetBelow<MaskedProgressBar>()!;
            sliding.Setup(0);
            sliding.StartProgress(end, fillTime: .9f, endEase: Ease.Out);
            page.GetBelow<DynamicLoader>()!.UpdateWithAnim(end);
        }
    }

    private static void LightUp(Node badge)
    {
        badge.Get<Picture>()!.Grey = 0;
        badge.PunchScale(.25f, .35);
    }
}
