/*
 * Tests how XML templates and themes become trees of nodes, by writing files from strings into a
 * headless host and opening them. The constructor sets the template service before it uses it,
 * opens an empty scene whose root takes the opened nodes, and makes the components of this
 * assembly known as elements. Open writes one screen.xml and opens it below that root; Faults does
 * the same with a text that must fail and gives its problems as strings. xUnit makes a new
 * instance for each test, so files and themes do not pass from one test to the next.
 */
using System.Numerics;
using System.Text;
using SkiaSharp;

namespace Engine.Tests;

public sealed class TemplateTests : IDisposable
{
    private readonly HeadlessHost host = new();
    private readonly Node root;

    public TemplateTests()
    {
        host.Services.Set(new Templates(host));
        root = host.Scenes.Open("Test", SceneContent.From(_ => { })).Root;
        host.Templates.Elements.Add(typeof(TemplateTests).Assembly);
    }

    public void Dispose() => host.Dispose();

    /// <summary>
    /// The function makes a new stream on each call, so the file can be read more than once.
    /// Disposing the result takes the file away again.
    /// </summary>
    private IDisposable Write(string path, string text) =>
        host.Templates.Add("test", [KeyValuePair.Create(path, () => (Stream)new MemoryStream(Encoding.UTF8.GetBytes(text)))]);

    /// <summary>
    /// The file has to be written first, because the template is found by the file's name without
    /// folder and ending.
    /// </summary>
    private Node Open(string text)
    {
        Write("templates/screen.xml", text);
        return host.Templates.Open("screen", root);
    }

    /// <summary>
    /// A faulty template throws a single ContentException that carries its whole list of problems,
    /// so a test can compare them together.
    /// </summary>
    private string[] Faults(string text) => [.. Assert.Throws<ContentException>(() => Open(text)).Problems.Select(problem => problem.ToString())];

    /// <summary>
    /// Room reaches Seat only through Bench, so a change of Seat has to pass through a template
    /// that did not change itself.
    /// </summary>
    [Fact]
    public void FilesThatComeAndGoChangeOnlyTheTemplatesThatNameThem()
    {
        Write("templates/parts/Seat.xml", "<Node><Node name='Own'/></Node>");
        Write("templates/Bench.xml", "<Node><Seat/><Shape/></Node>");
        Write("templates/Room.xml", "<Node><Bench/></Node>");
        Write("templates/Other.xml", "<Node/>");
        var room = host.Templates.Find("Room");
        var other = host.Templates.Find("Other");
        // Opens Room anew on each call. Its first child is the Bench, whose children are the Seat
        // and the Shape, and the names are those one level further down. While Shape is a mere
        // component it has no children, so only the Seat's name shows.
        string Names() => string.Join(' ', room.Open(root).Children[0].Children.SelectMany(part => part.Children).Select(node => node.Name));
        Assert.Equal("Own", Names());
        other.Open(root);

        // Differs from the earlier Seat.xml only in case, so it stands in for that file until it
        // is disposed.
        var seat = Write("templates/parts/seat.xml", "<Node><Node name='Lent'/></Node>");
        Assert.Equal("Lent", Names());
        // A name that meant a component may come to mean a template.
        var shape = Write("templates/Shape.xml", "<Node><Node name='Shaped'/></Node>");
        Assert.Equal("Lent Shaped", Names());
        seat.Dispose();
        shape.Dispose();
        Assert.Equal("Own", Names());
        // Other names neither Seat nor Shape, so after two additions and two removals it must be
        // the same object and still be compiled.
        Assert.Same(other, host.Templates.Find("Other"));
        Assert.True(other.IsCompiled);
    }

