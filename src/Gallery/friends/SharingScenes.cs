/*
 * Shows what sharing produces, in two scenes. The first sets up a table at the end of a won match
 * and composes its picture in two ways, straight through CropTestSharer and turned through
 * PolaroidShare; its local Step prepares the view and ends when the composer calls done. The
 * second opens the box for sharing a story, signed in and then signed out.
 */
using cardGames;
using common.controllers.social;
using common.controllers;
using common.facebook;
using Engine;
using Gallery.rewards;
using Gallery.table;
using rummy.controllers;
using rummy.models;

namespace Gallery.friends;

/// <summary>The picture that a channel would get of a match's end.</summary>
public sealed class SharedPictureScene : SampleTableScene
{
    private const int AboveAll = 32_000;

    public override void Build(Stage stage)
    {
        var table = new SampleTable(stage.Root);
        table.Refresh(GameState.GameOver, RummyGameState.EndGame);
        new SampleEnd(EndAs.Win).Show(table.Model);
        stage.Step("Wait", () => stage.Host.Run(6));
        Step("Straight", (config, view, done) =>
        {
            var sharer = view.Node.Add<CropTestSharer>(sharer => (sharer.sharingConfig, sharer.croppedImageHolder) = (config, view));
            // Subscribed before OnClick, so that an end which is reported at once isn't missed.
            sharer.OnEndHandler += done;
            sharer.OnClick();
        });
        Step("Turned", (config, view, done) =>
        {
            var share = new PolaroidShare(config, swipesUp: false, mayRotate: true);
            share.CreateImageFileMedia(_ =>
            {
                // Result is read only in the callback, when the image has been made.
                CropTestSharer.Show(share.Result!, view);
                done();
            });
        });

        void Step(string name, Action<SharingConfig, Picture, Action> compose) => stage.Step(name, () =>
        {
            // Removed at once, because it lies above the table and could cover it in the next
            // picture.
            stage.Host.Root.Find("Composed")?.DestroyNow();
            // Without a window, only this asks for what the screen shows.
            stage.Host.Picture().Dispose();
            var view = new Node(stage.Host.Root, "Composed", node => node.Add<Canvas>().Order = AboveAll).Add<Picture>();
            var isDone = false;
            // Every run gets its own flag, so the stage stays incomplete until this run's composer
            // calls done.
            stage.IsComplete = () => isDone;
            compose(stage.Host.Root.GetBelow<SharingConfig>()!, view, () => isDone = true);
        });
    }
}

/// <summary>The box that a story is shared with. No screen of the game shows it.</summary>
public sealed class StoryBoxScene : GalleryScene
{
    private const string Story = "300";

    public override string Player => "newcomer";

    public override void Prepare(TestGame game) => game.SignIn("Anouk Verhoef");

    public override void Build(Stage stage)
    {
        var view = stage.Open<FacebookShareView>();
        view.InitFBShare(Story);
        stage.Click("Check", "Tick");
        stage.Step("Share", () => FacebookShareManager.Instance.Share(Story, ShareDone: null));
        stage.Step("Signed out", () =>
        {
            FacebookController.Instance.Logout();
            // Set up again with the same story, so that the view can take in the logout.
            view.InitFBShare(Story);
        });
    }
}
