/*
 * Turns the command line into properties that the rest of the program reads. The constructor puts
 * the arguments into a queue, and Take removes one option at a time together with the values that
 * belong to it, so the order of the options among themselves rarely matters. What can't be
 * understood ends the reading with an ArgumentException, whose text is meant for the person at the
 * keyboard. ForBrand goes the other way and writes some of the properties as arguments again, for
 * a start with another brand.
 */
using System.Globalization;
using Engine;
using Gallery;

namespace Desktop;

/// <summary>What the program is asked to do.</summary>
internal sealed class Options
{
    /// <summary>
    /// Take doesn't read this text, so an option that is added, renamed or removed there must be
    /// changed here by hand. The error for an unknown option sends the user to this list.
    /// </summary>
    public const string Help = """
        rummy                         opens the game
        rummy --gallery [SCENE]       shows the game's screens and parts, to look at and to try out
        rummy --picture SCENE FILE    writes a scene as a PNG file, without a window
        rummy --picture all FOLDER    writes all scenes

          --brand NAME                kavrels, brisko or tessora
          --rtl                       as in languages that are written from right to left
          --content FOLDER            takes the gallery's templates and art from here first; R shows what was changed
          --server ADDRESS            plays on this server instead of the one that comes with the program
          --tester                    turns on the testers' tools, and the switches of the server that comes with the program
          --player NAME               plays as another device: sample-player is of level 20, any new name is a newcomer
          --screen FILE               for testers' scripts: whenever there is no such file, writes there what can be pressed now, and where
          --launch ADDRESS            as if the program was started by this link
          --size WIDTHxHEIGHT         of pictures, in pixels; else 1920x1080
          --step NAME                 plays a step of the scene before its picture is taken; may be repeated
          --frames MILLISECONDS       logs each frame that takes longer, with what its time went into, and sums up at the end
          --opengl                    draws with OpenGL even where no graphics card does the work
          --self-play                 plays match after match by itself
          --verbose                   prints the whole log, not only warnings and errors
        """;

    /// <summary>
    /// The arguments that nobody has read yet, in their order. Take and its helpers remove values
    /// from the front, so whatever they leave is read as the next option.
    /// </summary>
    private readonly Queue<string> left;

    /// <exception cref="ArgumentException">The options can't be understood; the message is for whoever wrote them.</exception>
    public Options(string[] arguments)
    {
        left = new(arguments);
        // Take may remove more than the option itself. With "--size 800x600 --rtl" the first round
        // uses up two arguments, and the second begins at --rtl.
        while (left.TryDequeue(out var option))
            Take(option);
    }

    public bool WantsHelp { get; private set; }

    public bool IsVerbose { get; private set; }

    /// <summary>Frames that take longer, in milliseconds, are logged; null for none.</summary>
    public double? FrameLimit { get; private set; }

    /// <summary>A robot plays.</summary>
    public bool PlaysItself { get; private set; }

    /// <summary>Draws with OpenGL even if it is only emulated.</summary>
    public bool NeedsOpenGl { get; private set; }

    /// <summary>
    /// Only --gallery sets this. --picture also fills Scene, but leaves this false and sets
    /// PictureFile instead.
    /// </summary>
    public bool WantsGallery { get; private set; }

    /// <summary>The scene to begin with.</summary>
    public string? Scene { get; private set; }

    /// <summary>Where pictures go; null when a window is wanted.</summary>
    public string? PictureFile { get; private set; }

    /// <summary>
    /// Several options each change a part of this, by replacing it with a copy that differs in that
    /// part. So --brand, --size, --rtl and --content add up, in whatever order they come.
    /// </summary>
    public Look Look { get; private set; } = new();

    /// <summary>The brand's name.</summary>
    public string WindowTitle => char.ToUpperInvariant(Look.Brand[0]) + Look.Brand[1..];

    /// <summary>Null for the server that comes with the program.</summary>
    public string? Server { get; private set; }

    public bool IsTester { get; private set; }

    /// <summary>The device to play as; null for this one.</summary>
    public string? Player { get; private set; }

    /// <summary>Where scripts read what can be pressed; null for nowhere.</summary>
    public string? ScreenFile { get; private set; }

    /// <summary>The link that the program was started by.</summary>
    public string? Launch { get; private set; }

    /// <summary>
    /// In the order of the command line, and with repetitions, since each --step adds one.
    /// </summary>
    public List<string> Steps { get; } = [];

    /// <summary>The options that start the game as another brand, with the same player and server.</summary>
    public IEnumerable<string> ForBrand(string brand) =>
    [
        "--brand", brand,
        .. Player == null ? [] : new[] { "--player", Player },
        .. Server == null ? [] : new[] { "--server", Server },
        .. IsTester ? ["--tester"] : Array.Empty<string>(),
        .. ScreenFile == null ? [] : new[] { "--screen", ScreenFile },
        .. NeedsOpenGl ? ["--opengl"] : Array.Empty<string>(),
        .. Look.RightToLeft ? ["--rtl"] : Array.Empty<string>(),
        .. IsVerbose ? ["--verbose"] : Array.Empty<string>(),
    ];