    [Fact]
    public void AScreenIsFilledBeforeItIsCreated()
    {
        Write("templates/row.xml", "<Label/>");
        // The fields are reached in several ways: 'yes' fills m_yes by a path, m_keys is written
        // in full and takes two names, and 'row' finds row.xml whatever the case. m_title is not
        // written at all and is found through the node named Title.
        var view = Open("""
            <Node name="Ask" size="980 560" view="AskView" yes="buttons/yes" m_keys="Yes No" row="Row" Group.opacity=".5">
              <Label name="Title" ink="#FF0000/0.5" letters="46" weight="bold" gap="4" shade="#000000">
                Sit down
                for Gin?
              </Label>
              <Node name="Buttons">
                <Knob name="Yes" label="Title" click="Close" held="Show"/>
                <Knob name="No" active="false" click="Show(3)"/>
              </Node>
              <prizes coins="5" shown="Yes"><notes>first</notes><notes>second</notes></prizes>
              <prizes coins="7"/>
            </Node>
            """).Get<AskView>()!;
        // OnCreated records the title's words, so this entry shows that the field and the words
        // were there before it ran. The line break and the indentation between the words have
        // become one blank.
        Assert.Equal(["created with Sit down for Gin?"], view.Told);
        var title = view.m_title;
        // The number after the slash in ink is the opacity, and the single number of gap='4' fills
        // both axes.
        Assert.Equal((new SKColorF(1, 0, 0, .5f), 46, FontStyle.Bold, new Vector2(4)), (title.Ink, title.Letters, title.Weight, title.Gap));
        // Only a colour is written, so the width is the record's default of 2. Records compare by
        // value.
        Assert.Equal(new Shade(new(0, 0, 0)), title.Shade);
        Assert.Same(title, view.m_yes.Label);
        Assert.Equal(["Yes", "No"], view.m_keys.Select(key => key.Node.Name));
        Assert.Equal(.5f, view.Node.Get<Group>()!.Opacity);
        // Two elements of the same name add two entries to the list: each prizes element makes a
        // Prize, and each notes element inside it adds a string.
        Assert.Equal((5, view.m_yes.Node, "first second"), (view.m_prizes[0].Coins, view.m_prizes[0].Shown, string.Join(' ', view.m_prizes[0].Notes)));
        Assert.Equal(7, view.m_prizes[1].Coins);
        Assert.Equal("Row", view.m_row!.Open(root).Name, ignoreCase: true);
        view.Told.Clear();
        view.m_yes.Press();
        // Held carries a number, so the bare 'Show' in the template receives the 8.
        view.m_yes.Hold(8);
        // This knob is inactive and its Click carries no number; the 3 comes from 'Show(3)' in the
        // template.
        view.m_keys[1].Press();
        Assert.Equal(["close", "show 8", "show 3"], view.Told);
        // The copied knob must call the copied view. Its press adds 'close' there, while the first
        // view keeps its three entries.
        var copy = view.Node.Copy(root).Get<AskView>()!;
        // A list of its own keeps the copy's entries apart from those of the first view.
        copy.Told = [];
        copy.m_yes.Press();
        Assert.Equal(["close"], copy.Told);
        Assert.Equal(3, view.Told.Count);
    }

    /// <summary>
    /// The canvas is 1920 by 1080, as fill='parent' shows. With anchor 'bottom-right', size 200 by
    /// 100 and offsets of -40, the left is 1920 - 200 - 40 = 1680 and the top 1080 - 100 - 40 =
    /// 940. fill='10 20 30 40' reads left, top, right, bottom, which leaves 1920 - 10 - 30 = 1880
    /// by 1080 - 20 - 40 = 1020. An anchor over half the width with size '-20 0' gives 960 - 20 =
    /// 940, with 10 free on both sides.
    /// </summary>
    [Theory]
    [InlineData("size='200 100'", 860, 490, 200, 100)]
    [InlineData("anchor='top' width='200' height='100' y='-40'", 860, -40, 200, 100)]
    [InlineData("anchor='bottom-right' size='200 100' x='-40' y='-40'", 1680, 940, 200, 100)]
    [InlineData("anchor='top' pivot='center' size='200 100'", 860, -50, 200, 100)]
    [InlineData("fill='parent'", 0, 0, 1920, 1080)]
    [InlineData("fill='40 8'", 40, 8, 1840, 1064)]
    [InlineData("fill='10 20 30 40'", 10, 20, 1880, 1020)]
    [InlineData("fill='40 -' anchor='bottom' height='100' y='-20'", 40, 960, 1840, 100)]
    [InlineData("anchor='0 0 0.5 1' size='-20 0'", 10, 0, 940, 1080)]
    [InlineData("size='200 100' turn='90' scale='2'", 860, 340, 200, 400)]
    public void PlacesAreWrittenShort(string attributes, float x, float y, float width, float height)
    {
        // CanvasBounds is the upright box around the node after scaling and turning. In the last
        // case 200 by 100 becomes 400 by 200 and, turned by 90 degrees, 200 by 400 around the
        // centre 960, 540, so it begins at 860, 340.
        var bounds = Open($"<Node {attributes}/>").CanvasBounds;
        Assert.Equal([x, y, width, height], new[] { bounds.Left, bounds.Top, bounds.Width, bounds.Height }, (a, b) => MathF.Abs(a - b) < .01f);
    }

