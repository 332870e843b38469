/*
 * Runs all progress bars of the page through the same steps, with a chest at each threshold. Begin
 * sets up every bar and is also the last step, while the event handlers are attached once, outside
 * it, so that beginning again doesn't stack them. They come before the first Begin, so they can
 * hear what the first fill reports.
 */
using common;
using Engine;

namespace Gallery.bars;

/// <summary>Both bars with chests; a chest gets ready when its bar reports it.</summary>
public sealed class ChestBarsScene : GalleryScene
{
    private const float FillSeconds = .8f;

    private static readonly int[] Thresholds = [10, 25, 60, 100];

    public override void Build(Stage stage)
    {
        var page = stage.Open("ChestBars");
        var bars = page.AllBelow<GenericProgressBar>().ToList();
        bars.ForEach(bar => bar.onCheckpointReached += reached => reached.checkpointGo!.GetBelow<Picture>()!.Art = "chest-gold-ready");
        // Only the first bar writes the total.
        bars[0].onProgressionValueChanged += points => page.Find("Total")!.Get<Text>()!.Content = $"{points:0} points";
        Begin();
        stage.Step("10 more", () => bars.ForEach(bar => bar.Test_AddProgression10()));
        stage.Step("To 90", () => bars.ForEach(bar => bar.Test_SetProgression90()));
        stage.Step("Beyond the last chest", () => bars.ForEach(bar => bar.Test_SetProgression20()));
        stage.Step("Begin again", Begin);

        void Begin()
        {
            var marker = stage.Host.Templates.Find("ChestMarker");
            foreach (var bar in bars)
            {
                bar.ResetBar(resetProgression: false);
                // The order number is the threshold's index: 10 points gets 0 and 100 points gets
                // 3.
                bar.SetCheckpoints([.. Thresholds.Select((points, order) =>
                    new ProgressBarCheckpoint { progressBarValue = points, orderID = order, checkpointTemplate = marker })]);
                // The labels need each checkpoint's node, so they are written after
                // SetCheckpoints.
                foreach (var checkpoint in bar.Checkpoints)
                    checkpoint.checkpointGo!.GetBelow<Text>()!.Content = $"{checkpoint.progressBarValue}";
                bar.InitSlider(0, 35, FillSeconds);
            }
        }
    }
}