    /// <summary>
    /// A word that begins with "-" counts as the next option and not as a value. So "--player
    /// --rtl" reports a missing name instead of taking "--rtl" for it, and no value can begin with
    /// a dash.
    /// </summary>
    private bool HasValue => left.TryPeek(out var next) && !next.StartsWith('-');

    /// <summary>
    /// Reads one option with its values. If an option that holds a single value is repeated, the
    /// last one counts. A word that no option has taken ends in the default case and is refused.
    /// </summary>
    private void Take(string option)
    {
        // For values that must be there. Each call removes one argument, so an option with two
        // values calls it twice, in the order in which they are written.
        string Value(string what) => HasValue ? left.Dequeue() : throw new ArgumentException($"{option} needs {what}.");
        switch (option)
        {
            case "--help" or "-h":
                WantsHelp = true;
                break;
            case "--verbose":
                IsVerbose = true;
                break;
            case "--frames":
                var limit = Value("a number of milliseconds, such as 33");
                // The invariant culture makes "16.5" mean the same on each system, also where a
                // comma separates decimals.
                FrameLimit = double.TryParse(limit, CultureInfo.InvariantCulture, out var number)
                    ? number
                    : throw new ArgumentException($"The limit for frames can't be '{limit}': write a number of milliseconds, such as 33.");
                break;
            case "--self-play":
                PlaysItself = true;
                break;
            case "--opengl":
                NeedsOpenGl = true;
                break;
            case "--gallery":
                WantsGallery = true;
                // The scene may be left out: in "--gallery --rtl" the next word is an option, so
                // Scene becomes null and --rtl stays in the queue.
                Scene = HasValue ? left.Dequeue() : null;
                break;
            case "--picture":
                Scene = Value("the name of a scene, or 'all'");
                PictureFile = Value("a file to write, or with 'all' a folder");
                break;
            case "--brand":
                var brand = Value("a brand").ToLowerInvariant();
                // The name is in lower case by now, so "Brisko" is found too, and Look keeps the
                // spelling from the list.
                if (!Look.Brands.Contains(brand))
                    throw new ArgumentException($"There is no brand '{brand}'.{Nearest.Hint(brand, Look.Brands)}");
                Look = Look with { Brand = brand };
                break;
            case "--content":
                var folder = Value("a folder with templates");
                if (!Directory.Exists(folder))
                    throw new ArgumentException($"There is no folder '{folder}'.");
                // A repeated --content puts its folder behind the earlier ones.
                Look = Look with { Folders = [.. Look.Folders, folder] };
                break;
            case "--rtl":
                Look = Look with { RightToLeft = true };
                break;
            case "--server":
                // The text is kept as it was written; it is only checked to be an absolute address
                // with one of these schemes.
                Server = AddressIn(Value("the address of a server: http://127.0.0.1:5080"), "http", "https");
                break;
            case "--tester":
                IsTester = true;
                break;
            case "--player":
                Player = PlayerIn(Value("a name, such as sample-player"));
                break;
            case "--screen":
                // A relative path is resolved against the current folder now, so a later change of
                // that folder doesn't move the file.
                ScreenFile = Path.GetFullPath(Value("the name of a file that the program may write"));
                break;
            case "--launch":
                // Without a list of schemes any absolute address will do, except that of a file.
                Launch = AddressIn(Value("an address with parameters"));
                break;
            case "--size":
                var size = Value("a width and height: 1280x720");
                // There must be exactly two whole numbers above 0 around one small "x". "1280x720"
                // gives 1280 and 720, while "1280", "0x720" and "1x2x3" are refused.
                Look = size.Split('x') is [var x, var y] && int.TryParse(x, out var width) && int.TryParse(y, out var height) && width > 0 && height > 0
                    ? Look with { Width = width, Height = height }
                    : throw new ArgumentException($"The size can't be '{size}': write width and height in pixels, like 1280x720.");
                break;
            case "--step":
                Steps.Add(Value("the name of a step"));
                break;
            default:
                throw new ArgumentException($"There is no option '{option}'. --help lists them.");
        }
    }

    // The name also names a folder, so it must mean the same on systems that ignore case.
    private static string PlayerIn(string name) => name.Length is > 0 and <= 40 && name.All(c => char.IsAsciiLetterOrDigit(c) || c is '-' or '_')
        ? name.ToLowerInvariant()
        : throw new ArgumentException($"A player can't be named '{name}': use up to 40 letters, digits, - and _.");

    /// <param name="schemes">None for any.</param>
    private static string AddressIn(string text, params string[] schemes) =>
        Uri.TryCreate(text, UriKind.Absolute, out var address) && !address.IsFile && (schemes.Length == 0 || schemes.Contains(address.Scheme))
            ? text
            : throw new ArgumentException($"'{text}' is no address; write it like http://127.0.0.1:5080.");
}
