/*
 * Loads a JSON document, a picture and a skin bundle through the framework's asset manager and
 * shows each on its own plate of one page. Build slows the content host, starts the three loads
 * together and offers them again as steps, beside a few special cases. Every load runs through
 * Start, which counts the open ones so that the stage is complete only at zero. Loads holds the
 * page, the trace and the current skin, which it disposes when a new one replaces it or the page
 * ends.
 */
using common;
using Engine;
using LocalServer;
using Velmora.Bits.RemoteAssetManager;
using Velmora.Bits.SharedAssets;

namespace Gallery.framework;

/// <summary>A document, a picture and a skin come from the content host, which takes a second for each.</summary>
public sealed class FrameworkContentScene : GalleryScene
{
    public override string Player => "newcomer";

    public override void Build(Stage stage)
    {
        var loads = new Loads(stage);
        // Added before the first load starts, so that the delay is in place for all three.
        stage.Game.World.Backend.Faults.Add(Fault.Delay(Target.Content("Gallery/*"), 1));
        var open = 0;
        stage.IsComplete = () => open == 0;
        void Step(string name, Func<Task> load) => stage.Step(name, () => Start(load));
        Step("The document again", loads.Document);
        Step("The picture again", () => loads.Picture("Gallery/host.svg"));
        Step("A picture that the game has fetched", loads.PictureOfTheGame);
        Step("A picture 4 pixels wide", () => loads.Picture("Gallery/four-wide.png"));
        Step("The skin again", loads.Skin);
        Step("An empty bundle", loads.EmptyBundle);
        Start(loads.Document);
        Start(() => loads.Picture("Gallery/host.svg"));
        Start(loads.Skin);

        async void Start(Func<Task> load)
        {
            // Raised before the load is awaited: Start returns to its caller at the first wait,
            // and the stage must count as busy by then.
            open++;
            await load();
            open--;
        }
    }

    private sealed class Loads
    {
        private readonly VelmoraRemoteAssetManager loader = new(RemoteAssetManager.instance.CdnBase);
        private readonly Node page;
        private readonly TraceLines trace;
        private FeatureSkin? skin;

        public Loads(Stage stage)
        {
            page = stage.Open("LoadedContent");
            trace = new(page.Find("Lines")!.Get<Text>()!, mostLines: 4);
            page.AtEnd(() => skin?.Dispose());
        }

        public async Task Document()
        {
            var progress = ProgressOf("Document");
            var response = await loader.LoadJSON("Gallery/assistant.json", onProgress: progress);
            progress(1);
            var lines = response.JsonNode!.AsObject();
            Shown("Document").Get<Text>()!.Content = string.Join("\n\n", lines.Select(line => line.Value));
            trace.Add($"The document has {lines.Count} lines for the assistant.");
        }

        public async Task Picture(string path)
        {
            var progress = ProgressOf("Image");
            var loading = loader.LoadSprite(path, progress);
            // Has to be asked before the await. A load that is complete as soon as the call
            // returns is taken to come from the disk; after the await, every load would look like
            // that.
            var source = loading.IsCompleted ? "the disk" : "the content host";
            var sprite = await loading;
            progress(1);
            // Without a sprite, a stock picture takes its place, and the trace line below gives
            // the narrow width as the reason.
            Shown("Image").Get<Picture>()!.Art = sprite ?? "goods-other";
            trace.Add($"{path} came from {source}{(sprite == null ? ", and is too narrow to be shown" : "")}.");
        }

        public async Task PictureOfTheGame()
        {
            const string path = "Gallery/sorry-host.svg";
            var fetched = new TaskCompletionSource();
            // Fetches the picture through the game's own loader first, so that the call of Picture
            // below can tell whether the framework's loader then has it at once.
            RemoteAssetManager.instance.GetImage(loader.DefaultHost!, path, null, (_, _, _) => fetched.SetResult());
            await fetched.Task;
            trace.Add($"The game's loader has fetched {path}.");
            await Picture(path);
        }

        public async Task Skin()
        {
            var progress = ProgressOf("Skin");
            var loaded = (await loader.LoadFeatureSkin("Gallery/skin.bundle", anticache: true, progress))!;
            progress(1);
            // The old skin goes only when the new one has arrived, so the plate can keep showing
            // it during the load.
            skin?.Dispose();
            skin = loaded;
            Shown("Skin").DestroyChildren();
            skin.gameobjects["SkinDish"].Open(Shown("Skin")).Add<Animator>(animator => animator.Clips = skin.animatorControllers["SkinHop"]);
            var call = page.Find("Call")!.Get<Text>()!;
            call.Sprites = skin.spriteAssets["SkinIcons"];
            // The tag points at picture 0 of the set that was given to Sprites just before.
            call.Content = "<sprite=0> " + skin.bundleTextMap!.Cta!.Keys[0].Text;
            page.Host.Sound.Play(skin.sounds["skin-bell"]);
            trace.Add($"The skin holds {skin.sprites.Count} pictures, a sound, a template, a set of clips, a set of inline pictures and its texts.");
        }

        public async Task EmptyBundle() => trace.Add((await loader.LoadScreenObjectFromAssetBundle("Gallery/empty.bundle", 1)).Error!);

        private Node Shown(string plate) => page.Find(plate)!.Find("Shown")!;

        private Action<float> ProgressOf(string plate)
        {
            var bar = page.Find(plate)!.GetBelow<ProgressBar>()!;
            return progress => bar.Amount = progress;
        }
    }
}
