using cardGames;
using common.controllers.social;
using common.controllers;
using common.facebook;
using Engine;
using Gallery.rewards;
using Gallery.table;
using rummy.controllers;
using rummy.models;
using SkiaSharp;

namespace Gallery.friends;

/// <summary>The picture that a channel would get of a match's end.</summary>
public sealed class SharedPictureScene : SampleTableScene
{
    public override void Build(Stage stage)
    {
        var table = new SampleTable(stage.Root);
        table.Refresh(GameState.GameOver, RummyGameState.EndGame);
        new SampleEnd(EndAs.Win).Show(table.Model);
        stage.Step("Wait", () => stage.Host.Run(6));
        Step("Straight", mayRotate: false, swipesUp: false);
        Step("Turned", mayRotate: true, swipesUp: true);

        void Step(string name, bool mayRotate, bool swipesUp) => stage.Step(name, () =>
        {
            stage.Host.Root.Find("Composed")?.DestroyNow();
            // Without a window, only this asks for what the screen shows.
            stage.Host.Picture().Dispose();
            var share = new PolaroidShare(stage.Host.Root.GetBelow<SharingConfig>()!, swipesUp, mayRotate);
            var isDone = false;
            stage.IsComplete = () => isDone;
            share.CreateImageFileMedia(_ =>
            {
                isDone = true;
                Show(stage, share.Result!);
            });
        });
    }

    private static void Show(Stage stage, PixelPicture picture)
    {
        using var file = SKData.CreateCopy(picture.ToPng());
        var view = new Node(stage.Host.Root, "Composed").Add<Picture>();
        view.Image = SKImage.FromEncodedData(file);
        view.Node.GetOrAdd<Canvas>().Order = 32_000;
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
            view.InitFBShare(Story);
        });
    }
}