    /// <summary>
    /// The right edge lies at 1920 - 40 = 1880 and must stay there when the words change, so the
    /// text grows to the left.
    /// </summary>
    [Fact]
    public void ATextWithoutASizeIsAsLargeAsItNeeds()
    {
        var text = Open("<Text anchor='top-right' x='-40'>Hello</Text>").Get<Text>()!;
        Assert.Equal((text.PreferredWidth, 1880), (text.Node.Width, text.Node.CanvasBounds.Right));
        text.Content = "Hello everybody";
        Assert.Equal((text.PreferredWidth, 1880), (text.Node.Width, text.Node.CanvasBounds.Right));
        // With a width given the text wraps, and only the height follows from measuring, here at a
        // width of 200.
        text = Open("<Text width='200'>A text that takes several lines</Text>").Get<Text>()!;
        Assert.Equal((200, text.Measure(200).Y), (text.Node.Width, text.Node.Height));
        Assert.True(text.Layout.Lines.Count > 1);
    }

    [Fact]
    public void ATemplateIsUsedLikeAnElement()
    {
        // This template has the name of a component. Inside its own file Knob means the component,
        // while in the other files it means the template, as their attribute 'text' shows. 'text'
        // must be given; 'icon' has an empty default and may be left out. '$$' stands for a plain
        // dollar sign.
        Write("templates/parts/knob.xml", """
            <Knob size="280 108">
              <Param name="text"/>
              <Param name="icon" value=""/>
              <Label name="Label" words="$text"/>
              <Label name="Icon" if="$icon" words="icon-$icon costs $$5"/>
            </Knob>
            """);
        // Slot marks the place for the children that a user of Frame writes between its tags.
        Write("templates/parts/Frame.xml", """
            <Node size="980 560">
              <Label name="Back"/>
              <Node name="Inside" fill="40"><Slot/></Node>
              <Knob name="Close" text="X" click="Close"/>
            </Node>
            """);
        // Attributes here go over those of the template's root: height 700 replaces 560, while the
        // width 980 stays. Part elements change a part that the template already has; the other
        // children go into the slot.
        var screen = Open("""
            <Frame name="Ask" height="700" view="AskView">
              <Part path="Back" words="wood"/>
              <Part path="Inside" fill="8"><Label name="Late"/></Part>
              <Part path="Close/Label" letters="50"/>
              <Label name="Title">Hello</Label>
              <Knob name="Yes" text="Yes" icon="coin" width="300"/>
            </Frame>
            """);
        Assert.Equal(("Ask", new Vector2(980, 700)), (screen.Name, screen.Size));
        Assert.Equal("Back Inside Close", string.Join(' ', screen.Children.Select(child => child.Name)));
        // Late is written before Title but comes last, since children of a Part are added behind
        // what the slot has taken.
        Assert.Equal("Title Yes Late", string.Join(' ', screen.Find("Inside")!.Children.Select(child => child.Name)));
        // fill='8' replaces the template's 40: 980 - 2 * 8 = 964 and 700 - 2 * 8 = 684.
        Assert.Equal(new Vector2(964, 684), screen.Find("Inside")!.Size);
        string Words(string path) => screen.FindPath(path)!.Get<Label>()!.Words;
        Assert.Equal(("wood", "Yes", "icon-coin costs $5", "X"), (Words("Back"), Words("Inside/Yes/Label"), Words("Inside/Yes/Icon"), Words("Close/Label")));
        Assert.Equal(50, screen.FindPath("Close/Label")!.Get<Label>()!.Letters);
        // The Close knob gives no icon, so the empty default makes the 'if' leave out the whole
        // node.
        Assert.Null(screen.FindPath("Close/Icon"));
        Assert.Equal(new Vector2(300, 108), screen.Find("Yes")!.Size);
        // Frame binds this knob to 'Close' without having a view itself; the operation is found on
        // the AskView that the screen puts on the Frame. Creation has written into Told before, so
        // only the last entry is compared.
        screen.Find("Close")!.Get<Knob>()!.Press();
        Assert.Equal("close", screen.Get<AskView>()!.Told[^1]);
    }

