/*
 * Builds the window around the shown scene and turns choices and keys into changes of the
 * GalleryState. Begin fills the controls from that state, OnStarted shows the scene and lists the
 * entries, and afterwards the Choose methods write the state and hand on what the stage has to
 * know. The state outlives the shell, so another brand can get a new shell that goes on where this
 * one stopped. OnLateUpdate fits the panels and the stage to the state and to the room in the
 * window.
 */
using System.Numerics;
using Engine;

namespace Gallery;

/// <summary>
/// The gallery's window: scenes and steps beside the scene, and above it how it is shown. Keys that the scene doesn't use
/// lead through scenes and steps.
/// </summary>
[Element]
public sealed class GalleryShell : Component
{
    /// <summary>Around a scene of a chosen shape.</summary>
    private const float Margin = 24;
    private const float StepHeight = 90;

    private GalleryState state = null!;
    private GalleryScene[] listed = [];
    /// <summary>
    /// Not part of the state, so a shell opened for another brand starts with its panels shown.
    /// </summary>
    private bool isBare;
    /// <summary>
    /// The edges last given to Area, which is filled again only when they change. Null at first, so
    /// the first pass fills it.
    /// </summary>
    private Margins? around;

    public StageView Stage { get; set; } = null!;

    /// <summary>The room for the scene; on three sides lies what is left away when the scene gets the whole window.</summary>
    public Node Area { get; set; } = null!;
    public Node Side { get; set; } = null!;
    public Node Bar { get; set; } = null!;
    public Node Tree { get; set; } = null!;

    /// <summary>Tells what goes wrong in the scene.</summary>
    public Text Problem { get; set; } = null!;

    public TextField Search { get; set; } = null!;
    public ScrollView Scenes { get; set; } = null!;
    public ToggleGroup SceneList { get; set; } = null!;
    public ScrollView StepView { get; set; } = null!;
    public Node Steps { get; set; } = null!;

    public ToggleGroup Brands { get; set; } = null!;
    public ToggleGroup Directions { get; set; } = null!;
    public ToggleGroup Shapes { get; set; } = null!;
    public ToggleGroup Speeds { get; set; } = null!;
    public Toggle TreeSwitch { get; set; } = null!;

    public Template Heading { get; set; } = null!;
    public Template SceneEntry { get; set; } = null!;
    public Template StepEntry { get; set; } = null!;

    public static void Open(Host host, GalleryState state)
    {
        host.Templates.Elements.Add(typeof(rummy.Game).Assembly);
        host.Templates.Elements.Add(typeof(GalleryShell).Assembly);
        host.Templates.AddFolder(TemplateScene.OwnFolder);
        host.Scenes.Open("Gallery", SceneContent.From(root => Open(root, state)));
    }

    /// <summary>The gallery has the look of the brand that it shows, so it is opened anew for another one.</summary>
    private static void Open(Node root, GalleryState state)
    {
        // Set before the template is opened, or the new shell would be built with the look of the
        // old brand.
        root.Host.Templates.Theme = root.Host.Templates.ReadTheme(state.Look.Brand);
        root.Host.Templates.Open<GalleryShell>(root).Begin(state);
    }

    /// <summary>
    /// Has to run before OnStarted, which reads the state.
    /// </summary>
    private void Begin(GalleryState begun)
    {
        state = begun;
        Brands.Chosen = Array.IndexOf(Look.Brands, state.Look.Brand);
        Directions.Chosen = state.Look.RightToLeft ? 1 : 0;
        Shapes.Chosen = state.Shape;
        Speeds.Chosen = state.Speed;
        TreeSwitch.On = state.ShowsTree;
        Search.Text = state.Search;
    }

    protected override void OnStarted()
    {
        Stage.Failed += TellProblem;
        ShowScene();
        ListScenes();
        Host.Input.KeyPressed += TakeKey;
    }

    /// <summary>
    /// The input belongs to the host and outlives the shell; a replaced shell would otherwise go on
    /// taking keys beside the new one.
    /// </summary>
    protected override void OnDestroyed() => Host.Input.KeyPressed -= TakeKey;

    protected override void OnLateUpdate()
    {
        Side.Active = Bar.Active = !isBare;
        Tree.Active = state.ShowsTree;
        var edges = new Margins(isBare ? 0 : Side.Width, isBare ? 0 : Bar.Height, state.ShowsTree ? Tree.Width : 0, 0);
        if (edges != around)
            Area.Fill(edges.Left, edges.Top, edges.Right);
        around = edges;
        var shape = GalleryState.Shapes[state.Shape];
        // A chosen shape leaves 24 free on each side, while shape 0 fills the room to its edges.
        var room = Area.Size - new Vector2(shape == 0 ? 0 : 2 * Margin);
        // The tighter side decides. For 4:3 in a room of 1600 by 800, 1600 is more than 1067, so
        // the scene gets 1067 by 800; in 800 by 900 the width decides, and it gets 800 by 600.
        Stage.Node.Size = shape == 0 ? room : room.X > room.Y * shape ? new(room.Y * shape, room.Y) : new(room.X, room.X / shape);
    }

