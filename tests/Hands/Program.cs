using Hands;

const string Help = """
    hands FOLDER COMMAND ...        uses the game in a real window on a virtual screen; FOLDER keeps all its files

      start [PROGRAM] [OPTIONS]     opens it, with options of the program such as --player sample-player
      look                          lists what is open, and what can be pressed
      press WHAT                    clicks a thing as soon as it stands still
      go WHAT WAY ...               presses whichever of the ways is there, until the first thing has come: go DailyMissionPopup Missions
      lobby                         goes to the lobby, from wherever the player is
      drag FROM TO                  drags one thing to another
      wait WHAT                     waits until it can be pressed, or is the open scene, popup or overlay
      play WHAT                     plays at the table, lesson or match, until that comes: play ModularEndGameOverlay
      type TEXT, key NAME           uses the keyboard: key Escape
      picture FILE                  writes what the window shows as a PNG file
      size WIDTHxHEIGHT             gives the window another size
      stop                          ends the program; the next start finds its files
      tour NAME [PROGRAM] [OPTIONS] does all this by itself, and fails on an error in the log:
                                    newcomer plays the first lesson to its end, and goes to the lobby
                                    footer opens everything in the lobby's footer, as the sample player

    WHAT is the end of a path from the list, such as Quests or Footer/Quests, or a text, or a place in pixels: @640,360
    """;

try
{
    if (args is not [var folder, var command, .. var rest])
    {
        Console.WriteLine(Help);
        return args.Length == 0 ? 0 : 2;
    }
    var window = new GameWindow(folder);
    switch (command, rest)
    {
        case ("start", _):
            window.Start(ProgramIn(rest), OptionsIn(rest), "2560x1440");
            break;
        case ("look", []):
            Console.Write(window.Look().Report);
            break;
        case ("press", [var what]):
            window.Press(what);
            break;
        case ("drag", [var from, var to]):
            window.Drag(from, to);
            break;
        case ("play", [var what]):
            window.PlayUntil(what);
            break;
        case ("go", [var what, .. var ways]):
            window.Go(what, ways);
            break;
        case ("lobby", []):
            window.GoToLobby();
            break;
        case ("wait", [var what]):
            window.Wait(what);
            break;
        case ("type", [var text]):
            window.Type(text);
            break;
        case ("key", [var key]):
            window.PressKey(key);
            break;
        case ("picture", [var file]):
            window.TakePicture(file);
            break;
        case ("size", [var size]):
            window.Resize(size);
            break;
        case ("stop", []):
            window.Stop();
            break;
        case ("tour", [var name, .. var options]):
            var (tour, needed) = Tours.Find(name);
            window = new(folder) { Patience = 120 };
            window.Start(ProgramIn(options), [.. needed, .. OptionsIn(options)], "1280x720");
            Tours.Make(tour, window);
            break;
        default:
            Console.Error.WriteLine($"'{string.Join(' ', args)}' is not understood.\n{Help}");
            return 2;
    }
    return 0;
}
catch (Exception e) when (e is TimeoutException or InvalidOperationException or IOException)
{
    Console.Error.WriteLine(e.Message);
    return 1;
}

static bool HasProgram(string[] words) => words is [var first, ..] && !first.StartsWith('-');

// Else the one that was built beside this program, in the same work tree.
static string ProgramIn(string[] words) => HasProgram(words)
    ? words[0]
    : Path.GetFullPath("../../../../../src/Desktop/bin/Debug/net10.0/rummy", AppContext.BaseDirectory);

static string[] OptionsIn(string[] words) => HasProgram(words) ? words[1..] : words;