    /// <summary>
    /// Two nodes are named Title here, and the view has to take the one inside its own template.
    /// </summary>
    [Fact]
    public void AViewThatIsATemplateFindsItsPartsWhereverItIsUsed()
    {
        Write("templates/Question.xml", "<AskView><Label name='Title' words='Leave?'/><Knob name='Yes'/></AskView>");
        Assert.Equal("Leave?", Open("<Node><Question/><Label name='Title'/></Node>").GetBelow<AskView>()!.m_title.Words);
    }

    [Fact]
    public void TheThemeHasColoursAndStyles()
    {
        // A colour may name another one, as ink names black. An element without a name sets
        // defaults for its kind, one with a name is a style, and a style can build on another, as
        // 'note' does on 'running'.
        Write("themes/common.xml", """
            <Theme>
              <Colors black="#000000" ink="black"/>
              <Label ink="ink" letters="30"/>
              <Label name="running" weight="Bold"/>
              <Label name="note" style="running" letters="26"/>
              <Knob name="wide" width="500" text="wide"/>
            </Theme>
            """);
        // Builds on the common theme and adds a set of colours, 'room-1', that gives both ink and
        // panel another meaning.
        Write("themes/kavrels.xml", """<Theme base="common"><Colors panel="#12442F"/><Colors name="room-1" ink="panel" panel="#2A5426"/></Theme>""");
        Write("templates/knob.xml", """<Knob><Param name="text"/><Label name="Text">$text</Label></Knob>""");
        Write("templates/screen.xml", """<Node><Label style="note" letters="27"/><Knob style="wide"/></Node>""");
        host.Templates.Theme = host.Templates.ReadTheme("kavrels");
        var label = host.Templates.Open("screen", root).Find("Label")!.Get<Label>()!;
        // Letters are set in three places, 30 for labels in general, 26 in 'note' and 27 on the
        // element, and the closest one wins. The weight comes from 'running' by way of 'note', and
        // the ink from black.
        Assert.Equal((27, FontStyle.Bold, new SKColorF(0, 0, 0)), (label.Letters, label.Weight, label.Ink));
        var screen = host.Templates.Find("Screen", "room-1").Open(root);
        // In room-1 ink means panel, and panel is looked up in that same set, so the label takes
        // the room's colour.
        Assert.Equal(host.Templates.Theme.With("Room-1").Color("panel"), screen.Find("Label")!.Get<Label>()!.Ink);
        // A style can also fill a template's parameter: 'wide' gives the knob its width and the
        // words of the label inside it.
        Assert.Equal((500, "wide"), (screen.Find("Knob")!.Width, screen.Find("Text")!.Get<Label>()!.Words));
    }

    /// <summary>
    /// The art's name is tried with the colour set first and with the theme's file name next.
    /// 'turbo' is a second name of the set that begins with 'room-1', so it gets that picture.
    /// 'room-2' has no picture of its own and takes the theme's.
    /// </summary>
    [Theory]
    [InlineData("room-1", "plate-room-1")]
    [InlineData("turbo", "plate-room-1")]
    [InlineData("room-2", "plate-kavrels")]
    public void PicturesAreThoseOfTheColoursOrOfTheBrand(string colors, string art)
    {
        Write("themes/kavrels.xml", """<Theme><Colors name="room-1 turbo" ink="#12442F"/><Colors name="room-2" ink="#2A5426"/></Theme>""");
        Write("templates/screen.xml", """<Picture art="plate"/>""");
        var source = new PictureSource("test");
        foreach (var name in new[] { "plate", "plate-kavrels", "plate-room-1" })
            source.Add(name + ".svg", PictureFiles.Svg(10, 10, ""));
        host.Pictures.Add(source);
        host.Templates.Theme = host.Templates.ReadTheme("kavrels");
        Assert.Equal(art, host.Templates.Find("Screen", colors).Open(root).Get<Picture>()!.Art);
    }