    public void ChooseBrand(int index)
    {
        if (state.Look.Brand == Look.Brands[index])
            return;
        state.Look = state.Look with { Brand = Look.Brands[index] };
        // The new shell is opened while this node still has its parent, and takes over the same
        // state.
        Open(Node.Parent!, state);
        Node.Destroy();
    }

    public void ChooseDirection(int index)
    {
        if (state.Look.RightToLeft == (index == 1))
            return;
        state.Look = state.Look with { RightToLeft = index == 1 };
        ShowScene();
    }

    /// <summary>
    /// OnLateUpdate reads the shape in each pass, so storing the index is enough; the same holds
    /// for ShowTree.
    /// </summary>
    public void ChooseShape(int index) => state.Shape = index;

    public void ChooseSpeed(int index)
    {
        state.Speed = index;
        Stage.Speed = GalleryState.Speeds[index];
    }

    public void ShowTree(bool on) => state.ShowsTree = on;

    public void Find(string text)
    {
        // Stored first, because ListScenes filters by it.
        state.Search = text;
        ListScenes();
    }

    /// <summary>From then on the keys go to the scenes again.</summary>
    public void ChooseFirst(string text)
    {
        SceneList.Chosen = 0;
        Host.Input.Select(null);
    }

    public void ChooseScene(int index)
    {
        // An index of -1, as ListScenes sets it when the search leaves out the shown scene, gives
        // null and changes nothing. The shown scene's own entry doesn't start it anew either.
        if (listed.ElementAtOrDefault(index) is not { } scene || scene == state.Scene)
            return;
        state.Scene = scene;
        ShowScene();
    }

    /// <summary>Begins the scene anew.</summary>
    public void ShowScene()
    {
        TellProblem("");
        Stage.Show(state.Scene, state.Look);
        Stage.Speed = GalleryState.Speeds[state.Speed];
        // The scene gets the keys while its view is selected, and StageView passes on those that
        // it doesn't use.
        Host.Input.Select(Stage.Node);
        Steps.DestroyChildren();
        var number = 0;
        foreach (var step in Stage.Steps)
        {
            var button = StepEntry.Open<Button>(Steps);
            // Only the first nine steps show a number, since TakeKey has the keys 1 to 9 for them.
            button.Caption = ++number < 10 ? $"{number}  {step.Name}" : step.Name;
            button.Clicked += () => Stage.Play(step);
        }
        // Ten steps ask for 900, but in a shell 1080 high the view ends at 432.
        StepView.Node.Height = Math.Min(number * StepHeight, Node.Height * .4f);
    }

    private void TellProblem(string text)
    {
        Problem.Content = text;
        // The parent is switched, so that whatever surrounds the text vanishes with it.
        Problem.Node.Parent!.Active = text != "";
    }

    private void ListScenes()
    {
        // Walks a copy, because DestroyNow takes entries out of the children.
        foreach (var entry in SceneList.Node.Children.ToArray())
            entry.DestroyNow();
        // Toggles are made group by group, while this array keeps the order of Found. An index
        // means the same scene in both only if the scenes of a group stand together: A1, B1, A2
        // would give the toggles A1, A2, B1.
        listed = [.. state.Found];
        foreach (var group in listed.GroupBy(scene => scene.Group))
        {
            Heading.Open<Text>(SceneList.Node).Content = group.Key;
            foreach (var scene in group)
                SceneEntry.Open<Toggle>(SceneList.Node).Caption = scene.Name;
        }
        SceneList.Chosen = Array.IndexOf(listed, state.Scene);
        ShowChosen();
    }

    private void ShowChosen()
    {
        if (SceneList.Node.AllBelow<Toggle>().FirstOrDefault(entry => entry.On) is { } chosen)
            Scenes.Show(chosen.Node);
    }

    private void TakeKey(KeyPress key)
    {
        if (key.Modifiers != Modifiers.None)
            return;
        switch (key.Key)
        {
            case KeyCode.Up or KeyCode.Left:
                Go(-1);
                break;
            case KeyCode.Down or KeyCode.Right:
                Go(1);
                break;
            case KeyCode.F:
                isBare = !isBare;
                break;
            case KeyCode.R:
                ShowScene();
                break;
            // The distance from D1 is the index: key 3 gives 2, the third step. Without such a
            // step the case doesn't match.
            case >= KeyCode.D1 and <= KeyCode.D9 when Stage.Steps.ElementAtOrDefault(key.Key - KeyCode.D1) is { } step:
                Stage.Play(step);
                break;
        }
    }

    private void Go(int way)
    {
        // Stops at both ends. If the search has left out the shown scene, IndexOf gives -1, and
        // either way leads to the first entry.
        if (listed.Length > 0)
            SceneList.Chosen = Math.Clamp(Array.IndexOf(listed, state.Scene) + way, 0, listed.Length - 1);
        ShowChosen();
    }
}