    [Fact]
    public void AllMistakesAreToldAtOnceWithTheirPlaceAndTheRightName()
    {
        Write("templates/Frame.xml", """<Node><Param name="text"/><Label name="Back"/></Node>""");
        // The colour is complete only once hex is known, so the mistake shows where the template
        // is used: hex='12' makes '#12', reported at that attribute.
        Write("templates/Swatch.xml", """<Label ink="#$hex"><Param name="hex"/></Label>""");
        var faults = Faults("""
            <Node view="AskView" title="Yes" row="Rows">
              <Lable/>
              <Knob name="Yes" clik="Close"/>
              <Label letters="big" ink="#12" weight="Heavy" gap="1 2 3" anchor="up"/>
              <Cashier/>
              <Frame><Part path="Bakc"/></Frame>
              <Knob click="Clos" held="Nobody.Press"/>
              <Label label.letters="5" Group.opacty="1"/>
              <Swatch hex="12"/>
              <Frame text="">Hello<Part path="Back">Back</Part></Frame>
              <Frame text="a" txet="b"/>
            </Node>
            """);
        // The path is cut away, which leaves line and column, counted from 1, of the element's or
        // attribute's name. In the first line 'title' begins at column 22; '<Lable' is indented by
        // two, so its name is at column 4. A mistake does not end the reading, and the list
        // follows the order of the text.
        Assert.Equal("""
            (1,22): AskView.m_title needs a Label, but the node 'Yes' has Knob.
            (1,34): there is no template 'Rows'. There is Frame, screen, Swatch.
            (2,4): there is no element 'Lable'. Did you mean 'Label'?
            (3,20): Knob has no 'clik'. Did you mean 'Click'?
            (4,10): Label.Letters can't be 'big': write a number.
            (4,24): Label.Ink can't be '#12': write #RRGGBB or the name of a colour, with an opacity like 'black/0.5'.
            (4,34): Label.Weight can't be 'Heavy': write one of Medium, Bold.
            (4,49): Label.Gap can't be '1 2 3': write 'value' or 'x y'.
            (4,61): anchor can't be 'up': write top-left, top, top-right, left, center, right, bottom-left, bottom, bottom-right, or one or two points from 0 to 1: '0 0 1 0.5'.
            (5,4): the class Cashier is not open to templates: give it or its base class [Element].
            (6,4): Frame needs 'text'.
            (6,16): 'Frame' has no part 'Bakc'. Did you mean 'Back'?
            (7,9): Knob.Click: no component on this node or above has the operation 'Clos'. Did you mean 'Close'?
            (7,22): Knob.Held: there is no node 'Nobody'. There is Back, Frame, Knob, Label, screen, Swatch, Yes.
            (8,28): Group has no 'opacty'. Did you mean 'Opacity'?
            (9,11): Label.Ink can't be '#12': write #RRGGBB or the name of a colour, with an opacity like 'black/0.5'.
            (10,18): Frame takes no words between its tags: write 'Hello' into an attribute.
            (10,41): Part takes no words between its tags: write 'Back' into an attribute.
            (11,19): Frame has no 'txet'. Did you mean 'text'?
            """, string.Join('\n', faults.Select(fault => fault.Replace("test/templates/screen.xml", ""))));
    }

    /// <summary>
    /// Three ways to miss a part: no node has the name, the named node has another component, or
    /// two nodes share the name and neither can be chosen. The fault is placed at the view
    /// attribute, column 7, and must be the only one.
    /// </summary>
    [Theory]
    [InlineData("<Label name='Tilte'/><Knob name='Yes'/>", "AskView.m_title stays empty: no node is named 'title'. Write title=\"a node\", or make it nullable. Did you mean 'Tilte'?")]
    [InlineData("<Label name='Title'/><Label name='Yes'/>", "AskView.m_yes stays empty: the node 'Yes' has Label, no Knob.")]
    [InlineData("<Label name='Title'/><Knob name='Yes'/><Knob name='Yes'/>", "AskView.m_yes stays empty: 2 nodes are named 'yes'. Write yes=\"a path\".")]
    public void AViewsPartsMustBeThere(string parts, string fault) =>
        Assert.Equal($"test/templates/screen.xml(1,7): {fault}", Assert.Single(Faults($"<Node view='AskView'>{parts}</Node>")));

    /// <summary>
    /// The closing tag on the second line does not match. Only the line is compared, and the column
    /// is left open.
    /// </summary>
    [Fact]
    public void BrokenXmlNamesItsLine() => Assert.StartsWith("test/templates/screen.xml(2,", Assert.Single(Faults("<Node>\n<Knob></Node>")));
}
